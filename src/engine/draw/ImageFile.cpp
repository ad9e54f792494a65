#include "engine/draw/ImageFile.h"

#include <SDL_image.h>

#include <stdexcept>

#include "engine/draw/Texture.h"

namespace Engine {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

constexpr int LARGEST_SIDE = 16384;

// Lets the library write into a string.
SDL_RWops* WriteTo(std::string& out) {
    SDL_RWops* const stream = SDL_AllocRW();
    stream->hidden.unknown.data1 = &out;
    stream->write = [](SDL_RWops* self, const void* data, size_t size, size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
        return count;
    };
    stream->size = [](SDL_RWops* self) {
        return static_cast<Sint64>(static_cast<std::string*>(self->hidden.unknown.data1)->size());
    };
    stream->seek = [](SDL_RWops* self, Sint64, int) { return SDL_RWsize(self); };
    stream->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t{0}; };
    stream->close = [](SDL_RWops* self) { return SDL_FreeRW(self), 0; };
    return stream;
}

Surface ToSurface(const Texture& texture, bool transparent) {
    Surface surface(
        SDL_CreateRGBSurfaceWithFormat(0, texture.GetWidth(), texture.GetHeight(), 32, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    const auto pixels = texture.GetPixels();
    for (int y = 0; y < texture.GetHeight(); ++y) {
        auto* const row = reinterpret_cast<uint8_t*>(surface->pixels) + static_cast<size_t>(y) * surface->pitch;
        for (int x = 0; x < texture.GetWidth(); ++x) {
            const Pixel pixel = pixels[static_cast<size_t>(y) * texture.GetWidth() + x];
            const int alpha = pixel >> 24;
            for (int channel = 0; channel < 3; ++channel) {
                const int value = pixel >> (8 * channel) & 255;
                row[4 * x + channel] = static_cast<uint8_t>(
                    transparent && alpha > 0 ? std::min(255, (value * 255 + alpha / 2) / alpha) : value);
            }
            row[4 * x + 3] = static_cast<uint8_t>(transparent ? alpha : 255);
        }
    }
    return surface;
}

}

void DecodeImage(std::string_view bytes, Texture& to) {
    const bool png = bytes.starts_with("\x89PNG"), jpeg = bytes.starts_with("\xFF\xD8");
    if (!png && !jpeg) throw std::runtime_error("neither a PNG nor a JPEG");
    // Once, before threads that decode beside the frames could meet in it.
    [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    SDL_RWops* const stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    const Surface loaded(IMG_LoadTyped_RW(stream, 1, png ? "PNG" : "JPG"), SDL_FreeSurface);
    if (!loaded) throw std::runtime_error(IMG_GetError());
    if (loaded->w > LARGEST_SIDE || loaded->h > LARGEST_SIDE) throw std::runtime_error("the picture is too large");
    const Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());

    to.Resize(surface->w, surface->h);
    Pixel* out = to.EditPixels().data();
    for (int y = 0; y < surface->h; ++y) {
        const auto* const row =
            reinterpret_cast<const uint8_t*>(surface->pixels) + static_cast<size_t>(y) * surface->pitch;
        for (int x = 0; x < surface->w; ++x) {
            const uint8_t* const in = row + 4 * x;
            const auto channel = [&](int index) { return static_cast<Pixel>((in[index] * in[3] + 127) / 255); };
            *out++ = channel(0) | channel(1) << 8 | channel(2) << 16 | static_cast<Pixel>(in[3]) << 24;
        }
    }
}

std::string EncodePng(const Texture& texture) {
    std::string bytes;
    if (IMG_SavePNG_RW(ToSurface(texture, true).get(), WriteTo(bytes), 1) != 0)
        throw std::runtime_error(IMG_GetError());
    return bytes;
}

std::string EncodeJpeg(const Texture& texture, int quality) {
    std::string bytes;
    if (IMG_SaveJPG_RW(ToSurface(texture, false).get(), WriteTo(bytes), 1, std::clamp(quality, 1, 100)) != 0)
        throw std::runtime_error(IMG_GetError());
    return bytes;
}

}
