/*
 * Turns an entry into the data its cell shows. Create sets the defaults of the entry's kind, lets
 * the kind's describe step override them and then finishes the text, so that order has to stay.
 * The describe steps use Replace, FillCoins and FillGame to put values into the places of the
 * text.
 */
#include "social/inbox/cells/InboxCellData.h"

#include "core/text/PlayerText.h"
#include "core/text/StringUtility.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "state/games/Games.h"
#include "state/rules/TimeUtils.h"
#include "state/text/InterpolatedTextUtils.h"
#include "state/text/TextDecoUtils.h"

namespace Korvane {

std::optional<InboxCellData> InboxCellData::Create(Blackboard& entry, int groupCount, StringTableType table) {
    InboxCellData cell;
    cell.kind = InboxCellKind::Of(entry);
    if (!cell.kind) return std::nullopt;
    cell.inboxInfo = &entry;
    cell.groupCount = groupCount;
    cell.table = table;
    cell.backgroundUrl = cell.String("backgroundImageUrl");
    cell.expireTimestamp = cell.Amount("expireTimestamp");
    cell.buttonText = cell.Words(fmt::format("INBOX_ITEM_BUTTON_{}", cell.kind->button));
    cell.buttonType = cell.kind->buttonType;
    cell.iconType = cell.kind->icon;
    cell.disappearType = cell.kind->disappearType;
    cell.Say("INBOX_ITEM_TEXT_MESSAGE");
    if (cell.kind->describe) cell.kind->describe(cell);
    cell.FinishText();
    return cell;
}

void InboxCellData::FinishText() {
    using namespace InterpolatedTextUtils;
    if (!backgroundUrl.empty()) text.clear();
    StringUtility::ReplaceAll(text, "\n<style=body></style>", "");  // one line stands in the middle
    // Texts of such kinds hold words written by players, and braces in those must not be taken for
    // places.
    if (kind->quotesPlayers || text.find('{') == text.npos) return;
    text = ParseCustomText(ParseEconomyMultiplier(ParseCommonText(std::move(text))));
    // Filled in last, so that braces in the player's name aren't parsed by the steps above.
    Fill("name", AsLetters(BlackboardQueryUtils::StateValue<std::string>{"/me/name"}()));
}

std::string InboxCellData::GetInboxExpireText() const {
    // Any time below 1 means no expiry, also the -1 of GetNextAdReset, and gives a single space.
    return expireTimestamp < 1 ? " " : Words(expireKey, expireTimestamp - TimeUtils::GetTimeStamp());
}

void InboxCellData::Replace(std::string_view place, const std::string& with) {
    // Doubled braces stand for one, so "bet" looks for "{bet}".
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
