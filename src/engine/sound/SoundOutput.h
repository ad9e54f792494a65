#pragma once

#include <array>
#include <functional>

#include "engine/sound/Voice.h"
#include "engine/time/Routine.h"

namespace Engine {

// Leaves a value alone up to the knee, and bends what is louder below the ceiling.
float Bend(float value, float knee, float ceiling);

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

    // False when there is none; then it stays silent until one comes.
    bool OpenDevice();
    void CloseDevice();
    // The system tells that there is another device, or that one has gone.
    void OnDeviceAdded();
    void OnDeviceRemoved(uint32_t gone);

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
    bool IsHeard() const { return isOpen || listener; }

private:
    static constexpr int MOST_VOICES = 128;

    int64_t ClockNow() const;
    bool IsPlaying() const;
    Routine MixWithFrames();
    void MixWithoutDevice();

    // The mixing takes a voice from its place and empties the place when the voice has ended; the owner is cleared
    // later, by the thread that made it.
    std::array<std::atomic<Voice*>, MOST_VOICES> voices{};
    std::array<std::shared_ptr<Voice>, MOST_VOICES> owners;
    std::atomic<int64_t> clock = 0;
    bool hasFanfare = false;  // in the latest frames
    uint32_t device = 0;      // 0 while there is none
    bool isOpen = false;      // a device may come at any time
    Routine mixing;
};

}
