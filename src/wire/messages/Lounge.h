/*
 * Gives the messages of the lounge family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Lounge.h"

#define FAMILY "wire/messages/lounge/All.def"
#include "wire/codec/Structs.h"
