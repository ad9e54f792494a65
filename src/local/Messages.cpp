/*
 * Writes JSON as messages in the wire format of Protocol Buffers, led by the message tables.
 * Encode goes through a table's fields, not the JSON's members, so the order of the output is the
 * table's. AppendField writes one tag and value, and calls Encode again for whatever is nested.
 * Merge stands apart from that: it lays one JSON value over another.
 */
#include "local/Messages.h"

#include <fmt/core.h>

#include <bit>

#include "engine/base/Integer.h"

namespace Korvane::Local {

namespace {

[[noreturn]] void RefuseValue(const FieldTable& field, const Json& value) {
    throw std::runtime_error(fmt::format("{} can't be {}", field.name, value.Write()));
}

// Seven bits at a time, the lowest first, with the high bit set while more follow: 300 becomes AC
// 02.
void AppendVarint(std::string& out, uint64_t value) {
    for (; value >= 0x80; value >>= 7) out += static_cast<char>(value | 0x80);
    out += static_cast<char>(value);
}

template <class T>
void AppendFixed(std::string& out, T value) {
    // These are the bytes as the machine has them. The wire wants the lowest first, so this counts
    // on a little-endian machine.
    const auto bytes = std::bit_cast<std::array<char, sizeof value>>(value);
    out.append(bytes.data(), bytes.size());
}

void AppendBytes(std::string& out, std::string_view bytes) {
    AppendVarint(out, bytes.size());
    out += bytes;
}

// The keys of maps are numbers written as texts.
int64_t ToNumber(const FieldTable& field, const Json& value) {
    // Tried in this order: a whole number, a flag as 0 or 1, a text that is a number, and last an
    // enumeration's name. So "3" is the number 3 for an enumeration too.
    if (const auto* const whole = value.As<int64_t>()) return *whole;
    if (const auto* const flag = value.As<bool>()) return *flag;
    if (const auto key = Engine::ParseInteger<int64_t>(value.Text())) return *key;
    if (field.kind == FieldKind::Enum)
        for (const auto& [name, number] : field.Of<EnumTable>().names)
            if (name == value.Text()) return number;
    RefuseValue(field, value);
}

const MessageTable& GetMember(const MessageTable& table, const FieldTable& field, const Json& message) {
    // A union's value doesn't tell its type. The selector is the field at the offset that the
    // union names, and its value in the same JSON object chooses the member's table.
    const auto selector = std::ranges::find(table.fields, field.selector, &FieldTable::offset);
    const Json& chosen = message[selector->name];
    const MessageTable* const member = field.Of<UnionTable>().Find(static_cast<int32_t>(ToNumber(*selector, chosen)));
    if (!member) RefuseValue(*selector, chosen);
    return *member;
}

void AppendField(std::string& out, const MessageTable& table, const FieldTable& field, const Json& value,
                 const Json& message) {
    // The tag: field 3 with wire type 2 gives 3 << 3 | 2, which is 26.
    AppendVarint(out, field.number << 3 | static_cast<uint32_t>(GetWire(field.kind)));
    switch (field.kind) {
    case FieldKind::SFixed32: return AppendFixed(out, static_cast<int32_t>(ToNumber(field, value)));
    case FieldKind::Float: return AppendFixed(out, static_cast<float>(value.Number()));
    case FieldKind::Double: return AppendFixed(out, value.Number());
    case FieldKind::String:
    // Other JSON than a text goes in as it is written, so an object can be given for a field that
    // holds JSON as text.
    case FieldKind::Bytes: return AppendBytes(out, value.Is<std::string>() ? value.Text() : value.Write());
    case FieldKind::Message: return AppendBytes(out, Encode(field.Of<MessageTable>(), value));
    // Needs the object around the value, for the selector is there.
    case FieldKind::Union: return AppendBytes(out, Encode(GetMember(table, field, message), value));
    case FieldKind::Map: return AppendBytes(out, Encode(field.Of<MapTable>().entry, value));
    case FieldKind::Int64: return AppendVarint(out, ToNumber(field, value));
    // Cut to 32 bits: -1 goes out as 4294967295 in five bytes, where an Int64 would take ten.
    default: return AppendVarint(out, static_cast<uint32_t>(ToNumber(field, value)));
    }
}

}

std::string Encode(const MessageTable& table, const Json& json) {
    // Null passes as a message with no fields set, and gives an empty body.
    if (!json.IsNull() && !json.Is<Json::Object>())
        throw std::runtime_error(fmt::format("{} can't be {}", table.name, json.Write()));
    // A misspelt name would otherwise be left out in silence. Names that begin with "//" are
    // notes.
    for (const auto& [name, _] : json.Members())
        if (!name.starts_with("//") && !table.Find(name))
            throw std::runtime_error(fmt::format("{} has no field {}", table.name, name));
    std::string out;
    for (const FieldTable& field : table.fields) {
        const Json& value = json[field.name];
        if (value.IsNull()) continue;
        if (field.kind == FieldKind::Map) {
            // Each entry is a message of its own with the fields Key and Value, under the map's
            // field number.
            for (const auto& [key, item] : value.Members())
                AppendField(out, table, field, Json::Object{{"Key", key}, {"Value", item}}, json);
        } else if (field.isRepeated) {
            if (!value.Is<Json::List>()) RefuseValue(field, value);
            // Each item has its own tag, and an empty list writes nothing.
            for (const Json& item : value.Items()) AppendField(out, table, field, item, json);
        } else {
            AppendField(out, table, field, value, json);
        }
    }
    return out;
}

// Changes only the first value. {"a": [1], "b": 2} with {"a": [3], "b": 4} becomes {"a": [1, 3],
// "b": 4}.
void Merge(Json& into, const Json& more) {
    if (auto* const list = into.As<Json::List>(); list && more.Is<Json::List>()) {
        list->insert(list->end(), more.Items().begin(), more.Items().end());
    } else if (into.Is<Json::Object>() && more.Is<Json::Object>()) {
        for (const auto& [name, value] : more.Members()) {
            // A name that isn't there yet gives null here, so the new value simply replaces it.
            Json member = into[name];
            Merge(member, value);
            into.Set(name, std::move(member));
        }
    } else {
        into = more;
    }
}

}
