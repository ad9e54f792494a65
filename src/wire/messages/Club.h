/*
 * Gives the messages of the club family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Club.h"

#define FAMILY "wire/messages/club/All.def"
#include "wire/codec/Structs.h"
