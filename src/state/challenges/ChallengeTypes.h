#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "state/rules/ChallengeUtils.h"

namespace Korvane::BlackboardQueryUtils {

// The challenges that the popup has a tab for, in their order. Questions about all challenges go through them too.
List<MetaChallengeType> GetChallengeTypeList();
// Makes it anew, with what a response of the server says of the event, if there is one, and tells of it.
void InitChallengeTypeList(Blackboard* challengeResponse);

// What an event brings; NONE for one that brings no challenge.
MetaChallengeType GetEventChallengeType(const EventRef& eventInfo);

}
