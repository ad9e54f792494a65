#include "app/device/PIPManager.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/pointer/Hold.h"
#include "lobby/ingame/BarView.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/games/Games.h"
#include "state/metagames/LpBoost.h"
#include "state/rules/NumberUtils.h"
#include "views/timers/EventTagController.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

bool IsLPBoostOn() {
    int64_t numerator, end;
    return GetLPBoostState(numerator, end);
}

// Tells what content has bound when a pointer goes down on it, and up again or away.
class PressRelay : public InputComponent {
    OBJECT(PressRelay)

    SceneEvent<> onPress, onRelease, onCancel;

    void OnPress(PointerEvent&) override { onPress(); }
    void OnRelease(PointerEvent& event) override { event.cancelled ? onCancel() : onRelease(); }
};
DESCRIBE(PressRelay, InputComponent, FIELDS(onPress, onRelease, onCancel))

class InGameButton : public BarView {
    OBJECT(InGameButton)
};
DESCRIBE(InGameButton, BarView)

class DealButton : public InGameButton {
    OBJECT(DealButton)
};
DESCRIBE(DealButton, InGameButton)

// A tap is a spin, or the end of auto spin, which holding it begins. It only tells: the machine spins, and goes on
// while "./autoSpin" holds.
class SpinButton : public InGameButton {
    OBJECT(SpinButton)

    float autoSpinDelay = 0.7f;
    Ref<Button> button;
    Ref<Animator> animator;
    std::string spinSound = "UI_Spin_Start", autoSpinSound = "UI_Spin_Auto";

    void OnPointerDown() {
        if (!button->IsInteractable() || AutoSpin()) return;
        autoSpinProgress = AutoSpinProgress::Trying;
        holding = TellWhenHeld(this, autoSpinDelay, Bind(this, &SpinButton::BeginAutoSpin));
    }
    void OnPointerUp() {
        const bool isTap = autoSpinProgress == AutoSpinProgress::Trying;
        OnPointerCancel();
        if (isTap) Spin();
    }
    void OnPointerCancel() {
        holding.Stop();
        const AutoSpinProgress progress = std::exchange(autoSpinProgress, AutoSpinProgress::DoNothing);
        if (progress == AutoSpinProgress::DoNothing) AutoSpin.Set(false);  // it was pressed to end that
    }
    void Spin() { Send(spinSound); }

protected:
    void SetUp() override {
        const bool isKeno = GetGameType(GetIngameID()) == ClientModels::GameType::KENO;
        for (const char* const name : {"Text Play", "Auto Spin Text/Text Play Description"}) SetActive(name, isKeno);
        for (const char* const name : {"Text Spin", "Auto Spin Text/Text Spin Description"}) SetActive(name, !isKeno);
        if (isKeno) SetGlobalText("Text Lucky Spin", "INGAME_LUCKY_PLAY");
        Watch(CurrentSpinType, &SpinButton::UpdateSpinType);
        Watch(AutoSpin, &SpinButton::UpdateAutoSpin);
        OnMetaEvent("OnUpdateLPBoost", &SpinButton::OnUpdateLPBoost);
        OnUpdateLPBoost();

        OnGameEvent("ReadyGame", [this] { SetUse(isOpen, true); });
        OnGameEvent("LeaveGame", [this] { SetUse(isOpen, false); });
        OnGameEvent("RestSpinButton", [this](const EventData& e) {
            SetUse(resting, std::max(0, resting + (e.value == Value(true) ? 1 : -1)));
            if (resting > 0) DropPress();
        });
        OnGameEvent("FailSpin", &SpinButton::FailSpin);
        OnGameEvent("BeginBonus", [this] { SetFeatures(features + 1); });
        OnGameEvent("EndBonus", [this] { --features; });  // what follows until the turn ends can be skipped too
        OnGameEvent("BeginTurn", [this] { isInTurn = true; });
        OnGameEvent("EndTurn", [this] {
            isInTurn = false;
            spinning = resting = 0;
            SetUse(isStarting, false);
            SetFeatures(0);
        });
        // Other buttons take the first clicks under a popup that opens by itself, but no turn begins there.
        OnMetaEvent("ChangedPopupCount",
                    [this](const EventData& e) { Get<CanvasGroup>()->SetInteractable(e.value == Value(0)); });
        OnEvent(SLOT.name, "SpinSlotMachine", &SpinButton::SpinSlotMachine);
        OnEvent(SLOT.name, "StopSlotMachine", [this] { SetUse(isStarting, false); });
        OnEvent(SLOT.name, "StoppedSlotMachine", [this] {
            if (--spinning > 0) return;
            if (isInTurn) ending = OfferSkip(features > 0 ? 0.6f : 0.15f);
            else animator->SetBool("IsStop", false);
        });
    }

private:
    enum class AutoSpinProgress { DoNothing, Trying, Done };

    static void Send(const std::string& sound) {
        GSManager::Play(sound);
        MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
    }

    void DropPress() {
        if (autoSpinProgress != AutoSpinProgress::Trying) return;
        holding.Stop();
        autoSpinProgress = AutoSpinProgress::Done;
    }

    // It is lit while a press does something: it ends auto spin, if nothing else.
    template <class T>
    void SetUse(T& reason, T value) {
        reason = value;
        UpdateUse();
    }
    void UpdateUse() { button->SetInteractable(isOpen && (AutoSpin() || (!isStarting && resting == 0))); }

    void BeginAutoSpin() {
        autoSpinProgress = AutoSpinProgress::Done;
        AutoSpin.Set(true);
        Send(autoSpinSound);
    }

    void SpinSlotMachine() {
        SetUse(isStarting, true);
        spinning = std::max(spinning, 0) + 1;
        SetFeatures(features);
        animator->SetBool("IsStop", true);
    }

    // What a spin still shows after its reels, such as a win that counts up, goes faster by a press as well. After one
    // that brings nothing the turn ends, or the next free spin begins, before that is offered.
    Routine OfferSkip(float delay) {
        co_await Seconds(delay);
        animator->SetBool("IsStop", false);
        animator->SetBool("IsFeature", true);
    }

    // No stop of the reels may follow, and the refusal has a sound of its own.
    void FailSpin() {
        AutoSpin.Set(false);
        GSManager::Stop(spinSound);
        SetUse(isStarting, false);
        animator->SetBool("IsStop", false);
    }

    // What is played between their spins goes faster by a press.
    void SetFeatures(int count) {
        ending.Stop();
        features = count;
        animator->SetBool("IsStop", false);
        animator->SetBool("IsFeature", features > 0);
    }

    void UpdateAutoSpin() {
        animator->SetBool("IsAuto", AutoSpin());
        UpdateUse();
        if (const auto& pip = PIPManager::Instance()) pip->SetPipState("AutoSpin", AutoSpin());
    }

    void UpdateSpinType() {
        const SpinType type = CurrentSpinType();
        const bool isFree = type == SpinType::GameSpin || type == SpinType::BonusSpin;
        if (isFree) {
            SetActive("Text Lucky Spin", type == SpinType::GameSpin);
            SetActive("Text Bonus Spin", type == SpinType::BonusSpin);
        }
        for (const Element& face : {Find("Stop Text"), Find("Auto Spin Text")}) {
            face.Find("Text Stop").SetActive(!isFree);
            face.Find("Text Stop Lucky").SetActive(isFree);
        }
        animator->SetBool("IsPartySpin", isFree);
    }

    void OnUpdateLPBoost() {
        if (!IsLPBoostOn()) Destroy(std::exchange(lpBoostBadgeObj, nullptr));
        else if (!lpBoostBadgeObj)
            lpBoostBadgeObj = MetaObjectUtils::MakePrefab("Badge Club", Find("Badge Anchor").GetObject());
    }

    bool isOpen = true, isInTurn = false;
    bool isStarting = false;  // until the reels may be told to stop
    int resting = 0;          // features that only the player himself can go on with
    int spinning = 0;         // slot machines that haven't come to rest
    int features = 0;         // that are being played, one inside the other
    AutoSpinProgress autoSpinProgress = AutoSpinProgress::DoNothing;
    SoleRoutine holding, ending;
    Ref<SceneObject> lpBoostBadgeObj;
};
DESCRIBE(SpinButton, InGameButton, FIELDS(autoSpinDelay, button, animator, spinSound, autoSpinSound),
         OPERATIONS(OnPointerDown, OnPointerUp, OnPointerCancel, Spin))

// Tells by how much league points are boosted and for how long, and goes when that is over.
class SpinButtonLPBoostBadgeController : public View {
    OBJECT(SpinButtonLPBoostBadgeController)

protected:
    void SetUp() override {
        OnMetaEvent("OnUpdateLPBoost", &SpinButtonLPBoostBadgeController::InitTag);
        OnEvent("OnEndTimer", &SpinButtonLPBoostBadgeController::InitTag);
        InitTag();
    }

private:
    void InitTag() {
        int64_t numerator, end;
        if (!GetLPBoostState(numerator, end)) return Destroy(*sceneObject);
        const double multiplier = NumberUtils::GetMultiplierFromNumerator(numerator);
        Ref(Get<EventTagController>())
            ->Initialize({.timer = {.targetTimestamp = end,
                                    .textFormatKey = "LP_BOOST_TAG_TIMER_TIME_FORMAT",
                                    .outputFormatKey = "LP_BOOST_TAG_TIMER_TEXT",
                                    .expireText = "Ended",
                                    .caller = sceneObject,
                                    .endEvent = "OnEndTimer"},
                          .textList = {StringTableUtils::GetGlobalText("LP_BOOST_TAG_LP_TEXT", {multiplier})},
                          .changeDelay = 3});
    }
};
DESCRIBE(SpinButtonLPBoostBadgeController, View)

}

}
