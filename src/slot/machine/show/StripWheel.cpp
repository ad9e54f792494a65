/*
 * Fills a strip wheel with texts and waits for its spins to end. Fill reuses the segments that are
 * there and clones the first child for those that lack; SpinTo sets the target, starts the wheel
 * and leaves the waiting to AwaitRest.
 */
#include "slot/machine/show/StripWheel.h"

#include "core/Namespaces.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot::StripWheel {

void Fill(AnimationLinearWheel& wheel, const std::vector<std::string>& texts) {
    constexpr Color COLORS[] = {{0.2f, 0.62f, 0.4f}, {0.48f, 0.25f, 0.88f}, {0.18f, 0.5f, 0.9f}, {0.9f, 0.5f, 0.12f}};
    for (int i = 0; i < std::ssize(texts); ++i) {
        if (i == std::ssize(wheel.segmentList)) {
            SceneObject& made = Clone(*wheel.sceneObject->GetChildren().front(), wheel.sceneObject);
            made.SetActive(true);
            wheel.segmentList.emplace_back(made.Get<LinearWheelSegment>());
        }
        LinearWheelSegment& segment = *wheel.segmentList[i];
        Ref(segment.Get<Image>())->color = COLORS[i % std::size(COLORS)];
        // Centred around the middle text: 5 texts lie at -2 to 2 segment lengths, 4 at -2 to 1.
        segment.MoveTo(segment.size() * static_cast<float>(i - std::ssize(texts) / 2));
        Ref(segment.sceneObject->GetBelow<Label>())->SetText(texts[i]);
    }
    wheel.UpdateWheelRectInfo();
}

Routine SpinTo(Ref<AnimationLinearWheel> wheel, int segment) {
    wheel->SetDesiredSegment(segment);
    wheel->Simulation();
    co_await AwaitRest(wheel);
}

Routine AwaitRest(Ref<AnimationLinearWheel> wheel, Patience patience) {
    constexpr int HASTE = 4;
    while (wheel->IsSpinning()) {
        co_await NextFrame();
        // Three updates on top of the wheel's own make it four times as fast once the patience is
        // over.
        for (int i = 1; patience.IsOver() && i < HASTE && wheel->IsSpinning(); ++i) wheel->OnUpdate();
    }
}

}
