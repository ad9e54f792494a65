#pragma once

// All structs at once, which no file of the game needs, and their tables.
#define FAMILY "wire/messages/All.def"
#include "wire/codec/Structs.h"

constexpr const Korvane::ClientModels::MessageTable* ALL_MESSAGES[] = {
#define MESSAGE(name_) &Korvane::ClientModels::name_::TABLE,
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"
};
