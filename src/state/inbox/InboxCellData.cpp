/*
 * Builds the texts of an inbox cell from the entry's variables. The constructor reads the
 * background picture and the end time and sets a first text, which the Say, Fill and Replace
 * methods then change in place. FillTheRest belongs at the end, because it reports every place
 * that is still open except "{name}".
 */
#include "state/inbox/InboxCellData.h"

#include "core/text/PlayerText.h"
#include "core/text/StringUtility.h"
#include "state/games/Games.h"
#include "state/rules/TimeUtils.h"
#include "state/text/InterpolatedTextUtils.h"
#include "state/text/TextDecoUtils.h"

namespace Korvane {

InboxCellData::InboxCellData(Blackboard& entry, int groupCount, StringTableType table)
    : inboxInfo(&entry), groupCount(groupCount), table(table) {
    backgroundUrl = String("backgroundImageUrl");
    expireTimestamp = Amount("expireTimestamp");
    Say("INBOX_ITEM_TEXT_MESSAGE");
}

void InboxCellData::FillTheRest() {
    using namespace InterpolatedTextUtils;
    // Without a brace there is nothing to fill, so the name isn't read and no parser runs.
    if (text.find('{') == text.npos) return;
    const std::string name = AsLetters(BlackboardQueryUtils::StateValue<std::string>{"/me/name"}());
    text = ParseCustomText(ParseEconomyMultiplier(ParseCommonText(std::move(text))));
    for (size_t place = 0; (place = text.find('{', place)) != text.npos; place++)
        if (!text.substr(place).starts_with("{name}"))
            Fault("unfilled text", "nobody fills {} in the inbox",
                  text.substr(place, text.find('}', place) + 1 - place));
    // The name goes in after the check, so a brace within it is neither parsed nor reported as an
    // unfilled place.
    Fill("name", name);
}

// The words get the time left, not the date. An entry without an end gives a single space.
std::string InboxCellData::GetInboxExpireText() const {
    return expireTimestamp < 1 ? " " : Words(expireKey, expireTimestamp - TimeUtils::GetTimeStamp());
}

void InboxCellData::Replace(std::string_view place, const std::string& with) {
    // The doubled braces are fmt's way to write one: the place "name" becomes "{name}".
    StringUtility::ReplaceAll(text, fmt::format("{{{}}}", place), with);
}

void InboxCellData::FillCoins(std::string_view place, int64_t coins) {
    Replace(place, TextDecoUtils::ConvertCoinStyleText(coins));
}

void InboxCellData::FillGame(int id) {
    gameId = id;
    if (text.find("{game_name}") != text.npos) Replace("game_name", BlackboardQueryUtils::GetMetaGameTitle(id));
}

}
