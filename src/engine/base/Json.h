#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Engine {

// A JSON value. Objects keep the order of their members, integers keep all 64 bits.
class Json {
public:
    using List = std::vector<Json>;
    using Object = std::vector<std::pair<std::string, Json>>;

    // What is wrong with a text, and where.
    struct ParseError : std::runtime_error {
        using runtime_error::runtime_error;
    };

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : value(value) {}
    Json(int value) : value(int64_t{value}) {}
    Json(int64_t value) : value(value) {}
    Json(uint64_t number) : value(int64_t(number)) {
        if (number > INT64_MAX) value = number;
    }
    Json(double value) : value(value) {}
    Json(const char* text) : value(std::string(text)) {}
    Json(std::string_view text) : value(std::string(text)) {}
    Json(std::string text) : value(std::move(text)) {}
    Json(List items) : value(std::move(items)) {}
    Json(Object members) : value(std::move(members)) {}

    // Throws ParseError. Refuses text after the value and nesting deeper than 256.
    static Json Parse(std::string_view text);

    bool IsNull() const { return value.index() == 0; }
    bool IsNumber() const { return Is<int64_t>() || Is<double>() || Is<uint64_t>(); }
    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(value);
    }
    // The value if it is of that kind, else null. The kinds are bool, int64_t, double, std::string, List and Object,
    // and uint64_t for whole numbers beyond int64_t.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&value);
    }
    template <class T>
    T* As() {
        return std::get_if<T>(&value);
    }

    // Any number as a double, 0 for what is none.
    double Number() const;
    // The text, empty for what is none.
    const std::string& Text() const;

    // The member, or null where there is none or this is no object. Of repeated keys the last one counts.
    const Json* Find(std::string_view key) const;
    // The member, a null value where there is none.
    const Json& operator[](std::string_view key) const;
    // Sets a member; makes this an object if it is none.
    void Set(std::string_view key, Json member);
    // The items, none where this is no list.
    const List& Items() const;
    const Object& Members() const;

    // Compact, or with two spaces a level.
    std::string Write(bool indented = false) const;

    bool operator==(const Json&) const = default;

private:
    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, List, Object> value;
};

// A text as JSON writes it, with its quotes.
void AppendQuoted(std::string& out, std::string_view text);

}
