/*
 * Fits the bet controller, its buttons and a switch for the number of hands to a credit that is
 * the bet per hand times the hands. Changing the hands sends an event on which the controller
 * broadcasts the same bet per hand again, so 100 on 5 hands goes from 500 to 1,000 on 10 while the
 * index stays. Free deals move the switch to the last group for as long as they run. The group,
 * the count and the bet per hand are shared through the blackboard.
 */
#include "core/events/MessageDispatcher.h"
#include "lobby/ingame/bet/BetButton.h"
#include "lobby/ingame/bet/InGameBetController.h"

// At video poker the ladder has the bets of one hand, and a deal stakes one for each of its hands.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<List<int>> HAND_LIST{"./game/handList"};
constexpr StateValue<int> HANDS_GROUP_INDEX{"./handsGroupIndex"}, HAND_COUNT{"./handCount"};
constexpr StateValue<int64_t> BET_PER_HAND{"./betPerHand"};

// With no hands the result is 0, which also avoids a division by zero.
int64_t PerHand(int64_t credit) { return HAND_COUNT() == 0 ? 0 : credit / HAND_COUNT(); }

void ShowHands(const Element& button, int64_t total) {
    button.Find("Text Total Bet").SetGlobalText("TEXT_VIDEO_POKER_BET_INFO", PerHand(total), int64_t{HAND_COUNT()});
}

class VideoPokerInGameBetController : public InGameBetController {
    OBJECT(VideoPokerInGameBetController)

    void UpdateHandCount() {
        BroadcastUpdateBetCreditEvent(BET_PER_HAND());
        // The highest credit contains the count of hands, so it has to be worked out anew, though
        // the highest index may stay.
        UpdateMaxBetIndex();
    }

protected:
    void SetUp() override {
        HANDS_GROUP_INDEX.Set(HANDS_GROUP_INDEX());
        // Set before the base class subscribes, because GetStakeCount multiplies every bet by it.
        HAND_COUNT.Set(ItemAt(HAND_LIST(), HANDS_GROUP_INDEX()));
        // Remembers the bet per hand of each credit, so that it can be sent again when the hands
        // change.
        OnCreditEvent("UpdateBetCredit", [](const EventData& e) { BET_PER_HAND.Set(PerHand(e.value.To<int64_t>())); });
        OnGameEvent("UpdateHandsCount", &VideoPokerInGameBetController::UpdateHandCount);
        InGameBetController::SetUp();
    }
    int GetStakeCount() const override { return HAND_COUNT(); }
    // No bets above the level here, so IsExtendedBet stays false and the lock can show at the
    // level's limit.
    int GetAllowance() const override { return 0; }
};
DESCRIBE(VideoPokerInGameBetController, InGameBetController, OPERATIONS(UpdateHandCount))

// Steps through the counts of hands. Free deals are played with the last one, and give back the one before them.
class VideoPokerHandController : public BarView {
    OBJECT(VideoPokerHandController)

    void NextHand() {
        // After the last group it begins again with the first.
        if (!IsGameSpin()) UpdateHandsGroup(HANDS_GROUP_INDEX() < GetLastGroup() ? HANDS_GROUP_INDEX() + 1 : 0);
    }

    void OnCreate() override {
        BarView::OnCreate();
        OnCreditEvent("UpdateBetCredit", [this] {
            if (!IsGameSpin()) {
                // Emptied before the update, since that leads to another "UpdateBetCredit" and
                // back into this handler, which must then find nothing to restore.
                if (groupBefore) UpdateHandsGroup(*std::exchange(groupBefore, {}));
            } else if (CurrentSpinType() != SpinType::BuyABonus && HANDS_GROUP_INDEX() != GetLastGroup()) {
                // Stored once: the update sets the last group before it sends its events, so the
                // nested call fails the check above and can't overwrite this. A bought bonus keeps
                // the hands that were chosen.
                groupBefore = HANDS_GROUP_INDEX();
                UpdateHandsGroup(GetLastGroup());
            }
        });
    }

protected:
    void SetUp() override {
        OnClick("", &VideoPokerHandController::NextHand);
        Watch(IsGameSpin, [this] { Root().SetBool(!IsGameSpin()); });
    }

private:
    static int GetLastGroup() { return static_cast<int>(HAND_LIST().size()) - 1; }
    static void UpdateHandsGroup(int index) {
        // Both values must stand before the events go out, as their handlers read them.
        HANDS_GROUP_INDEX.Set(index);
        HAND_COUNT.Set(ItemAt(HAND_LIST(), index));
        MessageDispatcher::Dispatch(CONTENT.name, {"UpdateHandsGroup", 0, index});
        MessageDispatcher::Dispatch(CONTENT.name, {"UpdateHandsCount", 0, HAND_COUNT()});
    }

    std::optional<int> groupBefore;
};
DESCRIBE(VideoPokerHandController, BarView, OPERATIONS(NextHand))

class VideoPokerBetButton : public BetButton {
    OBJECT(VideoPokerBetButton)

protected:
    void UpdatedTotalBetCredit(int64_t total) override {
        BetButton::UpdatedTotalBetCredit(total);
        ShowHands(Root(), total);
    }
};
DESCRIBE(VideoPokerBetButton, BetButton)

class VideoPokerGameSpinButton : public GameSpinButton {
    OBJECT(VideoPokerGameSpinButton)

protected:
    std::string_view GetPluralKey() const override { return "INGAME_GAME_DEAL_PLURAL_TEXT"; }
    void UpdatedTotalBetCredit(int64_t total) override {
        GameSpinButton::UpdatedTotalBetCredit(total);
        // As in the base class, the old text stays once the spins are over.
        if (!IsGameSpin()) return;
        ShowHands(Root(), total);
        // The single spin of a bought bonus was set with the purchase and must not be replaced
        // from the lists.
        if (CurrentSpinType() == SpinType::BuyABonus) return;
        const auto counts = CurrentSpinType() == SpinType::BonusSpin ? BonusSpinsByBet() : GameSpinsByBet();
        // The lists are keyed by the bet of one hand, so a total of 500 on 5 hands looks up 100.
        // Without an entry the count stays as it is.
        if (const int* const count = counts.Find(PerHand(total))) GameSpinsLeft.Set(*count);
    }
};
DESCRIBE(VideoPokerGameSpinButton, GameSpinButton)

}

}
