/*
 * Turns clicks and changed values of elements into events for graphs. A click task finds its
 * element, clears the old listeners unless told otherwise, and adds the one that MakeListener
 * builds. The variants override MakeListener to choose another receiver or to read the event's
 * name later, and the button tasks put a label step before it. The last task does the same for
 * elements that report values. Listeners outlive the run of their task, so they hold copies and
 * references of what they need.
 */
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

// These tasks let graphs hear of what the player does to an element. They end at once; what they have added stays with
// the element.
namespace {

using SendEvent = Callback<void(const EventData&)>;

// To all graphs, or to those of one scene object.
SendEvent SenderTo(bool everyone, SceneObject* object) {
    // For everyone the object plays no part, so it may be null then.
    if (everyone) return GraphOwner::SendGlobalEvent;
    // Held as a Ref and tested at each event, because the object may be gone long before the
    // listener is. The event is then dropped.
    return [target = Ref(object)](const EventData& event) {
        if (target) MessageRouter::On(*target).Dispatch(GraphOwner::ON_CUSTOM_EVENT, event);
    };
}

// Returns false in any case, so that a Run can report and fail in one statement.
bool Refuse(const std::string& elementName, std::string_view what) {
    Fault("missing element", "[Context] {} is not exist or not {}", elementName, what);
    return false;
}

// Lets a click on the element send an event that carries the element.
template <class Form>
class ClickTask : public Form {
public:
    Parameter<std::string> eventName;
    Parameter<bool> ignoreReset;  // other listeners stay
    bool sendGlobal = false;

    std::string info() const override {
        return fmt::format("({0}) {1}.onClick {2} {3}{4}", ignoreReset ? "Additive" : "Reset", this->AgentText(),
                           ignoreReset ? "+=" : "=", Global(), eventName.Text());
    }

protected:
    std::string_view Global() const { return sendGlobal ? "(Global)" : ""; }

    // Receiver and name are both fixed when the task runs. Changing eventName or sendGlobal
    // afterwards doesn't alter a listener that is already there.
    virtual ContextAction MakeListener() {
        return [send = SenderTo(sendGlobal, this->GetAgent()->sceneObject),
                name = eventName.Get()](ContextElement& element) { send({name, 0, Ref(&element)}); };
    }
    void Listen(IContextClickable& element) {
        // Clearing comes first, or the new listener would go too. Without ignoreReset a repeated
        // run replaces the listener; with it the run adds to those that are there.
        if (!ignoreReset) element.RemoveAllListener();
        element.AddListenerOnClick(MakeListener());
    }
};

// What can't be clicked stays as it is.
class SetContextClickable : public ClickTask<AgentElementTask> {
    OBJECT(SetContextClickable)

protected:
    bool Run() override {
        // The result is true either way, so a graph can't tell from it whether a listener was
        // added.
        if (auto* const element = Find<IContextClickable>()) Listen(*element);
        return true;
    }
};
DESCRIBE(SetContextClickable, AgentElementTask, FIELDS(eventName, ignoreReset, sendGlobal))

// Sends to the graphs of another scene object, if it has any, the event that is named when the click comes.
class SetContextClickableFromOwner : public SetContextClickable {
    OBJECT(SetContextClickableFromOwner)

    Parameter<Ref<SceneObject>> ownerTransform;

protected:
    ContextAction MakeListener() override {
        SceneObject* const owner = ownerTransform.Get();
        // An owner without a GraphOwner would have nobody to receive the event, so the agent's own
        // scene object takes its place. This is settled when the task runs: a GraphOwner added to
        // the owner later changes nothing for this listener.
        const bool hears = owner && owner->Get<GraphOwner>();
        return [send = SenderTo(sendGlobal, hears ? owner : GetAgent()->sceneObject),
                name = ReadAtClick(this, [](const auto& task) { return task.eventName.Get(); })](
                   ContextElement& element) { send({name(), 0, Ref(&element)}); };
    }
};
DESCRIBE(SetContextClickableFromOwner, SetContextClickable, FIELDS(ownerTransform))

// The same for components too, see EventSender.
class SetContextClickableFromOwnerMeta : public SetContextClickable {
    OBJECT(SetContextClickableFromOwnerMeta)

    Parameter<Ref<SceneObject>> ownerTransform;

protected:
    ContextAction MakeListener() override {
        // Here the agent's object steps in only when no owner is named. A named one is kept even
        // if it has no graph, since components may be listening there.
        const Ref<SceneObject> named = ownerTransform.Get(), owner = named ? named : agentObject;
        return
            [owner, isGlobal = sendGlobal,
             name = ReadAtClick(this, [](const auto& task) { return task.eventName.Get(); })](ContextElement& element) {
                const EventData event{name(), 0, Ref(&element)};
                if (isGlobal) Korvane::EventSender::SendGlobalEvent(event);
                else Korvane::EventSender::SendEvent(owner, event);
            };
    }
};
DESCRIBE(SetContextClickableFromOwnerMeta, SetContextClickable, FIELDS(ownerTransform))

// Labels the button as well, if there is a key.
class ButtonTask : public ClickTask<NamedElementTask> {
    OBJECT(ButtonTask)

    static constexpr std::string_view TEXT_ELEMENT_NAME = "Text";

    // When it is empty the label keeps its text, but the click is still set up.
    Parameter<std::string> key;

protected:
    // Returns whether to go on.
    virtual bool SetLabel(ContextElement* label) = 0;
    virtual std::string GetKind() const { return "IContextClickable"; }
    // The label comes before the test for clicks, so an element that turns out not to be clickable
    // may already have its new text when the task fails.
    bool Run() override {
        ContextElement* const element = FindElement();
        if (!element) return Refuse(elementName, GetKind());
        if (!SetLabel(element->Find(TEXT_ELEMENT_NAME, false))) return false;
        auto* const clickable = element->Cast<IContextClickable>();
        if (!clickable) return Refuse(elementName, GetKind());
        Listen(*clickable);
        return true;
    }
};
DESCRIBE(ButtonTask, NamedElementTask, FIELDS(eventName, ignoreReset, sendGlobal, key))

class SimpleSetContextClickable : public ButtonTask {
    OBJECT(SimpleSetContextClickable)

    std::string info() const override {
        // An empty name also drops the slash: the texts Panel and Ok give "Panel/Ok", Panel alone
        // gives "Panel".
        const std::string name = ElementText();
        return fmt::format("({0}) {1}{2}{3}.onClick += {4}{5}", ignoreReset ? "Additive" : "Reset", AgentText(),
                           name.empty() ? "" : "/", name, Global(), eventName.Text());
    }

protected:
    std::string GetKind() const override { return fmt::format("IContextClickable({}}}", agentObject->name); }
    bool SetLabel(ContextElement* label) override {
        if (!key.Get().empty()) ContextUtils::SetGlobalText(label, key.Get());
        return true;
    }
};
DESCRIBE(SimpleSetContextClickable, ButtonTask)

// With the value at a path in the label.
class SimpleSetContextClickable1 : public ButtonTask {
    OBJECT(SimpleSetContextClickable1)

    Parameter<std::string> arg1;

protected:
    bool SetLabel(ContextElement* label) override {
        // The value is looked up even when there is no key to show it with. If it is missing the
        // task fails and the element's listeners stay untouched. The label gets the value of this
        // moment and doesn't follow later changes.
        const Value values[] = {FindArgument(arg1)};
        if (values[0].IsNone()) return false;
        if (!key.Get().empty()) ContextUtils::SetGlobalText(label, key.Get(), values);
        return true;
    }
};
DESCRIBE(SimpleSetContextClickable1, ButtonTask, FIELDS(arg1))

// Lets each new value of the element send an event that carries the value.
class SimpleSetContextListenable : public NamedElementTask {
    OBJECT_GENERIC(SimpleSetContextListenable)

    Parameter<std::string> eventName;
    bool sendGlobal = false;

    std::string info() const override {
        return fmt::format("(Reset) {0}.OnValueChanged = {1}{2}", AgentText(), sendGlobal ? "(Global)" : "",
                           eventName.Text());
    }

protected:
    bool Run() override {
        // At most one of the two attempts can match, as each compares its type with the class's
        // generic argument. For any type other than string and int both give false, and the
        // element is refused as if it weren't listenable.
        return ListenFor<std::string>() || ListenFor<int>() || Refuse(elementName, "IContextListenable");
    }

private:
    template <class T>
    bool ListenFor() {
        // Types are compared by address, so the search for the interface runs only for the type
        // that this class was made with.
        auto* const element = GetClass().argument == &TypeOf<T>() ? Find<IContextListenable<T>>() : nullptr;
        if (element)
            element->AddListener([send = SenderTo(sendGlobal, GetAgent()->sceneObject),
                                  name = eventName.Get()](T value) { send({name, 0, value}); });
        return element;
    }
};
DESCRIBE(SimpleSetContextListenable, NamedElementTask, FIELDS(eventName, sendGlobal))

}

}
