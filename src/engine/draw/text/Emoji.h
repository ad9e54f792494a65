#pragma once

#include <string_view>

namespace Engine {

class Texture;

// The coloured pictures that stand for some letters, from the machine's emoji font. Inside a text, those
// that several letters make together, such as flags and families, show as their parts.
namespace Emoji {

bool Has(char32_t letter);
// A letter that only says how the one before it is to look, and takes no room.
bool IsModifier(char32_t letter);

// Both return false where there is none. The text begins with its letter, or with those that make it together.
bool Paint(char32_t letter, Texture& to);
bool Paint(std::string_view text, Texture& to);

}

}
