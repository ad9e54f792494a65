/*
 * Keeps the number of free spots, and the board that opens behind it, in step with the room.
 * Between turns it takes them from a fetched store, and after a stop from the answer to the
 * player's own spin. The last state displayed is held in shown, which is also what the board opens
 * with. While awaitsGame is set, fetched states are not displayed; the next result clears it.
 */
#include "machines/common/community/SpotsLeft.h"

#include "blackboard/ContentBlackboard.h"
#include "core/host/MetaSystem.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

SpotsLeft::SpotsLeft() {
    const auto fetch = [this](const EventData&) { Fetch(); };
    Listen("OnContentUIEvent", {{"OnBowlTicketEarn", fetch}, {"OnEmptyBowl", fetch}});
}

Routine SpotsLeft::OnEnter() {
    // A new object shows all 24 spots as free until the fetch brings the real state.
    Show(shown);
    Fetch();
    co_return;
}

void SpotsLeft::Fetch() {
    // One fetch runs at a time, and none starts while the board is open or a turn is being played.
    if (isFetching || board->sceneObject->IsActive() || ContentBlackboard::IsInTurn()) return;
    isFetching = true;
    MetaSystem::ApplyContentsStore(
        [self = Ref(this)] {
            if (!self) return;
            self->isFetching = false;
            // A turn may have begun while the request was under way; its answer is then dropped.
            if (!ContentBlackboard::IsInTurn()) self->TakeIn();
        },
        [self = Ref(this)] {
            if (self) self->isFetching = self->isOpening = false;
        });
}

void SpotsLeft::TakeIn() {
    const bool opens = std::exchange(isOpening, false);
    const CommunitySpots now(
        FindVariable<BlackboardList>("./game/contentsStoreInfo/communityGameData/collectData").Or({}));
    // Compares with the old state, so it must come before Show. If 3 spots were left, one of the
    // others being the player's, and 24 are left now, the old board stays on display.
    awaitsGame = awaitsGame || (now.CountLeft() > shown.CountLeft() && shown.CountMine() > 0);
    if (!awaitsGame) Show(now);
    if (opens) board->Open(shown, MachineText("ROOM_BOARD"), MachineText("ROOM_BOARD_DETAIL"));
}

void SpotsLeft::Toggle() {
    if (!flow().IsReady() || FindVariable<bool>("./autoSpin").Or(false)) return;  // features play on that board
    if (board->sceneObject->IsActive()) return board->Close();
    // The board opens in TakeIn, once the fetch has succeeded. If one is already under way, Fetch
    // returns at once and that one opens it.
    isOpening = true;
    Fetch();
}

Routine SpotsLeft::BeforeSpin() {
    // Otherwise an answer that comes late could still open the board.
    isOpening = false;
    board->Close();
    co_return;
}

Routine SpotsLeft::OnResult() {
    awaitsGame = false;
    co_return;
}

Routine SpotsLeft::AfterStop() {
    // With a bonus the display is left alone here; TreasureBonus updates it itself.
    if (!ContentBlackboard::Bonus()) Show(GetStanding());
    co_return;
}

void SpotsLeft::OnTurnEnd() { board->Close(); }

// Takes the board from an unused treasure result if there is one, else from the answer's general
// list. The spot of an unused prize is emptied in either: boardColumn 2 and boardRow 1 clear place
// 10. For the treasure's board, the prize counts only if it stands earlier in the list.
CommunitySpots SpotsLeft::GetStanding() const {
    const Ref<Blackboard> response = ContentBlackboard::Spin()->GetValue<Ref<Blackboard>>("response");
    const Blackboard* prize = nullptr;
    for (const Ref<Blackboard>& result : response->GetValue<BlackboardList>("bonusResult")) {
        if (FindVariable<bool>(result, "used").Or(false)) continue;
        if (result->GetValue<int>("bonusId") == prizeId) prize = result;
        if (result->GetValue<int>("bonusId") != treasureId) continue;
        CommunitySpots full(FindVariable<BlackboardList>(result, "bonusGameData/collectData").Or({}));
        if (prize) full.At(prize->GetValue<int>("boardColumn"), prize->GetValue<int>("boardRow")) = {};
        return full;
    }
    CommunitySpots spots(response->GetValue<BlackboardList>("communityCollectData"));
    if (prize) spots.At(prize->GetValue<int>("boardColumn"), prize->GetValue<int>("boardRow")) = {};
    return spots;
}

void SpotsLeft::Show(const CommunitySpots& spots) {
    shown = spots;
    number->SetText(std::to_string(shown.CountLeft()));
    caption->SetText(MachineText(shown.CountLeft() == 1 ? "SPOT_LEFT" : "SPOTS_LEFT"));
}

DESCRIBE(SpotsLeft, MachineFeature, FIELDS(prizeId, treasureId, board, number, caption), OPERATIONS(Toggle))

}
