/*
 * Carries the acceptance of a tapped inbox row from the tap to the removal of its entry.
 * OnAcceptCoroutine locks input, describes the row's first entry into cellData and takes the path
 * for ad banners, other banners or items. Items go through a request, its answer, the success step
 * of their kind and the removal from list and state. The steps share row, cellData and
 * needsReload, which works because the cover lets one acceptance run at a time. Once input is
 * locked, a normal end and an exception both lead to OnFinishAccept, which unlocks it and tells
 * the owner to reload or refresh.
 */
#include "social/inbox/InboxRectController.h"

#include "analytics/ShopEvents.h"
#include "app/ads/VideoAdsController.h"
#include "app/messages/IAMRouter.h"
#include "app/messages/MessageFetching.h"
#include "app/requests/InboxUtils.h"
#include "core/events/MessageDispatcher.h"
#include "core/host/MetaSystem.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "net/RequestState.h"
#include "slot/engine/sound/GSManager.h"
#include "social/inbox/InboxCellController.h"
#include "social/inbox/Recycling_InboxItems.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "state/UserSync.h"
#include "state/inbox/InAppMessages.h"
#include "state/inbox/Inbox.h"
#include "state/metagames/PrizeLists.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/PointFlight.h"
#include "wire/messages/Inbox.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

void InboxRectController::SetUp() {
    OnMetaEvent("OnMakeResultPopup", &InboxRectController::OnMakeResultPopup);
    OnEvent("OnOpenCommonRewardPopup", [this] { needsReload = true; });
    OnMetaEvent("OnCollectCommonRewards", [this] {  // some may have come here
        // While an acceptance runs the reload is only noted, as row still has to point at the same
        // group. OnFinishAccept sends it later.
        if (IsAcceptable()) EventSender::SendEvent(ownerInboxController, {"ReloadInbox"});
        else needsReload = true;
    });
    OnEvent("OnSuccessPurchase", [this] { needsReload = true; });  // any purchase opens the button for all coins
}

// The cover is also the lock that IsAcceptable reads, so a call with false must be followed by one
// with true, or no row can be accepted again.
void InboxRectController::SetRectInteraction(bool isOn) {
    cover->SetActive(!isOn);
    if (isOn) ReleaseBackButton();
    else HoldBackButton([] {});
}

Routine InboxRectController::OnAcceptCoroutine(int acceptedRow) {
    // A tap during another acceptance is dropped, not queued.
    if (!IsAcceptable()) co_return;
    SetRectInteraction(false);
    MetaSystem::BackupUserSyncInfo();
    Write("_biContextID", BiEventUtils::GenerateContextID());
    row = acceptedRow;
    try {
        // Stands inside the try because it throws for an entry without a known kind, and input is
        // locked by now.
        TakeFirstEntry();
        if (IsInboxAdBanner(cellData->inboxInfo)) co_await OnAcceptInboxAdBannerCoroutine();
        else if (IsInboxBanner(cellData->inboxInfo)) co_await OnAcceptInboxBannerCoroutine();
        else co_await OnAcceptInboxItemsCoroutine();
    } catch (...) {
        // How far the acceptance came is unknown here, so the list is loaded anew. OnFinishAccept
        // has to run before the rethrow, or the cover would stay up.
        needsReload = true;
        OnFinishAccept();
        throw;
    }
    OnFinishAccept();
}

// Called again for each further entry of a group: RemoveEntry has taken the former one off the
// front by then. The group's size includes the entry itself, so the last one has a groupCount of
// 1.
void InboxRectController::TakeFirstEntry() {
    const InboxGroup& group = list->GetGroup(row);
    cellData = DescribeInboxEntry(*group.front(), static_cast<int>(group.size())).value();
    Write("inboxInfo", cellData->inboxInfo);
    Write("eventId", cellData->eventId);
}

void InboxRectController::OnFinishAccept() {
    // From here on OnMakeResultPopup ignores new popups, as they no longer belong to an
    // acceptance.
    cellData.reset();
    ApplyUserSyncInfo(true);
    SetRectInteraction(true);
    // Sent after unlocking, so that a listener finds the inbox acceptable again. The exchange
    // clears the flag, and one wish leads to one reload here.
    EventSender::SendEvent(ownerInboxController,
                           {std::exchange(needsReload, false) ? "ReloadInbox" : "RefreshInboxItem"});
}

Routine InboxRectController::OnAcceptInboxItemsCoroutine() {
    ClearScratcherPrizeInfo(&Board());
    for (isFirstReward = true;; isFirstReward = false) {
        // Set up before the acceptance, since the popups send their event while that still runs. A
        // new one in each round keeps an earlier event from counting twice.
        EventTrigger next(this, "AcceptNextInboxItem");
        // A group of three runs with counts 3, 2 and 1 and stops after the last. Without this
        // check TakeFirstEntry could take up a different group, because the row goes with its last
        // entry.
        const bool hasMore = cellData->groupCount > 1;
        if (!co_await OnAcceptInboxItemCoroutine() || !hasMore || !next.IsTrigger()) break;
        isAuto = next.EventData->value.To<bool>();
        TakeFirstEntry();
    }
}

// Gives false where the entry stays in its row: the kind's own check refused, or the request was
// canceled. Either ends the run through the group.
Task<bool> InboxRectController::OnAcceptInboxItemCoroutine() {
    if (cellData->kind->checkExtra && !co_await cellData->kind->checkExtra(this)) co_return false;
    const std::string outcome = co_await RequestAccept();
    if (outcome == "OnCancelAcceptInbox") {
        needsReload = true;  // it may be gone
        Log::Info("Inbox accept canceled. inboxId: {}", cellData->Amount("id"));
        co_return false;
    }
    if (outcome == "OnSuccessAcceptInbox") co_await OnAcceptSuccessCoroutine();
    if (outcome == "OnSuccessAcceptGiftBucks") {
        needsReload = true;  // the list tells how many there are now
        GSManager::Play("UI_Coin_Add");
        // The amount is in hundredths: 250 goes into the text as 2.5, where a whole-number
        // division would give 2.
        co_await ShowMessage(
            StringTableUtils::GetGlobalText("INBOX_BUCKS_RECEIVED", {cellData->Amount("freeBucks") / 100.0}));
    }
    co_await RemoveEntry();
    co_return true;
}

Task<std::string> InboxRectController::RequestAccept() {
    const MetaPopupUtils::LoadingCover loading;
    // Listens before the request goes out, so that an answer given at once isn't missed. The
    // loading cover lasts until this coroutine returns.
    EventsTrigger answered(
        this, {"OnSuccessAcceptInbox", "OnFailAcceptInbox", "OnCancelAcceptInbox", "OnSuccessAcceptGiftBucks"});
    InboxUtils::InboxAcceptRequest(sceneObject, cellData->inboxInfo);
    co_await WaitUntilTrigger(&answered);
    co_return answered.triggerEvent;
}

Routine InboxRectController::OnAcceptSuccessCoroutine() {
    // Has to come before the kind's step, which reads the response through GetResponseInfo.
    Write("response", Ref(BiEventUtils::GetInboxResponse(cellData->inboxInfo)));
    BiEventUtils::BiEventInboxAccept(cellData->inboxInfo, cellData->Get<RewardCauseType>("rewardCauseType"));
    needsReload = needsReload || Read<bool>("response/isSentToInbox", false);
    // The row may have no cell at the moment; then the effects are left out and the rest goes on.
    if (SceneObject* const cell = list->GetRow(row)) {
        if (cellData->disappearType == InboxCellData::COINS) CoinShower::Start(*cell);
        if (cellData->disappearType == InboxCellData::POINTS)
            FlyPoints(*this, cell->WorldPosition(), ownerInboxController->Find("Anchor/Title Area")->WorldPosition(),
                      {.count = 6});
    }
    for (const char* const update : {"UpdateNaviCredit", "UpdateNaviGem"})
        MessageDispatcher::Dispatch("OnCreditEvent", {update, 0, true});

    // A kind's own step replaces the tier check and isn't added to it, so a step that needs the
    // check calls it itself, as RingCoins does.
    if (cellData->kind->onAcceptSuccess) co_await cellData->kind->onAcceptSuccess(this);
    else co_await MetaCommonRewardUtils::CheckTierUpCoroutine(sceneObject);
}

// The popups of a group go on from each other.
void InboxRectController::OnMakeResultPopup(const EventData& event) {
    if (!cellData || event.value.IsNone()) return;
    const auto popup = event.value.To<Ref<SceneObject>>();
    Blackboard* const board = Blackboard::Of(*popup);
    if (cellData->String("groupId").empty()) return;
    // The scratcher result goes to this controller's board first and from there to the popup. The
    // board outlasts the single popup, and OnAcceptInboxItemsCoroutine clears the info before a
    // new run.
    if (const auto scratched = ReadValue<Ref<Blackboard>>(board, "_scratcherRewardResult")) {
        SetScratcherPrizeInfoFromRewardResult(&Board(), scratched);
        SetScratcherPrizeInfo(board, &Board(), true);
    }
    // In a group of three the popups get 2, 1 and 0.
    BlackboardUtils::SetOrCreateValue(board, "_remainingCount", cellData->groupCount - 1);
    BlackboardUtils::SetOrCreateValue(board, "_isFirst", isFirstReward);
    // The first popup of a run is never automatic, even if isAuto is still set from an earlier
    // group.
    BlackboardUtils::SetOrCreateValue(board, "_isAuto", !isFirstReward && isAuto);
}

Routine InboxRectController::RemoveEntry() {
    // The cell vanishes only with its last entry; otherwise it stays to show the next one of the
    // group.
    if (SceneObject* const cell = list->GetRow(row); cell && cellData->groupCount == 1) {
        cell->Get<InboxCellController>()->Disappear();
        co_await Seconds(0.2f);
    }
    if (!cellData->inboxInfo) {  // another answer has replaced all entries meanwhile
        needsReload = true;
        co_return;
    }
    list->RemoveFirstOf(row);
    RemoveInboxEntry(cellData->inboxInfo);
}

Task<bool> InboxRectController::InboxItemCheckViewAdCoroutine(InAppMessageTriggerType trigger, std::string contextId) {
    const auto placement = Read<std::string>("/videoAdsPlacementNames/inbox", "");
    const auto reward = cellData->Get<Ref<Blackboard>>("reward");
    const auto report = [&](const char* action, const char* adType, const std::string& where) {
        BiEventUtils::SendBiClientVideoAd(action, adType, where, contextId, reward, bool(reward));
    };
    // An ad banner may show a video even where the setting turns videos off for other entries.
    const bool mayBeVideo = IsInboxAdBanner(cellData->inboxInfo) || Read<bool>("/values/misc/VIDEO_ADS_ENABLED", false);
    const char* shown = "no_video";
    if (Read<bool>("/values/misc/INHOUSE_ADS_ENABLED", false)) {
        report("click", "inhouse", "");
        if (co_await IAMRouter::ShowMessages(this, trigger, contextId)) shown = "inhouse";
    } else if (mayBeVideo && VideoAdsController::ShowVideoAds(placement, sceneObject)) {
        shown = "ironsource";
        report("click", shown, placement);
        // Breaking off the video skips the "complete" report and is the one way to false. With no
        // ad at all, "no_video" is reported as complete and the answer is true.
        if (!co_await VideoAdsController::WaitForReward(sceneObject)) co_return false;
    }
    report("complete", shown, placement);
    co_return true;
}

Routine InboxRectController::OnAcceptInboxAdBannerCoroutine() {
    if (!co_await InboxItemCheckViewAdCoroutine(InAppMessageTriggerType::INHOUSE_ADS_FOR_INBOX_AD_BANNER,
                                                GetInboxEnterContextID()))
        co_return;
    const Ref<Blackboard> response = co_await InboxUtils::ClaimAdBanner(cellData->Amount("id"));
    if (!response) co_return;
    const BlackboardList rewards{ReadValue<Ref<Blackboard>>(response, "rewardResult")};
    co_await PopupView::AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true));
    // With a maxClickCount of 3 the banner stays after a clickCount of 2 and goes at 3.
    if (ReadValue<int>(response, "clickCount") >= cellData->Count("maxClickCount")) co_await RemoveEntry();
}

Routine InboxRectController::OnAcceptInboxBannerCoroutine() {
    // Read before the first wait, because cellData reads from the entry and that may be replaced
    // while the message is fetched or shown.
    const int messageId = cellData->Count("inAppMessageId");
    const bool isNews = cellData->Get<InboxBannerTypes>("inboxBannerType") == InboxBannerTypes::NEWS;
    const int64_t id = cellData->Amount("id");
    if (!GetIAMBlackboard(messageId) && !co_await IAMUtils::FetchMessage(messageId)) co_return;
    const std::string contextId = GetInboxEnterContextID();
    BiEventUtils::SendInboxMessageClick(messageId, contextId);

    const auto open = [messageId](const IamOpening& opening) {
        return IAMRouter::Instance()->TriggerIAMByID(InAppMessageTriggerType::UNKNOWN, messageId, opening);
    };
    if (!co_await IAMRouter::AwaitMessages(this, open, contextId)) co_return;
    // Marked as watched so that CreateItemList leaves the news out from now on; RemoveEntry only
    // takes away the present row.
    if (isNews) SetWatchedInboxBannerItem(id);
    if (isNews) co_await RemoveEntry();
    else needsReload = true;  // what was bought there may have come to the inbox
}

DESCRIBE(InboxRectController, View, FIELDS(ownerInboxController, list, cover))

}
