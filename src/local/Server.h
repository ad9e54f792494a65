#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "local/Keys.h"

namespace Korvane::Local {

struct Call;

// The game server and the chat server of one player, on the loopback interface, for as long as it lives. It serves one
// request at a time, on threads of its own.
class Server {
public:
    struct Options {
        std::filesystem::path catalogue;  // a folder
        std::filesystem::path saveFile;
        uint64_t seed = 0;
        // These two are called on the server's threads.
        std::function<int64_t()> clock;
        std::function<void(std::string)> reportError;
        std::chrono::seconds longestPoll{25};
    };
    // Throws std::runtime_error with what to tell the user.
    explicit Server(Options options);
    ~Server();

    std::string GetUrl() const;
    const Keys& GetKeys() const;
    // Where the save file lies now if it was damaged, else empty.
    const std::filesystem::path& GetSetAside() const;

    // Reads or changes the player between two requests. Keep no message of it.
    void Visit(const std::function<void(Call&)>& visit);
    // See Catalogue::Amend.
    void Amend(const std::string& file, const Engine::Json& more);

private:
    class Inside;
    std::unique_ptr<Inside> inside;
};

}
