#include "engine/base/Random.h"
#include "machines/pusher/CDZTable.h"
#include "slot/machine/Answers.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

namespace {

// Shows how many coins it drops, and in the bonus the prize that it has become.
class CDZCoinSymbol : public TableSymbolBehaviour {
    OBJECT(CDZCoinSymbol)

    std::vector<int> coinValues;  // any of them shows while it passes by

protected:
    void OnEntry() override {
        coins = 1 + CustomNumber("index", coinValues.at(Random::Range(0, static_cast<int>(coinValues.size()))) - 1);
        ShowCoins();
        TableSymbolBehaviour::OnEntry();
    }
    bool PlayOtherState(const std::string& name) override {
        if (name == "Change" || name == "EndChange") {  // one prize after the other, and the one that it becomes
            passing = name == "Change" ? (passing + 1) % PRIZES : BonusValue<int>("randomItemIndex");
            SetSprite(1 + passing);
            look().text->SetText("");
            PlayAnimation("Land");
            return true;
        }
        if (name != "Revert") return TableSymbolBehaviour::PlayOtherState(name);
        ShowCoins();
        return true;
    }

private:
    void ShowCoins() const {
        SetSprite(0);
        look().text->SetText(fmt::format("+{}", coins));
    }

    int coins = 0, passing = 0;
};
DESCRIBE(CDZCoinSymbol, TableSymbolBehaviour, FIELDS(coinValues))

}

}
