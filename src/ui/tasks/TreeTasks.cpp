/*
 * Finds, removes, refreshes, shows and hides context elements for a graph. Tasks for one child
 * picked by index share ChildTask, which checks the index and passes the parent and the child to
 * Use. The tasks for visibility share ActivateElement, which finds the element, leaves the change
 * itself to Activate, and can put the whole run off until late update. The other tasks do their
 * work straight in Run.
 */
#include <fmt/format.h>

#include "core/objects/SetActiveMode.h"
#include "engine/base/Log.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class GetContextElement : public AgentElementTask {
    OBJECT(GetContextElement)

    Parameter<std::string> elementName;
    ContextSearchingType searchingType = ContextSearchingType::ChildrenSearch;
    Parameter<Ref<ContextElement>> saveAs;

    std::string info() const override {
        const std::string name = elementName.Text();
        return fmt::format("{0} = ({1}){2}{3}{4}", saveAs.Text(), TypeOf<ContextSearchingType>().Text(&searchingType),
                           AgentText(), name.empty() ? "" : "/", name);
    }

protected:
    bool Run() override {
        // The inner FindElement gives the element of the agent, where the search by name starts.
        // The task succeeds whatever the search returns, so a graph that needs the element must
        // test saveAs.
        saveAs = ContextUtils::FindElement(FindElement(), elementName.Get(), searchingType);
        return true;
    }
};
DESCRIBE(GetContextElement, AgentElementTask, FIELDS(elementName, searchingType, saveAs))

// Works on one of the elements below its agent, counted from the first or the last.
class ChildTask : public AgentElementTask {
    OBJECT(ChildTask)

    Parameter<int> index;
    Parameter<bool> fromLast;

protected:
    // Called by Run after the index has been checked; the parent comes along because removal goes
    // through it.
    virtual void Use(ContextElement& parent, ContextElement* child) = 0;
    bool Run() override {
        ContextElement& parent = *FindElement();
        const int count = parent.ChildCount(), place = index;
        // One check serves both directions, as count - 1 - place stays in range whenever place
        // does. Of 5 children, index 1 from the last is 5 - 1 - 1 = 3. Outside the range, as with
        // no children at all, the task fails and Use is not called.
        if (place < 0 || place >= count) return false;
        Use(parent, parent.GetChildElement(fromLast ? count - 1 - place : place));
        return true;
    }
};
DESCRIBE(ChildTask, AgentElementTask, FIELDS(index, fromLast))

class GetContextElementAt : public ChildTask {
    OBJECT(GetContextElementAt)

    Parameter<Ref<ContextElement>> saveAs;

    std::string info() const override { return fmt::format("{0} = {1}[{2}]", saveAs.Text(), AgentText(), index.Get()); }

protected:
    void Use(ContextElement&, ContextElement* child) override { saveAs = child; }
};
DESCRIBE(GetContextElementAt, ChildTask, FIELDS(saveAs))

class RemoveAtContextElement : public ChildTask {
    OBJECT(RemoveAtContextElement)

    std::string info() const override {
        return fmt::format("{0}.RemoveAt({1}{2})", AgentText(), fromLast ? "last - " : "", index.Text());
    }

protected:
    void Use(ContextElement& parent, ContextElement* child) override { parent.RemoveContextElement(child); }
};
DESCRIBE(RemoveAtContextElement, ChildTask)

class RemoveChildrenAtContextElement : public AgentElementTask {
    OBJECT(RemoveChildrenAtContextElement)

    std::string info() const override { return AgentText() + ".RemoveChildren"; }

protected:
    bool Run() override {
        ContextElement& parent = *FindElement();
        for (ContextElement* const child : parent.GetChildren()) parent.RemoveContextElement(child);
        return true;
    }
};
DESCRIBE(RemoveChildrenAtContextElement, AgentElementTask)

class UpdateContext : public AgentElementTask {
    OBJECT(UpdateContext)

    Parameter<bool> isForceUpdate;

    std::string info() const override {
        return fmt::format("{0}.UpdateContext({1})", AgentText(), isForceUpdate.Text());
    }

protected:
    bool Run() override {
        FindElement()->UpdateContext(isForceUpdate);
        return true;
    }
};
DESCRIBE(UpdateContext, AgentElementTask, FIELDS(isForceUpdate))

// Shows or hides the scene object of an element, at once or after all updates of the frame.
template <class Form>
class ActivateElement : public Form {
public:
    bool lateUpdate = false;

protected:
    virtual void Activate(SceneObject& object) const = 0;
    bool Run() override {
        ContextElement* const found = this->FindElement();
        if (found) Activate(*found->sceneObject);
        else Fault("missing element", "[Context] {} is not exist", this->ElementName());
        // The pointer turns into the result: the task fails when there is no element.
        return found;
    }
    // Run is reached through Finish, either now or at late update; with lateUpdate the task stays
    // unfinished until then.
    void OnExecute() override {
        if (lateUpdate) this->AtLateUpdate(&ActivateElement::Finish);
        else Finish();
    }

private:
    void Finish() {
        // The task may have been stopped while it waited for late update. Then nothing is switched
        // and EndAction is not called.
        if (this->IsRunning()) this->EndAction(Run());
    }
};

// Holds the shared flag for the two forms below, which differ in how their base finds the element.
template <class Form>
class SwitchElement : public ActivateElement<Form> {
public:
    Parameter<bool> setTo;

    std::string info() const override { return fmt::format("{0} {1}", this->ElementText(), setTo.Text()); }

protected:
    // setTo is read here and not at the start, so with lateUpdate its value at that later moment
    // counts.
    void Activate(SceneObject& object) const override { object.SetActive(setTo); }
};

class SetContextActive1 : public SwitchElement<ElementTask> {
    OBJECT(SetContextActive1)
};
DESCRIBE(SetContextActive1, ElementTask, FIELDS(setTo, lateUpdate))

class SimpleSetContextActive1 : public SwitchElement<NamedElementTask> {
    OBJECT(SimpleSetContextActive1)
};
DESCRIBE(SimpleSetContextActive1, NamedElementTask, FIELDS(setTo, lateUpdate))

class SimpleSetContextActive : public ActivateElement<NamedElementTask> {
    OBJECT(SimpleSetContextActive)

    SetActiveMode setTo = SetActiveMode::Toggle;

    std::string info() const override {
        return fmt::format("{0} {1}", TypeOf<SetActiveMode>().Text(&setTo), ElementText());
    }

protected:
    void Activate(SceneObject& object) const override { SetActivity(object, setTo); }
};
DESCRIBE(SimpleSetContextActive, NamedElementTask, FIELDS(setTo, lateUpdate))

}

}
