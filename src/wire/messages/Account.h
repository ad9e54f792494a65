#pragma once

#define FAMILY "wire/messages/account/All.def"
#include "wire/codec/Structs.h"
