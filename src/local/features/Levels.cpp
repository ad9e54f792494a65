#include "local/features/Levels.h"

#include <cmath>

#include "local/features/Events.h"
#include "local/features/Missions.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/LevelUpDash.h"
#include "local/features/metagames/VipLounge.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

int GetLastLevel(const Call& call) { return static_cast<int>(Whole(call.catalogue["levels"]["last"])); }

// What a level takes or gives: so much at the first, and growing with a power of the level.
int64_t AtLevel(const Call& call, std::string_view what, int level) {
    const Json& curve = call.catalogue["levels"][what];
    return Whole(curve["first"]) * std::llround(std::pow(level, curve["power"].Number()));
}

// What each boost gives above the plain experience adds up.
int64_t GetExpNumerator(Call& call) {
    int64_t numerator = GetDashBoost(call) + GetLoungeExperience(call);
    for (const EventInfo& event : GetRunningEvents(call))
        if (const auto* const boost = event.constraints.As<EventDataExpMultiply>())
            numerator += std::max<int64_t>(boost->multiplierNumerator - 100, 0);
    return numerator;
}

void TellLevels(Call& call, LoginResponse& login) {
    Values& values = Made(login.values);
    Level& table = Made(values.level);
    table.EXP_PER_CREDIT = 1;
    table.MAX_LEVEL = GetLastLevel(call);
    for (int level = 0; level <= table.MAX_LEVEL; ++level) {
        table.REQUIRED_EXP_TABLE.push_back(AtLevel(call, "experience", level));
        table.MAX_EXP_CAP.push_back(AtLevel(call, "experience", level));
        table.EXP_PER_SPIN.push_back(0);
        table.CREDIT_BONUS.push_back(AtLevel(call, "coins", level));
        table.RP_BONUS.push_back(AtLevel(call, "points", level));
        table.GEM_BONUS.push_back(AtLevel(call, "gems", level));
    }
    for (const auto& [feature, level] : values.featureUnlockLevel)
        if (call.player.me.level < level) login.lockedFeatureList.push_back(static_cast<LockedFeatureType>(feature));
}

void TellUnlocked(Call& call, SlotSpinResponseV3& spin) {
    for (const auto& [feature, level] :
         call.catalogue.GetAnswer("LoginResponse")["values"]["featureUnlockLevel"].Members())
        if (call.turn.levelBefore < Whole(level) && Whole(level) <= call.player.me.level)
            spin.featureUnlockList.push_back(static_cast<LockedFeatureType>(std::stoi(feature)));
}

const Feature LEVELS{{TellLevels}, {TellUnlocked}};

}

void SetLevel(Call& call, int level) {
    UserInfoMe& me = call.player.me;
    me.level = level;
    me.requiredExp = me.requiredExpMax = level < GetLastLevel(call) ? AtLevel(call, "experience", level) : 0;
}

void AddExperience(Call& call, int64_t bet) {
    UserInfoMe& me = call.player.me;
    const int64_t experience = Hundredths(std::min(bet, me.requiredExpMax), GetExpNumerator(call));
    for (int64_t left = experience; me.level < GetLastLevel(call);) {
        if (left < me.requiredExp) {
            me.requiredExp -= left;
            return;
        }
        left -= me.requiredExp;
        Earn(call, AtLevel(call, "coins", me.level));
        EarnPoints(call, AtLevel(call, "points", me.level));
        EarnGems(call, AtLevel(call, "gems", me.level));
        SetLevel(call, me.level + 1);
        Tell(call, {Deed::LEVEL});
    }
}

}
