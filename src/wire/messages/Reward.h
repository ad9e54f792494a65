/*
 * Gives the messages of the reward family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Reward.h"

#define FAMILY "wire/messages/reward/All.def"
#include "wire/codec/Structs.h"
