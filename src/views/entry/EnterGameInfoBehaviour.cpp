/*
 * Answers a press on a game's tile according to the game's status and whether the player has early
 * access. Either the details of the entry are stored and the way in is announced, or an event or
 * an in-app message takes its place. The two classes differ in what they check and in how they
 * announce it.
 */
#include "views/entry/EnterGameInfoBehaviour.h"

#include "app/messages/IAMRouter.h"
#include "app/requests/GameEntry.h"
#include "core/events/MessageDispatcher.h"
#include "events/EventSender.h"
#include "state/games/EarlyAccess.h"

namespace Korvane {

using ClientModels::SlotFlagStatusType;

// A game of status NONE is entered unless its id is 0. One in early access is entered here only by
// a non-member for whom it is open; a member gets the event instead, and other players the
// message. Any further status does nothing.
void EnterGameInfoBehaviour::SetEnterGameInfo() {
    const bool isMember = BlackboardQueryUtils::IsEarlyAccessAvailable();
    const bool isEarly = slotStatus == SlotFlagStatusType::EARLY_ACCESS;
    // Who was a member may have free spins left there.
    if (gameId != 0 && (slotStatus == SlotFlagStatusType::NONE || (isEarly && !isMember && IsGameOpen(gameId)))) {
        BlackboardQueryUtils::SetEnterGameInfo({.gameId = gameId,
                                                .enterType = enterType,
                                                .fromType = fromType,
                                                .targetRoomId = targetRoomId,
                                                .isFavorite = isFavorite});
        // Goes out after the details are set, so that a listener can already read them.
        Send(*sceneObject, "SendNow", "OnEnterGame");
    } else if (isEarly && isMember) {
        EventSender::SendGlobalEvent({"OnEnterEarlyAccess", 0, std::string("slot_list")});
    } else if (isEarly) {
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EARLY_ACCESS_NON_SUBSCRIBER_SLOT_ENTER);
    }
}

void EnterEarlyAccessBehaviour::SetEnterGameInfo() {
    if (!BlackboardQueryUtils::IsEarlyAccessAvailable())
        return MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnTriggerSlotEnterIAM"});
    // Comes after the check of membership, so a player without early access isn't offered an
    // update for a game that he couldn't enter anyway.
    if (status == SlotFlagStatusType::NEED_UPDATE) return OpenAppUpdatePopup();
    BlackboardQueryUtils::SetEnterGameInfo({.gameId = gameId,
                                            .enterType = enterType,
                                            .fromType = fromType,
                                            .targetRoomId = targetRoomId,
                                            .isEarlyAccess = true});
    onClick();
}

void EnterEarlyAccessBehaviour::OpenAppUpdatePopup() { OfferAppUpdate(); }

DESCRIBE(EnterGameInfoBehaviour, Component, FIELDS(gameId, isFavorite, enterType, fromType, targetRoomId, slotStatus),
         OPERATIONS(SetEnterGameInfo))
DESCRIBE(EnterEarlyAccessBehaviour, Component, FIELDS(gameId, enterType, fromType, targetRoomId, status, onClick),
         OPERATIONS(SetEnterGameInfo, OpenAppUpdatePopup))

}
