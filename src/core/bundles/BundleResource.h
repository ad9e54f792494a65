#pragma once

#include <limits>
#include <string>

#include "core/Namespaces.h"

namespace RedoDoror {

// Counts the users of something that stays loaded for a while after the last of them.
class SharedPtr {
public:
    int GetUseCount() const { return useCount; }
    void IncreaseUseCount();
    void DecreaseUseCount();
    // Whether nobody has used it for longer than that, in seconds of game time.
    bool IsUnUsedPtr(float cachingTime) const;

private:
    static constexpr float NEVER = std::numeric_limits<float>::max();
    int useCount = 0;
    float unUsedTime = NEVER;  // since when
};

// Names an asset of a bundle.
struct BundleResource : SharedPtr {
    std::string bundleName;
    std::string assetName;
};

}
