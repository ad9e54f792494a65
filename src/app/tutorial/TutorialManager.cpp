#include "core/singleton/WeakComponentSingleton.h"
#include "engine/ui/layout/Rectangle.h"
#include "state/Lists.h"
#include "state/StateValue.h"

// What the graph of a tutorial needs to point at something. Its blackboard has a child for each step in "tutorials",
// from which the graph reads the step's text, places and delays.
namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::SetOrCreateValue;

namespace {

class TutorialManager : public WeakComponentSingleton<TutorialManager> {
    OBJECT(TutorialManager)

    // Files the steps that the player has yet to see in the lists "<category>_tutorials". True when there are none.
    bool Initialize() {
        completeAll = true;
        for (Blackboard* const entry : BlackboardQueryUtils::StateValue<BlackboardList>{"/tutorial"}()) {
            Blackboard* const step = FindStep(ReadValue<std::string>(entry, "key"));
            if (!step) continue;
            SetOrCreateValue(step, "tutorialBB", entry);
            auto steps = BlackboardUtils::GetOrCreateBlackboardList(
                Blackboard::Of(*sceneObject), ReadValue<std::string>(step, "category") + "_tutorials");
            if (steps.IndexOf(step) < 0) steps.push_back(step);
            completeAll = false;
        }
        return completeAll;
    }

    static void TriggerEvent(const std::string& key, Rectangle* rectTransform) {
        if (Instance() && !Instance()->completeAll)
            SetOrCreateValue(Instance()->FindStep(key), "rectTransform", rectTransform);
    }

private:
    Blackboard* FindStep(const std::string& key) const {
        Blackboard* const step = ReadValue<Ref<Blackboard>>(Blackboard::Of(*sceneObject), "tutorials/" + key);
        if (!step) Fault("missing tutorial", "{} has no step \"{}\"", Path(), key);
        return step;
    }

    bool completeAll = true;
};
DESCRIBE(TutorialManager, Component, OPERATIONS(Initialize))

// Marks what a step points at.
class TutorialTrigger : public Component {
    OBJECT(TutorialTrigger)

    std::string key;

    void OnFirstFrame() override { TutorialManager::TriggerEvent(key, Get<Rectangle>()); }
    void OnDestroy() override { TutorialManager::TriggerEvent(key, nullptr); }
};
DESCRIBE(TutorialTrigger, Component, FIELDS(key))

}

}
