#pragma once

#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

// Gives a message what another one, of any class, holds in fields of the same name and kind. What still has its initial
// value there changes nothing.
void TakeAlike(const MessageTable& table, void* message, const MessageTable& otherTable, const void* other);

}
