#pragma once

#include "graph/tasks/InstantTask.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror::Tasks::Actions {

// Does something at once to the symbol that the graph belongs to.
class SymbolTask : public InstantOn<Symbol> {
    OBJECT(SymbolTask)

protected:
    SymbolTask() = default;

    virtual void Run() = 0;
    void Perform() override { Run(); }
};

}
