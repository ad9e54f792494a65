#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::ABC {  // soldiers

namespace {

// Who enters sees golden gears that form a V on an empty board.
class ABCOpening : public MachineFeature {
    OBJECT(ABCOpening)

    int gear = 0, blank = 0;

    Routine OnEnter() override {
        const ReelWindow& reels = flow().reels();
        reels.Fill(blank);
        const int last = reels.data().column - 1;
        for (int column = 0; column <= last; ++column)
            reels.Replace({column, std::min(column, last - column)}, reels.MakeSymbol(gear));
        co_return;
    }
};
DESCRIBE(ABCOpening, MachineFeature, FIELDS(gear, blank))

}

}
