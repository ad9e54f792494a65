#pragma once

#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// Dream building, reached from the VIP lounge: spins earn depots, which open into what buildings need.

namespace Korvane::DorodOvuzuz::Utils {

using BlackboardQueryUtils::StateValue;

// By the last spin. It may be negative, when the server has taken some back.
inline constexpr StateValue<int> EarnedDepotCount{"/buildDreamInfo/earnedDepotCount"};
inline int SpinEarnDepot() { return EarnedDepotCount() >= 1 ? 1 : -1; }

Blackboard* DorodOvuzuzInfo();  // made when it is missing

}

namespace Korvane::BlackboardQueryUtils {

// What a spin tells, or nothing when it tells none.
void UpdateDorodOvuzuzTotalDepotCount(const ClientModels::Nested<ClientModels::BuildDreamInfo>& dorodOvuzuzInfo,
                                      int64_t serverTimestamp);

}
