/*
 * Plays a bonus of respins on a board that starts from the rules of the deal. Play() is called
 * once per board, after what lies there beforehand has been put down. Each respin lands symbols,
 * lets those whose turn it is act, and then opens rows or turns column wheels. The cells hold the
 * shared state: actions change their credit, jackpot and waiting time, while the lists of respins
 * and acts record how the cells looked at that moment. At the end the credits of the open cells
 * are added up and the jackpots for a full board or table are attached to the bonus.
 */
#include "local/rounds/ActingRespins.h"

#include <algorithm>
#include <cmath>

#include "local/Messages.h"
#include "local/rounds/Twists.h"

namespace Korvane::Local::Rounds {

namespace {

// Jackpots are counted from 0 here, so those from the third on are still told as jackpots once
// multiplied, and the two below become plain sums.
constexpr int MAJOR = 2;

int64_t DrawFrom(const Table& table, const Json& pairs) {
    // No list means one: a rule without "targets" picks a single cell where it picks at all.
    if (pairs.Items().empty()) return 1;
    const auto weightOf = [](const Json& pair) { return Whole(pair.Items().at(1)); };
    return Whole(pairs.Items()[DrawPlace(table, pairs.Items(), weightOf)].Items()[0]);
}

// Steps down from the wanted jackpot to one that the bet can win: if 3 and 2 are closed and 1 is
// open, 3 becomes 1. Jackpot 0 is returned without being asked about.
int BestOpenJackpot(const Deal& deal, int most) {
    while (most > 0 && !deal.IsOpenJackpot(most)) --most;
    return most;
}

}

// Row 0 is the highest, and rows open from the lowest up. On a board of 5 columns and 6 rows with
// 3 open, the open cells are 15 to 29.
ActingBoard::ActingBoard(Deal& deal, Json::List openPots) : deal(deal), openPots(std::move(openPots)) {
    const Json::List& size = deal.rules["board"].Items();
    columns = static_cast<int>(Whole(size.at(0)));
    rows = static_cast<int>(Whole(size.at(1)));
    openRows = size.size() > 2 ? static_cast<int>(Whole(size[2])) : rows;
    most = deal.Number("respins");
    cells.resize(columns * rows);
    heights.assign(columns, rows);
    // A column is open only as far as both its height and the open rows allow: height 2 with 3
    // open rows gives 2 cells.
    if (deal.rules.Find("like_reels")) std::ranges::transform(deal.Heights(), heights.begin(), Whole);
}

// Replaces the whole cell, so an earlier jackpot or multiplier doesn't survive. A cell outside the
// board throws.
void ActingBoard::Put(int cell, int symbol, int64_t credit) {
    cells.at(cell) = {.symbol = symbol, .credit = credit, .waits = static_cast<int>(Whole(RuleOf(symbol)["after"]))};
}

// Needs at least one free cell in the open rows; the caller has to see to that.
void ActingBoard::PutAnywhere(int symbol) {
    const std::vector<int> free = FindOpen([](const Cell& cell) { return cell.symbol < 0; });
    Put(free.at(deal.Below(free.size())), symbol, 0);
}

void ActingBoard::PutCoinAnywhere() {
    const std::vector<int> free = FindOpen([](const Cell& cell) { return cell.symbol < 0; });
    PutCoin(free.at(deal.Below(free.size())), deal.Draw("coins"));
}

// Unlike Put(), this adds to the credit that the cell already has, so the cell should be empty.
void ActingBoard::PutCoin(int cell, double bets) {
    cells.at(cell).symbol = deal.Number("coin");
    Give(cells[cell], bets);
}

Json ActingBoard::Play() {
    // Kept because acts may raise both while the bonus is played, but it has to tell what they
    // were at the start.
    const int firstRows = openRows, firstRespins = most;
    // Told before the first act, since a row that opens later turns its covered cells into
    // ordinary ones.
    const Json::List covered = TellAll(FindCovered());
    Json::List respins;
    if (deal.rules["lies_first"] == true) {
        for (int64_t coins = deal.Number("lays"); coins > 0 && CountFree() > 0; --coins) PutCoinAnywhere();
        const std::vector<int> lying = FindOpen([](const Cell& cell) { return cell.symbol >= 0; });
        respins.emplace_back(TellAll(lying));
        ActOn(lying);
        // What lies there has acted now. Counting it as respin 0 makes the next one an ordinary
        // respin, without the minimum number of landings, the forced coin, or a second act for the
        // same cells.
        ++respin;
    }
    // A respin is used up before it is played, so a landing can set the count back to the full
    // number. With 3 respins, three in a row without a landing end the bonus, unless an act grants
    // more. ENDLESS bounds boards that would keep resetting.
    for (left = most; left > 0 && respin < ENDLESS && CountFree() > 0; ++respin) {
        --left;
        const std::vector<int> landed = Land(respin == 0);
        respins.emplace_back(TellAll(landed));
        if (!landed.empty() && !deal.rules.Find("keeps_count")) left = most;
        ActOn(landed);
    }
    // Only open cells pay; what is still covered counts for nothing. Where the cells hold
    // multipliers, 5 and 12 at a bet of 100 pay 1700.
    int64_t win = 0;
    for (const int cell : FindOpen([](const Cell&) { return true; })) win += cells[cell].credit;
    if (deal.rules.Find("multiplies")) win *= deal.bet;
    Json bonus = Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                              {"win", win},
                              {"spin_count", firstRespins},
                              {"respins", respins},
                              {"acts", acts}};
    if (firstRows < rows) bonus.Set("open_rows", firstRows);
    if (!covered.empty()) bonus.Set("covered", covered);
    if (deal.rules.Find("like_reels")) bonus.Set("heights", ListOf(heights));
    Json::List jackpots;
    const auto winJackpot = [&](int64_t most) {
        jackpots.push_back(deal.JackpotBonus(BestOpenJackpot(deal, static_cast<int>(most))));
    };
    // Full means that no open cell is free, even if some rows are still closed. This jackpot and
    // that of the table can both be won.
    if (CountFree() == 0 && deal.rules.Find("full")) winJackpot(deal.Number("full"));
    if (const Json& table = deal.rules["table"]; !table.IsNull() && lit >= Whole(table["needed"]))
        winJackpot(Whole(table["jackpot"]));
    if (!jackpots.empty()) bonus.Set("bonuses", std::move(jackpots));
    return bonus;
}

// Those that have landed, and then the board.
void ActingBoard::ActOn(const std::vector<int>& landed) {
    // The actors are chosen before the first of them acts, but each one's rule is read from its
    // cell when its turn comes.
    for (const int actor : FindActors(landed)) Act(actor);
    if (!deal.rules["full_row"].IsNull()) OpenFullRows();
    // Has to come before Play() checks for free cells again, or a full board would end the respins
    // although rows are left to open.
    if (deal.rules.Find("full_board") && CountFree() == 0 && openRows < rows)
        OpenAnother(rows - openRows, deal.rules["full_board"]);
    // Comes after the rows have opened, because a column must also fill a newly opened cell before
    // it counts as full.
    if (deal.rules.Find("column_wheel")) TurnWheels();
}

std::vector<int> ActingBoard::FindOpen(const auto& fits) const {
    std::vector<int> found;
    for (int i = 0; i < std::ssize(cells); ++i)
        if (IsOpen(i) && fits(cells[i])) found.push_back(i);
    return found;
}

// What waits in rows that aren't open yet.
std::vector<int> ActingBoard::FindCovered() const {
    std::vector<int> found;
    for (int i = 0; i < std::ssize(cells); ++i)
        if (!IsOpen(i) && cells[i].symbol >= 0) found.push_back(i);
    return found;
}

// Draws without putting back, so no cell is chosen twice. If the rule draws 5 and only 3 are
// there, all 3 are chosen.
std::vector<int> ActingBoard::Some(std::vector<int> from, const Json& targets) const {
    std::vector<int> chosen;
    for (int64_t left = DrawFrom(deal.table, targets); left > 0 && !from.empty(); --left) {
        const auto next = from.begin() + deal.Below(from.size());
        chosen.push_back(*next);
        from.erase(next);
    }
    return chosen;
}

int ActingBoard::CountFree() const {
    return static_cast<int>(FindOpen([](const Cell& cell) { return cell.symbol < 0; }).size());
}

// Counts closed rows too, unlike CountFree().
int ActingBoard::CountEmpty() const {
    return static_cast<int>(std::ranges::count_if(cells, [](const Cell& cell) { return cell.symbol < 0; }));
}

// Adds up closed cells as well. Without "most" in the rules there is no limit.
bool ActingBoard::HasMost() const {
    int64_t total = 0;
    for (const Cell& cell : cells) total += cell.credit;
    return deal.rules.Find("most") && total >= deal.Number("most");
}

std::vector<int> ActingBoard::Land(bool isFirst) {
    std::vector<int> landed, free = FindOpen([](const Cell& cell) { return cell.symbol < 0; });
    for (const int cell : free)
        if (deal.Happens("lands")) landed.push_back(cell);
    // Tops up the first respin to its minimum; cells drawn twice are drawn again. The minimum is
    // capped by the free cells, as otherwise this would never end: with 6 wanted and 5 free, all 5
    // land.
    while (isFirst && std::ssize(landed) < std::min<int64_t>(deal.Number("first"), std::ssize(free))) {
        const int cell = free[deal.Below(free.size())];
        if (std::ranges::count(landed, cell) == 0) landed.push_back(cell);
    }
    // Taken before anything is placed, so these are only the cells that were filled earlier.
    const std::vector<int> there = FindOpen([](const Cell& cell) { return cell.symbol >= 0; });
    // Placed one by one, because whether a symbol still has something to do depends on those
    // placed before it in the same respin.
    for (auto cell = landed.begin(); cell != landed.end(); ++cell)
        Place(*cell, isFirst && cell == landed.begin(), {landed.begin(), cell});
    // What lay there from the start acts together with the first landing. Appended only now, as
    // growing the list earlier could invalidate the iterators above.
    if (isFirst) landed.insert(landed.end(), there.begin(), there.end());
    return landed;
}

// Whether the pot of a symbol that is to land is closed, or nothing is left for it to do once those that land before it
// have acted.
bool ActingBoard::IsIdle(const Json& rule, std::span<const int> before) const {
    const auto countWith = [&](const auto& held, const char* word) {
        return std::ranges::count_if(held, [&](int cell) { return RuleOf(cells[cell].symbol).Find(word); });
    };
    if (rule.Find("pot") && openPots.at(Whole(rule["pot"])) == false) return true;
    // Those landing before it haven't acted yet, so their rows are counted ahead: with 5 of 6 open
    // and one opener before it, another has nothing to open.
    if (rule.Find("opens") && openRows + countWith(before, "opens") >= rows) return true;
    if (rule.Find("spins") && !rule.Find("add_up") && !deal.rules.Find("keeps_count"))  // raises their number, once
        if (most > deal.Number("respins") || countWith(before, "spins") > 0) return true;
    if (rule.Find("unlocks")) {
        const auto isLocked = [](const Cell& each) { return each.waits > 1; };  // the others open by themselves now
        // Includes the unlockers just placed. With two cells locked and one unlocker on the board,
        // a second may land, but a third may not.
        const std::vector<int> held = FindOpen([](const Cell& each) { return each.symbol >= 0; });
        if (std::ssize(FindOpen(isLocked)) <= countWith(held, "unlocks")) return true;
    }
    if (deal.rules.Find("multiplies") && rule["repeats"] == true) {
        const auto repeats = [this](const Cell& each) { return RuleOf(each.symbol)["repeats"] == true; };
        if (!FindOpen(repeats).empty()) return true;
    }
    return rule.Find("effect") && HasMost();
}

// One that would be idle is a coin. So is the first, that all is never for nothing.
void ActingBoard::Place(int cell, bool isPlain, std::span<const int> before) {
    const int coin = deal.Number("coin");
    int symbol = deal.DrawNumber("symbols");
    if (isPlain || IsIdle(RuleOf(symbol), before)) symbol = coin;
    // Put() clears the credit, so the coin's worth has to be given afterwards. Other symbols start
    // at 0 unless the board deals in multipliers.
    Put(cell, symbol, 0);
    if (symbol == coin || deal.rules.Find("multiplies")) Give(cells[cell], deal.Draw("coins"));
}

void ActingBoard::TakeJackpot(Cell& cell, int jackpot) const {
    cell.jackpot = jackpot;
    cell.credit += deal.TakeJackpot(jackpot);
}

// A jackpot that this bet can't win is worth one bet. The one after the greatest is all of them.
void ActingBoard::Give(Cell& cell, double bets) const {
    // Turns -1 into jackpot 0 and -4 into jackpot 3. With four jackpots, -5 gives 4, which is one
    // past the greatest and stands for all of them.
    const int jackpot = static_cast<int>(-bets) - 1;
    const auto all = static_cast<int>(deal.table.machine["jackpots"].Items().size());
    if (bets < 0 && deal.IsOpenJackpot(std::min(jackpot, all - 1))) {
        // Runs once for a single jackpot and from 0 to the greatest for all. TakeJackpot() notes
        // each number in the cell, so the drawn one is set again afterwards.
        for (int each = jackpot < all ? jackpot : 0; each <= std::min(jackpot, all - 1); ++each)
            TakeJackpot(cell, each);
        cell.jackpot = jackpot;
        return;
    }
    cell.credit += deal.rules.Find("multiplies") ? std::llround(bets) : deal.CreditOf(bets < 0 ? 1 : bets);
}

Json ActingBoard::Tell(int cell) const {
    const Cell& told = cells[cell];
    // Cells count row by row: with 5 columns, cell 17 is column 2, row 3.
    Json coin = Json::Object{{"column", cell % columns},
                             {"row", cell / columns},
                             {"symbol", told.symbol < 0 ? deal.Number("blank") : told.symbol}};
    if (told.waits > 0) coin.Set("waits", told.waits);
    else coin.Set("credit", told.credit);
    // Told from 1 on, while the cell counts from 0 and has -1 for none.
    if (told.jackpot >= 0) coin.Set("jackpot", told.jackpot + 1);
    if (told.jackpot >= 0 && told.times > 1) coin.Set("times", told.times);
    return coin;
}

Json::List ActingBoard::TellAll(const std::vector<int>& told) const {
    Json::List list;
    for (const int cell : told) list.push_back(Tell(cell));
    return list;
}

// Those that have landed, that repeat, or that have waited long enough.
std::vector<int> ActingBoard::FindActors(const std::vector<int>& landed) {
    std::vector<int> actors;
    for (const int cell : FindOpen([this](const Cell& each) { return RuleOf(each.symbol).Find("effect"); })) {
        const bool hasLanded = std::ranges::count(landed, cell) > 0, waits = cells[cell].waits > 0;
        // Looking for actors also counts the waiting down, so this must run once per respin. A
        // symbol doesn't count in the respin it lands in: with a wait of 2 it goes to 1 in the
        // next and acts in the one after.
        if (waits ? !hasLanded && --cells[cell].waits == 0 : hasLanded || RuleOf(cells[cell].symbol)["repeats"] == true)
            actors.push_back(cell);
    }
    // Equal order goes by column from the left, and the stable sort keeps the higher row first
    // within a column.
    std::ranges::stable_sort(
        actors, {}, [&](int cell) { return std::pair(Whole(RuleOf(cells[cell].symbol)["order"]), cell % columns); });
    return actors;
}

void ActingBoard::Act(int actor, Json rule) {
    if (HasMost()) return;
    if (rule.Find("commands")) return Command(actor, rule);
    Json act = Json::Object{
        {"respin", respin}, {"column", actor % columns}, {"row", actor / columns}, {"effect", rule["effect"]}};
    Json::List changed;
    if (rule.Find("opens") && openRows < rows) {
        act.Set("open_rows", ++openRows);
    }
    const Json& spins = rule["spins"];
    // The rule holds either a plain number or weighted pairs to draw it from.
    const auto more = static_cast<int>(spins.Items().empty() ? Whole(spins) : DrawFrom(deal.table, spins));
    if (more > 0 && deal.rules.Find("keeps_count")) {
        left += more;
        act.Set("spins", more);
    } else if (more > 0) {
        // With 3 respins and 1 more granted, the number becomes 4 and stays there however often
        // that is granted; with "add_up" it goes on to 5. The remaining count restarts at the new
        // number.
        left = most = rule.Find("add_up") ? most + more : std::max(most, deal.Number("respins") + more);
        act.Set("spins", most);
    }
    if (rule.Find("lights")) ++lit;
    // Noted before anything changes, as the worth that the others are about to receive.
    if (rule.Find("shares")) act.Set("gift", cells[actor].credit);
    for (Json& each : ChangeOthers(actor, rule)) changed.push_back(std::move(each));
    if (ChangeItself(actor, rule, changed)) changed.push_back(Tell(actor));
    // An act without any effect isn't told, and what would follow it is dropped too.
    if (changed.empty() && !act.Find("open_rows") && !act.Find("spins")) return;
    act.Set("targets", std::move(changed));
    acts.push_back(std::move(act));
    if (rule.Find("then")) Act(actor, rule["then"]);
}

void ActingBoard::Command(int actor, const Json& rule) {
    // Symbols that command are left out, the actor among them, so commands can't call each other
    // without end.
    std::vector<int> able = FindOpen([this](const Cell& cell) {
        const Json& other = RuleOf(cell.symbol);
        return other.Find("effect") && !other.Find("commands");
    });
    for (const int cell : Some(std::move(able), rule["targets"])) {
        // Checked before the command is told, because Act() would do nothing from that worth on.
        if (HasMost()) return;
        acts.emplace_back(Json::Object{{"respin", respin},
                                       {"column", actor % columns},
                                       {"row", actor / columns},
                                       {"effect", rule["effect"]},
                                       {"targets", Json::List{Tell(cell)}}});
        Act(cell);
    }
}

void ActingBoard::OpenAnother(int row, const Json& effect) {
    acts.emplace_back(Json::Object{
        {"respin", respin}, {"column", columns / 2}, {"row", row}, {"effect", effect}, {"open_rows", ++openRows}});
}

void ActingBoard::OpenFullRows() {
    // Starts at the highest row open now, so one that opens during the loop is looked at only
    // after the next respin. Each full row opens just one other.
    for (int row = rows - openRows; row < rows && openRows < rows; ++row) {
        const auto first = cells.begin() + row * columns;
        if (std::ranges::count(fullRows, row) > 0 ||
            std::any_of(first, first + columns, [](const Cell& cell) { return cell.symbol < 0; }))
            continue;
        fullRows.push_back(row);
        OpenAnother(row, deal.rules["full_row"]);
    }
}

void ActingBoard::TurnWheels() {
    for (int column = 0; column < columns; ++column) {
        if (std::ranges::count(fullColumns, column) > 0) continue;
        std::vector<int> full = FindOpen([](const Cell& cell) { return cell.symbol >= 0; });
        std::erase_if(full, [&](int cell) { return cell % columns != column; });
        // The column must be filled as far as it is open: 3 cells if 3 rows are open and its
        // height is 5.
        if (std::ssize(full) < std::min(openRows, heights[column])) continue;
        fullColumns.push_back(column);
        TurnWheel(full);
    }
}

Json::List ActingBoard::TellWheels() const {
    Json::List wheels;
    for (const int height : heights) wheels.emplace_back(TellWheel(std::min(openRows, height)));
    return wheels;
}

Json::List ActingBoard::TellWheel(int64_t cellCount) const {
    Json::List told;
    // Factors are told as they are, shares per cell and below 0: if the bets come to -600 in
    // credit, 3 cells show -200 each.
    for (const Json& prize : deal.rules["column_wheel"][std::to_string(cellCount)].Items())
        told.emplace_back(Whole(prize) > 0 ? Whole(prize) : deal.CreditOf(prize.Number()) / cellCount);
    return told;
}

void ActingBoard::TurnWheel(const std::vector<int>& full) {
    const auto count = std::ssize(full);
    const Json::List& prizes = deal.rules["column_wheel"][std::to_string(count)].Items();
    const int segment = deal.Below(prizes.size());
    const int64_t prize = Whole(prizes[segment]);
    // Dividing what is left by the cells left loses nothing: 100 over 3 cells gives 33, 33 and 34.
    int64_t shared = prize < 0 ? deal.CreditOf(static_cast<double>(-prize)) : 0;
    for (int64_t i = 0; i < count; ++i) {
        Cell& cell = cells[full[i]];
        if (prize > 0) cell.credit *= prize;
        const int64_t share = shared / (count - i);  // the last ones get what can't be shared
        cell.credit += share;
        shared -= share;
    }
    // The cells are in order of rows, so the act is told at the lowest cell of the column.
    acts.emplace_back(Json::Object{{"respin", respin},
                                   {"column", full.back() % columns},
                                   {"row", full.back() / columns},
                                   {"prizes", TellWheel(count)},
                                   {"segment", segment},
                                   {"targets", TellAll(full)}});
}

std::vector<int> ActingBoard::FindOthers(int actor, const auto& fits) const {
    std::vector<int> found = FindOpen(fits);
    std::erase(found, actor);
    return found;
}
std::vector<int> ActingBoard::FindOtherCredits(int actor) const {
    // Empty cells and those without a worth yet are passed over.
    return FindOthers(actor, [](const Cell& cell) { return cell.credit > 0; });
}

std::vector<int> ActingBoard::MultiplyOthers(int actor, const Json& rule) {
    std::vector<int> chosen = FindOtherCredits(actor);
    if (rule.Find("targets")) chosen = Some(std::move(chosen), rule["targets"]);
    for (const int cell : chosen) {
        cells[cell].credit *= Whole(rule["times"]);
        cells[cell].times *= Whole(rule["times"]);
        if (cells[cell].jackpot < MAJOR) cells[cell].jackpot = -1;  // which is just a sum now
    }
    return chosen;
}

std::vector<int> ActingBoard::ShareWithOthers(int actor, const Json&) {
    const std::vector<int> chosen = FindOtherCredits(actor);
    for (const int cell : chosen) cells[cell].credit += cells[actor].credit;
    return chosen;
}

// Where it may do either, it is as likely to make a greater symbol as to give. A jackpot stays as it was won.
std::vector<int> ActingBoard::GiveOthers(int actor, const Json& rule) {
    const auto isLesser = [&](const Cell& cell) {
        return rule.Find("upgrades") && cell.waits > 0 && RuleOf(cell.symbol).Find("next");
    };
    const auto isSum = [](const Cell& cell) { return cell.credit > 0 && cell.jackpot < 0; };
    std::vector<int> lesser = FindOthers(actor, isLesser), credits = FindOthers(actor, isSum);
    // The coin is tossed only if both are possible; with just one of them, that one is done.
    if (!lesser.empty() && (credits.empty() || deal.Below(2) == 0)) {
        const std::vector<int> chosen = Some(std::move(lesser), rule["targets"]);
        // Only the symbol changes; the waiting goes on from where it was.
        for (const int cell : chosen) cells[cell].symbol = static_cast<int>(Whole(RuleOf(cells[cell].symbol)["next"]));
        return chosen;
    }
    const std::vector<int> chosen = Some(std::move(credits), rule["targets"]);
    for (const int cell : chosen) Give(cells[cell], deal.Draw("gifts"));
    return chosen;
}

std::vector<int> ActingBoard::UnlockAnother(int actor, const Json&) {
    // The empty rule makes this exactly one, if any waits.
    const std::vector<int> chosen = Some(FindOthers(actor, [](const Cell& cell) { return cell.waits > 0; }), Json());
    for (const int cell : chosen) {
        // It is paid its jackpot here instead of acting in this respin. With no wait left, it acts
        // later only if it repeats or is commanded.
        cells[cell].waits = 0;
        TakeJackpot(cells[cell], static_cast<int>(Whole(RuleOf(cells[cell].symbol)["worth"])));
    }
    return chosen;
}

std::vector<int> ActingBoard::CollectOthers(int actor, const Json& rule) {
    const std::vector<int> chosen = FindOthers(actor, [&](const Cell& cell) {
        return cell.credit > 0 && (rule.Find("collects_all") || !RuleOf(cell.symbol).Find("collects")) &&
               (cell.jackpot < 0 || !rule.Find("leaves_jackpots"));
    });
    // The others keep their credit, so it counts twice in the win: collecting 5 and 10 makes the
    // actor worth 15 and the board 30.
    for (const int cell : chosen) cells[actor].credit += cells[cell].credit;
    return chosen;
}

// A rule has one of these at most.
Json::List ActingBoard::ChangeOthers(int actor, const Json& rule) {
    static constexpr std::pair<const char*, std::vector<int> (ActingBoard::*)(int, const Json&)> CHANGES[] = {
        {"times", &ActingBoard::MultiplyOthers},
        {"shares", &ActingBoard::ShareWithOthers},
        {"gives", &ActingBoard::GiveOthers},
        {"unlocks", &ActingBoard::UnlockAnother},
        {"collects", &ActingBoard::CollectOthers}};
    // The first word found decides, and the cells are told after the change.
    for (const auto& [word, change] : CHANGES)
        if (rule.Find(word)) return TellAll((this->*change)(actor, rule));
    return {};
}

// Whether it has changed.
bool ActingBoard::ChangeItself(int actor, const Json& rule, const Json::List& changed) {
    if (rule.Find("values")) Give(cells[actor], deal.Draw("values"));
    if (rule.Find("worth")) TakeJackpot(cells[actor], static_cast<int>(Whole(rule["worth"])));
    // Has to be last, since it empties the cell, worth included; the cell is then told as blank.
    if (rule.Find("leaves")) cells[actor] = {};
    return rule.Find("values") || rule.Find("worth") || rule.Find("leaves") ||
           (rule.Find("collects") && !changed.empty());
}

namespace {

void CollectInPots(Deal& deal) {
    // Without an open pot there is no bonus at all.
    const Json::List open = FillPots(deal);
    if (open.empty()) return;
    ActingBoard board(deal, open);
    const Json::List& starters = deal.rules["starters"].Items();
    // Starters and pots share their order, and each open pot's symbol needs a free cell on the
    // board.
    for (size_t pot = 0; pot < starters.size(); ++pot)
        if (open.at(pot) == true) board.PutAnywhere(static_cast<int>(Whole(starters[pot])));
    Json bonus = board.Play();
    bonus.Set("result", Json::Object{{"open_pots", open}});
    deal.bonuses.push_back(std::move(bonus));
}

// There are no pots here, so a symbol whose rule names one would throw when drawn; these rules
// must do without.
void PlayRespins(Deal& deal) { deal.bonuses.push_back(ActingBoard(deal, {}).Play()); }

const Twist POTS{"pots", CollectInPots}, RESPINS{"acting_respins", PlayRespins};

}

}
