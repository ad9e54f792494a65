#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/PrizeWheel.h"
#include "ui/wheels/AnimationBigWheel.h"
#include "ui/wheels/BigWheelSegments.h"

namespace ZaruDovido::Slot::GMG {  // cobra

namespace {

// The wheel shows the sector of the result that follows its own: the grand jackpot, or a number of free spins.
class GMGWheelBonus : public MachineFeature {
    OBJECT(GMGWheelBonus)

    Ref<SceneObject> stage;
    Ref<PrizeWheel> wheel;
    std::vector<int> sizeList;           // the free spins of each sector after the first
    std::vector<Curve> animationCurves;  // of the spin, and of the settling

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        stage->SetActive(true);
        SetupWheel();
        const int sector = BonusValue<int>("sector");
        const Ref<Animator> face = wheel->SegmentAt(sector).GetBelow<Animator>();
        co_await PauseUnlessPressed(this, 0.8f);

        GSManager::Find(flow().music).SetMuted(true);
        co_await SpinWheel(360.0f * sector / (std::ssize(sizeList) + 1));
        GSManager::Find(flow().music).SetMuted(false);
        wheel->Light(sector);
        face->SetTrigger("Win");
        GSManager::Play("Win_Medium");
        co_await PauseUnlessPressed(this, 1.5f);
        OnTurnEnd();
    }
    void OnTurnEnd() override { stage->SetActive(false); }

private:
    void SetupWheel() const {
        std::vector<std::string> faces{MachineText("JACKPOT_3")};
        for (const int size : sizeList) faces.push_back(MachineText("SECTOR", {size}));
        wheel->SetPrizes(faces);
    }

    // Until the disc has arrived, which takes longer where frames are slow. A press ends it where it would have led.
    Routine Turn(Ref<AnimationBigWheel> turning) {
        const Patience patience;
        while (turning->IsTurning())
            if (patience.IsOver()) turning->OnFixedStep();
            else co_await NextFrame();
        co_await NextFixedStep();
    }

    // To a little beside its angle, where it settles.
    Routine SpinWheel(float originalAngle) {
        constexpr float MISS = 15, SPIN_TIME = 3, SETTLE_TIME = 2;
        const Ref<AnimationBigWheel> turning = wheel->disc().Get<AnimationBigWheel>();
        const Ref<BigWheelSegments> segments = wheel->disc().Get<BigWheelSegments>();
        const auto turn = [=, this](size_t curve, float seconds, float turns, bool clockwise, float angle) -> Routine {
            turning->curve = animationCurves.at(curve);
            turning->animationTime = seconds;
            turning->animationAngle = turns;
            turning->clockwise = clockwise;
            turning->desiredAngle = angle;
            turning->Simulation();
            return Turn(turning);
        };
        const bool isShort = Random::Value() > 0.5f;
        segments->OnSpinBigWheel();
        co_await turn(0, SPIN_TIME, 2, true, originalAngle + (isShort ? MISS : -MISS));
        co_await turn(1, SETTLE_TIME, 0, isShort, originalAngle);
        segments->OnStoppedBigWheel();
        MachineEvents::SendContentUIEvent("StopWheel");
    }
};
DESCRIBE(GMGWheelBonus, MachineFeature, FIELDS(stage, wheel, sizeList, animationCurves))

}

}
