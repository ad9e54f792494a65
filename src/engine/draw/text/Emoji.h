#pragma once

#include <string_view>

namespace Engine {

class Texture;

// The coloured pictures that stand for some letters, from the machine's emoji font. Each is a single letter: those
// that several make together, such as flags and families, show as their parts.
namespace Emoji {

bool Has(char32_t letter);
// A letter that only says how the one before it is to look, and takes no room.
bool IsModifier(char32_t letter);

// Both return false where there is none. The text begins with its letter.
bool Paint(char32_t letter, Texture& to);
bool Paint(std::string_view text, Texture& to);

}

}
