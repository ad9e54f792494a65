#include "engine/motion/animator/Animator.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot {

namespace {

// Free spins that begin on the first windows. A symbol that lands there opens others: something flies from it to each.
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
        const auto told = [](std::string_view member) { return SpinValue<int>(fmt::format("key/{}", member)); };
        const size_t open = std::max(0, told("open"));
        if (open <= opened) co_return;
        if (open > locks.size()) throw std::out_of_range("the answer opens more windows than there are");
        BaseSymbol& symbol = flow().spunReels().at(told("window"))->SymbolAt({told("column"), told("row")});
        flow().winShow->Clear();
        GSManager::Play("Whoosh");
        std::vector<Routine> ways;
        for (size_t i = opened; i < open; ++i)
            ways.push_back(flights->Fly(symbol.sceneObject, locks[i]->sceneObject, ""));
        symbol.Play("Collect");
        co_await AwaitAll(this, ways);
        GSManager::Play(sound);
        for (; opened < open; ++opened) locks[opened]->SetTrigger("Unlock");
        co_await PauseUnlessPressed(this, 0.8f);
    }

private:
    size_t opened = 0;
};
DESCRIBE(WindowLocks, MachineFeature, FIELDS(locks, flights, sound), OPERATIONS(Close))

}

}
