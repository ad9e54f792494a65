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

namespace {

// Calls take with a writer behind which the message stands.
template <class F>
auto Write(const MessageTable& table, const void* message, F take) {
    WriteBuffer buffer;
    ByteWriter writer(buffer);
    writer.SetPosition(table.write(message, writer));
    return take(writer);
}

}

int GetByteCount(const MessageTable& table, const void* message) {
    return Write(table, message, [](const ByteWriter& written) { return static_cast<int>(written.GetSize()); });
}

std::string SerializeMessage(const MessageTable& table, const void* message) {
    return Write(table, message, [](const ByteWriter& written) { return written.GetBytes(); });
}

void DeserializeMessage(const MessageTable& table, void* message, std::string_view body) {
    Allowance allowance(body);
    table.read(message, ByteReader(body), allowance);
}

}
