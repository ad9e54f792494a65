#pragma once

#define MESSAGES "wire/messages/Common.def"
#include "wire/codec/Structs.h"
