/*
 * Turns lines of JSON into signed posts on top of EventStream. SendBiEvent hands a line to the
 * living instance, StartToPutRecordList wraps it as an array, and the base class queues and
 * repeats it, calling back Sign, IsTaken and OnRetryOver. Initialize must have opened the stream
 * first.
 */
#include "analytics/streams/BiEventSender.h"

#include <fmt/ranges.h>

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/web/WebTransfer.h"
#include "wire/Signature.h"

namespace Korvane {

void BiEventSender::SendBiEvent(const std::string& line) {
    if (ApplicationSettings::LogAnalytics()) Log::Info("[BI][{}]", line);
    if (Instance() && Instance()->IsInitialized()) Instance()->StartToPutRecord(line);
    else if (ApplicationSettings::LogAnalytics()) Log::Error("[BiEventSender] Called before Initialization.");
}

bool BiEventSender::IsHeard() {
    return ApplicationSettings::LogAnalytics() || (Instance() && Instance()->IsInitialized());
}

// "data" may be an object or a string that holds JSON, which is then parsed again: a string with
// {"FailedRecordCount":2} gives 2. An answer that can't be parsed counts as 0 failures, so it
// causes no repeat.
int BiEventSender::GetRecordResponseFailedCount(std::string_view answer) {
    try {
        Json data = Json::Parse(answer)["data"];
        if (data.Is<std::string>()) data = Json::Parse(data.Text());
        // Clamped first, as casting a double outside the range of int is undefined.
        return static_cast<int>(std::clamp<double>(data["FailedRecordCount"].Number(), INT_MIN, INT_MAX));
    } catch (const Json::ParseError&) {
        return 0;
    }
}

void BiEventSender::Initialize(std::string newAccessKey, std::string secretKey, std::string addressFull,
                               std::string appName, std::string env) {
    accessKey = std::move(newAccessKey);
    Open({std::move(secretKey), std::move(addressFull), std::move(appName), std::move(env)});
}

void BiEventSender::StartToPutRecordList(const std::vector<std::string>& lines) {
    // Lines a and b become "[a,b]". Their line feeds may stay, since JSON allows white space
    // between elements.
    const std::string body = fmt::format("[{}]", fmt::join(lines, ","));
    StartToPut(body, body);
}

void BiEventSender::Sign(WebRequest& request, SignedRequest covered) const {
    // The header must show the very time that the signature covers.
    request.headers.emplace_back("X-Pexil-Date", covered.dateTime);
    request.headers.emplace_back("Authorization",
                                 covered.Sign(settings.secretKey, settings.appName, settings.env, accessKey));
}

bool BiEventSender::IsTaken(const WebTransfer& transfer) const {
    // A successful status isn't enough: one failed record makes Put send the whole body again.
    const bool isTaken = transfer.IsSuccess() && GetRecordResponseFailedCount(transfer.GetBody()) == 0;
    if (!ApplicationSettings::LogAnalytics()) return isTaken;
    if (isTaken) Log::Info("[BiEventSender] Sent Successfully. body:{}", transfer.GetBody());
    else if (!transfer.IsSuccess())
        Log::Info("[BiEventSender] status code:{} error:{}", transfer.GetStatus(), transfer.GetError());
    return isTaken;
}

void BiEventSender::OnRetryOver(const WebTransfer& transfer, const std::string& body) const {
    if (!ApplicationSettings::LogAnalytics()) return;
    // Success here means that the post got through but its answer still counted failed records.
    if (transfer.IsSuccess()) Log::Info("[BiEventSender] Retry Over: failed record '{}'", body);
    else Log::Info("[BiEventSender] Retry Over: abandon to put record with body '{}' to Kinesis firehose.", body);
}

DESCRIBE(BiEventSender, EventStream)

}
