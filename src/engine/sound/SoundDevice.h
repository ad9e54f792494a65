#pragma once

#include <functional>
#include <memory>
#include <span>

namespace Engine {

// The system's sound device. A sound server may hang or begin anew at any time, so whatever could wait for it has a
// thread of its own, and a device that is missing or has gone is looked for again and again.
class SoundDevice {
public:
    using Mix = std::function<void(std::span<float>)>;

    explicit SoundDevice(int rate);
    // Leaves a server that hangs behind.
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    // It has asked for sound in the last moment.
    bool IsAsking() const;
    // Who gives it the sound, on its own thread; silence without any. Once this returns, the one before is never asked.
    void SetMix(Mix mix);

private:
    struct Link;
    std::shared_ptr<Link> link;
};

}
