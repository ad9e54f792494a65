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
                                        [](void* list, size_t count) -> void* {
                                            auto& items = *As<Engine::List<T>>(list);
                                            items.resize(count);
                                            return items.data();
                                        },
                                        [](const void* list) { return GetItems(As<Engine::List<T>>(list)); }};

template <class T>
constexpr const ListAccess* ListAccessFor() {
    if constexpr (std::is_same_v<T, bool>) return nullptr;
    else return &LIST_ACCESS<T>;
}

template <class T>
[[gnu::noinline]] void* MakeIn(void* field) {
    return (As<std::shared_ptr<T>>(field) = std::make_shared<T>()).get();
}
template <class T>
std::shared_ptr<void> Create() {
    std::shared_ptr<T> message;
    MakeIn<T>(&message);
    return message;
}
template <class T>
const void* GetFrom(const void* field) {
    return As<std::shared_ptr<T>>(field).get();
}

template <class T>
constexpr MessageTable TableOf(std::string_view name) {
    return {name, std::span(FieldsOf<T>::VALUE).first(std::size(FieldsOf<T>::VALUE) - 1), Create<T>, MakeIn<T>,
            GetFrom<T>, sizeof(T), ReadMessage<FieldsOf<T>::VALUE>, WriteMessage<FieldsOf<T>::VALUE>};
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
        field.list = ListAccessFor<typename ItemType<T>::Type>();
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
        allowance.TakeMemory(1, sizeof entry);
        ReadNested(VALUE.entry, &entry, reader, allowance);
        auto& map = *static_cast<Map*>(to);
        if (map.Contains(entry.first)) throw WireError("a map holds a key twice");
        map[entry.first] = std::move(entry.second);
        return reader.GetPosition();
    }

    static constexpr FieldTable FIELDS[] = {FieldOf<required<K>>::Make(1, offsetof(Entry, first), "Key"),
                                            FieldOf<V>::Make(2, offsetof(Entry, second), "Value"), LAST_FIELD};
    static constexpr MapTable VALUE{
        {"MapEntry", std::span(FIELDS).first(2), nullptr, nullptr, nullptr, sizeof(Entry), ReadMessage<FIELDS>, WriteMessage<FIELDS>}, Read, [](const void* map) {
            return GetItems(*static_cast<const Map*>(map));
        }};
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
