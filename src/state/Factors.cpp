/*
 * Each call to TellChange sends one global meta event named CHANGED.
 */
#include "state/Factors.h"

#include "events/EventSender.h"

namespace Korvane {

void Factors::TellChange() { EventSender::SendGlobalMetaEvent({std::string(CHANGED)}); }

}
