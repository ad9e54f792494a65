#pragma once

#include <string_view>

namespace Engine {

class Texture;

// The coloured pictures that stand for some letters, from the machine's emoji font.
namespace Emoji {

bool Has(char32_t letter);
// The letter, beyond all others, that stands for the picture that several make together, such as a flag or a family. 0
// where the font has none: they show one beside the other then.
char32_t Join(std::string_view letters);

// Both return false where there is none. The text begins with its letter, or with those that make it together.
bool Paint(char32_t letter, Texture& to);
bool Paint(std::string_view text, Texture& to);

}

}
