/*
 * Derives from the settings asset what the rest of the app asks for, such as full URLs, bundle
 * names, version numbers and folders, and puts fixed words where the device tells nothing. The
 * methods here that read the asset do so without a check, so it must be available before they are
 * called. Both version methods go through ParseVersion, which throws rather than guess.
 */
#include "core/settings/ApplicationSettings.h"

#include <array>
#include <charconv>

#include "engine/device/Device.h"
#include "engine/files/Files.h"

namespace RedoDoror {

namespace {

std::array<int, 3> ParseVersion(const std::string& version) {
    std::array<int, 3> numbers{};
    const char* at = version.data();
    const char* const end = at + version.size();
    for (size_t i = 0; i < numbers.size(); ++i) {
        const auto [stop, error] = std::from_chars(at, end, numbers[i]);
        const bool isLast = i + 1 == numbers.size();
        // The end is tested before *stop is read, as there is no character of the text left at the
        // end.
        if (error != std::errc() || (isLast ? stop != end : stop == end || *stop != '.'))
            throw std::runtime_error("the client version isn't of the form 1.2.3: " + version);
        // Adds 1 to step over the dot, and 0 after the last number, which has none.
        at = stop + !isLast;
    }
    return numbers;
}

std::string Or(std::string text, const char* other) { return text.empty() ? other : text; }

}

std::string ApplicationSettings::GetFullUrl(std::string_view apiEndpoint) {
    return Instance()->apiUrl + std::string(apiEndpoint);
}

std::string ApplicationSettings::GetChattingFullUrl(std::string_view apiEndpoint) {
    return Instance()->chattingApiUrl + std::string(apiEndpoint);
}

std::string ApplicationSettings::MakeApplicationBundleName(std::string_view bundleName, bool combineApplicationType) {
    return std::string(bundleName) + (combineApplicationType ? std::to_string(Instance()->applicationType) : "");
}

std::vector<std::string> ApplicationSettings::GetStreaimingAssets() {
    std::vector<std::string> names;
    for (const std::string& name : Instance()->streamingAssets) {
        // The variant is added before the letters are lowered: for applicationType 2, "Lobby"
        // becomes "lobby2".
        names.push_back(MakeApplicationBundleName(name));
        for (char& letter : names.back())
            if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    // The shared bundles are taken as they are written, without a variant and with their capitals.
    names.insert(names.end(), Instance()->staticStreamingAssets.begin(), Instance()->staticStreamingAssets.end());
    return names;
}

int ApplicationSettings::GetVersionNumber(const std::string& version) {
    const auto [major, minor, patch] = ParseVersion(version);
    // Versions keep their order only while minor and patch stay below 100: 1.0.100 would give
    // 10100, the same as 1.1.0.
    return major * 10000 + minor * 100 + patch;
}

int ApplicationSettings::GetClientMajorVersionNumber() { return ParseVersion(Instance()->clientVersion)[0]; }

std::filesystem::path ApplicationSettings::GetStreamingAssetsPath() { return Files::GetFolders().content; }

std::filesystem::path ApplicationSettings::GetStreamingBundlePath() {
    // bundlePath has to be relative, since an absolute path would replace the folder before it.
    return GetStreamingAssetsPath() / Instance()->bundlePath;
}

std::filesystem::path ApplicationSettings::GetCachePath() { return Files::GetFolders().cache; }

std::string ApplicationSettings::GetDeviceLanguage() { return Or(Device::Current().GetLanguage(), "EN"); }

std::string ApplicationSettings::GetDeviceModel() { return Or(Device::Current().GetInfo().model, "ModelUnknown"); }

std::string ApplicationSettings::GetOperatingSystem() {
    return Or(Device::Current().GetInfo().operatingSystem, "Unknown");
}

DESCRIBE(ApplicationSettings, Asset,
         FIELDS(applicationType, clientVersion, bundleVersion, apiUrl, chattingApiUrl, bundlePath, bundleUrl,
                webRequestRetry, webRequestTimeout, longPollTimeout, webImageExpireDays, asyncLoadBundleTimeoutEnabled,
                asyncLoadBundleTimeout, asyncLoadWebImageLimit, defineFlags, streamingAssets, staticStreamingAssets,
                logFilter))

}
