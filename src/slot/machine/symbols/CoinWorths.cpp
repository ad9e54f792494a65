#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/engine/symbols/SymbolJackpotCoin.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot {

namespace {

// Has the symbols that rest on the reels beside it show what they are worth at a new bet, also at one that was chosen
// while these were hidden.
class CoinWorths : public ChannelBehaviour {
    OBJECT(CoinWorths)

    CoinWorths()
        : ChannelBehaviour("OnCreditEvent", {{"UpdatedTotalBetCredit", [this](const EventData&) { ShowAnew(); }}}) {}

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        if (shownBet != GetBet()) ShowAnew();
    }

private:
    static int64_t GetBet() { return BlackboardUtils::FindValue<int64_t>("./betCredit"); }

    void ShowAnew() {
        shownBet = GetBet();
        Ref(Get<BaseSlotMachine>())->Visit([](BaseSymbol& symbol) {
            if (auto* const handler = symbol.Get<SymbolEventHandler>())
                if (const auto behaviour = handler->CurrentBehaviour())
                    if (auto* const worth = behaviour->Cast<TableSymbolBehaviour>()) worth->ShowWorth();
            for (SymbolLook* const effect : symbol.sceneObject->GetAllBelow<SymbolLook>()) effect->OnEnable();
            if (auto* const coin = symbol.Get<SymbolJackpotCoinBase>()) coin->Apply(symbol.Cast<Symbol>());
        });
    }

    int64_t shownBet = 0;
};
DESCRIBE(CoinWorths, ChannelBehaviour)

}

}
