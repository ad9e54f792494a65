/*
 * Says how each symbol of the gorilla machine looks and sounds as it enters, lands, wins or is
 * told to by a feature. Prize symbols show their coin through SetObjectText and then an effect,
 * and share one static mark that limits their landing sounds. Middle symbols hold a coin that
 * appears only when they change. Features call the operations by name, so renaming one here breaks
 * the call there.
 */
#include "machines/common/LandingSymbolBehaviour.h"
#include "machines/gorilla/WHVCoin.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::WHV {  // gorilla

namespace {

class WHVPrizeSymbolBehaviour : public WHVCoinBehaviour {
    OBJECT(WHVPrizeSymbolBehaviour)

    void Add() { ShowCoin(ADDED); }
    void Expand() { ShowCoin(EXPANDED); }
    // A plain skip keeps the coin. This one drops it, so the next SetObjectText draws a new one
    // unless the symbol's data has an "index".
    void ForceSkip() {
        OnSkip();
        coinDatas.reset();
    }
    // WHVReplacement builds these names from "Apply" and the coin's type, so the numbers in them
    // must match what they give.
    void Apply3() { Give(3); }
    void Apply5() { Give(5); }
    void Apply10() { Give(10); }
    void ForceGiveCoin() { SetObjectText(); }
    void SkipForGoldStopMoment() {
        if (FindCustomData("gold")) ShowCoin(GOLD);
        else Do({.hidesEffects = true, .picture = true});
    }

protected:
    Coin DrawCoin() const override { return WHVCoinController::ApplyRandomCoin(symbol().column); }

    void OnEntry() override {
        WHVCoinBehaviour::OnEntry();
        ShowPicture(true);
        SetObjectText();
        // A prize that enters clears the shared mark, so that the same reel can sound again at its
        // next landing.
        lastSoundColumn = -1;
    }
    void OnSkip() override { Do({.hidesEffects = true, .picture = true, .border = false}); }
    // Gold starts its effect while the reel is still about to stop. If OnStopEffect comes again at
    // the landing, the column mark keeps the sound from repeating.
    void OnPrepareStop() override {
        if (FindCustomData("gold")) OnStopEffect();
    }
    void OnStopEffect() override {
        DisableAllCachedObjects();
        // A prize without data has no coin from the server, so it lands as a plain picture and
        // without a sound.
        if (symbol().symbolInfo->customData.IsNone()) return ShowPicture(true);
        const bool isGold = FindCustomData("gold");
        ShowCoin(isGold ? GOLD : LANDED);
        if (isGold) PlayLandSoundForGoldGorilla();
        else PlayLandSoundForNormalGorilla();
    }
    void OnWin() override {
        ShowCoin(WON);
        ShowBorder(true);
    }

private:
    enum Effect { LANDED, WON, ADDED, GOLD, EXPANDED };

    // An "index" in the symbol's data would win over the type given here, as SetObjectText looks
    // there first.
    void Give(int type) {
        coinDatas = WHVCoinController::OfType(type);
        SetObjectText();
    }
    void ShowCoin(Effect effect) {
        SetObjectText();
        Do({.hidesEffects = true, .picture = false, .effect = effect});
    }

    static bool IsScatterInColumn(int column) {
        // The free spins and the base game have separate slot data, so the deck has to be chosen
        // by the kind of spin.
        const SlotData& slot = *ContentCustomData::GetSlotData(IsFreeSpin());
        for (int row = 0; row < slot.row; ++row)
            if (SymbolMask::HasScatter1(*slot.deck->GetSymbol(column, row))) return true;
        return false;
    }
    static bool IsGoldInColumn(int column) { return GetExpandedColumns().IndexOf(column) >= 0; }

    void PlayLandSoundForNormalGorilla() const {
        // On a reel that expands, the sound is left to the gold gorilla.
        if (!IsGoldInColumn(symbol().column)) PlayLandSound("Gorilla Symbol Land");
    }
    void PlayLandSoundForGoldGorilla() const { PlayLandSound("Gold Symbol Land"); }
    // Once for a reel, and not beside the scatter's own.
    void PlayLandSound(const std::string& handlerId) const {
        const int column = symbol().column;
        // The exchange stores this column and gives back the one before. Of two prizes on reel 3
        // the first gets -1 and sounds, the second gets 3 and is silent. With a scatter on the
        // reel the mark is not touched.
        if (!IsScatterInColumn(column) && std::exchange(lastSoundColumn, column) != column) GSManager::Play(handlerId);
    }

    // Static, so that it holds for all prize symbols together and not for each one.
    inline static int lastSoundColumn = -1;
};
DESCRIBE(WHVPrizeSymbolBehaviour, WHVCoinBehaviour,
         OPERATIONS(Add, Expand, ForceSkip, Apply3, Apply5, Apply10, ForceGiveCoin, SkipForGoldStopMoment))

const std::vector<SymbolState> PLAIN_STATES = {
    {.name = "Entry", .picture = true},
    {.name = "Skip", .play = "Idle", .border = false},
    {.name = "Win", .play = "Win", .border = true},
    {.name = "ForceSkip", .hidesEffects = true, .picture = true, .play = "Idle", .border = false}};

class WHVRoyalSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(WHVRoyalSymbolBehaviour)

    WHVRoyalSymbolBehaviour() { states = PLAIN_STATES; }
};
DESCRIBE(WHVRoyalSymbolBehaviour, TableSymbolBehaviour)

// It hides a coin, which it shows before it turns into a prize.
class WHVMiddleSymbolBehaviour : public WHVCoinBehaviour {
    OBJECT(WHVMiddleSymbolBehaviour)

    WHVMiddleSymbolBehaviour() { states = PLAIN_STATES; }

    void Change() {
        SetObjectText();
        Do({.picture = false, .effect = 0, .border = false});
    }
    // Leaves the coin text alone, unlike Change.
    void ChangeBelow() { Do({.effect = 1, .border = false}); }

protected:
    Coin DrawCoin() const override { return WHVCoinController::Apply3RandomCoin(); }
};
DESCRIBE(WHVMiddleSymbolBehaviour, WHVCoinBehaviour, OPERATIONS(Change, ChangeBelow))

class WHVScatterSymbolBehaviour : public LandingSymbolBehaviour {
    OBJECT(WHVScatterSymbolBehaviour)

    void Expectation() { ShowAfterLanding({.picture = false, .effect = 1}); }

protected:
    void OnWin() override { Show({.picture = false, .effect = 2}); }
};
DESCRIBE(WHVScatterSymbolBehaviour, LandingSymbolBehaviour, OPERATIONS(Expectation))

class WHVWildSymbolBehaviour : public LandingSymbolBehaviour {
    OBJECT(WHVWildSymbolBehaviour)

    // From 1 to 3.
    int GetMultiplierIndex() const {
        // A told 0 becomes 1, and a told 5 becomes 3.
        if (const Value* const told = FindCustomData("index")) return std::clamp(told->To<int>(), 1, 3);
        // The drawn index runs from 0 to 2, so 1 is added. Outside of the free spins it stays at
        // 1, which OnEntry shows without a text.
        return IsFreeSpin() ? GetRandomIndexByWeight(std::array{20, 15, 10}) + 1 : 1;
    }

protected:
    void OnEntry() override {
        ShowPicture(true);
        if (const int multiplier = GetMultiplierIndex(); multiplier > 1)
            look().text->SetText(MachineText("WILD_TIMES", {multiplier}));
    }
    void OnWin() override { Show({.picture = false, .effect = 1, .border = true}); }
};
DESCRIBE(WHVWildSymbolBehaviour, LandingSymbolBehaviour)

}

}
