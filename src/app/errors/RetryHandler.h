#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/EventData.h"
#include "net/KorvaneHTTP.h"

namespace Korvane {

// Asks the player to try again when calls that must get there have failed as often as they are sent by themselves. One
// popup serves all that have failed until it is answered. Where the server was silent that happens by itself after a
// while, so that whoever isn't there goes on once it is back.
class RetryHandler : public WeakComponentSingleton<RetryHandler> {
    OBJECT(RetryHandler)

    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    void OnRetryEvent(const KorvaneHTTP::Call& call, const Hindrance& why);
    std::string ToText() const;
    void OnCustomEvent(const EventData& event);
    void OnSystemEvent(const EventData& event);
    Routine AskAgainAndAgain();

    std::vector<KorvaneHTTP::Call> containerList;  // in the order in which they have failed
    Hindrance hindrance;                           // of the last one
};

}
