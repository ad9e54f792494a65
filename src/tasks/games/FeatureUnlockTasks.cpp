/*
 * Finds the features whose minimum level was crossed by the latest level change, and answers
 * questions about locks and unlock levels. Crossed features go to AnnounceNewFeature, and the
 * condition fetches them through TakeNewFeature, so a crossing found here shows up in the check
 * only after the update has run. The two remaining actions only read.
 */
#include "state/Features.h"
#include "state/NewFeatures.h"
#include "state/NewLevels.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Play.h"

namespace Korvane::MetaTasks::TaskAction {

ACTION(UpdateShowFeatureUnlockedPopupState, "Update Show Feature Unlocked Popup State") {
    using enum LockedFeatureType;
    const int level = BlackboardUtils::GetOrCreateVariable<int>("/userSyncInfo/level").Or(0);
    // If no earlier level is known, a rise of one is assumed: level 12 gives before 11, so a
    // feature with minimum 12 is new. With an earlier level of 9, minimums of 10 to 12 are.
    const int before = LevelBefore() > 0 ? LevelBefore() : level - 1;
    for (const LockedFeatureType feature : {CHALLENGE, TOURNAMENT, CLUB, EARLY_ACCESS})
        if (before < GetFeatureMinLevel(feature) && GetFeatureMinLevel(feature) <= level) AnnounceNewFeature(feature);
};

CONDITION(CheckShowFeatureUnlockedPopupState, "Check Show Feature Unlocked Popup State for {0}",
          List<LockedFeatureType> featuresToCheck, Out<LockedFeatureType> featureType) {
    for (const LockedFeatureType feature : featuresToCheck) {
        // The first successful take ends the search, so the order of featuresToCheck sets the
        // priority, and later features are not asked for in this run.
        if (!TakeNewFeature(feature)) continue;
        featureType = feature;
        return true;
    }
    return false;
};

ACTION(GetFeatureLockStatus, "{0} = Get Feature Lock Status({1})", Out<bool> isLocked, LockedFeatureType featureType,
       Out<int> unlockLevel) {
    isLocked = IsLockedFeature(featureType);
    // An unlocked feature reports 0 here, while GetFeatureUnlockLevel gives the minimum level in
    // both cases.
    unlockLevel = IsLockedFeature(featureType) ? GetFeatureMinLevel(featureType) : 0;
};

ACTION(GetFeatureUnlockLevel, "{0} = Get Geature Unlock Level({1})", Out<int> unlockLevel,
       LockedFeatureType featureType) {
    unlockLevel = GetFeatureMinLevel(featureType);
};

}
