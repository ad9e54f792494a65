#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

// Sound that is being made, at the rate of the output: left and right in turn.
using SoundFrames = std::vector<float>;

// How loud people hear it, in decibels, by ITU-R BS.1770: all of it but for its silent parts, or the loudest 0.4
// seconds.
double MeasureLoudness(const SoundFrames& frames, bool loudestPart = false);

// Makes it so loud. Rare peaks bend below a ceiling of -2.5 dB.
void SetLoudness(SoundFrames& frames, double loudness, bool loudestPart = false);

// Lets it go round after so many frames: what rings on after them goes to the beginning.
void CloseLoop(SoundFrames& frames, int64_t length);

}
