#include "state/rules/MetaActionUtils.h"

#include "engine/files/Preferences.h"

namespace Korvane::MetaActionUtils {

void RemoveAdjustFTUEKeys() {
    for (const char* key : {"AdjustCampaignKey", "AdjustAdgroupKey", "AdjustCreativeKey", "AdjustFbInstallReferrerKey"})
        Engine::Preferences::Current().Remove(key);
}

}
