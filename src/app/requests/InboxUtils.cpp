/*
 * Reads the inbox and accepts what is in it. InboxAcceptRequest looks at the entry's fields to
 * choose between AcceptItem and AcceptBucks; both send a request, keep the answer on the main
 * blackboard and let the agent hear the end by an event. For an item, the result is applied first,
 * then what its reward type needs beyond that, then the user's synced data. Accepting notes a
 * change of the inbox record, and Load asks again when UpdateInbox doesn't take its answer.
 * ClaimAdBanner hands its answer to whoever awaits it instead of sending events.
 */
#include "app/requests/InboxUtils.h"

#include "app/errors/GlobalErrorHandler.h"
#include "app/popup/Ask.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/Recency.h"
#include "state/UserSync.h"
#include "state/games/FreeSpins.h"
#include "state/inbox/Inbox.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Bucks.h"
#include "state/shop/DailyBoost.h"
#include "state/shop/Purchases.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

namespace Korvane::InboxUtils {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// The answer becomes a child blackboard, which is returned so that the code after it can read the
// fields by name, whatever the type of the answer.
Blackboard* KeepResponse(const std::string& key, const auto& response) {
    return ClientAPI2Blackboard::SerializeChild(
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "inboxResponse"), key, response);
}

// The agent hears the event once the player has read it.
void Explain(Ref<SceneObject> agent, std::string_view key, const char* event) {
    GlobalErrorHandler::OpenErrorOKPopup(StringTableUtils::GetGlobalText(key),
                                         StringTableUtils::GetGlobalText("BUTTON_OKAY"),
                                         [=] { EventSender::SendEvent(agent, {event}); });
}

// Unlike Explain, this sends the cancellation at once, without waiting for the player to close a
// popup.
void GiveUp(Ref<SceneObject> agent, const KorvaneHTTPError& error) {
    GlobalErrorHandler::GlobalError(error);
    EventSender::SendEvent(agent, {"OnCancelAcceptInbox"});
}

// The item is spent, so the link must not be lost on a device that can't send it.
void ShareInvitation(const std::string& url) {
    // When sharing succeeds nothing more is shown. Otherwise the link goes to the clipboard, and
    // the popup tells the player that it is there.
    if (NativeHelper::ShareSNSUrl(url)) return;
    NativeHelper::CopyClipboard(url);
    GlobalErrorHandler::OpenErrorOKPopup(StringTableUtils::GetGlobalText("POPUP_INVITE_LINK_COPIED"),
                                         StringTableUtils::GetGlobalText("BUTTON_OKAY"), [] {});
}

// What the item itself has promised, whether the result is marked as one for the inbox or not.
void ApplyRewardInfo(RewardType type, int targetTier, Blackboard* response, const InboxAcceptResponse& answer) {
    const auto addSpins = [&](const char* key) {
        // Those of any other result have been added with it.
        if (ReadValue<bool>(response, "isSentToInbox"))
            AddGameSpinCount(ReadValue<int>(response, "gameId"), ReadValue<int>(response, key));
    };
    switch (type) {
    case RewardType::DAILY_BONUS_WHEEL_SPIN:
        // The answer holds a total, so it replaces the count: with 2 spins before and a total of
        // 3, the player has 3 and not 5.
        return SetDailySpinCount(ReadValue<int>(response, "totalSpinCount"), MetaJackpotType::DAILY_BONUS);
    // This and the next case follow the same rule and differ only in the key that holds the
    // number.
    case RewardType::GAME_SPIN: return addSpins("addedSpinCount");
    case RewardType::GAME_DEAL:
    case RewardType::GAME_PLAY: return addSpins("addedCount");
    case RewardType::DAILY_BOOST:
        // Taken from the typed answer, not from the blackboard. If either layer holds another kind
        // of result, the boost is left as it is.
        if (const auto* const reward = answer.inboxResult.As<RewardResult>())
            if (const auto* const boost = reward->rewardResult.As<RewardResultDailyBoost>()) {
                ApplyDailyBoostInfo(boost->dailyBoost);
                UpdateDailyBoostState();
            }
        return;
    case RewardType::TIER_UPGRADE:
        // UpdateUserSyncInfo comes only after this, so the points are stored here, ahead of the
        // tier. Without sync info they stay as they are, and the tier is still set.
        if (answer.userSyncInfo) StateValue<int64_t>{"/me/accRp"}.Set(answer.userSyncInfo->accRp);
        return TierUtils::SetTier(targetTier);
    case RewardType::INVITE_INSTALL_WITH_TIER: return ShareInvitation(ReadValue<std::string>(response, "snsInviteUrl"));
    default: return;
    }
}

// The refusals named here with a text end as a cancellation once the player has read it; those
// without a case take the general way through GiveUp.
void OnAcceptError(Ref<SceneObject> agent, const KorvaneHTTPError& error) {
    Log::Warning("Occur error in InboxAcceptRequest: {}", Value(error.errorCode).Text());
    switch (error.errorCode) {
    case Error::MERGE_CARD_ALBUM_IS_NOT_ACTIVE:
        return Explain(agent, "ERROR_MERGE_CARD_ALBUM_IS_NOT_ACTIVE", "OnCancelAcceptInbox");
    case Error::MERGE_CARD_ALBUM_INVENTORY_FULL_ERROR:
        return Explain(agent, "ERROR_MERGE_CARD_ALBUM_INVENTORY_FULL", "OnCancelAcceptInbox");
    case Error::DAILY_BOOST_ALREADY_EXIST_ERROR:
        return Explain(agent, "ERROR_DAILY_BOOST_ALREADY_EXIST", "OnCancelAcceptInbox");
    // No popup here: only the agent learns of it, and as a failure, not a cancellation.
    case Error::VIP_LOUNGE_NOT_ACTIVE_ERROR: return EventSender::SendEvent(agent, {"OnFailAcceptInbox"});
    default: return GiveUp(agent, error);
    }
}

void AcceptItem(Ref<SceneObject> agent, Blackboard* item, Callback<void()> onResponse) {
    // All that is needed of the item is read before the request. The callbacks keep these values
    // and not the item, which may have changed or gone when the answer comes.
    const auto id = ReadValue<int64_t>(item, "id");
    const bool isReward = ReadValue(item, "type", InboxTypes::UNKNOWN) == InboxTypes::REWARD;
    // Anything but a reward stays UNKNOWN, for which ApplyRewardInfo does nothing.
    const RewardType type = isReward ? ReadValue(item, "reward/type", RewardType::UNKNOWN) : RewardType::UNKNOWN;
    const int targetTier = type == RewardType::TIER_UPGRADE ? ReadValue<int>(item, "reward/targetTier") : 0;
    const auto apply = [=](const InboxAcceptResponse& answer) {
        // Must be compared before the reward is applied, which sets the tier itself. At tier 4,
        // items for tiers 3 and 4 are outgrown and one for 5 isn't; compared afterwards, that one
        // would seem outgrown too.
        const bool isOutgrown = type == RewardType::TIER_UPGRADE && GetMyTier() >= targetTier;
        Recency::NoteChange(GetInboxRecord());
        Blackboard* const response = KeepResponse(fmt::format("ID_{}", id), answer);
        ApplyInboxResult(response);
        // An outgrown upgrade is skipped, as setting its tier could put the player back to a lower
        // one.
        if (!isOutgrown) ApplyRewardInfo(type, targetTier, response, answer);
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        // The request has gone through, yet the agent hears of a failure, after the player has
        // read why. onResponse isn't called.
        if (isOutgrown) return Explain(agent, "INBOX_ITEM_TEXT_TIER_UPGRADE_ALERT", "OnFailAcceptInbox");
        EventSender::SendEvent(agent, {"OnSuccessAcceptInbox"});
        onResponse();
    };
    KorvaneClientAPI::InboxAccept({.inboxId = id}, apply,
                                  [=](const KorvaneHTTPError& error) { OnAcceptError(agent, error); });
}

void AcceptBucks(Ref<SceneObject> agent, int giftId, Callback<void()> onResponse) {
    const auto apply = [=](const SimpleResponse& answer) {
        Recency::NoteChange(GetInboxRecord());
        // The prefix differs from that of items, so gift 7 and item 7 don't overwrite each other's
        // answers.
        KeepResponse(fmt::format("GIFT_ID_{}", giftId), answer);
        EventSender::SendEvent(agent, {"OnSuccessAcceptGiftBucks"});
        onResponse();
    };
    KorvaneClientAPI::RequestBucksRedeemGift({.giftId = giftId}, apply, [=](const KorvaneHTTPError& error) {
        Log::Warning("Occur error in BucksRedeemGiftRequest: {}", Value(error.errorCode).Text());
        GiveUp(agent, error);
    });
}

}

Routine Load(Callback<void()> onLoaded, bool showsLoading) {
    const auto take = [onLoaded](const InboxListResponseV1& answer) {
        // onLoaded waits for an answer that is taken. Each repeat passes it on and shows no
        // loading.
        if (UpdateInbox(answer)) onLoaded();
        else Load(onLoaded, false).Start();  // something has changed there since it was given
    };
    co_await Ask(KorvaneClientAPI::InboxList, {}, {.showsLoading = showsLoading, .apply = take});
}

void InboxAcceptRequest(Ref<SceneObject> agent, Blackboard* inboxInfo, Callback<void()> onResponse) {
    // An entry with both fields is treated as an item. One with neither, or none at all, is only
    // logged: no request is sent, the agent hears no event and onResponse isn't called.
    if (inboxInfo && inboxInfo->GetVariable("id")) AcceptItem(agent, inboxInfo, std::move(onResponse));
    else if (inboxInfo && inboxInfo->GetVariable("giftId"))
        AcceptBucks(agent, ReadValue<int>(inboxInfo, "giftId"), std::move(onResponse));
    else Log::Error("No ItemId found.{}", agent ? agent->name : "");
}

Task<Ref<Blackboard>> ClaimAdBanner(int64_t id) {
    const Asking<InboxAdBannerClaimResponse> how{
        .refusals = {{Error::VIP_LOUNGE_NOT_ACTIVE_ERROR},
                     {Error::DAILY_BOOST_ALREADY_EXIST_ERROR, "ERROR_DAILY_BOOST_ALREADY_EXIST"}},
        .apply = [](const InboxAdBannerClaimResponse& answer) {
            UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        }};
    const auto answer = co_await Ask(KorvaneClientAPI::InboxAdBannerClaim, {.inboxAdBannerId = id}, how);
    // Kept only if there is an answer, so null tells the caller that there is no reward to give.
    co_return answer ? KeepResponse(fmt::format("INBOX_AD_{}", id), *answer) : nullptr;
}

}
