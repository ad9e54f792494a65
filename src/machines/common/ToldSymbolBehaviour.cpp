#include "engine/base/Random.h"
#include "machines/common/PrizeCoins.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot {

namespace {

// A symbol that shows what the server has said of it: the sprite of its "index", or the prize that this stands for, and
// by what it multiplies wins. One with a sprite of its own lands in the state "Told Effect", and alone is heard on its
// reel; the others have "Stop Sound", or "Prize Sound".
class ToldSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(ToldSymbolBehaviour)

    int firstPrize = 1000;         // the index of the first one,
    std::vector<double> prizes;    // in bets
    std::vector<int> weights;      // of those that pass by
    int prizeColumn = -1;          // where they do
    std::vector<int> multipliers;  // those that pass by show any of these
    bool showsMultiplier = true;   // else it waits for the state "Multiply"

    void ShowWorth() override {
        if (index >= firstPrize) look().text->SetText(CoinSymbolBehaviour::TextOf(prizes.at(index - firstPrize)));
    }

protected:
    void OnEntry() override {
        index = CustomNumber("index", DrawPassing());
        SetSprite(index < firstPrize ? index : 0);
        ShowWorth();
        if (showsMultiplier) ShowMultiplier();
        TableSymbolBehaviour::OnEntry();
    }
    void OnStopEffect() override {
        if (IsTold(symbol())) return Enter("Told Effect");
        Enter("Stop Effect");
        bool isAlone = true;
        symbol().reel->VisitVisible([&](const BaseSymbol& other) { isAlone &= !IsTold(other); });
        if (isAlone) Enter(CustomNumber("index") >= firstPrize ? "Prize Sound" : "Stop Sound");
    }
    bool PlayOtherState(const std::string& name) override {
        if (name == "Multiply") ShowMultiplier();
        return TableSymbolBehaviour::PlayOtherState(name);
    }

private:
    int DrawPassing() const {
        return !weights.empty() && symbol().column == prizeColumn ? firstPrize + GetRandomIndexByWeight(weights) : 0;
    }
    bool IsTold(const BaseSymbol& other) const {
        const Value* const index = other.symbolInfo->customData.Find("index");
        return other.symbolIndex() == symbol().symbolIndex() && index && index->To<int>() > 0 &&
               index->To<int>() < firstPrize;
    }
    int DrawMultiplier() const {
        const bool passes = !FindCustomData("index") && !symbol().reel->movement->IsStopped();
        return passes && !multipliers.empty() ? multipliers[Random::Range(0, static_cast<int>(multipliers.size()))] : 1;
    }
    void ShowMultiplier() const {
        if (const int multiplier = CustomNumber("multiplier", DrawMultiplier()); multiplier > 1)
            look().text->SetText(MachineText("TIMES", {multiplier}));
    }

    int index = 0;
};
DESCRIBE(ToldSymbolBehaviour, TableSymbolBehaviour,
         FIELDS(firstPrize, prizes, weights, prizeColumn, multipliers, showsMultiplier))

}

}
