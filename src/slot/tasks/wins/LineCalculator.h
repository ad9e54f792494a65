#pragma once

#include "blackboard/BlackboardTree.h"
#include "slot/tasks/wins/WinCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

// Looks along each pay line for its win: from the first reel on, and from the last one too where the machine pays both
// ways.
class LineCalculator : public WinCalculator {
    OBJECT(LineCalculator)

    // By line: a blackboard whose "value" holds the row at which it crosses each reel.
    Parameter<BlackboardList> payLine;
    Parameter<bool> bidirectional;
    Parameter<bool> excludeMaxLine;  // a full line pays once

protected:
    virtual void FindLineWin() = 0;
    // Fills the line from the values of a pay line.
    virtual void ReadLine(const List<int>& values);

    void FindWins() override { FindWinsOn(payLine); }
    void FindWinsOn(const BlackboardList& payLines);

    // A win on the line that is being looked at.
    SymbolWin& AddOnLine(int symbolIndex, Places places, int64_t pay, int64_t symbolMultiplier);
    bool IsExcluded(int hitCount) const {
        return direction < 0 && hitCount == static_cast<int>(line.size()) && excludeMaxLine;
    }

    // Equal symbols from the start of some places on, with wilds among them.
    struct Run {
        int symbolIndex = 0;
        int count = 0;
        int wilds = 0;  // those that lead it
    };
    static Run FindRun(Places places);

    std::vector<Place> line;  // in the order in which it is looked at
    int lineNumber = 0;       // from 1
    int direction = 1;        // -1 from the last reel to the first
};

}
