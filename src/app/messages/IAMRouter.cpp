/*
 * Picks in-app messages for a trigger and puts them on the screen one after another. UpdateIAMInfo
 * files the stored messages by trigger; TriggerIAM picks from that index, while TriggerIAMByID
 * searches the stored list itself. Both then show the message and call Record, which counts it
 * against its limits and notes the trigger on the router's blackboard. Messages set aside wait
 * there too: OnMessageClosed opens the next of them or sends the caller the closing event, for
 * which AwaitMessages waits.
 */
#include "app/messages/IAMRouter.h"

#include <algorithm>

#include "app/messages/MessageRules.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/TimeUtils.h"
#include "ui/popup/Popup.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::SetOrCreateValue;

namespace {

constexpr std::string_view RESERVED = "reservedIamList";

void Introduce(SceneObject& iam, Blackboard* iamInfo, InAppMessageTriggerType triggerType,
               const std::string& contextID) {
    Blackboard* const board = Blackboard::Of(iam);
    SetOrCreateValue(board, "_iamInfo", Ref(iamInfo));
    SetOrCreateValue(board, "_biContextID", contextID);
    SetOrCreateValue(board, "triggerType", triggerType);
}

void ClaimInHouseAds(InAppMessageTriggerType triggerType) {
    if (IAMUtils::IsAdsTypeIamTrigger(triggerType)) KorvaneClientAPI::RequestAclClaim({});
}

}

void IAMRouter::UpdateIAMInfo() {
    inAppMessageInfoDict.clear();
    // A message with several triggers is filed under each of them. Within a trigger the order of
    // the list is kept, and TriggerIAM tries them in that order unless SortTrigger has changed it.
    for (const auto& message : BlackboardQueryUtils::GetInAppMessageList())
        for (const auto& trigger : ReadValue<BlackboardList>(message, "triggerV2List"))
            inAppMessageInfoDict[ReadValue(trigger, "type", Trigger::UNKNOWN)].push_back(message);
}

void IAMRouter::SortTrigger(Trigger targetTrigger, int gameID) {
    const auto found = inAppMessageInfoDict.find(targetTrigger);
    if (found == inAppMessageInfoDict.end()) return;
    // Pairs compare by their first member and then by the second, and the greater comes first: for
    // game 7, a message that promotes 7 with priority 1 precedes one that promotes 8 with priority
    // 99.
    const auto rank = [gameID](Blackboard* message) {
        return std::pair(ReadValue<int>(message, "promotedGameId") == gameID, ReadValue<int>(message, "priority"));
    };
    // Stable, so that messages of equal rank keep the order they had.
    std::stable_sort(found->second.begin(), found->second.end(),
                     [&](const auto& a, const auto& b) { return rank(a) > rank(b); });
}

bool IAMRouter::TriggerIAM(Trigger triggerType, const IamOpening& opening) {
    const auto found = inAppMessageInfoDict.find(triggerType);
    if (found == inAppMessageInfoDict.end()) return false;

    // All are looked at, so that the images of each are on their way.
    Blackboard* chosen = nullptr;
    std::vector<Blackboard*> reserved;
    for (Blackboard* const message : found->second) {
        // A message whose images aren't cached yet is passed over and may show at a later trigger.
        // The images are asked about after IsValidIAM, so none are fetched for a message that
        // can't show anyway.
        if (!IAMRules::IsValidIAM(message) || !IAMRules::IsVaildImages(message) ||
            !IAMRules::CheckTriggerData(message, triggerType))
            continue;
        // An ordinary message goes first and the ones that always show follow it: of A (always),
        // B, C (always) and D, B opens, A and C wait, and D is left out. Outside of popups nothing
        // is set aside, and such a message counts as an ordinary one.
        if (opening.contentsType == IamContentsType::NONE && ReadValue<bool>(message, "triggerAlwaysShow"))
            reserved.push_back(message);
        else if (!chosen) chosen = message;
    }
    if (!chosen && reserved.empty()) return false;
    // It leaves the reserved ones here, or it would show again after it is closed.
    if (!chosen) chosen = reserved.front(), reserved.erase(reserved.begin());

    ShowIAM(chosen, triggerType, opening);
    Record(chosen, triggerType);
    // The new ones go behind those that still wait from an earlier trigger.
    auto waiting = ReadValue(bb, RESERVED, BlackboardList::Empty());
    for (Blackboard* const message : reserved) waiting.push_back(message);
    SetOrCreateValue(bb, RESERVED, waiting);
    ClaimInHouseAds(triggerType);
    return true;
}

// The stored list is searched, not the index, so a message opens whatever triggers it names. Its
// images aren't asked about either; FetchMessage can wait for them beforehand.
bool IAMRouter::TriggerIAMByID(Trigger triggerType, int iamId, const IamOpening& opening, IamById how) {
    for (Blackboard* const message : BlackboardQueryUtils::GetInAppMessageList()) {
        if (ReadValue<int>(message, "id") != iamId ||
            !IAMRules::IsValidIAMbyID(message, how.usingCoolTime, how.usingExposureCount))
            continue;
        if (how.refresh) RefreshIAM(message, triggerType, opening);
        else ShowIAM(message, triggerType, opening);
        Record(message, triggerType, how);
        ClaimInHouseAds(triggerType);
        return true;
    }
    return false;
}

Task<bool> IAMRouter::ShowMessages(Component* caller, Trigger moment, std::string contextId) {
    return AwaitMessages(
        caller, [moment](const IamOpening& opening) { return Instance()->TriggerIAM(moment, opening); },
        std::move(contextId));
}

Task<bool> IAMRouter::AwaitMessages(Component* caller, std::function<bool(const IamOpening&)> open,
                                    std::string contextId) {
    // Listens before open is called, so that an event sent as early as during that call is still
    // caught.
    EventTrigger closed(caller, ON_IAM_CALLBACK);
    const Ref<SceneObject> waiting = caller->sceneObject;
    if (!Instance() || !open({waiting, contextId})) co_return false;
    // The second way out. When a message is destroyed with its screen, nobody may call
    // OnMessageClosed, and the event wouldn't come. A reference to a destroyed object tests false,
    // so this ends once the caller has no living message left, or the router itself is gone.
    WaitWhileConditionTrigger gone([waiting] {
        return Instance() && std::ranges::any_of(Instance()->openMessages, [&](const OpenMessage& each) {
                   return each.message && each.caller == waiting;
               });
    });
    co_await WaitUntilTrigger(&closed, &gone);
    co_return true;
}

void IAMRouter::TriggerTargetIam(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening) {
    if (!iamInfo) return Log::Error("IAMRouter.TriggerTargetIam failure. iamInfo is null");
    // The contents type is set back to NONE, so the message takes the ordinary prefab even if the
    // opening named another place.
    ShowIAM(iamInfo, triggerType, {opening.caller, opening.contextID, IamContentsType::NONE, opening.iamAnchor});
    // The limits weren't asked about, yet this showing counts against both of them.
    Record(iamInfo, triggerType);
}

Blackboard* IAMRouter::GetValidTriggerIAMInfo(Trigger triggerType) const {
    const auto found = inAppMessageInfoDict.find(triggerType);
    if (found == inAppMessageInfoDict.end()) return nullptr;
    // Asks neither about the images nor about the tier, so TriggerIAM may still refuse what is
    // found here.
    const auto valid = std::ranges::find_if(found->second, IAMRules::IsValidIAM);
    return valid == found->second.end() ? nullptr : *valid;
}

void IAMRouter::OnMessageClosed(SceneObject* message, bool mayBeFollowed) {
    const auto found = std::ranges::find_if(
        openMessages, [message](const OpenMessage& each) { return each.message.Get() == message; });
    // Copied before the erasing below, which makes the iterator invalid. A message that isn't in
    // the list gives a null caller.
    const Ref<SceneObject> caller = found == openMessages.end() ? nullptr : found->caller;
    // Entries whose object has been destroyed without a close are dropped along the way.
    std::erase_if(openMessages, [&](const OpenMessage& each) { return !each.message || each.message == message; });
    SetOrCreateValue(bb, "caller", caller);
    const auto contextId = ReadValue<std::string>(Blackboard::Of(*message), "_biContextID");
    // An ad that follows goes before the waiting messages, which stay reserved until a later
    // close.
    if (mayBeFollowed)
        for (const Trigger follower : {Trigger::CLOSE_INHOUSE_ADS, Trigger::CLOSE_VIDEO_ADS})
            if (TriggerIAM(follower, {caller, contextId})) return;
    // Validity is asked about anew, because a message may have ended or reached a limit since it
    // was set aside. Only one is opened per close, and it inherits the caller, so the caller hears
    // the event after the last of the chain and not in between.
    for (auto waiting = ReadValue<BlackboardList>(bb, RESERVED); !waiting.empty();) {
        Blackboard* const next = waiting[0];
        waiting->erase(waiting.begin());
        if (!IAMRules::IsValidIAM(next)) continue;
        return TriggerTargetIam(next, ReadValue(bb, "triggerType", Trigger::UNKNOWN), {caller, contextId});
    }
    OnCalleeCallback(caller);
}

void IAMRouter::OnCalleeCallback(SceneObject* caller) const { EventSender::SendEvent(caller, {ON_IAM_CALLBACK}); }

bool IAMRouter::Reload(SceneObject* iam, Blackboard* iamInfo, IamContentsType contentsType) {
    const int64_t end = iam ? IAMUtils::GetEndTimestamp(iamInfo) : -1;
    if (end < 0) return false;
    // An end of 0 means that there is none: such a message is loaded, but leaves the stored deal
    // as it is.
    if (end > 0) IAMUtils::MakeDeal(iamInfo);
    if (IamViewer* const viewer = iam->Get<IamViewer>()) viewer->LoadIAM(iamInfo, end, contentsType);
    return true;
}

void IAMRouter::ShowIAM(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening) {
    SetOrCreateValue(iamInfo, "lastTriggeredTime", TimeUtils::GetCurrentTime());
    const bool isAction = ReadValue<InAppMessageType>(iamInfo, "type") == InAppMessageType::INVISIBLE_ACTION_TRIGGER;
    const char* const asset = isAction                                                ? "IAM Action Base"
                              : opening.contentsType == IamContentsType::EVENT_OFFERS ? "IAM Event Offers Base"
                                                                                      : "IAM Base";
    SceneObject* const parent =
        opening.iamAnchor ? opening.iamAnchor.Get() : MetaPopupUtils::PopupManagerAreaTransform();
    // A negative end means that the message is over, which is handled like a prefab that couldn't
    // be made. TriggerIAM still answers true then.
    const Ref iam = IAMUtils::GetEndTimestamp(iamInfo) < 0 ? nullptr : MetaObjectUtils::MakePrefab(asset, parent);
    // Who was told that a message is coming waits for its end.
    if (!iam) return EventSender::SendEventOnCompletion(opening.caller, {ON_IAM_CALLBACK});

    // Entered before the popup opens, so that OnMessageClosed finds the caller even if the message
    // closes right away.
    openMessages.push_back({iam, opening.caller});
    SetOrCreateValue(Blackboard::Of(*iam), "iamCaller", Ref(sceneObject));
    Introduce(*iam, iamInfo, triggerType, opening.contextID);
    if (isAction) SetOrCreateValue(Blackboard::Of(*iam), "_iamComponentBB", Ref(iamInfo));
    else Reload(iam, iamInfo, opening.contentsType);
    if (!opening.iamAnchor) {
        MetaPopupUtils::OpenPopup(iam);
        // Tested again, since the object may be gone by the time OpenPopup returns.
        if (iam) Ref(iam->Get<Popup>())->IgnoreFirstClicks();
    }

    SetOrCreateValue(bb, "_iam", iam);
    if (!isAction) EventSender::SendGlobalMetaEvent({"RefreshDeal"});
    SetOrCreateValue(bb, "caller", opening.caller);
    SetOrCreateValue(bb, "biContextID", opening.contextID);
    SetOrCreateValue(bb, "iamAnchor", opening.iamAnchor);
}

void IAMRouter::RefreshIAM(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening) {
    SetOrCreateValue(iamInfo, "lastTriggeredTime", TimeUtils::GetCurrentTime());
    const auto iam = ReadValue<Ref<SceneObject>>(bb, "_iam");
    // The board is rewritten only after a successful load, so that a failed one leaves the open
    // message with its own info and context. Its entry in openMessages stays too: the caller of
    // the first opening is the one who hears of the close.
    if (Reload(iam, iamInfo, opening.contentsType)) Introduce(*iam, iamInfo, triggerType, opening.contextID);
}

void IAMRouter::Record(Blackboard* iamInfo, Trigger triggerType, IamById limits) {
    if (limits.usingCoolTime) IAMRules::SetCoolTime(iamInfo);
    if (limits.usingExposureCount) IAMRules::SetExposureCount(iamInfo);
    // OnMessageClosed reads this to open the waiting messages under the same trigger.
    SetOrCreateValue(bb, "triggerType", triggerType);
}

SceneObject* IAMUtils::GetIamCaller() {
    const auto& router = IAMRouter::Instance();
    return router ? ReadValue<Ref<SceneObject>>(router->bb, "caller") : nullptr;
}

// On false the callback is neither kept nor called here, so going on is left to whoever asked.
bool IAMUtils::OnVideoAdsEnd(Callback<void()> callback) {
    if (!IAMRouter::Instance()->TriggerIAM(InAppMessageTriggerType::CLOSE_VIDEO_ADS)) return false;
    // A video may report its end twice, the second time with nothing to give.
    if (callback) onVideoAdsCallback = std::move(callback);
    return true;
}

DESCRIBE(IAMRouter, Component, OPERATIONS(UpdateIAMInfo, OnMessageClosed, OnCalleeCallback))

}
