#pragma once

#define FAMILY "wire/messages/play/All.def"
#include "wire/codec/Structs.h"
