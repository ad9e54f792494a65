/*
 * Gives the messages of the social family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Social.h"

#define FAMILY "wire/messages/social/All.def"
#include "wire/codec/Structs.h"
