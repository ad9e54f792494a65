#pragma once

// What the table of each message is made of. Only for Tables.cpp.

#include "wire/codec/Message.h"
#include "wire/codec/ProtobufReader.h"
#include "wire/codec/ProtobufWriter.h"

namespace Korvane::ClientModels {

template <class E>
struct EnumTableOf;  // with its VALUE, an EnumTable
template <class M>
struct FieldsOf;  // with its VALUE, an array of FieldTable that ends in LAST_FIELD

constexpr FieldTable LAST_FIELD{.number = ~0u, .kind = FieldKind::Int32};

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

template <class T>
constexpr const void* TableFor() {
    if constexpr (KIND<T> == FieldKind::Enum) return &EnumTableOf<T>::VALUE;
    else if constexpr (KIND<T> == FieldKind::Message) return &T::TABLE;
    else return nullptr;
}

template <class T>
Items GetItems(const T& items) {
    return {items.empty() ? nullptr : &*items.begin(), items.size()};
}

template <class T>
inline constexpr ListAccess LIST_ACCESS{sizeof(T),
                                        [](void* list) -> void* {
                                            std::vector<T>& items = *As<Engine::List<T>>(list);
                                            if (items.empty()) items.reserve(4);
                                            return &items.emplace_back();
                                        },
                                        [](const void* list) { return GetItems(As<Engine::List<T>>(list)); }};

template <class T>
constexpr const ListAccess* ListAccessFor() {
    if constexpr (KIND<T> == FieldKind::Bool || KIND<T> == FieldKind::Message) return nullptr;
    else return &LIST_ACCESS<typename FieldType<T>::Type>;
}

template <class T>
constexpr MessageTable TableOf(std::string_view name) {
    constexpr auto& FIELDS = FieldsOf<T>::VALUE;
    return {name,
            {&FIELDS[0], sizeof FIELDS / sizeof FIELDS[0] - 1},
            sizeof(T),
            [](void* place) { new (place) T(); },
            [](void* message) { static_cast<T*>(message)->~T(); },
            ReadMessage<FIELDS>,
            WriteMessage<FIELDS>};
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
        field.initial = VALUE;
        return field;
    }
};

template <class K, class V>
struct MapTableOf {
    using Map = typename FieldType<map<K, V>>::Type;
    using Entry = typename Map::Entry;

    static const char* Read(void* to, ByteReader reader, Allowance& allowance) {
        Entry entry;
        const char* const end = VALUE.entry.read(&entry, reader.ReadNested(allowance.bodyEnd), allowance);
        auto& map = As<Map>(to);
        if (map.Contains(entry.first)) throw WireError("a map holds a key twice");
        map[entry.first] = std::move(entry.second);
        return end;
    }

    static constexpr FieldTable FIELDS[] = {FieldOf<required<K>>::Make(1, offsetof(Entry, first), "Key"),
                                            FieldOf<V>::Make(2, offsetof(Entry, second), "Value"), LAST_FIELD};
    static constexpr MapTable VALUE{
        {"MapEntry", {FIELDS, 2}, sizeof(Entry), nullptr, nullptr, ReadMessage<FIELDS>, WriteMessage<FIELDS>},
        Read,
        sizeof(Entry),
        [](const void* map) { return GetItems(As<Map>(map)); }};
};
template <class K, class V>
struct FieldOf<map<K, V>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        return {
            .number = number, .kind = FieldKind::Map, .offset = offset, .name = name, .of = &MapTableOf<K, V>::VALUE};
    }
};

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
