/*
 * Gives value kinds their names, texts, JSON form, conversions and detaching, as specialisations
 * of Kind<T>. The virtual calls of TypeFor<T> in Type.h land here: it tests at compile time which
 * optional functions a Kind has and uses a default for one that is absent, so a misspelt function
 * is passed over without an error. Lists, dictionaries and records hand the work on to the kinds
 * of their items or fields, so reading, writing and detaching recurse. Enumerations bypass Kind
 * and share EnumType. Faults in reading go to the Content, with Place objects marking the item at
 * hand.
 */
#pragma once

// The value kinds that stand in content, blackboards and graphs. Included by Type.h, so that no file sees a type
// without its kind.

#include <charconv>
#include <span>
#include <utility>

#include "engine/base/Dictionary.h"
#include "engine/base/Integer.h"
#include "engine/base/List.h"
#include "engine/base/Math.h"
#include "engine/describe/Type.h"

namespace Engine {

struct Field;
struct Fields;

// A plain struct that content can write out, with the fields that DESCRIBE_RECORD lists.
template <class T>
concept Record = requires {
    { T::GetFields() } -> std::convertible_to<const Fields&>;
};

// EnumNames is called unqualified, so it is found in the enumeration's own namespace. The argument
// only selects the overload; its value means nothing.
template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { EnumNames(e).size(); };

// The place in content that is being read, for the text of faults.
class Place {
public:
    // Held as a named local around the reading of one item, so that its scope covers the faults
    // which that reading reports. An unnamed temporary would end before the reading starts.
    Place(Content& content, std::string name);
    ~Place();
    Place(const Place&) = delete;
    Place& operator=(const Place&) = delete;

private:
    Content& content;
};

namespace Detail {

void Fault(Content& content, std::string_view what);
void ReadNumbers(std::span<float> to, const Json& json, Content& content);
Json WriteNumbers(std::span<const float> numbers);
std::string NumbersText(std::span<const float> numbers);

// Any number or enumeration, for conversions.
struct AnyNumber {
    // Tells which of the two numbers below counts: Convert takes the integer when this is set,
    // else the real.
    bool whole;
    int64_t integer;
    double real;
};
std::optional<AnyNumber> NumberOf(const Value& value);

void ReadRecord(const Fields& fields, void* record, const Json& json, Content& content);
Json WriteRecord(const Fields& fields, const void* record);
void DetachRecord(const Fields& fields, void* record, const CloneMap& clones);

}

// bool has a Kind of its own below. char is left to the general Kind, which can neither read nor
// write it.
template <class T>
concept Number = std::is_arithmetic_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>;

template <Number T>
struct Kind<T> {
    // Type::Find looks types up by these names, so changing one breaks content that uses it.
    // int64_t is "long" here whatever the compiler calls it.
    static std::string Name() {
        if constexpr (std::is_same_v<T, int>) return "int";
        else if constexpr (std::is_same_v<T, int64_t>) return "long";
        else if constexpr (std::is_same_v<T, uint32_t>) return "uint";
        else if constexpr (std::is_same_v<T, uint64_t>) return "ulong";
        else if constexpr (std::is_same_v<T, int8_t>) return "sbyte";
        else if constexpr (std::is_same_v<T, uint8_t>) return "byte";
        else if constexpr (std::is_same_v<T, int16_t>) return "short";
        else if constexpr (std::is_same_v<T, uint16_t>) return "ushort";
        else return std::string(FullName<T>());
    }
    // The shortest digits that read back as the same number. 32 characters are enough: a double
    // needs at most 24, a 64-bit integer 20.
    static std::string Text(T value) {
        char digits[32];
        return {digits, std::to_chars(digits, std::end(digits), value).ptr};
    }
    // Nothing is cast before its range is checked, so a fault leaves the target as it was: 300 for
    // a uint8_t or -1 for a uint32_t is reported, not wrapped. The uint64_t form is tried as well,
    // for numbers above the int64_t range.
    static void Read(T& to, const Json& json, Content& content) {
        const int64_t* integer = json.As<int64_t>();
        if constexpr (std::is_floating_point_v<T>) {
            if (!json.IsNumber()) return Detail::Fault(content, "expected a number");
            to = static_cast<T>(json.Number());
        } else {
            const uint64_t* large = json.As<uint64_t>();
            if (large && std::in_range<T>(*large)) to = static_cast<T>(*large);
            else if (!integer || !std::in_range<T>(*integer))
                return Detail::Fault(content, "expected a whole number in range");
            else to = static_cast<T>(*integer);
        }
    }
    // uint64_t keeps its own type in Json, since its upper half doesn't fit into int64_t. The
    // smaller integers all do.
    static Json Write(T value) {
        if constexpr (std::is_floating_point_v<T>) return static_cast<double>(value);
        else if constexpr (std::is_same_v<T, uint64_t>) return value;
        else return static_cast<int64_t>(value);
    }
    // A real loses its fraction towards zero when the target is an integer: 2.9 gives 2 and -2.9
    // gives -2. The bound lies just under 2^63, about 9.22e18, because casting a larger real to
    // int64_t is undefined; such a number gives 0, and so does NaN, which fails the comparison.
    static bool Convert(T& to, const Value& from) {
        const auto number = Detail::NumberOf(from);
        if (!number) return false;
        if (number->whole) to = static_cast<T>(number->integer);
        else if constexpr (std::is_floating_point_v<T>) to = static_cast<T>(number->real);
        else to = std::abs(number->real) < 9.2e18 ? static_cast<T>(static_cast<int64_t>(number->real)) : 0;
        return true;
    }
};

// There is no Convert here, so a conversion to bool takes only what TakeSame in TypeFor accepts.
template <>
struct Kind<bool> {
    static std::string Name() { return "bool"; }
    static std::string Text(bool value) { return value ? "true" : "false"; }
    static void Read(bool& to, const Json& json, Content& content);
    static Json Write(bool value) { return value; }
};

template <>
struct Kind<std::string> {
    static std::string Name() { return "string"; }
    static std::string Text(const std::string& value) { return value; }
    static void Read(std::string& to, const Json& json, Content& content);
    static Json Write(const std::string& value) { return value; }
    static bool Convert(std::string& to, const Value& from);
};

template <>
struct Kind<Json> {
    static std::string Name() { return "json"; }
    static std::string Text(const Json& value) { return value.Write(); }
    // Takes any Json as it stands, null included, so it never reports a fault.
    static void Read(Json& to, const Json& json, Content&) { to = json; }
    static Json Write(const Json& value) { return value; }
};

namespace Detail {

// An enumeration stands in content by name where it has names, else by number. It converts to and from numbers. One
// code serves them all.
class EnumType : public Type {
public:
    using Names = std::span<const std::pair<std::string_view, int64_t>>;

    std::string Name() const final { return std::string(name); }
    // The default is the number 0, even if no enumerator has it.
    void Make(void* at) const final { Put(at, 0); }
    void Copy(void* at, const void* from) const final { std::memcpy(at, from, size); }
    void Move(void* at, void* from) const final { std::memcpy(at, from, size); }
    void Drop(void*) const final {}
    void Assign(void* to, const void* from) const final { std::memcpy(to, from, size); }
    bool Equal(const void* a, const void* b) const final { return std::memcmp(a, b, size) == 0; }
    // An enumeration always counts as a value, also when its number is 0.
    bool IsNone(const void*) const final { return false; }
    std::string Text(const void* value) const final;
    void Read(void* to, const Json& json, Content& content) const final;
    // Writes the number, also for an enumeration that has names.
    Json Write(const void* value) const final { return Number(value); }
    bool Convert(void* to, const Value& from) const final;
    Object* Referred(const void*) const final { return nullptr; }
    const Class* ReferredClass() const final { return nullptr; }
    std::optional<int64_t> EnumNumber(const void* value) const final { return Number(value); }
    const ListAccess* AsList() const final { return nullptr; }
    const DictionaryAccess* AsDictionary() const final { return nullptr; }
    const Fields* AsRecord() const final { return nullptr; }
    void Detach(void*, const CloneMap&) const final {}

protected:
    constexpr EnumType(size_t size, bool isSigned, std::string_view name, Names (*getNames)())
        : Type(size), isSigned(isSigned), name(name), getNames(getNames) {}

private:
    int64_t Number(const void* value) const;
    // Copies the first bytes of the number, which are its low ones on a little-endian machine. A
    // number too large for the enumeration is cut: 258 in one byte leaves 2.
    void Put(void* at, int64_t number) const { std::memcpy(at, &number, size); }

    // The stored bytes don't tell this: 0xFF in one byte is -1 if signed and 255 if not.
    const bool isSigned;
    const std::string_view name;
    // A function rather than the names themselves, because the type object is built at compile
    // time while the names may be built at run time.
    Names (*const getNames)();
};

template <class T>
requires std::is_enum_v<T>
class TypeFor<T> final : public EnumType {
public:
    constexpr TypeFor() : EnumType(sizeof(T), std::is_signed_v<std::underlying_type_t<T>>, FullName<T>(), GetNames) {}

private:
    static Names GetNames() {
        if constexpr (NamedEnum<T>) {
            // Static because the span that is returned only points into it; a plain local would be
            // gone by the time the caller looks.
            static const auto names = EnumNames(T());
            return names;
        } else {
            return {};
        }
    }
};

}

// Vectors and their like: lists of numbers in content.
template <class T>
requires(std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3> || std::is_same_v<T, Vector4> ||
         std::is_same_v<T, Quaternion> || std::is_same_v<T, Color> || std::is_same_v<T, Rect> ||
         std::is_same_v<T, Bounds> || std::is_same_v<T, Ray>)
struct Kind<T> {
    // Keeps what follows the last dot: Engine.Vector3 becomes Vector3. Without a dot, rfind gives
    // npos, and npos + 1 is 0, so the whole name stays.
    static std::string Name() { return std::string(FullName<T>().substr(FullName<T>().rfind('.') + 1)); }
    static std::string Text(const T& value) { return Detail::NumbersText(Numbers(value)); }
    static void Read(T& to, const Json& json, Content& content) {
        Detail::ReadNumbers({reinterpret_cast<float*>(&to), sizeof(T) / sizeof(float)}, json, content);
    }
    static Json Write(const T& value) { return Detail::WriteNumbers(Numbers(value)); }

private:
    // Looks at the struct as a row of floats, 12 bytes giving 3 of them. A type may join the list
    // above only if it consists of floats alone, without padding, virtual functions or other
    // members.
    static std::span<const float> Numbers(const T& value) {
        return {reinterpret_cast<const float*>(&value), sizeof(T) / sizeof(float)};
    }
};

template <Record T>
struct Kind<T> {
    static std::string Name() { return std::string(FullName<T>()); }
    static std::string Text(const T& value) { return Write(value).Write(); }
    static void Read(T& to, const Json& json, Content& content) {
        Detail::ReadRecord(T::GetFields(), &to, json, content);
        // Runs after the fields are read, so a record can check or complete itself from them.
        // Records without OnRead skip this.
        if constexpr (requires { to.OnRead(content); }) to.OnRead(content);
    }
    static Json Write(const T& value) { return Detail::WriteRecord(T::GetFields(), &value); }
    static void Detach(T& value, const CloneMap& clones) { Detail::DetachRecord(T::GetFields(), &value, clones); }
};

template <class T>
struct Kind<std::vector<T>> {
    static std::string Name() { return "List<" + TypeOf<T>().Name() + ">"; }
    static std::string Text(const std::vector<T>& value) { return Write(value).Write(); }
    static void Read(std::vector<T>& to, const Json& json, Content& content) {
        const auto* items = json.As<Json::List>();
        if (!items) return Detail::Fault(content, "expected a list");
        // Sized first: references that are found later keep the address of their place.
        to.clear();
        // After the clear, this makes every item a default one, so an item whose reading fails
        // doesn't keep what stood there before.
        to.resize(items->size());
        for (size_t i = 0; i < items->size(); ++i) {
            const Place place(content, '[' + std::to_string(i) + ']');
            if constexpr (std::is_same_v<T, bool>) {
                // vector<bool> packs its flags into bits, which have no address to read into,
                // hence the detour through a local. A faulty item ends up false.
                bool flag = false;
                TypeOf<bool>().Read(&flag, (*items)[i], content);
                to[i] = flag;
            } else {
                TypeOf<T>().Read(&to[i], (*items)[i], content);
            }
        }
        // Only after the loop, since removing items during it would shift the places that the
        // indexes stand for. The test is never evaluated, so to[0] does no harm in an empty list.
        if constexpr (requires { Kind<T>::IsMissing(to[0]); }) std::erase_if(to, Kind<T>::IsMissing);
    }
    static Json Write(const std::vector<T>& value) {
        Json::List items;
        for (const T& item : value) items.push_back(TypeOf<T>().Write(&item));
        return items;
    }
    static void Detach(std::vector<T>& value, const CloneMap& clones) {
        // Numbers hold nothing to detach. The test also keeps out bool, for which the loop
        // wouldn't compile, as a vector<bool> yields no bool&.
        if constexpr (!std::is_arithmetic_v<T>)
            for (T& item : value) TypeOf<T>().Detach(&item, clones);
    }
};

// The operations of a list whose kind is known only at run time. Items are handed over by their address.
struct ListAccess {
    const Type& item;
    size_t (*count)(const void* list);
    // The address points into the list, so don't keep it across an insert, erase or clear.
    const void* (*at)(const void* list, size_t index);
    // The index may equal the count, which appends.
    void (*insert)(void* list, size_t index, const void* item);
    void (*set)(void* list, size_t index, const void* item);
    void (*erase)(void* list, size_t index);
    void (*clear)(void* list);
    // Assigns to a list that already stands at the address. Unlike Type::Make, it must not be
    // given raw memory.
    void (*make)(void* list);  // a new empty one
};

// The same for a dictionary. Keys and values are handed over by their address, and must be of its types.
struct DictionaryAccess {
    const Type& key;
    const Type& value;
    void* (*find)(const void* dictionary, const void* key);
    // Replaces the value if the key is there, else adds it.
    void (*set)(void* dictionary, const void* key, const void* value);
    size_t (*count)(const void* dictionary);
    std::pair<const void*, const void*> (*at)(const void* dictionary, size_t index);
    void (*make)(void* dictionary);  // a new empty one
};

template <class T>
struct Kind<List<T>> {
    using Items = std::vector<T>;
    static List<T>& Of(const void* list) { return *static_cast<List<T>*>(const_cast<void*>(list)); }
    // TypeFor::AsList finds this table by its name; under another name lists would silently report
    // null. The entries follow the order of the members of ListAccess.
    static constexpr ListAccess ACCESS{
        TypeOf<T>(),
        [](const void* list) { return Of(list).size(); },
        [](const void* list, size_t index) -> const void* {
            if constexpr (std::is_same_v<T, bool>) {
                // A packed flag has no address, so the caller gets that of a constant with the
                // same value. Writing to the list later doesn't change what it points to.
                static constexpr bool FLAGS[] = {false, true};
                return &FLAGS[Of(list)[index]];
            } else {
                return &Of(list)[index];
            }
        },
        [](void* list, size_t index, const void* item) {
            Of(list)->insert(Of(list)->begin() + index, *static_cast<const T*>(item));
        },
        [](void* list, size_t index, const void* item) { Of(list)[index] = *static_cast<const T*>(item); },
        [](void* list, size_t index) { Of(list)->erase(Of(list)->begin() + index); },
        [](void* list) { Of(list).clear(); },
        [](void* list) { Of(list) = List<T>::Empty(); }};

    static std::string Name() { return Kind<Items>::Name(); }
    static std::string Text(const List<T>& value) { return value.IsNone() ? "none" : Kind<Items>::Text(*value); }
    static void Read(List<T>& to, const Json& json, Content& content) {
        if (json.IsNull()) {
            to = {};
            return;
        }
        // A new list is put in place before reading, so other holders of the old items don't see
        // them change.
        to = List<T>::Empty();
        Kind<Items>::Read(*to, json, content);
    }
    static Json Write(const List<T>& value) { return value.IsNone() ? Json() : Kind<Items>::Write(*value); }
    static void Detach(List<T>& value, const CloneMap& clones) {
        if (value.IsNone()) return;
        // Copied before the items are detached; the other way round, the change would reach the
        // items still shared with the original.
        value = value.Copy();
        Kind<Items>::Detach(*value, clones);
    }
};

template <class K, class V>
struct Kind<Dictionary<K, V>> {
    using Map = Dictionary<K, V>;
    static constexpr DictionaryAccess ENTRIES{
        TypeOf<K>(),
        TypeOf<V>(),
        [](const void* map, const void* key) -> void* {
            return static_cast<const Map*>(map)->Find(*static_cast<const K*>(key));
        },
        [](void* map, const void* key, const void* value) {
            (*static_cast<Map*>(map))[*static_cast<const K*>(key)] = *static_cast<const V*>(value);
        },
        [](const void* map) { return static_cast<const Map*>(map)->size(); },
        [](const void* map, size_t index) -> std::pair<const void*, const void*> {
            const auto& [key, value] = static_cast<const Map*>(map)->begin()[index];
            return {&key, &value};
        },
        [](void* map) { *static_cast<Map*>(map) = Map::Empty(); }};
    static std::string Name() { return "Dictionary<" + TypeOf<K>().Name() + "," + TypeOf<V>().Name() + ">"; }
    static std::string Text(const Map& value) { return Write(value).Write(); }
    // Works in two passes. The first creates all the keys and reports the bad ones; the second
    // reads the values. Adding a key may move the values already there, so a reference noted for
    // the value of "1" would lose its place once "2" was added.
    static void Read(Map& to, const Json& json, Content& content) {
        if (json.IsNull()) {
            to = {};
            return;
        }
        const auto* members = json.As<Json::Object>();
        // Tested before the old entries are replaced, so a fault here leaves the dictionary as it
        // was.
        if (!members) return Detail::Fault(content, "expected an object");
        to = Map::Empty();
        for (const auto& [key, value] : *members) {
            const Place place(content, '[' + key + ']');
            if (const auto known = KeyOf(key)) to[*known];
            else Detail::Fault(content, "expected a whole number as the key");
        }
        for (const auto& [key, value] : *members) {
            const Place place(content, '[' + key + ']');
            if (const auto known = KeyOf(key)) TypeOf<V>().Read(&to[*known], value, content);
        }
    }
    static Json Write(const Map& value) {
        if (value.IsNone()) return nullptr;
        Json::Object members;
        // Json members have text keys, so the key goes through Text and KeyOf must be able to read
        // it back: 7 becomes "7" and then 7 again.
        for (const auto& [key, item] : value) members.emplace_back(TypeOf<K>().Text(&key), TypeOf<V>().Write(&item));
        return members;
    }
    static void Detach(Map& value, const CloneMap& clones) {
        if (value.IsNone()) return;
        value = value.Copy();
        for (auto& [key, item] : value) TypeOf<V>().Detach(&item, clones);
    }

private:
    // Only the exact texts true and false are keys of a bool dictionary. The key false is an
    // optional that holds a value, so the callers' tests for presence accept it.
    static std::optional<K> KeyOf(const std::string& text) {
        if constexpr (std::is_constructible_v<K, std::string>) return K(text);
        else if constexpr (std::is_same_v<K, bool>)
            return text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt;
        else return ParseInteger<K>(text);
    }
};

// The kinds that nearly every file uses are compiled once, in Type.cpp.
#define ENGINE_COMMON_KINDS(for_each_)                                                                         \
    for_each_(bool) for_each_(int) for_each_(int64_t) for_each_(uint32_t) for_each_(uint64_t) for_each_(float) \
        for_each_(double) for_each_(std::string) for_each_(Vector2) for_each_(Vector3) for_each_(Vector4)      \
            for_each_(Quaternion) for_each_(Color) for_each_(Rect) for_each_(List<bool>) for_each_(List<int>)  \
                for_each_(List<int64_t>) for_each_(List<float>) for_each_(List<double>) for_each_(List<std::string>)
// Keeps each including file from compiling these types again. Type.cpp expands the same list to
// define them, so a kind added to the list gets both halves.
#define ENGINE_COMPILED_ELSEWHERE(...) extern template class Detail::TypeFor<__VA_ARGS__>;
ENGINE_COMMON_KINDS(ENGINE_COMPILED_ELSEWHERE)

}
