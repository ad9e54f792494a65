#pragma once

#include <array>
#include <functional>

#include "engine/sound/Voice.h"
#include "engine/time/Routine.h"

namespace Engine {

// Where all sounds come together. The device asks for them on a thread of its own, which neither allocates nor waits.
// Without a device the frames mix as much as their time has passed, and nobody hears it.
class SoundOutput {
public:
    static constexpr int RATE = 44100;  // frames in a second, each of a value for the left and one for the right

    SoundOutput() = default;
    ~SoundOutput() { CloseDevice(); }
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    static SoundOutput& Current();

    // False when there is none; then it stays silent.
    bool OpenDevice();
    void CloseDevice();

    // The sample clock, in seconds. Sounds that are to keep time with each other are started by it.
    double GetTime() const;
    // The loudness of everything.
    std::atomic<float> volume = 1;

    // False when too many sounds play already.
    bool Play(std::shared_ptr<Voice> voice);

    // Mixes the next frames and moves the clock by them.
    void Mix(std::span<float> frames);

    // Gets what is mixed while there is no device.
    std::function<void(std::span<const float>)> listener;
    // Whether there is anybody for whom sounds are worth making.
    bool IsHeard() const { return device || listener; }

private:
    static constexpr int MOST_VOICES = 128;

    int64_t ClockNow() const;
    bool IsPlaying() const;
    Routine MixWithFrames();

    // The mixing takes a voice from its place and empties the place when the voice has ended; the owner is cleared
    // later, by the thread that made it.
    std::array<std::atomic<Voice*>, MOST_VOICES> voices{};
    std::array<std::shared_ptr<Voice>, MOST_VOICES> owners;
    std::atomic<int64_t> clock = 0;
    uint32_t device = 0;
    Routine mixing;
};

}
