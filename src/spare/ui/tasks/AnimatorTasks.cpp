/*
 * Lets graphs drive an animator or a player that sits on a context element. The tasks for
 * animators share one way to name a parameter, which ends in a NameHash. The bool, int and trigger
 * tasks apply it at once, through a common Run that finds the animator and calls their Set. The
 * click task instead stores it in a listener that fires later. The play tasks at the end share
 * only the lookup of a player and report whether there was one.
 */
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/motion/animator/Animator.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Names a parameter of an animator: by its name or, without one, by the number that stands for it.
class ParameterTask : public NamedElementTask {
    OBJECT(ParameterTask)

    Parameter<std::string> parameter;
    // Counts only while the name is empty.
    Parameter<int> parameterHashID;

protected:
    // The name wins over the number: with "Open" and 7 the hash is made from "Open", with "" and 7
    // it is made from the 7 itself.
    NameHash GetHash() const {
        const std::string name = parameter;
        return name.empty() ? NameHash(parameterHashID.Get()) : NameHash(name);
    }
    // Makes the same choice as GetHash, but by the texts, so that the description shows the one in
    // use.
    std::string ParameterText() const { return parameter.Text().empty() ? parameterHashID.Text() : parameter.Text(); }
};
DESCRIBE(ParameterTask, NamedElementTask, FIELDS(parameter, parameterHashID))

// Succeeds in any case. What is missing stands in the log.
class AnimatorTask : public ParameterTask {
protected:
    // Run calls this only with an animator that it has found, so the overrides needn't check for
    // one.
    virtual void Set(Animator& animator, NameHash name) = 0;
    bool Run() override {
        const ContextElement* const element = FindElement();
        auto* const animator = element ? element->Get<Animator>() : nullptr;
        // An element without an animator and an element that isn't there are told apart, because
        // they are reported in different ways.
        if (animator) Set(*animator, GetHash());
        else if (element) Log::Error("{} Doesn't have animator", elementName.Get());
        else Fault("missing element", "[Context] {} is not exist", elementName.Get());
        return true;
    }
};

class SimpleSetAnimatorParameterBool : public AnimatorTask {
    OBJECT(SimpleSetAnimatorParameterBool)

    Parameter<bool> setTo;

    std::string info() const override {
        return fmt::format("{0}.animator.SetBool {1} to {2}", ElementText(), ParameterText(), setTo.Text());
    }

protected:
    void Set(Animator& animator, NameHash name) override { animator.SetBool(name, setTo); }
};
DESCRIBE(SimpleSetAnimatorParameterBool, ParameterTask, FIELDS(setTo))

class SimpleSetAnimatorParameterInt : public AnimatorTask {
    OBJECT(SimpleSetAnimatorParameterInt)

    Parameter<int> setTo;

    std::string info() const override {
        return fmt::format("{0}.animator.SetInt {1} to {2}", ElementText(), ParameterText(), setTo.Text());
    }

protected:
    void Set(Animator& animator, NameHash name) override { animator.SetInt(name, setTo); }
};
DESCRIBE(SimpleSetAnimatorParameterInt, ParameterTask, FIELDS(setTo))

class SimpleSetAnimatorParameterTrigger : public AnimatorTask {
    OBJECT(SimpleSetAnimatorParameterTrigger)

    std::string info() const override {
        return fmt::format("{0}.animator.SetTrigger {1}", ElementText(), ParameterText());
    }

protected:
    void Set(Animator& animator, NameHash name) override { animator.SetTrigger(name); }
};
DESCRIBE(SimpleSetAnimatorParameterTrigger, ParameterTask)

// Lets a click on one element fire a trigger on the animator of another one.
class SetContextClickableToAnimatorSetTrigger : public ParameterTask {
    OBJECT(SetContextClickableToAnimatorSetTrigger)

    Parameter<std::string> targetElementName;
    ContextSearchingType targetSearchingType = ContextSearchingType::ChildrenSearch;
    Parameter<bool> ignoreReset;  // other listeners stay

    std::string info() const override {
        return fmt::format("({0}) {1}.onClick += {2}.SetTrigger({3})", ignoreReset ? "Additive" : "Reset",
                           ElementText(), targetElementName.Text(), ParameterText());
    }

protected:
    // Unlike the tasks above, this one fails when its element is missing or can't be clicked. A
    // missing target doesn't count as a failure: the listener is added all the same and does
    // nothing when clicked.
    bool Run() override {
        auto* const button = Find<IContextClickable>();
        if (!button) {
            Fault("missing element", "[Context] {} is not exist or not IContextClickable", elementName.Get());
            return false;
        }
        // This has to come before the new listener is added, or it would be removed as well.
        if (!ignoreReset) button->RemoveAllListener();
        // The target is searched once, now, starting from the agent's element and not from the
        // button. An element that appears under that name later isn't picked up.
        const Ref<ContextElement> target =
            ContextUtils::FindElement(FindAgentElement(), targetElementName.Get(), targetSearchingType);
        button->AddListenerOnClick(
            [hash = ReadAtClick(this, [](const auto& task) { return task.GetHash(); }), target](ContextElement&) {
                auto* const animator = target ? target->Get<Animator>() : nullptr;
                if (animator) animator->SetTrigger(hash());
            });
        return true;
    }
};
DESCRIBE(SetContextClickableToAnimatorSetTrigger, ParameterTask,
         FIELDS(targetElementName, targetSearchingType, ignoreReset))

template <class Form>
class PlayElement : public Form {
protected:
    // The pointer turns into the result: true if there was a player to start, false if not. It
    // says nothing about when the playing ends.
    bool Run() override {
        auto* const player = this->template Expect<IContextPlayer>();
        if (player) player->Play();
        return player;
    }
};

class SetContextActionListPlayerPlay : public PlayElement<AgentElementTask> {
    OBJECT(SetContextActionListPlayerPlay)

    std::string info() const override { return "Play ActionListPlayer"; }
};
DESCRIBE(SetContextActionListPlayerPlay, AgentElementTask)

class SimpleSetContextActionListPlayerPlay : public PlayElement<NamedElementTask> {
    OBJECT(SimpleSetContextActionListPlayerPlay)

    std::string info() const override { return ElementText() + ".ActionListPlayer Play"; }
};
DESCRIBE(SimpleSetContextActionListPlayerPlay, NamedElementTask)

}

}
