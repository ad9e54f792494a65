/*
 * Keeps an SDL playback device open from a detached thread and passes the buffers of its callback
 * to the mix that is set. The owner, that thread and the callback meet in a shared Link: one mutex
 * guards the mix, another the two flags for closing, and the time of the last request is atomic.
 * The destructor takes the mix away first, then withdraws its wish and waits a second at most for
 * the thread to finish.
 */
#include "engine/sound/SoundDevice.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace Engine {

using namespace std::chrono_literals;
using SoundClock = std::chrono::steady_clock;

// What the threads share. It lasts as long as the server keeps any of them.
struct SoundDevice::Link {
    const int rate;
    std::atomic<SoundClock::time_point> lastAsked{};
    std::mutex mixing;
    Mix mix;

    std::mutex mutex;
    std::condition_variable changed;
    bool isWanted = true, isClosed = false;

    explicit Link(int rate) : rate(rate) {}

    // False once nobody wants the device any more.
    bool Rest(SoundClock::duration pause) {
        // A pause of 0s merely looks at isWanted, as the outer loop of KeepOpen does.
        std::unique_lock lock(mutex);
        return !changed.wait_for(lock, pause, [this] { return !isWanted; });
    }
    void Fill(std::span<float> frames) {
        // Noted even when silence is given, since SoundOutput sets a mix only after it has seen
        // the device asking.
        lastAsked = SoundClock::now();
        // Whoever holds it is about to take the mix away.
        if (const std::unique_lock lock(mixing, std::try_to_lock); lock && mix) mix(frames);
        else std::ranges::fill(frames, 0.0f);
    }

    SDL_AudioDeviceID Open();
    void KeepOpen();
};

// Begins with the choice of the system's sound: the one that was there before may have gone with its device.
SDL_AudioDeviceID SoundDevice::Link::Open() {
    if (SDL_AudioInit(nullptr) != 0) return 0;
    // The error is set here so that KeepOpen has a reason to log.
    if (SDL_GetNumAudioDevices(0) == 0) return SDL_SetError("the system has no device"), 0;
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        static_cast<Link*>(self)->Fill({reinterpret_cast<float*>(bytes), size / sizeof(float)});
    };
    // No changes are allowed, so SDL converts for the hardware and Fill gets stereo floats at this
    // rate.
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) SDL_PauseAudioDevice(device, 0);
    return device;
}

void SoundDevice::Link::KeepOpen() {
    static std::mutex only;  // the library knows one at a time
    const std::lock_guard alone(only);
    constexpr SoundClock::duration SOON = 1s, LATEST = 30s;
    // Failed attempts are 1, 2, 4, 8, 16 and then 30 seconds apart; a success goes back to 1.
    for (SoundClock::duration pause = SOON; Rest(0s);) {
        if (const SDL_AudioDeviceID device = Open()) {
            pause = SOON;
            // Looks once a second whether the device still plays; one that is lost is closed and
            // opened anew.
            while (Rest(SOON) && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING) {}
            SDL_CloseAudioDevice(device);
        } else if (const std::string why = SDL_GetError(); Rest(pause)) {
            if (pause == SOON) World::RunNextFrame([why] { Log::Info("There is no sound yet: {}", why); });
            pause = std::min(2 * pause, LATEST);
        }
    }
    // Comes before isClosed, so that the destructor's wait covers it too.
    SDL_AudioQuit();
    const std::lock_guard lock(mutex);
    isClosed = true;
    changed.notify_all();
}

SoundDevice::SoundDevice(int rate) : link(std::make_shared<Link>(rate)) {
    std::thread([link = link] { link->KeepOpen(); }).detach();
}

SoundDevice::~SoundDevice() {
    SetMix(nullptr);
    std::unique_lock lock(link->mutex);
    link->isWanted = false;
    link->changed.notify_all();
    link->changed.wait_for(lock, 1s, [this] { return link->isClosed; });
}

bool SoundDevice::IsAsking() const { return SoundClock::now() - link->lastAsked.load() < 500ms; }

void SoundDevice::SetMix(Mix mix) {
    const std::lock_guard lock(link->mixing);
    // Fill holds the same lock while it mixes, so this waits for a mix under way.
    link->mix = std::move(mix);
}

}
