#pragma once

#include "core/Namespaces.h"
#include "engine/files/Files.h"

// Files that the game can do without: what fails is only logged. See Files for all others.
namespace RedoDoror::FileUtils {

// Empty when it can't be read.
std::string Read(const std::filesystem::path& path);
// Leaves a file that is there as it is, unless forced.
void Write(const std::filesystem::path& path, std::string_view rawData, bool force);

// The folder of that name among those that the game can have again.
std::filesystem::path GetCachedPath(std::string_view category);

}
