/*
 * Plans the cards on which numbers are drawn and looked for on a board: bingo and three kinds of
 * keno. Each planner takes and lays out its cells first and then goes through the draws, where the
 * drawn numbers open, then the hits, then whatever these complete. What is complete is judged by
 * all the draws so far, which BingoBoard::marked or KenoNumbers::drawn gathers, so the draws have
 * to be played in their order. A card that doesn't fit throws std::out_of_range, which the
 * constructor of CardPlan catches.
 */
#include "core/text/StringTableUtils.h"
#include "meta/scratchers/cards/CardPlan.h"

namespace Korvane {

using StringTableUtils::GetGlobalText;

namespace {

constexpr int BOARD_CELLS = 25, KENO_NUMBERS = 20;
constexpr float PATTERN_PLAY_TERM = 0.4f;

// Those of the cells that have one of these symbols.
Cells FindHitCells(const CardPlan& plan, const Cells& cells, const auto& symbols) {
    Cells hit;
    // The result keeps the order of the cells, not that of the symbols, and has a cell once
    // however often its symbol is listed.
    for (const int cell : cells)
        if (std::ranges::count(symbols, plan.GetSymbol(cell)) > 0) hit.push_back(cell);
    return hit;
}

void Append(Cells& cells, const Cells& more) { cells.insert(cells.end(), more.begin(), more.end()); }

// A board of bingo, its marks, and the patterns that it has completed.
struct BingoBoard {
    // An empty pattern counts as covered, but PlayPatterns then finds no cells for it and adds no
    // step.
    bool Covers(const Cells& pattern) const {
        return std::ranges::all_of(pattern, [this](int place) { return std::ranges::count(marked, place) > 0; });
    }

    Cells cells;
    Cells marked;                  // places on it
    std::vector<Cells> completed;  // patterns
};

// Keeps two lists: the step needs cells of the card, while board.marked holds places from 0 to 24,
// as the patterns do. The free cell is marked with the first draw, whatever its symbol is. A
// number that is drawn again adds its place again, which Covers doesn't mind.
void Mark(CardPlan& plan, BingoBoard& board, const List<int>& numbers, bool isFirst) {
    Cells marked;
    for (int place = 0; place < BOARD_CELLS; ++place) {
        const int cell = board.cells[place];
        const bool isFree = isFirst && plan.card.cells[cell].sign->text == "FREE";
        if (!isFree && !numbers.Contains(plan.GetSymbol(cell))) continue;
        marked.push_back(cell);
        board.marked.push_back(place);
    }
    plan.Play(marked, CardStep::ALL_PLAIN);
}

void PlayPatterns(CardPlan& plan, BingoBoard& board, const std::vector<Cells>& patterns) {
    for (const Cells& pattern : patterns) {
        // Marks are never taken back, so a covered pattern stays covered; without this check it
        // would play again after each later draw.
        if (std::ranges::count(board.completed, pattern) > 0 || !board.Covers(pattern)) continue;
        board.completed.push_back(pattern);
        // Counts the covered patterns that share a place with this one, itself among them, so
        // below 2 means that it stands alone. If one draw completes a row and a column that cross,
        // both flash, even the one that plays first, because this looks at the marks and not at
        // completed.
        const auto meets = [&](const Cells& other) {
            return board.Covers(other) &&
                   std::ranges::any_of(other, [&](int place) { return std::ranges::count(pattern, place) > 0; });
        };
        Cells cells;
        for (const int place : pattern) cells.push_back(board.cells[place]);
        plan.LightEach(cells);
        plan.Play(cells, std::ranges::count_if(patterns, meets) < 2 ? CardStep::LIGHT : CardStep::FLASH,
                  PATTERN_PLAY_TERM);
    }
}

// The first cells of a keno card, and their numbers by the draws.
struct KenoNumbers {
    // Takes the first 20 cells, so a planner has to build this before it takes any others. They
    // are laid out in two rows of 10.
    KenoNumbers(CardPlan& plan, Rect room, int draws) : cells(plan.Take(KENO_NUMBERS)) {
        plan.Head("SCRATCHER_DRAWN_NUMBERS", room);
        plan.Lay(cells, room, KENO_NUMBERS / 2, {64, 44});
        for (int draw = 0; draw < draws; ++draw) {
            // The draws have to divide the 20 numbers evenly, as 2 and 4 do: of 4 draws the second
            // has cells 5 to 9. With 3 draws of 6 some cells would be in no round and never open.
            const auto begin = cells.begin() + draw * KENO_NUMBERS / draws;
            rounds.emplace_back(begin, begin + KENO_NUMBERS / draws);
        }
    }
    // Plays the next draw, and returns its numbers.
    Cells Draw(CardPlan& plan, const Cells& round) {
        plan.Play(round);
        Cells numbers;
        for (const int cell : round) numbers.push_back(plan.GetSymbol(cell));
        // Comes before the return, so that a planner which checks keno.drawn after this call finds
        // the new round in it.
        Append(drawn, numbers);
        return numbers;
    }

    const Cells cells;
    std::vector<Cells> rounds;
    Cells drawn;  // the numbers until now
};

// The prizes, the greatest first, with how many numbers each takes.
void WritePrizes(CardPlan& plan, Rect room, int most, const char* ruleKey, const char* prizeKey) {
    std::vector<int64_t> prizes = plan.card.ReadAmounts("prizeList");
    if (plan.card.Count("version") != 1 || prizes.empty()) return;
    std::ranges::reverse(prizes);
    const std::vector<Rect> lines = Split(room, 1, static_cast<int>(prizes.size()), 2);
    // Each line takes one number less than the one above. With most 5 and the prizes 10, 50 and
    // 200, the lines read 200 for 5 of 5, 50 for 4 of 5 and 10 for 3 of 5.
    for (int i = 0; i < std::ssize(prizes); ++i) {
        Rect line = lines[i];
        line.height = std::min(line.height, 34.0f);
        // The prize is written first, because CutRight leaves in line the left half, which the
        // next text uses.
        plan.Write(GetGlobalText(prizeKey, {prizes[i]}), CutRight(line, line.width / 2));
        plan.Write(GetGlobalText(ruleKey, {most - i, most}), line);
    }
}

}

void PlanBingo(CardPlan& plan) {
    const bool isMultiplied = plan.card.rule == ScratcherRule::BINGO_MULTIPLIER;
    const auto draws = plan.card.ReadRows<int>("bingoCallersNumberList", "row");
    size_t called = 0;
    // The card has a caller's cell for each drawn number, those of all draws in a row, ahead of
    // the boards.
    for (const auto& draw : draws) called += draw.size();
    const Cells callers = plan.Take(static_cast<int>(called));
    std::vector<Cells> patterns;
    for (const auto& pattern : plan.card.ReadRows<int>("bingoWinPatternIndexList", "row")) {
        // A place outside the board could never be marked, and its pattern would silently never
        // complete. The card is refused instead.
        for (const int place : pattern)
            if (place < 0 || place >= BOARD_CELLS) throw std::out_of_range("a pattern beyond the board");
        patterns.emplace_back(pattern.begin(), pattern.end());
    }

    Rect room = CardPlan::ROOM, strip = CutTop(room, 122);
    const Rect corner = isMultiplied ? CutRight(strip, 130) : Rect();
    plan.Head("SCRATCHER_CALLED_NUMBERS", strip);
    // Rounds up to get two rows: 9 numbers make 5 columns, with 5 above and 4 below.
    plan.Lay(callers, strip, static_cast<int>(called + 1) / 2, {52, 42});
    const int count = plan.card.Count("numBingoCard");
    std::vector<BingoBoard> boards;
    const std::vector<Rect> places = Split(room, std::max(count, 1), 1, 16);
    const auto lines = plan.card.ReadAmounts("linePrizeList"), corners = plan.card.ReadAmounts("fourCornersPrizeList"),
               crosses = plan.card.ReadAmounts("xPrizeList");
    for (int i = 0; i < count; ++i) {
        boards.push_back({plan.Take(BOARD_CELLS), {}, {}});
        Rect place = places.at(i);
        // Such a card needs an amount for each board in all three lists. Where one is too short,
        // at() throws and the card opens plainly.
        if (plan.card.Count("version") == 1)
            plan.Write(
                GetGlobalText("COLLECTING_GAME_INFO_BINGO_RULE_TEXT", {lines.at(i), corners.at(i), crosses.at(i)}),
                CutTop(place, 46));
        plan.Lay(boards[i].cells, place, 5, {64, 46}, 4);
    }
    for (size_t draw = 0; draw < draws.size(); ++draw) {
        plan.Play(FindHitCells(plan, callers, draws[draw]), CardStep::ALL);
        for (BingoBoard& board : boards) {
            // Marks first, since PlayPatterns judges by the marks. Each board is finished for this
            // draw before the next one gets its turn.
            Mark(plan, board, draws[draw], draw == 0);
            PlayPatterns(plan, board, patterns);
        }
    }
    if (isMultiplied) plan.PlayMultiplier(corner);
}

void PlanKenoSteps(CardPlan& plan) {
    const bool isMultiplied = plan.card.rule == ScratcherRule::KENO_STEPPED_MULTIPLIER;
    Rect room = CardPlan::ROOM, strip = CutTop(room, 132);
    const Rect corner = isMultiplied ? CutRight(strip, 130) : Rect();
    KenoNumbers keno(plan, strip, 2);
    struct Row {
        Cells numbers;
        int prize;
        bool isWon = false;
    };
    std::vector<Row> rows;
    const int count = plan.card.Count("rowCount");
    const std::vector<int64_t> prizes = plan.card.ReadAmounts("prizeList");
    const std::vector<Rect> places = Split(room, 1, std::max(count, 1), 2);
    for (int i = 0; i < count; ++i) {
        // Row i has i + 1 numbers and then its prize, so 3 rows use 2 + 3 + 4 = 9 cells. The
        // braces evaluate from left to right, which makes sure that the numbers are taken before
        // the prize.
        Row row{plan.Take(i + 1), plan.TakeOne()};
        Rect place = places[i];
        // A list with fewer prizes than rows is accepted here; the rows beyond it get no print.
        if (plan.card.Count("version") == 1 && i < std::ssize(prizes))
            plan.prints[row.prize] = GetGlobalText("COLLECTING_GAME_INFO_KENO_STEPPED_PRIZE_TEXT", {prizes[i]});
        plan.Lay({row.prize}, CutRight(place, 150));
        plan.Lay(row.numbers, place, i + 1, {80, 60});
        rows.push_back(row);
    }
    Cells won;
    for (const Cells& round : keno.rounds) {
        const Cells numbers = keno.Draw(plan, round);
        Cells hit, complete;
        for (Row& row : rows) {
            Append(hit, FindHitCells(plan, row.numbers, numbers));
            // The hits are those of this round, but a row is won by all the numbers drawn so far:
            // a row of 2 with one hit in each round is won in the second. isWon keeps it from
            // being won twice.
            if (row.isWon || FindHitCells(plan, row.numbers, keno.drawn).size() < row.numbers.size()) continue;
            row.isWon = true;
            won.push_back(row.prize);
            plan.LightEach(row.numbers);
            Append(complete, row.numbers);
        }
        // Plain, as the lights of a complete row are left to the step after it, when all its
        // numbers are open.
        plan.Play(hit, CardStep::EACH_PLAIN);
        plan.Play(complete, CardStep::LIGHT);
    }
    // The prizes wait until both draws are over and then open in the order in which their rows
    // were won. The prize of a row that wasn't won gets no step here.
    plan.LightEach(won);
    plan.Play(won);
    if (isMultiplied) plan.PlayMultiplier(corner);
}

void PlanKenoCube(CardPlan& plan) {
    const bool isBig = plan.card.rule == ScratcherRule::KENO_CUBE_BIG;
    constexpr int COLUMNS = 5;
    constexpr float CELL = 72, STEP = 124;
    Rect room = CardPlan::ROOM;
    KenoNumbers keno(plan, CutTop(room, 132), isBig ? 4 : 2);
    const Cells own = plan.Take(plan.card.Count("numberCount"));
    const auto around = plan.card.ReadRows<int>("winningNumbersAroundCube", "numbers");
    // One cube for each list in around, in the same order, so that one index serves both.
    const Cells cubes = plan.Take(static_cast<int>(around.size()));
    const Rect info = CutRight(room, 230);
    WritePrizes(
        plan, info, static_cast<int>(own.size()),
        isBig ? "COLLECTING_GAME_INFO_KENO_RULE_BIG_TEXT" : "COLLECTING_GAME_INFO_KENO_RULE_SMALL_TEXT",
        isBig ? "COLLECTING_GAME_INFO_KENO_BONUS_PRIZE_BIG_TEXT" : "COLLECTING_GAME_INFO_KENO_BONUS_PRIZE_SMALL_TEXT");
    for (int i = 0; i < std::ssize(own); ++i) {
        // Five to a row, centred for two rows: number 7 is in the third column of the second row,
        // at x 0 and y -0.5.
        const float x = static_cast<float>(i % COLUMNS) - 2, y = 0.5f - static_cast<float>(i / COLUMNS);
        plan.places[own[i]] = {room.Center().x + x * STEP - CELL / 2, room.Center().y + y * STEP * 1.2f - CELL / 2,
                               CELL, CELL};
    }
    // A cube lies in the middle of its numbers.
    for (size_t cube = 0; cube < cubes.size(); ++cube) {
        // The lists around a cube hold numbers, not cells, so the cells are found by their
        // symbols. With none of them there would be no middle to work out.
        const Cells numbers = FindHitCells(plan, own, around[cube]);
        if (numbers.empty()) throw std::out_of_range("a cube without numbers");
        Vector2 middle;
        for (const int cell : numbers)
            middle = middle + plan.places[cell].Center() * (1 / static_cast<float>(numbers.size()));
        plan.places[cubes[cube]] = {middle.x - 46, middle.y - 28, 92, 56};
    }
    Cells won;
    for (const Cells& round : keno.rounds) {
        const Cells numbers = keno.Draw(plan, round), hit = FindHitCells(plan, own, numbers);
        // A hit lights up only if it is one of the numbers around a cube; any other just opens.
        for (const auto& cube : around) plan.LightEach(FindHitCells(plan, hit, cube));
        plan.Play(hit);
        for (size_t cube = 0; cube < cubes.size(); ++cube) {
            const bool isComplete = std::ranges::all_of(
                around[cube], [&](int number) { return std::ranges::count(keno.drawn, number) > 0; });
            // A cube stays complete in the later draws, and won keeps it from opening again.
            if (!isComplete || std::ranges::count(won, cubes[cube]) > 0) continue;
            won.push_back(cubes[cube]);
            plan.Light(cubes[cube], {cubes[cube]});
            // The cube is lit together with the numbers around it, including those that opened in
            // earlier draws.
            plan.Light(cubes[cube], FindHitCells(plan, own, around[cube]));
            plan.Play({cubes[cube]});
        }
    }
}

void PlanKenoColumns(CardPlan& plan) {
    constexpr size_t LEAST = 3;
    Rect room = CardPlan::ROOM, strip = CutTop(room, 132);
    // Cut off without asking for the rule, since a card of this kind always ends with a
    // multiplier.
    const Rect corner = CutRight(strip, 130);
    KenoNumbers keno(plan, strip, 4);
    const int count = plan.card.Count("columnCount"), length = plan.card.Count("columnLength");
    WritePrizes(plan, CutRight(room, 230), length, "COLLECTING_GAME_INFO_KENO_RULE_BIG_TEXT",
                "COLLECTING_GAME_INFO_KENO_LINE_PRIZE_BIG_TEXT");
    std::vector<Cells> columns;
    const std::vector<Rect> places = Split(room, std::max(count, 1), 1, 20);
    for (int i = 0; i < count; ++i) {
        columns.push_back(plan.Take(length));
        plan.Lay(columns[i], places[i], 1, {92, 60});
    }
    for (const Cells& round : keno.rounds) {
        const Cells numbers = keno.Draw(plan, round);
        Cells hit, complete;
        for (const Cells& column : columns) {
            Append(hit, FindHitCells(plan, column, numbers));
            // Counts the hits of all rounds so far, so 2 in the first and 1 in the second reach
            // the 3 that light the whole column, however long it is.
            if (FindHitCells(plan, column, keno.drawn).size() < LEAST) continue;
            plan.LightEach(column);
            Append(complete, column);
        }
        plan.Play(hit, CardStep::EACH_PLAIN);
        plan.Play(complete, CardStep::LIGHT);
    }
    plan.PlayMultiplier(corner);
}

}
