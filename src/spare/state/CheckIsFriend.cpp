/*
 * Passes when the blackboard variable at a given path holds the id of one of the player's friends;
 * a missing variable or an empty id fails before IsMyFriend is asked.
 */
#include "blackboard/BlackboardUtils.h"
#include "graph/tasks/ConditionTask.h"
#include "state/social/Friends.h"

namespace RedoDoror::Tasks::Conditions {

class CheckIsFriend : public ConditionOn<Blackboard> {
    OBJECT(CheckIsFriend)

    Parameter<std::string> userId;  // the path to it

    std::string info() const override { return "Check " + userId.Text() + " is my Friend"; }

protected:
    bool OnCheck() override {
        const auto id = BlackboardUtils::FindVariable<std::string>(agent, userId.Get()).Or("");
        return !id.empty() && Korvane::BlackboardQueryUtils::IsMyFriend(id);
    }
};
DESCRIBE(CheckIsFriend, ConditionTask, FIELDS(userId))

}
