#pragma once

#include <string>

#include "wire/codec/ByteReader.h"
#include "wire/codec/MessageMaker.h"

namespace Korvane::ClientModels {

// What one body may use. A few of its bytes can ask for hundreds in memory.
struct Allowance {
    explicit Allowance(std::string_view body)
        : bodyEnd(body.data() + body.size()), messages(960, (1 << 20) + 64 * body.size()) {}

    const char* const bodyEnd;
    MessageMaker messages;
};

inline int32_t ReadEnum(const EnumTable& table, ByteReader& reader) {
    const int32_t value = reader.ReadInt32();
    return table.Has(value) ? value : UNKNOWN;
}
// Bytes that are no UTF-8 become U+FFFD.
void SetText(std::string& text, std::string_view bytes);

// What needs no code of its own in each message. These return where they stopped.
const char* ReadNested(const MessageTable& table, AnyMessage& message, ByteReader reader, Allowance& allowance);
const char* ReadMessages(const FieldTable& field, Key key, Engine::List<AnyMessage>& messages, ByteReader reader,
                         Allowance& allowance);
const char* ReadUnion(const FieldTable& field, Key key, void* message, ByteReader reader, Allowance& allowance);

template <FieldKind KIND>
void ReadValue(const FieldTable& field, void* value, ByteReader& reader) {
    if constexpr (KIND == FieldKind::Int32) As<int32_t>(value) = reader.ReadInt32();
    else if constexpr (KIND == FieldKind::Int64) As<int64_t>(value) = reader.ReadInt64();
    else if constexpr (KIND == FieldKind::UInt32) As<uint32_t>(value) = reader.ReadUInt32();
    else if constexpr (KIND == FieldKind::SFixed32) As<int32_t>(value) = reader.ReadFixed<int32_t>();
    else if constexpr (KIND == FieldKind::Bool) As<bool>(value) = reader.ReadBool();
    else if constexpr (KIND == FieldKind::Float) As<float>(value) = reader.ReadFixed<float>();
    else if constexpr (KIND == FieldKind::Double) As<double>(value) = reader.ReadFixed<double>();
    else if constexpr (KIND == FieldKind::String) SetText(As<std::string>(value), reader.ReadBytes());
    else if constexpr (KIND == FieldKind::Bytes) As<std::string>(value) = reader.ReadBytes();
    else if constexpr (KIND == FieldKind::Enum) As<int32_t>(value) = ReadEnum(field.Of<EnumTable>(), reader);
}

// One behind the other, as they come.
template <FieldKind KIND>
[[gnu::noinline, gnu::flatten]] const char* ReadItems(const FieldTable& field, Key key, void* list, ByteReader reader) {
    do ReadValue<KIND>(field, field.list->add(list), reader);
    while (reader.SkipIfExpected(key));
    return reader.GetPosition();
}

// Reads the field if the key names it, then the next key. False once the message has ended. What kind of value stands
// there is known by the field alone.
template <const auto& FIELDS, size_t I>
bool ReadField(Key& key, void* message, ByteReader& reader, Allowance& allowance) {
    constexpr const FieldTable& FIELD = FIELDS[I];
    if (key.Field != FIELD.number) return true;
    void* const place = FIELD.In(message);
    if constexpr (FIELD.isRepeated && FIELD.kind == FieldKind::Message) {
        reader.SetPosition(ReadMessages(FIELD, key, As<Engine::List<AnyMessage>>(place), reader, allowance));
    } else if constexpr (FIELD.isRepeated && FIELD.kind == FieldKind::Bool) {
        As<Engine::List<bool>>(place).push_back(reader.ReadBool());
    } else if constexpr (FIELD.isRepeated) {
        reader.SetPosition(ReadItems<FIELD.kind>(FIELD, key, place, reader));
    } else if constexpr (FIELD.kind == FieldKind::Message) {
        const auto& table = FIELD.template Of<MessageTable>();
        reader.SetPosition(ReadNested(table, As<AnyMessage>(place), reader, allowance));
    } else if constexpr (FIELD.kind == FieldKind::Map) {
        reader.SetPosition(FIELD.template Of<MapTable>().read(place, reader, allowance));
    } else if constexpr (FIELD.kind == FieldKind::Union) {
        reader.SetPosition(ReadUnion(FIELD, key, message, reader, allowance));
    } else {
        ReadValue<FIELD.kind>(FIELD, place, reader);
    }
    if (!reader.CanRead()) return false;
    key = reader.ReadKey();
    return true;
}

template <const auto& FIELDS, size_t... I>
bool ReadFields(Key& key, [[maybe_unused]] void* message, ByteReader& reader, Allowance& allowance,
                std::index_sequence<I...>) {
    return (ReadField<FIELDS, I>(key, message, reader, allowance) && ...);
}

// The TRead of a message. Its fields are constants here, so the compiler makes code of its own for it, as fast as if it
// were written for this message alone.
//
// Fields come in the order of their numbers: one walk along them reads a whole message. What comes out of order takes
// another.
template <const auto& FIELDS>
[[gnu::noinline, gnu::flatten]] const char* ReadMessage(void* message, ByteReader reader, Allowance& allowance) {
    if (!reader.CanRead()) return reader.GetPosition();
    Key key = reader.ReadKey();
    for (;;) {
        const char* const before = reader.GetPosition();
        if (!ReadFields<FIELDS>(key, message, reader, allowance, FieldIndices<FIELDS>())) break;
        if (reader.GetPosition() != before) continue;
        reader.Skip(key.WireType, allowance.bodyEnd);
        if (!reader.CanRead()) break;
        key = reader.ReadKey();
    }
    return reader.GetPosition();
}

}
