/*
 * Receives links and notifications from the platform and passes on what they carry. OnOpenUrl
 * notes the query, then acts by the authority of a link of the app's own scheme. OnPendingMessage
 * rebuilds the action of a push as such a link and calls OnOpenUrl, so both reach
 * MetaSystemDeepLinkController on one path. Both kinds of notification also leave their details
 * through SetPushNoticeData.
 */
#include "app/links/PendingActionManager.h"

#include "analytics/trackers/ThridPartyTimeTrackingAdjust.h"
#include "app/links/MetaSystemDeepLinkController.h"
#include "blackboard/MainBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "core/settings/ProductSettings.h"
#include "engine/base/Integer.h"
#include "engine/text/Encoding.h"
#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "events/EventSender.h"
#include "state/PushClicks.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Notice.h"

namespace Korvane {

using namespace ClientModels;

namespace {

constexpr std::string_view MISTPLAY_INSTALL = "mistplay_install";

// Those that aren't empty, still escaped.
std::vector<std::string> GetQueryValues(const std::string& query, std::string_view key) {
    std::vector<std::string> values;
    // Walks from one '&' to the next; the last pair ends at the query's end, as find then gives
    // npos. For the key "action", "action=a&x=1&action=&action=b" yields "a" and "b".
    for (size_t start = 0, end; start < query.size(); start = end + 1) {
        end = std::min(query.find('&', start), query.size());
        const std::string pair = query.substr(start, end - start);
        // The '=' belongs to the comparison, so that "actions=1" doesn't count as "action".
        if (!pair.starts_with(std::string(key) + '=')) continue;
        if (std::string value = Trim(pair.substr(key.size() + 1)); !value.empty()) values.push_back(std::move(value));
    }
    return values;
}

template <class Message>
std::optional<Message> ReadFromLink(const std::string& base64) {
    // Any standard exception, from the Base64 step or from the message, becomes an empty optional,
    // so callers need only one test.
    try {
        return Message::Deserialize(FromBase64(base64));
    } catch (const std::exception&) {
        Log::Warning("a link or a notification is damaged: it holds no {}", Message::TABLE.name);
        return {};
    }
}

void OperateAction(const std::string& query, const std::string& uri) {
    for (const std::string& value : GetQueryValues(query, "action")) {
        // Unescaped only after the query was split, so an escaped '&' inside a value doesn't cut
        // it.
        std::string base64 = UnescapeUrl(value);
        std::ranges::replace(base64, ' ', '+');  // as some mail programs leave it
        const auto action = ReadFromLink<ClientModels::Action>(base64);
        // The first unusable action ends the loop. Of several good ones the last remains, since
        // Receive replaces the one before.
        if (!action || action->type == ActionType::UNKNOWN || action->type == ActionType::NONE) return;
        MetaSystemDeepLinkController::Instance()->Receive(*action, uri);
    }
}

}

void PendingActionManager::OnOpenUrl(const std::string& uri) {
    if (uri.empty()) return;
    Log::Info("OpenUrl : a link has come");
    // Looks through the whole link before the scheme is checked, so it applies to links of other
    // schemes too.
    if (ToLower(uri).find(MISTPLAY_INSTALL) != uri.npos) ThridPartyTimeTrackingAdjust::EnableTracking(MISTPLAY_INSTALL);
    // Mail programs leave blanks in the query, which no URL has.
    const size_t mark = std::min(uri.find('?'), uri.size());
    // Without a '?' mark is the length of the link; the inner min then keeps substr from starting
    // past the end, which would throw, and the query is empty.
    BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "linkQuery", uri.substr(std::min(mark + 1, uri.size())));
    const auto url = Url::Parse(uri.substr(0, mark));
    if (!url) return Log::Warning("OpenUrl error:UriFormatException");
    if (url->scheme != ProductSettings::Instance()->deeplinkUriScheme || mark == uri.size()) return;
    const std::string query = uri.substr(mark + 1, uri.find('#', mark) - mark - 1);

    if (url->authority == "adjust") {
        OperateAction(query, uri);
    } else if (url->authority == "email_validation") {
        if (const auto codes = GetQueryValues(query, "code"); !codes.empty())
            MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnFillEmailVerificationCode", 0, codes.front()});
    } else if (url->authority == "vipsurvey") {
        for (const std::string& outcome : GetQueryValues(query, "action"))
            if (outcome == "success") EventSender::SendGlobalEvent({"OnSuccessVipSurvey"});
    }
}

void PendingActionManager::OnPendingMessage(const std::string& data) {
    const auto push = data.empty() ? std::nullopt : ReadFromLink<DeepLinkData>(data);
    if (!push) return;
    const ActionDataCouponRedeem* coupon = nullptr;
    if (push->action) {
        // The Base64 goes in unescaped. Its '=' padding survives because only the first '=' after
        // the key separates, and OperateAction turns blanks back into '+'. The call also
        // overwrites "linkQuery".
        OnOpenUrl(ProductSettings::Instance()->deeplinkUriScheme +
                  "://adjust?action=" + ToBase64(push->action->Serialize()));
        coupon = push->action->data.As<ActionDataCouponRedeem>();
    }
    BlackboardQueryUtils::SetPushNoticeData(
        {push->type, push->comment, push->ts, push->templateId, coupon ? coupon->code : ""});
}

void PendingActionManager::OnLocalPushMessage(const std::string& message) {
    if (message.empty()) return;
    // Cut at the first and the last colon, so the comment may hold colons: "daily:back: now:1700"
    // gives "daily", "back: now" and 1700. With one colon or none both searches agree, and the
    // text counts as damaged.
    const size_t first = message.find(':'), last = message.rfind(':');
    const auto ts = first == last ? std::nullopt : ParseInteger<int64_t>(message.substr(last + 1));
    if (!ts) return Log::Warning("a local notification is damaged");
    BlackboardQueryUtils::SetPushNoticeData(
        {message.substr(0, first), message.substr(first + 1, last - first - 1), *ts});
}

DESCRIBE(PendingActionManager, Component, OPERATIONS(OnOpenUrl, OnPendingMessage, OnLocalPushMessage))

}
