#pragma once

#include "analytics/streams/EventStream.h"
#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// The stream of analytics events. It takes lines of JSON, each with its line feed.
class BiEventSender : public WeakComponentSingleton<BiEventSender, EventStream> {
    OBJECT(BiEventSender)

    // Dropped while there is no initialised sender.
    static void SendBiEvent(const std::string& line);
    // Whether a line would reach anybody: the stream, or the log.
    static bool IsHeard();
    static int GetRecordResponseFailedCount(std::string_view answer);

    void Initialize(std::string accessKey, std::string secretKey, std::string addressFull, std::string appName,
                    std::string env);
    bool IsInitialized() const { return IsOpen() && !accessKey.empty(); }
    void StartToPutRecord(const std::string& line) { StartToPutRecordList({line}); }
    void StartToPutRecordList(const std::vector<std::string>& lines);

private:
    void Sign(WebRequest& request, SignedRequest covered) const override;
    bool IsTaken(const WebTransfer& transfer) const override;
    void OnRetryOver(const WebTransfer& transfer, const std::string& body) const override;

    std::string accessKey;
};

}
