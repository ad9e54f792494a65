#include <deque>

#include "core/text/StringTableUtils.h"
#include "meta/lucky_five/LuckyFiveCards.h"
#include "meta/lucky_five/LuckyFiveMoveContainerController.h"
#include "slot/engine/sound/GSManager.h"
#include "state/games/Bets.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The button of lucky five beside a machine is the hand itself. A card that a spin has earned flies in and pushes out
// the first one, and a hand that wins is shown for a while.
class LuckyFiveManager : public LuckyFiveMoveContainerController {
    OBJECT(LuckyFiveManager)

    static constexpr float FLYING_TIME = 1.3f, RESULT_TIME = 3, BALLOON_TIME = 3;

    std::vector<Ref<SceneObject>> resultCardObjectList;
    std::string openSound;

    void OnEnable() override {
        LuckyFiveMoveContainerController::OnEnable();
        if (!hand.cards.IsNone()) RefreshWithCards();
    }
    void OnDisable() override {
        untold.clear();
        LuckyFiveMoveContainerController::OnDisable();
    }

    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        ShowLock(MetaGameUtils::GetLockedLevel() > 0,
                 MetaGameUtils::GetLockedLevel());  // a low bet only dims the cards
        if (!hand.cards.IsNone()) OnUpdateBet(false);
    }

protected:
    void SetUp() override {
        LuckyFiveMoveContainerController::SetUp();
        Refresh();
    }

    void PlayMetaGameItemEarningEffect() override {
        if (!Read<bool>("earningItemInfo/isCardEarned", false)) return FinishItemEarning();
        untold.push_back({Hand::Get()});
        GSManager::Play(flightSound);
        FlyIn(LuckyFiveCustomCardData::COMMON_BUNDLE_NAME, "In Game Lucky 5 Card", FLYING_TIME);
    }
    void OnArriveEarningMetaGameItem() override {
        GSManager::Play(arrivalSound);
        const auto landed = std::ranges::find(untold, false, &Coming::hasLanded);
        if (landed != untold.end()) landed->hasLanded = true;
        if (!telling.IsRunning()) telling = TellHands();
    }
    // Without the way that a card takes.
    void OnCompleteItemEarning() override {
        const bool hasCard = Read<bool>("earningItemInfo/isCardEarned", false);
        LuckyFiveMoveContainerController::OnCompleteItemEarning();
        if (untold.empty() && !IsLuckyFiveCardEarned()) LoadAndUpdateCardInfo();  // else that is still to fly
        else if (!untold.empty() && hasCard) untold.push_back({Hand::Get(), true});
    }

    void RemoveFirstContainer(SceneObject& leaving) override {
        for (const auto& object : objectList) {
            auto& card = *object->Get<LuckyFiveCardInstance>();
            if (object == &leaving || !card.cardInfo) {
                card.EnterState("Close");
            } else if (hand.IsFull()) {
                card.EnterState("Deactive");
            } else {
                card.hit = true;
                card.EnterState("Set");
            }
        }
    }
    void MoveComplete(SceneObject& arrived) override {
        LayCard(arrived, LUCKY_FIVE_DECK_COUNT - 1);
        arrived.Get<LuckyFiveCardInstance>()->EnterState("Open");
        GSManager::Play(openSound);
    }
    void OpenComplete() override {
        UpdateCardInfo();
        if (hand.hasWon) result = ShowResult();
    }

private:
    // As the player sees it.
    struct Hand {
        static Hand Get() {
            return {GetLuckyFiveDeck(),       GetLuckyFiveHitList(),   GetLuckyFiveRule(),
                    GetLuckyFiveAverageBet(), GetLuckyFiveEarnCoins(), ExistLuckyFiveRule()};
        }
        bool IsFull() const { return cards[0] >= 0; }

        List<int> cards;  // none before it is set up
        List<bool> hits;
        ClientModels::LuckyFiveRule rule{};
        int64_t averageBet = 0, win = 0;
        bool hasWon = false;
    };
    struct Coming {
        Hand hand;
        bool hasLanded = false;  // the card that makes it
    };

    static bool IsBetEnough() { return GetTotalBet() >= GetMinEligibleBet(MetaGameType::LUCKY_FIVE); }

    // The cards are enabled after it.
    Routine RefreshWithCards() {
        co_await NextFrame();
        Refresh();
    }
    // Without a card that is still on its way.
    void Refresh() {
        if (hand.cards.IsNone() || !IsEarningUntold()) hand = Hand::Get();
        OnUpdateBet(true);
    }

    void LoadAndUpdateCardInfo() {
        hand = Hand::Get();
        if (!isProcess && sceneObject->IsActiveInScene()) UpdateCardInfo();
    }

    // Beside other features its group may hide it at any time. It refreshes itself when its cards are seen again.
    void OnUpdateBet(bool force) {
        if (!objectList.front()->IsActiveInScene()) return;
        const bool isEligible = ShowEligible();
        if (std::exchange(isEligibleBet, isEligible) != isEligible || force) UpdateCardInfo();
    }
    // A balloon tells once that the bet brings cards, also if its group hides and shows the button again and again.
    bool ShowEligible() {
        if (!IsBetEnough()) return false;
        if (isItemEarning || GetMinEligibleBet(MetaGameType::LUCKY_FIVE) < 1 || MetaGameUtils::IsMetaGameLevelLocked())
            return true;
        if (!std::exchange(isTold, true))
            ShowBalloon(StringTableUtils::GetGlobalText("LUCKY_FIVE_ELIGIBLE_BET_ACTIVE"), 0, BALLOON_TIME);
        return true;
    }

    // All cards count until there are five, and none when the bet is too low.
    bool IsHit(int place) const { return isEligibleBet && (!hand.IsFull() || hand.hits[place]); }
    void LayCard(SceneObject& object, int place) const {
        object.Get<LuckyFiveCardInstance>()->Lay(hand.cards[place], IsHit(place));
    }
    void UpdateCardInfo() const {
        for (int i = 0; i < LUCKY_FIVE_DECK_COUNT; ++i) LayCard(*objectList.at(i), i);
    }

    // One after the other, however quickly the cards come.
    Routine TellHands() {
        for (; !untold.empty() && untold.front().hasLanded; untold.pop_front()) {
            hand = untold.front().hand;
            const auto& first = objectList.front()->Get<LuckyFiveCardInstance>()->cardInfo;
            if (first && first->index == hand.cards[0]) OpenComplete();  // it lies there already
            else co_await MoveCoroutine();
            if (result.IsRunning()) co_await result;  // the next feature may take the button's place
        }
        if (untold.empty()) FinishItemEarning();
    }

    Routine ShowResult() {
        for (int i = 0; i < LUCKY_FIVE_DECK_COUNT; ++i) LayCard(*resultCardObjectList.at(i), i);
        SetGlobalText("Lucky 5 Win/Text Bet", "LUCKY_FIVE_RESULT_AVG_BET_TEXT", hand.averageBet);
        SetGlobalText("Lucky 5 Win/Text Win", "LUCKY_FIVE_RESULT_TOTAL_WIN_TEXT", GetLuckyFiveRuleName(hand.rule),
                      hand.win);
        GSManager::Play(fullSound);
        Find("Lucky 5 Win").SetBool(true);
        co_await Seconds(RESULT_TIME);
        Find("Lucky 5 Win").SetBool(false);
    }

    Hand hand;                  // that lies there
    std::deque<Coming> untold;  // the first may be on its way to the table
    SoleRoutine telling, result;
    bool isEligibleBet = false, isTold = false;
};
DESCRIBE(LuckyFiveManager, LuckyFiveMoveContainerController, FIELDS(resultCardObjectList, openSound))
}
