#include "engine/sound/SoundOutput.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

constexpr size_t BLOCK = 2 * 128;  // about three milliseconds

}

float Bend(float value, float knee, float ceiling) {
    const float size = std::abs(value), room = ceiling - knee;
    return size <= knee ? value : std::copysign(knee + room * std::tanh((size - knee) / room), value);
}

SoundOutput& SoundOutput::Current() {
    static SoundOutput current;
    return current;
}

bool SoundOutput::OpenDevice() {
    if (device) return true;
    if (!isOpen && SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        Log::Info("There is no sound: {}", SDL_GetError());
        return false;
    }
    isOpen = true;
    SDL_AudioSpec wanted{};
    wanted.freq = RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        static_cast<SoundOutput*>(self)->Mix({reinterpret_cast<float*>(bytes), size / sizeof(float)});
    };
    clock = ClockNow();
    mixing.Stop();
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!device) {
        Log::Info("There is no sound yet: {}", SDL_GetError());
        MixWithoutDevice();
        return false;
    }
    SDL_PauseAudioDevice(device, 0);
    return true;
}

void SoundOutput::CloseDevice() {
    if (!std::exchange(isOpen, false)) return;
    if (device) SDL_CloseAudioDevice(std::exchange(device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    clock = std::min(clock.load(), ClockNow());
    MixWithoutDevice();
}

void SoundOutput::OnDeviceAdded() {
    if (isOpen) OpenDevice();
}

void SoundOutput::OnDeviceRemoved(uint32_t gone) {
    if (!device || gone != device) return;
    // The system's sound may have ended with it, so it begins anew too.
    CloseDevice();
    OpenDevice();
}

int64_t SoundOutput::ClockNow() const {
    // Without a device the clock is that of the frames, and what has been mixed follows it.
    return device || !World::Exists() ? clock.load() : std::llround(World::Current().clock.realTime * RATE);
}

double SoundOutput::GetTime() const { return static_cast<double>(ClockNow()) / RATE; }

bool SoundOutput::IsPlaying() const {
    return std::any_of(voices.begin(), voices.end(), [](const auto& voice) { return voice != nullptr; });
}

bool SoundOutput::Play(std::shared_ptr<Voice> voice) {
    if (!device && !IsPlaying()) clock = ClockNow();
    std::atomic<Voice*>* free = nullptr;
    for (int i = 0; i < MOST_VOICES; ++i) {
        if (voices[i].load(std::memory_order_acquire)) continue;
        owners[i] = nullptr;
        if (!free) free = &voices[i];
    }
    if (!free) return false;
    Voice* const started = voice.get();
    owners[free - voices.data()] = std::move(voice);
    free->store(started, std::memory_order_release);
    MixWithoutDevice();
    return true;
}

void SoundOutput::MixWithoutDevice() {
    if (!device && World::Exists() && IsPlaying() && !mixing.IsRunning()) mixing = MixWithFrames().Start();
}

void SoundOutput::Mix(std::span<float> frames) {
    std::fill(frames.begin(), frames.end(), 0.0f);
    for (size_t begin = 0; begin < frames.size(); begin += BLOCK) {
        const std::span<float> block = frames.subspan(begin, std::min(BLOCK, frames.size() - begin));
        bool isHeard = false;
        for (std::atomic<Voice*>& place : voices) {
            Voice* const voice = place.load(std::memory_order_acquire);
            if (!voice) continue;
            voice->Mix(block, clock, volume, hasFanfare);
            isHeard |= voice->isFanfare && voice->IsHeard();
            if (voice->HasEnded()) place.store(nullptr, std::memory_order_release);
        }
        hasFanfare = isHeard;
        clock += static_cast<int64_t>(block.size() / 2);
    }
    for (float& value : frames) value = Bend(value, 0.8f, 1);
}

Routine SoundOutput::MixWithFrames() {
    std::array<float, 16 * BLOCK> frames;
    while (IsPlaying()) {
        co_await NextFrame();
        clock = std::min(clock.load(), ClockNow());  // another world has begun
        for (int64_t missing = ClockNow() - clock; missing > 0; missing = ClockNow() - clock) {
            const std::span<float> next = std::span(frames).first(std::min<size_t>(frames.size(), 2 * missing));
            Mix(next);
            if (listener) listener(next);
        }
    }
}

}
