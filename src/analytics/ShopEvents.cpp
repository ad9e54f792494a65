/*
 * Reports bought spins of the daily wheel and what the player does with in-app messages, inbox
 * banners and deals. For an in-app message, ShownMessage::Of captures its data once, and the same
 * value then serves SendMessageTrigger when it shows and SendMessageClick when it is answered. The
 * banner and the deal are known only by id, so their senders look the message up and send nothing
 * if it isn't found.
 */
#include "analytics/ShopEvents.h"

#include "state/inbox/InAppMessages.h"
#include "wire/enums/Notice.h"

namespace Korvane::BiEventUtils {

using ClientModels::InAppMessageTriggerType;

void SendDailySpin(const ColumnSource& response) {
    SendWithLevelMultiplier(
        "client_purchased_wheel",
        {{"earn_coin", response.Long("earnCredit")}, {"remain_wheel_count", response.Int("wheelBonus/spinCount") + 1}},
        "wheel");
}

ShownMessage ShownMessage::Of(const ColumnSource& info, Value trigger, std::string backgroundUrl,
                              std::string contextId) {
    // The values follow the order in which ShownMessage declares its fields, so the two must
    // change together. The context id is settled here, once, which lets the trigger and the click
    // of one message carry the same id.
    return {info.Int("id"),     info.Text("type"),        info.Text("name"),
            std::move(trigger), std::move(backgroundUrl), FillContextID(contextId)};
}

void SendMessageTrigger(const ShownMessage& message, const ColumnSource& info) {
    // A message without an id or without a trigger is not reported. SendMessageClick skips those
    // without a trigger as well, so no click appears for a message that had none.
    if (!info.Has("id") || message.trigger.IsNone()) return;
    const auto* const trigger = message.trigger.As<InAppMessageTriggerType>();
    SendWithLevelMultiplier("client_iam_trigger",
                            {{"iam_id", message.id},
                             {"iam_type", message.type},
                             {"iam_name", message.name},
                             {"iam_trigger_type", message.trigger.Text()},
                             {"is_action", !trigger || *trigger == InAppMessageTriggerType::UNKNOWN},
                             {"context_id", message.contextId},
                             {"image_url", message.backgroundUrl},
                             {"game_id", info.Int("promotedGameId")},
                             {"priority", info.Int("priority")}},
                            "coin");
}

void SendInboxMessageClick(int messageId, const std::string& contextId) {
    if (const ColumnSource message = BlackboardQueryUtils::GetIAMBlackboard(messageId))
        SendAE("client_click_inbox_iam",
               {{"iam_id", messageId}, {"iam_type", message.Text("type")}, {"context_id", contextId}});
}

void SendDealClick(int messageId, const std::string& contextId) {
    const ColumnSource message(BlackboardQueryUtils::GetIAMBlackboard(messageId));
    if (!message) return;
    const int minutes = message.Int("userTimerMin");
    // The player's own timer counts only if it is switched on and has a length. With the flag set
    // and 0 minutes, the start is the message's "startTimestamp", though "use_user_timer" still
    // reports true.
    const bool hasTimer = message.Flag("useUserTimer") && minutes > 0;
    SendAE("client_click_deal", {{"context_id", contextId},
                                 {"iam_id", messageId},
                                 {"iam_start_timestamp", hasTimer ? BlackboardQueryUtils::GetIAMUserTimer(message.Get())
                                                                  : message.Long("startTimestamp")},
                                 {"iam_end_timestamp", BlackboardQueryUtils::GetEndTimestamp(message.Get())},
                                 {"use_user_timer", message.Flag("useUserTimer")},
                                 {"user_timer_min", minutes}});
}

void SendMessageClick(const ShownMessage& message, const ColumnSource& action) {
    if (message.trigger.IsNone()) return;
    // A button whose type is NONE only closes the message: it gives "is_action" true but "action"
    // "close". Without a button, the test of `action` stops its type from being read, and the
    // report says false and "close".
    const bool leadsOn = action && action.Enum<ClientModels::ActionType>("type") != ClientModels::ActionType::NONE;
    SendAE("client_iam_click", {{"iam_id", message.id},
                                {"iam_type", message.type},
                                {"iam_trigger_type", message.trigger.Text()},
                                {"iam_name", message.name},
                                {"context_id", message.contextId},
                                {"image_url", message.backgroundUrl},
                                {"is_action", bool(action)},
                                {"action", leadsOn ? "click" : "close"}});
}

}
