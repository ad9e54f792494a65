/*
 * Runs each body as a coroutine of its own: StartToPut admits or drops it, and Put waits for a
 * free slot, signs, sends, and pauses before another try. Two shared pointers serve as counters
 * through their use counts, and subclasses decide how to sign and what counts as taken. Open must
 * have accepted the settings, or Put ends without sending.
 */
#include "analytics/streams/EventStream.h"

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/text/Date.h"
#include "engine/text/Pattern.h"
#include "engine/web/WebTransfer.h"
#include "wire/Signature.h"

namespace Korvane {

int EventStream::GetWaitTimeMs(int retryCount) {
    constexpr int DEFAULT_WAIT_INTERVAL = 200, MAX_WAIT_INTERVAL = 5000;
    // Doubles from 200 ms: retry 1 waits 200, retry 5 waits 3200, and retry 6 would be 6400 but is
    // cut to 5000. The clamp keeps the shift between 0 and 10.
    return std::min(DEFAULT_WAIT_INTERVAL << std::clamp(retryCount - 1, 0, MAX_RETRY_COUNT), MAX_WAIT_INTERVAL);
}

void EventStream::Open(Settings newSettings) {
    // The branch reset (?| gives both alternatives the same group numbers: 1 is the host with any
    // port, 2 the path.
    static const Pattern ADDRESS(R"(^(?|https://([\w.-]+\.com(?::\d+)?)|http://(127\.0\.0\.1:\d+))(/\S*)$)");
    settings = std::move(newSettings);
    const auto found = ADDRESS.Find(settings.addressFull);
    addressHost = found ? found->groups[1] : "";
    addressEnd = found ? found->groups[2] : "";
}

bool EventStream::IsOpen() const {
    return !addressHost.empty() && !settings.secretKey.empty() && !settings.appName.empty() && !settings.env.empty();
}

void EventStream::StartToPut(std::string body, std::string shown) {
    // The member itself counts as one, so a use count of 512 means 511 routines and admits one
    // more.
    if (waiting.use_count() <= MOST_WAITING) Put(std::move(body), std::move(shown));
}

Routine EventStream::Put(std::string body, std::string shown) {
    const Tally counted = waiting;
    for (int retryCount = 0;;) {
        while (inFlight.use_count() > MOST_IN_FLIGHT) co_await RealSeconds(0.1f);
        if (!IsOpen()) co_return;  // by new settings
        {
            // Lives only in this block, so a body that pauses between tries leaves its slot to
            // others.
            const Tally flying = inFlight;
            // Signed anew for each try, because the signature covers the current time.
            const auto transfer = Send(GetSignedRequest(body));
            co_await transfer->WhenDone();
            if (IsTaken(*transfer)) co_return;
            // The tenth failure ends it, after nine pauses of 26.2 seconds in all.
            if (++retryCount == MAX_RETRY_COUNT) co_return OnRetryOver(*transfer, shown);
        }
        co_await RealSeconds(static_cast<float>(GetWaitTimeMs(retryCount)) / 1000);
        if (ApplicationSettings::LogAnalytics())
            Log::Info("[{}] Retry({}): Putting record with body '{}' to Kinesis firehose.",
                      GetClass().name.substr(GetClass().name.rfind('.') + 1), retryCount, shown);
    }
}

WebRequest EventStream::GetSignedRequest(const std::string& body) const {
    constexpr const char* CONTENT_TYPE = "application/json; charset=utf-8";
    WebRequest request{.url = settings.addressFull,
                       .method = "POST",
                       .headers = {{"Content-Type", CONTENT_TYPE}},
                       .body = body,
                       .timeout = TIMEOUT,
                       .sizeLimit = 1 << 20,
                       .atMostOnce = true};
    Sign(request, {addressEnd, addressHost, Date::Utc(Now()).Text("yyyyMMddTHHmmssZ"), body, CONTENT_TYPE});
    return request;
}

DESCRIBE(EventStream, Component)

}
