#include "slot/machine/show/PrizeWheel.h"

#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "ui/wheels/PBBigWheel.h"

namespace ZaruDovido::Slot {

namespace {

void TurnTo(SceneObject& object, float degrees) { object.transform.rotation = Quaternion::Angles({0, 0, degrees}); }

}

void PrizeWheel::SetPrizes(const std::vector<std::string>& texts) {
    for (const auto& old : segments) Destroy(old.Get());
    segments.assign(texts.size(), nullptr);
    TurnTo(disc(), 0);
    for (int i = 0; i < std::ssize(texts); ++i) {
        SceneObject& made = *(segments[i] = &Clone(*segment->sceneObject, &disc()));
        Image& slice = *made.Get<Image>();
        slice.fillAmount = AngleOf(1) / 360;
        slice.color = colors.at(i % colors.size());
        // A slice fills from the top on, and its text belongs in its middle.
        TurnTo(made, AngleOf(1) / 2 - AngleOf(i));
        Label& label = *Ref(made.GetBelow<Label>(true));
        TurnTo(*label.sceneObject->GetParent(), -AngleOf(1) / 2);
        label.SetText(texts[i]);
        made.SetActive(true);
    }
}

Routine PrizeWheel::SpinTo(int index) {
    SceneObject& disc = *segments.at(index)->GetParent();
    EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
    const float way = 360.0f * turns + AngleOf(index);
    for (float left = 1; left > 0;) {
        co_await NextFrame();
        left = std::max(0.0f, left - World::Current().clock.delta / seconds * (press.heard ? 4 : 1));
        TurnTo(disc, way * (1 - left * left * left));
    }
    GSManager::Play("Scatter_Land");
}

Routine PrizeWheel::PushTo(int target) {
    const Ref<PBBigWheel> wheel = disc().Get<PBBigWheel>();
    if (target < 0 || target >= wheel->segmentCount) throw std::out_of_range("the wheel has no such segment");
    wheel->target = target;
    wheel->Spin();
    while (!wheel->IsAsleep()) co_await NextFrame();
}

DESCRIBE(PrizeWheel, Component, FIELDS(segment, colors, seconds, turns), OPERATIONS(SpinTo))

}
