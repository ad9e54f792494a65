#pragma once

// What dozens of files read. So a change of any other message costs only those who know its folder.
#define FAMILY "wire/messages/Common.def"
#include "wire/codec/Structs.h"
