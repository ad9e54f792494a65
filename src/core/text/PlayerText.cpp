/*
 * Rewrites a player's text letter by letter: control letters, line breaks among them, become
 * spaces, and a zero-width space behind each '<' keeps it from beginning a tag.
 */
#include "core/text/PlayerText.h"

#include "engine/text/Utf8.h"

namespace RedoDoror {

std::string AsLetters(std::string_view text) {
    constexpr size_t MOST_LETTERS = 1000;
    constexpr char32_t ZERO_WIDTH_SPACE = 0x200B;
    // Cut before the loop, so the zero-width spaces don't count.
    text = FirstLetters(text, MOST_LETTERS);
    std::string letters;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = ReadUtf8(text, at);
        AppendUtf8(letters, letter < ' ' ? ' ' : letter);
        if (letter == '<') AppendUtf8(letters, ZERO_WIDTH_SPACE);  // no tag's name begins with it
    }
    return letters;
}

}
