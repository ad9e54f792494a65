/*
 * Turns version texts into numbers that compare part by part, and orders a copy of the manifest's
 * games by them, so that 1.9.0 comes before 1.10.0.
 */
#include "spare/core/ContentsManifest.h"

#include "engine/base/Integer.h"

namespace RedoDoror::TestSuite {

ENUM_NAMES(GameManifest::Stage, Develop, Alpha, Beta, Verified)

Version ParseVersion(std::string_view text) {
    if (text.empty()) return {0, 1, 0};
    Version version{};
    for (int& part : version) {
        // "1.2" gives {1, 2, 0}: without a further dot the part takes the rest of the text, and
        // the emptied text then reads as 0. A fourth part is ignored.
        const size_t end = std::min(text.find('.'), text.size());
        part = ParseInteger<int>(text.substr(0, end)).value_or(0);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return version;
}

std::vector<GameManifest> ContentsManifest::GetGameInfos() const {
    std::vector<GameManifest> games = contents;
    std::ranges::sort(
        games, {}, [](const GameManifest& game) { return std::pair(ParseVersion(game.publishVersion), game.gameId); });
    return games;
}

DESCRIBE_RECORD(GameManifest,
                FIELDS(gameId, name, displayName, description, version, publishVersion, stage, dependencies, keywords))
DESCRIBE(ContentsManifest, Asset, FIELDS(version, redoDororVersion, contents))

}
