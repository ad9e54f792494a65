// Components that content places, and that only report.

#include "analytics/BiEventUtils.h"
#include "core/events/InternalEventRouter.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "core/singleton/ComponentSingleton.h"
#include "graph/machines/StateReceiver.h"

namespace Korvane {

namespace {

using AEUtils::SendAE;
using BiEventUtils::STATE;

// The operation takes no arguments: it reads the game and the highest bet from the state when it
// is called, and either is sent as 0 if it is missing.
class BIBehaviourEvent : public Component {
    OBJECT(BIBehaviourEvent)

    void client_click_max_bet() {
        SendAE("client_click_max_bet",
               {{"game_id", STATE.Int("./game/gameId")}, {"bet", STATE.Long("./maxBetCredit")}});
    }
};
DESCRIBE(BIBehaviourEvent, Component, OPERATIONS(client_click_max_bet))

// Every popup that opens or closes.
class PopupAnalyticsManager : public ComponentSingleton<PopupAnalyticsManager> {
    OBJECT(PopupAnalyticsManager)

    void OnCreate() override {
        // Both handlers end in Report and differ only in the type that they pass.
        InternalEventRouter::Instance().Register("PopupOpen", Bind(this, &PopupAnalyticsManager::OnOpenMetaPopup));
        InternalEventRouter::Instance().Register("PopupClose", Bind(this, &PopupAnalyticsManager::OnCloseMetaPopup));
    }

private:
    void OnOpenMetaPopup(const EventRouterData& popup) { Report("open", popup); }
    void OnCloseMetaPopup(const EventRouterData& popup) { Report("close", popup); }

    static void Report(const char* type, const EventRouterData& popup) {
        // The guid is sent as the context id; a popup without one isn't reported.
        if (!popup.guid.empty())
            SendAE("client_popup", {{"popup_name", popup.objName}, {"type", type}, {"context_id", popup.guid}});
    }
};
DESCRIBE(PopupAnalyticsManager, Component)

// How smoothly the lobby and each game have run, and what their loads took. It stands beside the app's main graph.
class BI_FPS : public StateReceiver {
    // Entering a measured state begins a sample; leaving it ends the sample and sends "client_fps"
    // and then "client_performance_metric". The type tells where the player goes: leaving "Lobby"
    // is "slot_enter", leaving "InGame" is "slot_leave".
    OBJECT(BI_FPS)

    void OnStateEnter(const std::string& state) override {
        if (IsMeasured(state)) PerformanceAnalyzer::Instance()->BeginSample();
    }

    void OnStateExit(const std::string& state) override {
        if (!IsMeasured(state)) return;
        PerformanceAnalyzer& analyzer = *PerformanceAnalyzer::Instance();
        // The sample is ended first, before its averages and percentiles are read for the event.
        analyzer.EndSample();
        // Gives both events the same type in front and, after a game, the game's id at the end.
        // The id is read during the exit, so "./game" must still be in the state then, or 0 is
        // sent.
        const auto send = [&](const char* eventName, const Columns& measured) {
            Columns dict{{"type", state == "Lobby" ? "slot_enter" : "slot_leave"}};
            BiEventUtils::Append(dict, measured);
            if (state == "InGame") dict["game_id"] = STATE.Int("./game/gameId");
            SendAE(eventName, dict);
        };
        send("client_fps", {{"average", analyzer.sample.averageFPS()},
                            {"percentile_10th", analyzer.sample.lower10FPS},
                            {"percentile_1st", analyzer.sample.lower1FPS},
                            {"total_sampling_time", analyzer.sample.totalTimeSpan()}});
        auto loads = List<Value>::Empty();
        // The exchange takes the recorded loads and leaves an empty list behind, so that a load is
        // reported at one exit only and not again at the next.
        for (const TimeSample& load : std::exchange(analyzer.timeSamples, {}))
            loads.push_back(Columns{{"category", load.category}, {"key", load.key}, {"value", load.value}});
        // Sent even if no load was recorded, with an empty list as its data.
        send("client_performance_metric", {{"data", loads}});
    }

private:
    static bool IsMeasured(const std::string& state) {
        // The check for the analyzer belongs to the condition, because both handlers use
        // Instance() without testing it for null themselves.
        return (state == "Lobby" || state == "InGame") && PerformanceAnalyzer::Instance();
    }
};
DESCRIBE(BI_FPS, StateReceiver)

}

}
