#pragma once

#include "core/singleton/SettingsAssetSingleton.h"

namespace Korvane {

// What only this product knows. Its values are delivered apart from the program.
class ProductSettings : public SettingsAssetSingleton<ProductSettings> {
    OBJECT(ProductSettings)

    std::string productVersion;
    std::string appCodeName;
    std::string apiSecretKey;  // signs what is sent to the servers
};

}
