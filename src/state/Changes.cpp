/*
 * Numbers each Tell, so that of several in one frame the last alone sends the event.
 */
#include "state/Changes.h"

#include "engine/object/World.h"
#include "engine/ui/pointer/InputRouter.h"
#include "events/EventSender.h"

namespace Korvane {

namespace {

int changes = 0;

void TellOf(int change) {
    if (change != changes) return;  // a later one tells of it
    // Checks again each frame; after a newer Tell the older number returns above.
    if (InputRouter::IsPressing()) return World::RunNextFrame([=] { TellOf(change); });
    EventSender::SendGlobalMetaEvent({std::string(Changes::EVENT)});
}

}

void Changes::Tell() {
    World::RunNextFrame([change = ++changes] { TellOf(change); });
}

}
