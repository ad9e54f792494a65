#include "blackboard/BlackboardUtils.h"
#include "core/events/InGameBehaviour.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"

namespace RedoDoror {

// Lets the player use the canvas group or control beside it only between spins, as the InGameBehaviour beside it tells.
// Under auto spin the next one is always near.
class InGameMetaUIInteractable : public Component {
    OBJECT(InGameMetaUIInteractable)

    void OnCreate() override {
        auto& game = *Ref(Get<InGameBehaviour>());
        using Self = InGameMetaUIInteractable;
        for (auto* const end : {&game.onSystemReset, &game.onExitGame, &game.onLeaveGame})
            end->listeners.Add(Bind(this, &Self::Finalized));
        for (auto* const ready : {&game.onReadyGame, &game.onFailSpin})
            ready->listeners.Add(Bind(this, &Self::ActiveMetaUI));
        for (auto* const busy : {&game.onEnterGame, &game.onSpinButton, &game.onEnterTurn})
            busy->listeners.Add(Bind(this, &Self::InActiveMetaUI));
        game.onExitTurn.listeners.Add(Bind(this, &Self::ExitTurn));
        autoSpin = BlackboardUtils::GetOrCreateVariable<bool>("./autoSpin");
        if (autoSpin) autoSpin.Get()->Listen(Bind(this, &Self::OnAutoSpin));
    }

    bool AutoSpin() const { return autoSpin.Or(false); }

    void InActiveMetaUI() { SetInteractable(false); }
    void ActiveMetaUI() { SetInteractable(true); }
    void ExitTurn() {
        waitsForNextTurn = AutoSpin();
        if (!waitsForNextTurn) ActiveMetaUI();
    }
    // Nothing changes any more until it is awakened.
    void Finalized() {
        InActiveMetaUI();
        readOnly = true;
    }
    void AwakeMetaUI() {
        readOnly = false;
        ActiveMetaUI();
    }

private:
    // It has ended in the pause between two turns.
    void OnAutoSpin(Variable&) {
        if (waitsForNextTurn) ExitTurn();
    }

    void SetInteractable(bool interactable) {
        waitsForNextTurn = false;
        if (readOnly) return;
        if (CanvasGroup* const group = Get<CanvasGroup>()) group->SetInteractable(interactable);
        else Ref(Get<Control>())->SetInteractable(interactable);
    }

    VariableOf<bool> autoSpin;
    bool waitsForNextTurn = false, readOnly = false;
};

DESCRIBE(InGameMetaUIInteractable, Component,
         OPERATIONS(InActiveMetaUI, ActiveMetaUI, ExitTurn, Finalized, AwakeMetaUI))

}
