#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Gorilla {

constexpr int FIRST_CHANGING = 1, LAST_CHANGING = 3, PRIZE = 10, ENOUGH = 4;
constexpr size_t FIRST_PRIZE_REEL = 2;

bool IsAt(const Json& coin, size_t column, size_t row) { return coin["column"] == column && coin["row"] == row; }

Json CoinAt(size_t column, size_t row, const Json& bets) {
    return Json::Object{{"column", column}, {"row", row}, {"index", bets}};
}

// Those that have landed, and don't pay by themselves. A jackpot among them can't be paid with others.
struct Waiting {
    explicit Waiting(const Deal& deal) {
        for (const Json& coin : deal.answer["symbol_data"].Items()) {
            if (deal.window[Whole(coin["column"])][Whole(coin["row"])].symbol != PRIZE) continue;
            isPaid = isPaid || Whole(coin["credit"]) > 0;
            hasJackpot = hasJackpot || Whole(coin["index"]) < 0;
            coins.push_back(CoinAt(Whole(coin["column"]), Whole(coin["row"]), coin["index"]));
        }
        if (isPaid) coins.clear();
    }

    Json::List coins;
    bool isPaid = false, hasJackpot = false;
};

int64_t CountBets(const Json::List& coins) {
    int64_t bets = 0;
    for (const Json& coin : coins) bets += Whole(coin["index"]);
    return bets;
}

// All symbols of one kind on the tall reels become gorillas. These pay, and those beside them too once there are
// enough. The reels before have none of that kind, as it doesn't change there.
void ChangeKind(Deal& deal) {
    const Waiting waiting(deal);
    if (waiting.hasJackpot && !waiting.isPaid) return;
    std::vector<int> kinds;
    for (int kind = FIRST_CHANGING; kind <= LAST_CHANGING; ++kind) {
        const auto hasKind = [&](const auto& reel) { return std::ranges::count(reel, kind, &Shown::symbol) > 0; };
        const auto tall = deal.window.begin() + FIRST_PRIZE_REEL;
        if (std::none_of(deal.window.begin(), tall, hasKind) && std::any_of(tall, deal.window.end(), hasKind))
            kinds.push_back(kind);
    }
    if (kinds.empty()) return;
    const int kind = kinds[deal.Below(kinds.size())];
    Json::List changed, rows, isChanged;
    for (int each = FIRST_CHANGING; each <= LAST_CHANGING; ++each) isChanged.emplace_back(each == kind);
    for (size_t row = 0; row < deal.window[0].size(); ++row) {
        Json::List shown;
        for (size_t column = 0; column < deal.window.size(); ++column) {
            const std::string& strip = deal.strips[column].Text();
            shown.emplace_back(SymbolOf(strip[(Whole(deal.stops[column]) + row) % strip.size()]));
            if (column >= FIRST_PRIZE_REEL && shown.back() == kind)
                changed.push_back(CoinAt(column, row, deal.DrawNumber("coins")));
        }
        rows.emplace_back(std::move(shown));
    }
    const Json::List beside = waiting.coins.size() + changed.size() < ENOUGH ? Json::List() : waiting.coins;
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"win", (CountBets(changed) + CountBets(beside)) * deal.bet},
                     {"result", Json::Object{{"replace_symbol", changed}, {"coin_list", beside}}},
                     {"spin", Json::Object{{"replace_column_list", isChanged}, {"base_output_list", rows}}}});
}

// One of too few gorillas is golden: it fills its reel with more, and all that show pay.
void FillReel(Deal& deal) {
    const Waiting waiting(deal);
    if (waiting.coins.empty() || waiting.hasJackpot) return;
    Json::List coins = waiting.coins;
    const auto column = static_cast<size_t>(Whole(coins[deal.Below(coins.size())]["column"]));
    for (size_t row = 0; row < deal.window[column].size(); ++row)
        if (std::ranges::none_of(coins, [&](const Json& coin) { return IsAt(coin, column, row); }))
            coins.push_back(CoinAt(column, row, deal.DrawNumber("coins")));
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"win", CountBets(coins) * deal.bet},
                     {"result", Json::Object{{"expanded_column_list", Json::List{column}}, {"coin_list", coins}}}});
}

const Twist CHANGE{"gorillas_change", ChangeKind}, GOLD{"golden_gorilla", FillReel};

}

}

}
