/*
 * Keeps one run of stages per event in the player's data and hands out stage rewards as bets raise
 * the level. Login and bets both go through BeginRun, which starts a run when the event differs
 * from the kept one; bets then count the stages cleared and put the news in the spin's answer.
 * Purchases during the event lengthen a separate booster, which GetDashBoost turns into a
 * percentage.
 */
#include "local/features/metagames/LevelUpDash.h"

#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"

// A race through levels: whoever reaches those of its stages in time gets their rewards, with the answer to the bet.
namespace Korvane::Local {

namespace {

const Json& DashRules(const Call& call) { return call.catalogue["level_up_dash"]; }

LevelUpDashMissionExtendedPersonal& Mission(Call& call) {
    return call.player.Kept<LevelUpDashMissionExtendedPersonal>("levelUpDash/mission");
}
LevelUpDashAnyPurchaseBoosterPersonal& Booster(Call& call) {
    return call.player.Kept<LevelUpDashAnyPurchaseBoosterPersonal>("levelUpDash/booster");
}

// Each event has its own run, from the level at which the player meets it. It has no stages beyond the last level, and
// so there may be nothing to run for.
bool BeginRun(Call& call, const EventInfo& event, int level) {
    // The kept event id makes this safe to repeat: a second call for the same event changes
    // nothing and returns false.
    LevelUpDashMissionExtendedPersonal& mission = Mission(call);
    if (mission.eventId == event.id) return false;
    mission = {.id = event.id,
               .eventId = event.id,
               .userId = call.player.me.userId,
               .missionStartLevel = level,
               .missionEndTimestamp = event.endTimestamp,
               .isAnyPurchaseBoosterEnabled = true};
    // Targets count from the starting level, not from the stage before. From level 10, a stage of
    // 5 levels aims at 15, and is left out if the last level is 12.
    for (const Json& stage : DashRules(call)["stages"].Items())
        if (const int target = level + static_cast<int>(Whole(stage["levels"])); target <= GetLastLevel(call))
            mission.stageList.push_back(
                {.targetLevel = target, .rewardBundle = DescribeRewards(Grow(call, stage["rewards"], Growth::STAKES))});
    // Only the percentage is renewed. The booster's end stays, so time bought earlier runs on into
    // the new run.
    Booster(call).expMultiplyNumerator = Whole(DashRules(call)["boost"]["percent"]);
    return true;
}

void TellDash(Call& call, LoginResponse& login) {
    const auto event = FindEvent(call, EventInfoType::LEVEL_UP_DASH_MISSION);
    if (event) BeginRun(call, *event, call.player.me.level);
    // A boost can outlast its event, so login still tells of it until it has run out.
    if (!event && GetDashBoost(call) == 100) return;
    login.levelUpDashInfo = LevelUpDashInfoOnLogin{.anyPurchaseBoosterPersonal = Booster(call)};
    if (event && !Mission(call).stageList.empty()) login.levelUpDashInfo->missionExtendedPersonal = Mission(call);
}

// Only news: a new run, and the stages that this bet has reached.
void RewardStages(Call& call, SlotSpinResponseV3& spin) {
    const auto event = FindEvent(call, EventInfoType::LEVEL_UP_DASH_MISSION);
    if (!event) return;
    // The level before the bet is the start, so levels gained by this very bet count towards a new
    // run.
    const bool isNew = BeginRun(call, *event, call.turn.levelBefore);
    LevelUpDashMissionExtendedPersonal& mission = Mission(call);
    LevelUpDashInfoOnSpin news;
    // The reference moves the kept count itself, so no stage pays twice. One bet may clear several
    // stages; the loop stops at the first target above the player's level, which relies on targets
    // that rise.
    for (auto& cleared = mission.stageClearCount;
         cleared < std::ssize(mission.stageList) && mission.stageList[cleared].targetLevel <= call.player.me.level;
         ++cleared)
        for (const RewardInfo& reward : mission.stageList[cleared].rewardBundle)
            news.missionStageRewardResultList.push_back(Grant(call, reward));
    if (call.player.me.level >= GetLastLevel(call)) mission.isAnyPurchaseBoosterEnabled = false;
    if (mission.stageList.empty() || (!isNew && news.missionStageRewardResultList.empty())) return;
    news.missionExtendedPersonal = mission;
    news.anyPurchaseBoosterPersonal = Booster(call);
    spin.levelUpDashInfo = news;
}

void BeginBoost(Call& call, const Purchase&) {
    if (!FindEvent(call, EventInfoType::LEVEL_UP_DASH_MISSION)) return;
    Booster(call).expMultiplyNumerator = Whole(DashRules(call)["boost"]["percent"]);
    int64_t& end = Booster(call).endTimestamp;
    // Time adds up: with 10 minutes left, a boost of 30 ends in 40. One that has run out counts
    // from now.
    end = std::max(end, call.now) + Whole(DashRules(call)["boost"]["minutes"]) * MINUTE;
}
void TellBoost(Call& call, PurchaseCompleteResponseV2& answer) {
    answer.anyPurchaseBoosterEndTimestamp = Booster(call).endTimestamp;
}

const Feature LEVEL_UP_DASH{{TellDash}, {RewardStages}, {TellBoost}};
const PurchaseRule DASH_BOOST{nullptr, BeginBoost};

}

int64_t GetDashBoost(Call& call) {
    const LevelUpDashAnyPurchaseBoosterPersonal& booster = Booster(call);
    // At the end timestamp itself the boost is already over.
    return call.now < booster.endTimestamp ? booster.expMultiplyNumerator : 100;
}

}
