/*
 * Reports the player's challenges from the blackboards that hold them. SendMissionComplete merges
 * a mission, its challenge and the reward into one event, while SendChallengeStart walks the list
 * in the state and sends an event for each entry that has an id.
 */
#include "analytics/ChallengeEvents.h"

#include "analytics/BiEventUtils.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"

namespace Korvane::BiEventUtils {

void SendMissionComplete(Blackboard* mission, Blackboard* challenge, Blackboard* reward) {
    const ColumnSource done = mission, whole = challenge;
    const auto type = whole.Enum<ClientModels::ChallengeType>("challengeType");
    Columns dict{{"challenge_type", LowerName(type)},
                 {"mission_type", LowerName(done.Any("missionType"))},
                 {"mission_id", done.Long("id")},
                 {"action_type", "mission_complete"},
                 {"mission_target", done.Long("completeCount")}};
    // The reward columns are added in the middle, between those of the mission and the progress of
    // the challenge.
    AppendCommonRewardEventData(dict, reward);
    dict["challenge_progress"] = whole.Int("challengeProgress");
    dict["challenge_complete_count"] = BlackboardQueryUtils::GetChallengeMinCount(type);
    // CopyTo takes the name of the column first and the key in the source second.
    done.CopyTo(dict, "game_id", "gameId");
    done.CopyTo(dict, "bonus_id", "bonusId");
    done.CopyTo(dict, "win_type", "winType");
    whole.CopyTo(dict, "challenge_id", "challengeId");
    done.CopyTo(dict, "bet_limit", "betLimit");
    SendWithLevelMultiplier("client_challenge", dict, "coin");
}

void SendChallengeStart() {
    for (const ColumnSource challenge : STATE.Children("/challengeInfoList")) {
        if (!challenge.Has("challengeId")) continue;
        // The start is shifted by the time zone offset before it is compared with the current
        // timestamp.
        const int64_t start = TimeUtils::ApplyTimeZoneOffset(challenge.Long("startTimestamp"));
        // Finished and claimed challenges are told as "pending" too, not just those yet to start.
        // For an open one with a shifted start of 1000, the time 999 gives "pending" and 1000
        // gives "ongoing".
        const bool isPending = challenge.Flag("done") || challenge.Flag("claimed") || TimeUtils::GetTimeStamp() < start;
        SendAE("client_challenge_start", {{"challenge_type", LowerName(challenge.Any("challengeType"))},
                                          {"challenge_id", challenge.Text("challengeId")},
                                          {"status", isPending ? "pending" : "ongoing"}});
    }
}

}
