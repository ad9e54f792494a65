#pragma once

#include "engine/describe/Describe.h"

// Entries of the feed that the client makes itself, in the form of those that the server sends.
namespace Korvane::MetaFeedUtils {

enum class LocalFeedEventType { NONE, MAINTENANCE, DIDARUVEVOZ, CLUBARENA_REVENGE, CLUBARENA_REWARD, CLUBARENA_START };
ENUM_NAMES(LocalFeedEventType, NONE, MAINTENANCE, DIDARUVEVOZ, CLUBARENA_REVENGE, CLUBARENA_REWARD, CLUBARENA_START)

// That the game closes for a while, in so much time.
void SendMaintenanceFeed(const std::string& message);
void SendDidaRuvevozFeed(const std::string& message);
void SendClubArenaRevenge(const std::string& message);
void SendClubArenaReward();
void SendClubArenaStart();

}
