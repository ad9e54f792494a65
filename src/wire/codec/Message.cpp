#include "wire/codec/Message.h"

#include <algorithm>

#include "wire/codec/ByteWriter.h"

namespace Korvane::ClientModels {

bool EnumTable::Has(int32_t value) const {
    return std::any_of(values.begin(), values.end(), [&](const auto& each) { return each.first == value; });
}

const MessageTable* UnionTable::Find(int32_t selector) const {
    const auto found =
        std::find_if(members.begin(), members.end(), [&](const auto& each) { return each.first == selector; });
    return found == members.end() ? nullptr : found->second;
}

namespace {

void ReadValue(ByteReader& reader, const FieldTable& field, void* to) {
    switch (field.kind) {
    case FieldKind::Int32: As<int32_t>(to) = reader.ReadInt32(); break;
    case FieldKind::Int64: As<int64_t>(to) = reader.ReadInt64(); break;
    case FieldKind::UInt32: As<uint32_t>(to) = reader.ReadUInt32(); break;
    case FieldKind::SFixed32: As<int32_t>(to) = reader.ReadFixed<int32_t>(); break;
    case FieldKind::Bool: As<bool>(to) = reader.ReadBool(); break;
    case FieldKind::Float: As<float>(to) = reader.ReadFixed<float>(); break;
    case FieldKind::Double: As<double>(to) = reader.ReadFixed<double>(); break;
    case FieldKind::String:
    case FieldKind::Bytes: As<std::string>(to) = reader.ReadBytes(); break;
    case FieldKind::Enum: {
        const int32_t value = reader.ReadInt32();
        As<int32_t>(to) = field.Of<EnumTable>().Has(value) ? value : -666;
        break;
    }
    default: break;
    }
}

}

void Deserialize(const MessageTable& table, void* message, ByteReader& reader);

namespace {

AnyMessage ReadNested(const MessageTable& table, ByteReader& reader) {
    AnyMessage message(table);
    const ByteReader::Mark mark(reader);
    Deserialize(table, message.Get(), reader);
    return message;
}

// The message that the selector names. One that comes before its selector can't be read.
void ReadUnion(const FieldTable& field, void* message, AnyMessage& to, ByteReader& reader) {
    if (const auto* member = field.Of<UnionTable>().Find(field.SelectorIn(message))) to = ReadNested(*member, reader);
    else reader.Skip(Wire::LengthDelimited);
}

void ReadItem(const FieldTable& field, void* list, ByteReader& reader) {
    if (field.kind == FieldKind::Message)
        As<Engine::List<AnyMessage>>(list).push_back(ReadNested(field.Of<MessageTable>(), reader));
    else if (field.kind == FieldKind::Bool) As<Engine::List<bool>>(list).push_back(reader.ReadBool());
    else ReadValue(reader, field, field.list->add(list));
}

}

void Deserialize(const MessageTable& table, void* message, ByteReader& reader) {
    const FieldTable* expected = table.fields.data();
    while (reader.CanRead()) {
        const Key key = reader.ReadKey();
        // Fields come in the order of their numbers: the next one is nearly always a step or two ahead.
        if (key.Field < expected->number) expected = table.fields.data();
        while (expected->number < key.Field) ++expected;
        if (expected->number != key.Field) {
            reader.Skip(key.WireType);
            continue;
        }
        const FieldTable& field = *expected;
        void* const place = field.In(message);
        if (field.isRepeated) ReadItem(field, place, reader);
        else if (field.kind == FieldKind::Message) As<AnyMessage>(place) = ReadNested(field.Of<MessageTable>(), reader);
        else if (field.kind == FieldKind::Union) ReadUnion(field, message, As<AnyMessage>(place), reader);
        else if (field.kind == FieldKind::Map) field.Of<MapTable>().read(reader, place);
        else ReadValue(reader, field, place);
    }
}

void DeserializeMessage(const MessageTable& table, void* message, std::string_view body) {
    ByteReader reader(body);
    Deserialize(table, message, reader);
}

}
