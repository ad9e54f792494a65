/*
 * Turns a failed server call into what the player sees. GlobalError splits by IsRefusal: a
 * readable "no" gets an alert whose text TellRefusal looks up in REFUSALS, while the rest goes to
 * EndSession, which handles a ban by itself, picks a row of REACTIONS or falls back to UNEXPECTED,
 * and opens a popup that resets the app or quits it. REACTIONS and FAULTS therefore decide before
 * REFUSALS is read. Static initialisation hooks TellIfOfSession to ServerPath, so errors that
 * nobody waits for take the same path if they concern the session.
 */
#include "app/errors/GlobalErrorHandler.h"

#include <algorithm>

#include "app/errors/ErrorPopupHandler.h"
#include "blackboard/BlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "engine/device/Device.h"
#include "net/Endpoint.h"
#include "wire/messages/Session.h"

namespace Korvane::GlobalErrorHandler {

using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

void Quit() { Device::Current().Quit(); }

// What the player learns of an error, and whether it ends the session.
struct Reaction {
    Error error;
    const char* text;
    ErrorPopupType type = ErrorPopupType::SystemReset;
    bool endsSession = false;
};
// IsOfSession reads this table too, so a code added here is no longer a refusal for IsRefusal, and
// TellIfOfSession begins to report it. CLIENT_TIME_ERROR, with only two values given, resets and
// leaves sessionAlive alone; SESSION_MULTI_LOGIN_ERROR, with OK and true, sets it to false and
// quits.
constexpr Reaction REACTIONS[] = {
    {Error::SERVER_UNDER_CONSTRUCTION, "ERROR_SERVER_UNDER_CONSTRUCTION", ErrorPopupType::OK},
    {Error::CLIENT_TIME_ERROR, "ERROR_CLIENT_TIME"},
    {Error::SESSION_EXPIRED_ERROR, "ERROR_SESSION_EXPIRED", ErrorPopupType::SystemReset, true},
    {Error::SESSION_MULTI_LOGIN_ERROR, "ERROR_SESSION_MULTI_LOGIN", ErrorPopupType::OK, true},
    {Error::TIMEZONE_OFFSET_ERROR, "ERROR_TIMEZONE_OFFSET"},
    {Error::ACCOUNT_ALREADY_REMOVED_ERROR, "ERROR_ACCOUNT_REMOVED"},
};
constexpr Reaction UNEXPECTED{Error::UNKNOWN, "ERROR_UNEXPECTED", ErrorPopupType::SystemReset, true};

// After these nobody knows how the game stands, or it needs another version.
constexpr Error FAULTS[] = {Error::UNKNOWN,
                            Error::TIMEOUT_ERROR,
                            Error::INTERNAL_ERROR,
                            Error::REQUEST_AFTER_ACK_ERROR,
                            Error::BLOCKSEQ_RANGE_ERROR,
                            Error::DEPRECATED_VERSION_ERROR};

// How the player reads what the server says no with, whatever he has asked for.
constexpr const char *IS_OVER = "ERROR_IS_OVER", *TOO_EARLY = "ERROR_COOLTIME_NOT_YET",
                     *NOT_POSSIBLE = "ERROR_NOT_POSSIBLE";
// GlobalError searches here only after IsRefusal, so a code that also stands in REACTIONS or
// FAULTS would never get its words from this table that way. The search stops at the first row
// with the code.
constexpr Refusal REFUSALS[] = {
    {Error::COOLTIME_NOT_YET_ERROR, TOO_EARLY},
    {Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR, TOO_EARLY},
    {Error::INVALID_META_GAME_ERROR, IS_OVER},
    {Error::POKER_MASTERS_NOT_ACTIVE_ERROR, "POKER_MASTERS_EVENT_ENDED_TEXT"},
    {Error::INVALID_PURCHASE_ERROR, "PURCHASE_REFUSED"},
    {Error::DAILY_BOOST_ALREADY_EXIST_ERROR, "ERROR_DAILY_BOOST_ALREADY_EXIST"},
    {Error::ALREADY_USED_SUBSCRIPTION_ERROR, "ERROR_ALREADY_USED_SUBSCRIPTION_ERROR"},
    {Error::FEATURE_NOT_UNLOCKED_ERROR, "ERROR_NOT_OPEN"},
    {Error::NOT_IN_LIST_ERROR, NOT_POSSIBLE},
    {Error::NOT_ENOUGH_CREDIT_ERROR, NOT_POSSIBLE},
    {Error::NOT_ENOUGH_GEM_ERROR, NOT_POSSIBLE},
    {Error::NOT_ENOUGH_SPIN_COUNT_ERROR, NOT_POSSIBLE},
    {Error::FRIEND_COUNT_MAX_ERROR, "ERROR_EXCEED_MAX_FRIEND"},
    {Error::CLUB_NOT_EXIST_ERROR, "ERROR_CLUB_NOT_EXIST"},
    {Error::SOMEONE_UPDATING_CLUB_ERROR, "ERROR_SOMETHING_WRONG"},
    {Error::INVALID_SEASON_PASS_REQUEST_ERROR, "EPIC_PASS_ENDED"},
    {Error::INVALID_GEM_JACKPOT_REQUEST_ERROR, "GEM_JACKPOT_CLOSED"},
    {Error::HIDDEN_UNIVERSE_IS_NOT_ACTIVE_ERROR, "HIDDEN_OBJECTS_POPUP_ENDED"},
    {Error::VIP_LOUNGE_NOT_ACTIVE_ERROR, "VIP_LOUNGE_POPUP_ENDED"},
    {Error::BUILD_DREAM_NOT_ACTIVE_ERROR, "DOROD_OVUZUZ_END_ERROR_POPUP_TEXT"},
    {Error::BUILD_DREAM_DAILY_CHEST_NOT_AVAILABLE_ERROR, TOO_EARLY},
    {Error::INVALID_BOSS_RAIDERS_REQUEST_ERROR, "BOSS_RAIDERS_POPUP_META_GAME_END"},
    {Error::MERGE_CARD_ALBUM_IS_NOT_ACTIVE, "ERROR_MERGE_CARD_ALBUM_IS_NOT_ACTIVE"},
    {Error::MERGE_CARD_ALBUM_INVENTORY_FULL_ERROR, "ERROR_MERGE_CARD_ALBUM_INVENTORY_FULL"},
    // Another device was quicker.
    {Error::MERGE_CARD_ALBUM_CARD_NOT_IN_INVENTORY_ERROR, "MERGE_CARD_DONE_ELSEWHERE"},
    {Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_CARD_ERROR, "MERGE_CARD_DONE_ELSEWHERE"},
    {Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_REWARD_ERROR, "MERGE_CARD_DONE_ELSEWHERE"},
    {Error::MERGE_CARD_ALBUM_INVALID_SELECT_CARD_PACK_ID_ERROR, "MERGE_CARD_DONE_ELSEWHERE"},
};

ErrorPopupInfo MakeBannedPopup(const ErrorDetailInfoBannedUser& banned) {
    const bool hasSupport = HasSupportPage();
    // The second button doesn't close the popup by itself, so the player can come back from the
    // support page and still press the first, which quits. Without a support page the type is OK.
    return {.type = hasSupport ? ErrorPopupType::YesNo : ErrorPopupType::OK,
            .text = banned.isPermanent ? GetGlobalText("ERROR_BANNED_USER_PERMANENT")
                                       : GetGlobalText("ERROR_BANNED_USER", {banned.banEndTimestamp}),
            .buttonText1 = GetGlobalText("BUTTON_CLOSE"),
            .buttonText2 = hasSupport ? GetGlobalText("BUTTON_CUSTOMER_SUPPORT") : "",
            .buttonAutoClose2 = false,
            .callback1 = Quit,
            .callback2 = OpenSupportPage};
}

void OpenOKPopup(std::string text, Callback<void()> callback = nullptr) {
    OpenErrorOKPopup(std::move(text), GetGlobalText("BUTTON_OKAY"), std::move(callback));
}

// However long a task or a view outlives its question, the end of the session doesn't go untold.
[[maybe_unused]] const bool HEARS_ORPHANS = (ServerPath::onOrphanedError = TellIfOfSession, true);

}

void GlobalError(const KorvaneHTTPError& httpError) {
    if (!IsRefusal(httpError)) return EndSession(httpError);
    if (TellRefusal(httpError, REFUSALS)) return;
    LogUnlisted(httpError);
    OpenAlertPopup(NOT_POSSIBLE);
}

bool IsRefusal(const KorvaneHTTPError& httpError) {
    // A code counts as a refusal only in a reply with status 200 and no error text: a 503 goes to
    // EndSession whatever code it carries.
    const bool isReadable = httpError.responseCode == 200 && httpError.error.empty();
    return isReadable && !IsOfSession(httpError.errorCode) && std::ranges::count(FAULTS, httpError.errorCode) == 0;
}

void EndSession(const KorvaneHTTPError& httpError) {
    // A ban without its details falls through: REACTIONS has no row for it, so it is logged and
    // ends as UNEXPECTED.
    const auto* const banned = httpError.errorDetailInfo.As<ErrorDetailInfoBannedUser>();
    if (banned && httpError.errorCode == Error::BANNED_USER_ERROR)
        return ErrorPopupHandler::Instance()->OpenError(MakeBannedPopup(*banned));
    const auto found = std::find_if(std::begin(REACTIONS), std::end(REACTIONS),
                                    [&](const Reaction& each) { return each.error == httpError.errorCode; });
    const bool isExpected = found != std::end(REACTIONS);
    if (!isExpected) LogUnlisted(httpError);
    const Reaction& reaction = isExpected ? *found : UNEXPECTED;
    if (reaction.endsSession) BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "sessionAlive", false);
    // The type OK means quitting: the button then runs Quit and doesn't close the popup. With
    // SystemReset there is no callback, and the button closes it.
    const bool quits = reaction.type == ErrorPopupType::OK;
    ErrorPopupHandler::Instance()->OpenError({.type = reaction.type,
                                              .text = GetGlobalText(reaction.text),
                                              .buttonText1 = GetGlobalText("BUTTON_OKAY"),
                                              .buttonAutoClose1 = !quits,
                                              .callback1 = quits ? Callback<void()>(Quit) : nullptr});
}

bool HasSupportPage() { return !GetGlobalText("POPUP_SUPPORT_PAGE_URL").empty(); }

void OpenSupportPage() { Device::Current().OpenUrl(GetGlobalText("POPUP_SUPPORT_PAGE_URL")); }

bool IsOfSession(Error error) {
    // The ban is asked for by name because it has no row in REACTIONS; EndSession builds its popup
    // from the details instead.
    return error == Error::BANNED_USER_ERROR || std::ranges::count(REACTIONS, error, &Reaction::error) > 0;
}

void LogUnlisted(const KorvaneHTTPError& httpError) {
    // GlobalError has already searched REFUSALS in vain when it calls this, so the test is for
    // other ways in, which may bring a listed code. IsRefusal is asked as well because a listed
    // code in a failed reply still belongs in the log.
    if (IsRefusal(httpError) && std::ranges::count(REFUSALS, httpError.errorCode, &Refusal::error) > 0) return;
    if (httpError.responseCode == 200)
        Log::Error("{} was refused with {}, for which there are no words.", httpError.apiEndpoint,
                   Value(httpError.errorCode).Text());
    else Log::Warning("{} got no answer: {} {}", httpError.apiEndpoint, httpError.responseCode, httpError.error);
}

void TellIfOfSession(const KorvaneHTTPError& httpError) {
    // GlobalError goes straight on to EndSession here, since IsRefusal turns down the codes of the
    // session.
    if (IsOfSession(httpError.errorCode)) GlobalError(httpError);
}

bool TellRefusal(const KorvaneHTTPError& httpError, std::span<const Refusal> refusals) {
    const auto found = std::ranges::find(refusals, httpError.errorCode, &Refusal::error);
    if (found == refusals.end()) return false;
    // With an empty text no popup opens, yet the result is true, so the caller doesn't fall back
    // to another text. The pointer is read without a test, so a row must not hold null.
    if (*found->text) OpenAlertPopup(found->text);
    return true;
}

void OpenAlertPopup(std::string_view messageKey) { OpenOKPopup(GetGlobalText(messageKey)); }

void OpenAlertPopup(std::string_view messageKey, const Value& arg1) { OpenOKPopup(GetGlobalText(messageKey, {arg1})); }

void OpenNotInRoomPopup() {
    // The room is left when the popup's callback runs, not when the popup opens.
    OpenOKPopup(GetGlobalText("ERROR_NOT_EXIST_ROOM"),
                [] { MessageDispatcher::Dispatch("OnContentEvent", {"LeaveGame"}); });
}

void OpenErrorOKPopup(std::string message, std::string buttonText, Callback<void()> callback) {
    ErrorPopupHandler::Instance()->OpenError({.type = ErrorPopupType::OK,
                                              .text = std::move(message),
                                              .buttonText1 = std::move(buttonText),
                                              .callback1 = std::move(callback)});
}

}
