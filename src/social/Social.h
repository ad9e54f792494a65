#pragma once

// What other features may ask of the inbox, the friends and the kudos. Their screens are opened by name: "Inbox Scene",
// "Friends Scene", "Popup Invite Friends Scene".
#include "social/kudos/KudoEventManager.h"
