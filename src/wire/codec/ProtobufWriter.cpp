/*
 * Writes messages from their end to their start: the last field first, and in each field the value
 * before its key. So the length of a nested message is known by the time it has to be written in
 * front of it. Lists and map entries are walked backwards too, which leaves them in their own
 * order in the bytes.
 */
#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

char* WriteFlags(const FieldTable& field, const Engine::List<bool>& flags, ByteWriter writer) {
    writer.Reserve(12 * flags.size());
    for (size_t i = flags.size(); i-- > 0;) {
        // The list keeps bits, which have no address, so WriteValue gets a copy.
        const bool flag = flags[i];
        WriteValue(field, &flag, writer);
    }
    writer.Reserve();
    return writer.GetPosition();
}

char* WriteEntries(const FieldTable& field, const void* map, ByteWriter writer) {
    const auto& table = field.Of<MapTable>();
    const Items entries = table.getEntries(map);
    for (size_t i = entries.count; i-- > 0;)
        writer.SetPosition(WriteNested(field.number, table.entry,
                                       static_cast<const char*>(entries.first) + i * table.entry.size, writer));
    return writer.GetPosition();
}

char* WriteUnion(const FieldTable& field, const void* message, ByteWriter writer) {
    const auto& member = As<AnyMessage>(field.In(message));
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (!table) throw WireError("Unknown select key");
    // A reader picks the class by the selector, so a member of another class would be read by the
    // wrong table.
    if (table != member.GetTable()) throw WireError("the member is not of the class that its selector names");
    return WriteNested(field.number, *table, member.Get(), writer);
}

[[gnu::flatten]] char* WriteMessage(const MessageTable& table, const void* message, ByteWriter writer) {
    writer.Reserve();
    for (size_t i = table.fields.size(); i-- > 0;) WriteField(table.fields[i], message, writer);
    return writer.GetPosition();
}

}
