/*
 * Posts a record of the push token and the device through EventStream, which signs and repeats it
 * with the overrides here. Each record travels with a twin for the log, in which dots stand in for
 * the token; both go side by side from RegiestPushTokenEvent down to the retry messages.
 * Initialize must come first, or the record is dropped.
 */
#include "analytics/streams/YelnEventSender.h"

#include "analytics/Columns.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "engine/base/Log.h"
#include "engine/text/Date.h"
#include "engine/web/WebTransfer.h"
#include "wire/Signature.h"

namespace Korvane {

void YelnEventSender::RegiestPushTokenEvent(const std::string& userId, const std::string& pushToken) {
    // Builds both records from the same columns, so they differ in the token alone.
    const auto getRecord = [&](const std::string& token) {
        return BiEventUtils::ToJson({{"pushToken", token},
                                     {"deviceId", NativeHelper::GetDeviceID()},
                                     {"deviceType", ApplicationSettings::GetClientOs()},
                                     {"locale", GetLocale()},
                                     {"utcOffset", GetUTCOffset()},
                                     {"userId", userId}});
    };
    SendYelnEvent(getRecord(pushToken), getRecord("..."));
}

// The date itself doesn't matter, since the format prints nothing but the offset, which is taken
// for the present moment and so follows daylight saving time.
std::string YelnEventSender::GetUTCOffset() { return Date().Text("zzz", LocalOffset(Now())); }

void YelnEventSender::Initialize(std::string secretKey, std::string addressFull, std::string appID, std::string env) {
    // The app id takes the place of appName in the settings, and Sign later sends it as the
    // client.
    Open({std::move(secretKey), std::move(addressFull), std::move(appID), std::move(env)});
    if (IsOpen()) Log::Info("Initialize Yeln event sender.");
}

void YelnEventSender::SendYelnEvent(const std::string& record, const std::string& shown) {
    if (ApplicationSettings::LogAnalytics()) Log::Info("[YelnEventSender][{}]", shown);
    if (Instance() && Instance()->IsInitialized()) Instance()->StartToPut(record, shown);
    else if (ApplicationSettings::LogAnalytics()) Log::Error("[YelnEventSender] Called before Initialization.");
}

void YelnEventSender::Sign(WebRequest& request, SignedRequest covered) const {
    // Scheme and client must be set before covered.Sign is called, as it works on this object. The
    // copy belongs to this call, so the next try starts afresh.
    covered.scheme = "yeln";
    covered.client = settings.appName;
    request.headers.emplace_back("X-Yeln-Date", covered.dateTime);
    request.headers.emplace_back("X-Yeln-Client", covered.client);
    request.headers.emplace_back("X-Yeln-Authorization",
                                 covered.Sign(settings.secretKey, settings.appName, settings.env));
}

bool YelnEventSender::IsTaken(const WebTransfer& transfer) const {
    if (transfer.IsSuccess()) Log::Info("[YelnEventSender] Request Success.");
    else
        Log::Info("[YelnEventSender] status code:{} error:{:.200}, {}", transfer.GetStatus(), transfer.GetBody(),
                  transfer.GetError());
    // The status alone decides; unlike in BiEventSender, the answer isn't searched for failed
    // records.
    return transfer.IsSuccess();
}

void YelnEventSender::OnRetryOver(const WebTransfer&, const std::string& shown) const {
    Log::Info("[YelnEventSender] Retry Over: abandon to put record with body '{}' to Kinesis firehose.", shown);
}

DESCRIBE(YelnEventSender, EventStream)

}
