#pragma once

#include <functional>
#include <optional>
#include <random>

#include "local/Catalogue.h"
#include "local/Keys.h"
#include "local/Player.h"
#include "wire/messages/Session.h"

// A feature of the local server is one file in features/, with a table at its end:
//
//     void Collect(Call& call, const TimeBonusCollectRequest&, TimeBonusCollectResponse& answer) {
//         int64_t& last = call.player.Number("timeBonus/last");
//         if (call.now < last + HOUR) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
//         last = call.now;
//         Earn(call, answer.earnCredit = Whole(call.catalogue["time_bonus"]["coins"]));
//     }
//     void TellLast(Call& call, LobbyResponseV8& lobby) { lobby.lastCollectTimestamp = ...; }
//
//     const Feature TIME_BONUS{{"/v0/main/time_bonus/collect", Collect}, {TellLast}};
//
// An answer begins as the catalogue has it. The path's function fills it, then all that have a share in that message.
// `error`, `common`, `serverTime`, `userSyncInfo` and the login's `me` are filled in last.
namespace Korvane::Local {

constexpr int64_t MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

// Thrown to answer with an error. Nothing that the request has changed is kept.
struct Refusal {
    Error error;
    AnyMessage detail = {};  // for the errors that have one
};

// One request while it is served.
struct Call {
    Player& player;
    const Catalogue& catalogue;
    const Keys& keys;
    const int64_t now;      // never earlier than at any request before (PlayerClock.h)
    const int64_t ordinal;  // later than that
    std::mt19937_64& chance;
    const std::function<void(std::string)>& reportError;

    // What was played, for who has a share in the answer to a spin or a claim.
    struct Turn {
        int gameId = 0;
        int64_t bet = 0, win = 0;
        int64_t chosenBet = 0;  // one of the game's: for a hand, and without extras
        int levelBefore = 0;
        int freeSpinSeries = 0;                 // that it has won
        int64_t freeSpinWin = 0, bonusWin = 0;  // what those have paid, and its other bonuses
    };
    Turn turn;
    // Set by a poll that has nothing to tell: it is served again when something has changed, and answered in the end.
    bool waitsForNews = false;
};

// The days of most features begin at midnight UTC.
inline int64_t Today(const Call& call) { return call.now / DAY; }
// What the player's own clock shows, taken as UTC, for the few whose days begin at his midnight.
int64_t GetLocalTime(const Call& call);

// A save may hold any number, and a moment far ahead would shut a feature for as long. So they are read by these.
//
// When something was last done: now at the latest.
inline int64_t& Past(const Call& call, int64_t& moment) { return moment = std::clamp<int64_t>(moment, 0, call.now); }
// When something may be done again: no later than after its whole wait.
inline int64_t& Until(const Call& call, int64_t& moment, int64_t wait) {
    return moment = std::clamp<int64_t>(moment, 0, call.now + wait);
}
// Whether a day, or a round of any other length, comes after the one that is kept, which it replaces.
inline bool BeginsAnew(int64_t& kept, int64_t current) { return std::exchange(kept, current) < current; }

// A row of a feature's table.
struct Row {
    template <class Request, class Response>
    Row(const char* path, void (*serve)(Call&, const Request&, Response&))
        : path(path),
          request(&Request::TABLE),
          response(&Response::TABLE),
          run([serve](Call& call, const void* asked, void* answer) {
              serve(call, As<Request>(asked), As<Response>(answer));
          }) {}
    // A share in every answer of that class.
    template <class Response>
    Row(void (*share)(Call&, Response&))
        : response(&Response::TABLE),
          run([share](Call& call, const void*, void* answer) { share(call, As<Response>(answer)); }) {}

    std::string_view path;
    const MessageTable* request = nullptr;
    const MessageTable* response;
    std::function<void(Call&, const void* request, void* answer)> run;
};

// For a path whose answer is all in the catalogue, or that only has to succeed.
template <class Request = SimpleRequest, class Response = SimpleResponse>
void Accept(Call&, const Request&, Response&) {}

// Puts its rows among those that the server has.
struct Feature {
    Feature(std::initializer_list<Row> rows);

    // Null for a path that none has.
    static const Row* Find(std::string_view path);
    // The whole answer to a request. Throws what the functions throw.
    static AnyMessage Answer(const Row& row, Call& call, const AnyMessage& request);
    // A message as those leave it who have a share in it.
    template <class Response>
    static Response Share(Call& call, Response message) {
        RunShares(call, Response::TABLE, &message);
        return message;
    }

private:
    static void RunShares(Call& call, const MessageTable& table, void* answer);
};

}
