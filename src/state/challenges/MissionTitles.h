#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

// What a mission asks for, wherever it is shown: the player's own, and those of his club.
namespace Korvane::ChallengeUtils {

// The title of a mission that this client doesn't know.
inline constexpr std::string_view UNKNOWN_MISSION = "UNKNOWN";
std::string GetChallengeMissionTitle(Blackboard* mission);
std::string ClubChallengeMissionTypeToText(Blackboard* mission);

enum class MissionProgressType { NONE, COUNT, COIN, CURRENCY };
MissionProgressType ChallengeMissionTypeToProgressType(ClientModels::ChallengeMissionType type);
MissionProgressType ChallengeMissionTypeToProgressType(ClientModels::ClubChallengeMissionType type);

}
