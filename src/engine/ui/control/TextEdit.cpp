/*
 * Decides which typed letters suit a kind of field, and edits a UTF-8 text with a caret and a
 * marked range. The edits work on the string that the owner passed in. Where caret and anchor are
 * equal nothing is marked, and erasing or typing first removes what lies between them. Insert
 * takes any letter as it is, so AcceptLetter has to be asked before.
 */
#include "engine/ui/control/TextEdit.h"

#include "engine/text/Utf8.h"

namespace Engine {

namespace {

constexpr bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }
// Letters beyond ASCII count as such.
constexpr bool IsLetter(char32_t letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || letter >= 0xC0;
}

char32_t AcceptName(std::string_view text, size_t place, char32_t letter) {
    const auto separates = [](char32_t each) { return each == ' ' || each == '\'' || each == '-'; };
    // After "anna-" a typed m becomes M. A separator is refused at the start and right after
    // another one.
    const bool begins = place == 0 || separates(text[place - 1]);
    if (separates(letter)) return begins ? 0 : letter;
    if (!IsLetter(letter)) return 0;
    return begins && letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter;
}

}

char32_t AcceptLetter(ContentType type, std::string_view text, size_t place, char32_t letter) {
    const auto when = [&](bool accepted) { return accepted ? letter : 0; };
    // The cast keeps a single byte, so without the first test U+012E would pass for a dot.
    const auto isNew = [&] { return letter >= 0x80 || text.find(static_cast<char>(letter)) == text.npos; };
    switch (type) {
    case ContentType::Standard:
    case ContentType::Autocorrected:
    case ContentType::Password:
    case ContentType::Custom: break;
    case ContentType::Pin: return when(IsDigit(letter));
    case ContentType::DecimalNumber:
        if (letter == '.') return when(isNew());
        [[fallthrough]];
    case ContentType::IntegerNumber: return when(IsDigit(letter) || (letter == '-' && place == 0 && isNew()));
    case ContentType::Alphanumeric: return when(IsDigit(letter) || (IsLetter(letter) && letter < 0x80));
    case ContentType::Name: return AcceptName(text, place, letter);
    case ContentType::EmailAddress:
        if (letter == '@') return when(isNew());
        return when(letter < 0x80 && (IsDigit(letter) || IsLetter(letter) ||
                                      std::string_view("!#$%&'*+-/=?^_`{|}~.").find(static_cast<char>(letter)) <
                                          std::string_view::npos));
    }
    return letter;
}

void TextEdit::SetText(std::string value) {
    text = std::move(value);
    // In the bytes 61 C3 A9, a caret at 2 is amid the second letter and goes back to 1.
    caret = anchor = std::min(caret, text.size());
    // Not amid a letter.
    while (caret > 0 && caret < text.size() && (text[caret] & 0xC0) == 0x80) anchor = --caret;
}

size_t TextEdit::Next(size_t place, int direction) const {
    if (direction > 0) return place < text.size() ? FindJoinedEnd(text, place) : place;
    size_t before = 0;
    // FindJoinedEnd leads forwards, so the way back goes through the text from its start and keeps
    // the last stop before place.
    for (size_t at = 0; at < place; at = FindJoinedEnd(text, at)) before = at;
    return before;
}

void TextEdit::MoveTo(size_t place, bool marks) {
    caret = std::min(place, text.size());
    if (!marks) anchor = caret;
}

void TextEdit::Move(int direction, bool marks) {
    // Without marking, what is marked gives way to its end.
    if (!marks && caret != anchor) return MoveTo(direction < 0 ? GetFrom() : GetTo(), false);
    MoveTo(Next(caret, direction), marks);
}

void TextEdit::MoveWord(int direction, bool marks) {
    // Looks at the letter about to be crossed: the one at the place, or going backwards the one
    // before it. From the end of "ab cd" the caret goes to 3, and from there to 0.
    const auto isSpace = [&](size_t place) { return text[direction > 0 ? place : Next(place, -1)] == ' '; };
    const size_t end = direction > 0 ? text.size() : 0;
    size_t place = caret;
    while (place != end && isSpace(place)) place = Next(place, direction);
    while (place != end && !isSpace(place)) place = Next(place, direction);
    MoveTo(place, marks);
}

void TextEdit::MarkWord() {
    const auto isSpace = [&](size_t place) { return text[place] == ' '; };
    while (caret > 0 && !isSpace(Next(caret, -1))) caret = Next(caret, -1);
    // The anchor stays at the word's begin while the caret goes on to its end. Between two spaces
    // nothing is marked.
    anchor = caret;
    while (caret < text.size() && !isSpace(caret)) caret = Next(caret, 1);
}

void TextEdit::Insert(char32_t letter) {
    EraseMarked();
    std::string bytes;
    AppendUtf8(bytes, letter);
    text.insert(caret, bytes);
    caret = anchor = caret + bytes.size();
}

void TextEdit::Erase(int direction) {
    // The anchor stays, so this marks one letter for EraseMarked, or none where the text ends in
    // that direction.
    if (caret == anchor) caret = Next(caret, direction);
    EraseMarked();
}

void TextEdit::EraseMarked() {
    const size_t from = GetFrom();
    text.erase(from, GetTo() - from);
    caret = anchor = from;
}

}
