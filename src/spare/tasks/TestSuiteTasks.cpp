/*
 * Gives test graphs and scenes names to refer to: actions with empty bodies, conditions that
 * answer false, and components that add no behaviour of their own.
 */
#include "blackboard/tasks/TaskFunction.h"
#include "engine/object/Component.h"

// Places where graphs and scenes for automatic tests may hook in. The game does nothing there.
namespace RedoDoror::TestSuite {

namespace Tasks::Actions {
constexpr std::string_view TASK_NAMESPACE = "RedoDoror.TestSuite.Tasks.Actions";

ACTION(InitTestSuite, ""){};
ACTION(LoginTestSuite, ""){};
ACTION(AfterLoginTestSuite, ""){};
}

namespace Conditions {
// This text does not mirror the C++ namespace around it, as the one for the actions does, so it
// cannot be worked out from the code's nesting.
constexpr std::string_view TASK_NAMESPACE = "RedoDoror.Task.Conditions.TestSuite";

// The weight shows in the title and has no influence on the answer.
CONDITION(TestSuiteContentsEventSolver, "TEST SUITE Contents Weight {0}", [[maybe_unused]] int weight = 1) {
    return false;
};
CONDITION(TestSuiteMetaEventSolver, "TEST SUITE Meta Weight {0}", [[maybe_unused]] int weight = 1) { return false; };
}

// Common base of the SC_ runners below; the last two runners derive from Component directly.
class TestSuiteRunner : public Component {
    OBJECT(TestSuiteRunner)
};
DESCRIBE(TestSuiteRunner, Component)

#define RUNNER(name_, base_)     \
    class name_ : public base_ { \
        OBJECT(name_)            \
    };                           \
    DESCRIBE(name_, base_)
RUNNER(SC_Begin, TestSuiteRunner)
RUNNER(SC_Current, TestSuiteRunner)
RUNNER(SC_CurrentNew, TestSuiteRunner)
RUNNER(SC_End, TestSuiteRunner)
RUNNER(SC_Finder, TestSuiteRunner)
RUNNER(SC_Injector, TestSuiteRunner)
RUNNER(SC_Next, TestSuiteRunner)
RUNNER(SC_Spin, TestSuiteRunner)
RUNNER(SC_SpinNew, TestSuiteRunner)
RUNNER(TestCaseRunner, Component)
RUNNER(TestSuiteDebugSpinRunner, Component)
#undef RUNNER

}
