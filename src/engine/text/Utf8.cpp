/*
 * Reads and writes UTF-8 letter by letter, a letter being one code point, and builds counting,
 * cutting, joining and changes of case on that. ReadUtf8 moves on by at least one byte whatever it
 * finds, so the loops over a text end for any input. What is written anew from such a text has
 * U+FFFD where bytes were broken.
 */
#include "engine/text/Utf8.h"

#include <clocale>
#include <cwctype>
#include <utility>

namespace Engine {

void AppendUtf8(std::string& text, char32_t letter) {
    if (letter < 0x80) {
        text += static_cast<char>(letter);
        return;
    }
    const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    static constexpr int LEADS[] = {0, 0xc0, 0xe0, 0xf0};
    // U+00E9 needs one more byte: 0xc0 | 3 is 0xc3, and its low six bits give 0xa9.
    text += static_cast<char>(LEADS[more] | letter >> (6 * more));
    for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (letter >> (6 * i) & 0x3f));
}

char32_t ReadUtf8(std::string_view text, size_t& at) {
    static constexpr char32_t BROKEN = 0xfffd, SMALLEST[] = {0, 0x80, 0x800, 0x10000};
    // There must be a byte at this place; callers check that first.
    const auto lead = static_cast<unsigned char>(text[at++]);
    if (lead < 0x80) return lead;
    const int more = lead >= 0xf8 ? 0 : lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : lead >= 0xc0 ? 1 : 0;
    // From here on at stands behind the first byte and moves further only on success, so after a
    // broken start the next byte is read afresh.
    if (more == 0 || at + more > text.size()) return BROKEN;
    // Keeps the 5, 4 or 3 low bits that belong to the letter when 1, 2 or 3 bytes follow.
    char32_t letter = lead & (0x3f >> more);
    for (int i = 0; i < more; ++i) {
        const auto next = static_cast<unsigned char>(text[at + i]);
        if ((next & 0xc0) != 0x80) return BROKEN;
        letter = letter << 6 | (next & 0x3f);
    }
    // Refuses letters written longer than needed, such as 0xc0 0xaf for "/", as well as surrogates
    // and what lies beyond Unicode.
    if (letter < SMALLEST[more] || letter > 0x10ffff || (letter >= 0xd800 && letter < 0xe000)) return BROKEN;
    at += more;
    return letter;
}

namespace {

constexpr char32_t JOINER = 0x200d, KEYCAP = 0x20e3;

bool IsBetween(char32_t letter, char32_t first, char32_t last) { return letter >= first && letter <= last; }

}

bool IsModifier(char32_t letter) {
    constexpr char32_t FORMS = 0xfe00, SKINS = 0x1f3fb, REGIONS = 0xe0020;
    return letter == JOINER || letter == KEYCAP || IsBetween(letter, FORMS, FORMS + 15) ||
           IsBetween(letter, SKINS, SKINS + 4) || IsBetween(letter, REGIONS, REGIONS + 95);
}

size_t FindJoinedEnd(std::string_view text, size_t at) {
    const auto isFlagHalf = [](char32_t letter) { return IsBetween(letter, 0x1f1e6, 0x1f1ff); };
    char32_t before = ReadUtf8(text, at);
    bool mayEndFlag = isFlagHalf(before);
    while (at < text.size()) {
        size_t next = at;
        const char32_t letter = ReadUtf8(text, next);
        // A flag is two halves, and the exchange lets only the second letter end one. Four halves
        // in a row are thus two flags, not one.
        const bool endsFlag = std::exchange(mayEndFlag, false) && isFlagHalf(letter);
        // A joiner also draws in the letter behind it, whatever that is.
        if (!endsFlag && !IsModifier(letter) && before != JOINER) break;
        before = letter;
        at = next;
    }
    return at;
}

size_t CountLetters(std::string_view text) {
    size_t count = 0;
    // Counts code points, so a flag counts as two.
    for (size_t at = 0; at < text.size(); ++count) ReadUtf8(text, at);
    return count;
}

std::string_view FirstLetters(std::string_view text, size_t count) {
    size_t at = 0;
    for (; count > 0 && at < text.size(); --count) ReadUtf8(text, at);
    return text.substr(0, at);
}

namespace {

char32_t Converted(char32_t letter, wint_t (*convert)(wint_t, locale_t)) {
    // Of its own: the program's locale stays as it is.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // Without that locale a letter stays as it is.
    return unicode ? static_cast<char32_t>(convert(letter, unicode)) : letter;
}

std::string Converted(std::string_view text, wint_t (*convert)(wint_t, locale_t)) {
    std::string converted;
    for (size_t at = 0; at < text.size();) AppendUtf8(converted, Converted(ReadUtf8(text, at), convert));
    return converted;
}

}

char32_t ToLower(char32_t letter) {
    // ASCII needs no locale, so it works even where none could be made.
    if (letter < 0x80) return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter;
    return Converted(letter, towlower_l);
}
std::string ToUpper(std::string_view text) { return Converted(text, towupper_l); }
std::string ToLower(std::string_view text) { return Converted(text, towlower_l); }

std::string ToBaseLetters(std::string_view text) {
    constexpr char32_t FIRST = 0xc0;  // a dot stands for a sign that has no base
    constexpr std::string_view BASES =
        "aaaaaaaceeeeiiiidnooooo.ouuuuy.saaaaaaaceeeeiiiidnooooo.ouuuuy.y"
        "aaaaaaccccccccddddeeeeeeeeeegggggggghhhhiiiiiiiiiiiijjkkklllllll"
        "lllnnnnnnnnnoooooooorrrrrrssssssssttttttuuuuuuuuuuuuwwyyyzzzzzzs";
    std::string plain;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = ReadUtf8(text, at);
        // Below U+00C0 the subtraction wraps to a huge number, so one comparison checks both ends.
        // U+00E9 is at 41, an "e".
        const char base = letter - FIRST < BASES.size() ? BASES[letter - FIRST] : '.';
        AppendUtf8(plain, base == '.' ? ToLower(letter) : base);
    }
    return plain;
}

}
