/*
 * Plans a ladder card: the tops of the lanes, the prizes at the foot, the board between them with
 * its boxes, and the tokens of the players. The steps open prizes, tops and board before the walk,
 * which the multiplier follows where there is one. LadderPlan finds the ways, and each lane that
 * is a start becomes a player with a token, a way and the prize at its end.
 */
#include "meta/scratchers/cards/CardPlan.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

void PlanLadder(CardPlan& plan) {
    const bool isMultiplied = plan.card.rule == ScratcherRule::LADDER_MULTIPLIER;
    const auto starts = plan.card.Read<List<bool>>("startPositionList");
    const int lanes = static_cast<int>(starts.size());
    const Cells tops = plan.Take(lanes), prizes = plan.Take(lanes), board = plan.Take(1);

    Rect room = CardPlan::ROOM;
    Rect corner = isMultiplied ? CutRight(room, 140) : Rect();
    // A card without lanes is refused only by LadderPlan further down, so until then this must not
    // divide by 0.
    const float width = room.width / static_cast<float>(std::max(lanes, 1));
    plan.Lay(tops, CutTop(room, 62), lanes, {width - 8, 54});
    // Copied before the room is raised, so that it keeps the lower edge. Of the 90 units the
    // prizes take 62, which leaves 28 free above them.
    Rect foot = room;
    room.y += 90;  // the players end above the prizes
    room.height -= 90;
    foot.height = 62;
    plan.Lay(prizes, foot, lanes, {width - 8, 54});
    plan.places[board[0]] = room;
    LadderPlan& ladder = plan.ladder.emplace(plan.card.ReadRows<bool>("ladder_2dArray", "bars"), lanes, room);

    // A lane's boxes are counted from the second level on.
    for (const char* const key : {"bonusWinInfo", "bonusLoseInfo"})
        for (Blackboard* const box : plan.card.Read<BlackboardList>(key)) {
            const bool isBar = ReadValue<bool>(box, "isRow");
            ladder.boxes.push_back(
                {plan.TakeOne(), isBar, ReadValue<int>(box, "xPos"), ReadValue<int>(box, "yPos") + (isBar ? 0 : 1)});
            const Vector2 at = ladder.GetPlace(ladder.boxes.back());
            plan.places[ladder.boxes.back().cell] = {at.x - 46, at.y - 14, 92, 28};
        }

    plan.Play(prizes, CardStep::EACH_PLAIN);
    plan.Play(tops);
    plan.Play(board, CardStep::ALL, 0.3f);
    // Added directly, because Play drops a step that has no cells.
    plan.steps.push_back({{}, CardStep::WALK});
    if (isMultiplied) {
        corner = {corner.x, corner.Center().y - 75, corner.width, 150};
        plan.PlayMultiplier(corner);
    }
    // Taken last, after the multiplier if there is one, as the card lists them. No step names
    // these cells; the players refer to them.
    const Cells tokens = plan.Take(lanes);
    for (int lane = 0; lane < lanes; ++lane) {
        const Vector2 at = ladder.GetPoint(static_cast<float>(lane), 0);
        plan.places[tokens[lane]] = {at.x - 24, at.y - 24, 48, 48};
        // Any other lane has a token in its place too, but gets no light and no player.
        if (!starts[lane]) continue;
        plan.Light(tops[lane], {tops[lane]});
        const auto way = ladder.FindWay(lane);
        // The last piece tells where the player comes out: a way that ends in lane 2 wins
        // prizes[2], whichever lane it began in.
        ladder.players.push_back({tokens[lane], prizes[way.back().end], way});
    }
}

}
