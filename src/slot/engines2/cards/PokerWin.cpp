/*
 * Describes the record of a poker win and gives graphs a task that splits one into separate
 * variables, all but its hitmap.
 */
#include "slot/engines2/cards/PokerWin.h"

#include "graph/tasks/InstantTask.h"

namespace RedoDoror {

DESCRIBE_RECORD(PokerWin, FIELDS(owner, paytableIndex, hitmap, earnCredit, multiplier))
REGISTER_TYPE(PokerWin)

}

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Hands the fields of a win to variables of the graph.
class SetPokerWin : public InstantTask {
    OBJECT(SetPokerWin)

    Parameter<PokerWin> pokerWin;
    Parameter<int> owner, paytableIndex;
    Parameter<int64_t> earnCredit, multiplier;

protected:
    void Perform() override {
        // Copied once, so the four outputs come from the same win.
        const PokerWin win = pokerWin;
        owner = win.owner;
        paytableIndex = win.paytableIndex;
        earnCredit = win.earnCredit;
        multiplier = win.multiplier;
    }
};
DESCRIBE(SetPokerWin, InstantTask, FIELDS(pokerWin, owner, paytableIndex, earnCredit, multiplier))

}

}
