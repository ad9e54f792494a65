#include "wire/codec/ProtobufReader.h"

#include "engine/text/Utf8.h"

namespace Korvane::ClientModels {

void Allowance::RefuseMemory() { throw WireError("the message takes too much memory for its length"); }
void Allowance::RefuseDepth() { throw WireError("messages are nested too deeply"); }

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

// How many items stand one behind the other. Says more than there are when one of them is broken.
size_t CountItems(const FieldTable& field, Key key, ByteReader reader, const Allowance& allowance) {
    if (key.WireType != GetWire(field.kind)) return 1;
    size_t count = 0;
    do {
        reader.Skip(key.WireType, allowance.bodyEnd);
        ++count;
    } while (reader.SkipIfExpected(key));
    return count;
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

namespace {

void ReadItem(const FieldTable& field, void* item, ByteReader& reader, Allowance& allowance) {
    switch (field.kind) {
    case FieldKind::Int32: return ReadValue<FieldKind::Int32>(field, item, reader);
    case FieldKind::Int64: return ReadValue<FieldKind::Int64>(field, item, reader);
    case FieldKind::UInt32: return ReadValue<FieldKind::UInt32>(field, item, reader);
    case FieldKind::SFixed32: return ReadValue<FieldKind::SFixed32>(field, item, reader);
    case FieldKind::Float: return ReadValue<FieldKind::Float>(field, item, reader);
    case FieldKind::Double: return ReadValue<FieldKind::Double>(field, item, reader);
    case FieldKind::String: return ReadValue<FieldKind::String>(field, item, reader);
    case FieldKind::Bytes: return ReadValue<FieldKind::Bytes>(field, item, reader);
    case FieldKind::Enum: return ReadValue<FieldKind::Enum>(field, item, reader);
    default: return ReadNested(field.Of<MessageTable>(), item, reader, allowance);
    }
}

}

[[gnu::flatten]] const char* ReadItems(const FieldTable& field, Key key, void* list, ByteReader reader,
                                       Allowance& allowance) {
    if (field.kind == FieldKind::Bool) {
        As<Engine::List<bool>>(list).push_back(reader.ReadBool());
        return reader.GetPosition();
    }
    // The list grows once for all of them.
    const size_t before = field.list->getItems(list).count, count = CountItems(field, key, reader, allowance);
    allowance.TakeMemory(count, field.list->itemSize);
    char* item = static_cast<char*>(field.list->resize(list, before + count)) + before * field.list->itemSize;
    size_t read = 0;
    do {
        ReadItem(field, item, reader, allowance);
        item += field.list->itemSize;
    } while (++read < count && reader.SkipIfExpected(key));
    if (read < count) field.list->resize(list, before + read);
    return reader.GetPosition();
}

const char* ReadUnion(const FieldTable& field, Key key, void* message, ByteReader reader, Allowance& allowance) {
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (table) {
        allowance.TakeMemory(1, table->size);
        std::shared_ptr<void> member = table->create();
        ReadNested(*table, member.get(), reader, allowance);
        As<AnyMessage>(field.In(message)) = {*table, std::move(member)};
    } else {
        reader.Skip(key.WireType, allowance.bodyEnd);
    }
    return reader.GetPosition();
}

}
