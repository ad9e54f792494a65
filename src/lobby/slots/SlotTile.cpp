/*
 * Holds what the tiles of machines and of favourites share: the entry that a press uses, and
 * thumbnails kept by game. Empty comes first in an update, then SetEntry and ShowThumbnail fill
 * the tile for the new game.
 */
#include "lobby/slots/SlotTile.h"

#include "state/games/Games.h"
#include "views/entry/EnterGameInfoBehaviour.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

void SlotTile::Empty() {
    // Just hidden, as slotThumbDict still holds it for the next time this game is shown.
    if (thumbObject) thumbObject->SetActive(false);
    thumbObject = nullptr;
    const auto entry = Root().Get<EnterGameInfoBehaviour>();
    entry->gameId = 0;
    entry->slotStatus = SlotFlagStatusType::NONE;
}

void SlotTile::SetEntry(Blackboard* slot, std::string_view fromType, bool isFavorite) {
    const auto entry = Root().Get<EnterGameInfoBehaviour>();
    entry->gameId = GetGameId(slot);
    entry->slotStatus = GetSlotStatus(slot);
    entry->isFavorite = isFavorite;
    // A featured machine reports "featured" even if it is entered from the favourites.
    entry->fromType =
        ReadValue<SlotFlagTagType>(slot, "flags/tag") == SlotFlagTagType::FEATURED ? "featured" : fromType;
}

bool SlotTile::ShowThumbnail(Blackboard* game, bool isAnimated) {
    const int gameId = GetGameId(game);
    // A reference into the dictionary, so what is made below is kept there at once.
    Ref<SceneObject>& kept = slotThumbDict[gameId];
    const auto title = ReadValue<std::string>(game, "gameTitle");
    if (!kept && isAnimated)
        kept = MetaIconUtils::MakeAnimSlotImageObjectFromGameTitle(title, isLong, false, thumbnailArea);
    // Also the fallback when no animated image could be made. A kept thumbnail is used as it is,
    // whatever isAnimated says.
    if (!kept) kept = MetaIconUtils::MakeSlotImageObject(gameId, title, isLong, false, thumbnailArea);
    if (kept) kept->SetActive(true);
    // Null counts as false, which tells the caller to show something in its place.
    return thumbObject = kept;
}

void SlotTile::ForgetThumbnail(int gameId) { Destroy(std::exchange(slotThumbDict[gameId], nullptr)); }

void LobbySlotFavoriteController::UpdateSlotInfo(Blackboard* slot, Blackboard* game) {
    Empty();
    if (!game) return;
    SetEntry(slot, "favorite", true);
    ShowThumbnail(game);
}

DESCRIBE(SlotTile, View, FIELDS(isLong, thumbnailArea))
DESCRIBE(LobbySlotFavoriteController, SlotTile)

}
