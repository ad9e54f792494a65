#pragma once

#include "blackboard/BlackboardUtils.h"
#include "graph/tasks/ActionTask.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror::Tasks::Actions {

// The frame of the tasks that bind elements of the user interface to blackboards and texts. They do their work within
// the update that starts them. An element that is missing or can't do what is asked makes them fail, with a line in
// the log at most.
//
// How a task reaches its element is the base that it takes: AgentElementTask, ElementTask or NamedElementTask.
class ContextTask : public ActionTask {
    OBJECT(ContextTask)

protected:
    // Does the work; returns whether it succeeded.
    virtual bool Run() = 0;
    void OnExecute() override { EndAction(Run()); }

    virtual ContextElement* FindElement() const = 0;
    // The element as one that can do that, null when it can't.
    template <class Property>
    Property* Find() const {
        ContextElement* const found = FindElement();
        return found ? found->Cast<Property>() : nullptr;
    }
    // The same, with an error in the log when it can't.
    template <class Property>
    Property* Expect(std::string_view what = FullName<Property>()) const {
        Property* const found = Find<Property>();
        if (!found) ReportNo(what);
        return found;
    }
    // The element as a description shows it, and as the log calls it.
    virtual std::string ElementText() const = 0;
    virtual std::string ElementName() const;

    bool FindAgent(SceneObject* object) override { return agentObject = object; }
    ContextElement* FindAgentElement() const { return agentObject ? agentObject->Get<ContextElement>() : nullptr; }
    std::string AgentText() const { return IsElsewhere() ? on.Text() : "Owner"; }
    // Where the paths of arguments begin.
    Blackboard* GetAgentBlackboard() const { return IsElsewhere() ? Blackboard::Of(*agentObject) : GetBlackboard(); }
    // None when there is none, which is logged.
    Value FindArgument(const Parameter<std::string>& path) const {
        return BlackboardUtils::FindValue(GetAgentBlackboard(), path.Get());
    }

    Ref<SceneObject> agentObject;

private:
    void ReportNo(std::string_view what) const;
};

// For a listener, which lasts as long as its element: reads a value of the task anew each time, and goes by the one
// that it began with once the task is gone.
template <class T, class Read>
auto ReadAtClick(T* task, Read read) {
    return [alive = Ref(task), read, first = read(*task)] { return alive ? read(*alive) : first; };
}

// Works on the element that is its agent.
class AgentElementTask : public ContextTask {
    OBJECT(AgentElementTask)

protected:
    bool FindAgent(SceneObject* object) override { return object && ContextTask::FindAgent(object) && FindElement(); }
    ContextElement* FindElement() const override { return FindAgentElement(); }
    std::string ElementText() const override { return AgentText(); }
};

// Works on an element that the graph has at hand.
class ElementTask : public ContextTask {
    OBJECT(ElementTask)

    Parameter<Ref<ContextElement>> element;

protected:
    ContextElement* FindElement() const override { return element.Get(); }
    std::string ElementText() const override { return element.Text(); }
};

// Works on any element below the one of its agent.
class NamedElementTask : public ContextTask {
    OBJECT(NamedElementTask)

    Parameter<std::string> elementName;
    ContextSearchingType searchingType = ContextSearchingType::ChildrenSearch;

protected:
    ContextElement* FindElement() const override {
        return ContextUtils::FindElement(FindAgentElement(), elementName.Get(), searchingType);
    }
    std::string ElementText() const override { return elementName.Text(); }
    std::string ElementName() const override { return FindElement() ? ContextTask::ElementName() : elementName.Get(); }
};

}
