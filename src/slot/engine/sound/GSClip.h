#pragma once

#include "core/bundles/BundleResource.h"
#include "engine/sound/SoundClip.h"

namespace RedoDoror {

// The sound that a handler plays. One that is named by its bundle is loaded for its first source, and kept for a while
// after its last.
struct GSClip : BundleResource {
    RECORD(GSClip)

    Ref<SoundClip> clip;

    // Each source loads and unloads it once. Null when there is no such sound.
    SoundClip* Load();
    void UnLoad() { DecreaseUseCount(); }
    // Lets the memory of the sound go.
    void Clear();
};

}
