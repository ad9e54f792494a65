#pragma once

#define FAMILY "wire/messages/bonus/All.def"
#include "wire/codec/Structs.h"
