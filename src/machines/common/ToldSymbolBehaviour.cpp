#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot {

namespace {

// A symbol that shows what the server has said of it: the sprite of its "index", or the prize that this stands for, and
// by what it multiplies wins. One with a sprite of its own lands in the state "Told Effect".
class ToldSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(ToldSymbolBehaviour)

    int firstPrize = 1000;       // the index of the first one,
    std::vector<double> prizes;  // in bets

protected:
    void OnEntry() override {
        const int index = CustomNumber("index");
        SetSprite(index < firstPrize ? index : 0);
        if (index >= firstPrize) look().text->SetText(CoinSymbolBehaviour::TextOf(prizes.at(index - firstPrize)));
        if (const int multiplier = CustomNumber("multiplier", 1); multiplier > 1)
            look().text->SetText(MachineText("TIMES", {multiplier}));
        TableSymbolBehaviour::OnEntry();
    }
    void OnStopEffect() override {
        const int index = CustomNumber("index");
        Enter(index > 0 && index < firstPrize ? "Told Effect" : "Stop Effect");
    }
};
DESCRIBE(ToldSymbolBehaviour, TableSymbolBehaviour, FIELDS(firstPrize, prizes))

}

}
