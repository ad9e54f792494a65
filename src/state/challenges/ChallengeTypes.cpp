/*
 * Decides which challenges the popup shows and in what order, and keeps that list for all who ask.
 * It is built on the first request, and again whenever InitChallengeTypeList is called, which then
 * announces the change.
 */
#include "state/challenges/ChallengeTypes.h"

#include "events/EventSender.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/rules/ClubUtils.h"
#include "wire/messages/Common.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::EventInfoType;
using enum MetaChallengeType;

namespace {

// Shared by the whole program. It is none until the first build, which is how GetChallengeTypeList
// knows that it has to make it.
List<MetaChallengeType> challengeTypeList;

// An event of clubs is also shown to who has yet to join one.
bool IsShown(MetaChallengeType eventType, Blackboard* response) {
    const bool isPersonal = eventType == EVENT_PERSONAL;
    // Without a response there is nothing to check the event against, so it is shown on the
    // strength of the event alone.
    return !response || GetEventChallengeInfoBB(response, isPersonal) || (!isPersonal && !ClubUtils::IsClubber());
}

}

List<MetaChallengeType> GetChallengeTypeList() {
    if (challengeTypeList.IsNone()) InitChallengeTypeList(nullptr);
    return challengeTypeList;
}

void InitChallengeTypeList(Blackboard* challengeResponse) {
    challengeTypeList = List<MetaChallengeType>::Empty();
    const MetaChallengeType event = GetEventChallengeType(ChallengeUtils::GetPreferredPassiveEventInfo());
    // The event's challenge goes in before the others and so gets the first place.
    if (event != NONE && IsShown(event, challengeResponse)) challengeTypeList.push_back(event);
    for (const auto type : {DAILY, EXPERT, MASTER, CLUB}) challengeTypeList.push_back(type);
    if (IsVivoDizuAlwaysActive() && !MetaGameUtils::IsMetaGameLevelLocked())
        for (const auto type : {EPIC_PASS, NORMAL}) challengeTypeList.push_back(type);
    // Sent last, so that a listener that asks for the list at once gets the finished one and
    // doesn't start another build.
    EventSender::SendGlobalMetaEvent({"ON_CHANGE_CHALLENGE_TYPE_LIST"});
}

MetaChallengeType GetEventChallengeType(const EventRef& eventInfo) {
    if (!eventInfo) return NONE;
    return eventInfo->type == EventInfoType::PERSONAL_EVENT_CHALLENGE ? EVENT_PERSONAL
           : eventInfo->type == EventInfoType::CLUB_EVENT_CHALLENGE   ? EVENT_CLUB
                                                                      : NONE;
}

}
