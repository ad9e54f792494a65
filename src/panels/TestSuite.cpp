/*
 * Starts the developers' tools and decides which server the program talks to. OpenTestSuite sets
 * up the preferences, the error log and the program's own server, installs the chosen one and
 * leaves a routine waiting to build the button over the game. The order counts, since
 * InstallChosenServer reads both the preferences and the own server. The collected errors and the
 * own server are kept as parts of the world.
 */
#include "panels/TestSuite.h"

#include <mutex>

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/DebugPreferences.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Korvane {

namespace {

struct OwnServer : ServerAccess {
    explicit OwnServer(World&) {}
};

// Goes on to the writer that was there before.
struct ErrorLog {
    explicit ErrorLog(World&) {
        before = Log::Redirect([this](LogLevel level, std::string_view line) {
            // The lock lasts for the if statement alone, so the earlier writer is called without
            // it and may log in its turn without a deadlock.
            if (const std::lock_guard lock(mutex); level == LogLevel::Error) errors.emplace_back(line);
            before(level, line);
        });
    }
    // The writer in use holds a pointer to this object, so it has to be replaced before the object
    // is gone.
    ~ErrorLog() { Log::Redirect(before); }

    Log::Writer before;
    std::mutex mutex;
    std::vector<std::string> errors;
};

// It builds on the lobby.
Routine MakeTestSuite() {
    // Waits at least one frame, then goes on until the lobby's bundle is loaded.
    do co_await NextFrame();  // not before there is a scene
    while (!AssetBundleManager::GetLoadedAssetBundle(MetaStringDefine::LOBBY_BUNDLE_NAME()));
    const auto loading = AssetBundleManager::LoadAssetBundle(TEST_SUITE);
    while (!loading->IsDone()) co_await NextFrame();
    MetaObjectUtils::MakePrefab(TEST_SUITE, "Test Suite", nullptr);
}

}

void OpenTestSuite(const ServerAccess& own) {
    DebugPreferences::Open();
    World::Current().Part<ErrorLog>();
    // Assigns just the base: OwnServer has no assignment from a plain ServerAccess. This must come
    // before InstallChosenServer, which falls back on it.
    static_cast<ServerAccess&>(World::Current().Part<OwnServer>()) = own;
    InstallChosenServer();
    MakeTestSuite().Start();
}

std::vector<std::string> GetLoggedErrors() {
    auto& log = World::Current().Part<ErrorLog>();
    const std::lock_guard lock(log.mutex);
    return log.errors;
}

Json ReadDeveloperSettings() {
    const std::filesystem::path file = Files::GetFolders().data / "developer.json";
    // A missing file is normal and gives an empty value without a word. One that can't be read or
    // parsed gives the same, but with a warning, so a slip in it doesn't stop the program.
    try {
        return Files::Exists(file) ? Json::Parse(Files::Read(file)) : Json();
    } catch (const std::runtime_error& failure) {
        Log::Warning("{}: {}", file.string(), failure.what());
        return {};
    }
}

std::optional<ServerAccess> FindServer(const std::string& url) {
    const Json settings = ReadDeveloperSettings();
    // The test for an empty url keeps "nothing chosen" from matching an entry whose own url is
    // empty. The first match wins.
    for (const auto& [name, server] : settings["servers"].Members())
        if (!url.empty() && server["url"].Text() == url) return ServerAccess::Read(url, server);
    return {};
}

void InstallChosenServer() {
    const ServerAccess& own = World::Current().Part<OwnServer>();
    // Covers the lookup as well as the installation, so a bad entry also ends with the program's
    // own server. If that one fails too, the exception goes on to the caller.
    try {
        FindServer(DebugPreferences::GetText("Dev_URL")).value_or(own).Install();
    } catch (const std::runtime_error& failure) {
        Log::Warning("The chosen server isn't used: {}", failure.what());
        own.Install();
    }
}

Ref<SceneObject> TestSuiteManager::LoadSceneObject(const std::string& assetName, Ref<SceneObject> target) const {
    return MetaObjectUtils::MakePrefab(TEST_SUITE, assetName, target ? target : panel);
}

void TestSuiteManager::OpenConsole() const {
    // A second call while the console is open does nothing.
    if (!World::Current().Find("Popup Manager/Area/Console"))
        MetaPopupUtils::OpenPopup({TEST_SUITE, "Console Scene"}, nullptr);
}

DESCRIBE(TestSuiteManager, Component, FIELDS(panel), OPERATIONS(LoadSceneObject, OpenConsole))

}
