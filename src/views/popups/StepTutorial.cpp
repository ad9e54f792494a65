#include "app/tutorial/TutorialUnmask.h"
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

// Explains the screen that has opened it, or one element that the player may press right away. Each touch leads to the
// next step, which shows through a hole in the veil.
class StepTutorial : public PopupView {
    OBJECT(StepTutorial)

    std::vector<TutorialStep> steps;
    Ref<TutorialUnmask> hole;

    void OnLateUpdate() override {
        if (!sceneObject->IsDestroyed()) PlaceBalloon();
    }

protected:
    void SetUp() override {
        for (TutorialStep& each : steps) each.marked = Element::Of(GetCaller()).Find(each.target).Get<Rectangle>();
        if (const auto marked = Read<Ref<Rectangle>>("marked", nullptr))
            steps.push_back({.text = Read<std::string>("text"), .marked = marked});
        std::erase_if(steps, [](const TutorialStep& each) { return !each.marked->sceneObject->IsActiveInScene(); });
        if (steps.empty()) return Close();
        OnClick("Touch Area", &StepTutorial::GoOn);
        Optional("Target").OnClick(Act<>(&StepTutorial::PressTarget));
        ShowStep();
    }
    void OnBack() override { GoOn(); }

private:
    void GoOn() {
        if (++step >= std::ssize(steps)) Close();
        else ShowStep();
    }
    void PressTarget() {
        const Element target = Element::Of(steps[step].marked->sceneObject);
        Close();
        target.Click();
    }

    void ShowStep() {
        const TutorialStep& shown = steps[step];
        SetGlobalText("Balloon/Text", shown.text);
        hole->FitTo(shown.marked);
        PlaceBalloon();
    }

    // Above the target or below it, where there is more room.
    void PlaceBalloon() const {
        constexpr float MARGIN = 12;
        const auto& [position, rotation, scale] = hole->sceneObject->transform;
        const Rect screen = Get<Rectangle>()->GetRect(), target = hole->Get<Rectangle>()->GetRect();
        const float top = position.y + target.Top() * scale.y, bottom = position.y + target.y * scale.y;
        const bool isAbove = screen.Top() - top > bottom - screen.y;
        const Ref balloon = Find("Balloon").Get<Rectangle>();
        const float most = (screen.height - balloon->GetSize().y) / 2 - MARGIN;
        balloon->SetAnchoredPosition(
            {0, std::clamp((isAbove ? top + screen.Top() : bottom + screen.y) / 2, -most, most)});
    }

    int step = 0;
};
DESCRIBE(StepTutorial, PopupView, FIELDS(steps, hole))

}
