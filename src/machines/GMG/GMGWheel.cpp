/*
 * Plays a bonus wheel whose winning sector is known before it turns. PlayBonus writes the prizes
 * on the wheel, works out the angle of the sector, mutes the music and waits for the spin; then it
 * brings the music back and lets the sector show its win. Chance decides only on which side of the
 * angle the wheel first stops.
 */
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/GameSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/PrizeWheel.h"
#include "ui/wheels/AnimationBigWheel.h"
#include "ui/wheels/BigWheelSegments.h"

namespace ZaruDovido::Slot::GMG {

namespace {

// Spins a wheel to a little beside its angle, and lets it settle there.
class GMGSpinAnimationWheelController : public Component {
    OBJECT(GMGSpinAnimationWheelController)

    float spinTime = 3;
    // SpinWheel takes index 0 for its first turn and index 1 for its second, so both must be
    // there.
    std::vector<Curve> animationCurves;  // of the spin, and of the settling

    Routine SpinWheel(Ref<SceneObject> wheel, float originalAngle) {
        constexpr float MISS = 15, SETTLE_TIME = 2;
        const Ref<AnimationBigWheel> turning = wheel->Get<AnimationBigWheel>();
        const Ref<BigWheelSegments> segments = wheel->Get<BigWheelSegments>();
        // Sets up one turn, starts it and returns the wait for it. All settings must be in place
        // before Simulation. The wait is two fixed steps longer than the animation, which leaves
        // it time to end before the next turn changes the same settings.
        const auto turn = [&](size_t curve, float seconds, float turns, bool clockwise, float angle) {
            turning->curve = animationCurves.at(curve);
            turning->animationTime = seconds;
            turning->animationAngle = turns;
            turning->clockwise = clockwise;
            turning->desiredAngle = angle;
            turning->Simulation();
            return Seconds(seconds + World::Current().clock.fixedDelta * 2);
        };
        const bool isShort = Random::Value() > 0.5f;
        segments->OnSpinBigWheel();
        // For an angle of 90 the wheel first goes to 105 or to 75, and the second turn brings it
        // to 90. The direction of that second turn depends on the side of the miss, so the two
        // must change together.
        co_await turn(0, spinTime, 2, true, originalAngle + (isShort ? MISS : -MISS));
        co_await turn(1, SETTLE_TIME, 0, isShort, originalAngle);
        segments->OnStoppedBigWheel();
        MachineEvents::SendContentUIEvent("StopWheel");
    }
};
DESCRIBE(GMGSpinAnimationWheelController, Component, FIELDS(spinTime, animationCurves), OPERATIONS(SpinWheel))

// The first sector is the grand jackpot, each other one has its number of free spins.
class GMGWheelSetupController : public Component {
    OBJECT(GMGWheelSetupController)

    Ref<PrizeWheel> wheel;
    std::vector<int> sizeList;

    void SetupWheel() {
        // The jackpot has no entry in the list: five sizes make six faces, and the size at index 0
        // is on sector 1.
        std::vector<std::string> faces{MachineText("JACKPOT_3")};
        for (const int size : sizeList) faces.push_back(MachineText("SECTOR", {size}));
        wheel->SetPrizes(faces);
    }
};
DESCRIBE(GMGWheelSetupController, Component, FIELDS(wheel, sizeList), OPERATIONS(SetupWheel))

class GMGSoundMuteController : public Component {
    OBJECT(GMGSoundMuteController)

    void SetIdSoundMute(const std::string& id, bool isMuted) { GSManager::Find(id).SetMuted(isMuted); }
    void SetGameSoundMute(Shared<GameSound> sound, bool isMuted) { sound->SetMuted(isMuted); }
    void ClearSound(const std::string& id) { GSManager::Find(id).Clear(); }
};
DESCRIBE(GMGSoundMuteController, Component, OPERATIONS(SetIdSoundMute, SetGameSoundMute, ClearSound))

// The wheel shows the sector of the result that follows its own.
class GMGWheelBonus : public MachineFeature {
    OBJECT(GMGWheelBonus)

    Ref<SceneObject> stage;

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        stage->SetActive(true);
        const Ref<GMGWheelSetupController> setup = Get<GMGWheelSetupController>();
        setup->SetupWheel();
        const int sector = BonusValue<int>("sector");
        // Looked up after the setup, which gives the wheel its prizes.
        const Ref<Animator> face = setup->wheel->SegmentAt(sector).GetBelow<Animator>();
        co_await PauseUnlessPressed(this, 0.8f);

        const Ref<GMGSoundMuteController> sounds = Get<GMGSoundMuteController>();
        sounds->SetIdSoundMute(flow().music, true);
        // The sectors share the circle evenly, and the jackpot adds one to the size of the list:
        // with five sizes, sector 2 lies at 360 * 2 / 6 = 120 degrees. The float comes first, so
        // the division keeps its fraction.
        co_await Ref(Get<GMGSpinAnimationWheelController>())
            ->SpinWheel(&setup->wheel->disc(), 360.0f * sector / (std::ssize(setup->sizeList) + 1));
        sounds->SetIdSoundMute(flow().music, false);
        face->SetTrigger("Win");
        GSManager::Play("Win_Medium");
        co_await PauseUnlessPressed(this, 1.5f);
        // Hides the stage right after the win; a later call finds it hidden already.
        OnTurnEnd();
    }
    void OnTurnEnd() override { stage->SetActive(false); }
};
DESCRIBE(GMGWheelBonus, MachineFeature, FIELDS(stage))

}

}
