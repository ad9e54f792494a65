/*
 * Resets the content data, copies a slot machine out and back, and loads graphs from bundles.
 * Blackboards link these tasks: SaveSlotMachine leaves its copy under a variable that
 * LoadSlotMachine can look up later, so the save has to come before the load that names it. The
 * graph loaders read the bundle's name from a blackboard and store their result through saveAs.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/host/MetaSystem.h"
#include "core/text/StringTable.h"
#include "graph/machines/StateMachine.h"
#include "graph/tasks/InstantTask.h"
#include "graph/trees/TreeNode.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// Leaves nothing of the game before, and begins the content anew.
class ClearContentData : public InstantTask {
    OBJECT(ClearContentData)

protected:
    void Perform() override {
        Blackboard* const content = GameTree::Root();
        ClearBlackboard(content);
        // Has to follow the clearing, which would remove these again. The credits are int64_t and
        // the indexes below are int, and a reader names the type it wants, as in
        // FindVariable<int64_t>.
        for (const char* const credit : {"betCredit", "extraBetCredit", "totalBetCredit", "maxBetCredit"})
            SetOrCreateValue(content, credit, int64_t{0});
        for (const char* const index : {"betIndex", "extraBetRatioIndex", "maxBetIndex"})
            SetOrCreateValue(content, index, 0);
        for (const char* const flag : {"autoSpin", "isGameSpin"}) SetOrCreateValue(content, flag, false);
        MetaSystem::ClearContentData();
        if (Blackboard* const texts = StringTable::Content()) texts->Clear();
        // The first sounds are those of the app.
        if (const auto& sounds = GSManager::Instance(); sounds && sounds->handlers.size() > 1)
            sounds->handlers->resize(1);
    }
};
DESCRIBE(ClearContentData, InstantTask)

BaseSlotMachine& MachineOn(const Ref<SceneObject>& object) { return *Ref(object->Get<BaseSlotMachine>()); }

// Keeps a copy of a machine's reels and symbols with the blackboard that then names it.
class SaveSlotMachine : public InstantOn<Blackboard> {
    OBJECT(SaveSlotMachine)

    Parameter<Ref<SceneObject>> slotMachine;
    Parameter<std::string> saveAs;

    std::string info() const override { return fmt::format("Save {0} as {1}", slotMachine.Text(), saveAs.Text()); }

protected:
    void Perform() override {
        const std::string path = saveAs;
        // FindBlackboard splits the path: it returns the blackboard that is to hold the variable
        // and puts the variable's own name here. A view owns no text, so path stays in a local
        // until name is last used.
        std::string_view name;
        const Ref<Blackboard> target = FindBlackboard(agent, path, name);
        SceneObject* const keeper = target->sceneObject;
        SceneObject* const snapshot = MachineOn(slotMachine).Save().sceneObject;
        // The copy hangs below the scene object of the blackboard that names it.
        snapshot->SetParent(keeper);
        SetOrCreateValue(target, name, snapshot);
    }
};
DESCRIBE(SaveSlotMachine, InstantTask, FIELDS(slotMachine, saveAs))

class LoadSlotMachine : public InstantOn<Blackboard> {
    OBJECT(LoadSlotMachine)

    Parameter<Ref<SceneObject>> slotMachine;
    Parameter<std::string> loadAs;

    std::string info() const override { return fmt::format("Load {0} as {1}", slotMachine.Text(), loadAs.Text()); }

protected:
    void Perform() override {
        // loadAs is a path to read, not a place to write. The variable must exist and hold an
        // object with a BaseSlotMachine, such as the copy from SaveSlotMachine.
        MachineOn(slotMachine).Load(MachineOn(*FindVariable<Ref<SceneObject>>(agent, loadAs.Get())));
    }
};
DESCRIBE(LoadSlotMachine, InstantTask, FIELDS(slotMachine, loadAs))

// Takes a graph out of a bundle. None when that has no such graph.
template <class T>
class LoadGraph : public InstantTask {
public:
    Parameter<std::string> assetName;
    Parameter<std::string> bundleName;
    Parameter<Ref<T>> saveAs;

protected:
    // Where the name of the bundle stands.
    virtual std::string GetBundlePath() const { return bundleName; }
    void Perform() override {
        // The name takes two steps: GetBundlePath gives a blackboard path, and FindValue reads the
        // bundle's name there. If bundleName holds "./a/b", LoadFSM reads the variable at ./a/b,
        // while LoadBehaviourTree takes the name of the variable bound to bundleName as the path.
        saveAs = AssetBundleManager::LoadAsset<T>(FindValue<std::string>(GetBundlePath()), assetName.Get());
    }
};

class LoadFSM : public LoadGraph<StateMachine> {
    OBJECT(LoadFSM)
};
DESCRIBE(LoadFSM, ActionTask, FIELDS(assetName, bundleName, saveAs))

class LoadBehaviourTree : public LoadGraph<BehaviourTree> {
    OBJECT(LoadBehaviourTree)

protected:
    // Content binds the bundle's name itself here.
    std::string GetBundlePath() const override { return bundleName.GetVariableName(); }
};
DESCRIBE(LoadBehaviourTree, ActionTask, FIELDS(assetName, bundleName, saveAs))

}

}
