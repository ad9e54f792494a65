/*
 * Passes strips between the graph, the global sets and the reels of a machine. The getters save
 * the scene object of a set or a strip, which the setters take as input. A reel's ownStrip is the
 * state they share: SetReelStrip and SetReelStrips fill it, and ResetReelStrips empties it.
 * SetReelStripObject changes a strip itself instead, and SetSubSymbolInReelStrips writes into the
 * symbols of the global sets.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/tasks/SlotMachineTask.h"
#include "slot/tasks/strips/StripTask.h"

// Tasks that find strips and say which ones the reels use.
namespace Korvane::Tasks::Actions::Contents {

using RedoDoror::Tasks::Actions::SlotMachineTask;

namespace {

class GetGlobalReelStripsObject : public InstantTask {
    OBJECT(GetGlobalReelStripsObject)

    Parameter<int> reelStripsIndex;
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override { return fmt::format("Get GlobalReelStrips[{0}]", reelStripsIndex.Text()); }

protected:
    void Perform() override { saveAs = GlobalReelStrips::Instance()->GetReelStrips(reelStripsIndex)->sceneObject; }
};
DESCRIBE(GetGlobalReelStripsObject, InstantTask, FIELDS(reelStripsIndex, saveAs))

class GetReelStripObject : public StripTask {
    OBJECT(GetReelStripObject)

    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override { return fmt::format("Get ReelStrips[{0}]", reelIndex.Text()); }

protected:
    void Run(BaseReelStrip& strip) override { saveAs = strip.sceneObject; }
};
DESCRIBE(GetReelStripObject, StripTask, FIELDS(saveAs))

// Lets a strip share the symbols of another one from now on, and its edits.
class SetReelStripObject : public StripTask {
    OBJECT(SetReelStripObject)

    Parameter<Ref<SceneObject>> sourceReelStripObject;

    std::string info() const override {
        return fmt::format("{0}[{1}] = {2}", reelStripsObject.Text(), reelIndex.Text(), sourceReelStripObject.Text());
    }

protected:
    // The source has to be a ReelStrip, while SetReelStrip looks for any BaseReelStrip.
    void Run(BaseReelStrip& strip) override { strip.CopyFrom(*Ref(sourceReelStripObject.Get()->Get<ReelStrip>())); }
};
DESCRIBE(SetReelStripObject, StripTask, FIELDS(sourceReelStripObject))

// Gives a reel a strip of its own. It uses that whichever set the machine uses.
class SetReelStrip : public SlotMachineTask {
    OBJECT(SetReelStrip)

    Parameter<int> reelIndex;
    Parameter<Ref<SceneObject>> reelStrip;

    std::string info() const override {
        return fmt::format("Set ReelStrip ({0}, {1}, {2})", slotMachine.Text(), reelIndex.Text(), reelStrip.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        machine.GetReel(reelIndex).ownStrip = reelStrip.Get()->Get<BaseReelStrip>();
    }
};
DESCRIBE(SetReelStrip, SlotMachineTask, FIELDS(reelIndex, reelStrip))

class SetReelStrips : public SlotMachineTask {
    OBJECT(SetReelStrips)

    Parameter<Ref<SceneObject>> reelStripsObject;

    std::string info() const override {
        return fmt::format("Set ReelStrips ({0}, {1})", slotMachine.Text(), reelStripsObject.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        const Ref strips = reelStripsObject.Get()->Get<ReelStrips>();
        // Reel i takes strip i, so the set needs a strip for each reel of the machine. The reels
        // hold the single strips and not the set.
        for (size_t i = 0; i < machine.reels.size(); ++i)
            machine.reels[i]->ownStrip = strips->GetReelStrip(static_cast<int>(i));
    }
};
DESCRIBE(SetReelStrips, SlotMachineTask, FIELDS(reelStripsObject))

// Back to those of the machine.
class ResetReelStrips : public SlotMachineTask {
    OBJECT(ResetReelStrips)

    std::string info() const override { return fmt::format("Reset ReelStrips in {0}", slotMachine.Text()); }

protected:
    void Run(BaseSlotMachine& machine) override {
        // Null means that the reel has no strip of its own, so this takes back SetReelStrip and
        // SetReelStrips alike.
        for (const auto& reel : machine.reels) reel->ownStrip = nullptr;
    }
};
DESCRIBE(ResetReelStrips, SlotMachineTask)

// Gives all symbols of all strips the sub-symbols that the server has sent with the game.
class SetSubSymbolInReelStrips : public InstantTask {
    OBJECT(SetSubSymbolInReelStrips)

    std::string info() const override { return "Set SubSymbolInfo in ReelStrips"; }

protected:
    void Perform() override {
        int set = 0;
        for (const auto& reelSet : BlackboardUtils::FindValue<BlackboardList>("./game/reelSetList")) {
            // Sets are matched by position: the first entry of reelSetList belongs to global set
            // 0, the second to set 1. Each entry therefore needs a global set at its index.
            const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips(set++);
            const auto sequences = reelSet->GetValue<BlackboardList>("subSymbolReelSequenceList");
            // The reels are counted from the strips and not from the data, so the sequence list
            // needs an entry for each reel, and that entry a number for each symbol. The third
            // symbol of reel 1 gets item 2 of the list at index 1.
            for (int reel = 0; reel < strips.reelCount(); ++reel) {
                const auto subSymbols = sequences.at(reel)->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY);
                // The loop below writes into the symbols themselves and not through the strip, so
                // this is no edit for UndoReelStrip to take back, and a strip that shares these
                // symbols changes with them.
                int place = 0;
                for (const auto& symbol : strips.GetReelStrip(reel)->strip)
                    symbol->subSymbol = Shared(SubSymbolInfo{subSymbols.at(place++)});
            }
        }
    }
};
DESCRIBE(SetSubSymbolInReelStrips, InstantTask)

}

}
