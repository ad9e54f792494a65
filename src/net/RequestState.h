#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

// What requests tell of the session and the device by themselves.
namespace Korvane::BlackboardQueryUtils {

// All requests to the chat server share one dictionary. None before the login.
Dictionary<std::string, std::string> GetChatRequestHeaders();
// Whether the device shows the game's notifications: "ON" or "OFF".
const char* GetDevicePushSetting();
// What links the requests and analytics events of one visit to the inbox; made on first use.
void BeginInboxVisit();
std::string GetInboxEnterContextID();

}
