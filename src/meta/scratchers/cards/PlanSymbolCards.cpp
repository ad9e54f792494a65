/*
 * Plans cards that are won by matching symbols, by dice sums or by equal prizes: where the cells
 * lie, which of them light up and in what order they open. A planner takes cells as indexes, cuts
 * the room into places for them, and ties a light to the cell whose opening completes the win.
 * Wins are worked out here from the symbols, pips and amounts. Cells have to be taken in the order
 * in which the card lists them, and steps play in the order in which they are queued.
 */
#include "core/text/StringTableUtils.h"
#include "meta/scratchers/cards/CardPlan.h"

namespace Korvane {

using StringTableUtils::GetGlobalText;

namespace {

constexpr float STRIP = 118, CORNER = 130;

// The first of these that has the same symbol, or -1.
int FindEqual(const CardPlan& plan, const Cells& cells, int cell) {
    const auto found = std::ranges::find(cells, plan.GetSymbol(cell), [&](int each) { return plan.GetSymbol(each); });
    return found == cells.end() ? -1 : *found;
}

// Reads the pips from the sign's text, not from the symbol's id. One character from 1 to 6 is
// accepted, so "5" gives 5, while an empty text or "12" throws.
int GetPips(const CardPlan& plan, int cell) {
    const std::string& value = plan.card.cells[cell].sign->value;
    if (value.size() != 1 || value[0] < '1' || value[0] > '6') throw std::out_of_range("a die without pips");
    return value[0] - '0';
}

// Takes and lays the winning numbers but queues no step: the caller matches its own numbers
// against the returned cells and plays them when it wants. The strip is a copy, so the caller's
// rectangle stays as it was.
Cells LayWinningNumbers(CardPlan& plan, Rect strip) {
    const Cells winning = plan.Take(plan.card.Count("winningNumbers"));
    plan.Head("SCRATCHER_WINNING_NUMBERS", strip);
    plan.Lay(winning, strip, static_cast<int>(winning.size()), {110, 84});
    return winning;
}

}

// A symbol that wins all does so for the cells on either side of it.
void PlanInstantCash(CardPlan& plan) {
    const int hit = plan.card.Count("hitSymbol"), winsAll = plan.card.Read<int>("winItAllSymbol");
    const Cells cells = plan.Take(static_cast<int>(plan.card.cells.size()));
    plan.Lay(cells, CardPlan::ROOM);
    // Zero means that the card has no such symbol; without this test cells whose symbol is 0 would
    // win the whole card.
    const auto isAll = [&](int cell) { return winsAll != 0 && plan.GetSymbol(cell) == winsAll; };
    const auto first = std::ranges::find_if(cells, isAll);
    CardOutcome outcome;
    for (auto cell = cells.begin(); cell != cells.end(); ++cell) {
        const bool isHit = plan.GetSymbol(*cell) == hit;
        // Cells after the first win-all symbol light up as they open, and those before it wait for
        // that symbol. With it at index 4, opening 4 lights 0 to 4, then 5 to 8 light one by one.
        if (isHit || cell > first) plan.Light(*cell, {*cell});
        // The win-all symbol itself is neither hit nor miss. Once there is one, the other cells
        // are all hits, whatever their symbols.
        if (!isAll(*cell)) (isHit || first != cells.end() ? outcome.hit : outcome.miss).push_back(*cell);
    }
    if (first != cells.end()) plan.Light(*first, {cells.begin(), first + 1});
    plan.Play(cells);
    outcome.Play(plan);
}

void PlanWinningNumbers(CardPlan& plan) {
    const bool isMultiplied = plan.card.rule == ScratcherRule::WINNING_NUMBERS_GLOBAL_MULTIPLIER;
    Rect room = CardPlan::ROOM, strip = CutTop(room, STRIP);
    const Rect corner = isMultiplied ? CutRight(strip, CORNER) : Rect();
    // The winning numbers are initialised first and so taken first; swapping the two would mix up
    // whose numbers are whose.
    const Cells winning = LayWinningNumbers(plan, strip), own = plan.Take(plan.card.Count("myNumbers"));
    plan.Head("SCRATCHER_YOUR_NUMBERS", room);
    plan.Lay(own, room);

    const auto multipliers = plan.card.Read<List<int>>("winningNumbersMultiplierSymbolList");
    CardOutcome outcome;
    for (const int cell : own) {
        const bool multiplies = multipliers.Contains(plan.GetSymbol(cell));
        // A multiplier symbol wins by itself, so it is not looked up among the winning numbers and
        // lights none of them.
        const int equal = multiplies ? -1 : FindEqual(plan, winning, cell);
        outcome.Judge(plan, cell, multiplies || equal >= 0);
        if (equal >= 0) plan.Light(cell, {equal});
    }
    // The winning numbers open first, so that one of the player's numbers can light its equal
    // while that is in view.
    plan.Play(winning);
    plan.Play(own);
    outcome.Play(plan);
    if (isMultiplied) plan.PlayMultiplier(corner, !outcome.hit.empty());
}

void PlanWinningNumbersInRows(CardPlan& plan) {
    Rect room = CardPlan::ROOM;
    const Cells winning = LayWinningNumbers(plan, CutTop(room, STRIP)), own = plan.Take(plan.card.Count("myNumbers"));
    const auto lengths = plan.card.Read<List<int>>("rowNumList");
    const int rows = static_cast<int>(lengths.size());
    const Cells prizes = plan.Take(rows);
    // An empty list of rows still asks for one place, so the split is not made with zero.
    const std::vector<Rect> places = Split(room, 1, std::max(rows, 1), 4);
    CardOutcome outcome;
    auto next = own.begin();
    for (int row = 0; row < rows; ++row) {
        const int length = std::max(lengths[row], 0);
        // Checked against what is left before the iterators move. With 10 numbers and rows of 4, 4
        // and 4, the third row finds 2 and throws.
        if (length > own.end() - next) throw std::out_of_range("rows longer than the numbers");
        const Cells cells(next, next + length);
        next += length;
        Rect place = places[row];
        plan.Lay({prizes[row]}, CutRight(place, 190));
        plan.Lay(cells, place, length, {92, 80});
        bool wins = false;
        // The search goes on after a match, so several equal numbers in a row light up, while the
        // row's prize is judged once.
        for (const int cell : cells)
            if (const int equal = FindEqual(plan, winning, cell); equal >= 0) {
                plan.Light(cell, {equal, cell});
                wins = true;
            }
        outcome.Judge(plan, prizes[row], wins);
    }
    plan.Play(winning);
    plan.Play(own);
    outcome.Play(plan);
}

void PlanDice(CardPlan& plan) {
    const ScratchCard& card = plan.card;
    const int throws = card.Count("numDiceTry");
    // The card lists the first dice of all throws, then the second dice, then the prizes. Throw i
    // is therefore put together from the same position in three lists.
    const Cells instant = plan.Take(card.Count("numInstantWin")), first = plan.Take(throws), second = plan.Take(throws),
                prizes = plan.Take(throws);
    Rect room = CardPlan::ROOM, strip = CutTop(room, STRIP);
    // The text takes 28 of the strip's 118, which leaves 90 for the instant cells.
    if (card.Count("version") == 1)
        plan.Write(GetGlobalText("COLLECTING_GAME_INFO_DICE_INSTANT_TEXT",
                                 {card.GetAmount(card.Read<int64_t>("instantWinCredit"))}),
                   CutTop(strip, 28));
    plan.Lay(instant, strip, static_cast<int>(instant.size()), {110, 84});
    for (const int cell : instant)
        if (plan.GetSymbol(cell) == card.Count("instantWinSymbol")) plan.Light(cell, {cell});

    // From four throws on there are two columns, with the rows rounded up: 5 throws give (5 + 2 -
    // 1) / 2 = 3 rows, one place more than needed.
    const int across = throws > 3 ? 2 : 1;
    const std::vector<Rect> places = Split(room, across, std::max((throws + across - 1) / across, 1));
    CardOutcome outcome;
    for (int i = 0; i < throws; ++i) {
        plan.Lay({first[i], second[i], prizes[i]}, places[i], 3, {126, 100});
        const int sum = GetPips(plan, first[i]) + GetPips(plan, second[i]);
        const bool wins = sum == card.Count("diceHitSum") || sum == card.Count("diceTwiceSum");
        // The second die carries the light for both, because all the first dice are opened before
        // it.
        if (wins) plan.Light(second[i], {first[i], second[i]});
        outcome.Judge(plan, prizes[i], wins);
    }
    plan.Play(instant);
    plan.Play(first);
    plan.Play(second);
    outcome.Play(plan);
}

void PlanThreeInARow(CardPlan& plan) {
    const int rows = plan.card.Count("numRow");
    const Cells cells = plan.Take(3 * rows), prizes = plan.Take(rows);
    // Five rows or more stand in two columns, rounded up as for dice: 5 rows make 3 down.
    const int across = rows > 4 ? 2 : 1;
    const std::vector<Rect> places = Split(CardPlan::ROOM, across, std::max((rows + across - 1) / across, 1), 20);
    CardOutcome outcome;
    for (int row = 0; row < rows; ++row) {
        // Row 1 has cells 3 to 5; its third cell opens last and so carries the light for the
        // three.
        const Cells three(cells.begin() + 3 * row, cells.begin() + 3 * row + 3);
        Rect place = places[row];
        plan.Lay({prizes[row]}, CutRight(place, 130), 1, {130, 90});
        plan.Lay(three, place, 3, {100, 100});
        const bool wins = plan.GetSymbol(three[0]) == plan.GetSymbol(three[1]) &&
                          plan.GetSymbol(three[1]) == plan.GetSymbol(three[2]);
        if (wins) plan.Light(three[2], three);
        outcome.Judge(plan, prizes[row], wins);
    }
    plan.Play(cells);
    outcome.Play(plan);
}

void PlanThreePrizes(CardPlan& plan) {
    const Cells cells = plan.Take(plan.card.Count("numScratchArea"));
    Rect room = CardPlan::ROOM;
    Rect corner = CutRight(room, 200);
    corner = {corner.x, -80, corner.width, 160};
    plan.Lay(cells, room);
    // Grouped by amount. The pointer to a group stays good while others are added, since a
    // std::map does not move its elements.
    std::map<int64_t, Cells> equal;
    const Cells* won = nullptr;  // the first three that there are
    for (const int cell : cells) {
        Cells& same = equal[plan.card.cells[cell].prize];
        same.push_back(cell);
        if (!won && same.size() == 3) won = &same;
    }
    // The size is tested again because later cells may have joined the group after it was picked.
    const bool hasWon = won && won->size() == 3;
    if (hasWon) plan.Light(won->back(), *won);
    plan.Play(cells);
    plan.PlayMultiplier(corner, hasWon);
}

}
