/*
 * Checks which value curves and gradients give for a time, whether built in code or read from JSON
 * text. The curve cases share one table and one loop, which also writes each curve out as JSON and
 * reads it back. Keys in the wrong order are checked through the captured log.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/motion/curve/Curve.h"
#include "engine/motion/curve/Gradient.h"

using namespace Engine;

namespace {

template <class T>
T Read(const char* text) {
    T value;
    // This name opens the logged messages, which is why the order test looks for "test: ".
    Content content("test");
    TypeOf<T>().Read(&value, Json::Parse(text), content);
    return value;
}

}

TEST(Curve, GoesFromKeyToKey) {
    // The slopes equal those of the straight lines between the keys, 1 / 0.04 = 25 and -1 / 0.96 =
    // -1.041666, so halfway through either stretch the value is 0.5.
    const Curve rise{{0, 0, 0, 25}, {0.04f, 1, 25, -1.041666f}, {1, 0, -1.041666f, 0}};
    const struct {
        const char* what;
        Curve curve;
        float time, value;
    } CASES[] = {
        {"no keys", {}, 0.5f, 0},
        {"before the first key", Curve::Line(1, 3, 2, 5), 0, 3},
        {"after the last key", Curve::Line(1, 3, 2, 5), 9, 5},
        {"a straight line", Curve::Line(1, 3, 2, 5), 1.25f, 3.5f},
        {"a gentle start", Curve::Ease(0, 0, 1, 1), 0.25f, 0.15625f},
        {"matching slopes make a line", rise, 0.02f, 0.5f},
        {"the second stretch", rise, 0.52f, 0.5f},
        {"a step holds its value", {{0, 2, 0, CurveKey::STEP}, {1, 7, 0, 0}}, 0.999f, 2},
        {"and ends at the next key", {{0, 2, 0, CurveKey::STEP}, {1, 7, 0, 0}}, 1, 7},
        {"two keys at one time", {{0, 1}, {1, 1}, {1, 5}, {2, 5}}, 1, 5},
        {"straight without slopes", Read<Curve>("[[0, 0], [1, 10], [2, 0]]"), 0.25f, 2.5f},
        {"one slope for both sides", Read<Curve>("[[0, 0, 0], [1, 1, 0]]"), 0.25f, 0.15625f},
        {"repeated", Read<Curve>(R"({"keys": [[0, 0], [2, 2]], "after": "Repeat"})"), 4.5f, 0.5f},
        {"back and forth", Read<Curve>(R"({"keys": [[0, 0], [2, 2]], "after": "PingPong"})"), 2.5f, 1.5f},
        {"back and forth before", Read<Curve>(R"({"keys": [[0, 0], [2, 2]], "before": "PingPong"})"), -0.5f, 0.5f},
    };
    for (const auto& [what, curve, time, value] : CASES) {
        EXPECT_NEAR(curve(time), value, 1e-4) << what;
        // Only the number of keys is compared after the round trip, not their values.
        EXPECT_EQ(Read<Curve>(TypeOf<Curve>().Write(&curve).Write().c_str()).keys.size(), curve.keys.size()) << what;
    }
}

TEST(Curve, RefusesKeysOutOfOrder) {
    CapturedLog log;
    // One early key empties the whole curve; the index in the message counts from 0.
    EXPECT_TRUE(Read<Curve>("[[0, 1], [2, 1], [1, 1]]").keys.empty());
    EXPECT_TRUE(log.Has("test: [2]: the key is earlier than the one before it"));
}

TEST(Gradient, MixesItsColours) {
    // The first key leaves out its alpha, which then counts as 1, so halfway to 0 it is 0.5.
    const auto gradient = Read<Gradient>("[[0, 1, 0, 0], [1, 0, 0, 1, 0]]");
    EXPECT_EQ(gradient(-1), Color(1, 0, 0, 1));
    EXPECT_EQ(gradient(0.5f), Color(0.5f, 0, 0.5f, 0.5f));
    EXPECT_EQ(gradient(2), Color(0, 0, 1, 0));
    EXPECT_EQ(Gradient()(0.5f), Color());
}
