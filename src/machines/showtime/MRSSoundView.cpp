/*
 * Picks a music for each spin outside a bonus and stops it once, either before the wins or at the
 * end of the turn. isPlaying and the last index carry the choice from BeforeSpin to End.
 */
#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::MRS {  // showtime

namespace {

// Another music for each spin, which ends with it: with a chime, or with the sound of what it has won.
class MRSSoundView : public MachineFeature {
    OBJECT(MRSSoundView)

    std::vector<std::string> spinBGMSoundList;

    Routine BeforeSpin() override {
        const int count = static_cast<int>(spinBGMSoundList.size());
        if (ContentBlackboard::Bonus() || count < 2) co_return;
        // With 4 pieces and the last at 3, steps of 1 to 3 lead to 0, 1 or 2. This needs at least
        // 2 pieces, as checked above.
        lastSpinBGMIndex = lastSpinBGMIndex < 0 ? Random::Range(0, count)  // any but the last one
                                                : (lastSpinBGMIndex + Random::Range(1, count)) % count;
        flow().ChangeMusic(spinBGMSoundList[lastSpinBGMIndex]);
        isPlaying = true;
    }
    Routine BeforeWins() override {
        // If a bonus is still to come, the music plays on until OnTurnEnd.
        if (!ContentBlackboard::Bonus() &&
            !ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin()))
            End();
        co_return;
    }
    void OnTurnEnd() override { End(); }

private:
    void End() {
        if (!std::exchange(isPlaying, false)) return;
        GSManager::Stop(spinBGMSoundList[lastSpinBGMIndex]);
        if (BlackboardUtils::FindValue<int64_t>("./turn/earnCredit") == 0) GSManager::Play("Spin Music End");
    }

    bool isPlaying = false;
    int lastSpinBGMIndex = -1;
};
DESCRIBE(MRSSoundView, MachineFeature, FIELDS(spinBGMSoundList))

}

}
