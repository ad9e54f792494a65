#pragma once

#include <array>

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror::TestSuite {

// Major, minor and patch; a later version is greater. A part that is no number counts as 0, and an empty text stands
// for 0.1.0.
using Version = std::array<int, 3>;
Version ParseVersion(std::string_view text);

// What a game's package says of itself.
struct GameManifest {
    RECORD(GameManifest)

    enum class Stage { Develop, Alpha, Beta, Verified };

    int gameId = 0;
    std::string name, displayName, description;
    std::string version, publishVersion;  // the package's, and the one that players have
    Stage stage = Stage::Develop;
    Dictionary<std::string, std::string> dependencies;  // versions by the packages' names
    std::vector<std::string> keywords;
};

// The games of a build, for who tests them.
class ContentsManifest : public Asset {
    OBJECT(ContentsManifest)

    std::string version, redoDororVersion;
    std::vector<GameManifest> contents;

    // By the versions that players have, those of one version by their ids.
    std::vector<GameManifest> GetGameInfos() const;
};

}
