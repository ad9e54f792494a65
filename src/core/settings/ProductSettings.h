#pragma once

#include "core/singleton/SettingsAssetSingleton.h"

namespace Korvane {

// What only this product knows. Its values are delivered apart from the program.
class ProductSettings : public SettingsAssetSingleton<ProductSettings> {
    OBJECT(ProductSettings)

    std::string productVersion;
    std::string appCodeName;
    std::string deeplinkUriScheme;  // of the links that lead into the app
    std::string apiSecretKey;       // signs what is sent to the servers
    // By the names of the events that the trackers hear, the attribution service's tokens for them.
    Dictionary<std::string, std::string> eventTokenDict;
    // By the names of the games' tiles: the template that the app has for one, and the bundle of one that moves.
    Dictionary<std::string, std::string> thumbnailNames, animationThumbnailNames;

    // Version 3.12.7 as 31207.
    static int GetProductVersionNumber();
    // Empty for a name that isn't listed.
    static std::string GetThumbnailName(std::string_view name);
    static std::string GetAnimationThumbnailAssetBundleName(std::string_view name);
};

}
