/*
 * Turns a typed request into a call that `KorvaneHTTP` can carry. `Send` first lets `Fill` write
 * the fields that every request states about itself, matching them by name against the table
 * `STAMPS`. It then packs path, request, answer table and callbacks into a `ServerCall`, adds
 * headers for chat, and picks the `KorvaneHTTP` entry that suits the path's `Way`. The order
 * matters: the request is filled before it is moved into the call, and its number is read before
 * the call is handed over.
 */
#include "net/Endpoint.h"

#include "blackboard/BlackboardUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringUtility.h"
#include "device/NativeHelper.h"
#include "device/SocialManager.h"
#include "engine/text/Date.h"
#include "net/KorvaneHTTP.h"
#include "net/RequestState.h"
#include "wire/messages/Account.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"

namespace Korvane {

using namespace ClientModels;

namespace {

// Tells whether the message is of one of the listed types. Each instance is a plain function with
// the signature of `Stamp::isFor`, so it can stand in the constant table below.
template <class... Requests>
bool IsOneOf(const AnyMessage& request) {
    // The fold stops at the first type that matches, and would be false for an empty list.
    return (request.As<Requests>() || ...);
}
// A pointer to the function, not a result: it is evaluated for each request when `Fill` asks.
constexpr auto IsLogin = IsOneOf<LoginRequest, LoginFacebookRequest>;

// What a request says by itself, wherever it has a field of that name: messages/All.def lists those that no caller
// sets.
struct Stamp {
    // Compared with the whole field name, so "time" wouldn't match "currentTime".
    std::string_view field;
    // Gets the address of the field inside the message and writes there. It may also read what the
    // caller has put in first, as the entry for "email" does.
    void (*set)(void* value);
    bool (*isFor)(const AnyMessage& request) = [](const AnyMessage&) { return true; };  // else it is the caller's
};
// Makes a setter out of a getter. The getter is a template argument, so nothing has to be captured
// and the result fits the plain function pointer in `Stamp`. `T` has to be the type that the field
// has in every request it is applied to, because `Fill` compares names only and hands over an
// untyped address.
template <class T, auto get>
constexpr void Set(void* value) {
    // The getter runs at this moment, so a value is as fresh as the sending. It may return
    // something that merely converts to `T`, such as the literal "click_pn" for a `std::string`.
    As<T>(value) = get();
}
// Applied from top to bottom. An entry without a condition overwrites whatever the caller has set
// in a field of that name; one with a condition leaves the field alone in other requests. So
// "language" is replaced in a login, while elsewhere a field of that name keeps the caller's
// value. A getter isn't called for a request that lacks its field, so `FetchBlockSeq` runs only
// where there is a "blockseq" to hold the number. The time zone goes out in whole hours: an offset
// of 7,200,000 gives 2, and one of -18,000,000 gives -5.
constexpr Stamp STAMPS[] = {
    // The number comes before what it is compared to.
    {"blockseq", Set<uint32_t, KorvaneHTTP::FetchBlockSeq>},
    {"ackMask", Set<int32_t, KorvaneHTTP::GenerateAckBits>},
    {"currentTime", Set<int64_t, Now>},
    {"loginTime", Set<int64_t, Now>, IsLogin},
    {"timezoneOffset", Set<int32_t, [] { return LocalOffset(Now()) / 3'600'000; }>},
    {"clientOs", Set<std::string, ApplicationSettings::GetClientOs>},
    {"clientNumberVersion", Set<int32_t, ApplicationSettings::GetClientVersionNumber>},
    {"assetVersion", Set<std::string, [] { return ApplicationSettings::Instance()->bundleVersion; }>, IsLogin},
    {"deviceId", Set<std::string, NativeHelper::GetDeviceID>},
    {"accessToken", Set<std::string, SocialManager::GetFacebookAccessToken>},
    {"deviceName", Set<std::string, ApplicationSettings::GetDeviceModel>, IsLogin},
    {"deviceType", Set<std::string, ApplicationSettings::GetDeviceType>},
    {"osVersion", Set<std::string, ApplicationSettings::GetOperatingSystem>, IsLogin},
    {"language", Set<std::string, ApplicationSettings::GetDeviceLanguage>, IsLogin},
    {"devicePushSetting", Set<std::string, BlackboardQueryUtils::GetDevicePushSetting>, IsLogin},
    {"clickPn",
     Set<std::string,
         [] { return BlackboardUtils::FindVariable<Ref<Blackboard>>("/pushInfo").Or({}) ? "click_pn" : ""; }>,
     IsLogin},
    {"queryString", Set<std::string, [] { return BlackboardUtils::FindVariable<std::string>("/linkQuery").Or(""); }>},
    {"contextId", Set<std::string, BlackboardQueryUtils::GetInboxEnterContextID>, IsOneOf<InboxAcceptRequestV1>},
    // Refusals and successes aren't reported.
    {"consent", Set<int32_t, [] { return 1; }>, IsOneOf<ConsentRequest, TermsOfUseRequest>},
    {"updatedState", Set<PurchaseProgressState, [] { return PurchaseProgressState::PAYMENT_FAIL; }>,
     IsOneOf<PurchaseUpdateProgressRequest>},
    {"email", [](void* value) { As<std::string>(value) = StringUtility::RemoveTrimAndNewline(As<std::string>(value)); },
     IsOneOf<StatusMatchRequestRequest, SsoValidateEmailRequestV1, SsoConnectEmailRequestV1,
             SsoSwitchAccountEmailRequest, SsoConnectAppleRequest>},
};

// Changes the message behind `request` although the reference is const: the fields are written
// through their addresses. A request in which no field name matches passes through as it is.
void Fill(const AnyMessage& request) {
    // The stamps have to be the outer loop. That way their order in the table decides, not the
    // order of the fields: a request that declares "ackMask" ahead of "blockseq" still gets its
    // "blockseq" first. With the loops swapped, the mask could be made before the number it
    // relates to was fetched.
    for (const Stamp& stamp : STAMPS)
        for (const FieldTable& field : request.GetTable()->fields)
            if (field.name == stamp.field && stamp.isFor(request)) stamp.set(field.In(request.Get()));
}

}

// Both the typed `Endpoint` call and callers that know only the tables come through here, so each
// request gets the same stamps and the same treatment of errors. `response` is kept as a pointer
// in the call, so the table must outlive it; the tables that `Endpoint` passes are static members
// of their classes.
uint32_t ServerPath::Send(AnyMessage request, const MessageTable& response,
                          Callback<void(const AnyMessage&)> responseCallback, HTTPErrorCallback errorCallback) const {
    // Has to happen while `request` still holds the message, since it is moved into the call
    // further down, and before "blockseq" is read for the return value.
    Fill(request);
    // Wraps the error callback so that its receiver is checked when the error arrives, not now. If
    // the receiver has gone by then, `onOrphanedError` hears the error instead, and it too is
    // looked up at that moment, so the app may set it after this call was sent. An error callback
    // that is empty from the start isn't wrapped: a caller who passed none has chosen not to hear
    // of failures, and they aren't reported as orphaned.
    if (errorCallback)
        errorCallback = [own = errorCallback](const KorvaneHTTPError& error) { (own ? own : onOrphanedError)(error); };
    // `request` and both callbacks are moved from here, so the code below has to use `call`. Only
    // `Way::Reliable` asks for repeated sending; the polls, the chat ways and `Way::Once` all get
    // false.
    ServerCall call{.apiEndpoint = path,
                    .request = std::move(request),
                    .response = &response,
                    .successCallback = std::move(responseCallback),
                    .errorCallback = std::move(errorCallback),
                    .reliability = way == Way::Reliable};
    // All three chat ways need these headers, including `ChatAction`, which otherwise travels like
    // an ordinary call. They are collected for each call, so they reflect the state at the time of
    // sending.
    if (way == Way::ChatServer || way == Way::ChatAction || way == Way::ChatPoll)
        for (const auto& header : BlackboardQueryUtils::GetChatRequestHeaders()) call.headers.push_back(header);
    // `stamped` points into the message that `call` owns. The number is copied out before the
    // switch, because each branch moves `call` away and the pointer must not be used after that.
    const uint32_t* const stamped = FindField<uint32_t>(call.request, "blockseq");
    // 0 stands for a request without such a field, so a caller can't wait for an answer by number
    // in that case.
    const uint32_t blockseq = stamped ? *stamped : 0;
    // `Reliable` and `Once` take the same route and differ only by the `reliability` set above,
    // `ChatAction` by that and its headers. There is no default branch, so a new `Way` needs a
    // case of its own here; without one its call would be dropped silently while a number is still
    // returned.
    switch (way) {
    case Way::Reliable:
    case Way::Once:
    case Way::ChatAction: KorvaneHTTP::MakeApiCall(std::move(call)); break;
    case Way::ChatServer: KorvaneHTTP::MakeApiChatCall(std::move(call)); break;
    case Way::LongPoll: KorvaneHTTP::LongPoll(std::move(call)); break;
    case Way::ChatPoll: KorvaneHTTP::ChatPoll(std::move(call)); break;
    }
    return blockseq;
}

}
