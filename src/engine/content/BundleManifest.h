#pragma once

#include "engine/content/Asset.h"

namespace Engine {

// What a server has to download: every bundle with the digest of its file and the bundles that it needs.
class BundleManifest : public Asset {
    OBJECT(BundleManifest)

    struct Entry {
        RECORD(Entry)
        std::string hash;  // SHA-256, in hexadecimal
        std::vector<std::string> needs;
    };
    Dictionary<std::string, Entry> bundles;

    // Empty for a bundle that it doesn't know.
    std::string GetHash(std::string_view bundle) const;
    // Also those that the needed ones need, each behind its own.
    std::vector<std::string> GetAllNeeds(std::string_view bundle) const;
};

}
