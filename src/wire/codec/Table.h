#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "engine/base/Dictionary.h"
#include "engine/base/List.h"

namespace Korvane::ClientModels {

class ByteReader;
class ByteWriter;
struct MessageTable;

// The kinds of field that a message table can name. What isn't one of these is an enumeration or a message.
struct int32;
struct int64;
struct uint32;
struct sfixed32;
struct boolean;
struct float32;
struct float64;
struct string;
struct bytes;
template <class T>
struct repeated;
template <class K, class V>
struct map;

enum class FieldKind : uint8_t {
    Int32,
    Int64,
    UInt32,
    SFixed32,
    Bool,
    Float,
    Double,
    String,
    Bytes,
    Enum,
    Message,
    Map,
    Union
};

// How a list or map of one type is filled and walked without knowing its type.
struct ListAccess {
    void* (*add)(void* list);
    std::pair<const void*, size_t> (*items)(const void* list);
};
struct MapAccess {
    void (*read)(ByteReader& reader, void* map);
    void (*write)(ByteWriter& writer, uint32_t number, const void* map);
};

struct EnumTable {
    std::string_view name;
    std::span<const std::pair<int32_t, std::string_view>> values;  // by value
    bool Has(int32_t value) const;
};

// The classes that a union's selector can name.
struct UnionTable {
    std::span<const std::pair<int32_t, const MessageTable*>> members;
    const MessageTable* Find(int32_t selector) const;
};

struct FieldTable {
    uint32_t number;
    FieldKind kind;
    bool isRepeated;
    uint16_t offset;
    std::string_view name;
    const void* of = nullptr;  // the EnumTable, MessageTable, MapAccess or UnionTable
    const ListAccess* list = nullptr;
    uint16_t selector = 0;  // of a union: where the enumeration stands that names the member's class
};

struct MessageTable {
    std::string_view name;
    std::span<const FieldTable> fields;  // by number; one with the largest number follows the last
    void* (*make)(void* field);          // puts a new message of this class into a field and returns it
    const void* (*get)(const void* field);
};

// The member of a union: a message of one of several classes, or none.
class AnyMessage {
public:
    AnyMessage() = default;
    template <class T>
    AnyMessage(std::shared_ptr<T> message) : table(&T::TABLE), message(std::move(message)) {}
    AnyMessage(const MessageTable& table, std::shared_ptr<void> message) : table(&table), message(std::move(message)) {}

    // The member if it is of that class, else null.
    template <class T>
    T* As() const {
        return table == &T::TABLE ? static_cast<T*>(message.get()) : nullptr;
    }
    const MessageTable* GetTable() const { return table; }
    void* Get() const { return message.get(); }
    explicit operator bool() const { return message != nullptr; }

private:
    const MessageTable* table = nullptr;
    std::shared_ptr<void> message;
};

}
