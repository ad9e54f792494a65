/*
 * Turns moments in the life of the app, such as a pause, an age gate, a new level or a request to
 * update, into named events with their columns. Most go out through SendAE alone; a new level or
 * tier is also told to the third-party analytics under a name that contains the number. Values
 * that the caller does not pass are read from the shared state when the event is sent.
 */
#include "analytics/BICustomEvents.h"

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/LevelUtils.h"
#include "wire/enums/Event.h"

namespace Korvane::BICustomEvents {

using AEUtils::SendAE;
using BiEventUtils::STATE;

namespace {

// The three requests that come from a game share this event and differ in the type and in the name
// of the last column, which idColumn gives. The id is a Value because some callers have a number
// and others a text.
void RecommendForGame(const char* type, int recentVersion, int minVersion, int gameId, const char* idColumn, Value id) {
    SendAE("client_update_popup_recommend", {{"type", type},
                                             {"recent_client_number_version", recentVersion},
                                             {"min_client_number_version", minVersion},
                                             {"game_id", gameId},
                                             {idColumn, std::move(id)}});
}

}

// The player's record in the state is the sign of readiness. FAS stays silent until it is there.
bool ApplicationReady() { return STATE.Has("/me"); }

void FAS(bool isPause) {
    if (ApplicationReady()) SendAE("client_fas", {{"type", isPause ? "pause" : "resume"}});
}

void StorageCheck(int64_t freeBytes, int64_t requiredBytes) {
    SendAE("client_storage_check", {{"available_storage", freeBytes}, {"min_required_storage", requiredBytes}});
}

void EarlyAccessEnter(const std::string& enterType) {
    SendAE("client_early_access_enter", {{"enter_type", enterType}});
}

void SendAgeGate(const std::string& type, Value age) {
    SendAE("client_age_gate",
           {{"age", std::move(age)}, {"type", type}, {"age_limit", STATE.Int("/values/misc/AGE_GATE_THRESHOLD")}});
}

// The bonus lists start at index 0 while levels start at 1, so reaching level 5 reads item 4. The
// gem bonus is asked for with the same level - 1, whereas target_level tells the level itself.
void SendLevelUp(int level) {
    using ClientModels::EventInfoType;
    const auto getBonus = [&](const char* list) {
        return BlackboardQueryUtils::ItemAt(STATE.Any(list).To<List<int64_t>>(), level - 1);
    };
    // Either kind of experience event counts as a boost.
    const bool isExpBoost = PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY) ||
                            PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY_EXTENDABLE);
    SendAE("client_level_up", {{"earn_coin", getBonus("/values/level/CREDIT_BONUS")},
                               {"rp", getBonus("/values/level/RP_BONUS")},
                               {"target_level", level},
                               {"earn_gem", LevelUtils::GetLevelGemBonus(level - 1)},
                               {"is_exp_boost", isExpBoost},
                               {"is_level_up_faster", !VipLounge::Utils::IsEnded()},
                               {"context_id", BiEventUtils::GenerateContextID()}});
    // Padded to two digits: level 7 gives "level_up:07", level 12 gives "level_up:12".
    ThirdPartyAnalyticsManager::SendEvent("level_up:" + BiEventUtils::AddZeroPadding(2, level));
}

void SendTierUp(int tier) {
    SendAE("client_tier_up", {{"target_tier", tier}});
    ThirdPartyAnalyticsManager::SendEvent("tier_up:" + BiEventUtils::AddZeroPadding(2, tier));
}

void SendUpdateAppRecommandAE(int recentVersion) {
    // The type is sent as null here, which sets this request apart from those that
    // RecommendForGame sends with a type.
    SendAE("client_update_popup_recommend", {{"type", Value()}, {"recent_client_number_version", recentVersion}});
}

void SendUpdateAppRecommandAEChallenge(int recentVersion, int minVersion, int gameId, int64_t missionId) {
    RecommendForGame("challenge", recentVersion, minVersion, gameId, "mission_id", missionId);
}

void SendUpdateAppRecommandAEClubChallenge(int recentVersion, int minVersion, int gameId,
                                           const std::string& missionId) {
    RecommendForGame("club_challenge", recentVersion, minVersion, gameId, "club_mission_id", missionId);
}

void SendUpdateAppRecommandAEIam(int recentVersion, int minVersion, int gameId, int iamId) {
    RecommendForGame("iam", recentVersion, minVersion, gameId, "iam_id", iamId);
}

}
