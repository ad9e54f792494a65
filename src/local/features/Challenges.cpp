/*
 * Draws up the challenges from the catalogue, counts deeds for their missions, and pays for those
 * that are done. Nothing runs on a timer: whoever needs the challenges goes through GetChallenges,
 * which first replaces what is out of date and lets missions of events come and go. Deeds then
 * reach CountMissions, which marks missions and challenge as done; ClaimChallenge grants the
 * rewards and puts the next day's challenge in place, and RestartChallenge can bring that one
 * forward to today. One record for each type holds all this, with times in the player's local
 * time, not in that of call.now.
 */
#include <fmt/core.h>

#include "local/features/Doors.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/account/Account.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Event.h"

// The player's own challenges. Three begin on each of his days, and an event brings one for as long as it runs. One is
// done as soon as enough of its missions are, and waits until its reward is claimed; then comes that of the next day.
namespace Korvane::Local {

namespace {

constexpr ChallengeType TYPES[] = {ChallengeType::DAILY, ChallengeType::EXPERT, ChallengeType::MASTER,
                                   ChallengeType::EVENT};

// There is one record for each type, so beginning a challenge overwrites the one before. Callers
// change the player through this reference.
ChallengeInfoV1& Keep(Call& call, ChallengeType type) {
    return call.player.Kept<ChallengeInfoV1>(fmt::format("challenges/{}", NameOf(type)));
}

int GetNeeded(const Call& call, const ChallengeInfoV1& challenge) {
    const Json& needed = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"]["CHALLENGE_MIN_COUNT"];
    const auto all = static_cast<int>(challenge.missionList.size());
    const auto least = static_cast<int>(Whole(needed[NameOf(challenge.challengeType)]));
    // A minimum of zero or less asks for all missions. One above the number of missions is cut to
    // it, or the challenge could never be done: 3 of 5 stays 3, but 3 of 2 becomes 2.
    return least > 0 ? std::min(least, all) : all;
}

// The rewards are taken by value, so that scaling the coins leaves the catalogue as it is.
MessageList<RewardInfo> DescribePrizes(const Call& call, Json rewards) {
    rewards.Set("coins", AtStakes(call, Whole(rewards["coins"])));
    return DescribeRewards(rewards);
}

// Which event brings what the missions of a name count.
constexpr std::pair<std::string_view, EventInfoType> MISSIONS_OF_EVENTS[] = {
    {"LUCKY_FIVE_", EventInfoType::LUCKY_FIVE},
    {"COLLECTING_GAME_", EventInfoType::COLLECTING_GAME},
    {"GEM_JACKPOT_", EventInfoType::GEM_JACKPOT},
};

// None for a mission that can always be done.
std::optional<EventInfoType> GetEventOf(std::string_view missionType) {
    for (const auto& [beginning, event] : MISSIONS_OF_EVENTS)
        if (missionType.starts_with(beginning)) return event;
    return {};
}

// Not what he has done for good, nor what is closed to him.
bool CanBeDone(Call& call, const Json& mission) {
    // Asked only when a challenge begins: what opens to him later brings its missions with the
    // next one.
    const std::string& type = mission["missionType"].Text();
    if (type.starts_with("HIDDEN_UNIVERSE_")) return IsOpen(call, LockedFeatureType::HIDDEN_UNIVERSE);
    if (type == "JOIN_CLUB") return call.player.me.clubId == 0 && IsOpen(call, LockedFeatureType::CLUB);
    if (type == "CONNECT_EMAIL") return !HasLinkedEmail(call);
    const Json* const game = mission["info"].Find("gameId");
    return !game || IsOpen(call, *call.catalogue.GetMachines().at(static_cast<int>(Whole(*game))));
}

// Its missions take turns with the days.
const Json::List& GetMissions(const Call& call, const ChallengeInfoV1& challenge) {
    const Json::List& sets = call.catalogue["challenges"][NameOf(challenge.challengeType)]["missions"].Items();
    // Goes by the day on which the challenge starts, not by the present one, so the set stays the
    // same as long as the challenge lasts. With 3 sets, day 20,000 takes the one at index 2. The
    // catalogue has to hold at least one set.
    return sets.at(challenge.startTimestamp / DAY % std::ssize(sets)).Items();
}

// Those of an event come with it, and go with it unless they are done.
void FollowEvents(Call& call, ChallengeInfoV1& challenge, const MessageList<EventInfo>& running) {
    int64_t id = 0;
    for (const Json& mission : GetMissions(call, challenge)) {
        // The id is the mission's place in its set, from 1, and skipped missions count too. Begin
        // numbers them in the same way; if the two differed, missions would be added twice or the
        // wrong ones removed.
        ++id;
        const auto event = GetEventOf(mission["missionType"].Text());
        if (!event) continue;
        const bool isOn = std::ranges::count(running, *event, &EventInfo::type) > 0;
        const bool isThere = std::ranges::count(challenge.missionList, id, &ChallengeMissionV1::id) > 0;
        if (isOn && !isThere) {
            challenge.missionList.push_back(FromJson<ChallengeMissionV1>(RaiseTargets(call, mission)));
            challenge.missionList[challenge.missionList.size() - 1].id = id;
        } else if (!isOn && isThere) {
            // A mission that is done has been counted in challengeProgress, so it stays. One that
            // isn't done loses its progress, and starts from nothing if the event comes back.
            challenge.missionList = Those(challenge.missionList,
                                          [id](const ChallengeMissionV1& each) { return each.id != id || each.done; });
        }
    }
}

void Begin(Call& call, ChallengeType type, std::string id, int64_t start, int64_t end) {
    const Json& rules = call.catalogue["challenges"][NameOf(type)];
    ChallengeInfoV1& challenge = Keep(call, type);
    // The right side is built before the assignment, so lastRewardResultList still comes from the
    // old challenge. What isn't named here, such as the progress and the missions, goes back to
    // its default.
    challenge = {.challengeType = type,
                 .startTimestamp = start,
                 .endTimestamp = end,
                 .challengeId = std::move(id),
                 .rewardList = DescribePrizes(call, rules["rewards"]),
                 .lastRewardResultList = challenge.lastRewardResultList,
                 .isCompleteToUnlock = rules["isCompleteToUnlock"] == Json(true)};
    int64_t place = 0;
    for (const Json& mission : GetMissions(call, challenge)) {
        ++place;
        // Missions of events are left to FollowEvents, which adds them once the challenge has
        // started and their event runs.
        if (GetEventOf(mission["missionType"].Text()) || !CanBeDone(call, mission)) continue;
        challenge.missionList.push_back(FromJson<ChallengeMissionV1>(RaiseTargets(call, mission)));
        challenge.missionList[challenge.missionList.size() - 1].id = place;
    }
}

// The day is counted in local time, and its end is the start of the next.
void BeginDay(Call& call, ChallengeType type, int64_t day) {
    Begin(call, type, fmt::format("{}-{}", NameOf(type), day), day * DAY, (day + 1) * DAY);
}

bool IsWaiting(const ChallengeInfoV1& challenge) { return challenge.done && !challenge.claimed; }

// What is done is kept until it is claimed.
std::vector<ChallengeInfoV1*> GetChallenges(Call& call) {
    const int64_t now = GetLocalTime(call);
    const MessageList<EventInfo> running = GetRunningEvents(call);
    std::vector<ChallengeInfoV1*> challenges;
    for (const ChallengeType type : TYPES) {
        ChallengeInfoV1& challenge = Keep(call, type);
        if (type != ChallengeType::EVENT) {
            // An older save may have one that comes later than tomorrow.
            const int64_t today = now / DAY, day = challenge.startTimestamp / DAY;
            // Tomorrow's challenge is allowed, since a claim puts it there early. If today is day
            // 8, one of day 5 is replaced by that of day 8, and one of day 12 by that of day 9.
            // One that waits for its claim is left alone, however old.
            if (!IsWaiting(challenge) && (day < today || day > today + 1))
                BeginDay(call, type, std::clamp(day, today, today + 1));
        } else if (!IsWaiting(challenge)) {
            const auto event = std::ranges::find(running, EventInfoType::PERSONAL_EVENT_CHALLENGE, &EventInfo::type);
            // Without a running event the type is missing from the list, and NeedChallenge
            // refuses. A challenge that waits for its claim is still listed after its event has
            // ended.
            if (event == running.end()) continue;
            const std::string id = std::to_string(event->id);
            // Events have their times on the scale of call.now, and challenges in local time, so
            // both ends are shifted by the difference.
            const int64_t offset = now - call.now;
            // The event's id is kept with the challenge, so each event begins it once: after the
            // claim it stays claimed instead of starting over.
            if (challenge.challengeId != id)
                Begin(call, type, id, event->startTimestamp + offset, event->endTimestamp + offset);
        }
        // A challenge that starts tomorrow gets its missions of events only when its day has come.
        if (!IsWaiting(challenge) && challenge.startTimestamp <= now) FollowEvents(call, challenge, running);
        challenges.push_back(&challenge);
    }
    return challenges;
}

// The challenges are brought up to date before the search, so the caller never works on an expired
// one. It chooses the error that fits its own request.
ChallengeInfoV1& NeedChallenge(Call& call, ChallengeType type, Error lack) {
    for (ChallengeInfoV1* const challenge : GetChallenges(call))
        if (challenge->challengeType == type) return *challenge;
    throw Refusal{lack};
}

ChallengeInfoSimple Summarize(const ChallengeInfoV1& challenge) {
    return {.challengeType = challenge.challengeType,
            .challengeProgress = challenge.challengeProgress,
            .done = challenge.done,
            .claimed = challenge.claimed,
            .startTimestamp = challenge.startTimestamp,
            .endTimestamp = challenge.endTimestamp,
            .challengeId = challenge.challengeId,
            .rewardList = challenge.rewardList,
            .isCompleteToUnlock = challenge.isCompleteToUnlock,
            .maxChallengeProgress = static_cast<int>(challenge.missionList.size())};
}

// In a challenge with isCompleteToUnlock a deed reaches just the first mission that isn't done. If
// 1 is done and the deed completes 2, mission 3 has to wait for another deed. Otherwise one deed
// may count for several missions, until enough are done.
void CountMissions(Call& call, const Deed& deed, ChallengeInfoV1& challenge) {
    for (ChallengeMissionV1& mission : challenge.missionList) {
        if (mission.done) continue;
        if (Advance(call, deed, mission)) {
            // Whatever Advance has left there, a mission that is done shows exactly its target.
            mission.progress = mission.completeCount;
            mission.done = true;
            challenge.done = ++challenge.challengeProgress >= GetNeeded(call, challenge);
            // Missions count even while the feature is closed to him; only the message is held
            // back. It comes after the changes, so that its summary has the new progress.
            if (IsOpen(call, LockedFeatureType::CHALLENGE))
                Announce(call, PollType::CHALLENGE_MISSION_COMPLETE,
                         PollDataChallengeMissionCompleteV1{.mission = mission, .challenge = Summarize(challenge)});
        }
        if (challenge.done || challenge.isCompleteToUnlock) return;
    }
}

void CountForChallenges(Call& call, const Deed& deed) {
    // After a claim the record may already hold tomorrow's challenge, which today's deeds mustn't
    // advance.
    for (ChallengeInfoV1* const challenge : GetChallenges(call))
        if (!challenge->done && challenge->startTimestamp <= GetLocalTime(call)) CountMissions(call, deed, *challenge);
}

// For the missions of that challenge. Nobody sees two videos in less time than one takes.
void CountVideo(Call& call, const ChallengeClaimVideoAdsRequest& request, SimpleResponse&) {
    constexpr int64_t SHORTEST = 5'000;
    ChallengeInfoV1& challenge = NeedChallenge(call, request.challengeType, Error::INVALID_PARAM_FORMAT_ERROR);
    int64_t& last = Past(call, call.player.Number("challenges/video"));
    // One time serves all types: 4,999 ms after the last video the next is refused, after 5,000 ms
    // it counts.
    if (call.now < last + SHORTEST) throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    last = call.now;
    if (!challenge.done) CountMissions(call, {Deed::AD}, challenge);
}

// How often those of a kind have begun again today.
int64_t& Restarts(Call& call, ChallengeType type) {
    // The day is part of the name, so each day has a count of its own and nothing has to be reset.
    return call.player.Number(fmt::format("challenges/restarts/{}/{}", NameOf(type), GetLocalTime(call) / DAY));
}

// Works on a copy: the count of restarts goes into the answer but not into the kept challenge.
ChallengeInfoV1 WithRestarts(Call& call, ChallengeInfoV1 challenge) {
    challenge.restartProgress = static_cast<int>(Restarts(call, challenge.challengeType));
    return challenge;
}

int64_t Of(const Nested<ChallengeRestartInfo>& numbers, ChallengeType type) {
    // Zero for an event without numbers, and below for a type it has none for. As a count, that
    // allows no restart.
    if (!numbers) return 0;
    return type == ChallengeType::DAILY    ? numbers->daily
           : type == ChallengeType::EXPERT ? numbers->expert
           : type == ChallengeType::MASTER ? numbers->master
                                           : 0;
}

void ShowChallenges(Call& call, const ChallengeInfoRequest&, ChallengeInfoResponseV1& answer) {
    for (const ChallengeInfoV1* const challenge : GetChallenges(call))
        answer.challengeInfoList.push_back(WithRestarts(call, *challenge));
    const auto event = FindEvent(call, EventInfoType::CHALLENGE_RESTART);
    if (!event) return;
    const auto& terms = *event->constraints.As<EventDataChallengeRestart>();
    answer.restartType = static_cast<ChallengeRestartType>(terms.restartType);
    answer.countInfo = terms.countInfo;
    answer.costInfo = terms.costInfo;
}

// Coins, gems and packs alike, as the client promises it.
void Multiply(RewardInfo& reward, int64_t percent) {
    // The member pointer tells which kind of promise is meant, and a reward of another kind is
    // left as it is. So all four calls can be made for each reward. The amount is changed in a
    // copy, which then replaces the whole value.
    const auto multiply = [&]<class Promise, class Amount>(Amount Promise::* amount) {
        const auto* const promise = reward.value.As<Promise>();
        if (!promise) return;
        Promise more = *promise;
        more.*amount = static_cast<Amount>(Hundredths(more.*amount, percent));
        reward.value = more;
    };
    multiply(&RewardInfoValueCredit::credit);
    multiply(&RewardInfoValueGem::gem);
    multiply(&RewardInfoValueMergeCardAlbumNormalCardPack::count);
    multiply(&RewardInfoValueMergeCardAlbumSelectCardPack::count);
}

void ClaimChallenge(Call& call, const ChallengeClaimAllDoneRequest& request, ChallengeClaimAllDoneResponseV1& answer) {
    ChallengeInfoV1& challenge = NeedChallenge(call, request.challengeType, Error::INVALID_ACTION_REWARD_ERROR);
    if (!IsWaiting(challenge)) throw Refusal{Error::ALREADY_REDEEMED_ACTION_REWARD_ERROR};
    const bool isOfEvent = request.challengeType == ChallengeType::EVENT;
    // The challenge of an event is paid as promised. For the others the event that the client
    // names may raise it: 250 percent gives a multiplier of 2.5.
    const int64_t percent = isOfEvent ? 100
                                      : GetShownNumerator(call, EventInfoType::CHALLENGE_CLAIM_MULTIPLY,
                                                          request.challengeClaimMultiplyEventId);
    answer.multiplier = static_cast<double>(percent) / 100;
    // Each reward is copied, so the multiplied amounts don't get into the kept list.
    for (RewardInfo reward : challenge.rewardList) {
        Multiply(reward, percent);
        answer.rewardResultList.push_back(Grant(call, reward));
    }
    challenge.claimed = true;
    // Has to be set before BeginDay, which carries it over into the next challenge.
    challenge.lastRewardResultList = answer.rewardResultList;
    // The next day is at least today and at most tomorrow: on day 8, a claim for day 8 brings day
    // 9, which he has to wait for, and a late one for day 5 brings day 8, which starts at once.
    if (!isOfEvent)
        BeginDay(
            call, request.challengeType,
            std::clamp(challenge.startTimestamp / DAY + 1, GetLocalTime(call) / DAY, GetLocalTime(call) / DAY + 1));
    // The reference still leads to the record of that type, which by now holds the new challenge,
    // or for an event the claimed one.
    answer.nextChallengeInfo = WithRestarts(call, challenge);
}

// Who has claimed a challenge needn't wait for the next day, as long as an event lets him pay for it.
void RestartChallenge(Call& call, const ChallengeRestartRequest& request, ChallengeRestartResponse& answer) {
    constexpr Error REFUSAL = Error::INVALID_CHALLENGE_FOR_RESTART_ERROR;
    const auto event = FindShownEvent(call, EventInfoType::CHALLENGE_RESTART, request.challengeRestartEventId);
    const ChallengeInfoV1& waiting = NeedChallenge(call, request.challengeType, REFUSAL);
    // Only a challenge that hasn't started can be brought forward, which is what a claim on the
    // same day leaves behind.
    if (!event || waiting.startTimestamp <= GetLocalTime(call)) throw Refusal{REFUSAL};
    const auto& terms = *event->constraints.As<EventDataChallengeRestart>();
    // Compares the count before this restart: with 2 allowed, 0 and 1 pass and the third attempt
    // is refused.
    if (Restarts(call, request.challengeType)++ >= Of(terms.countInfo, request.challengeType)) throw Refusal{REFUSAL};
    const int64_t cost = Of(terms.costInfo, request.challengeType);
    switch (static_cast<ChallengeRestartType>(terms.restartType)) {
    case ChallengeRestartType::AD: break;  // he has seen the video
    case ChallengeRestartType::GEM: SpendGems(call, cost); break;
    case ChallengeRestartType::COIN: Spend(call, cost); break;
    default: throw Refusal{REFUSAL};
    }
    // Puts today's challenge in place of tomorrow's. The day chooses the set, so its missions come
    // from the same set as before.
    BeginDay(call, request.challengeType, GetLocalTime(call) / DAY);
    answer.nextChallengeInfo = WithRestarts(call, Keep(call, request.challengeType));
}

// At login only summaries are sent, with the number of missions instead of the missions;
// ShowChallenges gives the rest.
void TellChallenges(Call& call, LoginResponse& login) {
    for (const ChallengeInfoV1* const challenge : GetChallenges(call))
        login.challengeInfoList.push_back(Summarize(*challenge));
}

const Feature CHALLENGES{{"/v1/challenge/info", ShowChallenges},
                         {"/v1/challenge/claim_all_done", ClaimChallenge},
                         {"/v0/challenge/restart_challenge", RestartChallenge},
                         {"/v0/challenge/claim_video_acls", CountVideo},
                         {TellChallenges}};
const DeedRule CHALLENGE_MISSIONS{CountForChallenges};

}

}
