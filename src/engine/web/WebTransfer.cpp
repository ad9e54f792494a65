/*
 * Runs HTTP transfers with libcurl without threads of its own: they move on once a frame. Send
 * makes a CurlTransfer, whose constructor sets the options and hands its handle to the single
 * Transfers. Its Advance lets the library work, which calls back into the transfer for headers and
 * body, and then calls Finish on those that have ended. Success, failure and giving up all pass
 * through End, which releases the handle and marks the transfer done.
 */
#include "engine/web/WebTransfer.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>

#include <algorithm>
#include <csignal>
#include <fstream>

#include "engine/files/Files.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

// Makes a deleter type of a C function, so that a unique_ptr releases each kind of handle with the
// function that belongs to it.
template <auto release>
struct Free {
    void operator()(auto* it) const { release(it); }
};

// An empty url means that there is no route. A transfer reads this while it is constructed, so a
// change concerns later ones alone.
struct Route {
    std::string url;
    std::filesystem::path socket;
} route;

// Carries all transfers on, once a frame, as long as there are any.
class Transfers {
public:
    static Transfers& All() {
        static Transfers& all = *new Transfers;  // outlives every handle
        return all;
    }

    void Add(CURL* handle) {
        curl_multi_add_handle(multi, handle);
        ++count;
        // Starts the work without waiting for the next frame. The transfer may already end in
        // here, which lowers the count again, hence the check after it.
        Advance();
        if (count > 0 && !driving.IsRunning()) driving = Drive().Start();
    }
    void Remove(CURL* handle) {
        // Must come before the handle is cleaned up, as End does it.
        curl_multi_remove_handle(multi, handle);
        --count;
    }
    void Finish() {
        while (count > 0) {
            // Blocks until something happens on a connection, for 100 milliseconds at most, as no
            // frames pass here to drive the transfers.
            curl_multi_poll(multi, nullptr, 0, 100, nullptr);
            Advance();
        }
    }

private:
    Transfers() {
        std::signal(SIGPIPE, SIG_IGN);  // a connection that the server has closed must not end the program
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
    }
    Routine Drive() {
        // Ends with the last transfer; the next Add starts it anew.
        while (count > 0) {
            co_await NextFrame();
            Advance();
        }
    }
    void Advance();

    CURLM* multi;
    int count = 0;
    SoleRoutine driving;
};

// A connection that has died without a word, as after a change of network or a sleep, would be used again and again:
// a transfer's own timeout ends only that transfer.
int CloseOnceDead(void*, curl_socket_t connection, curlsocktype) {
    const auto set = [=](int level, int option, int value) {
        setsockopt(connection, level, option, &value, sizeof value);  // a socket file has none of them
    };
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, 8000);  // in milliseconds without any sign of the other side
    set(SOL_SOCKET, SO_KEEPALIVE, 1);          // which is asked for one in silence too
    set(IPPROTO_TCP, TCP_KEEPIDLE, 8);
    set(IPPROTO_TCP, TCP_KEEPINTVL, 4);
    // Said even if an option could not be set, for the connection works without it.
    return CURL_SOCKOPT_OK;
}

class CurlTransfer final : public WebTransfer {
public:
    // Adding the handle must stay the last step, since the transfer may run and end within it.
    // What throws before, as a bad header does, leaves nothing registered, and the members release
    // what they hold.
    explicit CurlTransfer(WebRequest sent) : request(std::move(sent)), handle(curl_easy_init()) {
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, request.url.c_str());
        const bool isRouted = !route.url.empty() && request.url.starts_with(route.url);
        // The connection goes to the socket file, while the URL still gives the path and the host
        // named in the request.
        if (isRouted) Set(CURLOPT_UNIX_SOCKET_PATH, route.socket.c_str());
        if (isRouted || request.url.starts_with("http://127.0.0.1:")) Set(CURLOPT_PROXY, "");  // none could reach it
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_SSL_VERIFYPEER, 1L);
        Set(CURLOPT_SSL_VERIFYHOST, 2L);
        // Without following, a redirect is itself the answer: a 302 ends with status 302 and no
        // error.
        Set(CURLOPT_FOLLOWLOCATION, request.atMostOnce ? 0L : 1L);
        if (!request.authorities.empty()) Set(CURLOPT_CAINFO, request.authorities.c_str());
        Set(CURLOPT_MAXREDIRS, 10L);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // who gives up doesn't wait for the name server
        Set(CURLOPT_SOCKOPTFUNCTION, CloseOnceDead);
        Set(CURLOPT_BUFFERSIZE, 256L * 1024);
        Set(CURLOPT_ACCEPT_ENCODING, "");  // all that the library can unpack
        // The library counts in milliseconds, so 2.5 seconds become 2500; zero would mean no
        // limit.
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
        Set(CURLOPT_ERRORBUFFER, message);
        Set(CURLOPT_PREREQDATA, this);
        Set(CURLOPT_PREREQFUNCTION, BeforeSending);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_HEADERFUNCTION, TakeHeader);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, TakeBody);
        SetMethod();
        SetHeaders();
        if (!request.file.empty()) {
            whole = Files::ToWrite(request.file);
            // The body is written beside its goal and renamed after success, so the final path
            // doesn't show a half-loaded file.
            part = whole;
            part += ".part";
            std::filesystem::create_directories(whole.parent_path());
            // If this fails, the stream stays in its failed state, which TakeBody and Finish turn
            // into a write error.
            out.open(part, std::ios::binary | std::ios::trunc);
        }
        Transfers::All().Add(handle.get());
    }
    // Dropping the last owner stops the transfer. The library must let go of the handle here, as
    // its callbacks hold a plain pointer to this object.
    ~CurlTransfer() override { CurlTransfer::Abandon(); }

    void Abandon() override {
        if (!done) End("abandoned");
    }

    float GetProgress() const override {
        // Any full HTTP answer counts as 1, an error status too. After a failure it stays where
        // End had kept it.
        if (done) return status > 0 ? 1 : progress;
        curl_off_t received = 0, total = 0;
        curl_easy_getinfo(handle.get(), CURLINFO_SIZE_DOWNLOAD_T, &received);
        curl_easy_getinfo(handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        const auto bytes = static_cast<double>(received);
        // Without a known length it nears 1 but doesn't claim to arrive: one million bytes give
        // 0.5, three million 0.75.
        return static_cast<float>(total > 0 ? bytes / static_cast<double>(total) : bytes / (bytes + 1e6));
    }

    void Finish(CURLcode result) {
        // Closing writes out what is still buffered, and may fail on a full disk, so the stream is
        // tested after it. Without a file the stream was not opened and passes.
        if (out.is_open()) out.close();
        if (result == CURLE_OK && !out) result = CURLE_WRITE_ERROR;
        // Asked before the result, since the library would report our own refusal just as an
        // aborted callback.
        if (refusal) return End(refusal);
        isUntrusted = result == CURLE_PEER_FAILED_VERIFICATION;
        if (result != CURLE_OK) return End(*message ? message : curl_easy_strerror(result));
        long code = 0;
        curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &code);
        if (std::error_code problem; !whole.empty() && code < 400) {
            std::filesystem::rename(part, whole, problem);
            if (problem) return End(problem.message());
        }
        // For an error status a part file is not renamed, and End deletes it. The status is set
        // only here, so it stays 0 when no complete answer came.
        End(code < 400 ? "" : "HTTP status " + std::to_string(code));
        status = code;
    }

private:
    // The library reads the value as a variable argument of the type that the option demands, so
    // numbers must be passed as long or curl_off_t, not as int.
    void Set(CURLoption option, auto value) { curl_easy_setopt(handle.get(), option, value); }

    void SetMethod() {
        // As a custom method, HEAD would leave the library waiting for a body that doesn't come.
        if (request.method == "HEAD") Set(CURLOPT_NOBODY, 1L);
        else if (request.method == "POST") Set(CURLOPT_POST, 1L);
        else if (request.method != "GET") Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        if (!request.form.empty()) {
            mime.reset(curl_mime_init(handle.get()));
            for (const FormPart& each : request.form) {
                curl_mimepart* const added = curl_mime_addpart(mime.get());
                curl_mime_name(added, each.name.c_str());
                curl_mime_data(added, each.data.data(), each.data.size());
                if (!each.fileName.empty()) curl_mime_filename(added, each.fileName.c_str());
                if (!each.contentType.empty()) curl_mime_type(added, each.contentType.c_str());
            }
            Set(CURLOPT_MIMEPOST, mime.get());
        } else if (request.method == "POST" || !request.body.empty()) {
            // The size is given because a body may hold zero bytes. An empty POST needs it too, or
            // the library would ask its read function for data. The body isn't copied; it stays
            // valid as part of the constant request.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            Set(CURLOPT_POSTFIELDS, request.body.data());
        }
    }

    void SetHeaders() {
        // A form brings its own type, with the boundary between its parts.
        bool typed = !request.form.empty();
        for (const auto& [name, value] : request.headers) {
            // A line break would let a value begin a header of its own. The exception leaves
            // through Send.
            if ((name + value).find_first_of("\r\n") != std::string::npos)
                throw std::invalid_argument("a line break in the header " + name);
            typed |= curl_strequal(name.c_str(), "Content-Type") != 0;
            // The library sends a header without a value only when it is written with a semicolon;
            // a colon with nothing after it removes the header instead.
            AddHeader(value.empty() ? name + ";" : name + ": " + value);
        }
        // Otherwise the library would declare the body to be a URL-encoded form.
        if (!typed && !request.body.empty()) AddHeader("Content-Type: application/octet-stream");
        AddHeader("Expect:");  // no waiting for leave to send
        Set(CURLOPT_HTTPHEADER, headerList.get());
    }
    // Appending gives back the head of the same list, so the pointer is released first; reset
    // would otherwise free the list that it is to keep.
    void AddHeader(const std::string& line) { headerList.reset(curl_slist_append(headerList.release(), line.c_str())); }

    // The library sends a request anew after a redirect, and by itself when a connection that it kept has broken.
    static int BeforeSending(void* self, char*, char*, int, int) {
        auto& transfer = *static_cast<CurlTransfer*>(self);
        const char* url = "";
        curl_easy_getinfo(transfer.handle.get(), CURLINFO_EFFECTIVE_URL, &url);
        const bool isSecure = curl_strnequal(url, "https:", 6);
        // Both flags are still those of the sending before, so the first one passes. Going from
        // HTTP to HTTPS is allowed, and a refusal comes before the request is sent again.
        if (transfer.wasSent && transfer.request.atMostOnce) transfer.refusal = "the connection broke";
        if (transfer.wasSecure && !isSecure) transfer.refusal = "redirected from HTTPS to HTTP";
        transfer.wasSent = true;
        transfer.wasSecure = isSecure;
        return transfer.refusal ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
    }

    bool HasRoomFor(size_t bytes) {
        // The sum runs over all answers of a redirect chain. With a limit of 1000, 600 and 400
        // bytes pass and one more is refused.
        taken += bytes;
        if (taken > request.sizeLimit) refusal = "the answer is too large";
        return !refusal;
    }
    static size_t TakeHeader(char* data, size_t size, size_t count, void* self) {
        if (!static_cast<CurlTransfer*>(self)->HasRoomFor(size * count)) return 0;
        const std::string_view line(data, size * count);
        auto& headers = static_cast<CurlTransfer*>(self)->headers;
        if (line.starts_with("HTTP/")) headers.clear();  // of the answer before a redirect
        if (const size_t colon = line.find(':'); colon != line.npos) {
            // For "Age:  5" with its line end, from is 6 and end is 7, which gives "5". With
            // nothing but spaces, end lies before from, and the maximum makes the length 0.
            const size_t from = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
            const size_t end = line.find_last_not_of(" \t\r\n") + 1;
            headers.emplace_back(line.substr(0, colon), line.substr(from, std::max(end, from) - from));
        }
        return line.size();
    }
    static size_t TakeBody(char* data, size_t size, size_t count, void* self) {
        auto& transfer = *static_cast<CurlTransfer*>(self);
        if (!transfer.HasRoomFor(size * count)) return 0;
        if (transfer.whole.empty()) transfer.body.append(data, size * count);
        else transfer.out.write(data, static_cast<std::streamsize>(size * count));
        // Any number other than that of the bytes given makes the library end the transfer.
        return transfer.out ? size * count : 0;
    }

    void End(std::string why) {
        // The order matters: progress is read while the handle lives, and the handle leaves the
        // multi handle before it is released.
        progress = GetProgress();
        Transfers::All().Remove(handle.get());
        handle.reset();
        done = true;
        error = std::move(why);
        if (out.is_open()) out.close();
        std::error_code ignored;
        if (!part.empty()) std::filesystem::remove(part, ignored);
    }

    const WebRequest request;
    std::unique_ptr<CURL, Free<curl_easy_cleanup>> handle;
    std::unique_ptr<curl_slist, Free<curl_slist_free_all>> headerList;
    std::unique_ptr<curl_mime, Free<curl_mime_free>> mime;
    char message[CURL_ERROR_SIZE] = "";
    std::filesystem::path whole, part;
    std::ofstream out;
    float progress = 0;
    size_t taken = 0;  // bytes of headers and body
    bool wasSent = false, wasSecure = false;
    const char* refusal = nullptr;  // why we have ended it ourselves
};

void Transfers::Advance() {
    int running = 0, left = 0;
    curl_multi_perform(multi, &running);
    while (const CURLMsg* ended = curl_multi_info_read(multi, &left)) {
        if (ended->msg != CURLMSG_DONE) continue;
        CurlTransfer* transfer = nullptr;
        // Copied out first, as the message is no longer valid once Finish has removed the handle.
        const CURLcode result = ended->data.result;
        curl_easy_getinfo(ended->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(result);
    }
}

Routine WaitFor(std::weak_ptr<const WebTransfer> weak) {
    for (;;) {
        // The lock is dropped before the wait, so waiting doesn't keep a transfer alive that its
        // owners have let go; the routine then ends.
        if (const auto transfer = weak.lock(); !transfer || transfer->IsDone()) co_return;
        co_await NextFrame();
    }
}

}

Routine WebTransfer::WhenDone() const { return WaitFor(weak_from_this()); }

std::string WebTransfer::GetHeader(std::string_view name) const {
    std::string joined;
    for (const auto& [each, value] : headers) {
        // Names match whatever their case. Repeated headers are joined, "a" and "b" to "a, b", and
        // a missing one gives an empty text.
        if (!std::equal(each.begin(), each.end(), name.begin(), name.end(),
                        [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); }))
            continue;
        if (!joined.empty()) joined += ", ";
        joined += value;
    }
    return joined;
}

// The shared pointer is needed for WhenDone, which takes a weak one from the object. The transfer
// may already be done on return.
std::shared_ptr<WebTransfer> Send(WebRequest request) { return std::make_shared<CurlTransfer>(std::move(request)); }

void RouteToSocket(std::string url, std::filesystem::path socket) { route = {std::move(url), std::move(socket)}; }

void FinishTransfers() { Transfers::All().Finish(); }

}
