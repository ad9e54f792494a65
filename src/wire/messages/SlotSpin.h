/*
 * Passes the list in SlotSpin.def to Structs.h, under the name MESSAGES.
 */
#pragma once

#define MESSAGES "wire/messages/SlotSpin.def"
#include "wire/codec/Structs.h"
