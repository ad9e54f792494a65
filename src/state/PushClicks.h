#pragma once

#include <string>

#include "core/Namespaces.h"

// The notification through which the player has come into the app, for the reports.
namespace Korvane::BlackboardQueryUtils {

struct PushClick {
    std::string type, comment;
    int64_t ts = 0;  // when the notification came, or in a report how long ago; 0 where that isn't known
    std::string templateId, couponCode;
};

// What the device tells. Before the login it waits in "/pushInfo".
void SetPushNoticeData(PushClick click);
void BI_Click_PN(const PushClick& click);

}
