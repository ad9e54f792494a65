#pragma once

#define FAMILY "wire/messages/inbox/All.def"
#include "wire/codec/Structs.h"
