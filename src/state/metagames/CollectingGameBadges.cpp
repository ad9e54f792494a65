/*
 * Keeps a "new" flag for each piece in "collectingGameNewBadgeInfo", apart from the game's info,
 * so that fresh info for the same event leaves the flags alone. The board copies the ids of the
 * scratchers and pieces, and is built again only when the event changes. Opening a pack sets
 * flags, and the two Init functions for pieces and scratchers turn them off.
 */
#include "state/metagames/CollectingGameBadges.h"

#include "blackboard/MainBlackboard.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/MetaGames.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

void ClearNew(Blackboard* scratcher) {
    for (Blackboard* const piece : GetPieces(scratcher)) SetOrCreateValue(piece, "new", false);
}

}

void InitCollectingGameNewBadgeInfoBlackboard() {
    const EventRef event = GetMetaGameEventInfo(ClientModels::EventInfoType::COLLECTING_GAME, false);
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "collectingGameNewBadgeInfo");
    // A board that was just created has no event id and reads as -1, so the first event gets past
    // this test.
    if (!event || ReadValue(info, "eventId", -1) == event->id) return;
    // Emptied first, so nothing of the last event's scratchers is left among the new ones.
    ClearBlackboard(info);
    SetOrCreateValue(info, "eventId", event->id);

    const auto scratchers = GetScratcherList();
    const auto copyId = [](Blackboard* from, Blackboard& to, std::string_view key) {
        SetOrCreateValue(&to, key, ReadValue<int>(from, key));
    };
    SetOrCreateList(info, Name("scratcherList"), "scratcher", scratchers.size(), [&](Blackboard& scratcher, size_t i) {
        copyId(scratchers[i], scratcher, "scratcherId");
        const auto pieces = GetPieces(scratchers[i]);
        SetOrCreateList(&scratcher, Name("pieceList"), "piece", pieces.size(), [&](Blackboard& piece, size_t j) {
            copyId(pieces[j], piece, "pieceId");
            SetOrCreateValue(&piece, "new", false);
        });
    });
}

bool CheckNewExistInScratcher(int scratcherId) {
    return FindElement(GetPieces(GetScratcherNewBadge(scratcherId)), "new", true);
}

void InitPieceNewBadgeInfo() {
    // Only the flags change. The event id stays, so the board isn't built again for the same
    // event.
    for (Blackboard* const scratcher : GetScratcherNewBadgeList()) ClearNew(scratcher);
}

void InitScratcherNewBadgeInfo(int scratcherId) { ClearNew(GetScratcherNewBadge(scratcherId)); }

}
