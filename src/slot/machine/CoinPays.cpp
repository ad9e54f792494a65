#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot {

namespace {

// Pays the coins on the reels for which the answer has a credit: each wins, and its value flies to the bar.
class CoinPays : public MachineFeature {
    OBJECT(CoinPays)

    Ref<FlightPool> flights;
    Ref<SceneObject> target;
    std::string state = "Win";

    Routine AfterWins() override {
        std::vector<Routine> payments;
        bool isHurried = false;
        for (const Ref<Blackboard>& coin :
             ContentBlackboardUtils::GetSpinResponseValue<BlackboardList>("symbolData").Or({})) {
            const int64_t credit = coin->GetValue<int64_t>("credit");
            if (credit == 0) continue;
            if (payments.empty()) flow().winShow->Clear();
            BaseSymbol& symbol = flow().reels().SymbolAt({coin->GetValue<int>("column"), coin->GetValue<int>("row")});
            payments.push_back(Pay(&symbol, credit));
            isHurried = isHurried || co_await PauseUnlessPressed(this, 0.25f);
        }
        for (const Routine& payment : payments) co_await payment;
    }

private:
    Routine Pay(Ref<BaseSymbol> symbol, int64_t credit) {
        const Ref<Blackboard> spin = ContentBlackboard::Spin();
        symbol->Play(state);
        co_await flights->Fly(symbol->sceneObject, target, FormatUtility::SimpleNumberFormat(credit));
        ContentBlackboardUtils::AddEarnCredit(spin, credit);
        MachineEvents::UpdateTurnCredit(false);
    }
};
DESCRIBE(CoinPays, MachineFeature, FIELDS(flights, target, state))

}

}
