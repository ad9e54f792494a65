#include "local/Server.h"

#include <fmt/core.h>
#include <httplib.h>
#include <openssl/crypto.h>

#include <condition_variable>
#include <thread>

#include "local/Feature.h"
#include "local/Session.h"
#include "local/Store.h"
#include "local/features/Account.h"
#include "local/features/Login.h"
#include "wire/Signature.h"
#include "wire/codec/Errors.h"

namespace Korvane::Local {

namespace {

constexpr const char* LOOPBACK = "127.0.0.1";

bool IsSameSecret(std::string_view given, std::string_view secret) {
    return given.size() == secret.size() && CRYPTO_memcmp(given.data(), secret.data(), secret.size()) == 0;
}

}

class Server::Inside {
public:
    explicit Inside(Options chosen) : options(std::move(chosen)) {
        http.new_task_queue = [] { return new httplib::ThreadPool(6); };  // polls keep theirs
        http.set_keep_alive_max_count(1);  // an idle connection would hold up the end of the program
        http.set_tcp_nodelay(true);
        http.set_socket_options([](socket_t) {});  // no other program may share the port
        http.set_payload_max_length(16 << 20);
        http.Post("/api(/.{1,200})", [this](const auto& request, auto& response) { Receive(request, response); });
        port = http.bind_to_any_port(LOOPBACK);
        if (port < 0) throw std::runtime_error("The local server can't listen on the loopback interface.");
        listening = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running()) std::this_thread::yield();  // it can't be stopped before
    }
    ~Inside() {
        {
            const std::lock_guard lock(mutex);
            ends = true;
        }
        changed.notify_all();
        http.stop();
        listening.join();
    }

    // One transaction; the mutex is held.
    void Transact(const std::function<void(Call&)>& work) {
        Player player(store);
        time = std::max(time + 1, options.clock());  // the client passes over balances that aren't newer
        Call call{player, catalogue, keys, time, chance};
        if (player.me.userId.empty()) Register(call);
        work(call);
        if (player.Save()) changed.notify_all();
    }

    const Options options;
    Catalogue catalogue{options.catalogue};
    Store store{options.saveFile};
    const Keys keys = Keys::Of(store);
    std::mutex mutex;
    int port = 0;

private:
    void Receive(const httplib::Request& request, httplib::Response& response) {
        const std::string path = request.matches[1];
        const std::string signature = SignedRequest{path, "http://" + request.get_header_value("Host"),
                                                    request.get_header_value("X-Pexil-Date"), request.body}
                                          .Sign(keys.apiSecretKey, keys.appCodeName, "prod");
        if (!IsSameSecret(request.get_header_value("X-Pexil-Authorization"), signature)) {
            response.status = 403;
            return response.set_content("The signature is wrong.", "text/plain");
        }

        std::unique_lock lock(mutex);
        std::string body;
        try {
            body = Serve(path, request, lock);
            if (path == LOGIN_PATH) response.set_header("Set-Cookie", session->cookie);
        } catch (const Refusal& refusal) {
            body = Refuse(refusal);
        } catch (const std::exception& failure) {
            options.reportError(fmt::format("[Local server] {}: {}", path, failure.what()));
            body = Refuse({Error::INTERNAL_ERROR});
        }
        // Not "application/protobuf", which the library compresses: on the loopback that only costs time.
        response.set_content(body, "application/octet-stream");
    }

    std::string Serve(const std::string& path, const httplib::Request& http, std::unique_lock<std::mutex>& lock) {
        const Row* const row = Feature::Find(path);
        if (!row) throw std::runtime_error("this path isn't served");
        const AnyMessage request(*row->request);
        try {
            DeserializeMessage(*row->request, request.Get(), http.body);
        } catch (const WireError&) {
            throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        }

        if (path == LOGIN_PATH) {
            if (!session || session->login != http.body) OpenSession(http.body);
        } else if (!session || !IsSameSecret(http.get_header_value("Cookie"), session->cookie)) {
            throw Refusal{Error::SESSION_EXPIRED_ERROR};
        }
        const auto* const sequence = FindField<uint32_t>(request, "blockseq");
        if (!sequence || path.ends_with("/poll")) return Answer(*row, request, lock);

        if (const std::string* const first = session->FindAnswer(*sequence)) return *first;
        if (session->HasForgotten(*sequence)) throw Refusal{Error::REQUEST_AFTER_ACK_ERROR};
        const std::shared_ptr<Session> asking = session;
        const std::string answer = Answer(*row, request, lock);
        asking->Remember(*sequence, answer);
        return answer;
    }

    // Who comes back too late after he has asked to be removed is a new player.
    void OpenSession(const std::string& login) {
        session = std::make_shared<Session>(login);
        bool isDue = false;
        Transact([&](Call& call) { isDue = IsRemovalDue(call); });
        if (isDue) Player(store).Forget();
    }

    std::string Answer(const Row& row, const AnyMessage& request, std::unique_lock<std::mutex>& lock) {
        using namespace std::chrono;
        const auto deadline = steady_clock::now() + options.longestPoll;
        const int number = ++newest[&row];  // a poll takes the place of the one before
        for (;;) {
            std::string body;
            bool waits = false;
            try {
                Transact([&](Call& call) {
                    body = SerializeMessage(*row.response, Feature::Answer(row, call, request).Get());
                    waits = call.waitsForNews;
                });
            } catch (const Refusal& refusal) {
                return Refuse(refusal);
            }
            if (!waits || ends || newest[&row] != number || steady_clock::now() >= deadline) return body;
            changed.wait_for(lock, 1s);  // news may also come with the time
        }
    }

    std::string Refuse(const Refusal& refusal) const {
        ErrorResponse response{.error = refusal.error, .serverTime = time};
        response.errorDetailInfo = refusal.detail;
        return response.Serialize();
    }

    std::mt19937_64 chance{options.seed};
    int64_t time = 0;
    std::shared_ptr<Session> session;
    std::map<const Row*, int> newest;  // the number of each path's last request
    std::condition_variable changed;
    bool ends = false;
    httplib::Server http;
    std::thread listening;
};

Server::Server(Options options) : inside(std::make_unique<Inside>(std::move(options))) {}
Server::~Server() = default;

std::string Server::GetUrl() const { return fmt::format("http://{}:{}/api", LOOPBACK, inside->port); }
const Keys& Server::GetKeys() const { return inside->keys; }
const std::filesystem::path& Server::GetSetAside() const { return inside->store.GetSetAside(); }

void Server::Visit(const std::function<void(Call&)>& visit) {
    const std::lock_guard lock(inside->mutex);
    inside->Transact(visit);
}

void Server::Amend(const std::string& file, const Json& more) {
    const std::lock_guard lock(inside->mutex);
    inside->catalogue.Amend(file, more);
}

}
