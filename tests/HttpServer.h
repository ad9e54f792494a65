#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

// A real HTTP server on the loopback interface, in threads of the test's own process. It answers as the handler says,
// which runs on those threads and touches no engine object.
class HttpServer {
public:
    struct Request {
        std::string method;
        std::string target;                          // path and query
        std::map<std::string, std::string> headers;  // names in lower case
        std::string body;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::vector<std::pair<std::string, std::string>> headers;
        // Faults: the connection is closed, or goes silent, after so many bytes of the body. 0 sends nothing at all.
        std::optional<size_t> cutAfter;
        std::optional<size_t> stallAfter;
    };

    explicit HttpServer(std::function<Answer(const Request&)> handler);
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;
    HttpServer& operator=(const HttpServer&) = delete;

    std::string GetUrl(const std::string& target = "/") const {
        return "http://127.0.0.1:" + std::to_string(port) + target;
    }
    // All that have come so far.
    std::vector<Request> GetRequests();

private:
    void Accept();
    void Serve(int connection);

    const std::function<Answer(const Request&)> handler;
    int listener = -1;
    int port = 0;
    std::mutex mutex;
    std::vector<Request> requests;
    std::vector<int> connections;
    std::vector<std::thread> threads;
    std::thread accepting;
};
