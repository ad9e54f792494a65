/*
 * Looks up colours between keys and converts gradients from and to content. The lookup searches by
 * halves and so needs the keys in order of place; reading sorts them, while code that fills the
 * keys itself must keep that order.
 */
#include "engine/motion/curve/Gradient.h"

#include "engine/content/Content.h"

namespace Engine {

Color Gradient::operator()(float place) const {
    if (keys.empty()) return {};
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), place, [](float at, const Key& key) { return at < key.place; });
    if (next == keys.begin()) return keys.front().color;
    if (next == keys.end()) return keys.back().color;
    // The next key lies strictly beyond the place, so the divisor isn't 0. Between keys at 0.2 and
    // 0.6, place 0.3 blends by 0.25.
    return Lerp(next[-1].color, next->color, (place - next[-1].place) / (next->place - next[-1].place));
}

void Kind<Gradient>::Read(Gradient& to, const Json& json, Content& content) {
    if (!json.Is<Json::List>()) return Detail::Fault(content, "expected a list of keys");
    Gradient gradient;
    for (const Json& item : json.Items()) {
        const Place place(content, '[' + std::to_string(gradient.keys.size()) + ']');
        // A key begins as opaque white at place 0.
        float numbers[] = {0, 1, 1, 1, 1};
        Detail::ReadNumbers(numbers, item, content);
        gradient.keys.push_back({numbers[0], {numbers[1], numbers[2], numbers[3], numbers[4]}});
    }
    // Stable, so that keys at one place keep their listed order and a hard edge its direction.
    std::stable_sort(gradient.keys.begin(), gradient.keys.end(),
                     [](const Gradient::Key& a, const Gradient::Key& b) { return a.place < b.place; });
    to = std::move(gradient);
}

Json Kind<Gradient>::Write(const Gradient& value) {
    Json::List keys;
    for (const auto& [place, color] : value.keys) {
        const float numbers[] = {place, color.r, color.g, color.b, color.a};
        keys.push_back(Detail::WriteNumbers(numbers));
    }
    return keys;
}

}
