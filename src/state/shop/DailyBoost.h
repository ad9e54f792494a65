#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The daily boost, "/dailyBoost": a package that pays the player once a day, for a number of days.
namespace Korvane::BlackboardQueryUtils {

// What the server tells of it. A blackboard doesn't tell of gems, nor whether the coins grow with the level.
void ApplyDailyBoostInfo(const ClientModels::Nested<ClientModels::DailyBoost>& dailyBoostInfo);
void ApplyDailyBoostInfo(Blackboard* dailyBoostInfo);
// Works out what is shown of it now: whether it can be collected, on how many days it still can, and when the next one
// begins.
void UpdateDailyBoostState();
// Whether he has left out a day. That one comes by the inbox.
bool HasMissedDailyBoost();

}
