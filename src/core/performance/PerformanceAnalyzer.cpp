/*
 * Times single loads and runs the frame counter at a steady interval between BeginSample and
 * EndSample.
 */
#include "core/performance/PerformanceAnalyzer.h"

namespace RedoDoror {

void TimeSample::BeginSample() { value = static_cast<float>(World::Current().clock.realTime); }

void TimeSample::EndSample() {
    // Until here value held the start time; now it becomes the duration.
    value = static_cast<float>(World::Current().clock.realTime) - value;
    if (PerformanceAnalyzer::Instance()) PerformanceAnalyzer::Instance()->timeSamples.push_back(*this);
}

void PerformanceAnalyzer::BeginSample() {
    // Ends an earlier sampling loop first, or two of them would feed the same counter.
    StopRoutines();
    sample.Begin();
    TakeSamples();
}

void PerformanceAnalyzer::EndSample() {
    StopRoutines();
    sample.End();
}

Routine PerformanceAnalyzer::TakeSamples() {
    for (;;) {
        co_await RealSeconds(sample.frequency);
        sample.Sample();
    }
}

DESCRIBE(PerformanceAnalyzer, Component, FIELDS(sample))

}
