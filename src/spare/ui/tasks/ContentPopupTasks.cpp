/*
 * Opens popups from graphs and lets graphs test how many popups or child elements there are. Both
 * actions end in the same helper, which notes the caller on the popup's blackboard and then hands
 * the popup to the manager. One makes its popup from a bundle first, the other takes an object
 * that exists already. The conditions share the text of their comparison and leave the comparing
 * to OperationUtils.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/graph/OperationUtils.h"
#include "graph/tasks/ConditionTask.h"
#include "graph/tasks/InstantTask.h"
#include "ui/context/ContextElement.h"
#include "ui/popup/PopupManager.h"

namespace RedoDoror::Tasks {

namespace Actions {
namespace {

// Opens a popup, whose graph finds out who did it.
void Open(SceneObject& popup, SceneObject* caller) {
    // The caller is written before the popup opens, so that a graph that starts with the opening
    // can already read it.
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(popup), "caller", caller);
    PopupManager::Instance()->Open(popup);
}

// Out of the bundle of the current game.
class OpenContentPopup : public InstantOn<SceneObject> {
    OBJECT(OpenContentPopup)

    Parameter<std::string> assetName;
    Parameter<std::string> uniqueName;
    bool isGlobalPopup = false;  // over the whole app
    Parameter<Ref<SceneObject>> saveAs;

protected:
    // If the asset can't be loaded, nothing opens and saveAs keeps what it held before.
    void Perform() override {
        const auto bundle = BlackboardUtils::FindValue<std::string>("./game/gameTitle");
        if (const auto* const original = AssetBundleManager::LoadAsset<SceneObject>(bundle, assetName.Get())) {
            const PopupManager& popups = *PopupManager::Instance();
            // A global popup goes directly under the manager's own object, any other one under its
            // contents.
            SceneObject* const parent = isGlobalPopup ? popups.sceneObject : popups.contents.Get();
            SceneObject& popup = Clone(*original, parent, [&](SceneObject& copy) { copy.name = uniqueName; });
            Open(popup, agent);
            // This is written after Open has returned, so whatever runs during the opening still
            // sees the old value.
            saveAs = &popup;
        }
    }
};
DESCRIBE(OpenContentPopup, InstantTask, FIELDS(assetName, uniqueName, isGlobalPopup, saveAs))

class SimpleOpenContentPopup : public InstantOn<SceneObject> {
    OBJECT(SimpleOpenContentPopup)

    Parameter<Ref<SceneObject>> popup;

protected:
    // Opens the object itself, not a copy, so opening it again with another agent overwrites the
    // caller.
    void Perform() override { Open(*popup.Get(), agent); }
};
DESCRIBE(SimpleOpenContentPopup, InstantTask, FIELDS(popup))

}
}

namespace Conditions {
namespace {

std::string Comparison(CompareMethod checkType, const Parameter<int>& valueB) {
    return std::string(OperationUtils::GetCompareString(checkType)) + valueB.Text();
}

class CheckPopupCount : public ConditionTask {
    OBJECT(CheckPopupCount)

    CompareMethod checkType = CompareMethod::EqualTo;
    Parameter<int> valueB;

    std::string info() const override { return "Popup count" + Comparison(checkType, valueB); }

protected:
    // Without a manager the answer is false for every comparison, even for one that a count of 0
    // would meet.
    bool OnCheck() override {
        const auto& popups = PopupManager::Instance();
        return popups && OperationUtils::Compare(popups->popupCount(), valueB.Get(), checkType);
    }
};
DESCRIBE(CheckPopupCount, ConditionTask, FIELDS(checkType, valueB))

class CheckContextChildCount : public ConditionOn<ContextElement> {
    OBJECT(CheckContextChildCount)

    CompareMethod checkType = CompareMethod::EqualTo;
    Parameter<int> valueB;

    // With an agent the text shows the live count: one named Bag with 3 children starts with
    // "(Bag)3". Without one it can only name where the agent is to come from.
    std::string info() const override {
        if (!agent) return on.Text() + Comparison(checkType, valueB);
        return fmt::format("({0}){1}{2}", agent->ContextName(), agent->ChildCount(), Comparison(checkType, valueB));
    }

protected:
    bool OnCheck() override { return OperationUtils::Compare(agent->ChildCount(), valueB.Get(), checkType); }
};
DESCRIBE(CheckContextChildCount, ConditionTask, FIELDS(checkType, valueB))

}
}

}
