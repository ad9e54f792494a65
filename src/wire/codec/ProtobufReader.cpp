#include "wire/codec/ProtobufReader.h"

#include "engine/text/Utf8.h"

namespace Korvane::ClientModels {

namespace {

bool IsAscii(std::string_view bytes) {
    const auto load = [](const char* from) {
        uint64_t eight;
        std::memcpy(&eight, from, sizeof eight);
        return eight;
    };
    const char *at = bytes.data(), *const end = at + bytes.size();
    uint64_t all = 0;
    if (bytes.size() < 8) {
        while (at < end) all |= *at++;
    } else {
        for (; end - at > 32; at += 32) all |= load(at) | load(at + 8) | load(at + 16) | load(at + 24);
        for (; end - at > 8; at += 8) all |= load(at);
        all |= load(end - 8);
    }
    return !(all & 0x8080808080808080);
}

}

void SetText(std::string& text, std::string_view bytes) {
    if (IsAscii(bytes)) {
        text = bytes;
        return;
    }
    text.clear();
    for (size_t at = 0; at < bytes.size();) Engine::AppendUtf8(text, Engine::ReadUtf8(bytes, at));
}

const char* ReadNested(const MessageTable& table, AnyMessage& message, ByteReader reader, Allowance& allowance) {
    message = allowance.messages.Make(table);
    return table.read(message.Get(), reader.ReadNested(allowance.bodyEnd), allowance);
}

const char* ReadUnion(const FieldTable& field, Key key, void* message, ByteReader reader, Allowance& allowance) {
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (table) return ReadNested(*table, As<AnyMessage>(field.In(message)), reader, allowance);
    reader.Skip(key.WireType, allowance.bodyEnd);
    return reader.GetPosition();
}

namespace {

void ReadItem(const FieldTable& field, void* list, ByteReader& reader) {
    switch (field.kind) {
    case FieldKind::Int32: return ReadValue<FieldKind::Int32>(field, field.list->add(list), reader);
    case FieldKind::Int64: return ReadValue<FieldKind::Int64>(field, field.list->add(list), reader);
    case FieldKind::UInt32: return ReadValue<FieldKind::UInt32>(field, field.list->add(list), reader);
    case FieldKind::SFixed32: return ReadValue<FieldKind::SFixed32>(field, field.list->add(list), reader);
    case FieldKind::Float: return ReadValue<FieldKind::Float>(field, field.list->add(list), reader);
    case FieldKind::Double: return ReadValue<FieldKind::Double>(field, field.list->add(list), reader);
    case FieldKind::String: return ReadValue<FieldKind::String>(field, field.list->add(list), reader);
    case FieldKind::Bytes: return ReadValue<FieldKind::Bytes>(field, field.list->add(list), reader);
    case FieldKind::Enum: return ReadValue<FieldKind::Enum>(field, field.list->add(list), reader);
    default: return As<Engine::List<bool>>(list).push_back(reader.ReadBool());
    }
}

}

[[gnu::flatten]] const char* ReadItems(const FieldTable& field, Key key, void* list, ByteReader reader,
                                       Allowance& allowance) {
    if (field.kind != FieldKind::Message) {
        do ReadItem(field, list, reader);
        while (reader.SkipIfExpected(key));
        return reader.GetPosition();
    }
    std::vector<AnyMessage>& messages = *As<Engine::List<AnyMessage>>(list);
    messages.reserve(8);
    do reader.SetPosition(ReadNested(field.Of<MessageTable>(), messages.emplace_back(), reader, allowance));
    while (reader.SkipIfExpected(key));
    return reader.GetPosition();
}

}
