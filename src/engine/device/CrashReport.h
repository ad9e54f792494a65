#pragma once

#include <filesystem>
#include <string_view>

namespace Engine {

// What is left behind when the program crashes: the signal, where it was, and what the game has noted about its state.
namespace CrashReport {

// From here on a crash writes that file.
void Install(const std::filesystem::path& file);
// Notes a text under a key; a later one replaces it.
void Note(std::string_view key, std::string_view text);

}

}
