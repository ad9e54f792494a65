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

template <class T>
T& At(void* place) {
    return *static_cast<T*>(place);
}

void ReadValue(ByteReader& reader, const FieldTable& field, void* to) {
    switch (field.kind) {
    case FieldKind::Int32: At<int32_t>(to) = reader.ReadInt32(); break;
    case FieldKind::Int64: At<int64_t>(to) = reader.ReadInt64(); break;
    case FieldKind::UInt32: At<uint32_t>(to) = reader.ReadUInt32(); break;
    case FieldKind::SFixed32: At<int32_t>(to) = reader.ReadFixed<int32_t>(); break;
    case FieldKind::Bool: At<bool>(to) = reader.ReadBool(); break;
    case FieldKind::Float: At<float>(to) = reader.ReadFixed<float>(); break;
    case FieldKind::Double: At<double>(to) = reader.ReadFixed<double>(); break;
    case FieldKind::String:
    case FieldKind::Bytes: At<std::string>(to) = reader.ReadBytes(); break;
    case FieldKind::Enum: {
        const int32_t value = reader.ReadInt32();
        At<int32_t>(to) = static_cast<const EnumTable*>(field.of)->Has(value) ? value : -666;
        break;
    }
    default: break;
    }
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
        void* place = static_cast<char*>(message) + expected->offset;
        if (expected->isRepeated) place = expected->list->add(place);
        if (expected->kind != FieldKind::Message) {
            ReadValue(reader, *expected, place);
            continue;
        }
        const auto& nested = *static_cast<const MessageTable*>(expected->of);
        if (!expected->isRepeated) place = nested.make(place);
        const ByteReader::Mark mark(reader);
        Deserialize(nested, place, reader);
    }
}

void DeserializeMessage(const MessageTable& table, void* message, std::string_view body) {
    ByteReader reader(body);
    Deserialize(table, message, reader);
}

}
