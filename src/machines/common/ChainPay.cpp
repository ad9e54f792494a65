#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

// A prize of its own for some symbols on reels side by side, from the first on, in all windows together.
class ChainPay : public MachineFeature {
    OBJECT(ChainPay)

    std::vector<int> symbols;
    std::string credit, windows;  // members of the answer: the prize, and for each window whether it has part in it
    std::string sign, sound;      // the first is the key of a text
    std::string spread;           // where those on the last reel throw out what they show, the sound of that

    Routine AfterWins() override {
        const int64_t prize = SpinValue<int64_t>(credit);
        if (prize == 0) co_return;
        const auto pays = SpinValue<List<bool>>(windows);
        flow().winShow->Clear();
        flow().title->SetText(MachineText(sign, {prize}));
        thrown.clear();
        for (size_t i = 0; i < flow().spunReels().size(); ++i)
            if (pays.at(i)) PlayChain(*flow().spunReels()[i]);
            else MachineEvents::SendWinEvent("OtherWin", {}, flow().spunReels()[i]->machine().slotIndex);
        GSManager::Play(sound);
        ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Spin(), prize);
        if (!flow().winShow->IsCelebratedNext()) MachineEvents::UpdateTurnCredit(false);
        const Patience patience;
        co_await patience.Pause(this, 0.25f);
        if (!thrown.empty() && !patience.IsOver()) co_await Throw(patience);
        co_await patience.Pause(this, 1.75f);
    }

private:
    Routine Throw(Patience patience) {
        GSManager::Play(spread);
        std::vector<Routine> ways;
        for (const auto& look : thrown)
            ways.push_back(
                flow().flights->Fly(look->sceneObject, flow().winSpot, look->text->GetText(), nullptr, patience));
        co_await AwaitAll(this, ways);
    }
    void PlayChain(const ReelWindow& window) {
        MachineEvents::SendWinEvent("TriggerWin", {}, window.machine().slotIndex);
        for (int column = 0, before = -1, count = 0; column < window.data().column && count > before; ++column) {
            before = count;
            for (int row = 0; row < window.data().row; ++row) {
                BaseSymbol& symbol = window.SymbolAt({column, row});
                if (std::ranges::count(symbols, symbol.symbolIndex()) == 0) continue;
                symbol.Play("Win");
                ++count;
                if (!spread.empty() && column + 1 == window.data().column && symbol.symbolIndex() == symbols.back())
                    thrown.emplace_back(symbol.Get<SymbolLook>());
            }
        }
    }

    std::vector<Ref<SymbolLook>> thrown;
};
DESCRIBE(ChainPay, MachineFeature, FIELDS(symbols, credit, windows, sign, sound, spread))

}

}
