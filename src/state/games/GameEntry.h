#pragma once

#include "core/Namespaces.h"
#include "state/StateValue.h"

namespace Korvane {

// How the player comes into a game.
struct EnterGame {
    int gameId = 0;
    std::string enterType;
    std::string fromType;      // where from
    std::string targetRoomId;  // a room to join
    int noticeId = 0;          // the notice or banner that led there
    std::string slbId;
    bool isEarlyAccess = false;
    int ticketId = 0;       // a bonus to play
    std::string contextID;  // of the reports; a new one when it is empty
    bool isFavorite = false;
};

namespace BlackboardQueryUtils {

// The game that is being entered, "/enterGameInfo".
inline constexpr StateValue<Ref<Blackboard>> GetEnterGameInfo{"/enterGameInfo"};
void SetEnterGameInfo(const EnterGame& enter);

}

}
