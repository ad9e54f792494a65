#pragma once

#include "views/View.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// The boss of a raid, or of a deal that is one, and the fighter before it.
class RaidBoss : public View {
    OBJECT(RaidBoss)

    std::vector<Color> colors;  // of the bosses' finery, from bronze to diamond

    struct Looks {
        int theme = 1, index = 0;  // one that there is no picture of looks like the first of all
        ClientModels::DidaRuvevozBossType type = ClientModels::DidaRuvevozBossType::UNKNOWN;
        ClientModels::DidaRuvevozBossColorType color = ClientModels::DidaRuvevozBossColorType::UNKNOWN;
        float scale = 1;
        int round = 1;  // from 1 on
        int64_t hp = 0, fullHp = 0;
    };
    // A new one comes with his sound.
    void Appear(const Looks& newLooks, bool isNew);
    // The fighter strikes. What others have hit meanwhile shows too.
    Routine TakeHit(ClientModels::DidaRuvevozHitType type, int64_t damage, int64_t hpLeft, int64_t damageOfOthers = 0);
    // Over the stage, for a while.
    Routine Announce(std::string text);
    int64_t GetHp() const { return looks.hp; }

private:
    void DressUp() const;
    void PlayOwnSound(const char* format) const;  // with "Small" or "Big" in it
    void ShowHp() const;
    Routine ShowDamage(const char* text, int64_t damage);

    Looks looks;
    Ref<SceneObject> monster;
};

}
