// What reaches the player: in-app messages, notices, the inbox, links and notifications.

#include "analytics/ShopEvents.h"
#include "net/RequestState.h"
#include "state/PushClicks.h"
#include "state/inbox/InAppMessages.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

namespace {

// Reports to analytics what happens to in-app messages, client notices, inbox entries, deep links
// and push notifications. Many Text parameters are not values but names of variables, which
// ColumnSource looks up on the board of the calling task. The push report takes its data from
// STATE instead. Several actions leave without sending when the data they need is absent, and
// those with an Out contextID pass it through Filled on the way to the sender.
ACTION(BI_iam_trigger, "", Text iamInfo, Text iamTriggerType, Text iamBGURL, Out<Text> contextID) {
    const ColumnSource agent(self.board), message = agent.Child(iamInfo);
    if (!message.Has("id") || !agent.Has(iamTriggerType)) return;
    // The trigger type is looked up on the board, but iamBGURL goes out as it was handed in.
    SendMessageTrigger(ShownMessage::Of(message, agent.Any(iamTriggerType), iamBGURL, Filled(contextID)), message);
};

ACTION(BI_iam_click, "", Text iamId, Text iamType, Text iamName, Text iamTriggerType, Text componentAction,
       Text iamBGURL, Out<Text> contextID, bool isCloseButton) {
    const ColumnSource agent(self.board);
    // Only the id and the trigger type are required. The result tells the calling flow whether a
    // click was sent.
    if (!agent.Has(iamId) || !agent.Has(iamTriggerType)) return false;
    // A close button sends an empty source in place of the component's action, so a closing never
    // carries an action.
    SendMessageClick({agent.Int(iamId), agent.Text(iamType), agent.Text(iamName), agent.Any(iamTriggerType), iamBGURL,
                      Filled(contextID)},
                     isCloseButton ? ColumnSource() : agent.Child(componentAction));
    return true;
};

ACTION(BI_client_click_inbox_iam, "", Text iamIDValue, Out<Text> contextID) {
    SendInboxMessageClick(ColumnSource(self.board).Int(iamIDValue), Filled(contextID));
};

ACTION(BI_client_notice, "BI Client Notice({0}, {1})", bool isClick, Text noticeInfoValue, Out<int64_t> endTimestamp,
       Out<Text> contextID) {
    if (!ColumnSource(self.board).Child(noticeInfoValue)) return;
    // The context id is filled only after the check, so both outputs stay as they were when the
    // notice info is missing.
    Text context = Filled(contextID);
    // endTimestamp goes in with its old value and is replaced by what the sender returns.
    endTimestamp = SendBiClientNotice(self.board, isClick, noticeInfoValue, endTimestamp.Get(), context);
};
ACTION(BI_client_slb, "BI Client SLB({0})", Text slbInfoValue, Out<int64_t> endTimestamp, Out<Text> contextID) {
    if (!ColumnSource(self.board).Child(slbInfoValue)) return;
    Text context = Filled(contextID);
    endTimestamp = SendBiClientSLB(self.board, slbInfoValue, endTimestamp.Get(), context);
};

ACTION(BI_client_inbox_enter, "") {
    BeginInboxVisit();
    // The id is read after BeginInboxVisit, so the event carries the one that holds once the visit
    // has begun.
    SendAE("client_inbox_enter", {{"context_id", GetInboxEnterContextID()}});
};
ACTION(BI_Inbox_Accept, "BI Inbox Accept ({0})", RewardCauseType rewardCauseType) {
    BiEventInboxAccept(ColumnSource(self.board).Child("inboxInfo").Get(), rewardCauseType, CouponAmount::Promised);
};
ACTION(BI_compensation, "") { SendCompensation(ColumnSource(self.board).Child("inboxInfo").Get()); };
ACTION(BI_mystery_gift_trigger, "", BlackboardList rewardList) { SendGifts(rewardList, "mystery_gift"); };

ACTION(BI_deeplink, "", Text url, Text couponId) {
    SendAE("client_deeplink", {{"deeplink_url", url}, {"coupon_id", NullIfEmpty(couponId)}});
};
ACTION(BI_Clickpn, "") {
    // Without /pushInfo nothing is sent; absent texts in it go out empty.
    if (const ColumnSource push = STATE.Child("/pushInfo"))
        BI_Click_PN({push.TextOrEmpty("type"), push.TextOrEmpty("comment"), push.Long("ts"),
                     push.TextOrEmpty("templateId"), push.TextOrEmpty("couponCode")});
};

}

}
