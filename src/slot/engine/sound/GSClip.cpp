/*
 * Fetches a sound from its bundle when first needed and lets it go again.
 */
#include "slot/engine/sound/GSClip.h"

#include "core/bundles/AssetBundleManager.h"

namespace RedoDoror {

SoundClip* GSClip::Load() {
    if (!clip) clip = AssetBundleManager::LoadAsset<SoundClip>(bundleName, assetName);
    // Counted even if loading failed, so that each UnLoad has its counterpart.
    IncreaseUseCount();
    return clip;
}

void GSClip::Clear() {
    // A clip without a bundle couldn't be loaded again, so it stays.
    if (bundleName.empty()) return;
    clip = nullptr;
    AssetBundleManager::UnloadAsset(bundleName, assetName);
}

DESCRIBE_RECORD(GSClip, FIELDS(clip, bundleName, assetName))

}
