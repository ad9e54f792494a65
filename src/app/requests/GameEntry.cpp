#include "app/requests/GameEntry.h"

#include "app/errors/GlobalErrorHandler.h"
#include "events/EventSender.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/games/Games.h"
#include "wire/enums/Play.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

bool IsOpenAtMyLevel(int gameId) {
    return GetGameUnlockStatus(gameId) > ClientModels::GameUnlockStatus::LOCKED ||
           GetMyLevel() >= GetGameMinLevelRestriction(gameId);
}

}

bool IsGameOpen(int gameId) { return IsPlayableSlot(gameId) && IsOpenAtMyLevel(gameId); }

void GoIntoGame(const EnterGame& way) {
    if (!IsPlayableSlot(way.gameId)) return GSManager::Play("UI_Refused");
    if (!IsOpenAtMyLevel(way.gameId))
        return GlobalErrorHandler::OpenAlertPopup("META_GAME_LEVEL_UNLOCKED_SPEECH_TEXT",
                                                  GetGameMinLevelRestriction(way.gameId));
    SetEnterGameInfo(way);
    EventSender::SendGlobalEvent({"OnEnterGame"});
}

}
