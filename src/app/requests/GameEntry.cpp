/*
 * Decides whether the player may enter a machine, tells him why when he may not, and starts the
 * entry. GoIntoGame is content if he sits there already; otherwise it passes LetIntoGame and then
 * GoToPlay. GoToPlay stores the way in the state before it sends "OnEnterGame", so that whoever
 * hears the event finds where to go.
 */
#include "app/requests/GameEntry.h"

#include "app/errors/ErrorPopupHandler.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/messages/IAMRouter.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "events/EventSender.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/EarlyAccess.h"
#include "state/games/FreeSpins.h"
#include "state/games/Games.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Play.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

// Any status above LOCKED opens the game whatever the level. A locked one with a least level of 20
// refuses level 19 and admits level 20.
bool IsOpenAtMyLevel(int gameId) {
    return GetGameUnlockStatus(gameId) > ClientModels::GameUnlockStatus::LOCKED ||
           GetMyLevel() >= GetGameMinLevelRestriction(gameId);
}

void TellLevel(int gameId) {
    GlobalErrorHandler::OpenErrorOKPopup(
        GetGlobalText("OPENS_AT_LEVEL", {GetMetaGameTitle(gameId), GetGameMinLevelRestriction(gameId)}),
        GetGlobalText("BUTTON_OK"), {});
}

}

bool IsGameOpen(int gameId) {
    // Being playable is a must, even for who has free spins there. After that, one of the three
    // reasons is enough.
    return IsPlayableSlot(gameId) &&
           (IsOpenAtMyLevel(gameId) || (IsEarlyAccessAvailable() && GetEarlyAccessSlotInfo(gameId)) ||
            GetGameSpinTotalCount(gameId) > 0);
}

bool LetIntoGame(int gameId, bool hasGift) {
    using enum ClientModels::SlotFlagStatusType;
    if (hasGift ? IsPlayableSlot(gameId) : IsGameOpen(gameId)) return true;
    bool isEarlyAccess = false;
    switch (GetSlotStatus(GetSlotInfoBB(gameId, isEarlyAccess))) {
    case NONE:
    case EARLY_ACCESS:
        // For early access its own message is tried first. The popup about the level comes when
        // that message isn't triggered, or when the slot isn't in early access.
        if (!isEarlyAccess ||
            !IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EARLY_ACCESS_NON_SUBSCRIBER_SLOT_ENTER))
            TellLevel(gameId);
        break;
    case NEED_UPDATE: OfferAppUpdate(); break;
    case UNDER_CONSTRUCTION: GlobalErrorHandler::OpenAlertPopup("INBOX_ITEM_UNDER_CONSTRUCTION"); break;
    case COMING_SOON: GSManager::Play("UI_Refused"); break;  // as its tile says
    default: GlobalErrorHandler::OpenAlertPopup("LOBBY_FEATURE_MISSING");
    }
    return false;
}

bool SitsAt(const EnterGame& way) {
    // An empty room id fits any room. If room "5" is wanted and he sits in "7" of the same game,
    // he doesn't count as sitting there.
    return IsIngame() && GetIngameID() == way.gameId &&
           (way.targetRoomId.empty() || way.targetRoomId == StateValue<std::string>{"./room/roomId"}());
}

// The full check has to come first, since GoToPlay checks as for a gift and would let him in below
// the level.
bool GoIntoGame(const EnterGame& way) { return SitsAt(way) || (LetIntoGame(way.gameId) && GoToPlay(way)); }

bool GoToPlay(const EnterGame& way) {
    if (!LetIntoGame(way.gameId, true)) return false;
    SetEnterGameInfo(way);
    EventSender::SendGlobalEvent({"OnEnterGame"});
    return true;
}

// Only the X button calls onClosed. The address is read when the popup opens, not when OK is
// pressed.
void OfferAppUpdate(Callback<void()> onClosed) {
    const auto coins = BlackboardUtils::FindValue<int64_t>("/values/misc/VERSION_UPDATE_REWARD_CREDIT");
    ErrorPopupHandler::Instance()->OpenError(
        {.type = ErrorPopupType::OkWithTitle,
         .title = GetGlobalText("ERROR_DEPRECATED_VERSION_ERROR_WITH_TITLE"),
         .text = GetGlobalText(
             coins > 0 ? "ERROR_DEPRECATED_VERSION_ERROR_WITH_REWARD" : "ERROR_DEPRECATED_VERSION_ERROR", {coins}),
         .buttonText1 = GetGlobalText("BUTTON_OK"),
         .useXButton = true,
         .buttonAutoClose1 = false,
         .callback1 = [url =
                           BlackboardUtils::FindValue<std::string>("/appDownloadUrl")] { NativeHelper::OpenUrl(url); },
         .callbackX = std::move(onClosed)});
}

}
