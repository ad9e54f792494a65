#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

// Respins on a board whose symbols act once they have landed: on themselves, on others, or on the board.
namespace Korvane::Local::Rounds {

namespace {

constexpr int MOST_RESPINS = 40;

// The rules are those of the twist:
//
// "board": its columns and rows, and perhaps how many of these are open at first; "respins": 3
// "first": how many land at once, "lands": the chance of each free cell in a hundred, from then on
// "symbols": with their weights; "coins", "values" and "gifts": bets with theirs, below 0 the jackpots from -1 on
// "acts": by symbol. One may have a "pot" that must be open, an "order" among those that land together, and does what
//     its other members say: "values" gives itself one of those, "times" multiplies all others, "collects" adds
//     them up, "gives" adds gifts to as many others as "targets" draws, "upgrades" makes the "next" symbol of as many,
//     "opens" a row, "spins" grants more respins. One that "repeats" does so after each respin, one that "leaves" once.
// "full": the jackpot of a board that is full
class ActingBoard {
public:
    ActingBoard(Deal& deal, std::vector<bool> pots) : deal(deal), pots(std::move(pots)) {
        const Json::List& size = deal.rules["board"].Items();
        columns = static_cast<int>(Whole(size.at(0)));
        rows = static_cast<int>(Whole(size.at(1)));
        openRows = size.size() > 2 ? static_cast<int>(Whole(size[2])) : rows;
        cells.resize(columns * rows);
    }

    Json Play() {
        const int firstRows = openRows;
        Json::List respins;
        int most = deal.Number("respins");
        for (int left = most; left > 0 && std::ssize(respins) < MOST_RESPINS && CountFree() > 0;) {
            const std::vector<int> landed = Land(respins.empty());
            Json::List told;
            for (const int cell : landed) told.push_back(Tell(cell));
            respins.emplace_back(std::move(told));
            left = landed.empty() ? left - 1 : most;
            const int granted = Act(landed, static_cast<int>(respins.size()) - 1, most);
            if (granted > most) left = most = granted;
        }
        int64_t win = 0;
        for (const Cell& cell : cells) win += cell.credit;
        Json bonus =
            Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"win", win}, {"respins", respins}, {"acts", acts}};
        if (firstRows < rows) bonus.Set("open_rows", firstRows);
        if (CountFree() == 0 && deal.rules.Find("full"))
            bonus.Set("bonuses", Json::List(1, deal.JackpotBonus(deal.Number("full"))));
        return bonus;
    }

private:
    struct Cell {
        int symbol = -1, jackpot = -1;
        int64_t credit = 0;
        bool isUsed = false;
    };

    const Json& RuleOf(int cell) const { return deal.rules["acts"][std::to_string(cells[cell].symbol)]; }
    bool IsOpen(int cell) const { return cell / columns >= rows - openRows; }
    int CountFree() const {
        int count = 0;
        for (int i = 0; i < std::ssize(cells); ++i) count += IsOpen(i) && cells[i].symbol < 0;
        return count;
    }

    std::vector<int> Land(bool isFirst) {
        std::vector<int> landed;
        for (int i = 0; i < std::ssize(cells); ++i)
            if (IsOpen(i) && cells[i].symbol < 0 && deal.Happens("lands")) landed.push_back(i);
        while (isFirst && std::ssize(landed) < deal.Number("first")) {
            const int cell = (rows - openRows) * columns + deal.Below(openRows * columns);
            if (std::ranges::count(landed, cell) == 0) landed.push_back(cell);
        }
        for (const int cell : landed) Place(cell);
        return landed;
    }

    // One whose pot is closed, or that would find nothing to do, is a coin.
    void Place(int cell) {
        const int symbol = deal.DrawNumber("symbols"), coin = deal.Number("coin");
        const Json& rule = deal.rules["acts"][std::to_string(symbol)];
        const bool isIdle =
            (rule.Find("pot") && !pots.at(Whole(rule["pot"]))) || (rule.Find("opens") && openRows == rows);
        cells[cell] = {isIdle ? coin : symbol};
        if (cells[cell].symbol == coin) Give(cells[cell], "coins");
        else if (rule.Find("worth")) TakeJackpot(cells[cell], static_cast<int>(Whole(rule["worth"])));
    }

    void TakeJackpot(Cell& cell, int jackpot) {
        cell.jackpot = jackpot;
        cell.credit += deal.TakeJackpot(jackpot);
    }
    // Those that this bet can't win are worth the least coin.
    void Give(Cell& cell, std::string_view coins) {
        const double bets = deal.Draw(coins);
        if (bets < 0 && deal.IsOpenJackpot(static_cast<int>(-bets) - 1))
            return TakeJackpot(cell, static_cast<int>(-bets) - 1);
        cell.credit += deal.CreditOf(bets < 0 ? 1 : bets);
        cell.jackpot = -1;
    }

    // Column, row, symbol, what it shows, and its worth.
    Json Tell(int cell) const {
        const Cell& told = cells[cell];
        return Json::List{cell % columns, cell / columns, told.symbol, told.jackpot < 0 ? -1 : -2 - told.jackpot,
                          told.credit};
    }

    // The respins that are granted from now on.
    int Act(const std::vector<int>& landed, int respin, int most) {
        std::vector<int> actors;
        for (int i = 0; i < std::ssize(cells); ++i)
            if (!RuleOf(i).IsNull() && !cells[i].isUsed &&
                (RuleOf(i)["repeats"] == true || std::ranges::count(landed, i) > 0))
                actors.push_back(i);
        std::ranges::stable_sort(actors, {}, [&](int cell) { return Whole(RuleOf(cell)["order"]); });
        for (const int cell : actors) {
            const Json rule = RuleOf(cell);
            if (!rule.Find("effect")) continue;
            Json::List targets = Change(cell, rule);
            Json act = Json::Object{
                {"respin", respin}, {"column", cell % columns}, {"row", cell / columns}, {"effect", rule["effect"]}};
            if (rule.Find("opens") && openRows < rows) act.Set("open_rows", ++openRows);
            if (rule.Find("spins"))
                act.Set("spins",
                        most = std::max<int>(most, deal.Number("respins") + static_cast<int>(Whole(rule["spins"]))));
            if (rule["leaves"] == true)
                cells[cell] = {deal.Number("coin")}, Give(cells[cell], "coins"), targets.push_back(Tell(cell));
            if (targets.empty() && !act.Find("open_rows") && !act.Find("spins")) continue;
            act.Set("targets", std::move(targets));
            acts.push_back(std::move(act));
        }
        return most;
    }

    // What it makes of the cells. Its own comes last.
    Json::List Change(int actor, const Json& rule) {
        Json::List changed;
        const auto all = [&](const auto& fits) {
            std::vector<int> found;
            for (int i = 0; i < std::ssize(cells); ++i)
                if (i != actor && IsOpen(i) && cells[i].symbol >= 0 && fits(cells[i])) found.push_back(i);
            return found;
        };
        const auto some = [&](std::vector<int> from) {
            std::vector<int> chosen;
            for (int64_t left = Draws(rule["targets"]); left > 0 && !from.empty(); --left) {
                const auto next = from.begin() + deal.Below(from.size());
                chosen.push_back(*next);
                from.erase(next);
            }
            return chosen;
        };
        const auto hasCredit = [](const Cell& cell) { return cell.credit > 0; };
        if (rule.Find("times"))
            for (const int cell : all(hasCredit)) {
                cells[cell].credit *= Whole(rule["times"]);
                cells[cell].jackpot = -1;
                changed.push_back(Tell(cell));
            }
        if (rule.Find("gives"))
            for (const int cell : some(all(hasCredit))) {
                Give(cells[cell], "gifts");
                cells[cell].jackpot = -1;
                changed.push_back(Tell(cell));
            }
        if (rule.Find("upgrades"))
            for (const int cell : some(all([&](const Cell& each) { return Whole(Rule(each.symbol)["next"]) > 0; }))) {
                const int next = static_cast<int>(Whole(Rule(cells[cell].symbol)["next"]));
                cells[cell] = {next};
                TakeJackpot(cells[cell], static_cast<int>(Whole(Rule(next)["worth"])));
                changed.push_back(Tell(cell));
            }
        if (rule["collects"] == true) {
            int64_t sum = 0;
            for (const int cell : all(hasCredit)) {
                sum += cells[cell].credit;
                changed.push_back(Tell(cell));
            }
            cells[actor].credit += sum;
        }
        if (rule["values"] == true) Give(cells[actor], "values");
        if (rule["values"] == true || (rule["collects"] == true && !changed.empty())) changed.push_back(Tell(actor));
        return changed;
    }

    const Json& Rule(int symbol) const { return deal.rules["acts"][std::to_string(symbol)]; }
    int64_t Draws(const Json& pairs) const {
        if (pairs.Items().empty()) return 1;
        const auto weightOf = [](const Json& pair) { return Whole(pair.Items().at(1)); };
        return Whole(pairs.Items()[DrawPlace(deal.table, pairs.Items(), weightOf)].Items()[0]);
    }

    Deal& deal;
    const std::vector<bool> pots;
    int columns, rows, openRows;
    std::vector<Cell> cells;  // row by row
    Json::List acts;
};

// Each symbol that lands goes into the pot of its kind, which it may open. "pots" names the symbols; what a pot has
// got so far is kept for the bet.
void CollectInPots(Deal& deal) {
    const Json::List& symbols = deal.rules["pots"].Items();
    Json::List counts = deal.Kept()["pots"].Items();
    counts.resize(symbols.size(), Json(0));
    std::vector<bool> open(symbols.size());
    bool isAnyOpen = false;
    for (size_t pot = 0; pot < symbols.size(); ++pot) {
        const int64_t landed = Count(deal.window, Whole(symbols[pot]));
        for (int64_t i = 0; i < landed; ++i) open[pot] = open[pot] || deal.Happens("opens");
        counts[pot] = Whole(counts[pot]) + landed;
        isAnyOpen = isAnyOpen || open[pot];
    }
    if (isAnyOpen) {
        Json bonus = ActingBoard(deal, open).Play();
        Json::List told;
        for (size_t pot = 0; pot < open.size(); ++pot) {
            told.emplace_back(bool{open[pot]});
            if (open[pot]) counts[pot] = 0;
        }
        bonus.Set("result", Json::Object{{"open_pots", told}});
        deal.bonuses.push_back(std::move(bonus));
    }
    deal.Keep("pots", std::move(counts));
}

void PlayRespins(Deal& deal) { deal.bonuses.push_back(ActingBoard(deal, {}).Play()); }

const Twist POTS{"pots", CollectInPots}, RESPINS{"acting_respins", PlayRespins};

}

}
