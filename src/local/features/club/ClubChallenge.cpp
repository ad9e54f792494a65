#include "local/features/Missions.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Reward.h"

// The club's challenge: the same missions every day, in stages that ask for more and give more. With each step of the
// player, the residents in his club do a share of it too. The rewards wait in the news feed.
namespace Korvane::Local {

namespace {

using Challenge = ClubChallengeInfoResponse;  // with all who have contributed in its topContributionList

const Json& ChallengeRules(const Call& call) { return call.catalogue["clubs"]["challenge"]; }
int64_t& DoneOn(Call& call, int64_t day) { return call.player.Number("clubs/challenge/done/" + std::to_string(day)); }
int64_t& CoinsOf(const Nested<RewardInfo>& reward) { return reward->value.As<RewardInfoValueCredit>()->credit; }

void BeginStage(const Call& call, Challenge& challenge, int stage) {
    ClubChallengeInfo& info =
        *(challenge.clubChallengeInfo = FromJson<ClubChallengeInfo>(ChallengeRules(call)["info"]));
    const auto percents = info.stagePreset->coinRewardRatioNumeratorList;
    info.date = static_cast<int>(call.now / DAY);
    info.startTimestamp = info.date * DAY;
    info.endTimestamp = info.startTimestamp + DAY;
    info.stage = stage;
    info.maxStage = static_cast<int>(percents.size()) - 1;

    const int64_t coins = CoinsOf(info.reward);
    info.totalReward = RewardInfo{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{}};
    for (const int64_t percent : percents) CoinsOf(info.totalReward) += coins * percent / 100;
    CoinsOf(info.reward) = coins * percents[stage] / 100;

    challenge.topContributionList = {};
    for (ClubChallengeMission& mission : info.missionList) {
        mission.completeCount = mission.completeCount * percents[stage] / 100;
        mission.completedStage = stage - 1;
        challenge.topContributionList.push_back({});
    }
}

Challenge& GetChallenge(Call& call, const ClubRecord& club) {
    Challenge& challenge = call.player.Kept<Challenge>("clubs/challenge/of/" + std::to_string(club.clubInfo->id));
    if (!challenge.clubChallengeInfo || challenge.clubChallengeInfo->date != call.now / DAY)
        BeginStage(call, challenge, 0);
    return challenge;
}

void Credit(ClubMissionContributionList& contributions, const ClubMemberListInfo& member, int64_t count) {
    for (ClubMissionContribution& each : contributions.contributionList)
        if (each.userId == member.userId) return void(each.count += count);
    contributions.contributionList.push_back({.userId = member.userId,
                                              .name = member.name,
                                              .profileUrl = member.profileUrl,
                                              .tier = member.tier,
                                              .count = count});
}

void AdvanceTogether(Call& call, const Deed& deed, const ClubRecord& club, Challenge& challenge, size_t index) {
    ClubChallengeMission& mission = challenge.clubChallengeInfo->missionList[index];
    const int64_t step = GetStep(call, deed, MissionTerms::Of(mission));
    if (mission.done || step == 0) return;
    std::bernoulli_distribution playsAlong(ChallengeRules(call)["residentsPlayAlong"].Number());
    for (const ClubMemberListInfo& member : club.clubMemberList) {
        if (member.userId != call.player.me.userId && !playsAlong(call.chance)) continue;
        Credit(challenge.topContributionList[index], member, step);
        mission.progress += step;
    }
    if (mission.progress < mission.completeCount) return;
    mission.done = true;
    mission.completedStage = challenge.clubChallengeInfo->stage;
    PostToClub(call, club, ClubFeedType::CLUB_MISSION_COMPLETE,
               ClubFeedContentClubMissionComplete{.mission = mission, .reward = mission.reward});
}

void CountForChallenge(Call& call, const Deed& deed) {
    const ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    Challenge& challenge = GetChallenge(call, *club);
    ClubChallengeInfo& info = *challenge.clubChallengeInfo;
    if (info.done) return;
    for (size_t index = 0; index < info.missionList.size(); ++index)
        AdvanceTogether(call, deed, *club, challenge, index);
    if (!std::ranges::all_of(info.missionList, &ClubChallengeMission::done)) return;

    const bool isLast = info.stage == info.maxStage;
    PostToClub(call, *club, ClubFeedType::CLUB_CHALLENGE_COMPLETE,
               ClubFeedContentClubChallengeComplete{.reward = info.reward, .isStampAwarded = isLast});
    if (!isLast) return BeginStage(call, challenge, info.stage + 1);
    info.done = true;
    DoneOn(call, info.date) = 1;
}

MessageList<ClubMissionContribution> BestFirst(const ClubMissionContributionList& all) {
    return GreatestFirst(all.contributionList, &ClubMissionContribution::count);
}

void ShowChallenge(Call& call, const SimpleRequest&, ClubChallengeInfoResponse& answer) {
    const Challenge& challenge = GetChallenge(call, NeedMyClub(call));
    answer.clubChallengeInfo = challenge.clubChallengeInfo;
    for (const ClubMissionContributionList& all : challenge.topContributionList)
        answer.topContributionList.push_back({.contributionList = BestFirst(all)});
}

void ShowMission(Call& call, const ClubChallengeInfoMissionRequest& request, ClubChallengeInfoMissionResponse& answer) {
    const Challenge& challenge = GetChallenge(call, NeedMyClub(call));
    for (size_t index = 0; const ClubChallengeMission& mission : challenge.clubChallengeInfo->missionList) {
        const ClubMissionContributionList& contributions = challenge.topContributionList[index++];
        if (mission.missionId != request.missionId) continue;
        answer.missionInfo = mission;
        answer.missionContributionList = BestFirst(contributions);
    }
}

const Feature CLUB_CHALLENGE{{"/v0/club/challenge/info", ShowChallenge},
                             {"/v0/club/challenge/info/mission", ShowMission}};
const DeedRule CLUB_MISSIONS{CountForChallenge};

}

std::pair<int, int> CountTodaysClubMissions(Call& call) {
    const ClubChallengeInfo& info = *GetChallenge(call, NeedMyClub(call)).clubChallengeInfo;
    const auto missions = static_cast<int>(info.missionList.size());
    const auto done = static_cast<int>(std::ranges::count(info.missionList, true, &ClubChallengeMission::done));
    return {info.stage * missions + done, (info.maxStage + 1) * missions};
}

bool WasClubChallengeDone(Call& call, int64_t day) { return DoneOn(call, day) != 0; }

}
