#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

namespace {

ByteWriter WriteFlags(const FieldTable& field, const Engine::List<bool>& flags, ByteWriter writer) {
    for (size_t i = flags.size(); i-- > 0;) {
        writer.Reserve();
        writer.WriteFixed(static_cast<bool>(flags[i]));
        writer.WriteKey({field.number, Wire::Varint});
    }
    return writer;
}

}

[[gnu::flatten]] ByteWriter WriteItems(const FieldTable& field, const void* list, ByteWriter writer) {
    if (field.kind == FieldKind::Bool) return WriteFlags(field, As<Engine::List<bool>>(list), writer);
    const Items items = field.list->getItems(list);
    for (size_t i = items.count; i-- > 0;) {
        writer.Reserve();
        WriteValue(field, static_cast<const char*>(items.first) + i * field.list->itemSize, writer);
    }
    writer.Reserve();
    return writer;
}

ByteWriter WriteEntries(const FieldTable& field, const void* map, ByteWriter writer) {
    const auto& table = field.Of<MapTable>();
    const Items entries = table.getEntries(map);
    for (size_t i = entries.count; i-- > 0;) {
        WriteNested(table.entry, static_cast<const char*>(entries.first) + i * table.entry.size, writer);
        writer.WriteKey({field.number, Wire::LengthDelimited});
    }
    return writer;
}

ByteWriter WriteUnion(const FieldTable& field, const void* message, ByteWriter writer) {
    const auto& member = As<AnyMessage>(field.In(message));
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (!table) throw WireError("Unknown select key");
    if (table != member.GetTable()) throw WireError("the member is not of the class that its selector names");
    WriteNested(*table, member.Get(), writer);
    writer.WriteKey({field.number, Wire::LengthDelimited});
    return writer;
}

}
