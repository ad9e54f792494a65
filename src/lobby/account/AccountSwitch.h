#pragma once

#include "events/EventSender.h"
#include "wire/messages/Common.h"

namespace Korvane {

// For when the server has chosen whose the next login is.
inline void LogInAnew(const ClientModels::SimpleResponse&) {
    EventSender::SendGlobalEvent("OnSystemEvent", {"SystemReset"});
}

}
