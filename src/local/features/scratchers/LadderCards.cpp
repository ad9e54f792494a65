/*
 * Prints the ladder cards on a shared CardPrinter. PutLadder draws the bars, walks the players
 * down, pays what they win and puts the starts, the prizes and the cover. The three print
 * functions build on its LadderGame: they put what their own kind adds, then the players, and
 * store the layout in scratcherInfo. The order of the Put calls is part of the layout, so the
 * players come last in all three.
 */
#include "local/features/scratchers/CardPrinter.h"

// Players walk down the lanes, cross every bar that they meet, and win the prize where they arrive.
namespace Korvane::Local {

namespace {

// Either the stretch of a lane at one level or a bar at that level. The defaulted comparison lets
// PutLadder search the walked pieces for an equal one.
struct LadderPiece {
    bool isBar;
    int lane, level;  // a bar is named for the lane on its left

    bool operator==(const LadderPiece&) const = default;
};

// The bars of each level. No two of them meet.
using Ladder = std::vector<std::vector<bool>>;

Ladder MakeLadder(const CardPrinter& printer, int lanes, int levels) {
    Ladder ladder(levels, std::vector<bool>(lanes - 1));
    // Entry i joins lanes i and i + 1, so four lanes have three entries. A bar is ruled out,
    // without a roll, when its left neighbour is set: if entry 0 is a bar, entry 1 can't be one,
    // and entry 2 is rolled again. No lane thus has a bar on both sides at one level.
    for (auto& bars : ladder)
        for (int i = 0; i < lanes - 1; ++i) bars[i] = (i == 0 || !bars[i - 1]) && printer.Roll(2) == 0;
    return ladder;
}

struct Walk {
    int end;
    std::vector<LadderPiece> pieces;
};

// A level either swaps two neighbouring lanes or leaves a lane as it is, so walks from different
// starts end on different lanes. PutLadder relies on this when it writes a prize at the end of
// each walk.
Walk WalkDown(const Ladder& ladder, int lane) {
    Walk walk{lane, {}};
    for (int level = 0; level < std::ssize(ladder); ++level) {
        const std::vector<bool>& bars = ladder[level];
        // Noted before a bar is crossed, so the piece is the lane on which the level is entered.
        walk.pieces.push_back({false, walk.end, level});
        // From lane 2, entry 1 is the bar to lane 1 and entry 2 the bar to lane 3. The bounds are
        // tested first, as the outer lanes have a bar on one side at most.
        const bool left = walk.end > 0 && bars[walk.end - 1];
        const bool right = !left && walk.end < std::ssize(bars) && bars[walk.end];
        if (left) --walk.end;
        // The lane is lowered before this and raised after it, so a bar gets the name of its left
        // lane whichever way it is crossed. Without that order it wouldn't equal the piece that
        // PutLadder looks for.
        if (left || right) walk.pieces.push_back({true, walk.end, level});
        if (right) ++walk.end;
    }
    return walk;
}

// Starts and prizes have one entry for each lane, rows one for each level. The pieces that a walk
// touched are in walked, the remaining lanes and existing bars in others.
struct LadderGame {
    List<bool> starts = List<bool>::Empty();
    List<int64_t> prizes = List<int64_t>::Empty();
    MessageList<LadderRow> rows;
    std::vector<LadderPiece> walked, others;
};

LadderGame PutLadder(CardPrinter& printer) {
    const int lanes = printer.Count("lanes"), levels = printer.Count("levels"), players = printer.Count("players");
    const Ladder ladder = MakeLadder(printer, lanes, levels);
    LadderGame game;
    for (const auto& bars : ladder) game.rows.push_back({.bars = List<bool>(bars)});

    // The wins are counted by player, from left to right, and not by lane. There must be no more
    // players than lanes.
    std::vector<bool> starts(lanes), isReached(lanes), wins = printer.ChooseWins(players);
    std::fill_n(starts.begin(), players, true);
    printer.Shuffle(starts);
    // Below zero means that nobody has arrived there. A loser's lane gets 0, which has to stay
    // apart from that mark.
    std::vector<int64_t> prizes(lanes, -1);
    for (int lane = 0, player = 0; lane < lanes; ++lane) {
        game.starts.push_back(starts[lane]);
        if (!starts[lane]) continue;
        const Walk walk = WalkDown(ladder, lane);
        // A loser arrives at 0, so the card shows that he wins nothing.
        prizes[walk.end] = wins[player++] ? printer.GetPrize(true) : 0;
        printer.Pay(prizes[walk.end]);
        game.walked.insert(game.walked.end(), walk.pieces.begin(), walk.pieces.end());
    }
    // Lanes without an arrival show a prize that could have been won. It isn't paid.
    for (int64_t& prize : prizes) {
        if (prize < 0) prize = printer.GetPrize(false);
        game.prizes.push_back(prize);
    }
    for (int level = 0; level < levels; ++level)
        for (int lane = 0; lane < lanes; ++lane)
            for (const bool isBar : {false, true}) {
                const LadderPiece piece{isBar, lane, level};
                // A lane has a piece at each level, but a bar must have been drawn, and the last
                // lane has no bar on its right.
                const bool exists = !isBar || (lane < lanes - 1 && ladder[level][lane]);
                if (exists && std::ranges::count(game.walked, piece) == 0) game.others.push_back(piece);
            }

    // First one place for each lane's start, empty where nobody stands, and then one for each
    // lane's prize.
    for (const bool isStart : starts) printer.Put(isStart ? printer.Theme(0) : 0);
    for (const int64_t prize : prizes) printer.PutPrize(prize);
    printer.Put(0);  // what covers the ladder
    return game;
}

void PutPlayers(CardPrinter& printer, const LadderGame& game) {
    for (const bool isStart : game.starts) printer.Put(isStart ? CLIMBER : 0);
}

// The box is below the top of its lane, which the client counts from one.
BonusInfo PutBox(const CardPrinter& printer, const LadderPiece& piece, bool wins) {
    // A bar keeps its level while a lane's piece moves up by one: level 3 of a lane becomes 2.
    // Level 0 would become -1, which is why such pieces are removed before boxes are placed.
    return {.isRow = piece.isBar,
            .xPos = piece.lane,
            .yPos = piece.isBar ? piece.level : piece.level - 1,
            .prize = printer.GetPrize(wins)};
}

}

void PrintLadder(CardPrinter& printer) {
    const LadderGame game = PutLadder(printer);
    PutPlayers(printer, game);
    printer.card.scratcherInfo = ScratcherInfoLadder{
        .startPositionList = game.starts, .prizePositionList = game.prizes, .ladder_2dArray = game.rows};
}

// Who walks over a box wins what is in it. Some are beside all ways.
void PrintLadderWithBonus(CardPrinter& printer) {
    // Not const, because its lists of pieces are filtered and shuffled in place below.
    LadderGame game = PutLadder(printer);
    ScratcherInfoLadderBonus info{
        .startPositionList = game.starts, .prizePositionList = game.prizes, .ladder_2dArray = game.rows};
    // One card in four has a single winning box. The rest of the boxes lose.
    const int boxes = printer.Count("boxes"), won = printer.Roll(4) == 0 ? 1 : 0;
    for (const bool wins : {true, false}) {
        std::vector<LadderPiece>& places = wins ? game.walked : game.others;
        std::erase_if(places, [](const LadderPiece& piece) { return !piece.isBar && piece.level == 0; });
        printer.Shuffle(places);
        // With three boxes of which one wins, one goes on a walked piece and two beside the ways.
        // If there are too few pieces, fewer boxes are placed.
        const int count = std::min<int>(wins ? won : boxes - won, static_cast<int>(places.size()));
        for (int i = 0; i < count; ++i)
            (wins ? info.bonusWinInfo : info.bonusLoseInfo).push_back(PutBox(printer, places[i], wins));
    }
    // Counted from the boxes that found a place, as there may be fewer than were wished.
    info.numInstantWin = static_cast<int>(info.bonusWinInfo.size());
    // The prizes of the winning boxes come before those of the losing ones, in the order of the
    // two lists.
    for (const auto* const boxesOfKind : {&info.bonusWinInfo, &info.bonusLoseInfo})
        for (const BonusInfo& box : *boxesOfKind) printer.PutPrize(box.prize);
    for (const BonusInfo& box : info.bonusWinInfo) printer.Pay(box.prize);
    PutPlayers(printer, game);
    printer.card.scratcherInfo = info;
}

void PrintMultipliedLadder(CardPrinter& printer) {
    const LadderGame game = PutLadder(printer);
    // Put between the ladder and the players, and also handed to the client in the info.
    const int multiplier = printer.PutMultiplier();
    PutPlayers(printer, game);
    printer.card.scratcherInfo = ScratcherInfoLadderMultiplier{.startPositionList = game.starts,
                                                               .prizePositionList = game.prizes,
                                                               .ladder_2dArray = game.rows,
                                                               .winningNumbersMultiplier = multiplier};
}

}
