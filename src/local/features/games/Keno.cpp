/*
 * Plays one keno request from ticket to payout. SitAt begins the turn, and the ticket is read
 * before PayStake, so a malformed one is refused with no stake taken. Then come the draw, the win
 * and the count of the play, and the answer goes back scrambled.
 */
#include <numeric>
#include <set>

#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/Seat.h"
#include "wire/messages/Play.h"

// One ticket a play, and balls drawn by fair chance. A test may wish for the first "balls".
namespace Korvane::Local {

namespace {

std::set<int64_t> ReadTicket(const Json& rules, const Json& tickets) {
    if (tickets.Items().size() != 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const Json::List& numbers = tickets.Items()[0].Items();
    std::set<int64_t> picks;
    for (const Json& number : numbers)
        if (Whole(number) >= 1 && Whole(number) <= Whole(rules["spots"])) picks.insert(Whole(number));
    const auto most = rules["enter"]["custom"]["keno_pays"].Items().size();
    // The set drops repeats, and the loop skips numbers outside 1 to "spots", so either leaves
    // fewer picks than the ticket has numbers. The upper limit is the number of pay rows, so that
    // PlayKeno finds a row for the largest ticket.
    if (picks.size() != numbers.size() || std::ssize(picks) < Whole(rules["least_picks"]) || picks.size() > most)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return picks;
}

void PlayKeno(Call& call, const KenoPlayRequest& request, KenoPlayResponseV1& answer) {
    const Json& rules = SitAt(call, request.gameId).machine;
    const Json asked = ReadContents(request.contents), wish = TakeWish(call);
    const std::set<int64_t> picks = ReadTicket(rules, asked["pick_info_list"]);
    const int64_t bet = Whole(asked["bet_per_ticket"]);
    std::tie(answer.gamePlayCount, answer.bonusPlayCount) =
        PayStake(call, {.bet = bet, .isGameSpin = request.isGamePlay, .isBonusSpin = request.isBonusPlay});

    std::vector<int64_t> balls = Shuffled(call, 1, Whole(rules["spots"]), wish["balls"]);
    balls.resize(Whole(rules["balls"]));
    const auto hits = std::ranges::count_if(balls, [&](int64_t ball) { return picks.contains(ball); });
    // Rows go by picks and entries by hits, both counted from one: five picks with three hits read
    // row 4, entry 2, and an entry of 3 pays 300 on a bet of 100. No hits have no entry, hence the
    // separate zero.
    const Json::List& pays = rules["enter"]["custom"]["keno_pays"].Items()[picks.size() - 1].Items();
    Win(call, call.turn.win = hits == 0 ? 0 : bet * Whole(pays.at(hits - 1)));
    CountPlay(call);
    TellAsOfASpin(call, answer);
    const Json contents =
        Json::Object{{"draw_result", Json::List(balls.begin(), balls.end())}, {"earn_credit", call.turn.win}};
    answer.contents = Scrambled(call, Damaged(contents, wish), asked);
}

const Feature KENO{{"/v1/keno/play", PlayKeno}};

}

}
