#pragma once

#define FAMILY "wire/messages/lobby/All.def"
#include "wire/codec/Structs.h"
