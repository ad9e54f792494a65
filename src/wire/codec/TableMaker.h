/*
 * Builds the tables at compile time from the field types that the message lists name. FieldOf
 * turns a type into a FieldTable, peeling off one wrapper at a time, and TableOf joins a message's
 * fields with its size and the functions that make, destroy, read and write it. FrequentTableOf
 * does the same but puts in reading and writing code generated for that one message. Both kinds of
 * code read and write the same format, so a message can change from one to the other.
 */
#pragma once

// What the table of each message is made of. Only for Tables.cpp.

#include "wire/codec/Message.h"
#include "wire/codec/ProtobufReader.h"
#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

template <class M>
struct FieldsOf;  // with its VALUE, an array of FieldTable that ends in an empty one

// The named kinds are mere tags, structs without a body, so one that lacks a specialization below
// would pass for a message.
template <class T>
constexpr FieldKind KIND = std::is_enum_v<T> ? FieldKind::Enum : FieldKind::Message;
template <>
inline constexpr FieldKind KIND<int32> = FieldKind::Int32;
template <>
inline constexpr FieldKind KIND<int64> = FieldKind::Int64;
template <>
inline constexpr FieldKind KIND<uint32> = FieldKind::UInt32;
template <>
inline constexpr FieldKind KIND<sfixed32> = FieldKind::SFixed32;
template <>
inline constexpr FieldKind KIND<boolean> = FieldKind::Bool;
template <>
inline constexpr FieldKind KIND<float32> = FieldKind::Float;
template <>
inline constexpr FieldKind KIND<float64> = FieldKind::Double;
template <>
inline constexpr FieldKind KIND<string> = FieldKind::String;
template <>
inline constexpr FieldKind KIND<bytes> = FieldKind::Bytes;

// Takes only addresses, so messages may refer to each other or to themselves. Plain kinds have no
// table, and Of must not be called on their fields.
template <class T>
constexpr const void* TableFor() {
    if constexpr (KIND<T> == FieldKind::Enum) return &EnumTableOf<T>::TABLE;
    else if constexpr (KIND<T> == FieldKind::Message) return &Message<T>::TABLE;
    else return nullptr;
}

template <class T>
Items GetItems(const T& items) {
    // An empty container has no first item to take the address of. The others must keep their
    // items side by side, as the writers step from one to the next by size.
    return {items.empty() ? nullptr : &*items.begin(), items.size()};
}

template <class T>
inline constexpr ListAccess LIST_ACCESS{sizeof(T),
                                        [](void* list) -> void* {
                                            std::vector<T>& items = *As<Engine::List<T>>(list);
                                            // Makes room for four at the first item, which spares
                                            // the smallest steps of growth. Growth moves the
                                            // items, so the pointer returned below holds only
                                            // until the next one is added.
                                            if (items.empty()) items.reserve(4);
                                            return &items.emplace_back();
                                        },
                                        [](const void* list) { return GetItems(As<Engine::List<T>>(list)); }};

// All lists of messages share the access for AnyMessage, so a MessageList must be laid out like a
// List of AnyMessage, whatever its class.
template <class T>
constexpr const ListAccess* ListAccessFor() {
    if constexpr (KIND<T> == FieldKind::Bool) return nullptr;
    else if constexpr (KIND<T> == FieldKind::Message) return &LIST_ACCESS<AnyMessage>;
    else return &LIST_ACCESS<typename FieldType<T>::Type>;
}

template <class T>
constexpr MessageTable TableOf(std::string_view name, TRead* read = ReadMessage, TWrite* write = WriteMessage) {
    // Leaves out the empty entry at the end, which is there because an array can't have zero
    // items: a message without fields has a COUNT of 0.
    constexpr size_t COUNT = std::size(FieldsOf<T>::VALUE) - 1;
    // WriteMessage reserves once for all its single numbers, so the reserve must hold them all: 20
    // fields need 240 bytes.
    static_assert(COUNT * 12 <= ByteWriter::RESERVED, "a key and a number take 12 bytes");
    return {name,
            {FieldsOf<T>::VALUE, COUNT},
            sizeof(T),
            [](void* place) { new (place) T(); },
            [](void* message) { static_cast<T*>(message)->~T(); },
            read,
            write};
}

// A FREQUENT_MESSAGE gets code of its own: here its fields are constants, so the compiler leaves nothing of each but
// the reading or writing itself.

// Reads the field if the key names it, then the next key. False once the message has ended.
template <class T, size_t I>
[[gnu::always_inline]] inline bool ReadIfNext(Key& key, void* message, ByteReader& reader, Allowance& allowance) {
    constexpr const FieldTable& FIELD = FieldsOf<T>::VALUE[I];
    // True without having moved, so that the walk tries the next field with the same key.
    if (key.Field != FIELD.number) return true;
    ReadField(FIELD, key, message, reader, allowance);
    if (!reader.CanRead()) return false;
    key = reader.ReadKey();
    return true;
}

// Fields come in the order of their numbers: one walk along them reads a whole message. What comes out of order takes
// another.
template <class T, size_t... I>
[[gnu::flatten]] const char* ReadFrequent(const MessageTable&, void* message, ByteReader reader, Allowance& allowance) {
    // An empty body is a sound message whose fields all keep their initial values, but it has no
    // key to read.
    if (!reader.CanRead()) return reader.GetPosition();
    Key key = reader.ReadKey();
    for (;;) {
        const char* const before = reader.GetPosition();
        // Stops at the first false, when the message has ended. With fields 1, 2 and 5 and the
        // keys 1, 5, 2, the first walk reads 1, passes over 2 and reads 5; the second walk reads 2
        // and ends.
        if (!(ReadIfNext<T, I>(key, message, reader, allowance) && ...)) break;
        // A field that was read has moved the reader. If it stands where it was, no field has this
        // number, and the value is skipped. Without this test an unknown field would keep the loop
        // going for ever.
        if (reader.GetPosition() != before) continue;
        reader.Skip(key.WireType, allowance.bodyEnd);
        if (!reader.CanRead()) break;
        key = reader.ReadKey();
    }
    return reader.GetPosition();
}

template <class T, size_t... I>
[[gnu::flatten]] char* WriteFrequent(const MessageTable&, const void* message, ByteWriter writer) {
    // The fields run backwards, as in WriteMessage: of three, the indices 0, 1, 2 pick 2, 1, 0.
    constexpr auto& FIELDS = FieldsOf<T>::VALUE;
    writer.Reserve();
    (WriteField(FIELDS[sizeof...(I) - 1 - I], message, writer), ...);
    return writer.GetPosition();
}

template <class T>
constexpr MessageTable FrequentTableOf(std::string_view name) {
    return [name]<size_t... I>(std::index_sequence<I...>) {
        return TableOf<T>(name, ReadFrequent<T, I...>, WriteFrequent<T, I...>);
    }(std::make_index_sequence<std::size(FieldsOf<T>::VALUE) - 1>());
}

template <class T>
struct FieldOf {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        return {.number = number,
                .kind = KIND<T>,
                .offset = offset,
                .initial = InitialValue<T>::VALUE,
                .name = name,
                .of = TableFor<T>()};
    }
};
template <class T>
struct FieldOf<repeated<T>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        FieldTable field = FieldOf<T>::Make(number, offset, name);
        field.isRepeated = true;
        // The kind stays that of the item, and this access tells how to reach the items.
        field.list = ListAccessFor<T>();
        return field;
    }
};
template <class T>
struct FieldOf<required<T>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        FieldTable field = FieldOf<T>::Make(number, offset, name);
        field.isRequired = true;
        return field;
    }
};
template <class T, int32_t VALUE>
struct FieldOf<initially<T, VALUE>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        FieldTable field = FieldOf<T>::Make(number, offset, name);
        // Replaces the 0 or -666 set by the inner type. It must match what Initially puts in the
        // struct: a field left out by the writer gets its value from there when read.
        field.initial = VALUE;
        return field;
    }
};

// Treats a map entry as a message of two fields, Key as 1 and Value as 2, so that the common
// reader and writer serve it. The key is required and thus written even when it is 0.
template <class K, class V>
struct MapTableOf {
    using Map = typename FieldType<map<K, V>>::Type;
    using Entry = typename Map::Entry;

    static const char* Read(void* to, ByteReader reader, Allowance& allowance) {
        Entry entry;
        const char* const end = ReadMessage(TABLE.entry, &entry, reader.ReadNested(allowance.bodyEnd), allowance);
        auto& map = As<Map>(to);
        // Checked before storing, as the assignment below would overwrite the earlier value.
        if (map.Contains(entry.first)) throw WireError("a map holds a key twice");
        map[entry.first] = std::move(entry.second);
        return end;
    }

    static constexpr FieldTable FIELDS[] = {FieldOf<required<K>>::Make(1, offsetof(Entry, first), "Key"),
                                            FieldOf<V>::Make(2, offsetof(Entry, second), "Value")};
    // The entry table has no functions to make or destroy, because Read keeps its entry as a local
    // variable and no MessageMaker is involved.
    static constexpr MapTable TABLE{{"MapEntry", FIELDS, sizeof(Entry), nullptr, nullptr, ReadMessage, WriteMessage},
                                    Read,
                                    [](const void* map) { return GetItems(As<Map>(map)); }};
};
template <class K, class V>
struct FieldOf<map<K, V>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        // A map isn't marked as repeated, though it can come many times: the kind alone leads to
        // its own reader and writer.
        return {
            .number = number, .kind = FieldKind::Map, .offset = offset, .name = name, .of = &MapTableOf<K, V>::TABLE};
    }
};

// Stands apart from FieldOf because a union needs more than a type: the offset of its selector in
// the same message, and the table of classes to choose from.
constexpr FieldTable UnionField(uint32_t number, uint16_t offset, std::string_view name, uint16_t selector,
                                const UnionTable& members) {
    return {.number = number,
            .kind = FieldKind::Union,
            .offset = offset,
            .selector = selector,
            .name = name,
            .of = &members};
}

}
