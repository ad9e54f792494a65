#include "core/singleton/WeakComponentSingleton.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/layout/Rectangle.h"
#include "graph/BlackboardHolder.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "state/Tutorials.h"
#include "ui/widgets/MirrorableRectTransform.h"

// What a tutorial needs to point at something. Its blackboard has a child for each step in "tutorials", with the step's
// category and text.
namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::SetOrCreateValue;

namespace {

class TutorialManager : public WeakComponentSingleton<TutorialManager> {
    OBJECT(TutorialManager)

    Dictionary<std::string, VariableList> tutorials;  // the steps that content gives it, by their keys
    Ref<MirrorableRectTransform> viewport;            // for graphs: it follows what a step points at

    void OnCreate() override {
        for (const auto& [key, variables] : tutorials) {
            Blackboard* const steps = BlackboardUtils::GetOrCreateBlackboard(Blackboard::Of(*sceneObject), "tutorials");
            variables.AddTo(*BlackboardUtils::GetOrCreateBlackboard(steps, key));
        }
    }

    Ref<Rectangle> targetRect() const { return viewport->targetRect; }
    void SetTargetRect(Ref<Rectangle> target) const { viewport->targetRect = target; }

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

    bool IsFinishedTutorial(Ref<Blackboard>) { return false; }

    static void TriggerEvent(const std::string& key, Rectangle* rectTransform) {
        const auto& manager = Instance();
        if (manager && !manager->completeAll && !manager->sceneObject->IsDestroyed())
            SetOrCreateValue(manager->FindStep(key), "rectTransform", rectTransform);
    }

private:
    Blackboard* FindStep(const std::string& key) const {
        Blackboard* const step = ReadValue<Ref<Blackboard>>(Blackboard::Of(*sceneObject), "tutorials/" + key);
        if (!step) Fault("missing tutorial", "{} has no step \"{}\"", Path(), key);
        return step;
    }

    bool completeAll = true;
};
DESCRIBE(TutorialManager, Component, FIELDS(tutorials, viewport),
         OPERATIONS(Initialize, IsFinishedTutorial, targetRect, SetTargetRect))

// Marks what a step points at. Who has pressed that by himself is told no more.
class TutorialTrigger : public Component {
    OBJECT(TutorialTrigger)

    std::string key;

    void OnFirstFrame() override {
        TutorialManager::TriggerEvent(key, Get<Rectangle>());
        if (auto* const button = Get<Button>()) button->onClick.listeners.Add(Bind(this, &TutorialTrigger::OnClick));
    }
    void OnDestroy() override { TutorialManager::TriggerEvent(key, nullptr); }

private:
    void OnClick() { BlackboardQueryUtils::RememberTutorial(key); }
};
DESCRIBE(TutorialTrigger, Component, FIELDS(key))

}

}
