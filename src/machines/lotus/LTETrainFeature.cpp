/*
 * Plays the train bonus: a few carriages are loaded with the server's entries, roll through zones
 * beside the track and pay there. PlayBonus prepares the train and then waits frame by frame,
 * while the fixed step moves it and the zones call back. Coins and free spins are settled inside
 * the callback. A jackpot has to be awaited, so its callback only stops the train and leaves the
 * carriage in jackpotCarriage for PlayBonus to pay. The carriage with the last entry sets
 * isFinished, which ends the wait.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "engine/motion/physics/Collider.h"
#include "engine/object/World.h"
#include "machines/lotus/LTETrain.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/BonusController.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::LTE {  // lotus

namespace {

constexpr const char* ENGINE_SOUND = "Train Engine Loop";
constexpr float LEAVING_SECONDS = 1.6f;  // of the last carriage, once it has paid

// A zone beside the track, which tells of the carriages that enter it.
class LTEColliderEventHandler : public Component {
    OBJECT(LTEColliderEventHandler)

    Callbacks<LTECarriageBehaviour&> onEnter;

    void OnZoneEnter(Collider& other) override {
        // Colliders that don't belong to a carriage are ignored.
        if (auto* const carriage = other.Get<LTECarriageBehaviour>()) onEnter(*carriage);
    }
};
DESCRIBE(LTEColliderEventHandler, Component)

// Rolls a train past the station, where each carriage pays. One that has left the track is put behind the others with
// the next prize, so a few serve for any number of them.
class LTETrainFeatureBehaviour : public BonusController {
    OBJECT(LTETrainFeatureBehaviour)

    float trainSpeed = 3;  // in units of the world a second
    Vector3 anchorStartPosition;
    std::vector<float> carriagePositionList;
    float replaceTrainDistance = 0;
    Ref<SceneObject> stage, trainAchor;
    std::vector<Ref<LTECarriageBehaviour>> carriageList;
    std::vector<Color> trainColors;
    Color jackpotColor;  // of such a carriage, in any train
    Ref<LTEColliderEventHandler> moneyAddHandler, jackpotAddHandler, replaceTrainHandler;
    Ref<JackpotBonus> jackpot;

    void OnFirstFrame() override {
        moneyAddHandler->onEnter.Add(Bind(this, &LTETrainFeatureBehaviour::OnMoneyAdd));
        jackpotAddHandler->onEnter.Add(Bind(this, &LTETrainFeatureBehaviour::OnJackpotAdd));
        replaceTrainHandler->onEnter.Add(Bind(this, &LTETrainFeatureBehaviour::OnReplaceCarriage));
        // The steps stay off until UpdateTrainMovement turns them on, or the anchor would drift
        // before a bonus begins.
        SetCalled(Moment::FixedStep, false);
    }
    void OnFixedStep() override {
        // At a speed of 3 and a step of 0.02 seconds the train moves 0.06 units, or 0.18 when
        // hurried. The carriages' zones are met by this movement alone.
        trainAchor->SetWorldPosition(
            trainAchor->WorldPosition() +
            Vector3{(isHurried ? 3 : 1) * trainSpeed * World::Current().clock.fixedDelta, 0, 0});
    }
    // Covers the case that the object is disabled while the train is still rolling.
    void OnDisable() override { GSManager::Stop(ENGINE_SOUND); }

    Routine PlayBonus() override {
        carriageResponseList = BonusValue<BlackboardList>("carriages");
        // Every entry is checked before the stage opens, so a bad one throws here and not halfway
        // through, when a carriage would come to load it.
        for (const auto& entry : carriageResponseList) LTECarriageBehaviour::Check(*entry);
        // With no entries no carriage could ever set the flag, and the loop below would not end.
        isFinished = carriageResponseList.empty();
        jackpotCarriage = nullptr;
        stage->SetActive(true);
        InitializeCarriages();
        UpdateTrainMovement(true);
        for (const Patience patience; !isFinished;) {
            co_await NextFrame();
            isHurried = patience.IsOver();
            // The exchange empties the field before the payment starts, so the next frame doesn't
            // pay the same carriage again.
            if (jackpotCarriage) co_await ProccessJackpotCarriage(std::exchange(jackpotCarriage, nullptr));
        }
        // The train is still moving during this pause, which lets the last carriage roll away
        // before Reset hides the stage.
        co_await PauseUnlessPressed(this, LEAVING_SECONDS);
        Reset();
        // The total waits until the spin has no unused bonus response, so that several bonuses in
        // a row end in one popup.
        const bool isLast = !ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin());
        if (isLast) co_await flow().popups->ShowTotal();
    }

protected:
    void Reset() override {
        // With the stage closed there is no train to stop, so a second Reset does nothing.
        if (!stage->IsActive()) return;
        UpdateTrainMovement(false);
        stage->SetActive(false);
    }

private:
    void InitializeCarriages() {
        const int train = BonusValue<int>("trainIndex");
        trainColor = trainColors.at(train);
        flow().title->SetText(MachineText(fmt::format("TRAIN_{}", train)));
        trainAchor->transform.position = anchorStartPosition;
        trainIndex = 0;
        // With two entries and five carriages, the first two are active and Load returns at once
        // for the rest. The position list still needs a value for each carriage, hidden ones
        // included, because at() is called for all.
        for (size_t i = 0; i < carriageList.size(); ++i) {
            carriageList[i]->sceneObject->SetActive(i < carriageResponseList.size());
            Load(*carriageList[i], carriagePositionList.at(i));
        }
    }

    // With the next prize, if one is left.
    void Load(LTECarriageBehaviour& carriage, float x) {
        // With seven entries and five carriages, trainIndex is 5 after the start. The next two
        // carriages to be replaced take the sixth and seventh, and the seventh is marked as last.
        // After that a carriage keeps its old prize and place and simply rolls on.
        if (trainIndex == carriageResponseList.size()) return;
        carriage.SetCarriage(*carriageResponseList[trainIndex++], x);
        carriage.body->color = carriage.Type() == CarriageType::Jackpot ? jackpotColor : trainColor;
        carriage.IsLast = trainIndex == carriageResponseList.size();
    }

    void UpdateTrainMovement(bool isMoving) {
        SetCalled(Moment::FixedStep, isMoving);
        for (const auto& carriage : carriageList) carriage->SetMovement(isMoving);
        isMoving ? GSManager::Play(ENGINE_SOUND) : GSManager::Stop(ENGINE_SOUND);
    }

    void OnMoneyAdd(LTECarriageBehaviour& carriage) {
        // Jackpots are left to the other zone. Of the remaining types only coins add credit here,
        // while free spins just show their win.
        if (carriage.Type() == CarriageType::Jackpot) return;
        carriage.OnWin();
        if (carriage.Type() == CarriageType::Coins) BonusUtils::AddBonusEarnCredit(carriage.Credit());
        isFinished = carriage.IsLast;
    }

    void OnJackpotAdd(LTECarriageBehaviour& carriage) {
        if (carriage.Type() != CarriageType::Jackpot) return;
        carriage.OnWin();
        // Stopping the train keeps the carriages behind from reaching a zone while the jackpot is
        // being paid.
        UpdateTrainMovement(false);
        jackpotCarriage = &carriage;
    }

    Routine ProccessJackpotCarriage(Ref<LTECarriageBehaviour> carriage) {
        const Ref<Blackboard> result = jackpot->TakeNext();
        // The entry's amount isn't used for a jackpot: it comes from the bonus's next result, and
        // is stored before the win event is dispatched.
        carriage->SetJackpotCredit(result->GetValue<int64_t>("earnCredit"));
        GSManager::Play("Jackpot Train Win");
        MachineEvents::SendContentUIEvent("BeginJackpotBonus");
        co_await jackpot->Pay(result);
        MachineEvents::SendContentUIEvent("JackpotBonusFinished");
        carriage->DispatchWinEvent();
        carriage->OnReset();
        // The train starts again even after the last carriage, which needs to move to leave the
        // station.
        UpdateTrainMovement(true);
        isFinished = carriage->IsLast;
    }

    void OnReplaceCarriage(LTECarriageBehaviour& carriage) {
        // Has to come before Load, which may change the type. A jackpot carriage was already reset
        // when its payment ended.
        if (carriage.Type() != CarriageType::Jackpot) carriage.OnReset();
        // The train rolls towards greater x, so a smaller x is behind it. A carriage at 4 with a
        // distance of 10 goes to -6.
        Load(carriage, carriage.sceneObject->transform.position.x - replaceTrainDistance);
    }

    BlackboardList carriageResponseList;
    size_t trainIndex = 0;  // how many of them have been loaded
    Color trainColor;
    bool isFinished = false, isHurried = false;
    Ref<LTECarriageBehaviour> jackpotCarriage;  // that waits at the station
};
DESCRIBE(LTETrainFeatureBehaviour, BonusController,
         FIELDS(trainSpeed, anchorStartPosition, carriagePositionList, replaceTrainDistance, stage, trainAchor,
                carriageList, trainColors, jackpotColor, moneyAddHandler, jackpotAddHandler, replaceTrainHandler,
                jackpot))

}

}
