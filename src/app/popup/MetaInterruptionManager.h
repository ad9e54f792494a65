#pragma once

#include <set>

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/EventData.h"

namespace Korvane {

// Keeps the reasons for which nothing around the games may open a popup by itself now. Content gives and takes them.
class MetaInterruptionManager : public WeakComponentSingleton<MetaInterruptionManager> {
    OBJECT(MetaInterruptionManager)

    static bool IsInterrupting() { return Instance() && !Instance()->keywords.empty(); }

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
