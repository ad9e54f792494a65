/*
 * Looks up blackboard variables for event columns and turns finished columns into JSON text.
 * Lookups go through Any, which gives none for a variable that isn't found, so Text can pass on a
 * null and CopyTo can leave the column out. ToJson hands the whole dictionary to GetJson, which
 * calls itself for nested dictionaries and lists.
 */
#include "analytics/Columns.h"

#include <cmath>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Json.h"
#include "engine/text/Utf8.h"

namespace Korvane::BiEventUtils {

namespace {

Json GetJson(const Value& value) {
    if (value.IsNone()) return {};
    if (const auto* const flag = value.As<bool>()) return *flag;
    if (value.As<int>() || value.As<int64_t>()) return value.To<int64_t>();
    // JSON has no form for NaN or infinity, so such a number becomes null.
    if (value.As<float>() || value.As<double>()) return std::isfinite(value.To<double>()) ? value.To<double>() : Json();
    if (const auto* const dict = value.As<Columns>()) {
        Json::Object members;
        for (const auto& [name, member] : *dict) members.emplace_back(name, GetJson(member));
        return members;
    }
    if (const auto* const list = value.As<List<Value>>()) {
        Json::List items;
        for (const Value& item : *list) items.push_back(GetJson(item));
        return items;
    }
    return value.As<std::string>() ? *value.As<std::string>() : value.Text();
}

}

Value ColumnSource::Any(std::string_view path) const {
    // Without a blackboard only a path from "/" or "." can be resolved; a bare name such as
    // "price" gives none before a lookup is tried.
    if (path.empty() || (!bb && path[0] != '/' && path[0] != '.')) return {};
    const Variable* const variable = BlackboardUtils::FindVariable(bb, path);
    return variable ? variable->GetValue() : Value();
}

Value ColumnSource::Text(std::string_view path) const {
    const Value value = Any(path);
    return value.IsNone() || value.As<std::string>() ? value : value.Text();
}

void ColumnSource::CopyTo(Columns& dict, const char* column, std::string_view path) const {
    if (Value value = Any(path); !value.IsNone()) dict[column] = std::move(value);
}

std::string LowerName(const Value& value) { return value.IsNone() ? "" : ToLower(value.Text()); }

void Append(Columns& dict, const Columns& more) {
    for (const auto& [name, value] : more) dict[name] = value;
}

std::string ToJson(const Columns& dict) { return GetJson(dict).Write(); }

}
