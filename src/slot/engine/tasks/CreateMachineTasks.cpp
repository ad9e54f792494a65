#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/tasks/SlotMachineTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Others find the machine by its slot.
void Publish(BaseSlotMachine& machine) {
    ContentCustomData::GetSlotData(machine.slotIndex)->slotMachine = machine.sceneObject;
}

// Builds the reels of a machine, each with its own number of visible rows, and shows any symbols on them.
class CreateMachineTask : public InstantOn<SlotMachine> {
    OBJECT(CreateMachineTask)

    Parameter<int> column, row;
    Parameter<List<int>> visibleCounts;

protected:
    CreateMachineTask() = default;

    virtual int GetReelCount() const { return column; }
    virtual Grid GetBounds(int reel, int visibleCount) const = 0;

    void Perform() override {
        for (int i = 0; i < GetReelCount(); ++i) {
            const Grid bounds = GetBounds(i, visibleCounts.Get().at(i));
            if (agent->staticReel) agent->CreateReel(i, bounds);
            else agent->CreateReel(bounds);
        }
        agent->Shuffle();
        Publish(*agent);
    }
};
DESCRIBE(CreateMachineTask, InstantTask, FIELDS(column, row, visibleCounts))

// A reel for each column. Shorter ones end at the same row.
class CreateSlotMachine : public CreateMachineTask {
    OBJECT(CreateSlotMachine)

protected:
    Grid GetBounds(int reel, int visibleCount) const override { return {reel, row - visibleCount, reel + 1, row}; }
};
DESCRIBE(CreateSlotMachine, CreateMachineTask)

// The same with half a symbol more to be seen at both ends.
class CreateClassicSlotMachine : public CreateMachineTask {
    OBJECT(CreateClassicSlotMachine)

protected:
    Grid GetBounds(int reel, int visibleCount) const override {
        return {reel, row - visibleCount - 1, reel + 1, row + 1};
    }
};
DESCRIBE(CreateClassicSlotMachine, CreateMachineTask)

// A reel for each cell, row by row.
class CreateSpotSlotMachine : public CreateMachineTask {
    OBJECT(CreateSpotSlotMachine)

    Parameter<int> reelCount;

protected:
    int GetReelCount() const override { return reelCount; }
    Grid GetBounds(int reel, int visibleCount) const override {
        const int x = reel % column, y = reel / column;
        return {x, y, x + 1, y + visibleCount};
    }
};
DESCRIBE(CreateSpotSlotMachine, CreateMachineTask, FIELDS(reelCount))

class CreateClassicSpotSlotMachine : public CreateSpotSlotMachine {
    OBJECT(CreateClassicSpotSlotMachine)

protected:
    Grid GetBounds(int reel, int visibleCount) const override {
        const int x = reel % column, y = reel / column;
        return {x, y - 1, x + 1, y + visibleCount + 1};
    }
};
DESCRIBE(CreateClassicSpotSlotMachine, CreateSpotSlotMachine)

// One that has been set up elsewhere.
class AddReel : public InstantOn<BaseSlotMachine> {
    OBJECT(AddReel)

    Parameter<Ref<SceneObject>> reel;

protected:
    void Perform() override { agent->reels.push_back(&*Ref(reel.Get()->Get<BaseReel>())); }
};
DESCRIBE(AddReel, InstantTask, FIELDS(reel))

class InitializeSymbols : public SlotMachineTask {
    OBJECT(InitializeSymbols)

    Parameter<bool> shuffle;

protected:
    void Run(BaseSlotMachine& machine) override {
        if (shuffle) machine.Shuffle();
        else machine.InitializeSymbols();
    }
};
DESCRIBE(InitializeSymbols, SlotMachineTask, FIELDS(shuffle))

class InitializeCustomSymbols : public SlotMachineTask {
    OBJECT(InitializeCustomSymbols)

    Parameter<List<int>> indices;

protected:
    void Run(BaseSlotMachine& machine) override { machine.Shuffle(indices); }
};
DESCRIBE(InitializeCustomSymbols, SlotMachineTask, FIELDS(indices))

// Where the reels are on their strips, without new symbols on them.
class SetSlotAllReelIndex : public InstantTask {
    OBJECT(SetSlotAllReelIndex)

    Parameter<Ref<SceneObject>> slotMachineObj;
    Parameter<int> reelCount;
    Parameter<List<int>> reelIndices;

protected:
    void Perform() override {
        BaseSlotMachine& machine = *Ref(slotMachineObj.Get()->Get<BaseSlotMachine>());
        for (int i = 0; i < reelCount; ++i) machine.GetReel(i).Shuffle(reelIndices.Get().at(i));
        Publish(machine);
    }
};
DESCRIBE(SetSlotAllReelIndex, InstantTask, FIELDS(slotMachineObj, reelCount, reelIndices))

}

}
