#pragma once

#include "graph/tasks/ActionTask.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror::Tasks::Actions {

// Does something at once to the symbol that the graph belongs to.
class SymbolTask : public ActionOn<Symbol> {
    OBJECT(SymbolTask)

protected:
    SymbolTask() = default;

    virtual void Run() = 0;
    void OnExecute() override {
        Run();
        EndAction();
    }
};

}
