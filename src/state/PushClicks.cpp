/*
 * Reports the notification that brought the player in. SetPushNoticeData turns its arrival time
 * into an age, then hands it to BI_Click_PN at once if "/me" is there, and otherwise keeps it in
 * "/pushInfo". BI_Click_PN sends the event and clears that place, so that a click which waited
 * there doesn't stay behind.
 */
#include "state/PushClicks.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/host/Analytics.h"
#include "state/StateValue.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void SetPushNoticeData(PushClick click) {
    // The age is fixed here, so a wait for the login doesn't add to it: received at 1,000 and
    // handled at 61,000, it stays 60,000. An unknown time must stay 0, or it would become a huge
    // age.
    if (click.ts != 0) click.ts = TimeUtils::GetTimeStamp() - click.ts;
    if (StateValue<Ref<Blackboard>>{"/me"}()) return BI_Click_PN(click);
    Blackboard* const pushInfo = GetOrCreateBlackboard(MainBlackboard::Get(), "pushInfo");
    SetOrCreateValue(pushInfo, "type", click.type);
    SetOrCreateValue(pushInfo, "comment", click.comment);
    SetOrCreateValue(pushInfo, "ts", click.ts);
    SetOrCreateValue(pushInfo, "templateId", click.templateId);
    SetOrCreateValue(pushInfo, "couponCode", click.couponCode);
}

void BI_Click_PN(const PushClick& click) {
    Analytics::CustomEvent("client_click_pn", {{"message_type", click.type},
                                               {"comment", click.comment},
                                               {"distance_from_receiving_pn", click.ts},
                                               {"template_id", click.templateId},
                                               {"pn_id", StateValue<std::string>{"/lastNotificationId"}()},
                                               {"onesignal_id", StateValue<std::string>{"/oneSignalId"}()},
                                               {"coupon_code", click.couponCode}});
    DestroyBlackboard(MainBlackboard::Get(), "pushInfo");
}

}
