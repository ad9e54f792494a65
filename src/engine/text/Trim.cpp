/*
 * Takes blanks and invisible letters off the ends of a text, and for codes invisible letters from
 * the inside too. Two tables of ranges decide what counts as either. Trim walks the text once and
 * remembers only where the kept bytes begin and end.
 */
#include "engine/text/Trim.h"

#include <algorithm>

#include "engine/text/Utf8.h"

namespace Engine {

namespace {

struct Span {
    char32_t first, last;
};

template <size_t count>
bool IsAmong(const Span (&spans)[count], char32_t letter) {
    return std::ranges::any_of(spans, [=](const Span& span) { return letter >= span.first && letter <= span.last; });
}

bool IsBlank(char32_t letter) {
    static constexpr Span BLANKS[] = {{'\t', '\r'},     {' ', ' '},       {0x85, 0x85},     {0xa0, 0xa0},
                                      {0x1680, 0x1680}, {0x2000, 0x200a}, {0x2028, 0x2029}, {0x202f, 0x202f},
                                      {0x205f, 0x205f}, {0x2800, 0x2800}, {0x3000, 0x3000}};
    return IsAmong(BLANKS, letter);
}

// Those that join, direct or only fill.
bool IsInvisible(char32_t letter) {
    static constexpr Span INVISIBLE[] = {{0, 8},           {0xad, 0xad},     {0x34f, 0x34f},    {0x61c, 0x61c},
                                         {0x115f, 0x1160}, {0x17b4, 0x17b5}, {0x180b, 0x180f},  {0x200b, 0x200f},
                                         {0x202a, 0x202e}, {0x2060, 0x206f}, {0x3164, 0x3164},  {0xfe00, 0xfe0f},
                                         {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xe0000, 0xe0fff}};
    return IsAmong(INVISIBLE, letter);
}

}

std::string Trim(std::string_view text) {
    constexpr char32_t JOINER = 0x200d;
    // npos says that nothing visible has come yet; to is the end of the last letter kept.
    size_t from = text.npos, to = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t begin = at;
        const char32_t letter = ReadUtf8(text, at);
        // What tells how the last letter is to look belongs to it.
        const bool isPart = from != text.npos && to == begin && IsModifier(letter) && letter != JOINER;
        // A U+FE0F right behind a heart stays, though it is in the table of invisible letters;
        // behind a blank it goes. A joiner at the end has nothing to join and goes as well.
        if (!isPart && (IsBlank(letter) || IsInvisible(letter))) continue;
        if (from == text.npos) from = begin;
        // Jumps over blanks passed since the last letter, so those inside stay: " a b " keeps the
        // bytes 1 to 3.
        to = at;
    }
    return from == text.npos ? "" : std::string(text.substr(from, to - from));
}

std::string TrimCode(std::string_view text) {
    std::string code;
    // Invisible letters go first, so that blanks next to them reach the ends for Trim. Broken
    // bytes are written anew as U+FFFD.
    for (size_t at = 0; at < text.size();)
        if (const char32_t letter = ReadUtf8(text, at); !IsInvisible(letter)) AppendUtf8(code, letter);
    return Trim(code);
}

}
