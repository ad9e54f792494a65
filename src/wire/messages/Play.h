/*
 * Gives the messages of the play family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Play.h"

#define FAMILY "wire/messages/play/All.def"
#include "wire/codec/Structs.h"
