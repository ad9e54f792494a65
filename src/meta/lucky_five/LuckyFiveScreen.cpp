#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

int GetLuckyFiveEventId() {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::LUCKY_FIVE, true);
    return event ? event->id : 0;
}

MetaGameSign DescribeLuckyFive() {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::LUCKY_FIVE, true);
    return {.end = event ? event->endTimestamp : 0,
            .badge = IsLuckyFiveClaimable(),
            .lockedLevel = MetaGameUtils::IsMetaGameLevelLocked() ? MetaGameUtils::GetMetaUnlockedLevel() : 0};
}

const MetaGameDoor LUCKY_FIVE{
    MetaGameType::LUCKY_FIVE, {"mglucky5contents0", "Lucky Five Scene"}, DescribeLuckyFive, [] {
        return Ask(KorvaneClientAPI::LuckyFiveResult, {.eventId = GetLuckyFiveEventId()}, {.showsLoading = false});
    }};

std::string GetRuleName(LuckyFiveRule rule) {
    using StringTableUtils::GetGlobalText;
    return GetGlobalText(GetGlobalText("LUCKY_FIVE_RULE_FORMAT", {Value(rule).Text()}));
}

}

// The hand, what each one pays, and the wins, which are claimed all at once.
class LuckyFiveScreen : public MetaGameScreen {
    OBJECT(LuckyFiveScreen)

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        ShowHand();
        ShowUnclaimed(Read<int64_t>("unclaimedWin"));
        OnClick("Button Claim", &LuckyFiveScreen::Claim);
        ListWins();
    }

private:
    void ShowHand() {
        const auto cards = Read<BlackboardList>("recentCardList");
        const auto hits = Read<List<bool>>("hitList", {});
        for (int i = 0; i < LUCKY_FIVE_DECK_COUNT; ++i) {
            Blackboard* const card = ItemAt(cards, i);
            const Element place = Find(fmt::format("Card {}", i + 1));
            place.Find("Face").SetActive(card);
            if (!card) continue;
            static constexpr const char *NUMBERS[] = {"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"},
                                        *SUITS[] = {"♠", "♥", "♣", "♦"};
            const int number = ReadValue<int>(card, "number");
            place.Find("Face/Text").SetText(std::string(NUMBERS[number / 4]) + SUITS[number % 4]);
            place.Find("Face/Hit").SetActive(ItemAt(hits, i, false));
        }
        const auto rule = Read<LuckyFiveRule>("rule");
        if (cards.size() < LUCKY_FIVE_DECK_COUNT) SetGlobalText("Text Hand", "LUCKY_FIVE_RESULT_NOT_ENOUGH_CARD_TEXT");
        else if (rule == LuckyFiveRule::HIGH_CARD) SetGlobalText("Text Hand", "LUCKY_FIVE_RESULT_NO_WIN_TEXT");
        else
            SetGlobalText("Text Hand", "LUCKY_FIVE_RESULT_TOTAL_WIN_TEXT", GetRuleName(rule),
                          Read<int64_t>("earnCredit"));
    }

    void ShowUnclaimed(int64_t coins) const {
        SetNumber("Text Unclaimed", coins);
        Find("Button Claim").SetBool(coins > 0);
    }

    Routine ListWins() {
        const auto answer = co_await Ask(KorvaneClientAPI::LuckyFiveWinList, {.eventId = GetLuckyFiveEventId()},
                                         {.showsLoading = false});
        if (!answer) co_return;
        SetActive("Text Empty", answer->recordList.empty());
        Find("List").Get<RecyclingList>()->SetItems(
            answer->recordList.size(), [wins = answer->recordList](SceneObject& object, int index) {
                const LuckyFiveWinRecord& win = wins[index];
                const Element row = Element::Of(&object);
                row.Find("Text Hand").SetText(GetRuleName(win.rule));
                row.Find("Text Win").SetNumber(win.win);
                row.Find("Check").SetActive(win.state == LuckyFiveWinState::CLAIMED);
            });
    }

    Routine Claim() {
        Find("Button Claim").SetBool(false);
        const auto answer = co_await Ask(KorvaneClientAPI::LuckyFiveClaim, {.eventId = GetLuckyFiveEventId()},
                                         {.apply = [](const LuckyFiveClaimResponse& claimed) {
                                             LuckyFiveClaim();
                                             TakeUserSync(claimed);
                                         }});
        if (!answer) co_return;
        ShowUnclaimed(0);
        ListWins();
    }
};
DESCRIBE(LuckyFiveScreen, MetaGameScreen)

}
