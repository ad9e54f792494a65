#pragma once

#include <string>
#include <string_view>

namespace Engine {

void AppendUtf8(std::string& text, char32_t letter);

// The letter that begins there; moves on to the next one. Bytes that are no UTF-8 read as U+FFFD, one at a time.
char32_t ReadUtf8(std::string_view text, size_t& at);

size_t CountLetters(std::string_view text);
// A letter that only says how the one before it is to look, or joins it to the next, and takes no room.
bool IsModifier(char32_t letter);
// Where the letters end that are read as one from there on: a flag, a family, an emoji with the colour of its skin.
size_t FindJoinedEnd(std::string_view text, size_t at);
std::string_view FirstLetters(std::string_view text, size_t count);

char32_t ToLower(char32_t letter);
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
// In lower case, and the Latin letters without their accents: what decides first in an alphabetical order.
std::string ToBaseLetters(std::string_view text);

}
