/*
 * Takes one command through its states. Execute begins and updates it, PostExecute gives a running
 * one its late tick, and Skip may end it early. SetAgent has to come first, as a command without
 * an agent fails instead of running.
 */
#include "slot/engines2/commands/Command.h"

namespace RedoDoror {

void Command::SetAgent(Component& newAgent) {
    // OnInit follows even when no fitting component was found, so an override can't count on an
    // agent.
    boundAgent = TransformAgent(newAgent);
    OnInit();
}

Command::Status Command::Execute(float deltaTime) {
    if (FailsWithoutAgent()) return status;
    if (status != Status::Running) {
        // Set before OnExecute, so that an EndCommand in there stands and the update below is left
        // out.
        status = Status::Running;
        OnExecute(deltaTime);
    }
    if (status == Status::Running) OnUpdate(deltaTime);
    return status;
}

Command::Status Command::PostExecute(float deltaTime) {
    if (status == Status::Running && !FailsWithoutAgent()) OnLateUpdate(deltaTime);
    return status;
}

Command::Status Command::Skip() {
    if (!FailsWithoutAgent()) OnSkip();
    return status;
}

void Command::OnSkip() {
    if (sharedCommand->skippable) EndCommand();
}

void Command::EndCommand(bool success) {
    // Set before OnStop, which can therefore read how the command ended.
    status = success ? Status::Success : Status::Failure;
    OnStop();
}

bool Command::FailsWithoutAgent() {
    if (boundAgent) return false;
    Fault("missing agent", "{} has nothing to act on", sharedCommand->GetClass().name);
    status = Status::Failure;
    return true;
}

DESCRIBE(CommandAsset, Asset, FIELDS(skippable))

}
