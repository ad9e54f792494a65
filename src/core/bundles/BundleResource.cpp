/*
 * Measures how long something has had no users, from the game time at which the last one left.
 */
#include "core/bundles/BundleResource.h"

#include "engine/object/World.h"

namespace RedoDoror {

void SharedPtr::IncreaseUseCount() {
    ++useCount;
    unUsedTime = NEVER;
}

void SharedPtr::DecreaseUseCount() {
    if (useCount-- == 1) unUsedTime = static_cast<float>(World::Current().clock.time);
}

bool SharedPtr::IsUnUsedPtr(float cachingTime) const {
    // Before the first use the difference is hugely negative, so it doesn't count as unused yet.
    return useCount == 0 && static_cast<float>(World::Current().clock.time) - unUsedTime > cachingTime;
}

}
