#include "blackboard/ContentBlackboard.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::WTD {  // prairie

namespace {

// The main game has its tracks in turn, the next one after each bonus that has had music of its own.
class WTDBgmSoundView : public MachineFeature {
    OBJECT(WTDBgmSoundView)

    std::vector<std::string> sounds;
    std::string bonusSound;
    std::vector<int> bonusIds;  // during others the music goes on

    Routine OnEnter() override {
        flow().music = GetCurrentSound();
        co_return;
    }
    Routine BeforeSpin() override {
        if (ContentBlackboard::Bonus()) flow().ChangeMusic(GetCurrentSound());
        co_return;
    }
    void OnTurnEnd() override {
        if (flow().music == bonusSound) flow().ChangeMusic(GetCurrentSound());
    }

private:
    std::string GetCurrentSound() {
        if (const Blackboard* const bonus = ContentBlackboard::Bonus())
            return GetBonusSound(bonus->GetValue<int>("bonusId"));
        return sounds.at(lastMainSoundIdx = (lastMainSoundIdx + 1) % std::max<size_t>(1, sounds.size()));
    }
    std::string GetBonusSound(int id) const { return std::ranges::count(bonusIds, id) > 0 ? bonusSound : flow().music; }

    size_t lastMainSoundIdx = 0;
};
DESCRIBE(WTDBgmSoundView, MachineFeature, FIELDS(sounds, bonusSound, bonusIds))

}

}
