#pragma once

#define FAMILY "wire/messages/shop/All.def"
#include "wire/codec/Structs.h"
