/*
 * Reads version texts from JSON manifests in asset bundles and packs them into comparable ints.
 * The contents version and one version per game title are kept in the singleton, so a manifest is
 * read when its number is first asked for. Asking for a game by title also makes that title
 * current for later calls.
 */
#include "blackboard/contents/ContentsVersionManager.h"

#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Integer.h"
#include "engine/base/Log.h"
#include "engine/content/RawFile.h"

namespace RedoDoror {

namespace {

// The version that a manifest tells, 1 without one. The tag begins the warnings.
int ReadVersion(std::string_view tag, std::string_view bundleName, std::string_view assetName) {
    const auto* const manifest = AssetBundleManager::LoadAsset<RawFile>(bundleName, assetName);
    if (!manifest) {
        Log::Warning("[{}] {}.json in '{}' assetbundle is not found.", tag, assetName, bundleName);
        return 1;
    }
    Json json;
    try {
        json = Json::Parse(manifest->data);
        if (!json["version"].Is<std::string>()) throw Json::ParseError("it tells no version");
    } catch (const Json::ParseError& error) {
        Log::Warning("[{}] {}.json of '{}' is unable to be deserialized: ${}", tag, assetName, bundleName,
                     error.what());
        return 1;
    }
    // Outside the try block on purpose of the fallback: a version text without three leading
    // numbers throws to the caller instead of becoming 1.
    return ContentsVersionManager::GetNumericVersion(json["version"].Text());
}

}

int ContentsVersionManager::GetContentsVersion() {
    int& version = Instance()->currentVersion;
    // The fallback of 1 also ends the reading, so a missing manifest isn't looked up again.
    if (version < 1) version = ReadVersion("Manifest", "contents", "contentsInfo");
    return version;
}

int ContentsVersionManager::GetGameVersion(std::string_view gameTitle) {
    Instance()->currentGameTitle = gameTitle;
    return GetCurrentGameVersion();
}

int ContentsVersionManager::GetCurrentGameVersion() {
    const std::string& title = Instance()->currentGameTitle;
    auto& cache = Instance()->versionCache;
    if (title.empty()) {
        Log::Error("[ContentsVersionManager] current game title is invalid: '{}'", title);
        return -1;
    }
    if (const int* known = cache.Find(title)) return *known;
    // The right side runs first, so a throw leaves no entry for the title.
    return cache[title] = ReadVersion("GameManifest", title, "gameInfo");
}

int ContentsVersionManager::GetNumericVersion(std::string_view versionString) {
    constexpr std::string_view versionSeparator = ".+-";
    int version = 0;
    for (int part = 0; part < 3; ++part) {
        const size_t end = versionString.find_first_of(versionSeparator);
        const auto number = ParseInteger<int>(versionString.substr(0, end));
        if (!number || (part < 2 && end == versionString.npos))
            throw std::runtime_error("a version begins with three numbers");
        version = version * 100 + *number;
        // In the last part end may be npos; end + 1 then wraps to 0 and nothing is removed.
        versionString.remove_prefix(std::min(end + 1, versionString.size()));
    }
    return version;
}

DESCRIBE(ContentsVersionManager, Component)

}
