#include "engine/object/Component.h"
#include "slot/engine/sound/GameSound.h"
#include "slot/engine/sound/SoundSets.h"

namespace RedoDoror {

// Knows the music for the game that is played: the base game's, then one for each of the bonuses.
class BgmSoundView : public Component {
    OBJECT(BgmSoundView)

    std::vector<Shared<GameSound>> sounds;
    std::vector<int> bonusIds;
    bool isNullOnNotSpecifiedBonus = true;  // else the music goes on during other bonuses
    Shared<GameSound> currentSound;

    Shared<GameSound> bgmSound() {
        const size_t set = CurrentSoundSet(bonusIds);
        if (set > 0 || !CurrentBonus()) currentSound = sounds.at(set);
        else if (isNullOnNotSpecifiedBonus) currentSound = nullptr;
        return currentSound;
    }
    Shared<GameSound> lastBgmSound() { return currentSound; }
};

DESCRIBE(BgmSoundView, Component, FIELDS(sounds, bonusIds, isNullOnNotSpecifiedBonus),
         OPERATIONS(bgmSound, lastBgmSound))

}
