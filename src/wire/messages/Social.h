#pragma once

#define FAMILY "wire/messages/social/All.def"
#include "wire/codec/Structs.h"
