/*
 * Lets the states of an animator reach beyond it: destroying or pooling the object, sending
 * events, closing a popup, resetting triggers, setting variables and changing the sound mix. The
 * animator calls the enter and leave hooks of a shared base, which picks one of the two by a flag
 * and passes on to the single method that each action overrides. The actions keep nothing between
 * calls but their settings. What they act on comes from the animator handed in, from a global
 * manager or from an asset they refer to.
 */
#include "core/events/MessageDispatcher.h"
#include "core/graph/OperationUtils.h"
#include "core/pools/PooledObject.h"
#include "core/variables/VariableAsset.h"
#include "engine/motion/animator/Animator.h"
#include "graph/BlackboardHolder.h"
#include "graph/GraphOwner.h"
#include "slot/engine/content/ContentDispatchers.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/popup/PopupManager.h"

// What the states of animators can do to the rest of the game.
namespace RedoDoror::IoC::AnimatorBehaviour {

// Acts once: when its state is entered, or else when that is left.
class StateAction : public StateBehaviour {
    OBJECT(StateAction)

    bool atExit = false;

    // Both hooks are final, so a derived action supplies only Act and the choice of the moment
    // stays in this class.
    void OnEnter(Animator& animator, const PlayingState&) final {
        if (!atExit) Act(animator);
    }
    void OnLeave(Animator& animator, const PlayingState&) final {
        if (atExit) Act(animator);
    }

private:
    virtual void Act(Animator& animator) = 0;
};
DESCRIBE(StateAction, StateBehaviour, FIELDS(atExit))

class DestroySceneObject : public StateAction {
    OBJECT(DestroySceneObject)

    void Act(Animator& animator) override { Destroy(animator.sceneObject); }
};
DESCRIBE(DestroySceneObject, StateAction)

class ReturnToPoolSceneObject : public StateAction {
    OBJECT(ReturnToPoolSceneObject)

    void Act(Animator& animator) override {
        // Leaves the method as soon as the object has gone back, so the fault below is reached
        // only where no PooledObject sits beside the animator.
        if (auto* const pooled = animator.Get<PooledObject>()) return pooled->ReturnToPool();
        Fault("missing component", "{} belongs to no pool", animator.sceneObject->Path());
    }
};
DESCRIBE(ReturnToPoolSceneObject, StateAction)

// To the graph beside the animator, or to all graphs.
class SendEvent : public StateAction {
    OBJECT(SendEvent)

    bool isLocalEvent = false;
    std::string eventName;

    void Act(Animator& animator) override {
        // Global is the default. A local event is dropped without notice if the animator's object
        // has no GraphOwner.
        if (!isLocalEvent) GraphOwner::SendGlobalEvent({eventName});
        else if (auto* const owner = animator.Get<GraphOwner>()) owner->SendEvent({eventName});
    }
};
DESCRIBE(SendEvent, StateAction, FIELDS(isLocalEvent, eventName))

class SendMetaUIEvent : public StateAction {
    OBJECT(SendMetaUIEvent)

    bool isLocalEvent = false;
    std::string eventName;

    void Act(Animator& animator) override {
        // The same choice as in SendEvent, but by way of the meta UI dispatcher: a message for
        // everyone, or a call to the component on this object, if there is one.
        if (!isLocalEvent) MessageDispatcher::Dispatch(MetaUIEventDispatcher::ON_META_UI_EVENT, {eventName});
        else if (auto* const bridge = animator.Get<MetaUIEventDispatcher>()) bridge->Dispatch({eventName});
    }
};
DESCRIBE(SendMetaUIEvent, StateAction, FIELDS(isLocalEvent, eventName))

// Ends the popup that it stands on, and tells the graph of that one's "caller".
class CloseContentPopup : public StateAction {
    OBJECT(CloseContentPopup)

    std::string eventName;

    void Act(Animator& animator) override {
        if (const auto& popups = PopupManager::Instance()) popups->Close();
        // Has to come before Destroy, because the caller is looked up on the blackboard of the
        // popup itself.
        if (!eventName.empty()) TellCaller(*animator.sceneObject);
        Destroy(animator.sceneObject);
    }

private:
    // Each step may come up empty: no blackboard, no such variable, no object in it, or no
    // GraphOwner on that object. Then no event is sent, and the popup is still destroyed.
    void TellCaller(SceneObject& popup) const {
        const Blackboard* const blackboard = Blackboard::Of(popup);
        const Variable* const variable = blackboard ? blackboard->GetVariable("caller") : nullptr;
        const auto caller = variable ? variable->GetValue().To<Ref<SceneObject>>() : nullptr;
        if (auto* const owner = caller ? caller->Get<GraphOwner>() : nullptr) owner->SendEvent({eventName});
    }
};
DESCRIBE(CloseContentPopup, StateAction, FIELDS(eventName))

class ResetTrigger : public StateAction {
    OBJECT(ResetTrigger)

    std::string parameter;
    int parameterHashId = 0;  // in place of an empty name

    void Act(Animator& animator) override {
        // A name wins over the hash when both are set.
        animator.ResetTrigger(parameter.empty() ? NameHash(parameterHashId) : NameHash(parameter));
    }
};
DESCRIBE(ResetTrigger, StateAction, FIELDS(parameter, parameterHashId))

class SetVariableBool : public StateAction {
    OBJECT(SetVariableBool)

    Ref<VariableBool> boolValue;
    BoolSetModes setTo = BoolSetModes::False;

    // The current value goes in along with the mode, so the new one can depend on it. Needs
    // boolValue to be assigned.
    void Act(Animator&) override { boolValue->SetValue(OperationUtils::Operate(boolValue->value, setTo)); }
};
DESCRIBE(SetVariableBool, StateAction, FIELDS(boolValue, setTo))

class TransitionSnapshot : public StateAction {
    OBJECT(TransitionSnapshot)

    std::string snapshotName;
    float timeToReach = 0;

    void Act(Animator&) override { GSManager::TransitionTo(snapshotName, timeToReach); }
};
DESCRIBE(TransitionSnapshot, StateAction, FIELDS(snapshotName, timeToReach))

}
