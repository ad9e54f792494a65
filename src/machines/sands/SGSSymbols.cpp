#include "engine/base/Random.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::SGS {  // sands

namespace {

// A coin that is worth some spins, with a picture for each number. One that passes by has any.
class SGSSpinCoin : public TableSymbolBehaviour {
    OBJECT(SGSSpinCoin)

    std::vector<int> counts;  // by sprite

protected:
    void OnEntry() override {
        const int spins = CustomNumber("credit", counts.at(Random::Range(0, static_cast<int>(counts.size()))));
        SetSprite(static_cast<int>(std::ranges::find(counts, spins) - counts.begin()) %
                  static_cast<int>(counts.size()));
        look().text->SetText(MachineText("MORE_SPINS", {spins}));
        TableSymbolBehaviour::OnEntry();
    }
};
DESCRIBE(SGSSpinCoin, TableSymbolBehaviour, FIELDS(counts))

// A coin whose number is larger and brighter where it is worth much.
class SGSPrizeCoin : public CoinSymbolBehaviour {
    OBJECT(SGSPrizeCoin)

    void ShowWorth() override {
        CoinSymbolBehaviour::ShowWorth();
        constexpr double MUCH = 10;  // bets
        const double worth = coinIndex >= 0
                                 ? coinValues.at(coinIndex)
                                 : static_cast<double>(CustomNumber("credit")) / static_cast<double>(GetBet());
        if (worth < MUCH) return;
        look().text->SetText(fmt::format("<size=125%>{}</size>", look().text->GetText()));
        look().text->color = Color{1, 0.62f, 0.3f, 1};
    }
};
DESCRIBE(SGSPrizeCoin, CoinSymbolBehaviour)

}

}
