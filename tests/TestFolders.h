#pragma once

#include <stdlib.h>

#include <stdexcept>
#include <utility>

#include "engine/files/Files.h"

// A file of the checkout whose build folder holds this program.
inline std::filesystem::path InProject(std::string_view path) {
    return std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / path;
}

// Gives the program fresh folders for as long as it lives, so that no test touches the player's.
// A test that needs fresh ones makes its own.
class TestFolders {
public:
    TestFolders() {
        std::string name = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for test folders");
        root = name;
        std::filesystem::create_directory(root / "content");
        Use();
    }
    ~TestFolders() {
        std::filesystem::remove_all(root);
        current = before;
        if (before) before->Use();
    }
    TestFolders(const TestFolders&) = delete;
    TestFolders& operator=(const TestFolders&) = delete;

    std::filesystem::path root;

private:
    void Use() const { Engine::Files::SetFolders({root / "content", root / "data", root / "cache"}); }

    inline static TestFolders* current = nullptr;
    TestFolders* before = std::exchange(current, this);
};
