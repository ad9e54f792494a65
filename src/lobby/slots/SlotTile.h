#pragma once

#include <map>

#include "views/View.h"

namespace Korvane {

// What the tiles of the slot list have in common. The list uses one for many games, so it keeps the thumbnails of those
// that it has shown.
class SlotTile : public View {
    OBJECT(SlotTile)

    bool isLong = false;  // fills a column, else half of it
    Ref<SceneObject> thumbnailArea;

protected:
    // Hides what it showed. A press leads nowhere until SetEntry.
    void Empty();
    void SetEntry(Blackboard* slot, std::string_view fromType, bool isFavorite);
    // False when the game has none.
    bool ShowThumbnail(Blackboard* game, bool isAnimated = false);
    void ForgetThumbnail(int gameId);

private:
    Ref<SceneObject> thumbObject;
    std::map<int, Ref<SceneObject>> slotThumbDict;  // by game
};

// One of the player's two favourite machines: only its thumbnail.
class LobbySlotFavoriteController : public SlotTile {
    OBJECT(LobbySlotFavoriteController)

    void UpdateSlotInfo(Blackboard* slot, Blackboard* game);
};

}
