#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Heist {

enum Symbol { PRIZE = 11, WHEEL };
enum Segment { CASH, MULTIPLIER, JACKPOT };
constexpr int ROWS = 3;

// More reels join those of the base game, for as long as luck lasts. Then each pays, from the last to the first.
class LongRow {
public:
    explicit LongRow(Deal& deal) : deal(deal) {}

    Json Play() {
        Json::List reels;
        for (size_t column = 0; column < deal.window.size(); ++column) reels.emplace_back(ReadReel(column));
        do reels.emplace_back(DrawReel(reels.size() == deal.window.size()));
        while (std::ssize(reels) < deal.Number("most") && deal.Happens("goes_on"));
        for (size_t column = reels.size(); column-- > 0;)
            reels[column] = Pay(reels[column], column < deal.window.size() ? "wheel" : "joined_wheel");
        return Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                            {"win", cash * multiplier},
                            {"result", Json::Object{{"reels", reels}}},
                            {"bonuses", jackpots}};
    }

private:
    // Each cell is its symbol, and of a prize the credit. The first reel that joins has a prize for certain.
    Json::List DrawReel(bool isFirst) const {
        Json::List cells;
        const size_t certain = isFirst ? deal.Below(ROWS) : ROWS;
        while (cells.size() < ROWS) {
            const int symbol = cells.size() == certain ? int{PRIZE} : deal.DrawNumber("symbols");
            cells.emplace_back(Json::List{symbol, symbol == PRIZE ? deal.CreditOf(deal.Draw("prizes")) : 0});
        }
        return cells;
    }

    // What the base reels have shown.
    Json::List ReadReel(size_t column) const {
        Json::List cells;
        for (const Shown& shown : deal.window[column]) cells.emplace_back(Json::List{shown.symbol, 0});
        for (const Json& each : deal.answer["symbol_data"].Items())
            if (Whole(each["column"]) == static_cast<int64_t>(column) &&
                deal.window[column][Whole(each["row"])].symbol == PRIZE)
                cells[Whole(each["row"])] = Json::List{
                    int{PRIZE}, deal.CreditOf(deal.rules["values"].Items().at(Whole(each["index"])).Number())};
        return cells;
    }

    // A wheel gets the segment that it will stop at. The reels that have joined have another kind of it.
    Json::List Pay(const Json& reel, std::string_view wheel) {
        Json::List paid;
        for (const Json& cell : reel.Items()) {
            const int64_t symbol = Whole(cell.Items()[0]);
            int64_t worth = Whole(cell.Items()[1]);
            if (symbol == PRIZE) cash += worth;
            if (symbol == WHEEL) worth = SpinWheel(wheel);
            paid.emplace_back(Json::List{symbol, worth});
        }
        return paid;
    }

    int SpinWheel(std::string_view wheel) {
        const Json::List& segments = deal.table.machine["enter"]["custom"][wheel].Items();
        for (;;) {
            const int drawn = deal.DrawNumber(wheel);
            const int64_t kind = Whole(segments.at(drawn)["kind"]), value = Whole(segments.at(drawn)["value"]);
            if (kind == JACKPOT && !deal.IsOpenJackpot(static_cast<int>(value))) continue;
            if (kind == CASH) cash += deal.bet * value;
            else if (kind == MULTIPLIER) multiplier *= value;
            else jackpots.push_back(deal.JackpotBonus(static_cast<int>(value)));
            return drawn;
        }
    }

    Deal& deal;
    int64_t cash = 0, multiplier = 1;
    Json::List jackpots;
};

void AddReels(Deal& deal) { deal.bonuses.push_back(LongRow(deal).Play()); }

const Twist HEIST{"heist_reels", AddReels};

}

}

}
