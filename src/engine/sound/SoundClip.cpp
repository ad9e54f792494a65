/*
 * Turns sound files into 16-bit samples that can be played while the rest is still being decoded.
 * Decode sends Ogg data to OggDecoder and leaves all else to MediaStream. The decoder and the clip
 * share one Samples object, whose ready count tells how many frames are filled in. The first part
 * is decoded at once and the remainder in the background, until it is done or nobody but the
 * decoder holds the samples.
 */
#include "engine/sound/SoundClip.h"

#include <SDL_endian.h>
#include <vorbis/vorbisfile.h>

#include <cstring>

#include "engine/media/MediaStream.h"
#include "engine/time/Background.h"

namespace Engine {

namespace {

std::shared_ptr<Samples> DecodeMedia(std::string_view data) {
    MediaStream stream(data, MediaStream::Kind::Sound);
    if (!stream.Exists()) throw std::runtime_error("this file has no sound");
    return stream.ReadSound();
}

class OggDecoder {
public:
    // Keeps its own copy of the file, since decoding goes on after the caller's data may be gone.
    // The vorbis state points to source, so a decoder must stay where it was made.
    explicit OggDecoder(std::string_view file) : source{std::string(file)} {
        if (ov_open_callbacks(&source, &vorbis, nullptr, 0, {Source::Read, Source::Seek, nullptr, Source::Tell}) != 0)
            throw std::runtime_error("this is no Ogg Vorbis sound");
        const vorbis_info* const info = ov_info(&vorbis, -1);
        // A damaged file may claim any length. No byte of a sound holds more frames than that.
        const int64_t length = ov_pcm_total(&vorbis, -1), most = std::ssize(file) * 4096;
        if (info->channels <= 2 && length >= 0 && length <= std::min(most, MediaStream::MOST_VALUES / info->channels))
            samples = std::make_shared<Samples>(static_cast<int>(info->rate), info->channels, length);
        else ov_clear(&vorbis);
        if (!samples) throw std::runtime_error("a sound has one or two channels, and is no longer than ten minutes");
    }
    ~OggDecoder() { ov_clear(&vorbis); }
    OggDecoder(const OggDecoder&) = delete;
    OggDecoder& operator=(const OggDecoder&) = delete;

    // Goes on until so many frames are there, or until nobody else wants them any more.
    void DecodeUntil(int64_t frames) {
        const int frameSize = 2 * samples->channels;
        int64_t at = samples->ready;
        // The decoder itself holds one reference, so a count of 1 means that nobody else is left.
        while (at < std::min(frames, samples->length) && samples.use_count() > 1) {
            const auto room = static_cast<int>(std::min<int64_t>(samples->length - at, 16384));
            int link = 0;
            // Takes and returns bytes, not frames: 4096 bytes in stereo are 1024 frames. A hole is
            // a gap in the data after which reading can go on.
            const long count = ov_read(&vorbis, reinterpret_cast<char*>(samples->data.get() + at * samples->channels),
                                       room * frameSize, SDL_BYTEORDER == SDL_BIG_ENDIAN, 2, 1, &link);
            if (count == OV_HOLE) continue;
            // What is missing or broken stays silent.
            at = count > 0 ? at + count / frameSize : samples->length;
            // Released only after the values are written, so a thread that reads the count with
            // acquire also sees the frames below it.
            samples->ready.store(at, std::memory_order_release);
        }
    }

    std::shared_ptr<Samples> samples;

private:
    struct Source {
        std::string data;
        size_t at = 0;

        static size_t Read(void* to, size_t size, size_t count, void* self) {
            auto& [data, at] = *static_cast<Source*>(self);
            const size_t bytes = std::min(size * count, data.size() - at);
            std::memcpy(to, data.data() + at, bytes);
            at += bytes;
            return bytes / std::max<size_t>(size, 1);
        }
        static int Seek(void* self, ogg_int64_t offset, int from) {
            auto& [data, at] = *static_cast<Source*>(self);
            const auto size = static_cast<ogg_int64_t>(data.size());
            const ogg_int64_t place = offset + (from == SEEK_CUR   ? static_cast<ogg_int64_t>(at)
                                                : from == SEEK_END ? size
                                                                   : 0);
            // The end itself is a valid place: in 100 bytes, 0 from the end gives 100. A refused
            // seek leaves the position as it was.
            if (place < 0 || place > size) return -1;
            at = static_cast<size_t>(place);
            return 0;
        }
        static long Tell(void* self) { return static_cast<long>(static_cast<Source*>(self)->at); }
    };

    Source source;
    OggVorbis_File vorbis{};
};

}

SoundClip::SoundClip(int rate, int channels, std::span<const int16_t> values) {
    // Values of all channels alternate, and an incomplete last frame is dropped: 7 values in
    // stereo make 3 frames.
    const auto made = std::make_shared<Samples>(rate, channels, static_cast<int64_t>(values.size()) / channels);
    std::copy_n(values.begin(), made->length * channels, made->data.get());
    made->ready = made->length;
    samples = made;
}

void SoundClip::Decode(std::string_view data) {
    if (!data.starts_with("OggS")) {
        samples = DecodeMedia(data);
        return;
    }
    const auto decoder = std::make_shared<OggDecoder>(data);
    // Must come before decoding: without this second reference DecodeUntil would stop at once.
    samples = decoder->samples;
    // Enough to begin with at once.
    decoder->DecodeUntil(samples->rate / 4);
    if (samples->ready < samples->length)
        RunInBackground([decoder] { decoder->DecodeUntil(decoder->samples->length); });
}

// Counts the whole sound, also while it is still being decoded: 22050 frames at a rate of 44100
// give 0.5 seconds.
float SoundClip::GetLength() const {
    return samples ? static_cast<float>(samples->length) / static_cast<float>(samples->rate) : 0;
}

DESCRIBE(SoundClip, Asset)

}
