/*
 * Gives the messages of the lobby family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Lobby.h"

#define FAMILY "wire/messages/lobby/All.def"
#include "wire/codec/Structs.h"
