#include "wire/codec/Message.h"

#include <algorithm>

#include "wire/codec/ProtobufReader.h"
#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

bool EnumTable::HasLarge(int32_t value) const {
    return std::any_of(values.begin(), values.end(), [&](const auto& each) { return each.first == value; });
}

const MessageTable* UnionTable::Find(int32_t selector) const {
    const auto found =
        std::find_if(members.begin(), members.end(), [&](const auto& each) { return each.first == selector; });
    return found == members.end() ? nullptr : found->second;
}

int GetByteCount(const MessageTable& table, const void* message) {
    WriteBuffer buffer;
    return static_cast<int>(table.write(message, ByteWriter(buffer)).GetSize());
}

void DeserializeMessage(const MessageTable& table, void* message, std::string_view body) {
    Allowance allowance(body);
    table.read(message, ByteReader(body), allowance);
}

std::string SerializeMessage(const MessageTable& table, const void* message) {
    WriteBuffer buffer;
    return table.write(message, ByteWriter(buffer)).GetBytes();
}

}
