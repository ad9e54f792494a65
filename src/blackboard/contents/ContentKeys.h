#pragma once

#include "core/singleton/SettingsAssetSingleton.h"

namespace RedoDoror {

// The keys that the contents of answers are scrambled with, of 32 letters and digits each.
class ContentKeys : public SettingsAssetSingleton<ContentKeys> {
    OBJECT(ContentKeys)

    std::string first;
    std::string second;  // for contents newer than version 20230302

    // Throws std::runtime_error when the app has none.
    static const std::string& For(int contentsVersion);
};

}
