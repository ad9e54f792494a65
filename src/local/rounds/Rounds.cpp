/*
 * Plays a request from start to end: a spin with its features, free spins and coins, or the claim
 * of a bonus that was left open. Spin settles what is still open, begins the jackpots' turn and
 * lets a Dealer find stops, run the twists, count the wins and add the bonuses; free spins go
 * through the same Dealer again. Wins gather in the Dealer's "win", except those that need a
 * claim, which wait under "open" in the table's "kept" until Redeem pays them. Wherever something
 * is played again, "kept" is first put back to a copy, so that a discarded try leaves nothing
 * there.
 */
#include "local/rounds/Rounds.h"

#include <cmath>
#include <stdexcept>

#include "local/Messages.h"
#include "local/rounds/Jackpots.h"
#include "local/rounds/Pays.h"
#include "local/rounds/Twists.h"

// docs/content.md tells what a machine's file holds.
namespace Korvane::Local::Rounds {

namespace {

constexpr int MOST_SERIES = 50;     // to find free spins that pay
constexpr int MOST_TRIES = 20'000;  // to find stops for the feature that a test wants

// Hands back a reference to one of its arguments. A default made on the spot, such as the 1 in
// some calls, is gone at the end of that expression, so don't bind the result to a reference
// there.
const Json& Either(const Json& wanted, const Json& otherwise) { return wanted.IsNull() ? otherwise : wanted; }

// Replaces whole members; objects inside them are not merged.
void Overwrite(Json& object, const Json& with) {
    for (const auto& [key, value] : with.Members()) object.Set(key, value);
}

// All that one request decides. A "game" is the machine itself, or the free spins of one of its features.
class Dealer {
public:
    Dealer(Table table, int64_t bet) : table(table), machine(table.machine), bet(bet) {}

    // A series is what the spins of one bonus remember.
    Json Spin(const Json& game, const Json& wish, Json* series = nullptr) {
        // The feature is drawn before the reels, because the stops are then sought to show what it
        // needs.
        const Json* const feature = DrawFeature(game, wish);
        // WindowOf reads this member, so it must be set before stops are sought. Free spins that a
        // bonus plays overwrite it, so nothing of this spin may build a window after bonuses have
        // been added.
        heights = DrawHeights(game, wish);
        // One that has rounds too keeps them for who wishes one of these.
        const auto isTwisted = [&](const Json& each) {
            return each.Find("twists") && !(&each == feature && wish.Find("round") && each.Find("rounds"));
        };
        const Json& round = feature && !isTwisted(*feature) ? DrawRound(*feature, wish) : NONE;
        const Json::List stops = FindStops(game, feature ? *feature : NONE, round, wish);
        std::vector<Window> windows{WindowOf(game, stops)};
        Json answer = Json::Object{{"symbol_data", DrawCoins(game, windows[0])}};
        if (machine.Find("rows")) answer.Set("row_count_per_reel", heights);
        // What the series remembers goes before the game's own number, so a twist can change how
        // many windows the next free spins have.
        if (const Json& count = Either(series ? (*series)["windows"] : NONE, game["windows"]); !count.IsNull())
            answer.Set("windows", SpinFurther(game, Whole(count) - 1, wish, windows));
        // The deal holds references to the first window and to the answer. The further windows
        // have to be added before this line, since a growing vector would move the first one.
        Deal deal{table, bet, series, StripsOf(game), stops, windows[0], answer, windows};
        deal.multiplier = Whole(Either(game["multiplier"], 1));
        // Collect stands first in the condition because it also adds to the progress that is kept.
        // Behind the other tests it would be skipped whenever one of them held.
        for (const Json& each : game["features"].Items())
            if (isTwisted(each) && (Collect(each, windows) || &each == feature || IsShown(each, windows)))
                Twist::ApplyAll(each["twists"], wish["twists"], deal);
        Twist::ApplyAll(game["twists"], wish["twists"], deal);
        // Twists have run by now and may have changed the windows, so pays are counted on what
        // they left. A twist that counts its own wins has applied its multiplier already and must
        // leave nothing that would pay again here; the cascades end on a window without a winning
        // way.
        int64_t lineWin = deal.lineWin;
        for (const Window& window : windows)
            lineWin += Pay(machine, window, game) * (bet / Whole(machine["wager"])) * deal.multiplier;
        win += lineWin + deal.win;
        answer.Set("multiplier", deal.multiplier);
        answer.Set("result", Json::Object{{"reel_output_list", stops}, {"earn_credit", lineWin}});
        if (game.Find("again") && IsShown(game["again"], windows))
            answer.Set("added_spin_count", Either(game["again"]["count"], game["count"]));

        Json::List bonuses;
        for (const Json& twisted : deal.bonuses) AddBonus(twisted, twisted, wish, answer, bonuses);
        for (const Json& each : game["features"].Items()) {
            if (isTwisted(each)) continue;
            // Called for the drawn feature too, whose result is not needed, so that the symbols of
            // this spin are still counted. The drawn feature keeps the round that gave the stops.
            // For the others, a wished round counts only if the wish names no feature, as it would
            // otherwise be meant for that one.
            const bool isCollected = Collect(each, windows);
            if (&each == feature) AddBonus(each, round, wish, answer, bonuses);
            else if (isCollected || IsShown(each, windows))
                AddBonus(each, DrawRound(each, wish.Find("feature") ? NONE : wish), wish, answer, bonuses);
        }
        answer.Set("bonus_result", std::move(bonuses));
        return answer;
    }

    // The results of the bonuses that a choice brings.
    Json::List Bring(const Json& choice) {
        // Takes the "custom" that a bonus may set on an answer; a claim has no spin to carry it.
        Json unused;
        Json::List bonuses;
        for (const Json& more : choice["bonuses"].Items()) AddBonus(more, more, NONE, unused, bonuses);
        return bonuses;
    }

    int64_t win = 0;  // without what waits for a claim

private:
    inline static const Json NONE;

    size_t Below(size_t count) { return table.chance() % count; }

    const Json& Draw(const Json::List& items, const auto& weightOf) { return items[DrawPlace(table, items, weightOf)]; }

    // One that comes whatever the reels would have shown.
    const Json* DrawFeature(const Json& game, const Json& wish) {
        if (wish.Find("feature")) return &game["features"].Items().at(Whole(wish["feature"]));
        // A feature that came by chance would upset what was wished for the reels.
        if (wish.Find("stops") || wish.Find("wins")) return nullptr;
        // Features get their chance in the order of the list, and the first hit ends it. With
        // "one_in" of 4 and then 5, the second comes in 3/4 * 1/5 = 15 of 100 spins.
        for (const Json& feature : game["features"].Items())
            if (feature.Find("one_in") && Below(Whole(feature["one_in"])) == 0) return &feature;
        return nullptr;
    }

    const Json& DrawRound(const Json& feature, const Json& wish) {
        const Json::List& rounds = feature["rounds"].Items();
        if (rounds.empty()) return NONE;
        if (wish.Find("round")) return rounds.at(Whole(wish["round"]));
        // A round that does not fit the bet weighs nothing. If none fits, DrawPlace throws, so the
        // rounds must cover each bet that the machine allows. A wished round is taken without this
        // test.
        return Draw(rounds, [this](const Json& round) {
            const bool fits = bet >= Whole(round["least_bet"]) && bet <= Whole(Either(round["most_bet"], bet));
            return fits ? Whole(Either(round["weight"], 1)) : 0;
        });
    }

    const Json::List& StripsOf(const Json& game) const {
        return machine["strips"].Items().at(Whole(game["strip_set"])).Items();
    }
    Window WindowOf(const Json& game, const Json::List& stops) const {
        return Show(StripsOf(game), heights, stops, Whole(machine["rows"]));
    }
    // Those of free spins, else those that are kept for the bet, else those of the machine. One that is a list of
    // pairs is drawn.
    Json::List DrawHeights(const Json& game, const Json& wish) {
        // The base game is recognised by its address, so callers must pass the machine itself and
        // not a copy, or the heights kept for the bet are ignored. Heights in a wish go before
        // both.
        const Json& own = &game == &machine ? BetState(table, bet)["row_count_per_reel"] : game["heights"];
        Json::List drawn = Either(wish["heights"], Either(own, machine["heights"])).Items();
        for (Json& height : drawn)
            if (height.Is<Json::List>())
                height =
                    Json(Draw(height.Items(), [](const Json& each) { return Whole(each.Items().at(1)); }).Items()[0]);
        return drawn;
    }
    // How many symbols it is short of what the trigger needs, or has too many.
    static int64_t CountWrong(const Json& trigger, const Window& window) {
        const int64_t count = trigger.Find("from_left") ? CountFromLeft(window, trigger["from_left"].Items())
                                                        : Count(window, Whole(trigger["symbol"]));
        // Zero or less means that the trigger is met. With "needed" 3 and "at_most" 4, a count of
        // 2 gives 1, a count of 4 gives 0 and a count of 5 gives 1 again.
        return std::max(Whole(trigger["needed"]) - count,
                        trigger.Find("at_most") ? count - Whole(trigger["at_most"]) : 0);
    }
    static bool IsShown(const Json& trigger, const Window& window) {
        // A trigger without "needed" can't be met by the reels, only by chance or by collecting.
        return trigger.Find("needed") && CountWrong(trigger, window) <= 0;
    }

    static bool ShowsAny(const Json& triggers, const Window& window) {
        return std::ranges::any_of(triggers.Items(), [&](const Json& each) { return IsShown(each, window); });
    }

    // In any of the windows that spin together.
    static bool IsShown(const Json& trigger, const std::vector<Window>& windows) {
        return std::ranges::any_of(windows, [&](const Window& window) { return IsShown(trigger, window); });
    }

    // The windows beside the first one. They may have wishes of their own.
    Json::List SpinFurther(const Json& game, int64_t count, const Json& wish, std::vector<Window>& windows) {
        // A window without a wish of its own takes over whether it should win, but not the stops
        // or the feature, which belong to the first.
        const Json plain = wish.Find("wins") ? Json::Object{{"wins", wish["wins"]}} : Json();
        const Json::List& wishes = wish["windows"].Items();
        Json::List answers;
        for (int64_t i = 0; i < count; ++i) {
            const Json::List stops = FindStops(game, NONE, NONE, i < std::ssize(wishes) ? wishes[i] : plain);
            Window& window = windows.emplace_back(WindowOf(game, stops));
            answers.emplace_back(Json::Object{{"result", Json::Object{{"reel_output_list", stops}}},
                                              {"symbol_data", DrawCoins(game, window)}});
        }
        return answers;
    }

    bool IsPlainSpin(const Json& game, const Window& window, bool wins) const {
        // Called on a fresh window, so this judges the bare symbols: coins have not been drawn and
        // twists have not run.
        return (Pay(machine, window, game) > 0) == wins &&
               std::ranges::none_of(game["features"].Items(), [&](const Json& each) { return IsShown(each, window); });
    }

    Json::List FindStops(const Json& game, const Json& feature, const Json& round, const Json& wish) {
        // Given stops are used as they are, without the tests below; those of a wish go before
        // those of the round.
        if (const Json& given = Either(wish["stops"], round["stops"]); !given.IsNull()) return given.Items();
        Json::List stops;
        // Draws whole sets of stops at random, which leaves the odds of the strips as they are
        // among the sets that pass. The slower search that steers towards the feature comes after
        // these tries have failed.
        for (int i = 0; i < MOST_TRIES; ++i) {
            stops.clear();
            for (const Json& strip : StripsOf(game)) stops.emplace_back(Below(strip.Text().size()));
            if (wish.Find("wins") && !IsPlainSpin(game, WindowOf(game, stops), wish["wins"] == true)) continue;
            if (ShowsAny(game["never"], WindowOf(game, stops))) continue;
            if (!feature.Find("needed") || IsShown(feature, WindowOf(game, stops))) return stops;
        }
        return FindRareStops(game, feature, std::move(stops));
    }

    // Reel by reel: a new stop stays unless it leads away from what is wanted.
    Json::List FindRareStops(const Json& game, const Json& feature, Json::List stops) {
        // Without a "needed" there is nothing to steer by, and the loop is left at once for the
        // error below.
        for (int i = 0; feature.Find("needed") && i < MOST_TRIES; ++i) {
            const int64_t wrong = CountWrong(feature, WindowOf(game, stops));
            if (wrong <= 0) return stops;
            Json::List next = stops;
            const size_t reel = Below(next.size());
            next[reel] = Below(StripsOf(game)[reel].Text().size());
            // Equal is good enough, so the search can move sideways. If it took improvements
            // alone, it could stick at stops where no single reel helps.
            if (CountWrong(feature, WindowOf(game, next)) <= wrong) stops = std::move(next);
        }
        throw std::runtime_error("the strips never show what a feature needs");
    }

    // Each kind is the index that the client shows, what it is worth, and its weight.
    Json::List DrawCoins(const Json& game, Window& window) {
        Json::List data;
        // Coins named by the game replace the machine's, they are not added to them. The factor
        // below is the number of collectors, or 1 or 0 for a coin that pays once enough of them
        // show.
        for (const Json& coin : Either(game["coins"], machine["coins"]).Items()) {
            // Each collector pays them all.
            const int64_t times =
                coin.Find("collector") ? Count(window, Whole(coin["collector"])) : IsShown(coin, window);
            for (size_t column = 0; column < window.size(); ++column) {
                if (coin.Find("columns") && std::ranges::count(coin["columns"].Items(), Json(column)) == 0) continue;
                for (size_t row = 0; row < window[column].size(); ++row) {
                    Shown& shown = window[column][row];
                    if (shown.symbol != Whole(coin["symbol"])) continue;
                    const Json::List& kind =
                        Draw(coin["kinds"].Items(), [](const Json& each) { return Whole(each.Items().at(2)); }).Items();
                    // Goes into the window itself, where the line and way pays read it later;
                    // coins must therefore be drawn before wins are counted.
                    if (coin["multiplies"] == true) shown.multiplier = Whole(kind[1]);
                    // Scale may take a jackpot, which starts it over, so it must not run for a
                    // coin that pays nothing. A "2x" coin at a bet of 100 tells a credit of 200,
                    // and two collectors add 400 to the win.
                    const int64_t credit = times > 0 ? Whole(Scale(kind[1])) : 0;
                    win += credit * times;
                    data.emplace_back(Json::Object{{"column", column},
                                                   {"row", row},
                                                   {"index", kind[0]},
                                                   {"multiplier", shown.multiplier},
                                                   {"credit", credit}});
                }
            }
        }
        return data;
    }

    // Whether the symbols that are collected at this bet are enough now.
    bool Collect(const Json& feature, const std::vector<Window>& windows) {
        if (!feature.Find("collect")) return false;
        // One count is kept for each bet, and what goes beyond the goal is dropped: 9 kept and 3
        // shown with a goal of 10 trigger the feature and leave 0, not 2.
        int64_t count = Whole(BetState(table, bet)["progress"]);
        for (const Window& window : windows) count += Count(window, Whole(feature["symbol"]));
        const bool isEnough = count >= Whole(feature["collect"]);
        SetBetState(table, bet, "progress", isEnough ? 0 : count);
        return isEnough;
    }

    // "2.5x" is that many bets, "J3" the jackpot of that index: the same amount wherever one request names it.
    // What free spins may bring waits until they do.
    Json Scale(Json json) {
        const std::string& text = json.Text();
        if (text.size() == 2 && text[0] == 'J') {
            // Taken at the first mention and remembered for the request. A second Take would mark
            // another win, and the places that name the jackpot are to show one amount.
            if (!jackpots.Find(text)) jackpots.Set(text, Jackpots::Take(table, SymbolOf(text[1]), bet));
            return jackpots[text];
        }
        // At a bet of 200, "2.5x" becomes 500.
        if (text.ends_with('x') && std::isdigit(text[0])) return int64_t{std::llround(std::stod(text) * bet)};
        if (auto* const items = json.As<Json::List>())
            for (Json& item : *items) item = Scale(std::move(item));
        if (auto* const members = json.As<Json::Object>())
            for (auto& [key, member] : *members)
                if (key != "free_spins") member = Scale(std::move(member));
        return json;
    }

    // A round with an id is a bonus of its own.
    void AddBonus(const Json& owner, const Json& authored, const Json& wish, Json& answer, Json::List& bonuses) {
        const Json& feature = authored.Find("bonus_id") ? authored : owner;
        // A scaled copy. The free spins are read from the unscaled feature below, since their
        // spins scale their own prizes when they come up.
        const Json round = Scale(authored);
        // The counter lies in what is kept, so ids go on from one request to the next and an open
        // bonus can't share its id with a new one.
        table.kept.Set("bonuses", Whole(table.kept["bonuses"]) + 1);
        const std::string uid = table.kept["bonuses"].Write();
        const bool needsClaim = feature["claim"] == true;
        Json bonus = Json::Object{
            {"bonus_id", feature["bonus_id"]}, {"uid", uid}, {"needs_claim", needsClaim}, {"result", round["result"]}};

        // Everything from here on raises the common "win", free spins included, and the difference
        // to this mark is what the bonus earned.
        const int64_t before = win;
        if (feature.Find("free_spins")) PlayFreeSpins(feature["free_spins"], wish["spins"].Items(), bonus);
        win += Whole(round["win"]);
        bonus.Set("respins", round["respins"]);
        if (!round.Find("acts"))  // which change what the coins are worth
            for (const Json& respin : round["respins"].Items())
                for (const Json& landed : respin.Items()) win += Whole(landed["credit"]);
        for (const char* const told : {"acts", "open_rows", "covered", "spin_count", "heights"})
            if (round.Find(told)) bonus.Set(told, round[told]);
        bonus.Set("earn_credit", win - before);
        // The amount moves from the win of this request into the open claim. The bet is stored
        // with it, as a claim is redeemed at the bet of its spin and not at a later one.
        if (needsClaim) {
            Json open = table.kept["open"];
            open.Set(
                uid,
                Json::Object{
                    {"win", win - before}, {"bet", bet}, {"choices", round["choices"]}, {"offer", round["offer"]}});
            table.kept.Set("open", std::move(open));
            win = before;
        }
        // Added before the bonuses that it brings, which follow it in the same flat list and not
        // inside it.
        bonuses.push_back(std::move(bonus));
        if (round.Find("spin")) answer.Set("custom", round["spin"]);
        for (const Json& more : round["bonuses"].Items()) AddBonus(more, more, NONE, answer, bonuses);
    }

    // Those that would pay nothing at all are played again, unless a test wants them.
    void PlayFreeSpins(const Json& own, const Json::List& wishes, Json& bonus) {
        // Starts from the shared game that "like" names, and the feature's own members override
        // it.
        Json game = machine["games"][own["like"].Text()];
        Overwrite(game, own);
        // Has to be set before the series is played, because FindStops reads it for each spin.
        game.Set("never", FindIdleTriggers(game));
        // A series that is thrown away may have counted bonuses and progress; the copy takes both
        // back.
        const Json kept = table.kept;
        const int64_t before = win;
        Json::List spins = PlaySeries(game, wishes);
        // Up to 50 series in all, counting the one above; the last one stands even if it pays
        // nothing. Wins that wait for a claim are no longer in "win", hence the extra question to
        // HasWon.
        for (int tries = 1; tries < MOST_SERIES && wishes.empty() && win == before && !HasWon(spins); ++tries) {
            table.kept = kept;
            spins = PlaySeries(game, wishes);
        }
        const Json::List awaited = SymbolsToAwait(game);
        bonus.Set("awaited_symbols", awaited);
        bonus.Set("awaited_counts", CountsToAwait(game, awaited));
        bonus.Set("spin_count", game["count"]);
        bonus.Set("multiplier", Either(game["multiplier"], 1));
        bonus.Set("spins", std::move(spins));
    }

    // Those of which enough still win something in these free spins, by their features or their twists.
    static Json::List SymbolsToAwait(const Json& game) {
        Json::List triggers = game["features"].Items(), symbols = game["awaits"].Items();
        triggers.push_back(game["again"]);
        for (const Json& trigger : triggers) std::ranges::copy(SymbolsOf(trigger), std::back_inserter(symbols));
        return symbols;
    }

    // How many of each add free spins there; 0 for the number that the machine has everywhere.
    static Json::List CountsToAwait(const Json& game, const Json::List& symbols) {
        // Runs parallel to the symbols, so the client can match the two lists by place.
        const Json::List again = SymbolsOf(game["again"]);
        Json::List counts;
        for (const Json& symbol : symbols)
            counts.push_back(std::ranges::count(again, symbol) > 0 ? game["again"]["needed"] : Json(0));
        return counts;
    }

    // The symbols of which a feature needs so many at once.
    static Json::List SymbolsOf(const Json& trigger) {
        if (!trigger.Find("needed")) return {};
        return trigger.Find("symbol") ? Json::List{trigger["symbol"]} : trigger["from_left"].Items();
    }

    // What starts a feature of the machine, but wins nothing in these free spins: a player would take that for a fault.
    Json::List FindIdleTriggers(const Json& game) const {
        // One shared symbol is enough to spare a trigger. If the free spins await symbol 9, a
        // machine's feature that needs three of 9 may still show, while one that needs three of 8
        // is kept off the reels.
        const Json::List awaited = SymbolsToAwait(game);
        const auto isAwaited = [&](const Json& symbol) { return std::ranges::count(awaited, symbol) > 0; };
        Json::List triggers = machine["features"].Items();
        std::erase_if(triggers, [&](const Json& each) { return std::ranges::any_of(SymbolsOf(each), isAwaited); });
        return triggers;
    }

    // Whether any brings a bonus that is paid later.
    static bool HasWon(const Json::List& spins) {
        const auto isClaimed = [](const Json& bonus) { return bonus["needs_claim"] == true; };
        return std::ranges::any_of(
            spins, [&](const Json& spin) { return std::ranges::any_of(spin["bonus_result"].Items(), isClaimed); });
    }

    Json::List PlaySeries(const Json& game, const Json::List& wishes) {
        // A copy that lives as long as this series. Twists change it through the pointer given to
        // Spin, which is how one free spin passes things on to the next.
        Json series = game["begins_with"];
        Json::List spins;
        for (int64_t given = Whole(game["count"]); std::ssize(spins) < given;) {
            // Judged by the spins given so far; whether this one adds more is not known until it
            // has been dealt.
            series.Set("is_last", std::ssize(spins) + 1 == given);
            Json spin = Spin(game, spins.size() < wishes.size() ? wishes[spins.size()] : NONE, &series);
            // Cuts the addition at the limit and tells the client the cut number: with 995 given,
            // 10 more become 5.
            const int64_t added = std::min(Whole(spin["added_spin_count"]), ENDLESS - given);
            spin.Set("added_spin_count", added);
            given += added;
            spins.push_back(std::move(spin));
        }
        return spins;
    }

    const Table table;
    const Json& machine;
    const int64_t bet;
    Json::List heights;  // of the spin that is dealt
    Json jackpots;       // that this request has won
};

// Whether a twist anywhere below has that rule.
bool HasRule(const Json& json, std::string_view rule) {
    // Goes down through objects and lists alike, so the twists of features and of shared games are
    // found as well as the machine's own.
    const auto isBelow = [&](const auto& member) { return HasRule(member.second, rule); };
    const auto rulesIt = [&](const auto& twist) { return twist.second.Find(rule) != nullptr; };
    return std::ranges::any_of(json["twists"].Members(), rulesIt) || std::ranges::any_of(json.Members(), isBelow) ||
           std::ranges::any_of(json.Items(), [&](const Json& item) { return HasRule(item, rule); });
}

// Whether it has the bonus of that id, or for 0 nothing at all.
bool Brings(const Json& answer, int64_t win, const Json& bonusId) {
    const Json::List& bonuses = answer["bonus_result"].Items();
    // Without a wish the first answer will do, so an ordinary spin is dealt once.
    if (bonusId.IsNull()) return true;
    if (bonusId == 0) return win == 0 && bonuses.empty();
    return std::ranges::any_of(bonuses, [&](const Json& bonus) { return bonus["bonus_id"] == bonusId; });
}

Json ReelSetsOf(const Json& machine) {
    Json::List sets;
    for (const Json& set : machine["strips"].Items()) {
        Json::List strips;
        for (const Json& strip : set.Items()) {
            Json::List symbols;
            for (const char digit : strip.Text()) symbols.emplace_back(SymbolOf(digit));
            strips.emplace_back(std::move(symbols));
        }
        sets.emplace_back(Json::Object{{"reel_sequence_list", std::move(strips)}});
    }
    return sets;
}

void TellJackpots(Table table, Json& answer) {
    // Growing also writes: it restarts the clock of a jackpot whose time has run out. Telling the
    // jackpots thus changes what is kept.
    if (table.machine.Find("jackpots")) answer.Set("jackpot_list", Jackpots::Growing(table, Jackpots::BaseBet(table)));
}

void TellWhatIsKept(Table table, Json& answer) {
    if (table.kept.Find("bets")) answer.Set("bet_states", table.kept["bets"]);
    TellJackpots(table, answer);
}

// What a claim brings that lists the prizes which the player says he has got: those of the offer count, each once. Who
// is cut off before he can tell gets all: what he has seen himself win is his, and only he knows how much that was.
Json AcceptPrizes(const Json& offer, const Json& decision) {
    int64_t win = 0;
    Json::List said = decision.Items();
    if (!said.empty()) said.pop_back();  // the coins that he has left
    for (const Json& prize : offer["prizes"].Items()) {
        const int64_t credit = Whole(prize.Items().at(1));
        // For prizes 1, 2 and 3 worth 50, 80 and 20, a decision of 1, 3, 900 loses its last entry
        // and pays 50 + 20 = 70. The sum is not paid directly but returned as a bonus with a claim
        // of its own, so it becomes a new open entry.
        if (decision.IsNull() || std::ranges::count(said, prize.Items()[0]) > 0) win += credit;
    }
    return Json::Object{
        {"bonuses", Json::List{Json::Object{{"bonus_id", offer["bonus_id"]}, {"claim", true}, {"win", win}}}}};
}

Outcome Redeem(Table table, const std::string& uid, const Json& decision) {
    // A negative index turns into a huge one here and fails the range test below.
    const auto selected = static_cast<size_t>(Whole(decision["selected_index"]));
    // Copied, because the entry is erased before its contents are used.
    const Json claim = table.kept["open"][uid];
    const Json::List& choices = claim["choices"].Items();
    if (claim.IsNull() || (!choices.empty() && selected >= choices.size()))
        throw std::invalid_argument("no such bonus is open");

    // The claim goes before its choice is played out. Bonuses that the choice brings may enter
    // "open" themselves and would be lost if the older list were written back afterwards. It also
    // makes a second claim with the same id throw.
    Json::Object open = table.kept["open"].Members();
    std::erase_if(open, [&](const auto& each) { return each.first == uid; });
    table.kept.Set("open", std::move(open));
    const Json choice = !claim["offer"].IsNull() ? AcceptPrizes(claim["offer"], decision)
                        : choices.empty()        ? Json()
                                                 : choices[selected];
    Dealer dealer(table, Whole(claim["bet"]));
    const Json::List brought = dealer.Bring(choice);
    // The answer names the claim and the choice's own win. The outcome adds what the brought
    // bonuses earned without a claim: 300 from the claim and 200 from a bonus tell 300 and pay
    // 500.
    const int64_t win = Whole(claim["win"]) + Whole(choice["win"]);
    return {Json::Object{{"earn_credit", win}, {"bonus_result", brought}, {"custom", choice["result"]}},
            win + dealer.win};
}

}

namespace {

// Older save files have what is kept at each bet in lists of their own.
void TakeOldBetStates(Table table) {
    // Copies, as the loops write to the same "kept". A progress that is already in the new form is
    // left alone.
    const Json progress = table.kept["progress"], frames = table.kept["frames"];
    for (const auto& [bet, count] : progress.Members())
        if (!BetState(table, std::stoll(bet)).Find("progress")) SetBetState(table, std::stoll(bet), "progress", count);
    for (const auto& [bet, kept] : frames.Members())
        SetBetState(table, std::stoll(bet), "custom", Json::Object{{"frames", kept}});
    // Emptied after the move, so the next time there is nothing here that could overwrite newer
    // states.
    for (const char* const old : {"progress", "frames"})
        if (table.kept.Find(old)) table.kept.Set(old, Json());

    Json custom = table.kept["custom"];
    if (!custom.Find("wilds_per_bet")) return;
    for (const Json& kept : custom["wilds_per_bet"].Items())
        SetBetState(table, Whole(kept["bet"]), "custom",
                    Json::Object{{"ghosts", kept["ghosts"]}, {"skeletons", kept["skeletons"]}});
    table.kept.Set("custom", Json());
}

}

Json GetWinMultipliers() {
    return Json::Object{{"BIG", 10}, {"SUPER_BIG", 25}, {"MEGA", 50}, {"SUPER_MEGA", 100}, {"EPIC", 150}};
}

Json Enter(Table table) {
    const Json& machine = table.machine;
    Json game = Json::Object{{"game_id", machine["game"]["gameId"]},
                             {"game_title", machine["game"]["gameTitle"]},
                             {"base_wager", machine["wager"]},
                             {"wild_factor", Either(machine["wild_factor"], 1)},
                             {"extra_bet_ratio_list", Json::List{Json::Object{{"numerator", 0}, {"denominator", 1}}}},
                             {"win_type_multiplier_info", GetWinMultipliers()},
                             {"paytables", Json::List{Json(PayTableOf(machine))}},
                             {"pay_lines", LineSetsOf(machine)},
                             {"reel_set_list", ReelSetsOf(machine)}};
    if (machine.Find("jackpots")) game.Set("jackpot_info", Jackpots::Info(table));
    // Before the states are told, so that the client gets the moved ones. Members under "enter" in
    // the machine's file are laid over the result afterwards and can replace what was set here.
    TakeOldBetStates(table);
    TellWhatIsKept(table, game);
    Overwrite(game, machine["enter"]);
    if (table.kept.Find("custom")) {
        // Starts from the "custom" of the machine's file, so its members remain unless a kept one
        // has the same key.
        Json custom = game.Find("custom") ? game["custom"] : Json::Object();
        Overwrite(custom, table.kept["custom"]);
        game.Set("custom", custom);
    }
    return game;
}

Outcome Spin(Table table, const Json& request, const Json& wish) {
    // What was left open is paid before the new turn begins, because a bonus may still bring a
    // jackpot, and that has to pay the worth frozen for its own spin.
    const int64_t unclaimed = Settle(table);
    Jackpots::BeginTurn(table);
    // Copied after settling and staking, so repeated tries neither undo nor repeat these two.
    const Json kept = table.kept;
    Json answer;
    int64_t win = 0;
    for (int tries = 0; tries == 0 || !Brings(answer, win, wish["brings"]); ++tries) {
        if (tries == MOST_TRIES) throw std::runtime_error("the machine never brings what is wished for");
        table.kept = kept;
        Dealer dealer(table, Whole(request["bet"]));
        answer = dealer.Spin(table.machine, wish);
        win = dealer.win;
    }
    // Shows the worths that this spin was played for, even if it has just won one; the list told
    // next already runs on from the new start.
    if (table.machine.Find("jackpots")) answer.Set("staked_jackpot_list", Jackpots::Staked(table));
    TellWhatIsKept(table, answer);
    Overwrite(answer, wish["damage"]);
    // The wins of older bonuses are added to the amount to be paid, while the answer's own numbers
    // speak of this spin alone.
    return {std::move(answer), unclaimed + win};
}

void ExpectKnownRules(const Json& machine, const Json& wish) {
    const Json& ofTicket = machine["ticket"]["twists"];  // may have some of its own
    // ApplyAll would set an unknown rule without complaint and no twist would read it, so a
    // misspelt wish is refused here. The wishes for single free spins are checked in the same way,
    // by recursion.
    for (const auto& [rule, value] : wish["twists"].Members())
        if (!HasRule(machine, rule) && !ofTicket.Find(rule))
            throw std::invalid_argument("no twist of this machine has the rule " + rule);
    for (const Json& spin : wish["spins"].Items()) ExpectKnownRules(machine, spin);
}

Json WishOfTicket(const Json& machine) {
    // A machine without a "ticket" gets its first feature.
    return machine.Find("ticket") ? machine["ticket"] : Json::Object{{"feature", 0}};
}

int64_t GetLeastExtraBet(const Json& machine, int64_t bet) {
    const Json::List& ratios = machine["enter"]["extra_bet_ratio_list"].Items();
    // Reads the first ratio alone, so the smallest has to stand first in the file. A bet of 200 at
    // 1/4 gives 50.
    return ratios.empty() ? 0 : bet * Whole(ratios[0]["numerator"]) / Whole(ratios[0]["denominator"]);
}

Outcome Claim(Table table, const Json& request) {
    Outcome outcome = Redeem(table, request["uid"].Text(), request["decision_info"]);
    // Told after redeeming, since the claim may have taken a jackpot and started it over.
    TellJackpots(table, outcome.contents);
    return outcome;
}

int64_t Settle(Table table) {
    int64_t total = 0;
    // Reads the list anew each time round, because redeeming one bonus may open others, as an
    // offer of prizes does. With no decision given, an offer pays its full list of prizes.
    while (!table.kept["open"].Members().empty()) {
        const std::string uid = table.kept["open"].Members().front().first;
        total += Redeem(table, uid, {}).win;
    }
    return total;
}

}
