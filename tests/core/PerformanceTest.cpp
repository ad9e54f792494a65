/*
 * Feeds the analyzer and a time sample with frames of known length, so that the rates and times
 * they report can be worked out beforehand.
 */
#include <gtest/gtest.h>

#include "core/performance/PerformanceAnalyzer.h"

using namespace RedoDoror;

TEST(PerformanceAnalyzer, TellsTheAverageAndTheSlowestRates) {
    World world;
    auto& analyzer = SceneObject::Create("Analyzer").Add<PerformanceAnalyzer>();
    analyzer.sample.frequency = 1;
    analyzer.BeginSample();
    for (const int rate : {58, 59, 61, 30, 60, 60, 45, 60, 61, 59})
        for (int frame = 0; frame < rate; ++frame) world.Frame(1.0 / rate + 1e-9);
    analyzer.EndSample();
    EXPECT_EQ(analyzer.sample.currentFPS(), 59);
    // The rates add up to 553 over ten seconds, and 55.3 is cut to 55.
    EXPECT_EQ(analyzer.sample.averageFPS(), 55);
    EXPECT_EQ(analyzer.sample.lower1FPS, 35);
    EXPECT_EQ(analyzer.sample.lower10FPS, 35);
    EXPECT_NEAR(analyzer.sample.totalTimeSpan(), 10, 1e-3);
    // Beginning again drops the earlier rates, and with none the result is -1.
    analyzer.BeginSample();
    analyzer.EndSample();
    EXPECT_EQ(analyzer.sample.lower1FPS, -1);
}

TEST(PerformanceAnalyzer, KeepsWhatLoadsTook) {
    World world;
    TimeSample sample{"bundle", "lobby0"};
    // Measured while no analyzer exists, so this one is not kept and the count below stays at 1.
    sample.BeginSample();
    sample.EndSample();
    auto& analyzer = SceneObject::Create("Analyzer").Add<PerformanceAnalyzer>();
    sample.BeginSample();
    world.Frame(0.25);
    sample.EndSample();
    ASSERT_EQ(analyzer.timeSamples.size(), 1u);
    EXPECT_FLOAT_EQ(analyzer.timeSamples[0].value, 0.25f);
}
