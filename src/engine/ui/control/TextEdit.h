#pragma once

#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

namespace Engine {

// What may be typed into a field, and how it shows.
enum class ContentType {
    Standard,
    Autocorrected,
    IntegerNumber,
    DecimalNumber,
    Alphanumeric,
    Name,
    EmailAddress,
    Password,
    Pin,
    Custom,
};
ENUM_NAMES(ContentType, Standard, Autocorrected, IntegerNumber, DecimalNumber, Alphanumeric, Name, EmailAddress,
           Password, Pin, Custom)

constexpr bool IsHidden(ContentType type) { return type == ContentType::Password || type == ContentType::Pin; }
// The letter to put at a place of the text for the one that was typed; 0 for none.
char32_t AcceptLetter(ContentType type, std::string_view text, size_t place, char32_t letter);

// A text under the player's hands. Places are bytes at which a letter begins; what lies between the anchor and the
// caret is marked.
class TextEdit {
public:
    explicit TextEdit(std::string& text) : text(text) {}

    // Keeps the caret where it was, as far as there is text.
    void SetText(std::string text);

    size_t GetCaret() const { return caret; }
    size_t GetFrom() const { return std::min(caret, anchor); }
    size_t GetTo() const { return std::max(caret, anchor); }
    std::string_view GetMarked() const { return std::string_view(text).substr(GetFrom(), GetTo() - GetFrom()); }

    void MoveTo(size_t place, bool marks);
    void Move(int direction, bool marks);
    void MoveWord(int direction, bool marks);
    void MarkWord();  // the one around the caret

    void Insert(char32_t letter);
    // What is marked, or else one letter in that direction.
    void Erase(int direction);
    void EraseMarked();

private:
    size_t Next(size_t place, int direction) const;

    std::string& text;
    size_t caret = 0;
    size_t anchor = 0;
};

}
