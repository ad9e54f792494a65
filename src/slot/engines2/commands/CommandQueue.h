#pragma once

#include "slot/engines2/commands/Command.h"

namespace RedoDoror {

// The commands that wait for their turn, of which the first one runs. It only refers to them. One that fails leaves it
// like one that succeeds. A command may add to the queue that runs it.
class CommandQueue {
public:
    using Queued = std::span<const std::unique_ptr<Command>>;

    int Count() const { return static_cast<int>(commands.size()); }
    void Enqueue(Queued list) { Insert(commands.size(), list); }
    // One that was running goes on behind them, where it was.
    void AddFirst(Queued list) { Insert(0, list); }

    // Runs the first, and the next one for as long as they end at once.
    void Execute(float deltaTime);
    // The late tick of the first. Whether that has ended it, so that the next one can begin.
    bool PostExecute(float deltaTime);
    // Drops commands up to the first one that doesn't end by it.
    void Skip();

private:
    void Insert(size_t place, Queued list);
    bool DequeueIfEnded(Command& command);

    std::vector<Command*> commands;
};

}
