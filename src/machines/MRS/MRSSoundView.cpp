/*
 * Changes the music before a spin, unless a bonus is open or there are fewer than two pieces to
 * choose from.
 */
#include "blackboard/ContentBlackboard.h"
#include "engine/base/Random.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::MRS {

namespace {

// Another music for each spin.
class MRSSoundView : public MachineFeature {
    OBJECT(MRSSoundView)

    std::vector<std::string> spinBGMSoundList;

    Routine BeforeSpin() override {
        const int count = static_cast<int>(spinBGMSoundList.size());
        if (ContentBlackboard::Bonus() || count < 2) co_return;
        // Steps on by 1 to count - 1, so the same piece never comes twice running: from index 2 of
        // 4, the steps lead to 3, 0 or 1.
        lastSpinBGMIndex = (lastSpinBGMIndex + Random::Range(1, count)) % count;
        flow().ChangeMusic(spinBGMSoundList[lastSpinBGMIndex]);
    }

private:
    int lastSpinBGMIndex = 0;
};
DESCRIBE(MRSSoundView, MachineFeature, FIELDS(spinBGMSoundList))

}

}
