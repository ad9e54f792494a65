#include "analytics/BICustomEvents.h"

#include "analytics/AEUtils.h"

namespace Korvane::BICustomEvents {

using AEUtils::SendAE;

namespace {

void RecommendForGame(const char* type, int recentVersion, int minVersion, int gameId, const char* idColumn, Value id) {
    SendAE("client_update_popup_recommend", {{"type", type},
                                             {"recent_client_number_version", recentVersion},
                                             {"min_client_number_version", minVersion},
                                             {"game_id", gameId},
                                             {idColumn, std::move(id)}});
}

}

bool ApplicationReady() { return BiEventUtils::STATE.Has("/me"); }

void FAS(bool isPause) {
    if (ApplicationReady()) SendAE("client_fas", {{"type", isPause ? "pause" : "resume"}});
}

void StorageCheck(int64_t freeBytes, int64_t requiredBytes) {
    SendAE("client_storage_check", {{"available_storage", freeBytes}, {"min_required_storage", requiredBytes}});
}

void EarlyAccessEnter(const std::string& enterType) {
    SendAE("client_early_access_enter", {{"enter_type", enterType}});
}

void SendUpdateAppRecommandAE(int recentVersion) {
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
