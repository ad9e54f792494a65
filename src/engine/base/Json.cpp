/*
 * Reads JSON text into values and writes values back as text. The parser moves one cursor through
 * the text: Value picks a method by the first character, and that method leaves the cursor just
 * behind what it took. An error ends the whole parse with an exception. Writing walks the value
 * recursively and appends to a single string. The accessors answer a value of the wrong kind with
 * zero, null or something empty, so lookups can be chained without checks.
 */
#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/text/Utf8.h"

namespace Engine {

namespace {

constexpr int DEEPEST = 256;

class Parser {
public:
    explicit Parser(std::string_view text) : begin(text.data()), at(begin), end(begin + text.size()) {}

    Json Document() {
        Json value = Value(0);
        SkipBlanks();
        if (at != end) Fail("text after the value");
        return value;
    }

private:
    // The depth is the number of brackets already open around this value. Each list or object
    // passes on one more, so 256 nested brackets are read and the next one fails before the
    // recursion can exhaust the stack.
    Json Value(int depth) {
        SkipBlanks();
        if (at == end) Fail("the text ends too early");
        switch (*at) {
        case '{': return Members(depth + 1);
        case '[': return Items(depth + 1);
        case '"': return Quoted();
        case 't': return Word("true", true);
        case 'f': return Word("false", false);
        case 'n': return Word("null", nullptr);
        default: return Number();
        }
    }

    Json Members(int depth) {
        if (depth > DEEPEST) Fail("nested too deeply");
        Json::Object members;
        ++at;
        // Only here may the closing bracket come without a member. After a comma the loop insists
        // on a key, so {"a":1,} is refused.
        if (Skip('}')) return members;
        do {
            SkipBlanks();
            if (at == end || *at != '"') Fail("expected a key");
            std::string key = Quoted();
            if (!Skip(':')) Fail("expected ':'");
            // Repeated keys are all kept, in their order; Find decides which one counts.
            members.emplace_back(std::move(key), Value(depth));
        } while (Skip(','));
        if (!Skip('}')) Fail("expected ',' or '}'");
        return members;
    }

    Json Items(int depth) {
        if (depth > DEEPEST) Fail("nested too deeply");
        Json::List items;
        ++at;
        if (Skip(']')) return items;
        do items.push_back(Value(depth));
        while (Skip(','));
        if (!Skip(']')) Fail("expected ',' or ']'");
        return items;
    }

    std::string Quoted() {
        const char* from = ++at;
        while (at != end && *at != '"' && *at != '\\' && static_cast<unsigned char>(*at) >= 0x20) ++at;
        // A text without escapes is copied here in one go, and the loop below ends at once on the
        // closing quote.
        std::string text(from, at);
        while (at != end && *at != '"') {
            if (static_cast<unsigned char>(*at) < 0x20) Fail("a control character in a text");
            if (*at != '\\') {
                text += *at++;
                continue;
            }
            // A backslash as the last character leaves the cursor at the end, which the check
            // after the loop reports.
            if (++at == end) break;
            Escape(text, *at++);
        }
        if (at == end) Fail("a text without an end");
        ++at;
        return text;
    }

    void Escape(std::string& text, char kind) {
        static constexpr char KINDS[] = "\"\\/bfnrt", MEANINGS[] = "\"\\/\b\f\n\r\t";
        // strchr also finds the zero that ends KINDS, so a zero character has to be kept out or it
        // would pass as an escape.
        if (const char* found = kind ? std::strchr(KINDS, kind) : nullptr) {
            text += MEANINGS[found - KINDS];
        } else if (kind == 'u') {
            uint32_t code = HexDigits();
            if (code >= 0xd800 && code < 0xdc00 && end - at >= 6 && at[0] == '\\' && at[1] == 'u') {
                const char* const next = std::exchange(at, at + 2);
                const uint32_t low = HexDigits();
                if (low >= 0xdc00 && low < 0xe000) code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
                else at = next;  // a letter of its own
            }
            // Half of a pair is no character and has no UTF-8 form, so the replacement character
            // stands in for it.
            AppendUtf8(text, code >= 0xd800 && code < 0xe000 ? 0xfffd : code);
        } else {
            Fail("an unknown escape");
        }
    }

    uint32_t HexDigits() {
        uint32_t code = 0;
        // from_chars is content with fewer digits, so its end must be compared too: "12g4" stops
        // after two.
        if (end - at < 4 || std::from_chars(at, at + 4, code, 16).ptr != at + 4) Fail("expected four hex digits");
        at += 4;
        return code;
    }

    Json Number() {
        const char* from = at;
        bool whole = true;
        if (at != end && *at == '-') ++at;
        const char* digits = at;
        // Takes everything that could belong to a number and checks it afterwards. The last test
        // stops at a zero character, which strchr would find at the end of its list.
        for (; at != end && (std::isdigit(static_cast<unsigned char>(*at)) || std::strchr(".eE+-", *at)) && *at; ++at)
            whole &= std::isdigit(static_cast<unsigned char>(*at)) != 0;
        // Value sends every unknown first character here, so this is also the error for stray text
        // and for the comma in [1,].
        if (at == digits || !std::isdigit(static_cast<unsigned char>(*digits))) Fail("expected a value");
        if (*digits == '0' && at - digits > 1 && std::isdigit(static_cast<unsigned char>(digits[1])))
            Fail("a number with a leading zero");
        // The narrowest kind that fits wins: int64_t, then uint64_t, then double.
        // 18446744073709551615 still fits uint64_t, one more becomes a double.
        if (int64_t integer; whole && std::from_chars(from, at, integer).ec == std::errc()) return integer;
        if (uint64_t integer; whole && *from != '-' && std::from_chars(from, at, integer).ec == std::errc())
            return integer;
        double real = 0;
        const auto [stop, error] = std::from_chars(from, at, real);
        // from_chars accepts "1." as a whole, so the last character is checked as well. There is
        // one before the cursor, since a digit was found above.
        if (stop != at || error == std::errc::invalid_argument || !std::isdigit(static_cast<unsigned char>(at[-1])))
            Fail("a malformed number");
        if (error == std::errc::result_out_of_range) Fail("a number out of range");
        return real;
    }

    // Looks only at the beginning: in "nullx" the word is taken, and the caller then fails on the
    // x.
    Json Word(std::string_view word, Json value) {
        if (std::string_view(at, end).substr(0, word.size()) != word) Fail("expected a value");
        at += word.size();
        return value;
    }

    void SkipBlanks() {
        while (at != end && (*at == ' ' || *at == '\n' || *at == '\t' || *at == '\r')) ++at;
    }
    // Blanks are skipped even when the wanted character is not there.
    bool Skip(char wanted) {
        SkipBlanks();
        if (at == end || *at != wanted) return false;
        ++at;
        return true;
    }

    // Lines are counted only now, from the line breaks before the cursor, so parsing itself need
    // not keep track.
    [[noreturn]] void Fail(const std::string& what) const {
        throw Json::ParseError("line " + std::to_string(1 + std::count(begin, at, '\n')) + ": " + what);
    }

    // Must stay the first of the three, since the constructor derives the others from it.
    const char* begin;
    const char* at;
    const char* end;
};

// to_chars ignores the locale and writes the shortest digits that read back as the same number, at
// most 24 characters for a double. A double of 1.0 becomes "1", which parses as an integer.
void AppendNumber(std::string& out, auto number) {
    char digits[32];
    out.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
}

void Append(std::string& out, const Json& json, int indent);

// The items of a list or an object between its brackets, each on a line of its own when indented.
template <class Items>
void AppendAll(std::string& out, const Items& items, const char* brackets, int indent, auto appendItem) {
    out += brackets[0];
    // The indent is the column of the closing bracket, and the items stand two further in. Below
    // zero means compact, and -1 is handed down unchanged to all levels.
    const int inner = indent < 0 ? -1 : indent + 2;
    for (const auto& item : items) {
        if (&item != &items.front()) out += ',';
        if (inner >= 0) out.append("\n").append(inner, ' ');
        appendItem(item, inner);
    }
    // An empty list stays "[]" on one line.
    if (inner >= 0 && !items.empty()) out.append("\n").append(indent, ' ');
    out += brackets[1];
}

void Append(std::string& out, const Json& json, int indent) {
    if (json.IsNull()) {
        out += "null";
    } else if (const bool* flag = json.As<bool>()) {
        out += *flag ? "true" : "false";
    } else if (const int64_t* integer = json.As<int64_t>()) {
        AppendNumber(out, *integer);
    } else if (const uint64_t* large = json.As<uint64_t>()) {
        AppendNumber(out, *large);
    } else if (const double* real = json.As<double>()) {
        // JSON has no notation for infinity or NaN.
        if (std::isfinite(*real)) AppendNumber(out, *real);
        else out += "null";
    } else if (const std::string* text = json.As<std::string>()) {
        AppendQuoted(out, *text);
    } else if (json.Is<Json::List>()) {
        AppendAll(out, json.Items(), "[]", indent, [&](const Json& item, int inner) { Append(out, item, inner); });
    } else {
        AppendAll(out, json.Members(), "{}", indent, [&](const auto& member, int inner) {
            AppendQuoted(out, member.first);
            out += inner < 0 ? ":" : ": ";
            Append(out, member.second, inner);
        });
    }
}

}

void AppendQuoted(std::string& out, std::string_view text) {
    static constexpr char HEX[] = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        if (c == '"' || c == '\\') out.append({'\\', c});
        else if (c == '\n') out += "\\n";
        else if (c == '\t') out += "\\t";
        else if (c == '\r') out += "\\r";
        else if (static_cast<unsigned char>(c) < 0x20) out.append("\\u00").append({HEX[c >> 4], HEX[c & 15]});
        else out += c;
    }
    out += '"';
}

Json Json::Parse(std::string_view text) { return Parser(text).Document(); }

double Json::Number() const {
    if (const int64_t* integer = As<int64_t>()) return static_cast<double>(*integer);
    if (const uint64_t* integer = As<uint64_t>()) return static_cast<double>(*integer);
    const double* real = As<double>();
    return real ? *real : 0;
}

const std::string& Json::Text() const {
    // Static because the caller gets a reference, which must outlive this call.
    static const std::string none;
    const std::string* text = As<std::string>();
    return text ? *text : none;
}

const Json::List& Json::Items() const {
    static const List none;
    const List* items = As<List>();
    return items ? *items : none;
}

const Json::Object& Json::Members() const {
    static const Object none;
    const Object* members = As<Object>();
    return members ? *members : none;
}

const Json* Json::Find(std::string_view key) const {
    const Object& members = Members();
    // Searched from the back, so the last of repeated keys is found.
    const auto found =
        std::find_if(members.rbegin(), members.rend(), [&](const auto& member) { return member.first == key; });
    return found == members.rend() ? nullptr : &found->second;
}

const Json& Json::operator[](std::string_view key) const {
    static const Json none;
    const Json* member = Find(key);
    return member ? *member : none;
}

void Json::Set(std::string_view key, Json member) {
    // Whatever was here before is dropped, be it a number, a text or a list.
    if (!Is<Object>()) value = Object();
    // The cast is sound because this object is not const here. Of repeated keys only the last
    // changes, the one that Find returns.
    if (const Json* existing = Find(key)) const_cast<Json&>(*existing) = std::move(member);
    else std::get<Object>(value).emplace_back(key, std::move(member));
}

std::string Json::Write(bool indented) const {
    std::string out;
    Append(out, *this, indented ? 0 : -1);
    return out;
}

}
