/*
 * Gives twists their view of a spin that has stopped: draws by weight, windows, jackpots, and what
 * is kept for a bet or told with the answer. Twists enter themselves by name in a table when they
 * are constructed, and ApplyAll looks up those that a machine's file names, merges their rules
 * into the deal and calls them one after another. The twists of a spin share one Deal, so a later
 * one sees the window, the wins and the multiplier that an earlier one left.
 */
#include "local/rounds/Deal.h"

#include <cmath>
#include <map>

#include "local/Messages.h"
#include "local/rounds/Jackpots.h"

namespace Korvane::Local::Rounds {

namespace {

// The map lives inside the function so that it exists at the first call. Twists are static objects
// of other source files, and the order in which those are constructed is not fixed.
std::map<std::string_view, Twist::Function>& AllTwists() {
    static std::map<std::string_view, Twist::Function> all;
    return all;
}

// What replaces some of the rules for a bet that can't win all jackpots.
Json RulesOfSmallerBet(const Json& rules, int64_t bet) {
    // The first entry that is high enough for the bet counts, so the entries must go from the
    // smallest "most_bet" up: with 100 and 500, a bet of 300 takes the second and one of 600 keeps
    // the usual rules.
    for (const Json& members : rules["smaller_bets"].Items())
        if (bet <= Whole(members["most_bet"])) return members;
    return {};
}

}

const Json& BetState(Table table, int64_t bet) { return table.kept["bets"][std::to_string(bet)]; }

void SetBetState(Table table, int64_t bet, std::string_view key, Json value) {
    // Works on copies and puts them back from the inside out, so the other keys of this bet and
    // the other bets stay as they were.
    Json bets = table.kept["bets"], state = BetState(table, bet);
    state.Set(key, std::move(value));
    bets.Set(std::to_string(bet), std::move(state));
    table.kept.Set("bets", std::move(bets));
}

int Deal::Number(std::string_view rule) const { return static_cast<int>(Whole(rules[rule])); }

double Deal::Draw(std::string_view rule) const {
    const Json::List& pairs = rules[rule].Items();
    const auto weightOf = [](const Json& pair) { return Whole(pair.Items().at(1)); };
    return pairs[DrawPlace(table, pairs, weightOf)].Items()[0].Number();
}

const Json::List& Deal::StripSet() const { return table.machine["strips"].Items().at(Number("strip_set")).Items(); }

std::pair<Json::List, Window> Deal::SpinStripSet() const {
    Json::List drawn;
    for (const Json& strip : StripSet()) drawn.emplace_back(Below(strip.Text().size()));
    return {drawn, Show(StripSet(), table.machine["heights"].Items(), drawn)};
}

void Deal::SetHeights(const Json::List& heights) const {
    window = Show(strips, heights, stops, Whole(table.machine["rows"]));
    answer.Set("row_count_per_reel", heights);
}

int64_t Deal::CreditOf(double bets) const { return std::llround(bets * static_cast<double>(bet)); }
int64_t Deal::LineBet() const { return bet / Whole(table.machine["wager"]); }
int64_t Deal::WorthOfJackpot(int index) const { return Jackpots::Pays(table, index, bet); }
int64_t Deal::TakeJackpot(int index) const { return Jackpots::Take(table, index, bet); }

bool Deal::IsOpenJackpot(int index) const { return Jackpots::IsOpen(table, index, bet); }

int Deal::DrawJackpot(std::string_view rule) const {
    Json::List open;
    // Stops at the first closed jackpot instead of skipping it, because the place in this list is
    // returned as the index of the jackpot. With none open, DrawPlace throws.
    for (const Json& weight : rules[rule].Items())
        if (IsOpenJackpot(static_cast<int>(open.size()))) open.push_back(weight);
        else break;
    return static_cast<int>(DrawPlace(table, open, Whole));
}

Json Deal::JackpotBonus(int index, int64_t multiplier) const {
    return Json::Object{{"bonus_id", rules["jackpot_bonus_id"]},
                        {"claim", true},
                        {"win", TakeJackpot(index) * multiplier},
                        {"result", Json::Object{{"jackpot_index", index}}}};
}

void Deal::Keep(std::string_view key, Json value) const {
    Json custom = Kept();
    custom.Set(key, std::move(value));
    SetBetState(table, bet, "custom", std::move(custom));
}

void Deal::Tell(std::string_view key, Json value) const {
    Json custom = answer["custom"];
    custom.Set(key, std::move(value));
    answer.Set("custom", std::move(custom));
}

Twist::Twist(std::string_view name, Function function) { AllTwists()[name] = function; }

void Twist::ApplyAll(const Json& twists, const Json& wished, Deal& deal) {
    for (const auto& [name, rules] : twists.Members()) {
        deal.rules = rules;
        // The wish comes last, so it overrides both the usual rules and those of a smaller bet.
        for (const Json& members : {RulesOfSmallerBet(rules, deal.bet), wished})
            for (const auto& [key, value] : members.Members()) deal.rules.Set(key, value);
        AllTwists().at(name)(deal);
    }
}

}
