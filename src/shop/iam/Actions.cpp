/*
 * Carries out the action that the server has attached to a message, a notice or a button. DoAction
 * reads the action's type and either does the work here, hands popups and scenes to the
 * follow-ups, enters a game, or passes what is left to Claim. DoActionFromOutside stands before it
 * for links and notifications and turns purchases into a visit to the shop. The small queries let
 * a caller judge an action before it is run.
 */
#include "shop/iam/Actions.h"

#include "app/messages/IAMRouter.h"
#include "app/requests/GameEntry.h"
#include "device/NativeHelper.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "events/EventSender.h"
#include "shop/Shop.h"
#include "shop/iam/Claims.h"
#include "shop/iam/FollowUps.h"
#include "state/games/Games.h"
#include "state/inbox/Notices.h"
#include "state/metagames/PokerMasters.h"
#include "views/Profiles.h"
#include "wire/enums/Notice.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using ClientModels::ActionOpenPopupType;
using ClientModels::ActionType;

namespace {

// Fills in the game and the way of entering, and keeps the rest of what the caller has set, such
// as fromType and isFavorite.
void Enter(Blackboard* action, EnterGame way) {
    way.gameId = ReadValue<int>(action, "gameId");
    way.enterType = "EnterGame";
    GoIntoGame(way);
}

// DoAction starts this without waiting for it, so it takes its parameters by value: they have to
// last beyond that call.
Routine Sell(Ref<SceneObject> owner, Ref<Blackboard> action) {
    const ShopUtils::Order order{
        ReadValue<Ref<Blackboard>>(action, "product"), owner, {.userGroupId = ReadValue<int>(action, "userGroupId")}};
    co_await ShopUtils::Buy(order);
}

}

Blackboard* GetActionOf(Blackboard* holder) {
    Blackboard* const action = ReadValue<Ref<Blackboard>>(holder, "action");
    // An action without a type reads as NONE, and so counts as no action at all.
    return ReadValue(action, "type", ActionType::NONE) > ActionType::NONE ? action : nullptr;
}

// Only ENTER_GAME counts here, although DoAction also enters a game for a favorite, the two bonus
// types and an invitation.
bool EntersGame(Blackboard* action) {
    return ReadValue<ActionType>(action, "type") == ActionType::ENTER_GAME &&
           IsGameOpen(ReadValue<int>(action, "gameId"));
}

bool OpensOnTop(Blackboard* action) {
    const auto type = ReadValue(action, "type", ActionType::NONE);
    // The ranking of top winners is recognised by its popupType alone, whatever the action's type
    // is.
    return type == ActionType::OPEN_LINK || type == ActionType::OPEN_PROFILE_POPUP ||
           ReadValue<ActionOpenPopupType>(action, "popupType") == ActionOpenPopupType::RANKING_IAM_TOP_WINNERS;
}

void DoAction(SceneObject* owner, Blackboard* action, EnterGame way) {
    using enum ActionType;
    switch (const auto type = ReadValue(action, "type", NONE)) {
    case OPEN_LINK: Device::Current().OpenUrl(ReadValue<std::string>(action, "url")); break;
    case OPEN_POPUP: OpenPopupCoroutine(owner, ReadValue<ActionOpenPopupType>(action, "popupType")).Start(); break;
    case OPEN_PROFILE_POPUP: OpenProfile(ReadValue<std::string>(action, "targetUserId"), owner, way.fromType); break;
    case CHANGE_SCENE:
        ChangeScene(ReadValue<ClientModels::ActionChangeSceneType>(action, "sceneType"), way.fromType);
        break;
    case TRIGGER_IAM:
        IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, ReadValue<int>(action, "id"));
        break;
    case COUPON_REDEEM:
        EventSender::SendGlobalMetaEvent({"RedeemCoupon", 0, ReadValue<std::string>(action, "code")});
        break;
    case OPEN_NOTICE_ACTION_POPUP:
        // The notice is looked up by id and may be gone by the time the button is pressed. Then
        // nothing opens, and the log names where the action came from.
        if (const Ref notice = GetNoticeFromID(ReadValue<int>(action, "id"))) {
            SetNoticeUserTimer(notice);
            MetaPopupUtils::OpenPopup("Popup Notice Action Scene", owner,
                                      {{"noticeInfo", notice}, {"endTimestamp", GetNoticeEndTimestamp(notice)}});
        } else {
            Log::Warning("a {} leads to a notice that isn't there", way.fromType);
        }
        break;
    case ENTER_POKER_MASTERS: EventSender::SendGlobalMetaEvent({VuzerOzuzevi::ENTER_POKER_MASTERS}); break;
    case PUSH_OFF: EventSender::SendGlobalMetaEvent({"TurnPushOff"}); break;
    case PURCHASE_PRODUCT:
    case PURCHASE_PRODUCT_WITH_GEM: Sell(owner, action).Start(); break;
    // Falls through on purpose: a favorite differs from a plain entry by this flag alone, which
    // has to be set before way is moved into Enter.
    case ENTER_GAME_FAVORITE: way.isFavorite = true; [[fallthrough]];
    case BUY_BONUS:  // which the game sells
    case BUY_COIN_BONUS:
    case OPEN_INVITE_POPUP:  // a friend calls into his game
    case ENTER_GAME: Enter(action, std::move(way)); break;
    case FACEBOOK_CONNECT: OpenPopupCoroutine(owner, ActionOpenPopupType::VIP_CLUB).Start(); break;
    case FACEBOOK_INVITE: OpenPopupCoroutine(owner, ActionOpenPopupType::INVITE_INSTALL).Start(); break;
    case OPEN_APPLICATION_SETTINGS: NativeHelper::OpenAppSettings(); break;
    default:
        // The types not listed above are offered to Claim, which returns false for one that it
        // doesn't know either. Only then is there a warning.
        if (!Claim(owner, action)) Log::Warning("a {} can't {}", way.fromType, Value(type).Text());
    }
}

void DoActionFromOutside(SceneObject* owner, Blackboard* action) {
    const auto type = ReadValue(action, "type", ActionType::NONE);
    const bool buys = type == ActionType::PURCHASE_PRODUCT || type == ActionType::PURCHASE_PRODUCT_WITH_GEM;
    // Both kinds of purchase open the shop instead, and the product named in the action isn't
    // looked at. Other types go on to DoAction, marked as "deeplink".
    if (buys) OpenPopupCoroutine(owner, ActionOpenPopupType::SHOP).Start();
    else DoAction(owner, action, {.fromType = "deeplink"});
}

}
