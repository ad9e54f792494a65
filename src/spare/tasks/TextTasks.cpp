/*
 * Shortens texts, changes their colour tags and finds the words for a win. Tags count as letters
 * like the rest, so they have to be taken out before a text is cut, as the chat message does.
 */
#include "engine/text/Pattern.h"
#include "engine/text/Utf8.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

namespace {

const Pattern& OpeningColorTag() {
    // The group is lazy and stops at the first ">", so two tags in one text are matched one by
    // one.
    static const Pattern pattern("(?:<color=)(.*?)(?:>)");
    return pattern;
}

Text WithoutColors(const Text& text) {
    static const Pattern closing("</color>");
    return closing.Replace(OpeningColorTag().Replace(text, ""), "");
}

// A text that is too long keeps one letter less than it might, and gets the dots.
Text Shorten(const Text& text, int length, int dots) {
    // std::cmp_greater_equal keeps a negative length negative against the unsigned count. For
    // "Hello world" with its 11 letters, a length of 8 and 3 dots give "Hello w...": the dots come
    // on top of the length.
    if (std::cmp_greater_equal(length, CountLetters(text))) return text;
    return Text(FirstLetters(text, std::max(length - 1, 0))) + Text(std::max(dots, 0), '.');
}

}

ACTION(GetTruncatedString, "Get Truncated String {0} to {1}", Out<Text> valueA, int length, int dotCount = 3) {
    valueA = Shorten(valueA.Get(), length, dotCount);
};

ACTION(FilterColorTag, "filter color tag to {0}", Text toColor, Out<Text> target) {
    // The closing tags stay, since they still fit the replaced opening ones.
    target = toColor.empty() ? WithoutColors(target.Get())
                             : OpeningColorTag().Replace(target.Get(), fmt::format("<color={0}>", toColor));
};

namespace TaskActions {

ACTION(GetChatMessage, "Get Chat Mini Message", Board chatBB, int length, Out<Text> saveAs) {
    const auto message = BlackboardUtils::FindVariable<Text>(&*chatBB, "message");
    if (!message) return;
    const Text text = Shorten(WithoutColors(*message), length, 2);
    saveAs =
        chatBB->GetValue<Text>("type") == "otherClubChat" ? GetGlobalText("CONTENT_CHAT_MINI_CLUB_TEXT", {text}) : text;
};

// A chat line needs no reading: it shows as the letters that it is.
ACTION(ParseChatMessage, "Parse Chat message", [[maybe_unused]] Board bb){};

}

namespace TaskAction {

ACTION(GetWinTextFromIndex, "{0} = Get Text from index({1})", Out<Text> saveAs, Out<int> winType, bool toUpper) {
    static constexpr const char* BIG_WIN_TYPES[] = {"WIN_TEXT_BIG", "WIN_TEXT_SUPER_BIG", "WIN_TEXT_MEGA",
                                                    "WIN_TEXT_SUPER_MEGA", "WIN_TEXT_EPIC"};
    // The clamped index also goes back into the graph's variable: 7 becomes 4 and gives the epic
    // text, -1 becomes 0.
    const Text text = GetGlobalText(BIG_WIN_TYPES[winType = std::clamp(winType.Get(), 0, 4)]);
    saveAs = toUpper ? ToUpper(text) : text;
};

}

}
