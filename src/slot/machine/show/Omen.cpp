#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFeature.h"

namespace ZaruDovido::Slot {

namespace {

// Shows itself while the reels spin, every other time that they bring one of its bonuses.
class Omen : public MachineFeature {
    OBJECT(Omen)

    std::vector<int> bonusIds;
    Ref<SceneObject> picture;
    std::string sound = "Scatter_Land";
    float seconds = 2;

    Routine BeforeStop() override {
        if (std::ranges::none_of(bonusIds, BonusUtils::CheckBonus) || Random::Range(0, 2) == 0) co_return;
        picture->SetActive(true);
        GSManager::Play(sound);
        co_await PauseUnlessPressed(this, seconds);
        picture->SetActive(false);
    }
    void OnTurnEnd() override { picture->SetActive(false); }
};
DESCRIBE(Omen, MachineFeature, FIELDS(bonusIds, picture, sound, seconds))

}

}
