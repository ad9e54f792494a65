#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Json.h"

namespace Korvane {

// The attribution service on the device. It tells which advertisement has brought the player, which the game server
// must learn, and hears named events.
class AdjustManager : public RedoDoror::WeakComponentSingleton<AdjustManager> {
    OBJECT(AdjustManager)

    // The attribution, until the game server has accepted it.
    static constexpr std::string_view PREV_ADJUST_DATA_KEY = "PREV_ADJUST_DATA";
    float repeatDelay = 60;

    // Nothing is sent before Initialize, nor for a name without a token.
    static void SendEvent(const std::string& eventName);
    static void SendEventWithParameter(const std::string& eventName, const List<std::string>& keys,
                                       const List<std::string>& values);
    static void SendRevenueEvent(const std::string& eventName, double revenue, const std::string& purchaseId);

    void Initialize(const Dictionary<std::string, std::string>& eventTokens);
    void OnAttributionCallback(const std::string& json);

private:
    static const std::string* FindToken(const std::string& eventName);
    static void RequestUAFeaturedSlotV1();

    Routine ReportUntilAccepted();
    void SendAdjust(const std::string& json);
    void OnAccepted(const Json& attribution);
    Routine SendBiClientAdjustCallback();
    Routine SendFTUEEvent(Json attribution);

    Dictionary<std::string, std::string> eventTokenDict;
    SoleRoutine reporting;
};

}
