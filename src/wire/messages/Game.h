#pragma once

#define FAMILY "wire/messages/game/All.def"
#include "wire/codec/Structs.h"
