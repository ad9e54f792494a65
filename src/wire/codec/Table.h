#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "engine/base/Dictionary.h"
#include "engine/base/List.h"
#include "wire/codec/AnyMessage.h"
#include "wire/codec/Key.h"

namespace Korvane::ClientModels {

class ByteReader;
class ByteWriter;
struct Allowance;
struct MessageTable;

// Both return where they stopped.
using TRead = const char*(const MessageTable& table, void* message, ByteReader reader, Allowance& allowance);
using TWrite = char*(const MessageTable& table, const void* message, ByteWriter writer);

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
template <class T>
struct required;  // written also when it holds its initial value
template <class T, int32_t VALUE>
struct initially;  // holds VALUE until told otherwise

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

constexpr Wire GetWire(FieldKind kind) {
    switch (kind) {
    case FieldKind::Double: return Wire::Fixed64;
    case FieldKind::SFixed32:
    case FieldKind::Float: return Wire::Fixed32;
    case FieldKind::String:
    case FieldKind::Bytes:
    case FieldKind::Message:
    case FieldKind::Map:
    case FieldKind::Union: return Wire::LengthDelimited;
    default: return Wire::Varint;
    }
}

// A value of which only the table knows the type.
template <class T>
T& As(void* value) {
    return *static_cast<T*>(value);
}
template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}

// Items that stand side by side.
struct Items {
    const void* first;
    size_t count;
};

// How a list of one type is filled and walked without knowing its type. The bits of a list of booleans have no places,
// so there is none for it: whoever meets one casts it to List<bool>.
struct ListAccess {
    size_t itemSize;
    void* (*add)(void* list);  // appends an item with its initial value and returns it
    Items (*getItems)(const void* list);
};

// What an enumeration holds when nothing has been said, and for values that it doesn't have.
constexpr int32_t UNKNOWN = -666;

class EnumTable {
public:
    using Names = std::span<const std::pair<std::string_view, int64_t>>;

    explicit constexpr EnumTable(Names names) : names(names) {
        for (const auto& [_, value] : names)
            if (value >= 0 && value < 256) small[value / 64] |= uint64_t(1) << value % 64;
    }

    Names names;

    bool Has(int32_t value) const {
        if (static_cast<uint32_t>(value) < 256) return small[value / 64] >> value % 64 & 1;
        return HasLarge(value);
    }

private:
    bool HasLarge(int32_t value) const;

    std::array<uint64_t, 4> small{};  // a bit for each value below 256
};

template <class E>
struct EnumTableOf {
    static const EnumTable TABLE;
};

// The classes that a union's selector can name.
struct UnionTable {
    std::span<const std::pair<int32_t, const MessageTable*>> members;
    const MessageTable* Find(int32_t selector) const;
};

struct FieldTable {
    uint32_t number;
    FieldKind kind;  // of each item, when it is repeated
    bool isRepeated = false;
    bool isRequired = false;  // written also when it holds its initial value
    uint16_t offset = 0;      // in its message
    uint16_t selector = 0;    // of a union: where the enumeration stands that names the member's class
    int32_t initial = 0;      // what it holds until told otherwise, if it is an integer, enumeration or flag
    std::string_view name;
    const void* of = nullptr;  // the EnumTable, MessageTable, MapTable or UnionTable
    const ListAccess* list = nullptr;

    template <class T>
    constexpr const T& Of() const {
        return *static_cast<const T*>(of);
    }
    void* In(void* message) const { return static_cast<char*>(message) + offset; }
    const void* In(const void* message) const { return static_cast<const char*>(message) + offset; }
    int32_t SelectorIn(const void* message) const { return As<int32_t>(static_cast<const char*>(message) + selector); }
};

struct MessageTable {
    std::string_view name;
    std::span<const FieldTable> fields;  // by number
    size_t size;                         // of a message in memory
    void (*construct)(void* place);      // makes a message of so many bytes
    void (*destroy)(void* message);
    TRead* read;
    TWrite* write;

    // The field of that number, or null. As the numbers ascend, it stands at most so far from the first.
    const FieldTable* Find(uint32_t number) const {
        size_t place = std::min<size_t>(number, fields.size());
        while (place > 0 && fields[place - 1].number > number) --place;
        return place > 0 && fields[place - 1].number == number ? &fields[place - 1] : nullptr;
    }
    const FieldTable* Find(std::string_view fieldName) const;
};

// A field of a message of any class, or null where it has none of that name. The caller knows its type.
template <class T>
const T* FindField(const AnyMessage& message, std::string_view name) {
    const FieldTable* const field = message ? message.GetTable()->Find(name) : nullptr;
    return field ? &As<T>(field->In(message.Get())) : nullptr;
}

// A map travels as a list of entries.
struct MapTable {
    MessageTable entry;  // of the entries as the map keeps them: their Key and Value
    // Adds the entry that the reader stands at and returns where that ends; refuses a key twice.
    const char* (*read)(void* map, ByteReader reader, Allowance& allowance);
    Items (*getEntries)(const void* map);
};

}
