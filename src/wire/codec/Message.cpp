/*
 * Runs messages through the functions that their tables carry, and searches the tables by value,
 * selector or name. The write functions take the writer by value and return where they stopped, so
 * that position must be set before size or bytes are asked for.
 */
#include "wire/codec/Message.h"

#include <algorithm>

#include "wire/codec/ProtobufReader.h"
#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

// Has comes here for what its bits don't cover: 256 and above, and negative values, which its cast
// to unsigned makes large.
bool EnumTable::HasLarge(int32_t value) const {
    return std::any_of(names.begin(), names.end(), [&](const auto& name) { return name.second == value; });
}

const MessageTable* UnionTable::Find(int32_t selector) const {
    const auto found =
        std::find_if(members.begin(), members.end(), [&](const auto& each) { return each.first == selector; });
    return found == members.end() ? nullptr : found->second;
}

const FieldTable* MessageTable::Find(std::string_view fieldName) const {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [&](const FieldTable& field) { return field.name == fieldName; });
    return found == fields.end() ? nullptr : &*found;
}

// Writes the whole message just to measure it, so it costs as much as SerializeMessage and throws
// the same errors.
int GetByteCount(const MessageTable& table, const void* message) {
    WriteBuffer buffer;
    ByteWriter writer(buffer);
    writer.SetPosition(table.write(table, message, writer));
    return static_cast<int>(writer.GetSize());
}

std::string SerializeMessage(const MessageTable& table, const void* message) {
    WriteBuffer buffer;
    ByteWriter writer(buffer);
    writer.SetPosition(table.write(table, message, writer));
    return writer.GetBytes();
}

void DeserializeMessage(const MessageTable& table, void* message, std::string_view body) {
    Allowance allowance(body);
    table.read(table, message, ByteReader(body), allowance);
}

}
