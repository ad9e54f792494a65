#pragma once

#include "analytics/BiEventUtils.h"

// Reports of the shop and of messages that need more than their columns.
namespace Korvane::BiEventUtils {

// What a bought spin of the daily wheel has paid: the server's answer.
void SendDailySpin(const ColumnSource& response);

// An in-app message that shows, and one of its buttons; none for its close button.
struct ShownMessage {
    static ShownMessage Of(const ColumnSource& info, Value trigger, std::string backgroundUrl, std::string contextId);

    int id = 0;
    Value type, name;
    Value trigger;  // an InAppMessageTriggerType
    std::string backgroundUrl, contextId;
};
void SendMessageTrigger(const ShownMessage& message, const ColumnSource& info);
void SendMessageClick(const ShownMessage& message, const ColumnSource& action);

}
