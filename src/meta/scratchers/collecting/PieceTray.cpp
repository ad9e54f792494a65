/*
 * Flies newly won pieces from a row to their cards, card by card. Take must come first: it fills
 * the waiting row, sorted by card, and the counts under way. Land then lays the row out and
 * repeats one round for each card: turn to it, fly its pieces, slide the others up. The flights
 * and slides run as routines kept in moves, and a press only sets isHurried, which the waiting
 * loops look at each frame before Land clears up.
 */
#include "meta/scratchers/collecting/PieceTray.h"

#include "core/math/TweenUtils.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/AsyncActionUtils.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/CollectingGame.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void PieceTray::SetUp() {
    OnClick("", [this] { isHurried = true; });
}

void PieceTray::Take(const BlackboardList& pieces) {
    waiting.clear();
    underWay.clear();
    for (Blackboard* const info : pieces) {
        const int id = ReadValue<int>(info, "pieceId"), count = ReadValue<int>(info, "count");
        Blackboard* const scratcher = GetScratcherByItem(id);
        if (!scratcher) continue;
        waiting.push_back({info, id, count, ReadValue<int>(scratcher, "scratcherId"), {}});
        // Entries of the same id add up: counts of 2 and 3 make 5 under way.
        underWay[id] += count;
    }
    // Land takes the leading run of one card, so pieces of a card must lie side by side. The
    // stable sort keeps their order within it.
    std::ranges::stable_sort(waiting, {}, [](const Piece& each) { return GetIndexOfScratcher(each.scratcherId); });
}

int PieceTray::CountUnderWay(int pieceId) const {
    const auto found = underWay.find(pieceId);
    return found == underWay.end() ? 0 : found->second;
}

// After a press onLanded isn't called for the pieces that were still to land, but underWay is
// empty when this ends, so a caller that shows counts reads them again then.
Routine PieceTray::Land(Callback<void(int scratcherId)> turnTo, Callback<SceneObject*(int pieceId)> findSlot,
                        Callback<void()> onLanded) {
    InitProperty();
    LayOut();
    // Cleared here so that a press from before doesn't cut this run short.
    for (isHurried = false; !waiting.empty() && !isHurried;) {
        const int scratcher = waiting[0].scratcherId;
        turnTo(scratcher);
        co_await Wait(FLIGHT_TIME);
        // With cards 7, 7, 9 this finds the third piece: two fly now and one stays. They are
        // copied before the erase, which moves the rest forward.
        const auto others =
            std::ranges::find_if(waiting, [=](const Piece& each) { return each.scratcherId != scratcher; });
        const std::vector<Piece> flying(waiting.begin(), others);
        waiting.erase(waiting.begin(), others);
        co_await OneAfterTheOther(
            flying, [=, this](const Piece& piece, size_t) { return Fly(piece, findSlot(piece.id), onLanded); });
        if (waiting.empty() || isHurried) break;
        GSManager::Play("Collecting_Game_Item_Slide");
        co_await OneAfterTheOther(waiting, [this](const Piece& piece, size_t place) { return Slide(piece, place); });
    }
    // The moves stop before the items go, so that none goes on with a destroyed item. After a
    // press this also removes what hasn't flown.
    for (const Routine& move : moves) move.Stop();
    for (const Element& item : Find("Items").GetChildren()) Destroy(item.GetObject());
    underWay.clear();
}

// From the middle, where the sixth one lies.
Vector2 PieceTray::GetPlace(size_t place) { return {PLACE_WIDTH * (static_cast<float>(place) - 5), 0}; }

void PieceTray::LayOut() {
    for (size_t place = 0; place < waiting.size(); ++place) {
        // The item is kept in the waiting piece, since the copies handed to Fly and Slide find it
        // there.
        waiting[place].item = MakePiece(Find("Items"), waiting[place].info, waiting[place].count).GetObject();
        waiting[place].item->Get<Rectangle>()->SetAnchoredPosition(GetPlace(place));
    }
}

Routine PieceTray::Wait(float seconds) {
    for (float passed = 0; passed < seconds && !isHurried; passed += World::Current().clock.delta) co_await NextFrame();
}

// Moves overlap: three pieces start at about 0, 0.1 and 0.2 seconds, and the last ends near 0.7.
// After a press Wait returns at once, so the rest start without a pause and Land stops them.
Routine PieceTray::OneAfterTheOther(std::vector<Piece> pieces, Move move) {
    moves.clear();
    for (size_t place = 0; place < pieces.size(); ++place) {
        moves.push_back(move(pieces[place], place));
        co_await Wait(NEXT_FLIGHT);
    }
    while (!isHurried && std::ranges::any_of(moves, &Routine::IsRunning)) co_await NextFrame();
}

Routine PieceTray::Slide(Piece piece, size_t place) {
    const Ref rectangle = piece.item->Get<Rectangle>();
    const Vector2 from = rectangle->GetAnchoredPosition(), to = GetPlace(place);
    // The item can be destroyed while it slides, hence the check of the reference at each step.
    const auto move = [=](float part) {
        if (rectangle) rectangle->SetAnchoredPosition(Lerp(from, to, TweenUtils::TweenCollectMove(part)));
    };
    co_await AsyncActionUtils::ProgressiveActionCoroutine(FLIGHT_TIME, {}, move, {});
}

Routine PieceTray::Fly(Piece piece, Ref<SceneObject> slot, Callback<void()> onLanded) {
    GSManager::Play("Collecting_Game_Item_Move_With_Effect");
    co_await AsyncActionUtils::ApplyMovement(this, piece.item, piece.item->WorldPosition(), slot->WorldPosition(),
                                             FLIGHT_TIME, TweenUtils::VectorTweenCollectMove);
    Destroy(piece.item);
    // Lowered before the callback, so that CountUnderWay already leaves this piece out when
    // onLanded asks: 5 under way less a piece of 2 gives 3.
    underWay[piece.id] -= piece.count;
    onLanded();
}

DESCRIBE(PieceTray, View)

}
