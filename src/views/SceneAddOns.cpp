/*
 * Components and animator state behaviours that are driven by their fields, by engine callbacks
 * and by named operations. They work independently of each other: some carry a blackboard value or
 * a toggle's state over to an animator or the sibling order, others set visibility, end particles,
 * or pass on input, spins and state changes. Two of them look beside themselves for what their
 * fields leave empty.
 */
#include "core/screen/TargetPlatform.h"
#include "engine/motion/animator/Animator.h"
#include "engine/motion/animator/StateBehaviour.h"
#include "engine/motion/particles/Particles.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/control/Toggle.h"
#include "events/EventSender.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"

// Small things that content adds to scene objects and to the states of their animators. No code names them.
namespace Korvane {

namespace {

// Tells an animator how the tier in a blackboard looks, from when the blackboard has one.
class ContextTierSetter : public Component {
    OBJECT(ContextTierSetter)

    Ref<Blackboard> bb;
    Ref<Animator> animator;  // both are those beside it when there are none
    std::string bbValueKey = "tierGroup", keyName = "Tier";

    void OnEnable() override {
        if (!bb) bb = Blackboard::Of(*sceneObject);
        if (!animator) animator = Get<Animator>();
        if (bb && animator) Watch();
    }
    void OnDisable() override {
        // Ends a Watch that is still polling, so that it can't subscribe after the component is
        // disabled. If it never found the variable, there is nothing to unlisten.
        StopRoutines();
        if (tierGroup) tierGroup.Get()->Unlisten(Bind(this, &Self::OnUpdateTierGroup));
    }

private:
    // Looks at once and then every 0.1 seconds, because the variable may be created after this
    // component is enabled. The loop also ends when the blackboard is gone, possibly with nothing
    // found, hence the check after it. Show gives the animator the present value, since listening
    // only brings later changes.
    Routine Watch() {
        while (bb && !(tierGroup = BlackboardUtils::FindVariable<int>(bb, bbValueKey))) co_await Seconds(0.1f);
        if (!tierGroup) co_return;
        tierGroup.Get()->Listen(Bind(this, &Self::OnUpdateTierGroup));
        Show();
    }
    void OnUpdateTierGroup(Variable&) { Show(); }
    void Show() const { animator->SetInt(keyName, *tierGroup); }

    VariableOf<int> tierGroup;
};
DESCRIBE(ContextTierSetter, Component, FIELDS(bb, animator, bbValueKey, keyName))

class CommonParticleController : public Component {
    OBJECT(CommonParticleController)

    bool destroyOnFinish = false;

    void OnFirstFrame() override {
        if (destroyOnFinish) EndWithParticles();
    }

private:
    // Waits for one duration, stops the particles, and destroys the object only when none is
    // alive, so that the last ones aren't cut off.
    Routine EndWithParticles() {
        const Ref particles(Get<Particles>());
        co_await Seconds(particles->duration);
        particles->Stop();
        while (particles->IsAlive()) co_await NextFrame();
        Destroy(*sceneObject);
    }
};
DESCRIBE(CommonParticleController, Component, FIELDS(destroyOnFinish))

// Puts a tab that is chosen over its siblings, or under them.
class ContextToggleSiblingAddOn : public Component {
    OBJECT(ContextToggleSiblingAddOn)

    Ref<Toggle> toggle;  // the one beside it when there is none
    bool isLastSibling = true;

    void OnFirstFrame() override {
        if (!toggle) toggle = Get<Toggle>();
        toggle->onChanged.listeners.Add(Bind(this, &Self::OnSelectContext));
        // An earlier OnEnable did nothing if the toggle hadn't been looked up yet, so the present
        // state is applied here.
        OnEnable();
    }
    void OnEnable() override {
        if (toggle) OnSelectContext(toggle->IsOn());
    }

private:
    void OnSelectContext(bool isSelect) {
        const SceneObject* const parent = sceneObject->GetParent();
        // With five children the last index is 4, and the other choice is index 0. A tab that is
        // deselected keeps its place until another one moves.
        if (isSelect && parent)
            sceneObject->SetIndex(isLastSibling ? static_cast<int>(parent->GetChildren().size()) - 1 : 0);
    }
};
DESCRIBE(ContextToggleSiblingAddOn, Component, FIELDS(toggle, isLastSibling))

class PlatformInputField : public InputField {
    OBJECT(PlatformInputField)

    SceneEvent<std::string> onEndInput;
    bool isSequenceChat = false, isClearEndEdit = false;  // for a phone's own keyboard

    // Hands the listeners the field's whole present text, not just what was typed last.
    void OnPlatformEndEdit() { onEndInput(GetText()); }
};
DESCRIBE(PlatformInputField, InputField, FIELDS(onEndInput, isSequenceChat, isClearEndEdit),
         OPERATIONS(OnPlatformEndEdit))

class PlatformEditorToggle : public Component {
    OBJECT(PlatformEditorToggle)

    TargetPlatform platform{};
    bool platformActivate = false;  // whether it shows on those platforms, or on the others
    bool isEditorActivate = false;  // the same while content is edited

    // Active when both sides agree: on a listed platform with platformActivate true, or on another
    // platform with it false. It is decided once, at creation.
    void OnCreate() override { sceneObject->SetActive(IsForThisPlatform(platform) == platformActivate); }
};
DESCRIBE(PlatformEditorToggle, Component, FIELDS(platform, platformActivate, isEditorActivate))

class SlotMachineStatusUpdater : public Component {
    OBJECT(SlotMachineStatusUpdater)

    void Init() { EndTurn(); }
    // The flag belongs to BlackboardQueryUtils and not to this component, so with several updaters
    // the last call counts. A BeginTurn without its EndTurn leaves it set until some Init or
    // EndTurn.
    void BeginTurn() { BlackboardQueryUtils::IsSpin.Set(true); }
    void EndTurn() { BlackboardQueryUtils::IsSpin.Set(false); }
};
DESCRIBE(SlotMachineStatusUpdater, Component, OPERATIONS(Init, BeginTurn, EndTurn))

class SendEventMetaStateMachine : public StateBehaviour {
    OBJECT(SendEventMetaStateMachine)

    bool atExit = false, isGlobalEvent = false;
    std::string eventType, eventName;

    // Exactly one of the two callbacks sends, as atExit says, so a pass through the state gives
    // one event and not two.
    void OnEnter(Animator& animator, const PlayingState&) override {
        if (!atExit) Tell(animator);
    }
    void OnLeave(Animator& animator, const PlayingState&) override {
        if (atExit) Tell(animator);
    }

private:
    void Tell(const Animator& animator) const {
        // The type travels as its own argument and the name inside the event data. An event that
        // isn't global goes to the object of the animator that plays the state, as the behaviour
        // has no scene object to name itself.
        if (isGlobalEvent) EventSender::SendGlobalEvent(eventType, {eventName});
        else EventSender::SendEvent(animator.sceneObject, eventType, {eventName});
    }
};
DESCRIBE(SendEventMetaStateMachine, StateBehaviour, FIELDS(atExit, isGlobalEvent, eventType, eventName))

class MetaPlayGameSound : public StateBehaviour {
    OBJECT(MetaPlayGameSound)

    std::string id;
    std::string checkVariableKey;  // changes nothing: it plays always

    // Nothing here reacts to leaving the state, so a long sound isn't stopped by it.
    void OnEnter(Animator&, const PlayingState&) override { GSManager::Play(id); }
};
DESCRIBE(MetaPlayGameSound, StateBehaviour, FIELDS(id, checkVariableKey))

}

}
