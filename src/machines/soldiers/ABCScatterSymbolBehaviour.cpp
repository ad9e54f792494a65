#include "slot/engine/records/SlotData.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/machine/Answers.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::ABC {  // soldiers

namespace {

// What is worth a multiplier in respins, and only calls for them before. There the third and those after it land hard.
class ABCScatterSymbolBehaviour : public CoinSymbolBehaviour {
    OBJECT(ABCScatterSymbolBehaviour)

    void ShowWorth() override {
        if (*Noted<bool>("isRespin")) CoinSymbolBehaviour::ShowWorth();
        else look().text->SetText(MachineText("BONUS"));
    }

protected:
    void OnStopEffect() override {
        if (!*Noted<bool>("isRespin") && CountBefore() >= 2) Enter("Special Stop");
        else CoinSymbolBehaviour::OnStopEffect();
    }

private:
    static constexpr int LAST_SCATTER = 10;

    // Column by column, from the top.
    int CountBefore() const {
        const SlotData& slot = *symbol().slotMachine->GetSlotData();
        int count = 0;
        for (int column = 0; column <= symbol().column; ++column)
            for (int row = 0; row < (column < symbol().column ? slot.row : symbol().row); ++row)
                count += slot.deck->GetDeckSymbol(column, row)->symbol <= LAST_SCATTER;
        return count;
    }
};
DESCRIBE(ABCScatterSymbolBehaviour, CoinSymbolBehaviour)

}

}
