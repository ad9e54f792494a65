/*
 * Plays respins on a group of boards, where carriages land and then fly to the counter of their
 * train. For each respin LTERespins gathers the landings of the open boards, spins them together,
 * sends the carriages off and waits until all are counted. Only then does it unlock further boards
 * for the next respin. The panel keeps the counts, and the locks react to an event that carries
 * the index of their board.
 */
#include "machines/lotus/LTETrain.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/LandingSkip.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::LTE {  // lotus

namespace {

// Makes the boards known by paths, once.
class LTERegisterRespinMachines : public Component {
    OBJECT(LTERegisterRespinMachines)

    std::vector<Ref<SceneObject>> slotMachineList;
    std::vector<std::string> slotPaths;

    void OnFirstFrame() override {
        // Each object needs a path at the same position; a shorter list of paths makes at() throw.
        for (size_t i = 0; i < slotMachineList.size(); ++i)
            BlackboardUtils::GetOrCreateVariable<Ref<SceneObject>>(slotPaths.at(i)).Set(slotMachineList[i]);
        // The variables keep the references, so the component has no more work after this.
        Destroy(*this);
    }
};
DESCRIBE(LTERegisterRespinMachines, Component, FIELDS(slotMachineList, slotPaths))

// Counts the carriages of each train.
class LTERespinPanel : public Component {
    OBJECT(LTERespinPanel)

    std::vector<Ref<Meter>> counterList;
    std::vector<std::string> soundList;

    void OnEnable() override {
        // Sized by the counters and set to zero, so each activation starts a new count.
        totalCountList.assign(counterList.size(), 0);
        for (const auto& counter : counterList) counter->Show(MachineText("CARRIAGE_AMOUNT", {0}));
    }

    void AddCarriage(int trainIndex) {
        // Raised before it is shown, so the first carriage reads 1. An index without a counter or
        // a sound throws.
        counterList.at(trainIndex)->Update(MachineText("CARRIAGE_AMOUNT", {++totalCountList.at(trainIndex)}));
        GSManager::Play(soundList.at(trainIndex));
    }

private:
    std::vector<int> totalCountList;
};
DESCRIBE(LTERespinPanel, Component, FIELDS(counterList, soundList))

// The lock over a board.
class LTEOpenSlotBehaviour : public ChannelBehaviour {
    OBJECT(LTEOpenSlotBehaviour)

    int slotIndex = 0;

    LTEOpenSlotBehaviour()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"OpenSlot", [this](const EventData& event) { Open(event.value.To<int>()); }}}) {}

private:
    void Open(int index) const {
        // Each lock hears the event for any board, and only the one with the same index opens.
        if (index == slotIndex) Ref(Get<Animator>())->SetTrigger("Unclock");
    }
};
DESCRIBE(LTEOpenSlotBehaviour, ChannelBehaviour, FIELDS(slotIndex))

class LTESkipSymbolLanding : public LandingSkip {
    OBJECT(LTESkipSymbolLanding)

    LTESkipSymbolLanding() : LandingSkip("Skip") {}
};
DESCRIBE(LTESkipSymbolLanding, LandingSkip)

// Carriages land on the boards and join their trains, which are the bonuses that follow.
class LTERespins : public MachineFeature {
    OBJECT(LTERespins)

    Ref<WindowGroup> boards;
    Ref<LTERespinPanel> panel;
    Ref<FlightPool> flights;

    Routine PlayBonus() override {
        const auto respins = BonusValue<BlackboardList>("respinList");
        // Board 0 is open from the start, so unlocking begins at index 1.
        int left = static_cast<int>(respins.size()), openCount = 1;
        co_await flow().Announce(SymbolAttribute::Scatter2, left, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        boards->Show();
        boards->Fill(BLANK);
        for (const Ref<Blackboard>& respin : respins) {
            flow().title->SetText(MachineText("RESPINS_LEFT", {--left}));
            co_await Respin(respin->GetValue<BlackboardList>("boards"));
            if (left == 0) break;  // a board that opened now would never spin
            // The answer gives the total of open boards, not the new ones. Going from 1 to 3
            // unlocks boards 1 and 2, one after the other.
            for (; openCount < respin->GetValue<int>("openCount"); ++openCount) co_await Unlock(&BoardAt(openCount));
        }
        co_await PauseUnlessPressed(this, 1);
        boards->Hide();
    }
    void OnTurnEnd() override { boards->Hide(); }

private:
    static ReelWindow& BoardAt(int index) {
        return *Ref((*Noted<Ref<SceneObject>>(fmt::format("respinMachine{}", index)))->Get<ReelWindow>());
    }

    // For each board that is open, the carriages that land on it.
    Routine Respin(BlackboardList landings) {
        std::vector<WindowGroup::Landing> carriages;
        // The position in the outer list is the index of the board, and an empty inner list means
        // that nothing lands there.
        for (int i = 0; i < std::ssize(landings); ++i)
            for (const auto& each : InnerList<Ref<Blackboard>>(landings[i])) {
                // An index out of range goes to the nearest train, -1 to train 0 for instance, so
                // the symbol made from it below is always that of a train.
                const int train = std::clamp(each->GetValue<int>("trainIndex"), 0, TRAIN_COUNT - 1);
                carriages.push_back(
                    {i, {each->GetValue<int>("column"), each->GetValue<int>("row")}, FIRST_TRAIN + train});
            }
        co_await boards->Respin(static_cast<int>(landings.size()), carriages, BLANK);
        co_await PauseUnlessPressed(this, 0.3f);

        std::vector<Routine> joinings;
        bool isHurried = false;
        for (int i = 0; i < std::ssize(landings); ++i)
            for (const auto& carriage : BoardAt(i).FindShown(SymbolAttribute::Scatter4)) {
                // Undoes the sum made for the landing. This needs the symbols found here to be
                // trains and nothing else.
                const int train = carriage->symbolIndex() - FIRST_TRAIN;
                carriage->Play("Win");
                joinings.push_back(Join(carriage->sceneObject, train));
                // Carriages set off one after another until a press. From then on the pause is no
                // longer evaluated, and the rest leave at once.
                isHurried = isHurried || co_await PauseUnlessPressed(this, 0.2f);
            }
        // The counters must be complete before the boards move on to the next respin.
        co_await AwaitAll(this, joinings);
        for (const auto& board : boards->windows) board->machine().Skip();
    }

    Routine Join(Ref<SceneObject> carriage, int train) {
        GSManager::Play(train == 0 ? "Green Train Fly" : "Train Fly");
        // Awaited before AddCarriage, so the counter rises when the carriage arrives and not when
        // it leaves.
        co_await flights->Fly(carriage, panel->counterList.at(train)->sceneObject, {},
                              SymbolTable::Current().GetSprite(FIRST_TRAIN + train, 0));
        panel->AddCarriage(train);
    }

    Routine Unlock(Ref<ReelWindow> board) {
        // The index comes from the board's own machine, so it must equal the slotIndex set on the
        // lock above it.
        MachineEvents::SendContentUIEvent("OpenSlot", board->machine().slotIndex);
        GSManager::Play("Free_Spins");
        co_await PauseUnlessPressed(this, 1.2f);
    }
};
DESCRIBE(LTERespins, MachineFeature, FIELDS(boards, panel, flights))

}

}
