#pragma once

#include <string>
#include <string_view>

namespace Engine {

class Texture;

// Fills the texture from the bytes of a PNG or JPEG file. Throws std::runtime_error for anything else.
void DecodeImage(std::string_view bytes, Texture& to);

std::string EncodePng(const Texture& texture);
// Quality from 1 to 100. What is transparent becomes black.
std::string EncodeJpeg(const Texture& texture, int quality);

}
