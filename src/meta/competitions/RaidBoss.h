#pragma once

#include "views/View.h"
#include "wire/enums/Game.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// What the bosses of a rank wear: small ones only the main colour.
struct Finery {
    RECORD(Finery)

    Color main;                                // of what the small ones wear
    Color poncho, pattern, border, rightHand;  // of the large ones
};

// The boss of a raid, or of a deal that is one, the fighter before it, and the place where they fight.
class RaidBoss : public View {
    OBJECT(RaidBoss)

    std::vector<Finery> ranks;                     // from bronze to diamond
    float attackWaitTime = 0.3f, hitWaitTime = 0;  // from the strike to the hit, and from there to the damage

    struct Looks {
        int theme = 1, index = 0;  // a theme that has no picture of it shows that of the first one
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
    std::string FindMonster() const;
    void DressUp() const;
    void PlayOwnSound(const char* format) const;  // with "Small" or "Big" in it
    void ShowHp() const;
    Routine ShowDamage(const char* text, int64_t damage);

    Looks looks;
    Ref<SceneObject> monster;
};

}
