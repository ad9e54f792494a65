#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/text/TextLayout.h"

namespace Engine {

// What tags say about the letters between them.
struct TextLook {
    float size = 0;
    Color color;
    bool bold = false;
    bool italic = false;
    bool underlined = false;
    bool struck = false;
    bool unbroken = false;
    float raised = 0;
    float spacing = 0;
    float lineHeight = 0;  // in place of the font's own, if not 0
    HorizontalAlignment alignment = HorizontalAlignment::Left;
    int link = -1;  // its number
};

// A text with its tags taken out.
struct TaggedText {
    struct Letter {
        char32_t letter = 0;  // 0 for a sprite or a gap
        int byte = 0;
        int look = 0;
        Ref<Picture> picture;
        float gap = 0;
        bool gapFromLeft = false;  // counts from the start of the line
    };
    std::vector<Letter> letters;
    std::vector<TextLook> looks;
    std::vector<std::string> links;
};

TaggedText ReadTags(std::string_view text, const TextLook& base, bool richText);

}
