#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

ByteWriter WriteNested(uint32_t number, const MessageTable& table, const void* message, ByteWriter writer) {
    const size_t before = writer.GetSize();
    writer = table.write(message, writer);
    writer.Reserve();
    writer.WriteUInt32(static_cast<uint32_t>(writer.GetSize() - before));
    writer.WriteKey({number, Wire::LengthDelimited});
    return writer;
}

namespace {

void WriteItem(const FieldTable& field, const void* item, ByteWriter& writer) {
    switch (field.kind) {
    case FieldKind::Int32: return WriteValue<FieldKind::Int32>(field, item, writer);
    case FieldKind::Int64: return WriteValue<FieldKind::Int64>(field, item, writer);
    case FieldKind::UInt32: return WriteValue<FieldKind::UInt32>(field, item, writer);
    case FieldKind::SFixed32: return WriteValue<FieldKind::SFixed32>(field, item, writer);
    case FieldKind::Float: return WriteValue<FieldKind::Float>(field, item, writer);
    case FieldKind::Double: return WriteValue<FieldKind::Double>(field, item, writer);
    case FieldKind::Enum: return WriteValue<FieldKind::Enum>(field, item, writer);
    default: return WriteValue<FieldKind::String>(field, item, writer);
    }
}

}

[[gnu::flatten]] ByteWriter WriteItems(const FieldTable& field, const void* list, ByteWriter writer) {
    if (field.kind == FieldKind::Message) {
        const auto& messages = As<Engine::List<AnyMessage>>(list);
        for (size_t i = messages.size(); i-- > 0;)
            writer = WriteNested(field.number, *messages[i].GetTable(), messages[i].Get(), writer);
        return writer;
    }
    if (field.kind == FieldKind::Bool) {
        const auto& flags = As<Engine::List<bool>>(list);
        for (size_t i = flags.size(); i-- > 0;) {
            const bool flag = flags[i];
            writer.Reserve();
            WriteValue<FieldKind::Bool>(field, &flag, writer);
        }
    } else {
        const Items items = field.list->getItems(list);
        for (size_t i = items.count; i-- > 0;) {
            writer.Reserve();
            WriteItem(field, static_cast<const char*>(items.first) + i * field.list->itemSize, writer);
        }
    }
    writer.Reserve();
    return writer;
}

ByteWriter WriteEntries(const FieldTable& field, const void* map, ByteWriter writer) {
    const auto& table = field.Of<MapTable>();
    const Items entries = table.getEntries(map);
    for (size_t i = entries.count; i-- > 0;)
        writer = WriteNested(field.number, table.entry, static_cast<const char*>(entries.first) + i * table.entrySize,
                             writer);
    return writer;
}

ByteWriter WriteUnion(const FieldTable& field, const void* message, ByteWriter writer) {
    const auto& member = As<AnyMessage>(field.In(message));
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (!table) throw WireError("Unknown select key");
    if (table != member.GetTable()) throw WireError("the member is not of the class that its selector names");
    return WriteNested(field.number, *table, member.Get(), writer);
}

}
