/*
 * Decides whether accepting a reward may go on to the server, and shows the result once it has
 * answered. The check runs first and may lead through an ad, a purchase, an invitation or a look
 * at the game; a false from it stops the accept. The display then works from two sources: the type
 * promised in the entry chooses the way, and the response holds what was given. Popups are awaited
 * one after the other, except for the booster offer, which stays open while the accept continues.
 */
#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "events/Trigger.h"
#include "net/RequestState.h"
#include "social/inbox/InboxRectController.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "state/rewards/RewardKinds.h"
#include "state/rewards/RewardLetters.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"

// What comes before and after the server's answer when a reward in the inbox is accepted.
namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// UNKNOWN when the entry names no type. Such an entry matches none of the special cases by type.
RewardType GetPromisedType(const InboxCellData& cell) { return cell.Get("reward/type", RewardType::UNKNOWN); }

// Whether the popup has sent that event before it was closed.
Task<bool> AskInPopup(InboxCellKind::Agent agent, std::string scene, std::string yesEvent) {
    const InboxCellData& cell = agent->CellData();
    // The trigger has to exist before the popup, or an event sent while it is open would be
    // missed. The popup's own answer isn't used: closing it without the event means no.
    EventTrigger agreed(agent->sceneObject, yesEvent);
    co_await agent->ShowPopup(scene, {{"_rewardInfo", cell.Get<Ref<Blackboard>>("reward")},
                                      {"_inboxInfo", cell.inboxInfo},
                                      {"_biContextID", GetInboxEnterContextID()}});
    co_return agreed.IsTrigger();
}

Routine OpenBoostTransitionCoroutine(InboxCellKind::Agent agent) {
    // The back button is off for the half second of waiting as well as for the popup, so the
    // player can't leave in between. Both calls belong together: without the second it would stay
    // off.
    MetaObjectUtils::EnableBackButton(false);
    co_await Seconds(0.5f);
    co_await agent->ShowPopup("Popup Coin Booster Transition Scene");
    MetaObjectUtils::EnableBackButton(true);
}

// The accept goes on below the offer: the coupon has been paid for.
Routine InboxItemCheckVoucherBoosterCoroutine(InboxCellKind::Agent agent) {
    // Looks for a booster that matches the price of the coupon. Without one there is no transition
    // and no offer, and the accept just continues.
    const Ref booster = GetPriceMatchProduct(agent->CellData().Get<double>("reward/product/price"),
                                             ShopType::VOUCHER_BOOSTER, ItemType::VOUCHER_BOOSTER);
    if (!booster) co_return;
    co_await OpenBoostTransitionCoroutine(agent);
    // The response of the purchase just made, so this may only run after the voucher popup has
    // reported success. The credits come from the first item of its result list.
    Blackboard* const bought = ItemAt(StateValue<BlackboardList>{"/purchaseResponse/itemUseResultList"}(), 0);
    agent->OpenPopup("Popup Voucher Booster Scene",
                     {{"product", booster},
                      {"contextId", agent->GetContextId()},
                      {"targetPurchaseID", StateValue<int>{"/purchaseResponse/purchaseId"}()},
                      {"purchasedCredit", ReadValue<int64_t>(bought, "earnCredit")},
                      {"isInbox", false}});
}

Task<bool> RedeemVoucher(InboxCellKind::Agent agent) {
    AEUtils::SendAE("client_redeem_voucher", {{"context_id", GetInboxEnterContextID()}});
    // Without a purchase the entry stays in the inbox, and no booster is offered.
    if (!co_await AskInPopup(agent, "Popup Voucher Scene", "OnSuccessPurchase")) co_return false;
    co_await InboxItemCheckVoucherBoosterCoroutine(agent);
    co_return true;
}

Task<bool> CheckReward(InboxCellKind::Agent agent) {
    const InboxCellData& cell = agent->CellData();
    // The ad comes before the other checks, so a player who doesn't get through it isn't asked to
    // buy or invite. Without the flag the coroutine isn't started at all.
    if (cell.Get<bool>("reward/viewAd") && !co_await agent->InboxItemCheckViewAdCoroutine(
                                               InAppMessageTriggerType::INHOUSE_ADS_FOR_INBOX, agent->GetContextId()))
        co_return false;
    const RewardType type = GetPromisedType(cell);
    if (type == RewardType::PURCHASE_COUPON) co_return co_await RedeemVoucher(agent);
    if (type == RewardType::INVITE_INSTALL_WITH_TIER)
        co_return co_await AskInPopup(agent, "Popup VIP Invitation Scene", "OnSuccessInvite");
    // A reward that leads into a game is accepted only if the game's check agrees, since otherwise
    // it would be used up with nothing to play.
    if (RewardKind::Of(type).result == RewardKind::Result::EnterGame)
        co_return co_await InboxCellCheckGameCoroutine(agent);
    co_return true;
}

// The daily delivery comes first if there is one to show, and the reward itself after it. Each of
// the special types returns on its own, so that the general display at the end doesn't show the
// same reward again.
Routine ShowReward(InboxCellKind::Agent agent) {
    using namespace MetaCommonRewardUtils;
    const auto delivery = ReadValue<Ref<Blackboard>>(agent->GetResponseInfo(), "dailyDeliveryInfo");
    if (delivery && CheckShowDailyDeliveryPopup(delivery))
        co_await OpenDailyDeliveryPopupCoroutine(agent->sceneObject, delivery);
    // It was promised without what has multiplied it since.
    if (GetPromisedType(agent->CellData()) == RewardType::CREDIT_WITH_MULTIPLIER) {
        // The response itself is the single item of the list, so the popup shows the amount the
        // server gave rather than that of the entry.
        const BlackboardList grown{agent->GetResponseInfo()};
        co_await PopupView::AnswerOf(OpenCommonRewardResultPopup(agent->sceneObject, grown, false));
        // Checked after the popup has closed, so that a rise in tier isn't shown over the reward.
        co_return co_await CheckTierUpCoroutine(agent->sceneObject);
    }
    if (GetPromisedType(agent->CellData()) == RewardType::TIER_UPGRADE)
        co_return co_await ShowTierUp(agent->sceneObject);
    co_await RewardResultProcessCoroutine(agent->sceneObject, GetPromisedType(agent->CellData()), false, "inbox");
}

}

const InboxCellKind InboxCellDataReward{
    .describe = RewardLetters::DescribeInboxReward, .checkExtra = CheckReward, .onAcceptSuccess = ShowReward};

}
