#pragma once

#define FAMILY "wire/messages/reward/All.def"
#include "wire/codec/Structs.h"
