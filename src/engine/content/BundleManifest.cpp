/*
 * Looks up the digest of a bundle, and walks the needs of one depth first to list all that it
 * takes.
 */
#include "engine/content/BundleManifest.h"

namespace Engine {

std::string BundleManifest::GetHash(std::string_view bundle) const {
    const Entry* const entry = bundles.Find(bundle);
    return entry ? entry->hash : "";
}

std::vector<std::string> BundleManifest::GetAllNeeds(std::string_view bundle) const {
    // The bundle itself counts as seen, so that a circle of needs never lists it.
    std::vector<std::string> all, seen{std::string(bundle)};
    const std::function<void(std::string_view)> add = [&](std::string_view name) {
        const Entry* const entry = bundles.Find(name);
        if (!entry) return;
        for (const std::string& needed : entry->needs) {
            if (std::find(seen.begin(), seen.end(), needed) != seen.end()) continue;
            // Marked before going deeper, or a circle would never end.
            seen.push_back(needed);
            add(needed);
            // Added after its own needs: if A needs B and B needs C, A gives C, B.
            all.push_back(needed);
        }
    };
    add(bundle);
    return all;
}

DESCRIBE_RECORD(BundleManifest::Entry, FIELDS(hash, needs))
DESCRIBE(BundleManifest, Asset, FIELDS(bundles))

}
