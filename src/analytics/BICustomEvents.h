#pragma once

#include <cstdint>
#include <string>

#include "analytics/Columns.h"

// Reports of the app itself.
namespace Korvane::BICustomEvents {

bool ApplicationReady();
// The app goes to the background, or comes back.
void FAS(bool isPause);
void StorageCheck(int64_t freeBytes, int64_t requiredBytes);
void EarlyAccessEnter(const std::string& enterType);
// `type` is "trigger", "agree" or "disagree". There is no age until the player has given it.
void SendAgeGate(const std::string& type, Value age = {});

// The player has reached them.
void SendLevelUp(int level);
void SendTierUp(int tier);

// The player is asked to update the app: by itself, or for a game that a mission or a message leads to.
void SendUpdateAppRecommandAE(int recentVersion);
void SendUpdateAppRecommandAEChallenge(int recentVersion, int minVersion, int gameId, int64_t missionId);
void SendUpdateAppRecommandAEClubChallenge(int recentVersion, int minVersion, int gameId, const std::string& missionId);
void SendUpdateAppRecommandAEIam(int recentVersion, int minVersion, int gameId, int iamId);

}
