/*
 * Gives its ticks to the first command of the queue and, once that has ended, resets it and takes
 * it out for the next. The queue holds bare pointers, so the commands must live for as long as
 * they wait in it.
 */
#include "slot/engines2/commands/CommandQueue.h"

namespace RedoDoror {

void CommandQueue::Execute(float deltaTime) {
    // With two instant commands before a long one, all three run in this tick, each with the whole
    // deltaTime.
    while (!commands.empty()) {
        Command& head = *commands.front();
        head.Execute(deltaTime);
        if (!DequeueIfEnded(head)) return;
    }
}

bool CommandQueue::PostExecute(float deltaTime) {
    if (commands.empty()) return false;
    Command& head = *commands.front();
    head.PostExecute(deltaTime);
    return DequeueIfEnded(head);
}

void CommandQueue::Skip() {
    while (!commands.empty()) {
        Command& head = *commands.front();
        head.Skip();
        if (!DequeueIfEnded(head)) return;
    }
}

void CommandQueue::Insert(size_t place, Queued list) {
    // The place moves on with each insertion, which keeps the order: a and b put before x give a,
    // b, x.
    for (const auto& command : list) commands.insert(commands.begin() + place++, command.get());
}

// It need not be the first any more: what it did may have put others before it.
bool CommandQueue::DequeueIfEnded(Command& command) {
    if (!command.HasEnded()) return false;
    // Without this, a command queued again would still count as ended, and Skip would drop it even
    // if it isn't skippable.
    command.Reset();
    if (const auto found = std::ranges::find(commands, &command); found != commands.end()) commands.erase(found);
    return true;
}

}
