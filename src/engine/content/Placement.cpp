/*
 * Turns the short words for placement into the components "Rectangle" and "LayoutSize".
 * WritePlacementOut builds these first and then lays the object's other members over them, leaving
 * the short words out. An object without any such word stays untouched.
 */
#include "engine/content/Placement.h"

#include <algorithm>

namespace Engine {

namespace {

struct Anchor {
    std::string_view name;
    Vector2 min, max;
};
// Fractions of the parent, with y going up. Where min and max differ on an axis, the rectangle
// stretches along it. The first entry also serves for unknown names.
constexpr Anchor ANCHORS[] = {
    {"Center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"Fill", {0, 0}, {1, 1}},
    {"Left", {0, 0.5f}, {0, 0.5f}},
    {"Right", {1, 0.5f}, {1, 0.5f}},
    {"Top", {0.5f, 1}, {0.5f, 1}},
    {"Bottom", {0.5f, 0}, {0.5f, 0}},
    {"TopLeft", {0, 1}, {0, 1}},
    {"TopRight", {1, 1}, {1, 1}},
    {"BottomLeft", {0, 0}, {0, 0}},
    {"BottomRight", {1, 0}, {1, 0}},
    {"LeftEdge", {0, 0}, {0, 1}},
    {"RightEdge", {1, 0}, {1, 1}},
    {"TopEdge", {0, 1}, {1, 1}},
    {"BottomEdge", {0, 0}, {1, 0}},
    {"Across", {0, 0.5f}, {1, 0.5f}},
    {"Upright", {0.5f, 0}, {0.5f, 1}},
};
constexpr std::string_view PLACEMENT_WORDS[] = {"anchor", "offset", "size", "inset", "grow"};

Json Pair(Vector2 value) { return TypeOf<Vector2>().Write(&value); }

// A missing word gives zeros, which the sums below can use as they are.
template <class T>
T ReadWord(const Json& object, const char* word, Content& content) {
    const Place place(content, word);
    T value{};
    if (const Json& json = object[word]; !json.IsNull()) TypeOf<T>().Read(&value, json, content);
    return value;
}

Json WriteRectangle(const Json& object, Content& content) {
    const Json& inset = object["inset"];
    // An inset without an anchor implies "Fill"; with neither word it is "Center".
    const std::string name = object["anchor"].IsNull() ? inset.IsNull() ? "Center" : "Fill" : object["anchor"].Text();
    const Anchor* anchor = std::ranges::find(ANCHORS, name, &Anchor::name);
    if (anchor == std::end(ANCHORS)) {
        content.Fault("there is no anchor \"" + name + '"');
        anchor = ANCHORS;
    }
    // The pivot lies in the middle of the anchors, so "TopLeft" has (0, 1). Stretched is 1 on the
    // axes where they lie apart and 0 elsewhere.
    const Vector2 pivot = (anchor->min + anchor->max) * 0.5f, stretched = anchor->max - anchor->min;
    const auto all = static_cast<float>(inset.Number());
    const auto [left, top, right, bottom] =
        inset.IsNumber() ? Vector4{all, all, all, all} : ReadWord<Vector4>(object, "inset", content);
    // Insets shrink stretched axes and push the others away from their edge. With an inset of 10,
    // "Fill" gets a size of (-20, -20) and an offset of 0, as both sides cancel out. "TopLeft"
    // keeps its size and gets the offset (10, -10).
    const Vector2 size = ReadWord<Vector2>(object, "size", content) - stretched * Vector2{left + right, top + bottom};
    const Vector2 offset = ReadWord<Vector2>(object, "offset", content) +
                           Vector2{left, bottom} * (Vector2{1, 1} - pivot) - Vector2{right, top} * pivot;
    return Json::Object{{"anchorMin", Pair(anchor->min)},
                        {"anchorMax", Pair(anchor->max)},
                        {"pivot", Pair(pivot)},
                        {"anchoredPosition", Pair(offset)},
                        {"sizeDelta", Pair(size)}};
}

// A length of 0 leaves it to the graphics. What doesn't grow doesn't shrink either.
Json WriteLayoutSize(const Json& object, Content& content) {
    // A size of (100, 0) with a grow of (0, 1) gives min (100, -1), preferred (100, -1) and
    // flexible (0, 1). An axis that grows has no minimum, so it may also become smaller than its
    // length.
    const auto size = ReadWord<Vector2>(object, "size", content), grow = ReadWord<Vector2>(object, "grow", content);
    const auto given = [](float length) { return length > 0 ? length : -1; };
    const auto least = [&](float length, float share) { return share > 0 ? -1 : given(length); };
    const auto flexible = [](float length, float share) { return share > 0 || length > 0 ? share : -1; };
    return Json::Object{{"min", Pair({least(size.x, grow.x), least(size.y, grow.y)})},
                        {"preferred", Pair({given(size.x), given(size.y)})},
                        {"flexible", Pair({flexible(size.x, grow.x), flexible(size.y, grow.y)})}};
}

}

void WritePlacementOut(Json& object, Content& content) {
    if (std::ranges::none_of(PLACEMENT_WORDS, [&](std::string_view word) { return object.Find(word); })) return;
    Json whole = Json::Object{{"Rectangle", WriteRectangle(object, content)}};
    // An anchor, offset or inset alone says nothing about layout, so it adds no "LayoutSize".
    if (!object["size"].IsNull() || !object["grow"].IsNull()) whole.Set("LayoutSize", WriteLayoutSize(object, content));
    for (auto& [key, value] : *object.As<Json::Object>()) {
        if (std::ranges::count(PLACEMENT_WORDS, key) > 0) continue;
        // What the long form says holds over the short words.
        Json member = whole.Find(key) ? whole[key] : std::move(value);
        // Single fields of a long "Rectangle" replace those worked out here, and the rest stay.
        // For other keys the value has already been moved into member.
        if (whole.Find(key))
            for (const auto& [field, fieldValue] : value.Members()) member.Set(field, fieldValue);
        whole.Set(key, std::move(member));
    }
    object = std::move(whole);
}

}
