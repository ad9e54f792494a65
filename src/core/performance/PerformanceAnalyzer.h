#pragma once

#include "core/performance/FPSCounter.h"
#include "core/singleton/WeakComponentSingleton.h"

namespace RedoDoror {

// How long something took to load: a bundle, a scene.
struct TimeSample {
    std::string category;
    std::string key;
    float value = 0;  // seconds, once it has ended

    void BeginSample();
    // Adds it to those of the analyzer, if there is one.
    void EndSample();
};

// Measures how smoothly the game runs, and keeps what loads took, until analytics have reported both.
class PerformanceAnalyzer : public WeakComponentSingleton<PerformanceAnalyzer> {
    OBJECT(PerformanceAnalyzer)

    FPSCounter sample;
    std::vector<TimeSample> timeSamples;

    void BeginSample();
    void EndSample();

private:
    Routine TakeSamples();
};

}
