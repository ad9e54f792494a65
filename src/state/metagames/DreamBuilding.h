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
inline constexpr StateValue<int64_t> VipLoungeBenefitEndTimestamp{"/buildDreamInfo/vipLoungeBenefitEndTimestamp"};
int64_t SeasonEndTimestamp();
bool IsSeasonEnded();
bool IsBenefitEnded();  // what comes with it may last longer
inline constexpr StateValue<int> SeasonId{"/buildDreamInfo/seasonId"};
inline constexpr StateValue<int> SeasonThemeId{"/buildDreamInfo/seasonThemeId"};
inline constexpr StateValue<int> TotalDepotCount{"/buildDreamInfo/totalDepotCount"};
// Beside a machine without those that a spin has earned and no icon has taken yet.
int GetToldDepotCount();

}

namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<bool> IsDorodOvuzuzActive{"/buildDreamInfo/active"};
void SetDorodOvuzuzActive(bool state);
// After the season, players with benefits of the lounge have some time left.
inline constexpr StateValue<bool> IsDorodOvuzuzIsGracePeriod{"/buildDreamInfo/inGracePeriod"};
bool IsDorodOvuzuzValidGracePeriod();
bool IsDorodOvuzuzEventActive();

// What an answer tells. Of a blackboard only what it has.
void UpdateDorodOvuzuzInfo(const ClientModels::Nested<ClientModels::BuildDreamInfo>& dorodOvuzuzInfo, bool sendEvent);
void UpdateDorodOvuzuzInfo(Blackboard* updateInfoBB, bool sendEvent);
void UpdateRequestVizadDreamInfo(const ClientModels::Nested<ClientModels::BuildDreamInfoResponse>& response);
// What a spin tells, or nothing when it tells none.
void UpdateDorodOvuzuzTotalDepotCount(const ClientModels::Nested<ClientModels::BuildDreamInfo>& dorodOvuzuzInfo,
                                      int64_t serverTimestamp);

}
