#pragma once

#include <memory>
#include <string>
#include <string_view>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVIOContext;
struct AVPacket;
struct SwsContext;

namespace Engine {

class Texture;
struct Samples;

// The pictures or the sound of a file such as an MP4 or an MP3, decoded by FFmpeg. Such files come from the web: only
// the common formats are read, and none that names other files. What is broken or too large throws std::runtime_error.
class MediaStream {
public:
    enum class Kind { Pictures, Sound };
    static constexpr int64_t MOST_VALUES = int64_t{2} * 44'100 * 60 * 10;  // of a sound: ten minutes in stereo

    // The bytes must outlive it.
    MediaStream(std::string_view file, Kind kind);
    ~MediaStream();
    MediaStream(const MediaStream&) = delete;
    MediaStream& operator=(const MediaStream&) = delete;

    // Whether the file has that kind at all. Nothing else may be asked of one that hasn't.
    bool Exists() const { return codec != nullptr; }

    float GetFrameRate() const;
    int GetFrameCount() const;
    // Fastest in their order. The last one stands for those that the file lacks.
    void ReadPicture(int number, Texture& into);

    // All of it, in one or two channels.
    std::shared_ptr<Samples> ReadSound();

private:
    struct Free {
        void operator()(AVIOContext*) const;
        void operator()(AVFormatContext*) const;
        void operator()(AVCodecContext*) const;
        void operator()(AVPacket*) const;
        void operator()(AVFrame*) const;
        void operator()(SwsContext*) const;
    };
    static int Read(void* self, uint8_t* to, int size);
    static int64_t Seek(void* self, int64_t offset, int from);
    // False at the end, where the frame before stays.
    bool Advance();

    std::string_view file;
    size_t at = 0;
    std::unique_ptr<AVIOContext, Free> input;
    std::unique_ptr<AVFormatContext, Free> format;
    std::unique_ptr<AVCodecContext, Free> codec;
    std::unique_ptr<AVPacket, Free> packet;
    std::unique_ptr<AVFrame, Free> frame, coming;
    std::unique_ptr<SwsContext, Free> scaler;
    int stream = -1;
    int frameNumber = -1;
};

}
