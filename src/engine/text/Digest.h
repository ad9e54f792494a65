#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Engine {

// Digests are raw bytes; Hex writes them out.
std::string Sha256(std::string_view data);
std::string HmacSha256(std::string_view key, std::string_view data);
std::string Md5(std::string_view data);

// Throws std::runtime_error when the file can't be read.
std::string Sha256OfFile(const std::filesystem::path& file);

// Two lower-case digits a byte.
std::string Hex(std::string_view bytes);

}
