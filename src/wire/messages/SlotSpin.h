#pragma once

#define FAMILY "wire/messages/SlotSpin.def"
#include "wire/codec/Structs.h"
