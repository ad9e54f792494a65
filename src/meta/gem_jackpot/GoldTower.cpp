/*
 * Tells when the next free spin is due, and turns the running events into figures and texts for
 * the tower and the ways to it. Nothing is kept here: the functions read the state anew at each
 * call, so a view has to call again to see a change.
 */
#include "meta/gem_jackpot/GoldTower.h"

#include "core/text/StringTableUtils.h"
#include "state/games/Jackpots.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/effects/ChaseTypeLong.h"

namespace Korvane {

using ClientModels::EventInfoType;

int GoldTower::GetEventId() { return IdOf(BlackboardQueryUtils::GetGemJackpotEventInfo(true)); }

int64_t GoldTower::GetNextFreeSpin() {
    return GemJackpotUtils::LastVideoAdsClaimTimestamp() + GemJackpotUtils::CoolTime();
}
// In the very second of GetNextFreeSpin the spin isn't ready yet, as the comparison is strict.
bool GoldTower::IsFreeSpinReady() { return GetNextFreeSpin() < TimeUtils::GetTimeStamp(); }

namespace {

int64_t GetNumerator(EventInfoType event) {
    return PassiveEventManager::GetEventInfoMultiplierNumerator(PassiveEventManager::GetActiveEventInfo(event));
}

}

int64_t GoldTower::GetNumeratorAtDoor() { return GetNumerator(EventInfoType::GEM_JACKPOT_REWARD_MULTIPLY); }

void GoldTower::ShowOffers(const Element& sign, const char* moreKey, const char* lessKey) {
    // The numerators are percentages around 100. With 150 for the prizes and 80 for the price of a
    // spin, more is 50 and less is 20; 100 gives 0, and no offer.
    const int64_t more = GetNumeratorAtDoor() - 100,
                  less = 100 - GetNumerator(EventInfoType::GEM_JACKPOT_SPIN_GEM_SALE);
    auto offers = List<std::string>::Empty();
    if (more > 0) offers.push_back(StringTableUtils::GetGlobalText(moreKey, {more}));
    if (less > 0) offers.push_back(StringTableUtils::GetGlobalText(lessKey, {less}));
    // The sign is switched before the text is looked for, so it also goes away when there is
    // nothing to tell.
    sign.SetActive(!offers.empty());
    const Element text = sign.Find("Text");  // none on a button that is just being destroyed
    if (offers.empty() || !text) return;
    text.SetText(offers[0]);
    MetaContextElementUtils::SetFlippingText(*text, offers[0], offers, true, 3);
}

void GoldTower::ShowGrandJackpot(const Element& text, int64_t eventNumerator) {
    // Without a growing jackpot the text keeps what it shows.
    if (Blackboard* const grand = GemJackpotUtils::GetGrowingJackpot())
        ChaseTypeLong::ShowJackpot(text, grand, eventNumerator, false,
                                   GemJackpotUtils::GrandJackpotMultiplyNumerator());
}

// The same for a text of the way in.
class GrandJackpotText : public View {
    OBJECT(GrandJackpotText)

protected:
    void SetUp() override { GoldTower::ShowGrandJackpot(Root()); }
};
DESCRIBE(GrandJackpotText, View)

}
