#pragma once

#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The hidden-objects game: spins earn finders, which are spent to search a scene, and boosters, which help.

namespace Korvane::HiddenObjects::Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<int> FinderCount{"/hiddenUniverseInfo/finder"};
inline constexpr StateValue<int> MaxFinder{"/hiddenUniverseInfo/maxFinder"};
inline constexpr StateValue<int> LastStageNeedFinder{"/hiddenUniverseInfo/requiredFinderForLastStage"};
inline constexpr StateValue<int> NeedStarForStageUnlock{"/hiddenObjectsInfo/neededStarForStageUnlock"};
inline constexpr StateValue<int> NeedStarForChapterUnlock{"/hiddenObjectsInfo/neededStarForChapterUnlock"};
inline constexpr StateValue<int> SpyglassCount{"/hiddenObjectsInfo/booster/spyglass"};
inline constexpr StateValue<int> SniperCount{"/hiddenObjectsInfo/booster/sniper"};
inline constexpr StateValue<int> BrushCount{"/hiddenObjectsInfo/booster/brush"};

Blackboard* HiddenObjectsInfo();  // made when it is missing
Blackboard* BoosterInfo();

void AddFinderCount(int addFinder, bool isBroadcast);
// As the server has counted them; -1 leaves one as it is.
void UpdateFinderCount(int finder, int maxFinder = -1);
void AddItemCount(ClientModels::HiddenUniverseBoosterType type, int count, bool isBroadcast);
// Returns whether there were any.
bool AddItemCount(const ClientModels::Nested<ClientModels::HiddenUniverseBooster>& booster, bool isBroadcast);

// What the last spin has earned.
int64_t GetEarnedCount();
void CopyEarned(Blackboard* bb);
void ClearEarned();

}

namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<bool> IsHiddenObjectsActive{"/hiddenUniverseInfo/active"};
inline constexpr StateValue<bool> IsHiddenObjectsActiveForUser{"/hiddenUniverseInfo/activeForUser"};
inline bool IsHiddenObjectsEnabled() { return IsHiddenObjectsActiveForUser() && IsHiddenObjectsActive(); }
inline constexpr StateValue<bool> IsBoosterAvailable{"/hiddenObjectsInfo/hiddenUniverseBoosterActive"};
// Whether players who came for this game are still to be shown how it goes.
inline constexpr StateValue<bool> HiddenUniverseUaFtueEnabled{"/hogFtueEnabled"};

// The shops for finders and boosters, and for bundles with them. Of a bundle shop they tell whether it sells coins;
// else it sells gems.
bool IsFinderShopEnabled();
bool IsBoosterShopEnabled();
bool IsFinderBundleShopEnabled(bool& isShowCoin);
bool IsBoosterBundleShopEnabled(bool& isShowCoin);

// What a spin has earned.
void UpdateHiddenUniverseFinder(int earnFinder, int64_t serverTimestamp);
void UpdateHiddenUniverseBooster(const ClientModels::Nested<ClientModels::HiddenUniverseBooster>& earnBooster,
                                 int64_t serverTimestamp);

int GetBoosterItemCount(ClientModels::HiddenUniverseBoosterType type);
void SetBoosterItemCount(ClientModels::HiddenUniverseBoosterType type, int count);

}
