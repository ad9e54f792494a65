#pragma once

#define FAMILY "wire/messages/Common.def"
#include "wire/codec/Structs.h"
