/*
 * Turns a message into JSON text by walking the tables that describe its fields, with no code for
 * single message types. AppendMessage goes through the fields and AppendValue writes one value by
 * its kind; the two call each other for nested messages and maps. Everything is appended to one
 * string, and the text of secret fields is replaced on the way.
 */
#include "net/MessageText.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/Namespaces.h"
#include "engine/base/Json.h"
#include "wire/codec/Table.h"

namespace Korvane {

using namespace ClientModels;

namespace {

// Goes by the end of the field's name and minds case: "oken" catches both chatToken and token,
// while "_KEY" doesn't catch a name ending in _key.
bool IsSecret(std::string_view field) {
    constexpr std::string_view ENDINGS[] = {"oken",    "_KEY",     "validationCode", "verificationCode",
                                            "receipt", "signature"};
    return std::ranges::any_of(ENDINGS, [&](std::string_view ending) { return field.ends_with(ending); });
}

void AppendMessage(std::string& out, const MessageTable& table, const void* message);

void AppendMessage(std::string& out, const AnyMessage& message) {
    if (message) AppendMessage(out, *message.GetTable(), message.Get());
    else out += "null";
}

void AppendEnum(std::string& out, const EnumTable& table, int32_t value) {
    for (const auto& [name, number] : table.names)
        if (number == value) return AppendQuoted(out, name);
    // A number that the table has no name for is written as it is, without quotes.
    out += std::to_string(value);
}

void AppendList(std::string& out, size_t count, auto appendItem) {
    out += '[';
    for (size_t i = 0; i < count; ++i) {
        if (i > 0) out += ',';
        appendItem(i);
    }
    out += ']';
}

void AppendValue(std::string& out, const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::SFixed32: out += std::to_string(As<int32_t>(value)); break;
    case FieldKind::Int64: out += std::to_string(As<int64_t>(value)); break;
    case FieldKind::UInt32: out += std::to_string(As<uint32_t>(value)); break;
    case FieldKind::Bool: out += As<bool>(value) ? "true" : "false"; break;
    case FieldKind::Float: out += fmt::to_string(As<float>(value)); break;
    case FieldKind::Double: out += fmt::to_string(As<double>(value)); break;
    // The check is by the field's name, so in a repeated field each item is masked by itself.
    case FieldKind::String: AppendQuoted(out, IsSecret(field.name) ? "..." : As<std::string>(value)); break;
    case FieldKind::Bytes: AppendQuoted(out, fmt::format("{} bytes", As<std::string>(value).size())); break;
    case FieldKind::Enum: AppendEnum(out, field.Of<EnumTable>(), As<int32_t>(value)); break;
    case FieldKind::Message:
    case FieldKind::Union: AppendMessage(out, As<AnyMessage>(value)); break;
    case FieldKind::Map: {
        const auto& table = field.Of<MapTable>();
        // Entries lie entry.size bytes apart. A map comes out as a list of objects, an empty one
        // as [].
        const Items entries = table.getEntries(value);
        AppendList(out, entries.count, [&](size_t i) {
            AppendMessage(out, table.entry, static_cast<const char*>(entries.first) + i * table.entry.size);
        });
        break;
    }
    }
}

void AppendMessage(std::string& out, const MessageTable& table, const void* message) {
    out += '{';
    for (const FieldTable& field : table.fields) {
        // The brace just written marks the first field. No value ends in an opening brace, as
        // texts end in a quote, so each later field gets its comma.
        if (out.back() != '{') out += ',';
        AppendQuoted(out, field.name);
        out += ':';
        const void* const value = field.In(message);
        if (!field.isRepeated) {
            AppendValue(out, field, value);
        } else if (field.kind == FieldKind::Bool) {
            // Flags are read through the list itself, not by address and item size as other items
            // are.
            const auto& flags = As<List<bool>>(value);
            AppendList(out, flags.size(), [&](size_t i) { out += flags[i] ? "true" : "false"; });
        } else {
            const Items items = field.list->getItems(value);
            AppendList(out, items.count, [&](size_t i) {
                AppendValue(out, field, static_cast<const char*>(items.first) + i * field.list->itemSize);
            });
        }
    }
    out += '}';
}

}

std::string GetText(const AnyMessage& message) {
    std::string text;
    AppendMessage(text, message);
    return text;
}

}
