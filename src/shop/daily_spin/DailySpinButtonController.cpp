/*
 * Tells a tap from a hold: a press starts a timer, a release before its end spins once, and
 * letting it run out begins automatic spins. The root's bool is the gate for presses. A tap or a
 * stop of automatic spins clears it, and ForceStopAuto sets it again.
 */
#include "shop/daily_spin/DailySpinButtonController.h"

#include "engine/ui/pointer/Hold.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane::Shopping {

void DailySpinButtonController::OnPointerDown() {
    if (!Root().GetBool()) return;
    holding.Stop();
    if (!isAuto)
        return void(holding = TellWhenHeld(this, holdSeconds, Bind(this, &DailySpinButtonController::BeginAuto)));
    SetIsAuto(false);
    Root().SetBool(false);
}

void DailySpinButtonController::OnPointerUp() {
    // A release after the hold ran out, after a cancel or after a stopping press finds no timer,
    // and must not spin.
    if (!holding.IsRunning()) return;
    holding.Stop();
    Root().SetBool(false);
    Spin("UI_Spin_Start");
}

void DailySpinButtonController::BeginAuto() {
    SetIsAuto(true);
    Spin("UI_Spin_Auto");
}

void DailySpinButtonController::ForceStopAuto() {
    holding.Stop();
    SetIsAuto(false);
    Root().SetBool(true);
}

void DailySpinButtonController::SetIsAuto(bool value) {
    isAuto = value;
    SetGlobalText("Spin Text", isAuto ? "BUTTON_DAILY_SPIN_STOP" : "BUTTON_DAILY_SPIN_SPIN");
    SetActive("Auto Text", !isAuto);
}

void DailySpinButtonController::Spin(const char* sound) {
    GSManager::Play(sound);
    owner->Root().Send({"OnDailySpin"});
}

DESCRIBE(DailySpinButtonController, View, FIELDS(owner, holdSeconds),
         OPERATIONS(OnPointerDown, OnPointerUp, OnPointerCancel))

}
