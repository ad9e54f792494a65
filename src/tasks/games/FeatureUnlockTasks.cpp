#include "engine/files/Preferences.h"
#include "state/Features.h"
#include "state/NewLevels.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Play.h"

// A feature that a level has opened gets its popup once, also when the app was closed in between.
namespace Korvane::MetaTasks::TaskAction {

namespace {

Text GetUnlockPopupKey(LockedFeatureType feature) { return "SHOW_FEATURE_UNLOCKED_POPUP_" + NameOf(feature); }

}

ACTION(UpdateShowFeatureUnlockedPopupState, "Update Show Feature Unlocked Popup State") {
    using enum LockedFeatureType;
    const int level = BlackboardUtils::GetOrCreateVariable<int>("/userSyncInfo/level").Or(0);
    const int before = LevelBefore() > 0 ? LevelBefore() : level - 1;
    for (const LockedFeatureType feature : {CHALLENGE, TOURNAMENT, CLUB, EARLY_ACCESS})
        if (before < GetFeatureMinLevel(feature) && GetFeatureMinLevel(feature) <= level)
            Preferences::Current().SetInt(GetUnlockPopupKey(feature), 1);
};

CONDITION(CheckShowFeatureUnlockedPopupState, "Check Show Feature Unlocked Popup State for {0}",
          List<LockedFeatureType> featuresToCheck, Out<LockedFeatureType> featureType) {
    for (const LockedFeatureType feature : featuresToCheck) {
        if (Preferences::Current().GetInt(GetUnlockPopupKey(feature)) != 1) continue;
        featureType = feature;
        Preferences::Current().SetInt(GetUnlockPopupKey(feature), 0);
        return true;
    }
    return false;
};

ACTION(GetFeatureLockStatus, "{0} = Get Feature Lock Status({1})", Out<bool> isLocked, LockedFeatureType featureType,
       Out<int> unlockLevel) {
    isLocked = IsLockedFeature(featureType);
    unlockLevel = IsLockedFeature(featureType) ? GetFeatureMinLevel(featureType) : 0;
};

ACTION(GetFeatureUnlockLevel, "{0} = Get Geature Unlock Level({1})", Out<int> unlockLevel,
       LockedFeatureType featureType) {
    unlockLevel = GetFeatureMinLevel(featureType);
};

}
