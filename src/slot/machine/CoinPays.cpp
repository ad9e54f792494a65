#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"

namespace ZaruDovido::Slot {

namespace {

// Pays the coins on the reels for which the answer has a credit: each wins, and its value flies to the bar. An index
// below 0 is a jackpot, and so is each coin of one symbol.
class CoinPays : public MachineFeature {
    OBJECT(CoinPays)

    std::string state = "Win";
    Ref<JackpotBonus> jackpots;  // celebrates those
    int jackpotSymbol = -1;

    Routine AfterWins() override {
        std::vector<Routine> payments;
        bool isHurried = false, hasJackpots = false;
        for (const Ref<Blackboard>& coin :
             ContentBlackboardUtils::GetSpinResponseValue<BlackboardList>("symbolData").Or({})) {
            const int64_t credit = coin->GetValue<int64_t>("credit");
            if (credit == 0) continue;
            if (payments.empty()) flow().winShow->Clear();
            BaseSymbol& symbol = flow().reels().SymbolAt({coin->GetValue<int>("column"), coin->GetValue<int>("row")});
            symbol.Play(state);
            const int index = coin->GetValue<int>("index");
            const bool isJackpot = jackpots && (index < 0 || symbol.symbolIndex() == jackpotSymbol);
            if (isJackpot) {
                hasJackpots = true;
                co_await AwaitAll(this, payments);  // so that nothing lands during its celebration
                co_await jackpots->Present(index < 0 ? -1 - index : index, credit);
            }
            payments.push_back(Pay(symbol.sceneObject, credit, isJackpot));
            isHurried = isHurried || co_await PauseUnlessPressed(this, 0.25f);
        }
        co_await AwaitAll(this, payments);
        if (hasJackpots) flow().winShow->NoteCounted(BlackboardUtils::FindValue<int64_t>("./turn/earnCredit"));
    }

private:
    Routine Pay(Ref<SceneObject> coin, int64_t credit, bool isCounted) {
        co_await flow().Collect(coin, credit);
        if (isCounted) MachineEvents::UpdateTurnCredit(true);  // by the jackpot's banner
    }
};
DESCRIBE(CoinPays, MachineFeature, FIELDS(state, jackpots, jackpotSymbol))

}

}
