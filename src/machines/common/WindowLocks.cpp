#include "engine/motion/animator/Animator.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot {

namespace {

// Free spins that begin on the first windows. Symbols that land there open one more each: something flies to it.
class WindowLocks : public MachineFeature {
    OBJECT(WindowLocks)

    std::vector<Ref<Animator>> locks;  // of the windows that are closed at first, in their order
    Ref<FlightPool> flights;
    std::string sound = "Chime";  // as they open

    // As free spins begin and end.
    void Close(bool isClosed) {
        opened = 0;
        for (const auto& lock : locks) lock->sceneObject->SetActive(isClosed);
    }

    Routine AfterWins() override {
        std::vector<Ref<BaseSymbol>> keys;
        for (const Ref<Blackboard>& told : SpinValue<BlackboardList>("keys")) {
            const auto number = [&](std::string_view name) { return told->GetValue<int>(name); };
            keys.emplace_back(&flow().spunReels().at(number("window"))->SymbolAt({number("column"), number("row")}));
        }
        if (keys.empty()) co_return;
        if (opened + keys.size() > locks.size())
            throw std::out_of_range("the answer opens more windows than there are");
        flow().winShow->Clear();
        GSManager::Play("Whoosh");
        std::vector<Routine> ways;
        for (size_t i = 0; i < keys.size(); ++i) {
            ways.push_back(flights->Fly(keys[i]->sceneObject, locks[opened + i]->sceneObject, ""));
            keys[i]->Play("Collect");
        }
        co_await AwaitAll(this, ways);
        GSManager::Play(sound);
        for (size_t i = 0; i < keys.size(); ++i) locks[opened++]->SetTrigger("Unlock");
        co_await PauseUnlessPressed(this, 0.8f);
    }

private:
    size_t opened = 0;
};
DESCRIBE(WindowLocks, MachineFeature, FIELDS(locks, flights, sound), OPERATIONS(Close))

}

}
