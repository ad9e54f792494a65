/*
 * Decodes a video or sound that lies in memory, with FFmpeg. The constructor opens the container
 * through the Read and Seek callbacks and prepares a decoder for one stream; Advance then feeds it
 * packets until a frame comes out, and ReadPicture and ReadSound are built on that. The last
 * decoded frame is in frame, while coming receives the next one and serves as room for conversions
 * in between. Both readers move the same position, so what one has consumed is gone for the other.
 */
#include "engine/media/MediaStream.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/imgutils.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "engine/draw/ImageFile.h"
#include "engine/draw/Texture.h"
#include "engine/sound/SoundClip.h"

namespace Engine {

namespace {

constexpr int BUFFER_SIZE = 1 << 16;

// FFmpeg reports failure by negative numbers. Others are passed through, as some carry a result.
int Check(int result) {
    if (result >= 0) return result;
    char text[AV_ERROR_MAX_STRING_SIZE];
    throw std::runtime_error(std::string("this is no video or sound: ") +
                             av_make_error_string(text, sizeof text, result));
}

}

// Freeing the context leaves its buffer, which therefore goes first. It is taken from the context
// because FFmpeg may have replaced the one given at the start.
void MediaStream::Free::operator()(AVIOContext* it) const { av_freep(&it->buffer), avio_context_free(&it); }
// Doesn't free the AVIOContext, which was supplied from outside and belongs to input.
void MediaStream::Free::operator()(AVFormatContext* it) const { avformat_close_input(&it); }
void MediaStream::Free::operator()(AVCodecContext* it) const { avcodec_free_context(&it); }
void MediaStream::Free::operator()(AVPacket* it) const { av_packet_free(&it); }
void MediaStream::Free::operator()(AVFrame* it) const { av_frame_free(&it); }
void MediaStream::Free::operator()(SwsContext* it) const { sws_freeContext(it); }

MediaStream::MediaStream(std::string_view file, Kind kind)
    : file(file), packet(av_packet_alloc()), frame(av_frame_alloc()), coming(av_frame_alloc()) {
    // A small file may claim millions of parts. Nothing needs more memory in one piece than the largest picture.
    [[maybe_unused]] static const bool isSetUp =
        (av_log_set_level(AV_LOG_QUIET), av_max_alloc(5 * MOST_IMAGE_PIXELS), true);
    // The buffer must come from av_malloc, since FFmpeg may free or replace it. The callbacks get
    // this, so the object has to stay at its address.
    input.reset(
        avio_alloc_context(static_cast<uint8_t*>(av_malloc(BUFFER_SIZE)), BUFFER_SIZE, 0, this, Read, nullptr, Seek));
    AVFormatContext* opened = avformat_alloc_context();
    opened->pb = input.get();
    // Other formats aren't tried. The strings are duplicated because the context frees them
    // itself.
    opened->format_whitelist = av_strdup("mov,mp3,aac,flac,ogg,wav");
    opened->protocol_whitelist = av_strdup("");
    Check(avformat_open_input(&opened, nullptr, nullptr, nullptr));  // frees it when it fails
    // Owned from here on and not earlier: a failed open has already freed it.
    format.reset(opened);
    Check(avformat_find_stream_info(opened, nullptr));

    const AVCodec* decoder = nullptr;
    stream =
        av_find_best_stream(opened, kind == Kind::Sound ? AVMEDIA_TYPE_AUDIO : AVMEDIA_TYPE_VIDEO, -1, -1, &decoder, 0);
    // Without a stream of this kind the number stays negative and there is no decoder, so the
    // methods that use either must not be called.
    if (stream < 0) return;
    codec.reset(avcodec_alloc_context3(decoder));
    Check(avcodec_parameters_to_context(codec.get(), opened->streams[stream]->codecpar));
    // Has to be set before the decoder opens, which refuses larger pictures.
    codec->max_pixels = MOST_IMAGE_PIXELS;
    Check(avcodec_open2(codec.get(), decoder, nullptr));
}

MediaStream::~MediaStream() = default;

int MediaStream::Read(void* self, uint8_t* to, int size) {
    auto& media = *static_cast<MediaStream*>(self);
    // Copies no more than is left. At the end that is nothing, which FFmpeg wants to hear as
    // AVERROR_EOF and not as 0.
    const size_t count = media.file.copy(reinterpret_cast<char*>(to), size, media.at);
    media.at += count;
    return count ? static_cast<int>(count) : AVERROR_EOF;
}

int64_t MediaStream::Seek(void* self, int64_t offset, int from) {
    auto& media = *static_cast<MediaStream*>(self);
    const int64_t size = std::ssize(media.file);
    // A question for the size, which moves nothing.
    if (from == AVSEEK_SIZE) return size;
    // Keeps the position within the file or right at its end. Beyond that, the copy in Read would
    // throw.
    if (from != SEEK_SET || offset < 0 || offset > size) return -1;
    media.at = static_cast<size_t>(offset);
    return offset;
}

float MediaStream::GetFrameRate() const {
    return static_cast<float>(av_q2d(av_guess_frame_rate(format.get(), format->streams[stream], nullptr)));
}

// Prefers the number that the container tells and otherwise reckons from the duration in
// microseconds: 2500000 at 30 frames a second give 75. Returns 0 for unknown, also for values too
// large for a sensible count or not a number.
int MediaStream::GetFrameCount() const {
    const auto told = static_cast<double>(format->streams[stream]->nb_frames);
    const double count = told > 0 ? told : static_cast<double>(format->duration) / AV_TIME_BASE * GetFrameRate();
    return count >= 1 && count < 1e7 ? static_cast<int>(count) : 0;
}

bool MediaStream::Advance() {
    int result;
    // EAGAIN means that the decoder needs more packets before it can give a frame. Packets of
    // other streams are read and dropped.
    while ((result = avcodec_receive_frame(codec.get(), coming.get())) == AVERROR(EAGAIN)) {
        av_packet_unref(packet.get());
        // At the end of the file an empty packet makes the decoder hand out the frames it still
        // holds back. After them it reports AVERROR_EOF.
        if (av_read_frame(format.get(), packet.get()) < 0) Check(avcodec_send_packet(codec.get(), nullptr));
        else if (packet->stream_index == stream) Check(avcodec_send_packet(codec.get(), packet.get()));
    }
    if (result == AVERROR_EOF) return false;
    Check(result);
    // Swapped after success only, so at the end frame still holds the last picture.
    std::swap(frame, coming);
    ++frameNumber;
    return true;
}

void MediaStream::ReadPicture(int number, Texture& into) {
    // Frames are counted, not looked up, so going back means starting over: from 100 to 40 it
    // decodes 0 to 40 again. The flush drops what the decoder holds from the old place.
    if (number < frameNumber) {
        Check(av_seek_frame(format.get(), stream, 0, AVSEEK_FLAG_BACKWARD));
        avcodec_flush_buffers(codec.get());
        frameNumber = -1;
    }
    // A number past the end leaves the last picture.
    while (frameNumber < number && Advance()) {}
    if (frameNumber < 0) throw std::runtime_error("this video has no picture");

    const int width = frame->width, height = frame->height;
    // The function reuses the old context or frees it and makes another, so ownership is given up
    // before the call and taken back from its result.
    scaler.reset(sws_getCachedContext(scaler.release(), width, height, static_cast<AVPixelFormat>(frame->format), width,
                                      height, AV_PIX_FMT_RGB0, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!scaler) throw std::runtime_error("this video has unknown colours");
    // The converter writes beyond the ends of rows, which only a frame of its own has room for.
    av_frame_unref(coming.get());
    Check(sws_scale_frame(scaler.get(), coming.get(), frame.get()));
    if (into.GetWidth() != width || into.GetHeight() != height) into.Resize(width, height);
    const std::span<Pixel> pixels = into.EditPixels();
    // Row by row, because the converter's rows may be padded while the texture's are not.
    av_image_copy_plane(reinterpret_cast<uint8_t*>(pixels.data()), width * 4, coming->data[0], coming->linesize[0],
                        width * 4, height);
    // RGB0 carries no alpha. Black has no colour bits, so adding it with "or" sets the alpha and
    // leaves the colours.
    const Pixel opaque = ToPixel({0, 0, 0, 1});
    for (Pixel& pixel : pixels) pixel |= opaque;
}

std::shared_ptr<Samples> MediaStream::ReadSound() {
    const auto free = [](SwrContext* it) { swr_free(&it); };
    // Set up by the first conversion from the two frames it gets. A later frame of another format
    // makes the conversion fail, and Check throws.
    const std::unique_ptr<SwrContext, decltype(free)> converter(swr_alloc());
    std::vector<int16_t> values;
    int rate = 0, channels = 0;
    while (Advance()) {
        // Some files tell the number of channels but not their order, and the usual one for that
        // number is assumed.
        if (frame->ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
            av_channel_layout_default(&frame->ch_layout, frame->ch_layout.nb_channels);
        // The first frame decides for the whole sound. One channel stays one; more than two are
        // mixed down to two.
        if (rate == 0) {
            rate = frame->sample_rate;
            channels = std::min(frame->ch_layout.nb_channels, 2);
        }
        // This also clears the fields of the frame, so they are filled in again each round.
        av_frame_unref(coming.get());
        av_channel_layout_default(&coming->ch_layout, channels);
        coming->sample_rate = rate;
        coming->format = AV_SAMPLE_FMT_S16;
        Check(swr_convert_frame(converter.get(), coming.get(), frame.get()));
        const auto* const converted = reinterpret_cast<const int16_t*>(coming->data[0]);
        // Samples are counted per channel and lie interleaved in one plane: 1024 in stereo are
        // 2048 values.
        values.insert(values.end(), converted, converted + channels * coming->nb_samples);
        // Checked in each round, so that an overlong sound stops early and doesn't fill the memory
        // first.
        if (std::ssize(values) > MOST_VALUES) throw std::runtime_error("this sound is too long");
    }
    // Also keeps the division below from having 0 channels.
    if (values.empty()) throw std::runtime_error("this sound is empty");
    auto samples = std::make_shared<Samples>(rate, channels, std::ssize(values) / channels);
    std::ranges::copy(values, samples->data.get());
    samples->ready = samples->length;
    return samples;
}

}
