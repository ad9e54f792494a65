#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/sound/SoundDevice.h"
#include "engine/sound/Voice.h"
#include "engine/time/Routine.h"

namespace Engine {

// Leaves a value alone up to the knee, and bends what is louder below the ceiling.
float Bend(float value, float knee, float ceiling);

// Where all sounds come together. The device asks for them on a thread of its own, which neither allocates nor waits.
// While none does, the frames mix as much as their time has passed, and nobody hears it.
class SoundOutput {
public:
    static constexpr int RATE = 44100;  // frames in a second, each of a value for the left and one for the right

    SoundOutput() = default;
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    static SoundOutput& Current();

    // From now on sounds are heard whenever there is a device. Neither waits for it.
    void OpenDevice();
    void CloseDevice();

    // The sample clock, in seconds. Sounds that are to keep time with each other are started by it.
    double GetTime();
    // The loudness of everything.
    std::atomic<float> volume = 1;

    // False when too many sounds play already.
    bool Play(std::shared_ptr<Voice> voice);

    // Mixes the next frames and moves the clock by them.
    void Mix(std::span<float> frames);

    // Gets what the frames mix.
    std::function<void(std::span<const float>)> listener;
    // Whether there is anybody for whom sounds are worth making.
    bool IsHeard() const { return device || listener; }

private:
    static constexpr int MOST_VOICES = 128;

    int64_t ClockNow() const;
    bool IsPlaying() const;
    void ChooseClock();
    Routine FollowFrames();
    void MixMissing();

    // The mixing takes a voice from its place and empties the place when the voice has ended; the owner is cleared
    // later, by the thread that made it.
    std::array<std::atomic<Voice*>, MOST_VOICES> voices{};
    std::array<std::shared_ptr<Voice>, MOST_VOICES> owners;
    std::atomic<int64_t> clock = 0;
    bool hasFanfare = false;      // in the latest frames
    bool isDeviceMixing = false;  // else the frames do
    SoleRoutine following;
    std::optional<SoundDevice> device;  // the first to go
};

}
