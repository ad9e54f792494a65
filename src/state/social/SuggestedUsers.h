#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"

// Whom the game suggests as friends: people like the player, celebrities, and those who would help with a challenge.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<BlackboardList> GetRecommendationList{"/friendRecommendationList"};
// Those whom the server pays for, once, and how much.
inline constexpr StateValue<BlackboardList> FriendEncourageList{"/friendEncourageList"};
inline constexpr StateValue<int64_t> FriendEncourageReward{"/friendEncourageRewardCredit"};
BlackboardList GetCelebrityList();  // without those who show as online already
BlackboardList GetChallengeFriendRecommendationList();

void RemoveSuggest(const std::string& userId);
// Take out who has become a friend, is blocked or is the player himself: after each change to the friends.
void UpdateCelebInfo();
void UpdateChallengeFriendRecommendationList();

}
