#pragma once

#include "views/View.h"

namespace Korvane {

// An item that was earned: at the end of its flight it plays "Collect", and then goes.
class EarningMetaGameItemController : public View {
    OBJECT(EarningMetaGameItemController)

    float flyingTime = 0;
    float destroyWaitTime = 1;  // with 0 it stays

protected:
    void SetUp() override { Disappear(); }

private:
    Routine Disappear();
};

}
