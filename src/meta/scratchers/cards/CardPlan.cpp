/*
 * Turns a scratch card into places, captions, lights and the steps in which it opens. The
 * constructor looks up the card's rule in a table and hands the unfinished plan to that rule's
 * function, which takes the cells from the front and lays, lights and plays them. One counter
 * tells how many are taken, so a rule has to take its groups in the order in which the card lists
 * them. Taking too many cells, or leaving some over, throws std::out_of_range, and the card is
 * then opened plainly.
 */
#include "meta/scratchers/cards/CardPlan.h"

#include <numeric>

#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"

namespace Korvane {

namespace {

using PlanRule = void (*)(CardPlan&);

// A rule that isn't listed counts as unknown. Where several share a function, that can look at
// card.rule again, as PlanBingo does to find out whether there is a multiplier.
constexpr std::pair<ScratcherRule, PlanRule> PLANS[] = {
    {ScratcherRule::INSTANT_CASH_DEFAULT, PlanInstantCash},
    {ScratcherRule::INSTANT_CASH_WIN_IT_ALL, PlanInstantCash},
    {ScratcherRule::WINNING_NUMBERS_DEFAULT, PlanWinningNumbers},
    {ScratcherRule::WINNING_NUMBERS_MULTIPLIER, PlanWinningNumbers},
    {ScratcherRule::WINNING_NUMBERS_GLOBAL_MULTIPLIER, PlanWinningNumbers},
    {ScratcherRule::WINNING_NUMBERS_DYNAMIC_ROWS, PlanWinningNumbersInRows},
    {ScratcherRule::DICE, PlanDice},
    {ScratcherRule::MATCH_THREE_ROW, PlanThreeInARow},
    {ScratcherRule::MATCH_THREE_PRIZE, PlanThreePrizes},
    {ScratcherRule::POKER_DEFAULT, PlanPoker},
    {ScratcherRule::POKER_MULTIPLIER, PlanPoker},
    {ScratcherRule::BINGO_DEFAULT, PlanBingo},
    {ScratcherRule::BINGO_MULTIPLIER, PlanBingo},
    {ScratcherRule::KENO_STEPPED, PlanKenoSteps},
    {ScratcherRule::KENO_STEPPED_MULTIPLIER, PlanKenoSteps},
    {ScratcherRule::KENO_CUBE_SMALL, PlanKenoCube},
    {ScratcherRule::KENO_CUBE_BIG, PlanKenoCube},
    {ScratcherRule::KENO_GENERAL, PlanKenoColumns},
    {ScratcherRule::LADDER, PlanLadder},
    {ScratcherRule::LADDER_BONUS, PlanLadder},
    {ScratcherRule::LADDER_MULTIPLIER, PlanLadder},
};

}

CardPlan::CardPlan(const ScratchCard& card) : card(card), places(card.cells.size()) {
    const auto* const plan = std::ranges::find(PLANS, card.rule, &std::pair<ScratcherRule, PlanRule>::first);
    // Only std::out_of_range counts as a misfit. The standard at() throws it too, so a rule can
    // read its vectors with at() instead of checking their length; other exceptions leave the
    // constructor.
    try {
        if (plan == std::end(PLANS)) throw std::out_of_range("an unknown rule");
        plan->second(*this);
        // Take refuses to go beyond the last cell, so too few is the only mismatch that can be
        // left here.
        if (taken < std::ssize(card.cells)) throw std::out_of_range("fewer cells than it has");
    } catch (const std::out_of_range& fault) {
        Log::Warning("The scratch card {} doesn't fit its rule {}: {}", Value(card.name).Text(),
                     Value(card.rule).Text(), fault.what());
        OpenPlainly();
    }
}

void CardPlan::OpenPlainly() {
    captions.clear();
    steps.clear();
    lights.clear();
    ladder.reset();
    Cells all(card.cells.size());
    std::iota(all.begin(), all.end(), 0);
    // Gives each cell a new place, so those that the rule had set before it failed are overwritten
    // and needn't be cleared.
    Lay(all, ROOM);
    Play(all, CardStep::ALL_PLAIN);
    Play(all, CardStep::ALL_PLAIN);
}

Cells CardPlan::Take(int count) {
    // Compares with what is left instead of adding count to taken, so that a huge count read from
    // a card can't overflow. After a throw nothing has been taken.
    if (count < 0 || count > std::ssize(card.cells) - taken) throw std::out_of_range("more cells than it has");
    Cells cells(count);
    std::iota(cells.begin(), cells.end(), taken);
    taken += count;
    return cells;
}

// Centres each row in the room, a shorter last one too: 5 cells in 3 columns make a row of 3 and
// below it one of 2, which sit half a step left and right of the middle.
void CardPlan::Lay(const Cells& cells, Rect room, int columns, Vector2 most, float gap) {
    const int count = static_cast<int>(cells.size());
    if (count == 0) return;
    const auto fit = [&](int across) {
        // Rounds up, as a row that is only partly filled needs its height too: 7 cells, 3 across,
        // take 3 rows.
        const int down = (count + across - 1) / across;
        return Vector2{std::min(most.x, room.width / static_cast<float>(across) - gap),
                       std::min(most.y, room.height / static_cast<float>(down) - gap)};
    };
    // Rates a cell by its height or by its width divided by 1.4, whichever is less, so that
    // neither grows at the cost of the other. On a tie the smaller number of columns stays: 2
    // cells in ROOM reach 130 either way, capped by most, and are put in one column.
    const auto judge = [&](int across) { return std::min(fit(across).x / 1.4f, fit(across).y); };
    if (columns == 0) {
        columns = 1;
        for (int each = 2; each <= count; ++each)
            if (judge(each) > judge(columns)) columns = each;
    }
    const Vector2 size = fit(columns), step{size.x + gap, size.y + gap};
    const int rows = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
        const int inRow = std::min(columns, count - i / columns * columns);
        const Vector2 middle{
            room.Center().x + (static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2) * step.x,
            room.Center().y - (static_cast<float>(i / columns) - static_cast<float>(rows - 1) / 2) * step.y};
        places[cells[i]] = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    }
}

void CardPlan::Head(std::string_view key, Rect& room) { Write(StringTableUtils::GetGlobalText(key), CutTop(room, 28)); }

void CardPlan::Play(const Cells& cells, CardStep::Show show, float pause) {
    if (!cells.empty()) steps.push_back({cells, show, pause});
}

// May be called again for the same cell, as when it belongs to two patterns: the new lights join
// the old ones, without doubles.
void CardPlan::Light(int cell, const Cells& with) {
    Cells& lit = lights[cell];
    for (const int each : with)
        if (std::ranges::count(lit, each) == 0) lit.push_back(each);
}

void CardPlan::LightEach(const Cells& cells) {
    for (const int cell : cells) Light(cell, {cell});
}

// Takes the next cell that is left, so the point at which a rule calls this decides which one it
// gets. The room is a copy, and the cut for the heading doesn't reach the caller.
void CardPlan::PlayMultiplier(Rect room, bool hasWon) {
    const Cells cell = Take(1);
    Head("SCRATCHER_MULTIPLIER", room);
    Lay(cell, room);
    if (hasWon) LightEach(cell);
    Play(cell);
}

void CardOutcome::Judge(CardPlan& plan, int cell, bool wins) {
    if (wins) plan.Light(cell, {cell});
    (wins ? hit : miss).push_back(cell);
}

// Call it after the last Judge, since the steps copy both lists as they are now. The hits open one
// by one, the misses together.
void CardOutcome::Play(CardPlan& plan) const {
    plan.Play(hit);
    plan.Play(miss, CardStep::ALL);
}

// The room keeps its lower edge. Its Top() is read after the cut and is therefore the bottom of
// the piece: 122 off ROOM leaves a room up to 108 and a strip from 108 to 230.
Rect CutTop(Rect& room, float height) {
    room.height -= height;
    return {room.x, room.Top(), room.width, height};
}

Rect CutRight(Rect& room, float width) {
    room.width -= width;
    return {room.Right(), room.y, width, room.height};
}

std::vector<Rect> Split(Rect room, int columns, int rows, float gap) {
    constexpr int64_t MOST_PARTS = 1000;  // more could not be told apart
    // Multiplied in 64 bits, since the numbers can come from a card and their product might not
    // fit an int. Both also divide the room, which is why callers such as PlanBingo pass at least
    // 1.
    if (int64_t{columns} * rows > MOST_PARTS) throw std::out_of_range("more parts than it has room for");
    std::vector<Rect> parts;
    const float width = room.width / static_cast<float>(columns), height = room.height / static_cast<float>(rows);
    // Each part gives up half the gap on every side, which leaves a whole gap between neighbours
    // and half of one at the edges.
    for (int i = 0; i < columns * rows; ++i)
        parts.push_back({room.x + static_cast<float>(i % columns) * width + gap / 2,
                         room.Top() - static_cast<float>(i / columns + 1) * height + gap / 2, width - gap,
                         height - gap});
    return parts;
}

}
