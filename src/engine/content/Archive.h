#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

// The files of a bundle: a zip archive, or a plain folder. May be read from any thread.
class Archive {
public:
    // Takes the folder of that path without its ending where the path itself leads to nothing, so that "lobby.bundle"
    // need not be packed. Throws std::runtime_error for what is neither, or broken.
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path);
    virtual ~Archive() = default;

    // Paths within the bundle: "Popups/Shop.object.json".
    const std::vector<std::string>& GetFiles() const { return files; }
    // The whole file of that number. Throws std::runtime_error when it can't be read or is damaged.
    virtual std::string Read(size_t file) = 0;

protected:
    std::vector<std::string> files;
};

}
