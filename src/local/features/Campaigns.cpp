#include "local/Feature.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"

// The messages are all in the catalogue, and don't change with what the player does.
namespace Korvane::Local {

namespace {

const Feature CAMPAIGNS{
    {"/v0/behavior_event/trigger", Accept<BehaviorEventTriggerRequest, BehaviorEventTriggerResponse>}};

}

}
