/*
 * Keeps one flag for each feature in the preferences, where it outlives the app: announcing sets
 * it to 1, and taking it reads it and puts it back to 0.
 */
#include "state/NewFeatures.h"

#include "engine/describe/Value.h"
#include "engine/files/Preferences.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

std::string GetUnlockPopupKey(ClientModels::LockedFeatureType feature) {
    return "SHOW_FEATURE_UNLOCKED_POPUP_" + Value(feature).Text();
}

}

void AnnounceNewFeature(ClientModels::LockedFeatureType feature) {
    Preferences::Current().SetInt(GetUnlockPopupKey(feature), 1);
}

bool TakeNewFeature(ClientModels::LockedFeatureType feature) {
    const std::string key = GetUnlockPopupKey(feature);
    const bool isNew = Preferences::Current().GetInt(key) == 1;
    // A flag that isn't set causes no write.
    if (isNew) Preferences::Current().SetInt(key, 0);
    return isNew;
}

}
