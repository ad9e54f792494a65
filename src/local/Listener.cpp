/*
 * Serves HTTP through libmicrohttpd on one socket, either a file in a folder or a loopback port.
 * Both constructors bind the socket and leave it to Listen, which starts the daemon. The library
 * then calls the handler several times for a request: once to make the Request, again for each
 * piece of the body, and a last time to pass it to the callback and queue the answer. With a
 * thread for each connection, the callback may run on several at once.
 */
#include "local/Listener.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <microhttpd.h>
#include <netinet/in.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <system_error>

namespace Korvane::Local {

namespace {

// In bytes, 16 MiB. A body that would grow beyond it ends the connection without an answer.
constexpr size_t LARGEST_BODY = 16 << 20;

// Reads errno, so it has to come right after the call that failed.
[[noreturn]] void Fail() { throw std::system_error(errno, std::generic_category(), "The local server can't listen"); }

int OpenSocket(int family, const auto& address) {
    const int descriptor = socket(family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (descriptor < 0) Fail();
    if (bind(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return descriptor;
    close(descriptor);
    Fail();
}

}

std::string Listener::Request::GetHeader(const char* name) const {
    const char* const value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
    return value ? value : "";
}

// The folder's descriptor stays open as long as the listener, since the file's path leads through
// it.
Listener::Listener(const std::filesystem::path& where, Receive receive)
    : receive(std::move(receive)), folder(open(where.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC)) {
    // By its whole path, a socket in a deep folder couldn't be named: there is room for 107 letters.
    file = fmt::format("/proc/self/fd/{}/server.socket", folder);
    // It is no error if there is none; but bind would fail if an old file were still there.
    std::error_code ignored;
    std::filesystem::remove(file, ignored);  // one that a killed program has left
    sockaddr_un address{.sun_family = AF_UNIX};
    // The rest of the address is zero, so leaving out the last byte keeps the path terminated.
    file.native().copy(address.sun_path, sizeof address.sun_path - 1);
    const int socket = OpenSocket(AF_UNIX, address);
    // Nobody can connect before the socket listens, so the mode is set in time for the first
    // connection.
    chmod(file.c_str(), 0600);
    Listen(socket);
}

Listener::Listener(Receive receive) : receive(std::move(receive)) {
    // The port is left at 0, which lets the system choose a free one; GetPort asks for it later.
    Listen(OpenSocket(AF_INET, sockaddr_in{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}}));
}

void Listener::Listen(int socket) {
    const auto handle = [](void* self, MHD_Connection* connection, const char* path, const char* method, const char*,
                           const char* data, size_t* size, void** state) -> MHD_Result {
        // The first call comes before the body, the last one after it.
        if (!*state) {
            if (std::string_view(method) != "POST" && std::string_view(method) != "GET")
                return MHD_NO;  // closes the connection, as each of these
            *state = new Request{connection, method, path};
            return MHD_YES;
        }
        Request& request = *static_cast<Request*>(*state);
        if (*size > 0) {
            if (request.body.size() + *size > LARGEST_BODY) return MHD_NO;
            // Setting the size to 0 tells the library that the whole piece was taken.
            request.body.append(data, std::exchange(*size, 0));
            return MHD_YES;
        }
        const Answer answer = static_cast<Listener*>(self)->receive(request);
        // The library has to copy the body, since it is sent after this function has returned and
        // the answer is gone.
        MHD_Response* const response = MHD_create_response_from_buffer(
            answer.body.size(), const_cast<char*>(answer.body.data()), MHD_RESPMEM_MUST_COPY);
        if (!answer.cookie.empty()) MHD_add_response_header(response, "Set-Cookie", answer.cookie.c_str());
        const MHD_Result result = MHD_queue_response(connection, answer.status, response);
        // Gives up only this function's hold on the response; the queue has its own.
        MHD_destroy_response(response);
        return result;
    };
    // Called when a request is over, also when it was broken off, so its Request is deleted either
    // way.
    const auto forget = [](void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
        delete static_cast<Request*>(std::exchange(*state, nullptr));
    };
    if (listen(socket, SOMAXCONN) == 0)
        daemon = MHD_start_daemon(MHD_USE_INTERNAL_POLLING_THREAD | MHD_USE_THREAD_PER_CONNECTION | MHD_USE_POLL, 0,
                                  nullptr, nullptr, handle, this, MHD_OPTION_LISTEN_SOCKET, socket,
                                  MHD_OPTION_NOTIFY_COMPLETED, +forget, nullptr, MHD_OPTION_END);
    if (daemon) return;
    close(socket);
    Fail();
}

Listener::~Listener() {
    // Has to come first: the daemon's threads use the callback and the other members.
    MHD_stop_daemon(daemon);
    if (folder < 0) return;
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
    close(folder);
}

int Listener::GetPort() const { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }

}
