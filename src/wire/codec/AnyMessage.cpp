#include "wire/codec/AnyMessage.h"

#include <new>

#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

AnyMessage::AnyMessage(const MessageTable& table) {
    held = new (::operator new(sizeof(Held) + table.size)) Held{&table, 1};
    table.construct(held + 1);
}

void AnyMessage::Destroy() {
    held->table->destroy(held + 1);
    ::operator delete(held);
}

}
