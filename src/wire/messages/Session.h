#pragma once

#define FAMILY "wire/messages/session/All.def"
#include "wire/codec/Structs.h"
