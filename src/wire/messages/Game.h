/*
 * Gives the messages of the game family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Game.h"

#define FAMILY "wire/messages/game/All.def"
#include "wire/codec/Structs.h"
