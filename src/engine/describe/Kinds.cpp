/*
 * Reads and writes the kinds of values that content holds, and converts between them through
 * Value. Lists, enumerations and records work on untyped addresses, and a record passes each
 * member on to the Read of its field's type, so nested data is read by recursion. What doesn't fit
 * in JSON is reported as a fault to Content, within the names that Place has entered; a conversion
 * from a Value that doesn't fit returns false instead.
 */
#include "engine/describe/Kinds.h"

#include "engine/content/Content.h"
#include "engine/describe/Describe.h"
#include "engine/text/ColorNames.h"

namespace Engine {

void Kind<bool>::Read(bool& to, const Json& json, Content& content) {
    if (const bool* flag = json.As<bool>()) to = *flag;
    else content.Fault("expected true or false");
}

void Kind<std::string>::Read(std::string& to, const Json& json, Content& content) {
    if (json.IsNull() || json.Is<std::string>()) to = json.Text();
    else content.Fault("expected a text");
}

bool Kind<std::string>::Convert(std::string& to, const Value& from) {
    to = from.Text();
    return true;
}

void Kind<Value>::Read(Value& to, const Json& json, Content& content) {
    // An object with a single member named after a type, such as {"int": 5}, states its type.
    // Otherwise the type follows from the JSON itself.
    const auto& members = json.Members();
    const Type* const type = members.size() == 1 ? Type::Find(members[0].first) : nullptr;
    if (type) {
        // In place: references that are found later keep the address.
        to = Value(*type);
        type->Read(to.Data(), members[0].second, content);
    } else if (json.IsNull()) {
        to.Clear();
    } else if (const bool* flag = json.As<bool>()) {
        to = *flag;
    } else if (const std::string* text = json.As<std::string>()) {
        to = *text;
    } else if (const int64_t* number = json.As<int64_t>()) {
        // A whole number becomes an int where it fits: 5 does, 3000000000 stays an int64_t.
        to = std::in_range<int>(*number) ? Value(static_cast<int>(*number)) : Value(*number);
    } else if (const double* real = json.As<double>()) {
        to = static_cast<float>(*real);
    } else {
        content.Fault("expected the value under the name of its type");
    }
}

// Writes the form with the type's name, so that Read gets back the same type and not the one it
// would pick for a bare number.
Json Kind<Value>::Write(const Value& value) {
    if (value.IsNone()) return nullptr;
    return Json::Object{{value.GetType()->Name(), value.GetType()->Write(value.Data())}};
}

// Entering and leaving are tied to the scope, so they stay paired through the early returns of the
// readers.
Place::Place(Content& content, std::string name) : content(content) { content.Enter(std::move(name)); }
Place::~Place() { content.Leave(); }

namespace Detail {

void Fault(Content& content, std::string_view what) { content.Fault(what); }

void ReadNothing(const Type& type, Content& content) { content.Fault(type.Name() + " can't stand in content"); }

// Types are compared by address. When they differ, the target is left as it was.
bool TakeSame(const Type& type, void* to, const Value& from) {
    if (from.GetType() != &type) return false;
    type.Assign(to, from.Data());
    return true;
}

void ReadNumbers(std::span<float> to, const Json& json, Content& content) {
    // Four numbers may also be given as the name of a color; for other counts no name is tried.
    if (const auto color = to.size() == 4 ? ColorNamed(json.Text()) : std::nullopt)
        return void(std::ranges::copy(std::array{color->r, color->g, color->b, color->a}, to.begin()));
    const auto& items = json.Items();
    // The whole list is checked before anything is written. A shorter one is fine and leaves the
    // rest as it was: [0, 20] read into three numbers keeps the third.
    if (items.empty() || items.size() > to.size() ||
        !std::all_of(items.begin(), items.end(), [](const Json& item) { return item.IsNumber(); }))
        return content.Fault("expected a list of up to " + std::to_string(to.size()) + " numbers");
    for (size_t i = 0; i < items.size(); ++i) to[i] = static_cast<float>(items[i].Number());
}

Json WriteNumbers(std::span<const float> numbers) { return Json::List(numbers.begin(), numbers.end()); }

std::string NumbersText(std::span<const float> numbers) {
    std::string text = "(";
    // The text is longer than its opening bracket from the second number on, which is when the
    // comma is due.
    for (const float number : numbers) text += (text.size() > 1 ? ", " : "") + TypeOf<float>().Text(&number);
    return text + ")";
}

// Gives the number in a Value, with whole telling whether the integer or the real part holds it.
// Enumerations count as whole; values of other types, and an empty one, give none.
std::optional<AnyNumber> NumberOf(const Value& value) {
    if (value.IsNone()) return std::nullopt;
    std::optional<AnyNumber> number;
    const auto take = [&]<class T>(const T* found) {
        if (!found) return false;
        if constexpr (std::is_floating_point_v<T>) number = {false, 0, static_cast<double>(*found)};
        else number = {true, static_cast<int64_t>(*found), 0};
        return true;
    };
    // Stops at the first type that matches.
    if (take(value.As<int>()) || take(value.As<int64_t>()) || take(value.As<float>()) || take(value.As<double>()) ||
        take(value.As<uint32_t>()) || take(value.As<uint64_t>()) || take(value.As<int8_t>()) ||
        take(value.As<uint8_t>()) || take(value.As<int16_t>()) || take(value.As<uint16_t>()))
        return number;
    const auto enumeration = value.GetType()->EnumNumber(value.Data());
    take(enumeration ? &*enumeration : nullptr);
    return number;
}

// Little-endian, as on every machine that this runs on.
int64_t EnumType::Number(const void* value) const {
    // Only the lowest bytes are filled, the rest stay zero.
    int64_t number = 0;
    std::memcpy(&number, value, size);
    const int unused = 64 - 8 * static_cast<int>(size);
    // Shifting up and back down copies the sign into the unused bits. A signed byte of -1 is first
    // read as 255; with 56 unused bits it comes back as -1, while an unsigned one stays 255.
    return isSigned ? number << unused >> unused : number;
}

std::string EnumType::Text(const void* value) const {
    const int64_t number = Number(value);
    // The first of several names for one number wins. A number without a name, such as combined
    // flags, is written in digits.
    for (const auto& [name, each] : getNames())
        if (each == number) return std::string(name);
    return std::to_string(number);
}

// A list has the flags of all its items.
void EnumType::Read(void* to, const Json& json, Content& content) const {
    if (json.Is<Json::List>()) {
        int64_t flags = 0;
        for (const Json& item : json.Items()) {
            // Uses the target itself to read each item, then overwrites it with the sum of the
            // flags: items of 1 and 4 give 5, and an empty list gives 0.
            Read(to, item, content);
            flags |= Number(to);
        }
        return Put(to, flags);
    }
    if (json.Is<std::string>())
        for (const auto& [name, each] : getNames())
            if (json.Text() == name) return Put(to, each);
    // Numbers aren't checked against the names. A text that matched none of them arrives here too
    // and is a fault.
    if (const int64_t* const number = json.As<int64_t>()) Put(to, *number);
    else Fault(content, "expected one of " + Name());
}

bool EnumType::Convert(void* to, const Value& from) const {
    if (TakeSame(*this, to, from)) return true;
    const auto number = NumberOf(from);
    // Real numbers are refused, even 2.0, and leave the target unchanged.
    if (number && number->whole) Put(to, number->integer);
    return number && number->whole;
}

void ReadRecord(const Fields& fields, void* record, const Json& json, Content& content) {
    // A number, a text, or an asset that is written in place stands for its first field alone.
    const auto has = [&](std::string_view name) { return std::ranges::count(fields, name, &Field::name) > 0; };
    // The shortcut needs a record with at least one field. An object with "from" counts as an
    // asset unless the record has a field of that name itself.
    if (json.IsNumber() || json.Is<std::string>() || (json.Find("from") && !has("from")))
        return fields[0].type->Read(fields[0].at(record), json, content);
    if (!json.Is<Json::Object>()) return content.Fault("expected an object");
    // Fields that the JSON doesn't mention keep the values they had.
    for (const auto& [name, value] : json.Members()) {
        if (name.starts_with("//")) continue;
        const Place place(content, name);
        const auto field =
            std::find_if(fields.begin(), fields.end(), [&](const Field& each) { return each.name == name; });
        if (field != fields.end()) field->type->Read(field->at(record), value, content);
        else content.Fault("there is no such field");
    }
}

Json WriteRecord(const Fields& fields, const void* record) {
    Json::Object members;
    // The cast is there because at takes a plain address; the record is only read.
    for (const Field& field : fields)
        members.emplace_back(field.name, field.type->Write(field.at(const_cast<void*>(record))));
    return members;
}

void DetachRecord(const Fields& fields, void* record, const CloneMap& clones) {
    // Passes the clones on to every field, so that references nested in records are reached as
    // well.
    for (const Field& field : fields) field.type->Detach(field.at(record), clones);
}

}

}
