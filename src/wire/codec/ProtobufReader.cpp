/*
 * Reads a body field by field, led by the tables: ReadMessage looks up each key and hands the
 * value to ReadField, which comes back here for lists, unions and nested messages. Each function
 * gets a copy of the reader and returns where it stopped, and the caller must move its own reader
 * there.
 */
#include "wire/codec/ProtobufReader.h"

#include "engine/text/Utf8.h"

namespace Korvane::ClientModels {

namespace {

using Wide [[gnu::vector_size(16)]] = uint64_t;

template <class T>
T Load(const char* from) {
    T bytes;
    std::memcpy(&bytes, from, sizeof bytes);
    return bytes;
}

bool IsAscii(std::string_view bytes) {
    const char *at = bytes.data(), *const end = at + bytes.size();
    Wide wide = {};
    for (; end - at >= 64; at += 64)
        wide |= Load<Wide>(at) | Load<Wide>(at + 16) | Load<Wide>(at + 32) | Load<Wide>(at + 48);
    uint64_t all = wide[0] | wide[1];
    for (; end - at >= 8; at += 8) all |= Load<uint64_t>(at);
    while (at < end) all |= *at++;
    // A byte outside ASCII has its top bit set. All bytes were merged with OR, so one test of the
    // eight top bits finds it wherever it stood.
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
    // A new message replaces the one held, so when a field comes twice the later one counts and
    // the two aren't merged.
    message = allowance.messages.Make(table);
    return table.read(table, message.Get(), reader.ReadNested(allowance.bodyEnd), allowance);
}

[[gnu::flatten]] const char* ReadItems(const FieldTable& field, Key key, void* list, ByteReader reader,
                                       Allowance& allowance) {
    // The key of the first item has been read already. The loop goes on while the same key
    // follows, which spares a lookup for each item.
    do {
        if (field.kind == FieldKind::Bool) As<Engine::List<bool>>(list).push_back(reader.ReadBool());
        else ReadValue(field, field.list->add(list), reader, allowance);
    } while (reader.SkipIfExpected(key));
    return reader.GetPosition();
}

const char* ReadUnion(const FieldTable& field, Key key, void* message, ByteReader reader, Allowance& allowance) {
    // The selector must have been read by now, since it's taken from the message as filled so far.
    // If it names no member, the value is skipped.
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (table) return ReadNested(*table, As<AnyMessage>(field.In(message)), reader, allowance);
    reader.Skip(key.WireType, allowance.bodyEnd);
    return reader.GetPosition();
}

[[gnu::flatten]] const char* ReadMessage(const MessageTable& table, void* message, ByteReader reader,
                                         Allowance& allowance) {
    while (reader.CanRead()) {
        const Key key = reader.ReadKey();
        if (const FieldTable* const field = table.Find(key.Field)) ReadField(*field, key, message, reader, allowance);
        else reader.Skip(key.WireType, allowance.bodyEnd);
    }
    return reader.GetPosition();
}

}
