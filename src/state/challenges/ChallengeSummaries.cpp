/*
 * Keeps a short summary of each challenge in the main blackboard and answers the lobby's questions
 * from it. UpdateChallengeSimpleInfo merges server data into the summary of the same type,
 * creating it if needed, and the queries only read. Questions about a single challenge go through
 * GetChallengeSimpleInfo; those about all of them walk the popup's type list and skip types
 * without a summary. A personal summary has its type in "challengeType" and a club's in "type",
 * and that difference alone tells the two apart.
 */
#include "state/challenges/ChallengeSummaries.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "state/challenges/ChallengeTypes.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::ChallengeType;
using ClientModels::ClubChallengeType;
using ClientModels::EventInfoType;

namespace {

ChallengeType GetPersonalType(Blackboard* info) { return ReadValue(info, "challengeType", ChallengeType::UNKNOWN); }
ClubChallengeType GetClubType(Blackboard* info) { return ReadValue(info, "type", ClubChallengeType::UNKNOWN); }

// The list is created if it is missing, so callers can search or loop over it before any summary
// has been added.
BlackboardList GetSummaries(bool isPersonal) {
    return GetOrCreateBlackboardList(MainBlackboard::Get(), isPersonal ? "challengeInfoList" : "clubChallengeInfoList");
}

// With what stays the same as long as there is a summary.
Blackboard* AddSummary(Blackboard* info, bool isPersonal) {
    Blackboard* const summary = CreateBlackboard("ChallengeInfoSimple");
    // Only one of the two keys is written. IsChallengeSimpleInfoPersonal relies on that, so a club
    // summary must not get a "challengeType".
    if (isPersonal) SetOrCreateValue(summary, "challengeType", GetPersonalType(info));
    else SetOrCreateValue(summary, "type", GetClubType(info));
    SetOrCreateValue(summary, "challengeId", ReadValue<std::string>(info, "challengeId"));
    if (!isPersonal || GetPersonalType(info) == ChallengeType::EVENT)
        SetOrCreateValue(summary, "isCompleteToUnlock", ReadValue<bool>(info, "isCompleteToUnlock"));
    AddToBlackboardList(MainBlackboard::Get(), isPersonal ? "challengeInfoList" : "clubChallengeInfoList", summary);
    return summary;
}

// Shifts a stored time by the time zone offset before it is compared with the current time. The
// summaries themselves keep the times as the server sent them, which is why
// UpdateChallengeSimpleInfo compares start times without this.
int64_t ReadTime(Blackboard* summary, const char* key) {
    return TimeUtils::ApplyTimeZoneOffset(ReadValue<int64_t>(summary, key));
}

// Calls it with the summary and type of each challenge that the popup shows.
template <class F>
void EachShownChallenge(const F& visit) {
    for (const MetaChallengeType type : GetChallengeTypeList())
        if (Blackboard* const summary = GetChallengeSimpleInfo(type)) visit(summary, type);
}

bool IsDone(Blackboard* summary) { return ReadValue<bool>(summary, "done"); }
bool IsClaimed(Blackboard* summary) { return ReadValue<bool>(summary, "claimed"); }

}

void UpdateChallengeSimpleInfo(Blackboard* challengeInfo, bool ignoreStartTimestamp) {
    const bool isPersonal = IsChallengeSimpleInfoPersonal(challengeInfo);
    Blackboard* summary = isPersonal ? FindElement(GetSummaries(true), "challengeType", GetPersonalType(challengeInfo))
                                     : FindElement(GetSummaries(false), "type", GetClubType(challengeInfo));
    const auto start = ReadValue<int64_t>(challengeInfo, "startTimestamp");
    // An equal start passes, as it is the same challenge with newer progress. With a summary that
    // starts at 100, data starting at 90 is dropped unless ignoreStartTimestamp is set.
    if (!challengeInfo || (!ignoreStartTimestamp && start < ReadValue<int64_t>(summary, "startTimestamp"))) return;
    // Created only after the check above, so that refused data leaves no bare summary behind.
    if (!summary) summary = AddSummary(challengeInfo, isPersonal);

    // A challenge that begins anew may pay more than before.
    if (const auto rewards = ReadValue<BlackboardList>(challengeInfo, "rewardList"); !rewards.IsNone())
        SetOrCreateList(summary, Name("rewardList"), "reward", rewards.size(),
                        [&](Blackboard& reward, size_t index) { CopyBlackboard(rewards[index], &reward); });
    // Takes the value from the new data if it has one, else the one that the summary holds, so a
    // partial answer doesn't wipe what is known. The second argument only serves to name the type.
    const auto merge = [&]<class T>(const char* key, T) {
        return ReadValue<T>(challengeInfo, key, ReadValue<T>(summary, key));
    };
    const auto missions = ReadValue<BlackboardList>(challengeInfo, "missionList");
    int progress = merge("challengeProgress", int());
    // A mission list decides the maximum by its length. Only without one does the maximum come
    // from the fields.
    int maxProgress = missions.IsNone() ? merge("maxChallengeProgress", int()) : static_cast<int>(missions.size());
    if (isPersonal) {
        SetOrCreateValue(summary, "done", merge("done", bool()));
        SetOrCreateValue(summary, "claimed", merge("claimed", bool()));
    } else {
        // The club's "done" is worked out here instead of being read: with 3 of 5 missions done it
        // is false. For a player without a club both numbers become 0, and as 0 >= 0 holds, the
        // result needs isClubber as well or the challenge would count as done.
        const bool isClubber = ClubUtils::IsClubber();
        if (!isClubber) progress = maxProgress = 0;
        else if (!missions.IsNone()) progress = GetChallengeMissionCompleteCount(missions);
        SetOrCreateValue(summary, "done", isClubber && progress >= maxProgress);
    }
    // The times are replaced, not merged, so that the next update is measured against this
    // challenge.
    SetOrCreateValue(summary, "startTimestamp", start);
    SetOrCreateValue(summary, "endTimestamp", ReadValue<int64_t>(challengeInfo, "endTimestamp"));
    SetOrCreateValue(summary, "challengeProgress", progress);
    SetOrCreateValue(summary, "maxChallengeProgress", maxProgress);
}

// The type decides which of the two lists is searched. Within it, each summary's own type is
// translated to a MetaChallengeType before comparing.
Blackboard* GetChallengeSimpleInfo(MetaChallengeType challengeType) {
    for (Blackboard* const summary : GetSummaries(ChallengeUtils::IsChallengeTypePersonal(challengeType)))
        if (GetChallengeSimpleInfoChallengeType(summary) == challengeType) return summary;
    return nullptr;
}

Blackboard* GetEventChallengeSimpleInfo(const EventRef& eventInfo) {
    const MetaChallengeType type = GetEventChallengeType(eventInfo);
    return type == MetaChallengeType::NONE ? nullptr : GetChallengeSimpleInfo(type);
}

bool IsChallengeSimpleInfoPersonal(Blackboard* simpleInfo) {
    return GetPersonalType(simpleInfo) != ChallengeType::UNKNOWN;
}

MetaChallengeType GetChallengeSimpleInfoChallengeType(Blackboard* simpleInfo) {
    return IsChallengeSimpleInfoPersonal(simpleInfo)
               ? ChallengeUtils::PersonalChallengeTypeToMetaChallengeType(GetPersonalType(simpleInfo))
               : ChallengeUtils::ClubChallengeTypeToMetaChallengeType(GetClubType(simpleInfo));
}

bool IsNextChallenge(Blackboard* simpleInfo) {
    return simpleInfo && TimeUtils::GetTimeStamp() < ReadTime(simpleInfo, "startTimestamp");
}

// The table is keyed by the text of the enum value. A type without an entry gives 0, which
// GetIncompleteMissionCountToComplete takes to mean that all missions are needed.
int GetChallengeMinCount(ChallengeType challengeType) {
    const auto counts = StateValue<Dictionary<std::string, int>>{"/values/misc/CHALLENGE_MIN_COUNT"}();
    const int* const count = counts.Find(Value(challengeType).Text());
    return count ? *count : 0;
}

int GetChallengeMissionCompleteCount(const BlackboardList& missionList) {
    return static_cast<int>(
        std::count_if(missionList.begin(), missionList.end(), [](Blackboard* mission) { return IsDone(mission); }));
}

bool IsCompleteChallenge(Blackboard* simpleInfo, MetaChallengeType challengeType) {
    if (!simpleInfo) return false;
    const auto progress = ReadValue<int>(simpleInfo, "challengeProgress");
    switch (challengeType) {
        using enum MetaChallengeType;
    // These are complete once the minimum is reached, even with missions left. A challenge that
    // has yet to start counts as complete whatever its progress, so callers that must not take it
    // for a finished one have to ask IsNextChallenge too.
    case DAILY:
    case EXPERT:
    case MASTER: return progress >= GetChallengeMinCount(challengeType) || IsNextChallenge(simpleInfo);
    // For a player without a club there is nothing left to do here, so it counts as complete and
    // GetFocusedChallengeSimpleInfo passes over it.
    case CLUB:
    case EVENT_CLUB: return !ClubUtils::IsClubber() || progress >= ReadValue<int>(simpleInfo, "maxChallengeProgress");
    case EVENT_PERSONAL: return IsDone(simpleInfo);
    default: return false;
    }
}

int GetIncompleteMissionCountToComplete(Blackboard* simpleInfo, MetaChallengeType challengeType) {
    if (challengeType == MetaChallengeType::NONE || !simpleInfo || IsCompleteChallenge(simpleInfo, challengeType))
        return 0;
    int needed = GetChallengeMinCount(challengeType);
    if (needed == 0) needed = ReadValue<int>(simpleInfo, "maxChallengeProgress");
    // Progress is capped at what is needed, so the result can't be negative. A minimum of 6 with
    // progress 4 leaves 2; progress 7 where 5 are needed leaves 0.
    return needed - std::min(ReadValue<int>(simpleInfo, "challengeProgress"), needed);
}

Blackboard* GetFocusedChallengeSimpleInfo(MetaChallengeType& type, bool ignoreEventChallenge) {
    if (const EventRef event = ignoreEventChallenge ? EventRef() : ChallengeUtils::GetPreferredPassiveEventInfo()) {
        Blackboard* const summary = GetEventChallengeSimpleInfo(event);
        if (!summary && ApplicationSettings::LogTest())
            Log::Warning("Failed to get challengeInfo about the target passive event.");
        // This may be overwritten: if the event's challenge is complete or has no summary, the
        // loop below sets the type anew at each step, so that it fits the summary returned in the
        // end.
        type = GetEventChallengeType(event);
        // A player without a club goes on with his own.
        if (summary && !IsCompleteChallenge(summary, type)) return summary;
    }
    std::vector types{MetaChallengeType::DAILY, MetaChallengeType::EXPERT, MetaChallengeType::MASTER};
    // The club's challenge comes last and only for a member with club summaries, so the personal
    // ones are offered first. If all are complete, the last type in this list is the answer.
    if (ClubUtils::IsClubber() && !GetSummaries(false).empty()) types.push_back(MetaChallengeType::CLUB);
    for (const MetaChallengeType each : types) {
        type = each;
        Blackboard* const summary = GetChallengeSimpleInfo(each);
        if (summary && !IsCompleteChallenge(summary, each)) return summary;
    }
    return GetChallengeSimpleInfo(type);
}

bool AreChallengesOutdated() {
    bool areOutdated = false;
    EachShownChallenge([&](Blackboard* summary, MetaChallengeType type) {
        const bool isPersonal = ChallengeUtils::IsChallengeTypePersonal(type);
        // A personal challenge that is done doesn't count as outdated when its time is up. A
        // club's counts for members, done or not.
        const bool isHis = isPersonal ? !IsDone(summary) : ClubUtils::IsClubber();
        // An end equal to the current time is already over, and one that isn't positive is never
        // taken as past.
        const int64_t end = ReadTime(summary, "endTimestamp");
        areOutdated |= isHis && end > 0 && end <= TimeUtils::GetTimeStamp();
    });
    return areOutdated;
}

bool HasNewChallenge() {
    const int64_t now = TimeUtils::GetTimeStamp();
    bool hasNew = false;
    EachShownChallenge([&](Blackboard* summary, MetaChallengeType type) {
        // The regular club challenge never counts as new here, though the event's for clubs does.
        if (type == MetaChallengeType::CLUB) return;
        const int64_t checkTime = ChallengeUtils::GetChallengeCheckTime(type);
        for (const char* const key : {"startTimestamp", "endTimestamp"}) {
            const int64_t time = ReadTime(summary, key);
            // With a last look at 100 and the time now 200, a start or end at 150 is news, while
            // 90 was seen before and 250 is still to come.
            hasNew |= checkTime <= time && time <= now;
        }
    });
    return hasNew;
}

int GetUnclaimedCompleteChallengeCount() {
    int count = 0;
    EachShownChallenge([&](Blackboard* summary, MetaChallengeType type) {
        // Goes by the "done" flag, whereas the total of credits below asks IsCompleteChallenge,
        // which for daily, expert and master needs only the minimum. The two can therefore cover
        // different challenges.
        if (ChallengeUtils::IsChallengeTypePersonal(type))
            count += !IsNextChallenge(summary) && IsDone(summary) && !IsClaimed(summary);
    });
    return count;
}

int64_t GetUnclaimedCompleteChallengesTotalCredit() {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
    // Multipliers are numerators over the global denominator, so the denominator itself stands for
    // times one. It is used when no such event is active, and for the event challenge, whose
    // credits the event doesn't raise.
    const int64_t one = NumberUtils::GetGlobalDenominator();
    const int64_t eventMultiplier = event ? PassiveEventManager::GetEventInfoMultiplierNumerator(event) : one;
    int64_t total = 0;
    EachShownChallenge([&](Blackboard* summary, MetaChallengeType type) {
        const bool isEvent = type == MetaChallengeType::EVENT_PERSONAL;
        if (!ChallengeUtils::IsChallengeTypePersonal(type) || IsClaimed(summary)) return;
        // IsCompleteChallenge says yes to a daily, expert or master challenge that has yet to
        // start, so without the first check its rewards would be added before it was even played.
        if ((!isEvent && IsNextChallenge(summary)) || !IsCompleteChallenge(summary, type)) return;
        int64_t credit = 0;
        for (Blackboard* const reward : ReadValue<BlackboardList>(summary, "rewardList"))
            credit += ReadValue<int64_t>(reward, "credit");
        // Multiplies the sum of a challenge's rewards once, rather than each reward by itself.
        total += NumberUtils::GetMultiplierNumeratorValue(credit, isEvent ? one : eventMultiplier);
    });
    return total;
}

}
