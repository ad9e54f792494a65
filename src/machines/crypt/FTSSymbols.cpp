/*
 * The wilds of the crypt machine and the prizes that they show in the respins. The feature plays
 * operations by name on the wild symbol, which reads the current side and its custom data and
 * passes them to the sticky wild, the effect object that holds a prize for each side. A prize is
 * revealed, perhaps raised, converted if it is a character, then won and dimmed. The win border is
 * separate and only picks its colour.
 */
#include "machines/crypt/FTSCrypts.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::FTS {  // crypt

namespace {

struct FTSWildPrizeInfo {
    // The order is part of the data: the number in the prize's blackboard is used as the type
    // directly.
    enum Type { COINS, JACKPOT, CHARACTER };

    int type = COINS;
    int64_t coinAmount = 0;
    int jackpotIndex = 0;

    std::string Text() const {
        if (type == JACKPOT) return MachineText(fmt::format("JACKPOT_{}", jackpotIndex));
        // Without coins the amount reads as a question mark, which is how a character looks until
        // it is boosted.
        const std::string amount = coinAmount > 0 ? MachineText("CASH_VALUE", {coinAmount}) : "?";
        return type == CHARACTER ? MachineText("CHARACTER", {amount}) : amount;
    }
};

// A wild that stays on the board, with a prize for each side.
class FTSStickyWildBehaviour : public Component {
    OBJECT(FTSStickyWildBehaviour)

    Ref<Animator> mainAnimator;
    std::vector<Ref<SceneText>> sideCounters;  // each with an animator

    // What the other side has paid is gone by then.
    void ShowPrize(FTSWildPrizeInfo prize, int side) {
        // Clears the counters of both sides, then Show fills the one for this side.
        for (const auto& counter : sideCounters) counter->SetText("");
        prizeInfos.at(side) = prize;
        mainAnimator->SetTrigger("Reveal");
        Show(side);
    }
    void UpdatePrize(int64_t addAmount, int side) {
        // Adds to what is there: a character at 0 that gets 500 shows 500 in place of the question
        // mark, and later turns into coins.
        prizeInfos.at(side).coinAmount += addAmount;
        mainAnimator->SetTrigger("Reveal");
        Show(side);
    }
    // One that has got no coins is a jackpot.
    void ConvertCharacter(int side) {
        FTSWildPrizeInfo& prize = prizeInfos.at(side);
        // Coins and jackpots stay as they are, so this can be called for every prize of a side.
        if (prize.type != FTSWildPrizeInfo::CHARACTER) return;
        prize.type = prize.coinAmount > 0 ? FTSWildPrizeInfo::COINS : FTSWildPrizeInfo::JACKPOT;
        Show(side);
    }
    void WinPrize(int side) const { Bump(side); }
    // Only fades the counter; its text stays readable.
    void Lock(int side) const { sideCounters.at(side)->color.a = 0.45f; }

private:
    void Show(int side) const {
        sideCounters.at(side)->SetText(prizeInfos[side].Text());
        Bump(side);
        GSManager::Play("Pop");
    }
    void Bump(int side) const { Ref(sideCounters.at(side)->Get<Animator>())->SetTrigger("Update"); }

    std::array<FTSWildPrizeInfo, SIDE_COUNT> prizeInfos;
};
DESCRIBE(FTSStickyWildBehaviour, Component, FIELDS(mainAnimator, sideCounters))

class FTSWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(FTSWildSymbolBehaviour)

    void ShowSticky() { Do({.hidesEffects = true, .picture = false, .effect = STICKY}); }
    void ShowSidePrize() { stickyWild().ShowPrize(GetWildPrize(), GetCurrentSideIndex()); }
    // The boost is told in bets and must be turned into credit before it is added to the coins.
    void UpdateCoins() { stickyWild().UpdatePrize(CreditOf(Told("boostPrize").To<double>()), GetCurrentSideIndex()); }
    void ConvertCharacter() { stickyWild().ConvertCharacter(GetCurrentSideIndex()); }
    void WinPrize() { stickyWild().WinPrize(GetCurrentSideIndex()); }
    void LockSticky() { stickyWild().Lock(GetCurrentSideIndex()); }

protected:
    void OnPrepareStop() override {
        static constexpr std::array stopSoundList{"Wild Land 1", "Wild Land 2", "Wild Land 3"};
        // Acts only on the respin board and only for the symbol in physical row 1, so a reel
        // sounds once and not for each symbol on it.
        if (*Noted<int>("gameType") != RESPIN_GAME_TYPE || symbol().physicalRow() != 1) return;
        // One sound for each of the three columns; a column beyond them throws.
        GSManager::Play(stopSoundList.at(symbol().column));
        OnStopEffect();
    }

private:
    // The number of the effect that ShowSticky shows and under which stickyWild finds the object
    // again, so the two must agree.
    static constexpr int STICKY = 2;

    static int GetCurrentSideIndex() { return *Noted<int>("currentSide"); }
    static int64_t CreditOf(double bets) {
        // Prizes come as multiples of the bet: 2.5 with a bet of 1000 gives 2500. A fraction of a
        // credit is cut off, not rounded.
        return static_cast<int64_t>(bets * static_cast<double>(BlackboardUtils::FindValue<int64_t>("./betCredit")));
    }
    Value Told(const std::string& key) const { return symbol().symbolInfo->customData[key]; }
    FTSStickyWildBehaviour& stickyWild() const { return *Ref(GetCachedObject(STICKY)->Get<FTSStickyWildBehaviour>()); }

    FTSWildPrizeInfo GetWildPrize() const {
        // The feature puts this entry there just before it plays ShowSidePrize, the one operation
        // that reads it.
        const Blackboard& prize = *Told("prizeBB").To<Ref<Blackboard>>();
        return {prize.GetValue<int>("type"), CreditOf(prize.GetValue<double>("coins")),
                prize.GetValue<int>("jackpotIndex")};
    }
};
DESCRIBE(FTSWildSymbolBehaviour, TableSymbolBehaviour,
         OPERATIONS(ShowSticky, ShowSidePrize, UpdateCoins, ConvertCharacter, WinPrize, LockSticky))

// Glows like the crypts' ghosts in free games.
class FTSWinBorder : public Component {
    OBJECT(FTSWinBorder)

    Ref<SpriteRenderer> shine;
    Color freeGameColor;

    // Chosen each time the border is enabled; a border that stays on keeps its colour when the
    // mode changes.
    void OnEnable() override { shine->color = *Noted<bool>("isFreeSpin") ? freeGameColor : Color(); }
};
DESCRIBE(FTSWinBorder, Component, FIELDS(shine, freeGameColor))

}

}
