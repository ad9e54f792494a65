/*
 * Holds two actions that finish in the same call that starts them. Neither reads its parameters,
 * so what a graph puts into them has no effect.
 */
#include "core/Namespaces.h"
#include "graph/tasks/ActionTask.h"

namespace RedoDoror::Tasks::Actions {

// Graphs still have these, but they send nothing.
namespace {

class BigwinMeChat : public ActionOn<Blackboard> {
    OBJECT(BigwinMeChat)

    Parameter<int> winType;
    // The default is a path, kept as plain text and not looked up here.
    Parameter<std::string> earnCredit{"./spin/earnCredit"};

    std::string info() const override { return "Send my bigwin to Chat"; }

protected:
    // Reporting the end is the whole work.
    void OnExecute() override { EndAction(); }
};
DESCRIBE(BigwinMeChat, ActionTask, FIELDS(winType, earnCredit))

class EnterRoomUserChat : public ActionOn<Blackboard> {
    OBJECT(EnterRoomUserChat)

    Parameter<std::string> userId, userName, userClubId;

    std::string info() const override { return "Send enter user info to Chat"; }

protected:
    void OnExecute() override { EndAction(); }
};
DESCRIBE(EnterRoomUserChat, ActionTask, FIELDS(userId, userName, userClubId))

}

}
