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

// The game server and the chat server of one player, for as long as it lives. It serves one request at a time, on
// threads of its own, and listens on a socket file beside the save file: no other user and no web page gets there.
class Server {
public:
    struct Options {
        std::filesystem::path catalogue;  // a folder
        std::filesystem::path saveFile;
        uint64_t seed = 0;
        std::function<int64_t()> clock;  // the machine's, for any thread
        // These are called on the server's threads.
        std::function<void(std::string)> reportError;
        // What the player has to know of his save file: the key of a text, and what stands in it.
        std::function<void(std::string key, std::string detail)> tellPlayer = [](auto, auto) {};
        std::chrono::seconds longestPoll{25};
        // It serves their paths too, and reads files of the catalogue again when they have changed.
        bool isForDevelopers = false;
    };
    // Throws std::runtime_error with what to tell the user.
    explicit Server(Options options);
    ~Server();

    // Its address, and the file that leads there.
    std::string GetUrl() const;
    const std::filesystem::path& GetSocket() const;
    // Listens on the loopback interface too, for tests that can't use the file. Returns the address there.
    std::string OpenPort();
    const Keys& GetKeys() const;
    // The player's time, by which the client has to go too (PlayerClock.h). Any thread may ask.
    int64_t GetTime();

    // Reads or changes the player between two requests. Keep no message of it.
    void Visit(const std::function<void(Call&)>& visit);
    // See Catalogue::Amend.
    void Amend(const std::string& file, const Engine::Json& more);

private:
    class Inside;
    std::unique_ptr<Inside> inside;
};

}
