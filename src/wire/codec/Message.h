#pragma once

#include <string>

#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

int GetByteCount(const MessageTable& table, const void* message);
std::string SerializeMessage(const MessageTable& table, const void* message);
void DeserializeMessage(const MessageTable& table, void* message, std::string_view body);

// What every message can do.
template <class Self>
struct Message {
    static const MessageTable TABLE;

    // How many bytes Serialize gives.
    int GetByteCount() const { return ClientModels::GetByteCount(TABLE, this); }
    // Throws a WireError when a union holds another member than its selector names.
    std::string Serialize() const { return SerializeMessage(TABLE, this); }
    // Throws a WireError when the body isn't a sound message.
    static Self Deserialize(std::string_view body) {
        Self message;
        DeserializeMessage(TABLE, &message, body);
        return message;
    }
};

// How a field of each kind is kept in its message. Nested messages are shared, as their lists are.
template <class T>
struct FieldType {
    using Type = Nested<T>;
};
template <class T>
requires std::is_enum_v<T>
struct FieldType<T> {
    using Type = T;
};
template <>
struct FieldType<int32> {
    using Type = int32_t;
};
template <>
struct FieldType<int64> {
    using Type = int64_t;
};
template <>
struct FieldType<uint32> {
    using Type = uint32_t;
};
template <>
struct FieldType<sfixed32> {
    using Type = int32_t;
};
template <>
struct FieldType<boolean> {
    using Type = bool;
};
template <>
struct FieldType<float32> {
    using Type = float;
};
template <>
struct FieldType<float64> {
    using Type = double;
};
template <>
struct FieldType<string> {
    using Type = std::string;
};
template <>
struct FieldType<bytes> {
    using Type = std::string;
};
template <class T>
struct FieldType<repeated<T>> {
    using Type = Engine::List<typename FieldType<T>::Type>;
};
template <class T>
requires std::is_same_v<typename FieldType<T>::Type, Nested<T>>
struct FieldType<repeated<T>> {
    using Type = MessageList<T>;
};
template <class K, class V>
struct FieldType<map<K, V>> {
    using Type = Engine::Dictionary<typename FieldType<K>::Type, typename FieldType<V>::Type>;
};
template <class T>
struct FieldType<required<T>> : FieldType<T> {};
template <class T, int32_t VALUE>
struct FieldType<initially<T, VALUE>> : FieldType<T> {};

// What a field of each kind holds until told otherwise.
template <class T>
struct InitialValue {
    static constexpr int32_t VALUE = std::is_enum_v<T> ? -666 : 0;
};
template <class T>
struct InitialValue<required<T>> : InitialValue<T> {};
template <class T, int32_t INITIAL>
struct InitialValue<initially<T, INITIAL>> {
    static constexpr int32_t VALUE = INITIAL;
};

template <class T>
constexpr auto Initially() {
    using Type = typename FieldType<T>::Type;
    if constexpr (std::is_scalar_v<Type>) return static_cast<Type>(InitialValue<T>::VALUE);
    else return Type();
}

}
