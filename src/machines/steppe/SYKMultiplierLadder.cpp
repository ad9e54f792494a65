#include "blackboard/BlackboardUtils.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneEvent.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "machines/common/Cascades.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::SYK {  // steppe

namespace {

// One multiplier that comes.
struct SYKLadderBox {
    RECORD(SYKLadderBox)

    Ref<Animator> animator;  // with "Gauge Up", "Multiplier Win" and "Appear"
    Ref<Image> gauge;
    Ref<Label> text;

    Rectangle& place() const { return *Ref(animator->Get<Rectangle>()); }
};
DESCRIBE_RECORD(SYKLadderBox, FIELDS(animator, gauge, text))

// A row of boxes with the multipliers that come. Some wins fill the first one: then a coin flies out of it, the row
// slides on, and a box with a later multiplier joins its end.
class SYKMultiplierLadder : public CascadeShow {
    OBJECT(SYKMultiplierLadder)

    std::vector<SYKLadderBox> boxes;  // the first is the current one
    float pitch = 96;                 // from one to the next
    Ref<FlightPool> coins;
    Ref<SceneObject> coinFlyingDest;
    std::vector<int> stages;  // multipliers that dress up the character
    SceneEvent<int> onMultiplierUp;

    SYKMultiplierLadder() {
        ListenToSlot("OnWinEvent", {{"TotalWin", [this](const EventData&) {
                                         if (shown > 1) boxes.at(0).animator->SetTrigger("Multiplier Win");
                                     }}});
    }

    void Show(int count, int64_t multiplier) override {
        shown = multiplier;
        for (size_t i = 0; i < boxes.size(); ++i) {
            Place(i, 0);
            Label(i);
        }
        boxes[0].gauge->fillAmount = PartOf(count);
    }

    Routine OnWin(std::vector<Ref<BaseSymbol>>, int count, int64_t multiplier) override {
        const bool isRaised = multiplier != shown;
        if (!isRaised && shown >= Most()) co_return;
        boxes.at(0).animator->SetTrigger("Gauge Up");
        GSManager::Play("Multiplier Up");
        const Ref<Image> gauge = boxes[0].gauge;
        const float from = gauge->fillAmount, to = isRaised ? 1 : PartOf(count);
        co_await Glide(this, 0.4f, [=](float part) { gauge->fillAmount = std::lerp(from, to, part); });
        if (!isRaised) co_return;
        GSManager::Play(fmt::format("Multiplier Up {}", (multiplier - 2) % VOICES + 1));
        const bool isStage = std::ranges::count(stages, multiplier) > 0;
        co_await coins->Fly(boxes[0].animator->sceneObject, coinFlyingDest, MachineText("TIMES", {multiplier}), nullptr,
                            {}, isStage ? "Khal Armed" : "Multiplier Coin Land");
        onMultiplierUp(static_cast<int>(multiplier));
        co_await Slide();
        Show(count, multiplier);
        co_await PauseUnlessPressed(this, 0.3f);
    }

    // For all that they have brought.
    Routine Cheer() {
        if (shown == 1) co_return;
        for (const SYKLadderBox& box : boxes) box.animator->SetTrigger("Multiplier Win");
        GSManager::Play("Multiplier Cheer");
        co_await PauseUnlessPressed(this, 1);
    }

private:
    static constexpr int64_t VOICES = 6;

    static int64_t Most() { return BlackboardUtils::FindValue<int64_t>("./game/maximumMultiplier"); }
    // Of the wins that the next multiplier takes.
    static float PartOf(int count) {
        const int step = std::max(1, BlackboardUtils::FindValue<int>("./game/cascadeHitCountForMultiplierUp"));
        return static_cast<float>(count % step) / static_cast<float>(step);
    }

    void Label(size_t index) {
        const int64_t multiplier = shown + static_cast<int64_t>(index);
        boxes[index].animator->sceneObject->SetActive(multiplier <= Most());
        boxes[index].gauge->fillAmount = 0;
        boxes[index].text->SetText(MachineText("TIMES", {multiplier}));
    }
    void Place(size_t index, float slid) const {
        const float middle = static_cast<float>(boxes.size() - 1) / 2;
        boxes[index].place().SetAnchoredPosition({0, (middle - static_cast<float>(index) + slid) * pitch});
    }
    // The first one leaves, and comes back at the end.
    Routine Slide() {
        co_await Glide(this, 0.4f, [this](float part) {
            for (size_t i = 0; i < boxes.size(); ++i) Place(i, part);
        });
        std::ranges::rotate(boxes, boxes.begin() + 1);
        boxes.back().animator->SetTrigger("Appear");
    }

    int64_t shown = 1;
};
DESCRIBE(SYKMultiplierLadder, CascadeShow, FIELDS(boxes, pitch, coins, coinFlyingDest, stages, onMultiplierUp))

// Lets the ladder cheer after the last free spin.
class SYKLastSpin : public MachineFeature {
    OBJECT(SYKLastSpin)

    Ref<SYKMultiplierLadder> ladder;

    Routine AfterWins() override {
        const auto played = BlackboardUtils::FindVariable<int>("./bonus/spinCount"),
                   all = BlackboardUtils::FindVariable<int>("./bonus/totalSpinCount");
        if (!ladder->IsActive() || played.Or(0) < all.Or(1) || SpinValue<int>("addedSpinCount") > 0) co_return;
        co_await ladder->Cheer();
    }
};
DESCRIBE(SYKLastSpin, MachineFeature, FIELDS(ladder))

}

}
