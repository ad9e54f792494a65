/*
 * Runs an HTTP proxy on a free loopback port: clients post to GetUrl, Pass picks a mishap, Forward
 * sends the request on, and the answer goes back whole, cut or not at all. One mutex guards the
 * stall, the random source and the late requests. Pass keeps it to its end, so requests go through
 * one by one except while they wait for a stall. The seed is fixed, so the same order of requests
 * at the same share meets the same mishaps.
 */
#pragma once

#include <httplib.h>

#include <condition_variable>
#include <random>
#include <thread>

namespace Korvane {

// Stands between the client and a server, and mistreats a share of what passes.
class BadLine {
public:
    explicit BadLine(const std::string& serverUrl) : server(serverUrl.substr(0, serverUrl.rfind('/'))) {
        // A stalled request keeps its thread, so there must be enough of them for others to get
        // through meanwhile.
        http.new_task_queue = [] { return new httplib::ThreadPool(32); };
        http.set_keep_alive_max_count(1);
        http.set_tcp_nodelay(true);
        http.Post(".*", [this](const auto& request, auto& response) { Pass(request, response); });
        port = http.bind_to_any_port("127.0.0.1");
        // The constructor waits until the server runs, as stopping one that doesn't run yet would
        // have no effect and the join would hang.
        listening = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running()) std::this_thread::yield();
    }
    ~BadLine() {
        // Frees the requests that still wait; otherwise their threads would not end and neither
        // would the join.
        Stall(false);
        http.stop();
        listening.join();
    }

    std::string GetUrl() const { return "http://127.0.0.1:" + std::to_string(port) + "/api"; }
    // Holds up all requests, or those with that in their path; they arrive afterwards, whether anybody still waits for
    // them or not.
    void Stall(bool stalls, std::string path = "") {
        const std::lock_guard lock(mutex);
        isStalled = stalls;
        stalledPath = std::move(path);
        changed.notify_all();
    }

    std::atomic<double> mishapShare = 0;
    std::atomic<int> mishaps = 0;

private:
    // None stays last: its value, 6, is the number of real mishaps, and the remainder by it gives
    // 0 to 5.
    enum class Mishap { DropsRequest, CutsRequest, DoublesRequest, RepeatsLater, DropsAnswer, CutsAnswer, None };

    void Pass(const httplib::Request& request, httplib::Response& response) {
        std::unique_lock lock(mutex);
        // An empty path is found in every request, so it stalls them all.
        changed.wait(lock, [&] { return !isStalled || request.path.find(stalledPath) == std::string::npos; });
        const auto mishap = std::bernoulli_distribution(mishapShare)(chance)
                                ? static_cast<Mishap>(chance() % static_cast<int>(Mishap::None))
                                : Mishap::None;
        mishaps += mishap != Mishap::None;

        // Comes before the queueing below, so that a request isn't repeated ahead of its own first
        // passage.
        if (!late.empty() && chance() % 8 == 0) Forward(late.front(), late.front().body), late.pop_front();
        if (mishap == Mishap::RepeatsLater) late.push_back(request);
        if (mishap == Mishap::DoublesRequest) Forward(request, request.body);
        if (mishap == Mishap::CutsRequest) Forward(request, request.body.substr(0, request.body.size() / 2));
        if (mishap == Mishap::DropsRequest || mishap == Mishap::CutsRequest) return BreakOff(response, "");

        // From here on the server has done its work, even if the client gets no answer.
        const httplib::Response answer = Forward(request, request.body);
        if (mishap == Mishap::DropsAnswer) return BreakOff(response, "");
        if (mishap == Mishap::CutsAnswer) return BreakOff(response, answer.body.substr(0, answer.body.size() / 2));
        response.status = answer.status;
        if (answer.has_header("Set-Cookie")) response.set_header("Set-Cookie", answer.get_header_value("Set-Cookie"));
        response.set_content(answer.body, "application/protobuf");
    }

    httplib::Response Forward(const httplib::Request& request, const std::string& body) const {
        httplib::Headers headers;
        for (const char* const name : {"Host", "Cookie", "X-Pexil-Date", "X-Pexil-Authorization"})
            headers.emplace(name, request.get_header_value(name));
        httplib::Client client(server);
        client.set_tcp_nodelay(true);
        return *client.Post(request.path, headers, body, "application/protobuf");
    }

    // Closes the connection with less sent than promised.
    static void BreakOff(httplib::Response& response, const std::string& sent) {
        // Promises one byte more than it sends, then gives up by returning false. The text is
        // captured by value, because this runs after Pass has returned.
        response.set_content_provider(sent.size() + 1, "application/protobuf",
                                      [sent](size_t, size_t, httplib::DataSink& sink) {
                                          sink.write(sent.data(), sent.size());
                                          return false;
                                      });
    }

    const std::string server;
    std::mutex mutex;
    std::condition_variable changed;
    bool isStalled = false;
    std::string stalledPath;
    std::mt19937 chance{1};
    std::deque<httplib::Request> late;
    httplib::Server http;
    int port = 0;
    std::thread listening;
};

}
