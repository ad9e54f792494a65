/*
 * Draws the lanes and bars of a ladder card and lets its players walk down them. Draw comes first,
 * as it keeps the plan and the cells that Walk needs. Walk brings in the players and then the
 * boxes, starts one WalkDown for each player and waits for the last of them. On each piece of its
 * way a player draws a trail, moves its cell along and starts OpenBox, where a shared set of
 * opened boxes keeps two players from opening the same one.
 */
#include "meta/scratchers/cards/ScratcherLadder.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/math/TweenUtils.h"
#include "events/AsyncActionUtils.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane {

namespace {

// Widths: LINE for the bars, RUNGS for the lanes, TRAIL for the way that a player leaves behind.
constexpr float LINE = 12, RUNGS = 30, TRAIL = 12;

// By the order of the players.
constexpr Color PLAYER_COLORS[] = {{1, 0.99f, 0.02f, 1}, {1, 0.73f, 0.02f, 1}, {1, 0.51f, 0.02f, 1},
                                   {1, 0.28f, 0.09f, 1}, {0.53f, 1, 0.02f, 1}, {0, 0.94f, 0.15f, 1},
                                   {0, 0.73f, 0.39f, 1}, {0, 0.87f, 1, 1}};

// Half the width is added on each side, so lines that meet at a corner overlap there. From (10,
// 50) to (10, 20) with width 12 the rectangle begins at (4, 14) and is 12 wide and 42 high.
void Stretch(const Element& line, Vector2 from, Vector2 to, float width) {
    const float left = std::min(from.x, to.x), low = std::min(from.y, to.y);
    PlaceOnCard(line,
                {left - width / 2, low - width / 2, std::abs(to.x - from.x) + width, std::abs(to.y - from.y) + width});
}

}

void ScratcherLadder::Draw(const CardPlan& cardPlan, Color color, std::vector<Ref<ScratcherCell>> cardCells) {
    // Only the address is kept, so the plan has to outlive this view.
    plan = &cardPlan;
    cells = std::move(cardCells);
    const LadderPlan& ladder = *plan->ladder;
    for (int lane = 0; lane < ladder.lanes; ++lane) {
        const auto x = static_cast<float>(lane);
        DrawLine(ladder.GetPoint(x, 0), ladder.GetPoint(x, static_cast<float>(ladder.levels) + 0.5f), RUNGS, color,
                 "Scratcher Ladder Lane");
        // A bar leads from its lane to the next one, so the last lane has none. Level 0 lies at y
        // = 1, which leaves a stretch of lane above the first bar.
        for (int level = 0; lane + 1 < ladder.lanes && level < ladder.levels; ++level)
            if (const auto y = static_cast<float>(level) + 1; ladder.bars[level].at(lane))
                DrawLine(ladder.GetPoint(x, y), ladder.GetPoint(x + 1, y), LINE, color);
    }
    for (const LadderPlan::Box& box : ladder.boxes) cells.at(box.cell)->sceneObject->SetActive(false);
    // Each lane has a cell for its player at the end of the card.
    for (size_t i = cells.size() - ladder.lanes; i < cells.size(); ++i) cells[i]->sceneObject->SetActive(false);
}

Element ScratcherLadder::DrawLine(Vector2 from, Vector2 to, float width, Color color, const char* asset) const {
    const Element line = Element::Of(MetaObjectUtils::MakePrefab(asset, sceneObject));
    line.SetColor(color);
    Stretch(line, from, to, width);
    return line;
}

Routine ScratcherLadder::Walk() {
    const LadderPlan& ladder = *plan->ladder;
    for (const LadderPlan::Player& player : ladder.players) {
        co_await Appear(player.cell, 0.05f, 0.2f);
        cells.at(player.cell)->Open();
    }
    for (const LadderPlan::Box& box : ladder.boxes) co_await Appear(box.cell, 0.1f, 0.3f);
    GSManager::Play("Collecting_Game_Scratcher_Roller_Start");
    std::vector<Routine> walks;
    // Started without waiting for one another, so that the players walk at the same time. The list
    // is there to ask in each frame whether one is still on its way.
    for (size_t i = 0; i < ladder.players.size(); ++i) walks.push_back(WalkDown(i));
    while (std::ranges::any_of(walks, &Routine::IsRunning)) co_await NextFrame();
    for (const LadderPlan::Box& box : ladder.boxes) cells.at(box.cell)->Reveal();
}

// The more lanes there are, the smaller.
Routine ScratcherLadder::Appear(int cell, float shrinkage, float seconds) {
    const Ref object = cells.at(cell)->sceneObject;
    // Up to 6 lanes take the shrinkage once. With 8 lanes it counts three times: a player with
    // 0.05 gets the size 0.85, a box with 0.1 gets 0.7.
    const float size = 1 - shrinkage * static_cast<float>(std::max(1, plan->ladder->lanes - 5));
    object->SetActive(true);
    co_await AsyncActionUtils::ScalingCoroutine(this, object, Vector3(0.3f, 0.3f, 0) * size, {size, size, 1}, seconds,
                                                TweenUtils::VectorTweenOutSine, 0, {});
}

Routine ScratcherLadder::WalkDown(size_t index) {
    const LadderPlan& ladder = *plan->ladder;
    const LadderPlan::Player& player = ladder.players[index];
    const Ref token = cells.at(player.cell);
    for (const LadderPlan::Piece& piece : player.way) {
        const auto [from, to] = ladder.GetEnds(piece);
        // Begins without length and is stretched by each step of the movement. A ninth player
        // would get the first colour again.
        const Element trail = DrawLine(from, from, TRAIL, PLAYER_COLORS[index % std::size(PLAYER_COLORS)]);
        const auto move = [from, to, trail, token](float part) {
            // A last step beyond 1 would otherwise carry player and trail past the end of the
            // piece.
            const Vector2 at = from + (to - from) * std::min(part, 1.0f);
            Stretch(trail, from, at, TRAIL);
            if (token) token->Get<Rectangle>()->SetAnchoredPosition(at);
        };
        // Not awaited, as the box has to open while the player is walking this piece.
        OpenBox(piece);
        co_await AsyncActionUtils::ProgressiveActionCoroutine(GetTime(piece), {}, move, {});
    }
    co_await Seconds(DELAY_AFTER_MOVEMENT);
    cells.at(player.prizeCell)->Light(true);
    GSManager::Play("Collecting_Game_Scratcher_Highlight");
}

float ScratcherLadder::GetTime(const LadderPlan::Piece& piece) const {
    const LadderPlan& ladder = *plan->ladder;
    if (piece.isBar) return H_MOVING_TIME_MAX / static_cast<float>(ladder.lanes - 1);
    // With 8 levels a whole step takes 0.1 seconds. The last one takes 0.05, as the lanes end half
    // a level below the last bar.
    return V_MOVING_TIME_MAX / static_cast<float>(ladder.levels) / (piece.y == ladder.levels ? 2 : 1);
}

// When the first player is halfway there.
Routine ScratcherLadder::OpenBox(LadderPlan::Piece piece) {
    for (const LadderPlan::Box& box : plan->ladder->boxes) {
        // The insertion comes last, so it is reached only for the box on this piece. It happens
        // before the wait, so a second player who comes by during it finds the box taken.
        if (box.isBar != piece.isBar || box.x != piece.x || box.y != piece.y || !openBoxes.insert(box.cell).second)
            continue;
        co_await Seconds(GetTime(piece) / 2);
        cells.at(box.cell)->Open();
        cells.at(box.cell)->Light(true);
        GSManager::Play("Collecting_Game_Scratcher_Highlight");
    }
}

DESCRIBE(ScratcherLadder, View)

}
