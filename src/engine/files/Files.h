#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The files of the program. Nothing here reads outside of its folders or writes outside of data and cache, whatever a
// path says and wherever a link leads. A relative path counts from the content folder. What can't be done throws
// std::runtime_error.
namespace Files {

struct Folders {
    std::filesystem::path content;  // ships with the program
    std::filesystem::path data;     // the player's
    std::filesystem::path cache;    // what can be had again
};
const Folders& GetFolders();
// Made where they are missing.
void SetFolders(Folders folders);

bool Exists(const std::filesystem::path& file);
bool IsFolder(const std::filesystem::path& folder);

std::string Read(const std::filesystem::path& file);
// Makes or replaces it, with the folders above it. A crash in the middle leaves the file that was there.
void Write(const std::filesystem::path& file, std::string_view data);
void Rename(const std::filesystem::path& from, const std::filesystem::path& to);
// A file, or a folder with all in it. Nothing when it isn't there.
void Remove(const std::filesystem::path& path);
void MakeFolder(const std::filesystem::path& folder);

struct Entry {
    std::filesystem::path path;
    int64_t size = 0;
    int64_t lastAccess = 0;  // in milliseconds since 1970 UTC
};
// All files in a folder and below, by path. None when there is no such folder.
std::vector<Entry> List(const std::filesystem::path& folder);

// The real place of a path, for what reads or writes by itself. Throws when that is not allowed there.
std::filesystem::path ToRead(const std::filesystem::path& path);
std::filesystem::path ToWrite(const std::filesystem::path& path);

}

}
