/*
 * Plays a wheel bonus from the server's answer. The bonus checks the segment to stop at, starts
 * the wheel, has it grow step by step, then stops it, waits until it rests and books the pay. Each
 * growth also goes out as an event, at which the segments play their upgrade. Their numbers don't
 * come with that event: at every update a segment compares its value and size with those last
 * shown, and redraws what differs.
 */
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/wheels/ExpandableAnimationLinearWheel.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/StripWheel.h"

namespace ZaruDovido::Slot::CVK {  // clover

namespace {

// Shows what a segment of the wheel is worth, in bets: as a number, or in one of three frames from 25, 50 and 100 on.
class CVKWheelSegment : public ChannelBehaviour {
    OBJECT(CVKWheelSegment)

    Ref<Animator> animator;  // with "Value Upgrade"
    Ref<Label> label;
    Ref<ExpandableHorizontalWheelSegment> segment;
    std::vector<Ref<SceneObject>> jackpotObjects;

    CVKWheelSegment()
        : ChannelBehaviour(
              "OnContentUIEvent",
              {{"UpdateSegmentMultiplier", [this](const EventData&) { animator->SetTrigger("Value Upgrade"); }}}) {}

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        // Stands for nothing shown yet, so the next update draws the value that the segment has by
        // then, unless that is 0.
        shownValue = shownSize = 0;
    }
    void OnUpdate() override {
        const int value = segment->segmentValue + segment->additionalSegmentValue;
        if (std::exchange(shownValue, value) != value) Show(value);
        // A new size changes the width and keeps the height.
        if (std::exchange(shownSize, segment->jackpotSizeValue) != segment->jackpotSizeValue)
            segment->rectTransform().SetSize({segment->size(), segment->rectTransform().GetSize().y});
    }

private:
    void Show(int value) const {
        constexpr int FRAMES_FROM[] = {25, 50, 100};
        // Counts the limits that the value reaches: 60 reaches 25 and 50, which gives 2 and shows
        // the object at index 1. Below 25 the count is 0, and as no index equals -1, all of them
        // are hidden.
        const auto frame = std::ranges::count_if(FRAMES_FROM, [=](int from) { return value >= from; });
        for (int i = 0; i < std::ssize(jackpotObjects); ++i) jackpotObjects[i]->SetActive(i == frame - 1);
        label->SetText(MachineText("CVK_WHEEL_SECTOR_VALUE", {value}));
    }

    int shownValue = 0, shownSize = 0;
};
DESCRIBE(CVKWheelSegment, ChannelBehaviour, FIELDS(animator, label, segment, jackpotObjects))

// While the wheel turns, its segments grow, as often as the server says.
class CVKWheelBonus : public MachineFeature {
    OBJECT(CVKWheelBonus)

    Ref<SceneObject> stage;
    Ref<ExpandableAnimationLinearWheel> wheel;
    Ref<Animator> pointer;  // with "Win"

    Routine PlayBonus() override {
        const ExpandableWheelData data{.SegmentValuesList = BonusValue<List<int>>("segmentValues"),
                                       .JackpotIndexesList = BonusValue<List<int>>("jackpotIndexes"),
                                       .StopSegmentIndex = BonusValue<int>("stopIndex"),
                                       .JackpotOffsetPosition = BonusValue<int>("stopOffset")};
        // Checked before the stage is shown. With 12 values 0 to 11 pass, and with an empty list
        // no index does.
        if (data.StopSegmentIndex < 0 || data.StopSegmentIndex >= std::ssize(data.SegmentValuesList))
            throw std::out_of_range("the wheel has no such segment");
        co_await flow().Announce(SymbolAttribute::Scatter1, "<sprite name=Wheel>", MachineText("WHEEL"),
                                 MachineText("WHEEL_DETAIL"));
        stage->SetActive(true);
        wheel->Initialize(data);
        const Patience patience;
        co_await patience.Pause(this, 1.5f);
        // With an empty list the wheel goes on to its stop. The server's numbers must be those of
        // the enum.
        for (const int type : BonusValue<List<int>>("growth")) {
            wheel->ActivateFeature(static_cast<ExpandableWheelFeatureType>(type));
            MachineEvents::SendContentUIEvent("UpdateSegmentMultiplier");
            GSManager::Play("Wheel Grows");
            co_await patience.Pause(this, 1, 0.2f);
        }
        wheel->StopSpin();
        co_await StripWheel::AwaitRest(wheel, patience);
        GSManager::Play("Win_Medium");
        pointer->SetTrigger("Win");
        co_await PauseUnlessPressed(this, 1.2f);
        // Comes before the popup, so that the credit is booked when the total shows.
        BonusUtils::AddRestOfBonusCredit();
        co_await flow().popups->ShowTotal();
        stage->SetActive(false);
    }
    void OnTurnEnd() override { stage->SetActive(false); }
};
DESCRIBE(CVKWheelBonus, MachineFeature, FIELDS(stage, wheel, pointer))

}

}
