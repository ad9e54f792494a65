#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/time/Routine.h"

namespace Engine {

// One part of a multipart form.
struct FormPart {
    std::string name;
    std::string data;
    std::string fileName;  // makes it a file
    std::string contentType;
};

struct WebRequest {
    std::string url;
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    std::vector<FormPart> form;  // in place of the body
    float timeout = 0;           // in seconds, for all of it; 0 waits for ever
    // Where the answer's body goes instead of into memory. The file is there once it is whole.
    std::filesystem::path file;
    // A larger answer is a failure. In bytes, counted after unpacking.
    size_t sizeLimit = file.empty() ? 32 << 20 : 1 << 30;
    // For what the server must not get twice, and nobody else at all: it follows no redirect, and isn't sent again when
    // its connection breaks. Others follow redirects, but never from HTTPS to HTTP.
    bool atMostOnce = false;
    // A file with the certificates to trust, in place of those of the system.
    std::filesystem::path authorities;
};

// A request on its way over HTTP or HTTPS and what came back. The frames carry it on; dropping the last handle abandons
// it.
//
//     const auto transfer = Send({.url = url});
//     co_await transfer->WhenDone();
//     if (transfer->IsSuccess()) Use(transfer->GetBody());
class WebTransfer : public std::enable_shared_from_this<WebTransfer> {
public:
    virtual ~WebTransfer() = default;

    bool IsDone() const { return done; }
    Routine WhenDone() const;
    // Ends it without an answer. Nothing when it is done.
    virtual void Abandon() = 0;

    // A whole answer has come, with a status below 400.
    bool IsSuccess() const { return done && status > 0 && status < 400; }
    // 0 as long as there is no whole answer.
    int64_t GetStatus() const { return status; }
    // Whoever answered has no certificate that proves the address.
    bool IsUntrusted() const { return isUntrusted; }
    // Empty after a success.
    const std::string& GetError() const { return error; }
    const std::string& GetBody() const { return body; }
    // Names in any case; several of one name are joined with ", ".
    std::string GetHeader(std::string_view name) const;
    // From 0 to 1. Where the server doesn't tell how much comes, it grows with what has come.
    virtual float GetProgress() const = 0;

protected:
    bool done = false;
    int64_t status = 0;
    bool isUntrusted = false;
    std::string error;
    std::string body;
    std::vector<std::pair<std::string, std::string>> headers;
};

// Throws std::invalid_argument for headers with line breaks, std::runtime_error for a file that may not be written.
[[nodiscard]] std::shared_ptr<WebTransfer> Send(WebRequest request);
// From now on, what is sent to addresses that begin so goes through that socket file in place of the network.
void RouteToSocket(std::string url, std::filesystem::path socket);
// Blocks until no transfer is under way: for who steps the frames on a clock of his own.
void FinishTransfers();

}
