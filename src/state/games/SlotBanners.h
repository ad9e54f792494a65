#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The banners between the slots of the lobby. Each holds notices, which come and go by timers of their own.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<BlackboardList> GetSlotBannerGroupList{"/slotBannerGroupList"};
void UpdateSlotBannerList(const ClientModels::MessageList<ClientModels::SlotBannerGroup>& groups);
// The notices of a group that are to be shown now. Who asks shows them: they rest from now on.
BlackboardList GetValidSlotBannerNoticeList(Blackboard* bannerGroupInfo);

}
