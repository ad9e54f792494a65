/*
 * Shows the lucky five screen and defines the door that leads to it. SetUp fills in the hand, the
 * pay table and the unclaimed coins from values it reads, then asks for the list of wins, which
 * arrives later. A claim that is answered clears the shown amount and asks for that list again.
 * The requests of the door, the list and the claim share one refusal, for an event that is over.
 */
#include "core/text/StringTableUtils.h"
#include "meta/lucky_five/LuckyFiveCards.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/effects/CoinShower.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

int GetLuckyFiveEventId() { return IdOf(GetMetaGameEventInfo(EventInfoType::LUCKY_FIVE, true)); }

const GlobalErrorHandler::Refusal IS_OVER{Error::INVALID_META_GAME_ERROR, "LUCKY_FIVE_IS_OVER"};

MetaGameSign DescribeLuckyFive() {
    return {.end = EndOf(GetMetaGameEventInfo(EventInfoType::LUCKY_FIVE, true)),
            .badge = IsLuckyFiveClaimable(),
            .lockedLevel = MetaGameUtils::GetLockedLevel()};
}

const MetaGameDoor LUCKY_FIVE{
    MetaGameType::LUCKY_FIVE, {"mglucky5contents0", "Lucky Five Scene"}, DescribeLuckyFive, [] {
        return Ask(KorvaneClientAPI::LuckyFiveResult, {.eventId = GetLuckyFiveEventId()},
                   {.refusals = {IS_OVER}, .showsLoading = false});
    }};

}

// The latest first.
class DynamicScrollLuckyFiveWonCreator : public RecyclingList {
    OBJECT(DynamicScrollLuckyFiveWonCreator)

    void InitList(MessageList<LuckyFiveWinRecord> wonList) {
        // The list is captured by value, as rows may be filled after InitList has returned. Each
        // call sets every part of the row, also a check that is off, so nothing of another win
        // stays behind in an object that is used again.
        SetItems(wonList.size(), [wonList](SceneObject& object, int index) {
            const LuckyFiveWinRecord& win = wonList[index];
            const Element row = Element::Of(&object);
            row.Find("Text Hand").SetText(GetLuckyFiveRuleName(win.rule));
            row.Find("Text Bet").SetGlobalText("LUCKY_FIVE_WIN_BET_TEXT", win.bet, win.pay);
            row.Find("Text Win").SetNumber(win.win);
            row.Find("Check").SetActive(win.state == LuckyFiveWinState::CLAIMED);
        });
    }
};
DESCRIBE(DynamicScrollLuckyFiveWonCreator, RecyclingList)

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
    void OnEventOver() override { End(StringTableUtils::GetGlobalText("LUCKY_FIVE_IS_OVER")); }

    void ShowHand() {
        const auto cards = Read<BlackboardList>("recentCardList");
        const auto hits = Read<List<bool>>("hitList", {});
        // The cards fill the row from its end. With 5 places and 3 cards, missing is 2: places 1
        // and 2 ask for items -2 and -1, which no list has, and place 3 gets item 0.
        const int missing = LUCKY_FIVE_DECK_COUNT - static_cast<int>(cards.size());
        for (int i = 0; i < LUCKY_FIVE_DECK_COUNT; ++i) {
            const Element place = Find(fmt::format("Card {}", i + 1));
            Blackboard* const card = ItemAt(cards, i - missing);
            // Lay wants an index in the deck, so "number" is used as one here, not as the 1 to 13
            // on a card, and the default of -1 lays an empty place. Until the hand is complete
            // every card counts as a hit, and hitList decides only after that.
            place.GetObject()->GetBelow<LuckyFiveCardInstance>()->Lay(ReadValue<int>(card, "number", -1),
                                                                      missing > 0 || ItemAt(hits, i, false));
            place.Find("Text Bet").SetActive(card);
            place.Find("Text Bet").SetGlobalText("LUCKY_FIVE_WON_LIST_COIN_TEXT", ReadValue<int64_t>(card, "bet"));
        }
        const auto rule = Read<LuckyFiveRule>("rule");
        // The rows in ShowPays stop before HIGH_CARD, so passing it lights none of them. An
        // unfinished hand passes it whatever "rule" holds.
        ShowPays(missing > 0 ? LuckyFiveRule::HIGH_CARD : rule);
        if (missing > 0)
            SetGlobalText("Text Hand", "LUCKY_FIVE_BETS_FOR_CARDS", GetMinEligibleBet(MetaGameType::LUCKY_FIVE));
        else if (rule == LuckyFiveRule::HIGH_CARD) SetGlobalText("Text Hand", "LUCKY_FIVE_RESULT_NO_WIN_TEXT");
        else
            SetGlobalText("Text Hand", "LUCKY_FIVE_RESULT_TOTAL_WIN_TEXT", GetLuckyFiveRuleName(rule),
                          Read<int64_t>("earnCredit"));
    }

    // In average bets, the highest first.
    void ShowPays(LuckyFiveRule held) const {
        const auto pays = Read<List<double>>("paytable", {});
        // This rests on the order of the enum: the values from 0 up to HIGH_CARD are the rows, so
        // value 0 stands in "Pay 1" and takes the first entry of the pay table. A new rule before
        // HIGH_CARD needs a row and an entry at the same position.
        for (int row = 0; row < static_cast<int>(LuckyFiveRule::HIGH_CARD); ++row) {
            const Element pay = Find(fmt::format("Pay {}", row + 1));
            const auto rule = static_cast<LuckyFiveRule>(row);
            pay.Find("Text Rule").SetText(GetLuckyFiveRuleName(rule));
            pay.Find("Text Pay").SetGlobalText("LUCKY_FIVE_RESULT_PAY_TEXT", ItemAt(pays, row, 0.0));
            pay.Find("Light").SetActive(rule == held);
        }
        SetGlobalText("Text Average Bet", "LUCKY_FIVE_RESULT_AVG_BET_TEXT", Read<int64_t>("averageBet"));
        SetGlobalText("Text Total", "LUCKY_FIVE_TOTAL_WIN", Read<int64_t>("totalWin"));
    }

    void ShowUnclaimed(int64_t coins) const {
        SetNumber("Text Unclaimed", coins);
        Find("Button Claim").SetBool(coins > 0);
    }

    Routine ListWins() {
        const auto answer = co_await Ask(KorvaneClientAPI::LuckyFiveWinList, {.eventId = eventId},
                                         {.refusals = {IS_OVER}, .showsLoading = false});
        // Without an answer the list and "Text Empty" stay as they were.
        if (!answer) co_return;
        SetActive("Text Empty", answer->recordList.empty());
        Find("List").Get<DynamicScrollLuckyFiveWonCreator>()->InitList(answer->recordList);
    }

    Routine Claim() {
        // Turned off before the request, since Claim gives way at co_await and another click could
        // start a second claim meanwhile. Without an answer it is turned on again, and after a
        // claim ShowUnclaimed(0) keeps it off.
        Find("Button Claim").SetBool(false);
        const auto answer = co_await Ask(KorvaneClientAPI::LuckyFiveClaim, {.eventId = eventId},
                                         {.refusals = {IS_OVER}, .apply = [](const LuckyFiveClaimResponse& claimed) {
                                              LuckyFiveClaim();
                                              TakeUserSync(claimed);
                                          }});
        if (!answer) {
            Find("Button Claim").SetBool(true);
            co_return;
        }
        CoinShower::Start(*Find("Text Unclaimed").GetObject());
        ShowUnclaimed(0);
        // Asked again so that the rows can show the claimed wins with their check. It isn't
        // awaited, so Claim doesn't wait for the answer.
        ListWins();
    }

    const int eventId = GetLuckyFiveEventId();  // which may end while the screen is open
};
DESCRIBE(LuckyFiveScreen, MetaGameScreen)

}
