/*
 * Drives groups of tasks as one task. An action list executes its members at each update and keeps
 * its progress in current or succeeded, which OnExecute sets back before a new run. A condition
 * list passes enabling and disabling on to its members, so that they can take in events before a
 * check combines them.
 */
#include "graph/tasks/Lists.h"

namespace Engine {

namespace {

template <class T>
std::string AllInfos(const std::vector<Owned<T>>& tasks, std::string_view separator) {
    std::string text;
    for (const auto& task : tasks) text += (text.empty() ? "" : std::string(separator)) + task->info();
    return text;
}

}

std::string ActionList::info() const { return AllInfos(actions, "\n"); }

void ActionList::OnExecute() {
    current = 0;
    succeeded.assign(actions.size(), false);
}

void ActionList::OnUpdate() {
    if (mode == Mode::Sequence) {
        // current stays at a running action for the next update, while actions that finish at once
        // follow each other within the same update.
        for (; current < actions.size(); ++current) {
            const Status result = actions[current]->Execute(GetAgent(), GetBlackboard());
            if (result == Status::Running) return;
            if (result == Status::Failure) return EndAction(false);
            if (!IsRunning()) return;
        }
        return EndAction();
    }
    bool done = true;
    for (size_t i = 0; i < actions.size(); ++i) {
        if (succeeded[i]) continue;
        const Status result = actions[i]->Execute(GetAgent(), GetBlackboard());
        if (result == Status::Failure) return EndAction(false);
        if (!IsRunning()) return;
        succeeded[i] = result != Status::Running;
        done &= succeeded[i];
    }
    if (done) EndAction();
}

void ActionList::Skip(Component* runner, Blackboard* with) {
    // A running sequence of 4 with current at 2 executes 2 and 3. A parallel list keeps current at
    // 0 and leaves out those that have succeeded.
    for (size_t i = IsRunning() ? current : 0; i < actions.size(); ++i)
        if (!IsRunning() || !succeeded[i])
            if (actions[i]->Execute(runner, with) == Status::Running) actions[i]->Stop();
    Stop();
}

void ActionList::OnStop(bool) {
    for (const auto& action : actions) action->Stop();
}

void ActionList::OnPause() {
    for (const auto& action : actions) action->Pause();
}

std::string ConditionList::info() const { return AllInfos(conditions, any ? " OR " : " AND "); }

void ConditionList::OnEnable() {
    for (const auto& condition : conditions) condition->Enable(GetAgent(), GetBlackboard());
}

void ConditionList::OnDisable() {
    for (const auto& condition : conditions) condition->Disable();
}

bool ConditionList::OnCheck() {
    const auto holds = [&](const Owned<ConditionTask>& condition) {
        return condition->Check(GetAgent(), GetBlackboard());
    };
    // Both stop at the first member that decides, so an answer held by a later one isn't used up.
    // Without members, all_of gives true and any_of false.
    return any ? std::any_of(conditions.begin(), conditions.end(), holds)
               : std::all_of(conditions.begin(), conditions.end(), holds);
}

DESCRIBE(ActionList, ActionTask, FIELDS(mode, actions))
DESCRIBE(ConditionList, ConditionTask, FIELDS(any, conditions))

}
