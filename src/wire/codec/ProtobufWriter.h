#pragma once

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

inline void WriteNested(uint32_t number, const MessageTable& table, const void* message, ByteWriter& writer) {
    const size_t before = writer.GetSize();
    writer.SetPosition(table.write(message, writer));
    writer.Reserve();
    writer.WriteUInt32(static_cast<uint32_t>(writer.GetSize() - before));
    writer.WriteKey({number, Wire::LengthDelimited});
}

// What needs no code of its own in each message. These return where they stopped.
char* WriteMessages(const FieldTable& field, const Engine::List<AnyMessage>& messages, ByteWriter writer);
char* WriteFlags(const FieldTable& field, const Engine::List<bool>& flags, ByteWriter writer);
char* WriteEntries(const FieldTable& field, const void* map, ByteWriter writer);
char* WriteUnion(const FieldTable& field, const void* message, ByteWriter writer);

// Whether a field holds something else than at first.
inline bool IsSet(const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::SFixed32:
    case FieldKind::Enum: return As<int32_t>(value) != field.initial;
    case FieldKind::Int64: return As<int64_t>(value) != field.initial;
    case FieldKind::Bool: return As<bool>(value) != field.initial;
    case FieldKind::Float: return As<float>(value) != 0;
    case FieldKind::Double: return As<double>(value) != 0;
    case FieldKind::String:
    case FieldKind::Bytes: return !As<std::string>(value).empty();
    default: return false;
    }
}

template <FieldKind KIND>
void WriteValue(const FieldTable& field, const void* value, ByteWriter& writer) {
    if constexpr (KIND == FieldKind::Int32 || KIND == FieldKind::Enum) writer.WriteInt32(As<int32_t>(value));
    else if constexpr (KIND == FieldKind::Int64) writer.WriteInt64(As<int64_t>(value));
    else if constexpr (KIND == FieldKind::UInt32) writer.WriteUInt32(As<uint32_t>(value));
    else if constexpr (KIND == FieldKind::SFixed32) writer.WriteFixed(As<int32_t>(value));
    else if constexpr (KIND == FieldKind::Bool) writer.WriteFixed(As<bool>(value));
    else if constexpr (KIND == FieldKind::Float) writer.WriteFixed(As<float>(value));
    else if constexpr (KIND == FieldKind::Double) writer.WriteFixed(As<double>(value));
    else writer.WriteBytes(As<std::string>(value));
    writer.WriteKey({field.number, GetWire(KIND)});
}

template <FieldKind KIND>
[[gnu::noinline, gnu::flatten]] char* WriteItems(const FieldTable& field, Items items, ByteWriter writer) {
    const size_t size = field.list->itemSize;
    const char* const first = static_cast<const char*>(items.first);
    writer.Reserve(12 * items.count);
    for (const char* item = first + items.count * size; item > first;) WriteValue<KIND>(field, item -= size, writer);
    writer.Reserve();
    return writer.GetPosition();
}

template <const auto& FIELDS, size_t I>
void WriteField(const void* message, ByteWriter& writer) {
    constexpr const FieldTable& FIELD = FIELDS[I];
    const void* const place = FIELD.In(message);
    if constexpr (FIELD.isRepeated && FIELD.kind == FieldKind::Message) {
        const auto& messages = As<Engine::List<AnyMessage>>(place);
        if (!messages.empty()) writer.SetPosition(WriteMessages(FIELD, messages, writer));
    } else if constexpr (FIELD.isRepeated && FIELD.kind == FieldKind::Bool) {
        writer.SetPosition(WriteFlags(FIELD, As<Engine::List<bool>>(place), writer));
    } else if constexpr (FIELD.isRepeated) {
        const Items items = FIELD.list->getItems(place);
        if (items.count) writer.SetPosition(WriteItems<FIELD.kind>(FIELD, items, writer));
    } else if constexpr (FIELD.kind == FieldKind::Message) {
        const void* const nested = As<AnyMessage>(place).Get();
        if (nested) WriteNested(FIELD.number, FIELD.template Of<MessageTable>(), nested, writer);
    } else if constexpr (FIELD.kind == FieldKind::Map) {
        writer.SetPosition(WriteEntries(FIELD, place, writer));
    } else if constexpr (FIELD.kind == FieldKind::Union) {
        if (As<AnyMessage>(place)) writer.SetPosition(WriteUnion(FIELD, message, writer));
    } else {
        if (FIELD.isRequired || IsSet(FIELD, place)) WriteValue<FIELD.kind>(FIELD, place, writer);
    }
}

template <const auto& FIELDS, size_t... I>
void WriteFields([[maybe_unused]] const void* message, ByteWriter& writer, std::index_sequence<I...>) {
    (WriteField<FIELDS, sizeof...(I) - 1 - I>(message, writer), ...);
}

// The TWrite of a message, with code of its own like ReadMessage.
template <const auto& FIELDS>
[[gnu::noinline, gnu::flatten]] char* WriteMessage(const void* message, ByteWriter writer) {
    static_assert(std::size(FIELDS) * 12 <= ByteWriter::RESERVED, "a key and a number take 12 bytes");
    writer.Reserve();
    WriteFields<FIELDS>(message, writer, FieldIndices<FIELDS>());
    return writer.GetPosition();
}

}
