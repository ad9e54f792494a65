/*
 * Splits a marked-up text into letters and the looks they are drawn with. The reader walks the
 * bytes once: what TagAt recognises as a tag goes to Take, which changes the current look or adds
 * a gap, break or picture, and the rest is added as letters. The last entry of out.looks is the
 * current look, and a letter keeps its index, so looks are appended and never changed or removed.
 * A second list remembers which tags are open and the look before each, which is how a closing tag
 * finds its way back.
 */
#include "engine/draw/text/TextTags.h"

#include <charconv>

#include "engine/draw/text/Emoji.h"
#include "engine/text/ColorNames.h"
#include "engine/text/Utf8.h"

namespace Engine {

namespace {

struct Tag {
    std::string_view name, value;
    bool closes = false;
};

// Counted in bytes from the '<', with both brackets. It bounds the search, so a text full of lone
// '<' doesn't scan to its end for each of them.
constexpr size_t LONGEST_TAG = 256;

// "<color=red>", "</b>", "<sprite name="Coin">". The value of "sprite name=Coin" is Coin.
std::optional<Tag> TagAt(std::string_view text) {
    // The text has to begin with '<'. "<>" has its '>' at 1 and is refused, while "<b>" has it at
    // 2 and is the shortest tag.
    const size_t end = text.substr(0, LONGEST_TAG).find('>');
    if (end == text.npos || end < 2) return std::nullopt;
    Tag tag;
    std::string_view inside = text.substr(1, end - 1);
    if (inside.starts_with('/')) {
        tag.closes = true;
        inside.remove_prefix(1);
    }
    tag.name = inside.substr(0, inside.find_first_of("= "));
    if (const size_t equals = inside.find('='); equals != inside.npos) tag.value = inside.substr(equals + 1);
    // For "\"Coin\"" the second quote is at 5, so 4 letters are taken from 1 on. Without a second
    // quote the rest of the value is taken.
    if (tag.value.starts_with('"')) tag.value = tag.value.substr(1, tag.value.find('"', 1) - 1);
    return tag;
}

// "24", "+4", "80%" and "1.5em".
float Length(std::string_view text, float now) {
    // from_chars reads a minus but no plus, so only the plus is cut off. With now at 24, "+4"
    // gives 28, "-4" gives 20, "80%" gives 19.2 and "1.5em" gives 36. A sign makes plain numbers
    // relative, not those with a unit. What is no number counts as 0.
    const bool added = text.starts_with('+') || text.starts_with('-');
    if (text.starts_with('+')) text.remove_prefix(1);
    float number = 0;
    const char* const end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    const std::string_view unit(end, text.data() + text.size() - end);
    if (unit == "%") return now * number / 100;
    if (unit == "em") return now * number;
    return added ? now + number : number;
}

class TagReader {
public:
    // The first look is the base, so looks.back() exists from here on. Both references must
    // outlive the reader.
    TagReader(TaggedText& out, const TextLook& base) : out(out), base(base) { out.looks.push_back(base); }

    void Read(std::string_view text, bool richText) {
        size_t at = 0;
        while (at < text.size()) {
            // Where the letter or tag starts in the text with its tags, so that places in the
            // layout can be traced back to the source.
            const int byte = static_cast<int>(at);
            if (richText && text[at] == '<') {
                const auto tag = TagAt(text.substr(at));
                if (tag && Take(*tag, byte)) {
                    // The same '>' that TagAt has found, as both take the first one after the '<'.
                    at = text.find('>', at) + 1;
                    continue;
                }
            }
            char32_t letter = ReadUtf8(text, at);
            // Several code points that make up one emoji become a single letter if there is a
            // joined one for them. Otherwise the first stands alone and the others follow in the
            // next rounds.
            if (const size_t end = FindJoinedEnd(text, byte); end > at)
                if (const char32_t joined = Emoji::Join(text.substr(byte, end - byte))) {
                    letter = joined;
                    at = end;
                }
            // Dropped so that "\r\n" breaks the line once.
            if (letter != '\r') Add({.letter = letter, .byte = byte});
        }
    }

private:
    struct Open {
        std::string name;
        TextLook before;
    };

    void Add(TaggedText::Letter letter) {
        letter.look = static_cast<int>(out.looks.size()) - 1;
        out.letters.push_back(letter);
    }

    // False for what is no tag, which then shows as it stands.
    bool Take(const Tag& tag, int byte) {
        // After <noparse> nothing but </noparse> is taken as a tag, and that also ends this state.
        if (verbatim) return tag.closes && tag.name == "noparse" ? verbatim = false, true : false;
        if (tag.closes) return Close(tag.name);
        // A copy of the current look, in which the tag changes its part. Returning false before
        // the end leaves both lists as they were.
        TextLook look = out.looks.back();
        const float em = look.size;
        if (tag.name == "b") look.bold = true;
        else if (tag.name == "i") look.italic = true;
        else if (tag.name == "u") look.underlined = true;
        else if (tag.name == "s") look.struck = true;
        else if (tag.name == "nobr") look.unbroken = true;
        else if (tag.name == "size") look.size = Length(tag.value, look.size);
        else if (tag.name == "voffset") look.raised = Length(tag.value, 0);
        else if (tag.name == "cspace") look.spacing = Length(tag.value, 0);
        else if (tag.name == "line-height") look.lineHeight = Length(tag.value, em);
        else if (tag.name == "color" || (tag.name.starts_with('#') && ColorNamed(tag.name))) {
            const auto color = ColorNamed(tag.name == "color" ? tag.value : tag.name);
            if (!color) return false;
            // Multiplied, so a text that is faded as a whole stays faded where a tag colours it:
            // alpha 0.5 in the tag and 0.5 in the base give 0.25.
            look.color = {color->r, color->g, color->b, color->a * base.color.a};
        } else if (tag.name == "alpha") {
            // Turns "#80" into "#00000080" so that the colour parser reads the alpha. The min
            // keeps substr within an empty value.
            const auto color =
                ColorNamed("#000000" + std::string(tag.value.substr(std::min<size_t>(tag.value.size(), 1))));
            if (!color) return false;
            look.color.a = color->a;
        } else if (tag.name == "align") {
            if (tag.value == "left") look.alignment = HorizontalAlignment::Left;
            else if (tag.value == "center") look.alignment = HorizontalAlignment::Center;
            else if (tag.value == "right") look.alignment = HorizontalAlignment::Right;
            else if (tag.value == "justified") look.alignment = HorizontalAlignment::Justified;
            else return false;
        } else if (tag.name == "link") {
            // The number is the index of the id in out.links. Two links with the same id get two
            // numbers.
            look.link = static_cast<int>(out.links.size());
            out.links.emplace_back(tag.value);
        } else if (tag.name == "style") {
            return OpenStyle(tag.value);
        } else {
            return Insert(tag, byte, em);
        }
        // A bare "<#ff0000>" is remembered as "color", so </color> ends it. This has to come
        // before the new look is pushed, while back() is still the one to return to.
        open.push_back({tag.name.starts_with('#') ? "color" : std::string(tag.name), out.looks.back()});
        out.looks.push_back(look);
        return true;
    }

    // Tags that stand for something by themselves.
    bool Insert(const Tag& tag, int byte, float em) {
        if (tag.name == "br") Add({.letter = '\n', .byte = byte});
        else if (tag.name == "space") Add({.byte = byte, .gap = Length(tag.value, em)});
        else if (tag.name == "pos") Add({.byte = byte, .gap = Length(tag.value, em), .gapFromLeft = true});
        else if (tag.name == "noparse") verbatim = true;
        else if (tag.name == "sprite") {
            // A sprite that isn't found is swallowed without a trace, as the tag itself is known.
            const Ref<Picture>* found = TextSheet::current ? TextSheet::current->sprites.Find(tag.value) : nullptr;
            if (found && *found) Add({.byte = byte, .picture = *found});
        } else return false;
        return true;
    }

    // Its tags apply together and end with it.
    bool OpenStyle(std::string_view name) {
        const TextLook before = out.looks.back();
        const size_t depth = open.size();
        // Each tag in the list goes through Take as if it stood in the text. Styles within styles
        // are skipped, so one that names itself can't recurse without end.
        if (const std::string* tags = TextSheet::current ? TextSheet::current->styles.Find(name) : nullptr)
            for (size_t at = tags->find('<'); at != tags->npos; at = tags->find('<', at + 1))
                if (const auto tag = TagAt(std::string_view(*tags).substr(at)); tag && tag->name != "style")
                    Take(*tag, 0);
        // Folds the entries of the single tags into one. For "<color=#FFD700><b>" two are dropped
        // and one "style" takes their place, whose look is the one before both. An unknown style
        // gets an entry too, so its closing tag has a partner.
        open.resize(depth);
        open.push_back({"style", before});
        return true;
    }

    bool Close(std::string_view name) {
        // Searches from the innermost outwards and also ends what was opened after the match. In
        // "<b>one<i>two</b>three</i>" the </b> ends the italics too, "three" is plain, and the
        // </i> finds nothing open and vanishes.
        const auto found =
            std::find_if(open.rbegin(), open.rend(), [&](const Open& each) { return each.name == name; });
        if (found == open.rend()) return IsKnown(name);
        out.looks.push_back(found->before);
        open.erase(std::next(found).base(), open.end());
        return true;
    }

    // Decides on closing tags without a partner: known names vanish, others show as text. "br",
    // "space" and "sprite" are not among them, so "</br>" shows.
    static bool IsKnown(std::string_view name) {
        static constexpr std::string_view NAMES[] = {"b",       "i",      "u",           "s",      "nobr",  "size",
                                                     "voffset", "cspace", "line-height", "color",  "alpha", "align",
                                                     "link",    "style",  "pos",         "noparse"};
        return std::find(std::begin(NAMES), std::end(NAMES), name) != std::end(NAMES);
    }

    TaggedText& out;
    // Needed after the start as well, for the alpha that colour tags are multiplied with.
    const TextLook& base;
    std::vector<Open> open;
    bool verbatim = false;
};

}

TaggedText ReadTags(std::string_view text, const TextLook& base, bool richText) {
    TaggedText out;
    TagReader(out, base).Read(text, richText);
    return out;
}

DESCRIBE(TextSheet, Asset, FIELDS(sprites, styles))

}
