#pragma once

// What the table of each message is made of. Only for Tables.cpp.

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Message.h"

namespace Korvane::ClientModels {

template <class E>
struct EnumTableOf;  // with its VALUE, an EnumTable
template <class M>
struct FieldsOf;  // with its VALUE, an array of FieldTable that ends in LAST_FIELD

constexpr FieldTable LAST_FIELD{~0u, FieldKind::Int32, false, 0, ""};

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
inline constexpr ListAccess LIST_ACCESS{
    [](void* list) -> void* { return &(*static_cast<Engine::List<T>*>(list))->emplace_back(); },
    [](const void* list) -> std::pair<const void*, size_t> {
        const auto& items = *static_cast<const Engine::List<T>*>(list);
        return {items.empty() ? nullptr : &items[0], items.size()};
    }};

template <class T>
void* MakeIn(void* field) {
    return (*static_cast<std::shared_ptr<T>*>(field) = std::make_shared<T>()).get();
}
template <class T>
const void* GetFrom(const void* field) {
    return static_cast<const std::shared_ptr<T>*>(field)->get();
}

template <class T>
constexpr MessageTable TableOf(std::string_view name) {
    return {name, std::span(FieldsOf<T>::VALUE).first(std::size(FieldsOf<T>::VALUE) - 1), MakeIn<T>, GetFrom<T>};
}

template <class T>
struct FieldOf {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        return {number, KIND<T>, false, offset, name, TableFor<T>()};
    }
};
template <class T>
struct FieldOf<repeated<T>> {
    static constexpr FieldTable Make(uint32_t number, uint16_t offset, std::string_view name) {
        return {number, KIND<T>, true, offset, name, TableFor<T>(), &LIST_ACCESS<typename ElementType<T>::Type>};
    }
};

}
