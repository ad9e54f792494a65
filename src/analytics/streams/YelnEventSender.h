#pragma once

#include "analytics/streams/EventStream.h"
#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// Tells the notification service how to reach this device.
class YelnEventSender : public WeakComponentSingleton<YelnEventSender, EventStream> {
    OBJECT(YelnEventSender)

    // Dropped while there is no initialised sender. The token never reaches the log.
    static void RegiestPushTokenEvent(const std::string& userId, const std::string& pushToken);
    static std::string GetLocale() { return "en-US"; }  // the app has no other
    static std::string GetUTCOffset();                  // "+09:00"

    void Initialize(std::string secretKey, std::string addressFull, std::string appID, std::string env);
    bool IsInitialized() const { return IsOpen(); }

private:
    static void SendYelnEvent(const std::string& record, const std::string& shown);

    void Sign(WebRequest& request, SignedRequest covered) const override;
    bool IsTaken(const WebTransfer& transfer) const override;
    void OnRetryOver(const WebTransfer& transfer, const std::string& shown) const override;
};

}
