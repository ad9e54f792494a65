/*
 * Serves the client's requests from a catalogue and a save file. Receive checks the signature,
 * Serve finds the row and the session, and Answer runs the feature within Transact, which opens
 * the player, sets the time and saves what has changed. One mutex keeps transactions apart; a poll
 * that waits gives it up between its tries. The session keeps answers by their sequence numbers,
 * so a request that is sent again gets its first answer and isn't carried out twice.
 */
#include "local/Server.h"

#include <fmt/core.h>
#include <openssl/crypto.h>

#include <condition_variable>

#include "local/Feature.h"
#include "local/Listener.h"
#include "local/PlayerClock.h"
#include "local/Session.h"
#include "local/Store.h"
#include "local/features/Events.h"
#include "local/features/Rewards.h"
#include "local/features/account/Account.h"
#include "local/features/account/Login.h"
#include "local/features/account/Pictures.h"
#include "local/features/games/DebugSpins.h"
#include "local/features/shop/Products.h"
#include "wire/Signature.h"
#include "wire/codec/Errors.h"

namespace Korvane::Local {

namespace {

constexpr const char* CLOCK = "@clock";  // its record
// The last part of the server's URL with its slash. Receive takes it off the path before anything
// is looked up.
constexpr std::string_view FOLDER = SERVER_URL.substr(SERVER_URL.rfind('/'));

bool IsForDevelopers(std::string_view path) {
    return path.starts_with("/vd/") || path.starts_with("/v0/super_simulator/");
}

// The time that CRYPTO_memcmp takes doesn't tell where the two differ. It needs equal lengths, so
// these are compared first.
bool IsSameSecret(std::string_view given, std::string_view secret) {
    return given.size() == secret.size() && CRYPTO_memcmp(given.data(), secret.data(), secret.size()) == 0;
}

// Throws std::runtime_error for what has no place, and would be missing without a word.
void Check(const Catalogue& catalogue) {
    CheckEvents(catalogue);
    CheckRewards(catalogue);
    CheckShops(catalogue);
}

}

// The members are made in the order they are declared and end in reverse. The clock and the keys
// need the store, which needs the options; the listeners come last, so no request arrives before
// the others are made or after they are gone.
class Server::Inside {
public:
    explicit Inside(Options chosen) : options(std::move(chosen)) {
        Check(catalogue);
        if (!store.GetSetAside().empty()) TellOfNewFile();
    }
    ~Inside() {
        {
            // Set under the mutex, so that a poll can't miss it between its test and its wait.
            // Without this the listeners would have to wait for polls to run out.
            const std::lock_guard lock(mutex);
            ends = true;
        }
        changed.notify_all();
    }

    // One transaction; the mutex is held.
    void Transact(const std::function<void(Call&)>& work) {
        // Without a session, as for a picture before the first login, it is the player whose login
        // is next.
        Player player(store, session ? session->player : GetNextLogin());
        const int64_t now = clock.Now();
        // Two requests in the same millisecond still get different numbers: 5000, then 5001.
        time = std::max(time + 1, now);  // the client passes over balances that aren't newer
        Call call{player, catalogue, keys, now, time, chance, options.reportError};
        if (player.me.userId.empty()) Register(call);
        // If this throws, nothing below is reached, and the changes are gone with the player
        // object.
        work(call);
        try {
            if (auto changes = player.ListChanges(); !changes.empty()) {
                // Stored in the same write as the changes, so the saved clock isn't behind the
                // moments saved with it.
                changes[CLOCK] = clock.Write();
                store.Write(changes);
                changed.notify_all();
            }
            isFailureTold = false;
        } catch (const std::runtime_error& failure) {
            // The player is told once for a row of failures; the next transaction that succeeds
            // makes it ready to tell again. The exception goes on, since the request's changes
            // weren't kept.
            if (!std::exchange(isFailureTold, true)) options.tellPlayer("ERROR_SAVE_FILE_UNWRITABLE", failure.what());
            throw;
        }
    }

    const Options options;
    Catalogue catalogue{options.catalogue};
    std::vector<std::pair<std::string, Json>> amendments;
    Store store{options.saveFile};
    PlayerClock clock{options.clock, store.Read(CLOCK).value_or("")};
    const Keys keys = Keys::Of(store);
    std::mutex mutex;

private:
    Listener::Answer Receive(const Listener::Request& request) {
        if (!request.path.starts_with(FOLDER)) return {.status = 404};
        const std::string path = request.path.substr(FOLDER.size());
        if (request.method == "GET") return ShowPicture(path);
        // Signed here from the same parts and compared with what came. It is done before the mutex
        // is taken, which the constant keys allow.
        const std::string signature =
            SignedRequest{path, "http://" + request.GetHeader("Host"), request.GetHeader("X-Pexil-Date"), request.body}
                .Sign(keys.apiSecretKey, keys.appCodeName, "prod");
        if (!IsSameSecret(request.GetHeader("X-Pexil-Authorization"), signature))
            return {.status = 403, .body = "The signature is wrong."};

        std::unique_lock lock(mutex);
        try {
            Listener::Answer answer{.body = Serve(path, request, lock)};
            if (path == LOGIN_PATH) answer.cookie = session->cookie;
            return answer;
        } catch (const Refusal& refusal) {
            // A refusal is sent with status 200; the error is in the message.
            return {.body = Refuse(refusal)};
        } catch (const DamagedSaveFile&) {
            // The session belongs to the records that were given up, so it goes too, and the
            // client has to log in again.
            store.BeginAnew();
            session.reset();
            TellOfNewFile();
            return {.body = Refuse({Error::SESSION_EXPIRED_ERROR})};
        } catch (const std::exception& failure) {
            options.reportError(fmt::format("[Local server] {}: {}", path, failure.what()));
            return {.body = Refuse({Error::INTERNAL_ERROR})};
        }
    }

    // They are fetched like those of the web, without a signature.
    Listener::Answer ShowPicture(const std::string& path) {
        const std::lock_guard lock(mutex);
        std::string picture;
        try {
            Transact([&](Call& call) { picture = GetPicture(call, path); });
        } catch (const std::exception& failure) {
            options.reportError(fmt::format("[Local server] {}: {}", path, failure.what()));
        }
        // No picture and a failure both end as 404.
        return {.status = picture.empty() ? 404 : 200, .body = picture};
    }

    std::string Serve(const std::string& path, const Listener::Request& http, std::unique_lock<std::mutex>& lock) {
        if (options.isForDevelopers) ReadChanges();
        const Row* const row = Feature::Find(path);
        // For others than developers, those paths fail just like unknown ones.
        if (!row || (IsForDevelopers(path) && !options.isForDevelopers))
            throw std::runtime_error("this path isn't served");
        const AnyMessage request(*row->request);
        try {
            DeserializeMessage(*row->request, request.Get(), http.body);
        } catch (const WireError&) {
            throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        }

        if (path == LOGIN_PATH) {
            // The same login sent again keeps the session, and with it the remembered answers.
            if (!session || session->login != http.body) OpenSession(http.body);
        } else if (!session || !IsSameSecret(http.GetHeader("Cookie"), session->cookie)) {
            throw Refusal{Error::SESSION_EXPIRED_ERROR};
        }
        const auto* const sequence = FindField<uint32_t>(request, "blockseq");
        // Polls pass by the remembered answers: the same question may have a new answer each time.
        if (!sequence || path.ends_with("/poll")) return Answer(*row, request, lock);

        if (const std::string* const first = session->FindAnswer(*sequence)) return *first;
        // Its answer is no longer kept, and serving it again would carry it out twice.
        if (session->HasForgotten(*sequence)) throw Refusal{Error::REQUEST_AFTER_ACK_ERROR};
        // Answer may give up the mutex while it waits, and another request may then replace the
        // session. The answer belongs to the one that asked.
        const std::shared_ptr<Session> asking = session;
        const std::string answer = Answer(*row, request, lock);
        // Refusals come back from Answer as texts and are remembered too. After any other
        // exception nothing is, so the same number can be tried again.
        asking->Remember(*sequence, answer);
        return answer;
    }

    int GetNextLogin() { return static_cast<int>(Player(store).NextLogin()); }

    // A developer is another guest with each device id that he makes up. They stand apart: no player ever becomes one.
    int FindPlayer(const std::string& login) {
        constexpr int FIRST_GUEST = 1000;
        const int last = GetNextLogin();
        const std::string device = options.isForDevelopers ? LoginRequest::Deserialize(login).deviceId : "";
        const std::string known = Player(store, last).me.deviceId;
        // Outside of development the device is empty, so the answer is the last player.
        if (device.empty() || known.empty() || known == device) return last;
        // Takes the first guest who is free or has this device: 1000, or 1001 if 1000 is
        // registered with another.
        for (int guest = FIRST_GUEST;; ++guest)
            if (const Player player(store, guest); player.me.userId.empty() || player.me.deviceId == device)
                return guest;
    }

    // For who edits the catalogue while he plays. What he has only half written changes nothing.
    void ReadChanges() try {
        std::filesystem::file_time_type newest{};
        for (const auto& entry : std::filesystem::recursive_directory_iterator(options.catalogue))
            newest = std::max(newest, entry.last_write_time());
        // Noted before the files are read, so a faulty edit is reported once and not at each
        // request until the next change.
        if (std::exchange(lastChange, newest) == newest) return;
        Catalogue fresh(options.catalogue);
        // The files don't have what Amend has added, so it is laid over them again. The catalogue
        // is replaced only after the check.
        for (const auto& [file, more] : amendments) fresh.Amend(file, more);
        Check(fresh);
        catalogue = std::move(fresh);
    } catch (const std::runtime_error& failure) {
        options.reportError(fmt::format("[Local server] {}", failure.what()));
    }

    // Who comes back too late after he has asked to be removed is a new player.
    void OpenSession(const std::string& login) {
        // Set before the transaction, which takes its player from the session.
        session = std::make_shared<Session>(login, FindPlayer(login));
        bool isDue = false;
        Transact([&](Call& call) {
            isDue = IsRemovalDue(call.player, call.now);
            if (!options.isForDevelopers) ForgetDebugSpins(call);
        });
        // Only after the transaction, which could otherwise write records back as it saves. The
        // next one finds no user id and registers him anew.
        if (isDue) Player(store, session->player).Forget();
    }

    std::string Answer(const Row& row, const AnyMessage& request, std::unique_lock<std::mutex>& lock) {
        using namespace std::chrono;
        const auto deadline = steady_clock::now() + options.longestPoll;
        // A later request for the same path raises the number, and a waiting poll that sees this
        // returns what it has.
        const int number = ++newest[&row];  // a poll takes the place of the one before
        for (;;) {
            std::string body;
            bool waits = false;
            try {
                // Each turn runs the feature from the start on a newly read player, so the body is
                // that of the last turn.
                Transact([&](Call& call) {
                    body = SerializeMessage(*row.response, Feature::Answer(row, call, request).Get());
                    waits = call.waitsForNews;
                });
            } catch (const Refusal& refusal) {
                return Refuse(refusal);
            }
            if (!waits || ends || newest[&row] != number || steady_clock::now() >= deadline) return body;
            // Gives up the mutex for a second at most, in which other requests are served.
            changed.wait_for(lock, 1s);  // news may also come with the time
        }
    }

    void TellOfNewFile() const { options.tellPlayer("ERROR_SAVE_FILE_DAMAGED", store.GetSetAside().string()); }

    std::string Refuse(const Refusal& refusal) const {
        // The time is that of the last transaction; a refusal doesn't begin a new one.
        ErrorResponse response{.error = refusal.error, .serverTime = time};
        response.errorDetailInfo = refusal.detail;
        return response.Serialize();
    }

    std::filesystem::file_time_type lastChange{};
    std::mt19937_64 chance{options.seed};
    int64_t time = 0;
    std::shared_ptr<Session> session;
    std::map<const Row*, int> newest;  // the number of each path's last request
    std::condition_variable changed;
    bool ends = false, isFailureTold = false;

public:
    // These end first.
    const Listener::Receive receive = [this](const Listener::Request& request) { return Receive(request); };
    // Empty until OpenPort is called, while the socket file is there from the start.
    std::optional<Listener> port;
    Listener socket{options.saveFile.parent_path(), receive};
};

Server::Server(Options options) : inside(std::make_unique<Inside>(std::move(options))) {}
Server::~Server() = default;

std::string Server::GetUrl() const { return std::string(SERVER_URL); }
const std::filesystem::path& Server::GetSocket() const { return inside->socket.GetFile(); }

std::string Server::OpenPort() {
    // Later calls give the same port.
    if (!inside->port) inside->port.emplace(inside->receive);
    return fmt::format("http://127.0.0.1:{}{}", inside->port->GetPort(), FOLDER);
}
const Keys& Server::GetKeys() const { return inside->keys; }
// Doesn't take the server's mutex, since the clock has its own, so it can be asked while a request
// is served.
int64_t Server::GetTime() { return inside->clock.Now(); }

void Server::Visit(const std::function<void(Call&)>& visit) {
    // Waits for a request that is being served. The mutex can't be taken twice by one thread, so a
    // visit must not call Visit or Amend.
    const std::lock_guard lock(inside->mutex);
    inside->Transact(visit);
}

void Server::Amend(const std::string& file, const Json& more) {
    const std::lock_guard lock(inside->mutex);
    inside->catalogue.Amend(file, more);
    Check(inside->catalogue);
    // Kept as well, for ReadChanges builds the catalogue anew from the files.
    inside->amendments.emplace_back(file, more);
}

}
