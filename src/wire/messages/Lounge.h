#pragma once

#define FAMILY "wire/messages/lounge/All.def"
#include "wire/codec/Structs.h"
