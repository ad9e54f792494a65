#include "app/tutorial/TutorialUnmask.h"
#include "slot/engine/sound/GSManager.h"
#include "views/PopupView.h"

namespace Korvane {

// What of a screen is explained at one time.
struct TutorialStep {
    RECORD(TutorialStep)

    std::string target;     // an element of the screen
    std::string text;       // the key
    Ref<Rectangle> marked;  // the target itself, in place of its name
};
DESCRIBE_RECORD(TutorialStep, FIELDS(target, text))

// Explains the screen that has opened it, or what that gives it as "tutorials". Each touch leads to the next step,
// which shows through a hole in the veil.
class StepTutorial : public PopupView {
    OBJECT(StepTutorial)

    std::vector<TutorialStep> steps;
    Ref<TutorialUnmask> hole;

protected:
    void SetUp() override {
        for (Blackboard* const step : Read<BlackboardList>("tutorials", {}))
            steps.push_back({.text = step->GetValue<std::string>("text"),
                             .marked = step->GetValue<Ref<Rectangle>>("rectTransform")});
        OnClick("Touch Area", &StepTutorial::GoOn);
        ShowStep();
    }
    void OnBack() override { GoOn(); }

private:
    void GoOn() {
        GSManager::Play("UI_Button");
        if (++step >= std::ssize(steps)) Close();
        else ShowStep();
    }

    // The balloon stands below the middle, unless that would cover a target down there.
    void ShowStep() {
        const auto& [name, text, marked] = steps.at(step);
        SetGlobalText("Balloon/Text", text);
        const Ref<Rectangle> target = name.empty() ? marked : Element::Of(GetCaller()).Find(name).Get<Rectangle>();
        if (target) hole->FitTo(target);
        const float height = Get<Rectangle>()->GetSize().y, top = hole->Get<Rectangle>()->GetRect().Top();
        const bool isLow = hole->sceneObject->transform.position.y + top < 0;
        Find("Balloon").Get<Rectangle>()->SetAnchoredPosition({0, (isLow ? 0.25f : -0.25f) * height});
    }

    int step = 0;
};
DESCRIBE(StepTutorial, PopupView, FIELDS(steps, hole))

}
