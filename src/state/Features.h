#pragma once

#include <memory>

#include "state/StateValue.h"
#include "wire/messages/Forward.h"

namespace RedoDoror {
class WeightProgress;
}

// What of the game is open to the player, and what the server has switched on.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<List<ClientModels::LockedFeatureType>> LockedFeatureList{"/lockedFeatureList"};
inline bool IsLockedFeature(ClientModels::LockedFeatureType featureType) {
    return LockedFeatureList().Contains(featureType);
}
int GetFeatureMinLevel(ClientModels::LockedFeatureType featureType);  // at which it opens
int GetLockedLevel(ClientModels::LockedFeatureType featureType);      // the same until the player has it, then 0
void UpdateUnlockFeature(const List<ClientModels::LockedFeatureType>& featureUnlockList);

bool IsActiveTutorial();
inline constexpr StateValue<bool> UserOptionsPushNotification{"/userOptions/pushNotification"};
inline constexpr StateValue<bool> GetFtueNudgeClickCloseEnable{"/values/misc/FTUE_NUDGE_CLICK_CLOSE_ENABLE"};
std::string GetEmailDomainUrl(const std::string& domain);  // of its mail service, or the domain itself

// The bundles that the screens of the meta-games have loaded, each once, to be unloaded together.
inline constexpr StateValue<List<std::string>> GetUsingMetaBundles{"/usingMetaAssetBundles"};
void AddUsingMetaBundle(const std::string& bundleName);
void AddUsingMetaBundles(const List<std::string>& bundles);
void ClearUsingMetaBundles();

// How far the game is loaded; a new one while nothing loads.
std::shared_ptr<WeightProgress> GetWeightProgress();

}
