/*
 * Writes the server's answers into the collecting game's state and then brings its sums and badges
 * in line. The full info and an opened pack have everything counted anew, while a free pack or one
 * for a video just adds 1 to the total. In each case the answer is stored before the sums are
 * touched.
 */
#include "state/metagames/CollectingGameAnswers.h"

#include <algorithm>
#include <set>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameBadges.h"
#include "wire/messages/Game.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void TakeCollectingGameInfo(const ClientModels::CollectingGameInfoResponseV1& response) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "collectingGameInfo", response);
    // Needs the info stored above, since the badges are laid out after its scratchers and pieces.
    InitCollectingGameNewBadgeInfoBlackboard();
    UpdateCollectingGameStatus();
}

void TakeFreePack(const ClientModels::CollectingGamePackFreeResponseV1& response) {
    ClientAPI2Blackboard::Serialize(GetCollectingGameInfo(), response);
    AddTotalPossessions(1);
}

void TakeVideoPack(const ClientModels::CollectingGamePackFreeVideoAdsResponse& response) {
    ClientAPI2Blackboard::Serialize(GetCollectingGameInfo(), response);
    AddTotalPossessions(1);
}

void TakeOpenedPack(const ClientModels::CollectingGamePackOpenResponse& response) {
    // Noted before the answer is stored, while the state still tells what the player had.
    std::set<int> known;
    for (const auto& piece : response.packOpenResultList)
        if (ReadValue<int>(GetPieceInfo(piece.pieceId), "possessions") > 0) known.insert(piece.pieceId);
    ClientAPI2Blackboard::Serialize(GetCollectingGameInfo(), response);
    const BlackboardList opened = GetResultPieceList();
    const auto getPlace = [](Blackboard* piece) {
        Blackboard* const scratcher = GetScratcherByItem(ReadValue<int>(piece, "pieceId"));
        return GetIndexOfScratcher(ReadValue<int>(scratcher, "scratcherId"));
    };
    // Sorts the stored list itself. Being stable, it leaves pieces of the same scratcher in the
    // order the server sent.
    std::ranges::stable_sort(*opened, {}, getPlace);
    for (Blackboard* const piece : opened) {
        const int id = ReadValue<int>(piece, "pieceId");
        // A piece that comes twice in one pack is new both times, since the known ones were fixed
        // beforehand. Its badge below is set even if the player had the piece already.
        SetOrCreateValue(piece, "new", !known.contains(id));
        SetOrCreateValue(GetPieceNewBadge(id), "new", true);
    }
    UpdateCollectingGameStatus();
}

}
