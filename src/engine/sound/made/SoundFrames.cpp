/*
 * Measures how loud interleaved stereo sound seems, scales it to a wanted loudness and folds what
 * rings past a loop's end back into its beginning. The measuring passes each frame through two
 * filters, averages the power over tenths of a second and joins these into overlapping blocks of
 * 0.4 seconds. SetLoudness derives its gain from that measure.
 */
#include "engine/sound/made/SoundFrames.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/sound/SoundOutput.h"

namespace Engine {

namespace {

// Of both sides at once.
struct Filter {
    using Frame = std::array<double, 2>;

    double b0, b1, b2, a1, a2;
    Frame x1{}, x2{}, y1{}, y2{};

    // Keeps the last two inputs and outputs, so frames must come in order and each measurement
    // needs filters of its own.
    Frame operator()(const Frame& x) {
        Frame y;
        for (size_t i = 0; i < y.size(); ++i) y[i] = b0 * x[i] + b1 * x1[i] + b2 * x2[i] - a1 * y1[i] - a2 * y2[i];
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

double ToDecibels(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); }

}

double MeasureLoudness(const SoundFrames& frames, bool loudestPart) {
    constexpr size_t STEP = SoundOutput::RATE / 10;
    // At least four steps, so that even the shortest sound yields one block.
    std::vector<double> steps(std::max<size_t>(frames.size() / 2 / STEP + 1, 4));
    // The head's shelf and the ear's roll-off, for this many frames in a second.
    Filter shelf{1.5308412300, -2.6509799949, 1.1690790799, -1.6636551132, 0.7125954280};
    Filter rollOff{0.9995600645, -1.9991201291, 0.9995600645, -1.9891696736, 0.9891990357};
    for (size_t i = 0; i < frames.size() / 2; ++i) {
        const auto [left, right] = rollOff(shelf({frames[2 * i], frames[2 * i + 1]}));
        steps[i / STEP] += (left * left + right * right) / STEP;
    }
    std::vector<double> blocks;
    for (size_t i = 0; i + 4 <= steps.size(); ++i)
        blocks.push_back((steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]) / 4);
    if (loudestPart) return ToDecibels(*std::ranges::max_element(blocks));
    const auto meanAbove = [&](double gate) {
        double sum = 0, count = 0;
        for (const double block : blocks)
            if (ToDecibels(block) > gate) sum += block, ++count;
        return count > 0 ? sum / count : 0;
    };
    // The mean of the blocks above -70 dB sets a second gate 10 dB lower: a mean of -20 dB keeps
    // those above -30 dB.
    return ToDecibels(meanAbove(ToDecibels(meanAbove(-70)) - 10));
}

void SetLoudness(SoundFrames& frames, double loudness, bool loudestPart) {
    constexpr float CEILING = 0.75f, KNEE = 0.5f;
    const auto gain = static_cast<float>(std::pow(10, (loudness - MeasureLoudness(frames, loudestPart)) / 20));
    for (float& value : frames) value = Bend(value * gain, KNEE, CEILING);
}

void CloseLoop(SoundFrames& frames, int64_t length) {
    const auto end = static_cast<size_t>(2 * length);
    // The end is even, so left stays left: with a length of 3, value 7 is added to value 1. The
    // length must be above 0.
    for (size_t i = end; i < frames.size(); ++i) frames[i % end] += frames[i];
    frames.resize(end);
}

}
