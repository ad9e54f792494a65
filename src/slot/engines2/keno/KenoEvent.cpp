/*
 * Runs what content has bound to a piece of news: the commands in list order, then the bound
 * calls. A command that lasts is carried on by a routine, which steps it until EndAction moves its
 * status off Running or the agent is gone.
 */
#include "slot/engines2/keno/KenoEvent.h"

#include "engine/object/World.h"

namespace RedoDoror::Keno {

namespace Commands {

float Command::GetElapsedTime() const {
    return status == Status::Running ? static_cast<float>(World::Current().clock.time - startedTime) : 0;
}

// Only a running command takes a result, so a second call in the same run can't turn a Success
// into a Failure.
void Command::EndAction(bool success) {
    if (status == Status::Running) status = success ? Status::Success : Status::Failure;
}

void Command::Begin() {
    startedTime = World::Current().clock.time;
    status = Status::Running;
}

Routine Command::CommandUpdater(Ref<Component> agent, std::function<void()> onUpdate) {
    while (status == Status::Running && agent) {
        onUpdate();
        // The second check spares a wait once onUpdate has ended the run, so the status goes to
        // Resting in the same step.
        if (status == Status::Running) co_await (physicsStep ? NextFixedStep() : EndOfFrame());
    }
    status = Status::Resting;
}

DESCRIBE(Command, Asset, FIELDS(physicsStep))

}

void KenoEvent::operator()(Component& eventData, SceneObject& agent) const {
    for (const auto& command : commands) command->ExecuteCommand(eventData, agent);
    calls(&eventData, &agent);
}

void RaiseCustomEvent(const std::vector<CustomEvent>& events, std::string_view eventName, Component& owner) {
    const auto found =
        std::find_if(events.rbegin(), events.rend(), [&](auto& each) { return each.eventName == eventName; });
    if (found != events.rend()) found->onEvent(owner, *owner.sceneObject);
}

DESCRIBE_RECORD(KenoEvent, FIELDS(commands, calls))
DESCRIBE_RECORD(CustomEvent, FIELDS(eventName, onEvent))

}
