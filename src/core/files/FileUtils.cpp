/*
 * Wraps reading and writing so that a standard exception ends up in the log and not at the caller.
 */
#include "core/files/FileUtils.h"

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"

namespace RedoDoror {

std::string FileUtils::Read(const std::filesystem::path& path) {
    try {
        return Files::Read(path);
    } catch (const std::exception& failure) {
        // The caller can't tell a failed read from an empty file.
        Log::Info("{}", failure.what());
        return "";
    }
}

void FileUtils::Write(const std::filesystem::path& path, std::string_view rawData, bool force) {
    try {
        // The check for the file is inside the try as well, so its failure is only logged too.
        if (force || !Files::Exists(path)) Files::Write(path, rawData);
    } catch (const std::exception& failure) {
        Log::Info("{}", failure.what());
    }
}

std::filesystem::path FileUtils::GetCachedPath(std::string_view category) {
    return ApplicationSettings::GetCachePath() / category;
}

}
