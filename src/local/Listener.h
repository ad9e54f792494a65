#pragma once

#include <filesystem>
#include <functional>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

namespace Korvane::Local {

// Takes GET and POST requests over HTTP, each connection on a thread of its own, for as long as it lives. What it can't
// do throws std::system_error.
class Listener {
public:
    struct Request {
        // Empty if there is none of that name.
        std::string GetHeader(const char* name) const;

        MHD_Connection* const connection;
        const std::string method, path;
        std::string body;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::string cookie;
    };
    using Receive = std::function<Answer(const Request&)>;  // must not throw

    // On a socket file in that folder, which only this user can open.
    Listener(const std::filesystem::path& folder, Receive receive);
    // On a free port of the loopback interface, which any program on the machine can reach.
    explicit Listener(Receive receive);
    Listener(const Listener&) = delete;
    // Waits for the requests that are being answered.
    ~Listener();

    // As this program reaches it.
    const std::filesystem::path& GetFile() const { return file; }
    int GetPort() const;

private:
    void Listen(int socket);

    const Receive receive;
    int folder = -1;
    std::filesystem::path file;
    MHD_Daemon* daemon = nullptr;
};

}
