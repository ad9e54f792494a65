#pragma once

#define FAMILY "wire/messages/club/All.def"
#include "wire/codec/Structs.h"
