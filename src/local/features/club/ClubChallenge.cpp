/*
 * Counts what the player does towards missions he shares with his club, in a daily challenge and,
 * while an event runs, in a second one beside it. A deed enters at CountForChallenge, which takes
 * both from GetCourses, lets AdvanceTogether move their missions and then closes a stage or the
 * challenge. The state is kept with the player by club id, and GetChallenge renews it when it is
 * first asked for on a later day. Contribution lists match the mission list by index, so the two
 * are rebuilt together.
 */
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Reward.h"

// The club's challenge: the same missions every day, in stages that ask for more and give more. With each step of the
// player, the residents in his club do a share of it too. The rewards wait in the news feed.
namespace Korvane::Local {

namespace {

using Challenge = ClubChallengeInfoResponse;  // with all who have contributed in its topContributionList

const Json& ChallengeRules(const Call& call) { return call.catalogue["clubs"]["challenge"]; }
// The mark goes by day and not by club, so a finished challenge still counts for that day after a
// change of club.
int64_t& DoneOn(Call& call, int64_t day) { return call.player.Number("clubs/challenge/done/" + std::to_string(day)); }
// Only for rewards in coins. BeginStage makes the total such a reward; the main reward has to be
// one in the catalogue.
int64_t& CoinsOf(const Nested<RewardInfo>& reward) { return reward->value.As<RewardInfoValueCredit>()->credit; }

// The coins that are asked for and given go along with the bets that the player makes.
ClubChallengeInfo ReadChallenge(const Call& call, const Json& rules) {
    // The amounts are worked out when a stage or an event's challenge begins and are then kept. If
    // the stakes change later, only the next one shows it.
    auto info = FromJson<ClubChallengeInfo>(rules);
    const auto raise = [&call](const RewardInfo& reward) {
        if (auto* const coins = reward.value.As<RewardInfoValueCredit>()) coins->credit = AtStakes(call, coins->credit);
    };
    raise(*info.reward);
    for (const RewardInfo& reward : info.rewardList) raise(reward);
    for (ClubChallengeMission& mission : info.missionList) {
        raise(*mission.reward);
        // Only a target in won coins grows with the stakes. One that counts other things stays as
        // the catalogue has it.
        if (MissionTerms::Of(mission).type.starts_with("ACHIEVE_TOTAL_WIN_CREDIT"))
            mission.completeCount = AtStakes(call, mission.completeCount);
    }
    return info;
}

// The missions of the day.
Json TakeTurns(const Call& call) {
    Json rules = ChallengeRules(call)["info"];
    const Json::List& turns = ChallengeRules(call)["turns"].Items();
    if (turns.empty()) return rules;
    Json::List missions = rules["missionList"].Items();
    // The day's number picks the turn: with 3 turns, day 20000 takes turn 2 and day 20001 starts
    // over at turn 0. The limit keeps the copy from writing past the standard list, and a shorter
    // turn replaces only the first missions.
    std::ranges::copy(turns[Today(call) % std::ssize(turns)].Items() | std::views::take(missions.size()),
                      missions.begin());
    rules.Set("missionList", std::move(missions));
    return rules;
}

void BeToday(const Call& call, ClubChallengeInfo& info) {
    info.date = static_cast<int>(Today(call));
    info.startTimestamp = info.date * DAY;
    info.endTimestamp = info.startTimestamp + DAY;
}

// Each stage is built anew from the catalogue, because the percentages refer to the first amounts;
// raising the last stage's amounts would apply two percentages at once. The stage has to be from 0
// to maxStage.
void BeginStage(const Call& call, Challenge& challenge, int stage) {
    ClubChallengeInfo& info = *(challenge.clubChallengeInfo = ReadChallenge(call, TakeTurns(call)));
    const auto percents = info.stagePreset->coinRewardRatioNumeratorList;
    BeToday(call, info);
    info.stage = stage;
    info.maxStage = static_cast<int>(percents.size()) - 1;

    // The total must be summed before the reward is set to its stage. With 1000 coins and
    // percentages of 100, 150 and 200, the total is 4500 and stage 1 gives 1500. Fractions are
    // dropped.
    const int64_t coins = CoinsOf(info.reward);
    info.totalReward = RewardInfo{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{}};
    for (const int64_t percent : percents) CoinsOf(info.totalReward) += coins * percent / 100;
    CoinsOf(info.reward) = coins * percents[stage] / 100;

    challenge.topContributionList = {};
    for (ClubChallengeMission& mission : info.missionList) {
        // At 150 percent a target of 50 becomes 75. Until the mission is done, completedStage
        // names the stage before this one, thus -1 in stage 0.
        mission.completeCount = mission.completeCount * percents[stage] / 100;
        mission.completedStage = stage - 1;
        challenge.topContributionList.push_back({});
    }
}

// A mere look at the challenge comes through here too, so it can begin the new day and post the
// news that the old one ran out.
Challenge& GetChallenge(Call& call, const ClubRecord& club) {
    Challenge& challenge = call.player.Kept<Challenge>("clubs/challenge/of/" + std::to_string(club.clubInfo->id));
    const Nested<ClubChallengeInfo>& info = challenge.clubChallengeInfo;
    if (!info || info->date < Today(call)) {
        // Only a challenge that was begun can run out. Past stage 0 that is certain, even if the
        // missions of the new stage still stand at 0.
        const bool isUnfinished =
            info && !info->done &&
            (info->stage > 0 || std::ranges::any_of(info->missionList, [](const ClubChallengeMission& each) {
                 return each.progress > 0;
             }));
        if (isUnfinished)
            PostToClub(call, club, ClubFeedType::CLUB_CHALLENGE_TIME_OVER, ClubFeedContentClubChallengeTimeOver());
        BeginStage(call, challenge, 0);
    } else BeToday(call, *challenge.clubChallengeInfo);  // it may be that of a later day
    return challenge;
}

// Name, picture and tier stay as they were at the member's first share; afterwards only the count
// moves.
void Credit(ClubMissionContributionList& contributions, const ClubMemberListInfo& member, int64_t count) {
    for (ClubMissionContribution& each : contributions.contributionList)
        if (each.userId == member.userId) return void(each.count += count);
    contributions.contributionList.push_back({.userId = member.userId,
                                              .name = member.name,
                                              .profileUrl = member.profileUrl,
                                              .tier = member.tier,
                                              .count = count});
}

// The challenge of the day, or that of an event.
struct Course {
    // Both refer into the kept challenge, so changes made through a course are saved. BeginStage
    // puts new info in place of the old, and the course must not be used for it after that.
    ClubChallengeInfo& info;
    MessageList<ClubMissionContributionList>& contributions;

    bool IsOfEvent() const { return info.type == ClubChallengeType::EVENT; }
};

std::vector<Course> GetCourses(Call& call, const ClubRecord& club) {
    Challenge& challenge = GetChallenge(call, club);
    std::vector<Course> courses{{*challenge.clubChallengeInfo, challenge.topContributionList}};
    const auto event = FindEvent(call, EventInfoType::CLUB_EVENT_CHALLENGE);
    if (!event) return courses;
    Nested<ClubChallengeInfo>& ofEvent = challenge.clubEventChallengeInfo;
    // The event's challenge is built once for each event id, not each day, so its progress lasts
    // overnight. Another id begins from nothing.
    if (!ofEvent || ofEvent->challengeId != std::to_string(event->id)) {
        ofEvent = ReadChallenge(call, ChallengeRules(call)["event"]);
        ofEvent->challengeId = std::to_string(event->id);
        ofEvent->date = static_cast<int>(Today(call));
        ofEvent->startTimestamp = event->startTimestamp;
        ofEvent->endTimestamp = event->endTimestamp;
        challenge.clubEventChallengeMissionContributionList = {};
        for (size_t i = 0; i < ofEvent->missionList.size(); ++i)
            challenge.clubEventChallengeMissionContributionList.push_back({});
    }
    courses.push_back({*ofEvent, challenge.clubEventChallengeMissionContributionList});
    return courses;
}

ClubChallengeInfoSimple Summarize(const ClubChallengeInfo& info) {
    return {
        .startTimestamp = info.startTimestamp,
        .endTimestamp = info.endTimestamp,
        .reward = info.reward,
        .maxChallengeProgress = static_cast<int>(info.missionList.size()),
        .challengeProgress = static_cast<int>(std::ranges::count(info.missionList, true, &ClubChallengeMission::done)),
        .challengeId = info.challengeId,
        .date = info.date,
        .leaguePoint = info.leaguePoint,
        .stage = info.stage,
        .rewardList = info.rewardList,
        .type = info.type,
        .maxStage = info.maxStage};
}

// What a mission will have given once its news are liked.
RewardResult Foretell(const RewardInfo& reward) {
    RewardResult result{.rewardType = reward.type};
    if (const auto* const coins = reward.value.As<RewardInfoValueCredit>())
        result.rewardResult = RewardResultCredit{.credit = coins->credit};
    if (const auto* const gems = reward.value.As<RewardInfoValueGem>())
        result.rewardResult = RewardResultGem{.gem = gems->gem};
    return result;
}

// The player's step counts once for him and once more for each resident who plays along. With a
// step of 10, 29 residents and a chance of 0.2, the mission moves by 10 and about 58 more.
void AdvanceTogether(Call& call, const Deed& deed, const ClubRecord& club, Course course, size_t index) {
    ClubChallengeMission& mission = course.info.missionList[index];
    const int64_t step = GetStep(call, deed, MissionTerms::Of(mission));
    if (mission.done || step == 0) return;
    std::bernoulli_distribution playsAlong(ChallengeRules(call)["residentsPlayAlong"].Number());
    for (const ClubMemberListInfo& member : club.clubMemberList) {
        // The player is recognised before any lot is drawn, so his own step doesn't depend on
        // chance.
        if (member.userId != call.player.me.userId && !playsAlong(call.chance)) continue;
        Credit(course.contributions[index], member, step);
        mission.progress += step;
    }
    // Progress isn't cut to the target: 95 of 100 and a gain of 30 end at 125.
    if (mission.progress < mission.completeCount) return;
    // Set before the news and the announcement, since both take the mission as it stands and the
    // summary counts those that are done.
    mission.done = true;
    mission.completedStage = course.info.stage;
    PostToClub(call, club, ClubFeedType::CLUB_MISSION_COMPLETE,
               ClubFeedContentClubMissionComplete{
                   .mission = mission, .reward = mission.reward, .isEvent = course.IsOfEvent()});
    Announce(call, PollType::CLUB_CHALLENGE_MISSION_COMPLETE,
             PollDataClubChallengeMissionComplete{
                 .rewardResult = Foretell(*mission.reward), .mission = mission, .challenge = Summarize(course.info)});
}

void CountForChallenge(Call& call, const Deed& deed) {
    const ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    for (const Course course : GetCourses(call, *club)) {
        ClubChallengeInfo& info = course.info;
        if (info.done) continue;
        for (size_t index = 0; index < info.missionList.size(); ++index)
            AdvanceTogether(call, deed, *club, course, index);
        // A stage ends only after each of its missions has seen the deed. What is left over isn't
        // carried into the next stage.
        if (!std::ranges::all_of(info.missionList, &ClubChallengeMission::done)) continue;

        const bool isLast = info.stage == info.maxStage, isOfEvent = course.IsOfEvent();
        PostToClub(call, *club, ClubFeedType::CLUB_CHALLENGE_COMPLETE,
                   ClubFeedContentClubChallengeComplete{
                       .reward = info.reward, .isStampAwarded = isLast && !isOfEvent, .isEvent = isOfEvent});
        if (!isLast) {
            // The stage number is read before BeginStage replaces the info that holds it, and
            // nothing reads that info afterwards.
            BeginStage(call, GetChallenge(call, *club), info.stage + 1);
            continue;
        }
        info.done = true;
        if (!isOfEvent) DoneOn(call, info.date) = 1;
    }
}

MessageList<ClubMissionContribution> BestFirst(const ClubMissionContributionList& all) {
    // Sorted for the answer only; the kept list stays in the order of first shares.
    return GreatestFirst(all.contributionList, &ClubMissionContribution::count);
}

template <class Answer>
void Show(Call& call, const ClubRecord& club, Answer& answer) {
    for (const Course course : GetCourses(call, club)) {
        const bool isOfEvent = course.IsOfEvent();
        (isOfEvent ? answer.clubEventChallengeInfo : answer.clubChallengeInfo) = course.info;
        for (const ClubMissionContributionList& all : course.contributions)
            (isOfEvent ? answer.clubEventChallengeMissionContributionList : answer.topContributionList)
                .push_back({.contributionList = BestFirst(all)});
    }
}

void ShowChallenge(Call& call, const SimpleRequest&, ClubChallengeInfoResponse& answer) {
    Show(call, NeedMyClub(call), answer);
}

void ShowBesideOwn(Call& call, ChallengeInfoResponseV1& answer) {
    if (const ClubRecord* const club = FindMyClub(call)) Show(call, *club, answer);
}

void TellChallenges(Call& call, LoginResponse& login) {
    const ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    for (const Course course : GetCourses(call, *club)) login.clubChallengeInfoList.push_back(Summarize(course.info));
}

void ShowMission(Call& call, const ClubChallengeInfoMissionRequest& request, ClubChallengeInfoMissionResponse& answer) {
    for (const Course course : GetCourses(call, NeedMyClub(call)))
        for (size_t index = 0; const ClubChallengeMission& mission : course.info.missionList) {
            // The index must move on before the ids are compared, or the lists would fall out of
            // step with the missions. Should both courses have the same mission id, that of the
            // event stays in the answer, as it comes last.
            const ClubMissionContributionList& contributions = course.contributions[index++];
            if (mission.missionId != request.missionId) continue;
            answer.missionInfo = mission;
            answer.missionContributionList = BestFirst(contributions);
        }
}

const Feature CLUB_CHALLENGE{{"/v0/club/challenge/info", ShowChallenge},
                             {"/v0/club/challenge/info/mission", ShowMission},
                             {ShowBesideOwn},
                             {TellChallenges}};
const DeedRule CLUB_MISSIONS{CountForChallenge};

}

std::pair<int, int> CountTodaysClubMissions(Call& call) {
    const ClubChallengeInfo& info = *GetChallenge(call, NeedMyClub(call)).clubChallengeInfo;
    const auto missions = static_cast<int>(info.missionList.size());
    const auto done = static_cast<int>(std::ranges::count(info.missionList, true, &ClubChallengeMission::done));
    // Stages already passed count with all their missions: with 3 missions, stage 1, 2 done and a
    // maxStage of 2, it is 1 * 3 + 2 = 5 of 9. The last stage stays in place once it is done, so
    // the count can reach 9 of 9.
    return {info.stage * missions + done, (info.maxStage + 1) * missions};
}

bool WasClubChallengeDone(Call& call, int64_t day) { return DoneOn(call, day) != 0; }

}
