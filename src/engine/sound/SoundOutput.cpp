/*
 * Mixes up to 128 voices in short blocks, on the device's thread while that asks for sound and
 * otherwise in a routine that follows the frames. ChooseClock hands the mixing from one to the
 * other and keeps the two from overlapping. Play puts a voice into a free place and Mix empties
 * the place once the voice has ended; the owning pointers are left to Play, so the mixing frees no
 * voice.
 */
#include "engine/sound/SoundOutput.h"

#include <algorithm>
#include <cmath>

#include "engine/object/World.h"

namespace Engine {

namespace {

constexpr size_t BLOCK = 2 * 128;  // about three milliseconds

}

// The curve leaves the knee with a slope of 1, so there is no corner. With a knee of 0.8 and a
// ceiling of 1, a value of 1 becomes about 0.95.
float Bend(float value, float knee, float ceiling) {
    const float size = std::abs(value), room = ceiling - knee;
    return size <= knee ? value : std::copysign(knee + room * std::tanh((size - knee) / room), value);
}

SoundOutput& SoundOutput::Current() {
    static SoundOutput current;
    return current;
}

void SoundOutput::OpenDevice() {
    if (!device) device.emplace(RATE);
}

void SoundOutput::CloseDevice() {
    // Its destructor takes the mix away, so ChooseClock then only has to note that the frames mix.
    device.reset();
    ChooseClock();
}

// The clock is the device's while it asks for sound, and otherwise that of the frames.
void SoundOutput::ChooseClock() {
    const bool isAsked = device && device->IsAsking();
    if (isAsked == isDeviceMixing) return;
    if (isAsked) {
        // Must come before SetMix, as the device's thread may move the clock from then on. It
        // carries on from the time of the frames.
        clock = ClockNow();
        device->SetMix([this](std::span<float> frames) { Mix(frames); });
    } else if (device) {
        // Returns only when a mix under way is done, so the frames can't mix at the same time.
        device->SetMix(nullptr);
    }
    isDeviceMixing = isAsked;
}

int64_t SoundOutput::ClockNow() const {
    return isDeviceMixing || !World::Exists() ? clock.load() : std::llround(World::Current().clock.realTime * RATE);
}

double SoundOutput::GetTime() {
    ChooseClock();
    return static_cast<double>(ClockNow()) / RATE;
}

bool SoundOutput::IsPlaying() const {
    return std::any_of(voices.begin(), voices.end(), [](const auto& voice) { return voice != nullptr; });
}

bool SoundOutput::Play(std::shared_ptr<Voice> voice) {
    ChooseClock();
    // The clock stood still while nothing played; without this, MixMissing would make up for all
    // that time.
    if (!isDeviceMixing && !IsPlaying()) clock = ClockNow();
    std::atomic<Voice*>* free = nullptr;
    for (int i = 0; i < MOST_VOICES; ++i) {
        // An empty place means that the mixing is done with the voice, so its owner may let go.
        if (voices[i].load(std::memory_order_acquire)) continue;
        owners[i] = nullptr;
        if (!free) free = &voices[i];
    }
    if (!free) return false;
    Voice* const started = voice.get();
    // The owner comes first: once the pointer is stored, the mixing may use it.
    owners[free - voices.data()] = std::move(voice);
    free->store(started, std::memory_order_release);
    if (World::Exists() && !following.IsRunning()) following = FollowFrames().Start();
    return true;
}

void SoundOutput::Mix(std::span<float> frames) {
    std::fill(frames.begin(), frames.end(), 0.0f);
    for (size_t begin = 0; begin < frames.size(); begin += BLOCK) {
        const std::span<float> block = frames.subspan(begin, std::min(BLOCK, frames.size() - begin));
        bool isHeard = false;
        for (std::atomic<Voice*>& place : voices) {
            Voice* const voice = place.load(std::memory_order_acquire);
            if (!voice) continue;
            // All voices of a block get the answer of the block before, whatever their places; a
            // fanfare lowers the others one block later.
            voice->Mix(block, clock, volume, hasFanfare);
            isHeard |= voice->isFanfare && voice->IsHeard();
            if (voice->HasEnded()) place.store(nullptr, std::memory_order_release);
        }
        hasFanfare = isHeard;
        clock += static_cast<int64_t>(block.size() / 2);
    }
    for (float& value : frames) value = Bend(value, 0.8f, 1);
}

Routine SoundOutput::FollowFrames() {
    while (IsPlaying()) {
        co_await NextFrame();
        ChooseClock();
        if (!isDeviceMixing) MixMissing();
    }
}

void SoundOutput::MixMissing() {
    std::array<float, 16 * BLOCK> frames;
    clock = std::min(clock.load(), ClockNow());  // of another world
    for (int64_t missing = ClockNow() - clock; missing > 0; missing = ClockNow() - clock) {
        // A frame of 1/60 second misses 735 frames, or 1470 values; longer gaps take several
        // rounds of at most 4096 values.
        const std::span<float> next = std::span(frames).first(std::min<size_t>(frames.size(), 2 * missing));
        Mix(next);
        if (listener) listener(next);
    }
}

}
