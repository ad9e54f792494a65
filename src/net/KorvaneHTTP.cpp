/*
 * POSTs protobuf messages to a game server and a chat server and hands the answers to callbacks.
 * Ordinary calls wait in one queue, while the game poll and the chat poll each have a slot of
 * their own. Prepare builds a call and Send starts the Post coroutine, which waits for its turn,
 * transfers and passes the result to OnResponse; there the call is answered, failed or sent again.
 * OnUpdate has to run regularly, because it notices timeouts and takes finished calls out of the
 * queue. Callbacks may start new calls or Reset everything, so a call's own state is settled
 * before they run.
 */
#include "net/KorvaneHTTP.h"

#include "core/settings/ApplicationSettings.h"
#include "core/settings/ProductSettings.h"
#include "engine/base/Log.h"
#include "engine/describe/Describe.h"
#include "engine/text/Date.h"
#include "engine/text/Encoding.h"
#include "engine/text/Pattern.h"
#include "engine/web/WebTransfer.h"
#include "net/AnswerTime.h"
#include "net/MessageText.h"
#include "wire/codec/ByteReader.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace ClientModels;

namespace {

template <class... A>
void LogCall(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogNetwork()) Log::Info(text, std::forward<A>(arguments)...);
}

void LogMessage(const AnyMessage& message) {
    if (ApplicationSettings::LogNetwork()) Log::Info("{}", GetText(message));
}

// Cuts out both parts wherever they occur, so a port or a further path stays in the result.
std::string GetHost(std::string url) {
    for (const std::string_view part : {"https://", "/api"})
        for (size_t at; (at = url.find(part)) != std::string::npos;) url.erase(at, part.size());
    return url;
}

// A call below one of these builds on what the one before it has changed there, or replaces it.
constexpr std::string_view SUCCESSIVE[] = {"/v0/hidden_universe/", "/v0/system/options/", "/v1/user/edit/"};
// Both calls must lie below the same folder: two edits of the user wait for each other, but an
// edit does not wait for an options call.
bool MustFollow(const CallRequestContainer& call, const CallRequestContainer& earlier) {
    return std::ranges::any_of(SUCCESSIVE, [&](std::string_view folder) {
        return call.apiEndpoint.starts_with(folder) && earlier.apiEndpoint.starts_with(folder);
    });
}

double GetRealTime() { return World::Current().clock.realTime; }

WebRequest MakeRequest(const CallRequestContainer& call, const std::string& cookie) {
    if (call.payload.empty()) throw std::runtime_error("a call without a request: " + call.fullUrl);
    WebRequest request{.url = call.fullUrl, .method = "POST", .body = call.payload, .atMostOnce = true};
    request.headers = {{"Content-Type", "application/protobuf"},
                       {"X-Pexil-Date", call.pexilDateTime},
                       {"X-Pexil-Authorization", call.authorizationHeader}};
    request.headers.insert(request.headers.end(), call.headers.begin(), call.headers.end());
    if (!cookie.empty()) request.headers.emplace_back("Cookie", cookie);
    return request;
}

// The server has understood, and will say the same again. All else may pass.
bool IsRefusal(int64_t status) { return status >= 300 && status < 500 && status != 408 && status != 429; }

// Status 0 means that no HTTP answer came, so the transfer's own error is the reason. For a
// redirect the target tells more than the body, which is cut to 200 bytes to keep the log short.
std::string GetReason(const WebTransfer& transfer) {
    if (transfer.GetStatus() == 0) return transfer.GetError();
    const std::string elsewhere = transfer.GetHeader("location");
    return elsewhere.empty() ? transfer.GetBody().substr(0, 200) : elsewhere;
}

// The first field of every answer, without reading the rest.
Error ReadErrorCode(std::string_view body) {
    ByteReader reader(body);
    while (reader.CanRead()) {
        const Key key = reader.ReadKey();
        if (key.Field == 1) return static_cast<Error>(reader.ReadInt32());
        reader.Skip(key.WireType);
    }
    // An empty body, or one without field 1, ends here, and OnAnswer then treats it as a failure.
    return Error::UNKNOWN;
}

}

void KorvaneHTTP::Initialize() {
    KorvaneHTTP& http = *Instance();
    http.secretKey = ProductSettings::Instance()->apiSecretKey;
    http.appName = ProductSettings::Instance()->appCodeName;
    http.game = {GetHost(ApplicationSettings::Instance()->apiUrl), ApplicationSettings::GetFullUrl};
    http.chat = {GetHost(ApplicationSettings::Instance()->chattingApiUrl), ApplicationSettings::GetChattingFullUrl};
}

void KorvaneHTTP::MakeApiCall(ServerCall call) {
    KorvaneHTTP& http = *Instance();
    http.Make(std::move(call), http.game, http.reliabilitySystem.GetSequence());
}

void KorvaneHTTP::MakeApiChatCall(ServerCall call) {
    KorvaneHTTP& http = *Instance();
    // Sequence 0 marks a call outside the reliability system: it is not acknowledged in OnResponse
    // and does not wait for a login in IsTurnOf.
    http.Make(std::move(call), http.chat, 0);
}

void KorvaneHTTP::LongPoll(ServerCall call) {
    KorvaneHTTP& http = *Instance();
    http.Poll(http.longPoll, std::move(call), http.game, http.reliabilitySystem.GetSequence());
}

void KorvaneHTTP::ChatPoll(ServerCall call) {
    KorvaneHTTP& http = *Instance();
    http.Poll(http.chatPoll, std::move(call), http.chat, 0);
}

void KorvaneHTTP::Make(ServerCall asked, const Server& server, uint32_t sequence) {
    const Call call = Prepare(std::move(asked), server, sequence);
    // Queued before it is sent, since IsTurnOf judges a call by what stands ahead of it in the
    // queue.
    pendingQueue.push_back(call);
    Send(call);
}

void KorvaneHTTP::Poll(Call& slot, ServerCall asked, const Server& server, uint32_t sequence) {
    // A new poll replaces the old one, whose callbacks are not told.
    if (slot) StopRequest(*slot);
    slot = Prepare(std::move(asked), server, sequence);
    slot->isPoll = true;
    Send(slot);
}

KorvaneHTTP::Call KorvaneHTTP::Prepare(ServerCall asked, const Server& server, uint32_t sequence) const {
    // The server passed in is a member of the instance, so Initialize fills the very object this
    // reference names. The secret key and app name used below are set by it too.
    if (!server.getUrl) Initialize();
    const auto call = std::make_shared<CallRequestContainer>();
    static_cast<ServerCall&>(*call) = std::move(asked);
    call->sequence = sequence;
    call->addressHost = server.host;
    call->fullUrl = server.getUrl(call->apiEndpoint);
    // Serialized once: every retry sends these same bytes, even if the request message is changed
    // later.
    call->payload = SerializeMessage(*call->request.GetTable(), call->request.Get());
    call->MakeHmacSHA256Headers(secretKey, appName, "prod");
    return call;
}

void KorvaneHTTP::Send(const Call& call) {
    // A network that has just gone refuses all attempts at once, and is often back in a few seconds.
    const float pause = call->retry > 1 ? 3 * static_cast<float>(call->retry - 1) : 0;
    call->status = CallRequestContainer::Status::Sent;
    // Counting starts after the pause, so waiting does not use up the timeout. On the third retry
    // the pause is 3 * (3 - 1) = 6 seconds, and until it is over the elapsed time in OnUpdate is
    // negative.
    call->beginTime = GetRealTime() + pause;
    call->routine = Post(call, pause);
}

// Takes the call by value, so the coroutine keeps it alive across its waits even after the queue
// or slot has let go of it.
Routine KorvaneHTTP::Post(Call call, float pause) {
    if (pause > 0) co_await RealSeconds(pause);
    while (!IsTurnOf(*call)) {
        co_await NextFrame();
        // Moved on each frame, or a call held back by another would time out before it was ever
        // sent.
        call->beginTime = GetRealTime();
    }
    LogCall("[KorvaneHTTP] Request: {}", call->fullUrl);
    LogMessage(call->request);
    // The cookie is read only now, after the wait, so a call held back for a login carries the
    // session which that login brought.
    const auto transfer = Engine::Send(MakeRequest(*call, cookie));
    co_await NextFrame();  // however quick the answer is, its caller has returned by then
    co_await transfer->WhenDone();
    // Kept before the answer is handled, so calls made from its callbacks already have the new
    // session.
    if (transfer->IsSuccess()) KeepSession(transfer->GetHeader("set-cookie"));
    OnResponse(call, *transfer);
}

bool KorvaneHTTP::IsTurnOf(const CallRequestContainer& call) const {
    // After a Reset that ended a session, sequenced calls other than the login itself wait here
    // until a new cookie arrives.
    if (awaitsLogin && call.sequence != 0 && call.apiEndpoint != "/v1/main/login") return false;
    for (const Call& earlier : pendingQueue) {
        if (earlier.get() == &call) break;
        // A call that was given up is Idle, not Received, so it still holds back its successors
        // until it is retried and answered, or the queue is cleared.
        if (earlier->status != CallRequestContainer::Status::Received && MustFollow(call, *earlier)) return false;
    }
    return true;
}

// An answer without the header leaves the session as it is. Otherwise the whole header is sent
// back as the cookie, and sid is the unescaped part up to the first semicolon:
// "connect.sid=s%3Aab; Path=/" gives "s:ab".
void KorvaneHTTP::KeepSession(const std::string& header) {
    if (header.empty()) return;
    static const Pattern SID("connect.sid=(.*?);");
    cookie = header;
    awaitsLogin = false;
    const auto found = SID.Find(header);
    sid = found ? UnescapeUrl(found->groups[1]) : "";
}

void KorvaneHTTP::OnResponse(const Call& call, const WebTransfer& transfer) {
    const int64_t status = transfer.GetStatus();
    LogCall("[KorvaneHTTP] Response: {}\ntime: {}\nresponseCode: {}", call->fullUrl, GetRealTime() - call->beginTime,
            status);
    if (status != 200 && call->reliability && !call->isPoll) {
        if (call->retry == 0) Log::Info("{} has failed, status {}: {}", call->fullUrl, status, GetReason(transfer));
        // The status is passed on only if the server has refused: 403 stays 403, while 503 becomes
        // 0. The errorCallback is not called on this path.
        return SendAgainOrGiveUp(call, {IsRefusal(status) ? status : 0, transfer.IsUntrusted()});
    }

    // A poll counts as acknowledged whatever its status, other calls only with 200, even if the
    // body then holds an error code.
    if (call->sequence != 0 && (status == 200 || call->isPoll)) reliabilitySystem.ProcessAck(call->sequence);
    call->status = CallRequestContainer::Status::Received;
    if (status == 200) OnAnswer(*call, transfer.GetBody());
    else Fail(*call, status, transfer.GetError(), call->isPoll ? Error::UNKNOWN : Error::TIMEOUT_ERROR);
}

void KorvaneHTTP::OnAnswer(const CallRequestContainer& call, const std::string& body) {
    // Stays UNKNOWN if the code itself can't be read. If the code was OK but the rest is broken,
    // the catch reports UNKNOWN; if only the error detail is broken, it keeps the server's code.
    Error code = Error::UNKNOWN;
    const AnyMessage answer(*call.response);
    try {
        code = ReadErrorCode(body);
        if (code != Error::OK) return Fail(call, 200, "", code, ErrorResponse::Deserialize(body).errorDetailInfo);
        DeserializeMessage(*call.response, answer.Get(), body);
    } catch (const WireError& error) {
        return Fail(call, 200, error.what(), code == Error::OK ? Error::UNKNOWN : code);
    }
    LogMessage(answer);
    if (!call.isPoll) lastPacketTime = Now();
    const int answeredIn = session;
    const auto* const time = FindField<int64_t>(answer, "serverTime");
    const AnswerTime applied(time ? *time : 0);
    call.successCallback(answer);
    // The callback may have called Reset, which raises the session number. The common part then
    // belongs to a session that is over and must not be applied.
    if (session != answeredIn) return;
    if (const auto* const common = FindField<Nested<CommonResponse>>(answer, "common");
        common && *common && !call.isPoll)
        commonHandler(**common, *time);
}

void KorvaneHTTP::Fail(const CallRequestContainer& call, int64_t responseCode, std::string error, Error errorCode,
                       AnyMessage detail) {
    const KorvaneHTTPError httpError{call.fullUrl,     call.apiEndpoint, responseCode,
                                     std::move(error), errorCode,        std::move(detail)};
    // A failed poll is logged even when network logging is off.
    if (call.isPoll || ApplicationSettings::LogNetwork())
        Log::Info("[KorvaneHTTP] Error: {}, responseCode: {}, error: {}, errorCode: {}", httpError.url, responseCode,
                  httpError.error, static_cast<int>(errorCode));
    call.errorCallback(httpError);
}

void KorvaneHTTP::OnUpdate() {
    const double now = GetRealTime();
    const auto& settings = *ApplicationSettings::Instance();
    const auto isLate = [now](const CallRequestContainer& call, float timeout) {
        return call.status == CallRequestContainer::Status::Sent && now - call.beginTime > timeout;
    };
    for (size_t i = 0; i < pendingQueue.size();) {  // callbacks may add calls, or forget them all
        // A copy of the pointer, because the erase below and the callbacks may drop the queue's
        // own.
        const Call call = pendingQueue[i];
        const bool late = isLate(*call, settings.webRequestTimeout);
        if (late) {
            StopRequest(*call);
            // This leaves the call Sent or Idle, so it normally keeps its place in the queue.
            // Without reliability it is marked Received instead, to be erased and failed below.
            if (call->reliability) SendAgainOrGiveUp(call);
            else call->status = CallRequestContainer::Status::Received;
        }
        if (call->status != CallRequestContainer::Status::Received) {
            ++i;
            continue;
        }
        // Erased before Fail, since the callback may change the queue and make the index wrong.
        pendingQueue.erase(pendingQueue.begin() + i);
        if (late) Fail(*call, 408, "TIMEOUT_ERROR", Error::TIMEOUT_ERROR);
    }
    for (Call* const slot : {&longPoll, &chatPoll}) {
        const Call call = *slot;
        if (!call || !isLate(*call, settings.longPollTimeout)) continue;
        StopRequest(*call);
        // Emptied before Fail: the callback may start the next poll, which a later reset would
        // throw away.
        slot->reset();
        Fail(*call, 0, "", Error::TIMEOUT_ERROR);
    }
}

// Stops only the coroutine. Status, queue and slots are left to the caller, and no callback runs.
void KorvaneHTTP::StopRequest(const CallRequestContainer& call) {
    LogCall("[KorvaneHTTP] Stop: {}", call.fullUrl);
    call.routine.Stop();
}

void KorvaneHTTP::SendAgainOrGiveUp(const Call& call, const Hindrance& hindrance) {
    // With a limit of 3 a call is sent up to four times, the last two after pauses of 3 and 6
    // seconds.
    if (call->retry < ApplicationSettings::Instance()->webRequestRetry) {
        LogCall("[KorvaneHTTP] Restart: {}", call->fullUrl);
        ++call->retry;
        Send(call);
    } else {
        LogCall("[KorvaneHTTP] Retry Handler: {}", call->fullUrl);
        // Idle calls are not checked for lateness but stay queued, so that RetryRequest can still
        // find them.
        call->status = CallRequestContainer::Status::Idle;
        retryEventHandler(call, hindrance);
    }
}

void KorvaneHTTP::RetryRequest(const Call& call) {
    // A call that has left the queue, for instance through Reset, is ignored.
    if (std::ranges::count(Instance()->pendingQueue, call) == 0) return;
    LogCall("[KorvaneHTTP] Retry: {}", call->fullUrl);
    // Grants the full number of automatic attempts again.
    call->retry = 0;
    Instance()->Send(call);
}

void KorvaneHTTP::Reset() {
    KorvaneHTTP& http = *Instance();
    // The slots, and below them the queue, are emptied before anything is stopped. No callbacks
    // are called for the dropped calls.
    for (const Call& poll : {std::exchange(http.longPoll, {}), std::exchange(http.chatPoll, {})})
        if (poll) StopRequest(*poll);
    for (const Call& call : std::exchange(http.pendingQueue, {})) StopRequest(*call);
    ++http.session;
    // Must come before the cookie is cleared. A second Reset finds no cookie, and the |= keeps the
    // wait for a login that the first one began.
    http.awaitsLogin |= !http.cookie.empty();
    http.reliabilitySystem.Reset();
    http.cookie.clear();
    http.sid.clear();
    http.lastPacketTime = 0;
}

DESCRIBE(KorvaneHTTP, Component)

}
