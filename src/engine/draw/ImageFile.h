#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

class Texture;

// Of a picture or video from outside: more than any screen shows.
constexpr int64_t MOST_IMAGE_PIXELS = 4096 * 2304;

// Fills the texture from the bytes of a PNG or JPEG file. Throws std::runtime_error for anything else, for a PNG that
// isn't whole, and for more pixels than that.
void DecodeImage(std::string_view bytes, Texture& to);

std::string EncodePng(const Texture& texture);
// Quality from 1 to 100. What is transparent becomes black.
std::string EncodeJpeg(const Texture& texture, int quality);

}
