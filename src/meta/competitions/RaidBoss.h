#pragma once

#include "views/View.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// The boss of a raid, or of a deal that is one, and the fighter before it.
class RaidBoss : public View {
    OBJECT(RaidBoss)

    struct Looks {
        int theme = 1, index = 0;  // one that there is no picture of looks like the first of all
        float scale = 1;
        int round = 1;  // from 1 on
        int64_t hp = 0, fullHp = 0;
    };
    void Appear(const Looks& newLooks);
    // The fighter strikes. What others have hit meanwhile shows too.
    Routine TakeHit(ClientModels::DidaRuvevozHitType type, int64_t damage, int64_t hpLeft, int64_t damageOfOthers = 0);
    int64_t GetHp() const { return looks.hp; }

private:
    void ShowHp() const;
    Routine ShowDamage(const char* text, int64_t damage);

    Looks looks;
    Ref<SceneObject> monster;
};

}
