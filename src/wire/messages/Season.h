#pragma once

#define FAMILY "wire/messages/season/All.def"
#include "wire/codec/Structs.h"
