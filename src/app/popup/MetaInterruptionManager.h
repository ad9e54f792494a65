#pragma once

#include <set>

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/EventData.h"

namespace Korvane {

// Says when a popup that nobody has asked for may open, and keeps the reasons why none may. Content gives and takes
// them.
class MetaInterruptionManager : public WeakComponentSingleton<MetaInterruptionManager> {
    OBJECT(MetaInterruptionManager)

    static bool IsInterrupting() { return Instance() && !Instance()->keywords.empty(); }
    // Whether one may now: beside a machine it comes between two turns, also those of auto spin, and nowhere over
    // another popup or what is just being told. Who finds so opens it in the same frame, so they come one by one.
    static bool MayOpenUnasked();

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
