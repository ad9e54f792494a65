/*
 * Gives the messages of the season family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Season.h"

#define FAMILY "wire/messages/season/All.def"
#include "wire/codec/Structs.h"
