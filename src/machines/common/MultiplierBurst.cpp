/*
 * Plays "Multiply" on each visible symbol of the spun windows whose customData holds a multiplier
 * of 2 or more, then one sound and one pause for all of them, and does so only when the spin has
 * earned credit.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Once the reels stand still on a win, multipliers burst out of the symbols that have kept them back.
class MultiplierBurst : public MachineFeature {
    OBJECT(MultiplierBurst)

    std::string sound;

    Routine AfterStop() override {
        if (SpinValue<int64_t>("result/earnCredit") == 0) co_return;
        bool isAny = false;
        for (const auto& window : flow().spunReels())
            window->machine().VisitVisible([&](BaseSymbol& symbol) {
                const Value* const multiplier = symbol.symbolInfo->customData.Find("multiplier");
                // A symbol without a multiplier, or with one of 1, has nothing to show.
                if (!multiplier || multiplier->To<int>() < 2) return;
                symbol.Play("Multiply");
                isAny = true;
            });
        if (!isAny) co_return;
        GSManager::Play(sound);
        co_await PauseUnlessPressed(this, 0.7f);
    }
};
DESCRIBE(MultiplierBurst, MachineFeature, FIELDS(sound))

}

}
