/*
 * Answers lookups in the product's settings asset, which must be available, as it is read without
 * a check. The version goes through the parser of ApplicationSettings and throws in the same
 * cases.
 */
#include "core/settings/ProductSettings.h"

#include "core/settings/ApplicationSettings.h"
#include "engine/describe/Describe.h"

namespace Korvane {

int ProductSettings::GetProductVersionNumber() {
    return ApplicationSettings::GetVersionNumber(Instance()->productVersion);
}

std::string ProductSettings::GetThumbnailName(std::string_view name) {
    // Find gives a pointer, null for an unknown name; the text is copied for the caller.
    const std::string* const found = Instance()->thumbnailNames.Find(name);
    return found ? *found : std::string();
}

std::string ProductSettings::GetAnimationThumbnailAssetBundleName(std::string_view name) {
    const std::string* const found = Instance()->animationThumbnailNames.Find(name);
    return found ? *found : std::string();
}

DESCRIBE(ProductSettings, Asset,
         FIELDS(productVersion, appCodeName, deeplinkUriScheme, apiSecretKey, eventTokenDict, thumbnailNames,
                animationThumbnailNames))

}
