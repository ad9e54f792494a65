#pragma once

#include <atomic>

#include "engine/content/Asset.h"

namespace Engine {

// Decoded sound, from the beginning on: a long one still is decoded while it plays already.
struct Samples {
    Samples(int rate, int channels, int64_t length)
        : rate(rate), channels(channels), length(length), data(new int16_t[length * channels]()) {}
    // Silence, which takes no memory.
    Samples(int rate, int64_t length) : rate(rate), channels(1), length(length), ready(length) {}

    const int rate;                         // frames in a second
    const int channels;                     // 1 or 2
    const int64_t length;                   // in frames, each of one value a channel
    const std::unique_ptr<int16_t[]> data;  // none for silence
    std::atomic<int64_t> ready = 0;         // frames that are decoded
};

// A sound, from a WAV or an Ogg Vorbis file, or one of the formats of the web, such as MP3.
class SoundClip : public Asset {
    OBJECT(SoundClip)

    SoundClip() = default;
    explicit SoundClip(std::shared_ptr<const Samples> samples) : samples(std::move(samples)) {}
    SoundClip(int rate, int channels, std::span<const int16_t> values);

    void Decode(std::string_view data) override;
    void Load(std::string_view, Content&) override {}

    virtual float GetLength() const;              // in seconds
    virtual float GetTempo() const { return 0; }  // beats in a minute; 0 where nobody has counted them
    // Whether music falls silent for it.
    virtual bool IsFanfare() const { return false; }
    // For who plays it now.
    virtual std::shared_ptr<const Samples> GetSamples() const { return samples; }

private:
    std::shared_ptr<const Samples> samples;
};

}
