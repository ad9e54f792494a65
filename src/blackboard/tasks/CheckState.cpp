/*
 * Answers questions of graphs about the state of the running program: the spin, scene objects, the
 * pointer, bundles, the platform and the player. Nearly all of them read the present state anew in
 * OnCheck. CheckMouseDown is the one that remembers something between checks:
 * PointerMessageDispatcher turns pointer events into messages to its scene object, and these set
 * or clear the time of the press. The checks on the player read fixed blackboard paths and have to
 * give an answer even while the variables are missing.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/screen/TargetPlatform.h"
#include "core/spin/SpinSequenceSource.h"
#include "engine/files/Preferences.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/pointer/InputComponent.h"
#include "graph/MessageRouter.h"
#include "graph/tasks/ConditionTask.h"

namespace RedoDoror::Tasks::Conditions {

namespace {

using namespace BlackboardUtils;

class CheckSlotSequence : public ConditionTask {
    OBJECT(CheckSlotSequence)

    Parameter<SpinState> spinState;
    Parameter<SpinState> condition;

    std::string info() const override { return fmt::format("{0} >= {1}", spinState.Text(), condition.Text()); }

protected:
    // Rests on the order of the SpinState values: it is also true for every state after the
    // condition, so a new state must be put in its right place.
    bool OnCheck() override { return spinState.Get() >= condition.Get(); }
};
DESCRIBE(CheckSlotSequence, ConditionTask, FIELDS(spinState, condition))

class CheckSceneObjectName : public ConditionTask {
    OBJECT(CheckSceneObjectName)

    Parameter<Ref<SceneObject>> valueA;
    Parameter<std::string> valueB;

    std::string info() const override { return valueA.Text() + ".name == " + valueB.Text(); }

protected:
    bool OnCheck() override {
        const SceneObject* const object = valueA.Get();
        // Without an object the answer is false, even when the name to compare with is empty.
        return object && object->name == valueB.Get();
    }
};
DESCRIBE(CheckSceneObjectName, ConditionTask, FIELDS(valueA, valueB))

class CheckAnimatorActive : public ConditionOn<Animator> {
    OBJECT(CheckAnimatorActive)

    std::string info() const override {
        // The text can be asked for while no agent is set, whereas OnCheck counts on having one.
        return fmt::format("<b>{}</b>.animator is active", agent ? agent->sceneObject->name : "NULL");
    }

protected:
    bool OnCheck() override { return agent->IsActive(); }
};
DESCRIBE(CheckAnimatorActive, ConditionTask)

// Tells the graphs of its scene object what a pointer does to it.
class PointerMessageDispatcher : public InputComponent {
    OBJECT(PointerMessageDispatcher)

    static constexpr std::string_view DOWN = "OnPointerDown", UP = "OnPointerUp", EXIT = "OnPointerExit";

    void OnPress(PointerEvent&) override { Tell(DOWN); }
    void OnRelease(PointerEvent&) override { Tell(UP); }
    void OnExit(PointerEvent&) override { Tell(EXIT); }

private:
    void Tell(std::string_view message) { MessageRouter::On(*sceneObject).Dispatch(message, {std::string(message)}); }
};
DESCRIBE(PointerMessageDispatcher, InputComponent)

// Whether the agent has been held down for a while.
class CheckMouseDown : public ConditionOn<SceneObject> {
    OBJECT(CheckMouseDown)

    Parameter<float> delay;  // real seconds

    std::string info() const override {
        return fmt::format("MouseDown {} sec", pressedAt ? World::Current().clock.realTime - *pressedAt : 0);
    }

protected:
    // The agent need not be prepared in content: the dispatcher is added where it is missing.
    bool OnInit() override { return agent->GetOrAdd<PointerMessageDispatcher>(); }
    std::span<const std::string_view> GetMessages() const override {
        // Static, because the span that is returned only points to the names and must outlive the
        // call.
        static constexpr std::string_view MESSAGES[] = {PointerMessageDispatcher::DOWN, PointerMessageDispatcher::UP,
                                                        PointerMessageDispatcher::EXIT};
        return MESSAGES;
    }
    void OnMessage(const EventData& message) override {
        // Each of the three messages ends the present hold, and DOWN then begins a new one.
        // Leaving the object thus counts like a release, and coming back with the pointer still
        // down doesn't resume the hold.
        pressedAt.reset();
        if (message.name == PointerMessageDispatcher::DOWN) pressedAt = World::Current().clock.realTime;
    }
    // With a press at 10 and a delay of 2 this turns true just after 12, not at 12 itself, and
    // stays true until the pointer is released or leaves.
    bool OnCheck() override { return pressedAt && World::Current().clock.realTime - *pressedAt > delay; }

private:
    std::optional<double> pressedAt;
};
DESCRIBE(CheckMouseDown, ConditionTask, FIELDS(delay))

class CheckLoadedAssetBundle : public ConditionTask {
    OBJECT(CheckLoadedAssetBundle)

    Parameter<std::string> bundleName;

    std::string info() const override { return fmt::format("Is Loaded AssetBundle({0})", bundleName.Text()); }

protected:
    bool OnCheck() override { return AssetBundleManager::GetLoadedAssetBundle(bundleName.Get()); }
};
DESCRIBE(CheckLoadedAssetBundle, ConditionTask, FIELDS(bundleName))

class CheckPlatform : public ConditionTask {
    OBJECT(CheckPlatform)

    TargetPlatform platform{};

    std::string info() const override { return "Check( " + TypeOf<TargetPlatform>().Text(&platform) + " )"; }

protected:
    bool OnCheck() override { return IsForThisPlatform(platform); }
};
DESCRIBE(CheckPlatform, ConditionTask, FIELDS(platform))

class CheckLoginCount : public ConditionTask {
    OBJECT(CheckLoginCount)

    Parameter<int> value;

protected:
    // A missing count is taken as 0, so a value of 0 also matches while there is no such variable.
    bool OnCheck() override { return FindVariable<int>("/me/loginCount").Or(0) == value; }
};
DESCRIBE(CheckLoginCount, ConditionTask, FIELDS(value))

// The first login of a player whom an advertisement has brought.
class CheckAdjustFTUE : public ConditionTask {
    OBJECT(CheckAdjustFTUE)

protected:
    bool OnCheck() override {
        static constexpr std::string_view KEYS[] = {"AdjustCampaignKey", "AdjustAdgroupKey", "AdjustCreativeKey",
                                                    "AdjustFbInstallReferrerKey"};
        // A missing count is taken as 0 and passes as a first login. After that one filled key of
        // the four is enough, and the preferences aren't read at all for later logins.
        return FindVariable<int>("/me/loginCount").Or(0) <= 1 &&
               std::any_of(std::begin(KEYS), std::end(KEYS),
                           [](std::string_view key) { return !Preferences::Current().GetText(key).empty(); });
    }
};
DESCRIBE(CheckAdjustFTUE, ConditionTask)

// A new player, without experience and without an account elsewhere.
class CheckFriendInviteLinkUser : public ConditionTask {
    OBJECT(CheckFriendInviteLinkUser)

protected:
    bool OnCheck() override {
        const Blackboard* const main = MainBlackboard::Get();
        const auto needed = FindVariable<int64_t>("/me/requiredExp"),
                   most = FindVariable<int64_t>("/me/requiredExpMax");
        // A missing level becomes 0 and fails. When the experience still needed equals the most
        // that is needed, none has been earned: 100 of 100 passes, 90 of 100 doesn't. Both
        // variables must exist, or two missing ones could pass as equal.
        return main && !main->GetVariable("ssoAccountInfo") && FindVariable<int>("/me/level").Or(0) == 1 && needed &&
               most && *needed == *most;
    }
};
DESCRIBE(CheckFriendInviteLinkUser, ConditionTask)

}

}
