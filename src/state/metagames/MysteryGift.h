#pragma once

#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// A present that comes with a level. Spins tell of it, and the level-up shows it.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<Ref<Blackboard>> GetMysteryGiftInfo{"/mysteryGiftInfo"};
inline constexpr StateValue<int> NextMysteryGiftLevel{"/nextMysteryGiftLevel"};  // 0 while there are none
// The level of the next one never goes back.
void UpdateMysteryGiftInfo(int nextMysteryGiftLevel,
                           const ClientModels::Nested<ClientModels::MysteryGiftInfo>& mysteryGiftInfo);
void ClearMysteryGiftInfo();

}
