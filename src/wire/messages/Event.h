#pragma once

#include "wire/messages/Common.h"

#define FAMILY "wire/messages/event/All.def"
#include "wire/codec/Structs.h"
