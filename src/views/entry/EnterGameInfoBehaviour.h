#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Makes of a press on a machine's tile the way into that game: content binds SetEnterGameInfo to the button, and a
// SendEvent beside it passes "OnEnterGame" on.
class EnterGameInfoBehaviour : public Component {
    OBJECT(EnterGameInfoBehaviour)

    int gameId = 0;  // 0 for none
    bool isFavorite = false;
    std::string enterType, fromType, targetRoomId;
    ClientModels::SlotFlagStatusType slotStatus = ClientModels::SlotFlagStatusType::NONE;

    void SetEnterGameInfo();
};

// The same in the list of early access, whose games may need a newer app.
class EnterEarlyAccessBehaviour : public Component {
    OBJECT(EnterEarlyAccessBehaviour)

    int gameId = 0;
    std::string enterType, fromType, targetRoomId;
    ClientModels::SlotFlagStatusType status = ClientModels::SlotFlagStatusType::NONE;
    SceneEvent<> onClick;  // once the game can be entered

    void SetEnterGameInfo();
    void OpenAppUpdatePopup();
};

}
