#include "views/entry/EnterGameInfoBehaviour.h"

#include "app/errors/ErrorPopupHandler.h"
#include "app/messages/IAMRouter.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "events/EventSender.h"
#include "state/games/EarlyAccess.h"
#include "state/games/GameEntry.h"

namespace Korvane {

using ClientModels::SlotFlagStatusType;

void EnterGameInfoBehaviour::SetEnterGameInfo() {
    if (slotStatus == SlotFlagStatusType::NONE && gameId != 0) {
        BlackboardQueryUtils::SetEnterGameInfo({.gameId = gameId,
                                                .enterType = enterType,
                                                .fromType = fromType,
                                                .targetRoomId = targetRoomId,
                                                .isFavorite = isFavorite});
        Send(*sceneObject, "SendNow", "OnEnterGame");
    } else if (slotStatus == SlotFlagStatusType::EARLY_ACCESS && BlackboardQueryUtils::IsEarlyAccessAvailable()) {
        EventSender::SendGlobalEvent({"OnEnterEarlyAccess", 0, std::string("slot_list")});
    } else if (slotStatus == SlotFlagStatusType::EARLY_ACCESS) {
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EARLY_ACCESS_NON_SUBSCRIBER_SLOT_ENTER);
    }
}

void EnterEarlyAccessBehaviour::SetEnterGameInfo() {
    if (!BlackboardQueryUtils::IsEarlyAccessAvailable())
        return MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnTriggerSlotEnterIAM"});
    if (status == SlotFlagStatusType::NEED_UPDATE) return OpenAppUpdatePopup();
    BlackboardQueryUtils::SetEnterGameInfo({.gameId = gameId,
                                            .enterType = enterType,
                                            .fromType = fromType,
                                            .targetRoomId = targetRoomId,
                                            .isEarlyAccess = true});
    onClick();
}

void OfferAppUpdate(Callback<void()> onClosed) {
    using BlackboardUtils::FindValue;
    using StringTableUtils::GetGlobalText;
    const auto coins = FindValue<int64_t>("/values/misc/VERSION_UPDATE_REWARD_CREDIT");
    ErrorPopupHandler::Instance()->OpenError(
        {.type = ErrorPopupType::OkWithTitle,
         .title = GetGlobalText("ERROR_DEPRECATED_VERSION_ERROR_WITH_TITLE"),
         .text = GetGlobalText(
             coins > 0 ? "ERROR_DEPRECATED_VERSION_ERROR_WITH_REWARD" : "ERROR_DEPRECATED_VERSION_ERROR", {coins}),
         .buttonText1 = GetGlobalText("BUTTON_OK"),
         .useXButton = true,
         .buttonAutoClose1 = false,
         .callback1 = [url = FindValue<std::string>("/appDownloadUrl")] { NativeHelper::OpenUrl(url); },
         .callbackX = std::move(onClosed)});
}

DESCRIBE(EnterGameInfoBehaviour, Component, FIELDS(gameId, isFavorite, enterType, fromType, targetRoomId, slotStatus),
         OPERATIONS(SetEnterGameInfo))
DESCRIBE(EnterEarlyAccessBehaviour, Component, FIELDS(gameId, enterType, fromType, targetRoomId, status, onClick),
         OPERATIONS(SetEnterGameInfo, OpenAppUpdatePopup))

}
