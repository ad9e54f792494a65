/*
 * Turns PNG and JPEG bytes into the pixels of a texture and back. The first bytes choose the
 * decoder, which learns the size from the header, has MakeRoom check it and resize the texture,
 * and only then decodes straight into the texture's memory. Textures hold colours multiplied by
 * their alpha, with red in the lowest byte, so the PNG paths convert on the way in and out. Png
 * and Jpeg free what the libraries hold, also when an error is thrown.
 */
#include "engine/draw/ImageFile.h"

#include <png.h>
#include <turbojpeg.h>

#include <stdexcept>

#include "engine/draw/Texture.h"

namespace Engine {

namespace {

// Both libraries tell the size from the header alone.
uint8_t* MakeRoom(int64_t width, int64_t height, Texture& to) {
    if (width < 1 || height < 1) throw std::runtime_error("the picture is empty");
    // The product is an int64_t, so a huge size in a header can't overflow before it is compared.
    // Exactly 4096 * 2304 = 9437184 pixels still pass.
    if (width * height > MOST_IMAGE_PIXELS) throw std::runtime_error("the picture is too large");
    to.Resize(static_cast<int>(width), static_cast<int>(height));
    return reinterpret_cast<uint8_t*>(to.EditPixels().data());
}

struct Png : png_image {
    Png() : png_image{.version = PNG_IMAGE_VERSION} {}
    Png(const Png&) = delete;
    ~Png() { png_image_free(this); }
    void Check(int succeeded) const {
        if (!succeeded) throw std::runtime_error(message);
    }
};

void DecodePng(std::string_view bytes, Texture& to) {
    Png image;
    image.Check(png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()));
    image.format = PNG_FORMAT_RGBA;
    image.Check(png_image_finish_read(&image, nullptr, MakeRoom(image.width, image.height, to), 0, nullptr));
    for (Pixel& pixel : to.EditPixels()) {
        const Pixel alpha = pixel >> 24;
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
        // Alpha 0 turns the whole pixel into 0.
        const auto channel = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
        pixel = channel(0) | channel(8) | channel(16) | alpha << 24;
    }
}

class Jpeg {
public:
    explicit Jpeg(tjhandle handle) : handle(handle) {}
    Jpeg(const Jpeg&) = delete;
    ~Jpeg() { tjDestroy(handle); }
    operator tjhandle() const { return handle; }
    // A warning leaves a picture, of which a part may be missing.
    void Check(int result) const {
        if (result != 0 && tjGetErrorCode(handle) == TJERR_FATAL) throw std::runtime_error(tjGetErrorStr2(handle));
    }

private:
    const tjhandle handle;
};

void DecodeJpeg(std::string_view bytes, Texture& to) {
    const Jpeg jpeg(tjInitDecompress());
    const auto* const data = reinterpret_cast<const uint8_t*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colors = 0;
    jpeg.Check(tjDecompressHeader3(jpeg, data, bytes.size(), &width, &height, &sampling, &colors));
    uint8_t* const room = MakeRoom(width, height, to);
    // The flag makes a progressive file with an unreasonable number of scans fail instead of
    // taking very long. The pitch of 0 means rows without gaps, as the texture has them.
    jpeg.Check(tjDecompress2(jpeg, data, bytes.size(), room, width, 0, height, TJPF_RGBA, TJFLAG_LIMITSCANS));
}

}

void DecodeImage(std::string_view bytes, Texture& to) {
    if (bytes.starts_with("\x89PNG")) DecodePng(bytes, to);
    else if (bytes.starts_with("\xFF\xD8")) DecodeJpeg(bytes, to);
    else throw std::runtime_error("neither a PNG nor a JPEG");
}

std::string EncodePng(const Texture& texture) {
    // A copy, because the texture has to keep its multiplied colours.
    std::vector<Pixel> pixels(texture.GetPixels().begin(), texture.GetPixels().end());
    for (Pixel& pixel : pixels) {
        const Pixel alpha = pixel >> 24;
        if (alpha == 0 || alpha == 255) continue;
        const auto channel = [&](int shift) {
            // 100 at alpha 128 becomes (25500 + 64) / 128 = 199. A channel that is larger than its
            // alpha would come out above 255 and spill into its neighbour without the limit.
            return std::min<Pixel>(255, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
        };
        pixel = channel(0) | channel(8) | channel(16) | alpha << 24;
    }
    Png image;
    image.width = texture.GetWidth();
    image.height = texture.GetHeight();
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    // The size is an upper bound at first; writing replaces it with the true one, to which the
    // string is then cut.
    std::string bytes(size, '\0');
    image.Check(png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr));
    bytes.resize(size);
    return bytes;
}

std::string EncodeJpeg(const Texture& texture, int quality) {
    const Jpeg jpeg(tjInitCompress());
    uint8_t* made = nullptr;
    unsigned long size = 0;
    const auto* const pixels = reinterpret_cast<const uint8_t*>(texture.GetPixels().data());
    const int result = tjCompress2(jpeg, pixels, texture.GetWidth(), 0, texture.GetHeight(), TJPF_RGBX, &made, &size,
                                   TJSAMP_420, std::clamp(quality, 1, 100), 0);
    // Takes over the buffer that tjCompress2 allocated before the result is checked, so that it is
    // freed when Check throws too.
    const std::unique_ptr<uint8_t, decltype(&tjFree)> freed(made, tjFree);
    jpeg.Check(result);
    return {reinterpret_cast<const char*>(made), size};
}

}
