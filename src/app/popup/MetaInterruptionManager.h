#pragma once

#include <set>

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/time/Routine.h"
#include "graph/EventData.h"

namespace Korvane {

// What comes without having been asked for.
enum class Unasked {
    Offer,   // a popup that sells something
    Popup,   // any other
    Banner,  // over the machine's title: a mission that is done, a new level
    Gossip,  // a toast of what others have won or like
    Toast,   // any other: they have a place of their own, over popups too
};

// Says when it may come, and keeps what is just being told as the reasons why it may not. Content gives and takes such
// reasons too.
class MetaInterruptionManager : public WeakComponentSingleton<MetaInterruptionManager> {
    OBJECT(MetaInterruptionManager)

    static bool IsInterrupting() { return Instance() && !Instance()->keywords.empty(); }
    static bool MayCome(Unasked what);
    // Until it may. Who has waited brings it in the same frame, so they come one by one.
    static Routine Await(Unasked what);

    void Interrupt(std::string key);
    void Release(std::string key);
    void ReleaseAll();
    std::vector<std::string> GetInterruptingKeywords() const { return {keywords.begin(), keywords.end()}; }

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSystemEvent(const EventData& event);

    std::set<std::string> keywords;
};

// Such a reason, for as long as it lives.
class MetaInterruption {
public:
    explicit MetaInterruption(std::string reason);
    MetaInterruption(const MetaInterruption&) = delete;
    ~MetaInterruption();

private:
    std::string reason;
};

}
