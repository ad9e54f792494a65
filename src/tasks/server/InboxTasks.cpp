// The inbox, and the server's in-app messages.

#include "app/messages/Campaigns.h"
#include "app/messages/IAMRouter.h"
#include "app/requests/InboxUtils.h"
#include "state/games/SlotBanners.h"
#include "state/inbox/InAppMessages.h"
#include "state/inbox/Inbox.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Session.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

void UpdateTriggers() {
    if (IAMRouter::Instance()) IAMRouter::Instance()->UpdateIAMInfo();
}

void TakeInbox(const InboxListResponseV1& answer) { UpdateInbox(answer); }

// clang-format off
const ServerTask INBOX_TASKS[] = {
    {"InboxList", "Request InboxList", KorvaneClientAPI::InboxList, {}, {TakeInbox}, {.first = LogCode}},
    {"RequestInboxCollectAll", "Request Inbox Collect All", KorvaneClientAPI::InboxCollectAllRequest,
        {{"maxInboxId", [] { return Value(GetMaxInboxId()); }}}, {SyncUser, ApplyUser}, {.first = LogCode}},
    {"RequestCampaignList", "Request Campaign List", KorvaneClientAPI::RequestCampaignList, {}, {Campaigns::Update}},
};
// clang-format on
const ServerTasks<INBOX_TASKS> INBOX_CLASSES;

// It doesn't wait: the outcome comes as an event.
ACTION(InboxAccept, "Accept Inbox {0}", Board inboxInfo) {
    InboxUtils::InboxAcceptRequest(self.sceneObject, inboxInfo);
};

ACTION(RequestInAppMessasgeInfo, "Request Iam Info Of {0}", int requestIAMID, Out<InAppMessageTriggerType> saveAstype,
       Out<Board> saveIamInfo) {
    const auto replace = [=](const InAppMessageInfoResponse& answer) {
        // Stays UNKNOWN when the answer has no message or the message has no trigger. Without a
        // message, saveIamInfo isn't written either, and a copy that is already listed remains.
        saveAstype = InAppMessageTriggerType::UNKNOWN;
        if (!answer.inAppMessage) return;
        // The old copy goes before the new one is added, so that the message isn't listed twice.
        // The triggers are renewed after both, to take in the finished list.
        RemoveIAMBlackboardById(requestIAMID);
        AddInAppMessage(*answer.inAppMessage);
        UpdateTriggers();
        // The graph gets the type of the first trigger, however many the message has.
        if (!answer.inAppMessage->triggerV2List.empty()) saveAstype = answer.inAppMessage->triggerV2List[0].type;
        saveIamInfo = Board(GetIAMBlackboard(requestIAMID));
    };
    return Serve(self, KorvaneClientAPI::InAppMessageInfoRequest, {.iamId = requestIAMID}, {replace});
};

// The coins are left to whoever shows them coming.
ACTION(InAppMessageClaimVideoAds, "IAM Video Ads Claim", At<int> iamIDValue, Out<int64_t> earnCredit) {
    // Reset first, so that a reward of another type or a failed request yields 0 and not the coins
    // of an earlier run.
    earnCredit = 0;
    const auto count = [=](const Answer& answer) {
        const auto type = ReadValue(answer.agent, "rewardResult/rewardType", RewardType::UNKNOWN);
        if (type == RewardType::CREDIT || type == RewardType::CREDIT_WITH_MULTIPLIER)
            earnCredit = ReadValue<int64_t>(answer.agent, "rewardResult/credit");
    };
    // The order counts: Into("") stores the answer on the task's blackboard, and count then reads
    // the reward's type and credit from there.
    return Serve(self, KorvaneClientAPI::IAMVideoAdsCliam, {.iamId = *iamIDValue}, {Into(""), count});
};

}

}
