#pragma once

#define FAMILY "wire/messages/event/All.def"
#include "wire/codec/Structs.h"
