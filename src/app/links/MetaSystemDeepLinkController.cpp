/*
 * Keeps the action of one link at a time in the blackboard and acts on it once the lobby is calm.
 * Receive stores the action and signals the graph; CarryOut waits, asks the server where an
 * advertisement needs it, acts by type and then destroys the action. A new link can replace the
 * action during a wait, so it is looked up afresh afterwards instead of being held.
 */
#include "app/links/MetaSystemDeepLinkController.h"

#include "analytics/AEUtils.h"
#include "app/popup/Ask.h"
#include "app/requests/GameEntry.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "device/NativeHelper.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "state/metagames/HiddenObjects.h"
#include "ui/popup/PopupManager.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"
#include "wire/messages/Notice.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ActionType;

void MetaSystemDeepLinkController::Receive(const ClientModels::Action& action, const std::string& uri) {
    Blackboard* const bb = Blackboard::Of(*sceneObject);
    // The old action goes first, so that no field of a former link, such as its code, is left
    // beside the new ones.
    BlackboardUtils::DestroyBlackboard(bb, "_action");
    BlackboardUtils::SetOrCreateValue(ClientAPI2Blackboard::SerializeChild(bb, "_action", action), "uri", uri);
    // The link that starts the app comes before the graph listens.
    EventSender::SendEventOnCompletion(sceneObject, {"DoAction"});
}

Blackboard* MetaSystemDeepLinkController::GetAction() const {
    return ReadValue<Ref<Blackboard>>(Blackboard::Of(*sceneObject), "_action");
}

ActionType MetaSystemDeepLinkController::GetActionType() {
    // Static, so it can be asked without an instance; null then goes to ReadValue, and the answer
    // is the fallback NONE.
    return ReadValue(Instance() ? Instance()->GetAction() : nullptr, "type", ActionType::NONE);
}

bool MetaSystemDeepLinkController::LeadsHere() const {
    // Only the two types that lead into a game are compared, so sitting at a machine doesn't use
    // up a coupon link.
    const ActionType type = GetActionType();
    return (type == ActionType::ENTER_GAME || type == ActionType::UA_FEATURED_SLOT) &&
           SitsAt({.gameId = ReadValue<int>(GetAction(), "gameId")});
}

Routine MetaSystemDeepLinkController::CarryOut() {
    // Twice in a row: a popup may be about to follow the lobby, or another popup.
    for (int calm = 0; calm < 2;) {
        // Polls that find calm, a popup, calm and calm again give 1, 0, 1, 2, so the wait ends
        // after four polls, or two seconds. The shortest wait is one second.
        co_await Seconds(0.5f);
        // Tested before the lobby is, since a player at the machine isn't in the lobby. The action
        // is dropped without an analytics event.
        if (LeadsHere()) co_return BlackboardUtils::DestroyBlackboard(Blackboard::Of(*sceneObject), "_action");
        calm = CurrentSceneState() == SceneState::LOBBY && !PopupManager::Instance()->Exist() ? calm + 1 : 0;
    }
    // These only prepare the state. When the server doesn't answer, the switch below still runs
    // for the same action.
    if (GetActionType() == ActionType::UA_FEATURED_SLOT) co_await RequestUAFeaturedSlotCoroutine();
    if (GetActionType() == ActionType::UA_HOG_FTUE) co_await RequestUAHiddenObjectFTUECoroutine();

    // Fetched after the last wait: the routine doesn't suspend again from here on, so the pointer
    // isn't held while another link comes in.
    Blackboard* const action = GetAction();
    if (!action) co_return;
    const auto coupon = ReadValue<std::string>(action, "code");
    AEUtils::SendAE("client_deeplink", {{"deeplink_url", ReadValue<std::string>(action, "uri")},
                                        {"coupon_id", coupon.empty() ? Value() : Value(coupon)}});
    switch (GetActionType()) {
    case ActionType::OPEN_LINK: NativeHelper::OpenUrl(ReadValue<std::string>(action, "url")); break;
    case ActionType::COUPON_REDEEM:
        EventSender::SendGlobalMetaEvent({"RedeemCoupon", 0, ReadValue<std::string>(action, "code")});
        break;
    case ActionType::ENTER_GAME:
    case ActionType::UA_FEATURED_SLOT:
        // An unlisted game is only logged; the action is still used up at the end.
        if (const int gameId = ReadValue<int>(action, "gameId"); GetGameInfo(gameId)) {
            GoIntoGame({.gameId = gameId, .fromType = "deeplink"});
        } else {
            Log::Warning("a link leads to a game that the lobby doesn't have");
        }
        break;
    case ActionType::UA_HOG_FTUE: EventSender::SendGlobalMetaEvent({"OnHiddenObjectsPromised"}); break;
    default:
        Blackboard* const pending = BlackboardUtils::CreateBlackboard("pendingAction");
        // A copy, because "_action" is destroyed below. It joins a list, so several actions can be
        // pending, and it is there before the event tells of it.
        BlackboardUtils::CopyBlackboard(action, BlackboardUtils::GetOrCreateBlackboard(pending, "action"));
        BlackboardUtils::AddToBlackboardList(MainBlackboard::Get(), "pendingAction", pending);
        EventSender::SendGlobalMetaEvent({"OnPendingAction"});
    }
    BlackboardUtils::DestroyBlackboard(Blackboard::Of(*sceneObject), "_action");
}

Routine MetaSystemDeepLinkController::RequestUAFeaturedSlotCoroutine() {
    if (!GetAction()) co_return;
    // Kept as a value: should another link replace the action during the request, the answer is
    // still booked to the game it was asked for.
    const int gameId = ReadValue<int>(GetAction(), "gameId");
    const auto answer = co_await Ask(KorvaneClientAPI::RequestUAFeaturedSlot, {.gameId = gameId},
                                     {.unlisted = Unlisted::GoOn, .showsLoading = false});
    if (!answer) co_return;
    // The state changes before the event goes out, so that a listener reads the new slot data.
    SetGameInfoStatusUnlocked(gameId);
    UpdateSlotInfo(gameId, answer->slot);
    EventSender::SendGlobalMetaEvent({"UpdateLobbySlotInfo", 0, gameId});
}

Routine MetaSystemDeepLinkController::RequestUAHiddenObjectFTUECoroutine() {
    if (!GetAction()) co_return;
    const auto answer = co_await Ask(KorvaneClientAPI::RequestUAHiddenObjectFTUE, {},
                                     {.unlisted = Unlisted::GoOn, .showsLoading = false});
    if (answer) HiddenUniverseUaFtueEnabled.Set(true);
}

DESCRIBE(MetaSystemDeepLinkController, EventBehaviour,
         OPERATIONS(CarryOut, RequestUAFeaturedSlotCoroutine, RequestUAHiddenObjectFTUECoroutine))

}
