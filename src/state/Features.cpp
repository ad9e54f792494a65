/*
 * Reads and changes parts of the game's state: the levels that unlock features, the tutorial,
 * email domains, bundles in use and loading progress. Lookups that find nothing fall back to a
 * default.
 */
#include "state/Features.h"

#include "core/performance/WeightProgress.h"
#include "state/PlayerRecord.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::LockedFeatureType;

int GetFeatureMinLevel(LockedFeatureType featureType) {
    const auto levels = StateValue<Dictionary<int, int>>{"/values/featureUnlockLevel"}();
    const int* const level = levels.Find(static_cast<int>(featureType));
    // 0 stands for a feature without a minimum level.
    return level ? *level : 0;
}
int GetLockedLevel(LockedFeatureType featureType) {
    const int level = GetFeatureMinLevel(featureType);
    // With a minimum of 20, a player at level 12 gets 20 and one at level 20 gets 0, so 0 means
    // not locked.
    return GetMyLevel() < level ? level : 0;
}

void UpdateUnlockFeature(const List<LockedFeatureType>& featureUnlockList) {
    const auto locked = LockedFeatureList();
    for (const LockedFeatureType feature : featureUnlockList)
        if (const int at = locked.IndexOf(feature); at >= 0) locked->erase(locked.begin() + at);
}

bool IsActiveTutorial() {
    const int stage = StateValue<int>{"/tutorialInfo/stage", -1}();
    // A missing stage reads as -1 and so counts as no tutorial; stages 0 to 2 count.
    return StateValue<bool>{"/values/misc/TUTORIAL_ENABLED"}() && stage >= 0 && stage <= 2;
}

std::string GetEmailDomainUrl(const std::string& domain) {
    const auto urls = StateValue<Dictionary<std::string, std::string>>{"/values/misc/EMAIL_MAP"}();
    const std::string* const url = urls.Find(domain);
    // A domain without an entry is returned as it came.
    return url ? *url : domain;
}

void AddUsingMetaBundle(const std::string& bundleName) {
    auto bundles = GetUsingMetaBundles();
    // Keeps a name from being added twice.
    if (bundles.Contains(bundleName)) return;
    bundles.push_back(bundleName);
    GetUsingMetaBundles.Set(bundles);
}

void AddUsingMetaBundles(const List<std::string>& bundles) {
    for (const std::string& bundle : bundles) AddUsingMetaBundle(bundle);
}

void ClearUsingMetaBundles() { GetUsingMetaBundles().clear(); }

std::shared_ptr<WeightProgress> GetWeightProgress() {
    const auto loading = StateValue<std::shared_ptr<WeightProgress>>{"/loadingProgress"}();
    // Never null. The new object isn't stored in the state, so each call that finds no loading
    // gets one of its own.
    return loading ? loading : std::make_shared<WeightProgress>();
}

}
