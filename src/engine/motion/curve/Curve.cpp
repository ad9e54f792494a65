/*
 * Evaluates, measures, reads and writes curves made of keys in order of time. A lookup first folds
 * a time beyond the keys back between them, then finds the two keys around it and blends these by
 * their slopes. The area uses the same blend, so both agree on steps too. Reading refuses keys out
 * of order, on which the search depends.
 */
#include "engine/motion/curve/Curve.h"

#include "engine/content/Content.h"

namespace Engine {

namespace {

// The time within the keys that stands for one beyond them.
float Folded(float time, float first, float length, CurveEnd end) {
    // With keys from 0 to 2, time 2.5 is 1.25 turns: Repeat gives 0.5, PingPong runs backwards and
    // gives 1.5. Rounding down makes -0.5 turn number -1, for which fmod gives -1, hence the test
    // against 0 and not for 1.
    const float turns = (time - first) / length, whole = std::floor(turns);
    const bool backwards = end == CurveEnd::PingPong && std::fmod(whole, 2.0f) != 0;
    return first + length * (backwards ? 1 - (turns - whole) : turns - whole);
}

float Between(const CurveKey& a, const CurveKey& b, float time) {
    // A step on either side holds the earlier value until the later key's time.
    if (std::abs(a.out) >= CurveKey::STEP || std::abs(b.in) >= CurveKey::STEP) return a.value;
    // Slopes are per unit of time while t runs from 0 to 1, so the length scales them. The two
    // keys must differ in time.
    const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.in;
}

float Slope(const CurveKey& a, const CurveKey& b) {
    return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

}

Curve Curve::Line(float startTime, float start, float endTime, float end) {
    Curve line{{startTime, start}, {endTime, end}};
    line.keys[0].out = line.keys[1].in = Slope(line.keys[0], line.keys[1]);
    return line;
}

float Curve::operator()(float time) const {
    if (keys.empty()) return 0;
    const float first = keys.front().time, last = keys.back().time;
    // Keys that all share one time have no length to fold by.
    if (first < last) {
        if (time < first && before != CurveEnd::Hold) time = Folded(time, first, last - first, before);
        else if (time > last && after != CurveEnd::Hold) time = Folded(time, first, last - first, after);
    }
    // Takes the first key strictly later than the time. Of two keys at the same time the later
    // listed one counts from there on, and Between never gets a pair without length.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float at, const CurveKey& key) { return at < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    return Between(next[-1], *next, time);
}

float Curve::GetArea(float until) const {
    float area = 0;
    for (size_t i = 1; i < keys.size(); ++i) {
        const CurveKey &a = keys[i - 1], &b = keys[i];
        // Cuts the last piece at the given time. On a line from 0 to 10 over 2, until 1 gives 1 /
        // 6 * (0 + 4 * 2.5 + 5) = 2.5.
        const float length = std::min(b.time, until) - a.time;
        // Skips pieces beyond the given time, and keys at the same time, which would divide by
        // zero.
        if (length <= 0) continue;
        // Simpson's rule is exact for what is cubic.
        area += length / 6 * (a.value + 4 * Between(a, b, a.time + length / 2) + Between(a, b, a.time + length));
    }
    return area;
}

void Kind<Curve>::Read(Curve& to, const Json& json, Content& content) {
    const bool named = json.Is<Json::Object>();
    const Json& list = named ? json["keys"] : json;
    if (!list.Is<Json::List>()) return Detail::Fault(content, "expected a list of keys");
    Curve curve;
    std::vector<bool> straight;
    for (const Json& item : list.Items()) {
        const Place place(content, '[' + std::to_string(curve.keys.size()) + ']');
        float numbers[4] = {};
        // Faults are counted before and after, to notice one in this key and leave the result
        // untouched.
        const int faults = content.GetFaults();
        Detail::ReadNumbers(numbers, item, content);
        if (content.GetFaults() > faults) return;
        const auto [time, value, in, out] = numbers;
        // Equal times are allowed and make the curve jump.
        if (!curve.keys.empty() && time < curve.keys.back().time)
            return Detail::Fault(content, "the key is earlier than the one before it");
        curve.keys.push_back({time, value, in, item.Items().size() == 3 ? in : out});
        straight.push_back(item.Items().size() < 3);
    }
    // A second pass, since the slope out of a key needs the key after it. For [0, 0], [0.5, 20],
    // [1, 0] the middle key gets 40 in and -40 out. Keys with slopes of their own keep them.
    for (size_t i = 0; i < curve.keys.size(); ++i) {
        CurveKey& key = curve.keys[i];
        if (!straight[i]) continue;
        if (i > 0) key.in = Slope(curve.keys[i - 1], key);
        if (i + 1 < curve.keys.size()) key.out = Slope(key, curve.keys[i + 1]);
    }
    if (const Json* before = json.Find("before")) TypeOf<CurveEnd>().Read(&curve.before, *before, content);
    if (const Json* after = json.Find("after")) TypeOf<CurveEnd>().Read(&curve.after, *after, content);
    to = std::move(curve);
}

Json Kind<Curve>::Write(const Curve& value) {
    Json::List keys;
    for (const CurveKey& key : value.keys) {
        const float numbers[] = {key.time, key.value, key.in, key.out};
        keys.push_back(Detail::WriteNumbers(numbers));
    }
    // Both ends at their defaults need no names, so the bare list is enough.
    if (value.before == CurveEnd::Hold && value.after == CurveEnd::Hold) return keys;
    return Json::Object{{"keys", keys},
                        {"before", TypeOf<CurveEnd>().Write(&value.before)},
                        {"after", TypeOf<CurveEnd>().Write(&value.after)}};
}

DESCRIBE_RECORD(CurveKey, FIELDS(time, value, in, out))
REGISTER_TYPE(CurveKey)
REGISTER_TYPE(Curve)

}
