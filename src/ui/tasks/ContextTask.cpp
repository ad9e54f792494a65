/*
 * Holds what the element tasks share for naming their element and logging a failure, describes
 * their bases, and defines two tasks that succeed without doing anything else.
 */
#include "ui/tasks/ContextTask.h"

#include <fmt/format.h>

#include "engine/base/Log.h"

namespace RedoDoror::Tasks::Actions {

std::string ContextTask::ElementName() const {
    const ContextElement* const found = FindElement();
    // Without an element there is no context name, so the text from the graph stands in.
    return found ? found->ContextName() : ElementText();
}

void ContextTask::ReportNo(std::string_view what) const {
    // Keeps what follows the last dot: "A.B" gives "B". Without a dot, rfind returns npos, which
    // plus 1 wraps to 0, so the whole name stays.
    Fault("missing element", "[Context] {} is not {}", ElementName(), what.substr(what.rfind('.') + 1));
}

DESCRIBE(ContextTask, ActionTask)
DESCRIBE(AgentElementTask, ContextTask)
DESCRIBE(ElementTask, ContextTask, FIELDS(element))
DESCRIBE(NamedElementTask, ContextTask, FIELDS(elementName, searchingType))

namespace {

// Marks left in graphs by who made them. They do nothing.
class LogMessage : public ActionTask {
    OBJECT(LogMessage)

    Parameter<std::string> logMessage;
    Parameter<bool> isError;

    std::string info() const override { return fmt::format("Debug Log({0})", logMessage.Text()); }

protected:
    void OnExecute() override { EndAction(); }
};
DESCRIBE(LogMessage, ActionTask, FIELDS(logMessage, isError))

class PrintContextElement : public AgentElementTask {
    OBJECT(PrintContextElement)

    Parameter<std::string> logName;

    std::string info() const override { return fmt::format("Debug Context({0})", logName.Text()); }

protected:
    // Succeeds once it runs, but FindAgent of its base still refuses an agent that has no element.
    bool Run() override { return true; }
};
DESCRIBE(PrintContextElement, AgentElementTask, FIELDS(logName))

}

}
