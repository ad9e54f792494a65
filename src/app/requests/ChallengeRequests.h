#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "graph/Blackboard.h"

// What the screens of challenges and clubs ask the server. The player has been told of a failure when these end.
namespace Korvane {

namespace ChallengeUtils {

// Into "challengeInfoResponse". The caller's blackboard learns "isChallengeInfoRequestSuccess".
Task<bool> RequestChallengeInfo(Ref<Blackboard> bb, Ref<SceneObject> caller = nullptr);
// The challenge becomes the next of its kind, with "lastRewardResultList"; the caller gets "claimResponse" and
// "isSuccessClaimRequest".
Task<bool> RequestChallengeClaim(Ref<Blackboard> challengeInfo, Ref<Blackboard> callerBB);
// Pays for a challenge that would otherwise wait for the next day: the same one begins again.
Task<bool> RequestChallengeRestart(Ref<Blackboard> challengeInfo, int eventId, std::string contextId);
// Into "clubMissionResponse".
Task<bool> RequestClubMissionInfoCoroutine(Ref<Blackboard> ownerBB, int missionDate, std::string missionId);
// The season pass, if it is on. The caller's blackboard learns "isVivoDizuInfoRequestSuccess".
Task<bool> RequestChallengeVivoDizuInfo(Ref<SceneObject> caller);

}

namespace ClubUtils {

struct FeedClaim {
    Ref<Blackboard> claimReward;  // the agent's "feedReward"; none after a failure
    int64_t bonusCredit = 0;
};
// With withoutAdd, coins and gems are left to whoever shows them coming.
Task<FeedClaim> ClaimClubFeedCoroutine(Ref<Blackboard> agent, int64_t feedId, bool withoutAdd);

}

}
