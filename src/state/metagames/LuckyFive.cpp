/*
 * Reads the hand and its outcome afresh from the meta game's enter info on each call, and keeps
 * nothing of its own. Both lists are padded to five entries, so callers can index them by slot.
 * Only the claimable and earned flags are written back here.
 */
#include "state/metagames/LuckyFive.h"

#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/metagames/MetaGameInfo.h"
#include "wire/enums/Game.h"

namespace Korvane::BlackboardQueryUtils {

using BlackboardUtils::SetOrCreateValue;
using ClientModels::LuckyFiveRule;

namespace {

template <class T>
T Read(const char* key) {
    return ReadValue<T>(GetMetaGameEnterInfo(), key);
}

// Cards are dealt from the right.
template <class T>
List<T> Fill(List<T> list, T missing) {
    if (list.IsNone()) list = List<T>::Empty();
    // Padding goes in front: cards 7 and 12 become -1, -1, -1, 7, 12. A list that is already long
    // enough stays as it is.
    if (list.size() < LUCKY_FIVE_DECK_COUNT) list->insert(list.begin(), LUCKY_FIVE_DECK_COUNT - list.size(), missing);
    return list;
}

}

List<int> GetLuckyFiveDeck() { return Fill(Read<List<int>>("cardList"), -1); }
List<bool> GetLuckyFiveHitList() { return Fill(Read<List<bool>>("hitList"), false); }
// Slot 0 is the last to be filled, so it alone tells whether padding is left.
bool LuckyFiveReadyDeck() { return GetLuckyFiveDeck()[0] != -1; }

LuckyFiveRule GetLuckyFiveRule() {
    Blackboard* const info = GetMetaGameEnterInfo();
    // Missing info and an unknown rule both become a high card, which ExistLuckyFiveRule counts as
    // no rule.
    const auto rule = info ? ReadValue<LuckyFiveRule>(info, "rule") : LuckyFiveRule::HIGH_CARD;
    return rule == LuckyFiveRule::UNKNOWN ? LuckyFiveRule::HIGH_CARD : rule;
}

bool ExistLuckyFiveRule() { return LuckyFiveReadyDeck() && GetLuckyFiveRule() != LuckyFiveRule::HIGH_CARD; }

std::string GetLuckyFiveRuleName(LuckyFiveRule rule) {
    using StringTableUtils::GetGlobalText;
    // The inner call builds the key of the rule's text, and the outer one looks up that text.
    return GetGlobalText(GetGlobalText("LUCKY_FIVE_RULE_FORMAT", {Value(rule).Text()}));
}

int64_t GetLuckyFiveAverageBet() { return Read<int64_t>("averageBet"); }
int64_t GetLuckyFiveEarnCoins() { return Read<int64_t>("earnCredit"); }
bool IsLuckyFiveClaimable() { return Read<bool>("isClaimable"); }
void LuckyFiveClaim() { SetOrCreateValue(GetMetaGameEnterInfo(), "isClaimable", false); }

bool IsLuckyFiveCardEarned() { return Read<bool>("isCardEarned"); }
void ClearEarnedLuckyFiveCard() {
    // Checked first so that the flag isn't created where it was never set.
    if (IsLuckyFiveCardEarned()) SetOrCreateValue(GetMetaGameEnterInfo(), "isCardEarned", false);
}

}
