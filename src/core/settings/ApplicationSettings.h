#pragma once

#include <filesystem>

#include "core/singleton/SettingsAssetSingleton.h"
#include "engine/base/Flags.h"

namespace RedoDoror {

// The switches of the informational log lines. Warnings and errors are always written.
enum class LogFilter : int {
    System = 1,
    Engine = 2,
    Graph = 4,
    Bundle = 8,
    Scene = 16,
    Network = 32,
    Analytics = 64,
    Performance = 128,
    TestSuite = 256,
    Test = 512,
    Sound = 1024,
};

// What the build of the app sets. The app replaces some of it at start-up.
class ApplicationSettings : public SettingsAssetSingleton<ApplicationSettings> {
    OBJECT(ApplicationSettings)

    int applicationType = 0;    // the variant of the app, whose content bundles carry it in their names
    std::string clientVersion;  // major.minor.patch
    std::string bundleVersion;
    std::string apiUrl;
    std::string chattingApiUrl;
    std::string bundlePath;  // of the bundles that ship with the app, in its folder of assets
    std::string bundleUrl;
    int webRequestRetry = 0;
    float webRequestTimeout = 0;  // seconds, as all times here
    float longPollTimeout = 0;
    int webImageExpireDays = 0;  // for 0 and less, web images stay
    bool asyncLoadBundleTimeoutEnabled = false;
    float asyncLoadBundleTimeout = 0;  // without progress
    int asyncLoadWebImageLimit = 0;
    std::string defineFlags;
    std::vector<std::string> streamingAssets;        // bundles that ship with the app, by variant
    std::vector<std::string> staticStreamingAssets;  // and those that all variants share
    LogFilter logFilter{};

    static std::string GetFullUrl(std::string_view apiEndpoint);
    static std::string GetChattingFullUrl(std::string_view apiEndpoint);
    // "lobby" becomes "lobby0". What content names can be asked to stay as it is.
    static std::string MakeApplicationBundleName(std::string_view bundleName, bool combineApplicationType = true);
    // The names of all bundles that ship with the app.
    static std::vector<std::string> GetStreaimingAssets();

    // Version 3.27.5 as 32705, and as 3. Throws std::runtime_error for a version of another form.
    static int GetVersionNumber(const std::string& version);
    static int GetClientVersionNumber() { return GetVersionNumber(Instance()->clientVersion); }
    static int GetClientMajorVersionNumber();

    // Where the app's files are: those that it ships with, its bundles among them, and those that it can have again.
    static std::filesystem::path GetStreamingAssetsPath();
    static std::filesystem::path GetStreamingBundlePath();
    static std::filesystem::path GetCachePath();

    // What servers and analytics learn of the device. The app is made for Android, wherever it runs.
    static std::string GetPlatformName() { return "Android"; }
    static std::string GetClientOs() { return "ANDROID"; }
    static std::string GetDeviceLanguage();
    static std::string GetDeviceModel();
    static std::string GetOperatingSystem();
    static std::string GetSystemLanguage() { return "EN"; }
    static std::string GetDeviceType() { return "GOOGLE"; }
    static std::string GetApplicationStage() { return "dev"; }

    static bool LogSystem() { return Logs(LogFilter::System); }
    static bool LogEngine() { return Logs(LogFilter::Engine); }
    static bool LogGraph() { return Logs(LogFilter::Graph); }
    static bool LogBundle() { return Logs(LogFilter::Bundle); }
    static bool LogScene() { return Logs(LogFilter::Scene); }
    static bool LogNetwork() { return Logs(LogFilter::Network); }
    static bool LogAnalytics() { return Logs(LogFilter::Analytics); }
    static bool LogPerformance() { return Logs(LogFilter::Performance); }
    static bool LogTestSuite() { return Logs(LogFilter::TestSuite); }
    static bool LogTest() { return Logs(LogFilter::Test); }
    static bool LogSound() { return Logs(LogFilter::Sound); }

private:
    // Without settings nothing is switched on.
    static bool Logs(LogFilter filter) { return Instance() && HasFlags(Instance()->logFilter, filter); }
};

}
