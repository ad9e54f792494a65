/*
 * A small HTTP server for tests, with blocking sockets and one thread for each connection. The
 * constructor opens the listener and starts Accept, which gives each new connection to a thread of
 * Serve. Serve reads requests through a Reader, records them, asks the handler and sends its
 * answer, until the client ends the connection or the answer asks for a fault. The destructor
 * wakes the blocked threads and joins them before it closes a socket.
 */
#include "HttpServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

namespace {

// What comes over one connection, up to an end that is asked for.
class Reader {
public:
    explicit Reader(int connection) : connection(connection) {}

    // The bytes stay in the buffer for Take. False if the connection ends before there are enough.
    bool Fill(size_t length) {
        while (buffer.size() < length)
            if (!More()) return false;
        return true;
    }
    std::optional<std::string> Line() {
        size_t end;
        while ((end = buffer.find("\r\n")) == std::string::npos)
            if (!More()) return std::nullopt;
        const std::string line = buffer.substr(0, end);
        // Removes the line end too, but keeps what follows: one recv may bring several lines and a
        // part of the body.
        buffer.erase(0, end + 2);
        return line;
    }
    std::string Take(size_t length) {
        const std::string taken = buffer.substr(0, length);
        buffer.erase(0, length);
        return taken;
    }

private:
    bool More() {
        char part[65536];
        const ssize_t count = recv(connection, part, sizeof part, 0);
        // 0 means that the client has closed its side, less than 0 an error; both end the reading.
        if (count <= 0) return false;
        buffer.append(part, count);
        return true;
    }

    int connection;
    std::string buffer;
};

std::optional<HttpServer::Request> ReadRequest(Reader& reader) {
    const auto first = reader.Line();
    if (!first) return std::nullopt;
    HttpServer::Request request;
    const size_t blank = first->find(' ');
    request.method = first->substr(0, blank);
    // For "GET /a?b=1 HTTP/1.1" the blanks are at 3 and 10, so this takes 10 - 3 - 1 = 6
    // characters from 4 on: "/a?b=1".
    request.target = first->substr(blank + 1, first->rfind(' ') - blank - 1);
    for (auto line = reader.Line(); line && !line->empty(); line = reader.Line()) {
        const size_t colon = line->find(':');
        std::string name = line->substr(0, colon);
        std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
        // A header without a value gives npos here; the size of the line in its place makes substr
        // return an empty text instead of throwing.
        request.headers[name] = line->substr(std::min(line->size(), line->find_first_not_of(' ', colon + 1)));
    }
    const auto length = request.headers.find("content-length");
    const size_t size = length == request.headers.end() ? 0 : std::stoul(length->second);
    // Take would return a shorter body without a word, so the whole length has to be there first.
    if (!reader.Fill(size)) return std::nullopt;
    request.body = reader.Take(size);
    return request;
}

// send may accept only a part, so the rest is offered again. MSG_NOSIGNAL keeps a client that has
// left from ending the test process with SIGPIPE.
void SendAll(int connection, std::string_view data) {
    while (!data.empty()) {
        const ssize_t sent = send(connection, data.data(), data.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        data.remove_prefix(sent);
    }
}

}

HttpServer::HttpServer(std::function<Answer(const Request&)> handler)
    : handler(std::move(handler)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0 here, so the system picks a free one, and getsockname tells which.
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 64) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("the test server can't listen");
    port = ntohs(address.sin_port);
    accepting = std::thread([this] { Accept(); });
}

HttpServer::~HttpServer() {
    shutdown(listener, SHUT_RDWR);
    // Once this thread has ended, nobody adds to connections and threads, so both can be read
    // without a lock.
    accepting.join();
    for (const int connection : connections) shutdown(connection, SHUT_RDWR);
    for (std::thread& thread : threads) thread.join();
    // Closed only after the joins, as the number of a closed socket could be given to another one
    // while Serve still uses it.
    for (const int connection : connections) close(connection);
    close(listener);
}

std::vector<HttpServer::Request> HttpServer::GetRequests() {
    const std::lock_guard lock(mutex);
    return requests;
}

void HttpServer::Accept() {
    for (;;) {
        const int connection = accept(listener, nullptr, nullptr);
        if (connection < 0) return;
        connections.push_back(connection);
        threads.emplace_back([this, connection] { Serve(connection); });
    }
}

void HttpServer::Serve(int connection) {
    Reader reader(connection);
    while (const auto request = ReadRequest(reader)) {
        {
            // Released before the handler runs, so that the handler may call GetRequests, which
            // locks the same mutex.
            const std::lock_guard lock(mutex);
            requests.push_back(*request);
        }
        const Answer answer = handler(*request);
        std::string head = "HTTP/1.1 " + std::to_string(answer.status) + " -\r\n";
        for (const auto& [name, value] : answer.headers) head += name + ": " + value + "\r\n";
        head += "Content-Length: " + std::to_string(answer.body.size()) + "\r\n\r\n";
        // cutAfter goes before stallAfter. The head still announces the full body: with cutAfter 5
        // and a body of 10 bytes, the client is promised 10 and gets 5.
        const auto end = answer.cutAfter ? answer.cutAfter : answer.stallAfter;
        if (end != size_t{0}) SendAll(connection, head + answer.body.substr(0, end.value_or(answer.body.size())));
        if (answer.cutAfter) shutdown(connection, SHUT_RDWR);
        // After a stall the connection stays open and silent until the destructor shuts it down.
        if (end) return;
    }
}
