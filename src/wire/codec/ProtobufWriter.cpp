#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

char* WriteMessages(const FieldTable& field, const Engine::List<AnyMessage>& messages, ByteWriter writer) {
    const auto& table = field.Of<MessageTable>();
    const AnyMessage* const first = &messages[0];
    for (const AnyMessage* message = first + messages.size(); message > first;)
        if (*--message) WriteNested(field.number, table, message->Get(), writer);
    return writer.GetPosition();
}

char* WriteFlags(const FieldTable& field, const Engine::List<bool>& flags, ByteWriter writer) {
    writer.Reserve(12 * flags.size());
    for (size_t i = flags.size(); i-- > 0;) {
        const bool flag = flags[i];
        WriteValue<FieldKind::Bool>(field, &flag, writer);
    }
    writer.Reserve();
    return writer.GetPosition();
}

char* WriteEntries(const FieldTable& field, const void* map, ByteWriter writer) {
    const auto& table = field.Of<MapTable>();
    const Items entries = table.getEntries(map);
    for (size_t i = entries.count; i-- > 0;)
        WriteNested(field.number, table.entry, static_cast<const char*>(entries.first) + i * table.entrySize, writer);
    return writer.GetPosition();
}

char* WriteUnion(const FieldTable& field, const void* message, ByteWriter writer) {
    const auto& member = As<AnyMessage>(field.In(message));
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (!table) throw WireError("Unknown select key");
    if (table != member.GetTable()) throw WireError("the member is not of the class that its selector names");
    WriteNested(field.number, *table, member.Get(), writer);
    return writer.GetPosition();
}

}
