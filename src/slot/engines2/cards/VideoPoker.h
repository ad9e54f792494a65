#pragma once

#include "blackboard/BlackboardTree.h"
#include "slot/engines2/cards/Cards.h"
#include "slot/engines2/cards/PokerWin.h"

namespace RedoDoror {

// Shows a game of one hand or several. The others repeat the cards that the player holds in the first, and draw their
// own. It decides nothing: cards and wins are loaded before they are shown.
//
// The blackboard of a hand names its "result", a board with the states "Idle", "PreWin" and "Win", and its
// "multiplier".
class VideoPoker : public Component {
    OBJECT(VideoPoker)

    static constexpr int CARDS_COUNT = 5;
    enum class GameStatus { Ready, Reset, Deal, Draw, Drawing };

    std::vector<Ref<HandsGroup>> handsGroups;
    std::vector<int> winColors;                   // by rank
    std::vector<Ref<Picture>> multiplierSprites;  // of 2 to 7, 11 and 12
    bool ignoreCardOpenDelay = false;
    float animationSpeed = 1;  // which divides these
    float masterCardOpenDelay = 0, slaveCardOpenDelay = 0, closeCardsDelay = 0;
    float masterHandWaitTime = 0, slaveHandWaitTime = 0;
    float handWinBoardDelay = 0, masterResultTime = 0, slaveResultTime = 0, safetyWaitTime = 0;  // and not these
    SceneEvent<> onStartedGame, onEndedGame, onSingleWin, onShowCurrentMultiplier;
    SceneEvent<> onMasterCardHold, onMasterCardOpen, onMasterCardOpenAll, onSubHandCardOpenAll;

    bool CanDraw() const { return gameStatus == GameStatus::Draw; }
    bool IsReady() const { return gameStatus == GameStatus::Ready; }

    void InitializeHandsGroup(int group);
    void ReleaseHandsGroup();

    // The indices of each hand's cards. Throws std::out_of_range for what is no card.
    void UpdateDecks(const List<List<int>>& cardLists);
    void UpdateWin(const List<PokerWin>& wins);
    void UpdateJackpot(const BlackboardList& jackpots);

    // A game is Reset, Deal and Draw. Deal and Draw throw std::out_of_range where cards weren't loaded.
    Routine Reset();
    void Deal();
    void Draw(List<int64_t> multipliers);
    // Ends a game wherever it stands.
    void Abandon();

    void SetClickable(bool clickable);
    List<bool> GetHelds() const;
    void ToggleCard(CardInstance& masterCard, bool held, int handsCount);
    void ToggleCards(const List<bool>& helds, int handsCount);
    int CloseNotHeldCards() const;

    // Each hides what it shows for a multiplier below 2.
    void ShowCurrMultiplier(int hand, int64_t multiplier);
    void ShowNextMultiplier(int hand, int64_t multiplier);
    void HideCurrMultiplier(int hand) { ShowCurrMultiplier(hand, 1); }
    void HideNextMultiplier(int hand) { ShowNextMultiplier(hand, 1); }
    Picture* GetMultiplierSprite(int64_t multiplier) const;

private:
    const std::vector<Ref<HandInstance>>& Hands() const { return handsGroups.at(lastGroup)->hands; }
    const std::vector<Ref<CardInstance>>& MasterCards() const { return Hands().at(0)->cards; }
    SceneObject& PartOf(int hand, std::string_view name) const;
    Blackboard& ResultOf(int hand) const;
    void TriggerResult(int hand, const std::string& state) const;
    Wait Scaled(float seconds) const { return Seconds(seconds / animationSpeed); }

    void OnClick(Ref<CardInstance> masterCard);
    Routine DealSequence();
    Routine DrawSequence(List<int64_t> multipliers);
    Routine OpenDrawnCards(int hand);
    Routine ResultSequence(int hand, int64_t nextMultiplier);

    GameStatus gameStatus = GameStatus::Ready;
    int lastGroup = -1;
    std::vector<std::vector<CardInfo>> decks;
};

}
