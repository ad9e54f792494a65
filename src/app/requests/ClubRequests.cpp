/*
 * Puts together the refusals that club requests hand to Ask, and draws the consequences of answers
 * for the player's own membership. A list pairs an error with the text for it, and AsLeader
 * extends a list with what leaders' requests have in common. Membership hangs on the stored club
 * id: JoinAccepted sets it and asks for the club, CheckMembership compares the answer with it, and
 * LoseClub sets it to 0 when the club no longer knows him.
 */
#include "app/requests/ClubRequests.h"

#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/MetaGameNames.h"
#include "state/rules/ClubUtils.h"
#include "state/social/ClubMembership.h"
#include "wire/messages/Club.h"

namespace Korvane::ClubRequests {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

constexpr const char *NO_LONGER = "ERROR_CLUB_JOIN_ACCEPT_NO_LONGER", *NO_VACANCY = "ERROR_CLUB_JOIN_ACCEPT_MAX_MEMBER";

}

bool TellIfSharingIsOver(Error refusal) {
    // The same three errors as in SHARING, which lists them without a text. One that is added
    // there needs its place here too.
    if (refusal != Error::INVALID_CLUB_REQUEST_ERROR && refusal != Error::FEATURE_NOT_UNLOCKED_ERROR &&
        refusal != Error::INVALID_META_GAME_ERROR)
        return false;
    GlobalErrorHandler::OpenAlertPopup("ERROR_INVALID_CLUB_REQUEST_ERROR", GetMetaGameEventName());
    return true;
}

Refusals AsLeader(Refusals more) {
    // Appended, so that a request's own entry for the same error stands first. DECLINING has
    // CLUB_PERMISSION_ERROR without a text at its head, and gets it again here with
    // SOMETHING_WRONG.
    for (const Error error : {Error::CLUB_NOT_EXIST_ERROR, Error::NOT_IN_CLUB_ERROR, Error::SOMEONE_UPDATING_CLUB_ERROR,
                              Error::CLUB_PERMISSION_ERROR})
        more.push_back({error, SOMETHING_WRONG});
    return more;
}

Refusals PromotingAt(int clubLevel) {
    // A copy of DEMOTING, which already went through AsLeader. It has no entry for
    // MAX_COLEADER_ERROR, so the one at the end isn't hidden by another.
    Refusals refusals = DEMOTING;
    refusals.push_back({Error::MAX_COLEADER_ERROR, clubLevel == ClubUtils::GetMaxLevel()
                                                       ? "POPUP_CLUB_PROMOTE_MAX_COLEADER_ALERT_2"
                                                       : "POPUP_CLUB_PROMOTE_MAX_COLEADER_ALERT_1"});
    return refusals;
}

const Refusals DECLINING = AsLeader({{Error::CLUB_PERMISSION_ERROR},
                                     {Error::WRONG_MEMBER_PERMISSION_ERROR},
                                     {Error::INVALID_CLUB_REQUEST_ERROR, NO_LONGER}});
const Refusals ACCEPTING = AsLeader({{Error::CLUB_PERMISSION_ERROR},
                                     {Error::WRONG_MEMBER_PERMISSION_ERROR},
                                     {Error::INVALID_CLUB_REQUEST_ERROR, NO_LONGER},
                                     {Error::ALREADY_IN_CLUB_ERROR, "ERROR_CLUB_JOIN_ACCEPT_ALREADY"},
                                     {Error::CLUB_ALREADY_DECLINED_ERROR, NO_LONGER},
                                     {Error::CLUB_REACHED_MAX_MEMBER_ERROR, NO_VACANCY}});

// CLUB_REACHED_MAX_MEMBER_ERROR isn't among these, though ACCEPTING lists it: a full club leaves
// the request open.
bool IsSettledBy(Error refusal) {
    using enum Error;
    for (const Error settling : {CLUB_PERMISSION_ERROR, WRONG_MEMBER_PERMISSION_ERROR, INVALID_CLUB_REQUEST_ERROR,
                                 ALREADY_IN_CLUB_ERROR, CLUB_ALREADY_DECLINED_ERROR})
        if (refusal == settling) return true;
    return false;
}

void TellDecline(const ClientModels::ClubListResponse& answer) {
    if (answer.showDeclinePopup) GlobalErrorHandler::OpenAlertPopup("ERROR_CLUB_JOIN_REQUEST_DECLINE");
}

void TellVacancies(const ClientModels::ClubMemberAcceptAllResponse& answer) {
    if (answer.success) return;
    // With 0 vacancies the text is the one for a full club; with 3, the other text gets the number
    // 3.
    if (answer.vacancies < 1) GlobalErrorHandler::OpenAlertPopup(NO_VACANCY);
    else GlobalErrorHandler::OpenAlertPopup("ERROR_CLUB_JOIN_ACCEPT_ALL_MAX_MEMBER", answer.vacancies);
}

void LoseClub(const char* buttonKey) {
    // Has to come before the id is set to 0. A second call finds 0 and shows no popup, but sends
    // the event again.
    if (GetMyClubId() > 0)
        GlobalErrorHandler::OpenErrorOKPopup(GetGlobalText("POPUP_CLUB_REMOVED_ALERT"), GetGlobalText(buttonKey),
                                             nullptr);
    SetMyClubId(0);
    EventSender::SendGlobalMetaEvent({"OnRemovedClub"});
}

void CheckMembership(const ClientModels::ClubInfoResponse& answer) {
    SetIfThere("/lastClubLeaveTimestamp", answer.lastClubLeaveTimestamp);
    // An answer about another club says nothing about his own: with id 7, one about club 9 ends
    // here.
    if (GetMyClubId() <= 0 || !answer.clubInfo || answer.clubInfo->id != GetMyClubId()) return;
    // The answer is about his own club now. With myClubInfo he is still a member; without it he
    // has been put out, and what is stored about the club is reset below.
    if (answer.myClubInfo) return UpdateMyClub(answer);
    PlayerPrefsUtils::SetInt64("LAST_CLUB_CHECKED", 0);
    ClubUtils::ResetClubMetaGamePlayerPrefs(0);
    LoseClub("BUTTON_OK");
}

void JoinAccepted(int64_t clubId) {
    // Set before the request, because CheckMembership ignores an answer about a club that isn't
    // the stored one.
    SetMyClubId(clubId);
    Ask(KorvaneClientAPI::SilenceClubInfoRequest, {.clubId = clubId, .isPopup = true},
        {.refusals = {{Error::CLUB_NOT_EXIST_ERROR}},
         .unlisted = Unlisted::GoOn,
         .showsLoading = false,
         .apply = CheckMembership})
        .Start();
}

}
