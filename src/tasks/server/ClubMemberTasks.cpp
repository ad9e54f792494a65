// Who belongs to a club: founding, joining and leaving, and what its leaders decide.

#include "engine/text/Trim.h"
#include "events/EventSender.h"
#include "state/social/ClubMembership.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

// Sends club membership requests to the server and writes what came of them to the graph's outputs
// and the player's stored club. The actions go through Serve, which gets an endpoint, a request,
// the steps for a good answer and an Otherwise for refusals. Known error codes get their own
// reaction there, often setting a second output, so a graph can tell an outdated screen from a
// plain refusal. The stored club id is shared state: leaving and inviting read it, and a club that
// no longer exists clears it.
Otherwise AsVisitorOf(int64_t clubId) {
    const auto forget = [=] {
        // A visitor may look at a club other than their own. The stored id is cleared only if it
        // names the club that is gone, while the event below goes out either way.
        if (GetMyClubId() == clubId) SetMyClubId(0);
        EventSender::SendGlobalMetaEvent({"OnRemovedClub"});
    };
    // The true ends the task with success where AsMember by default gives no end and leaves the
    // task where it is.
    return AsMember("BUTTON_OK", true).With({{Error::CLUB_NOT_EXIST_ERROR, "ERROR_CLUB_NOT_EXIST", true, forget}});
}

namespace {

// clang-format off
const ServerTask CLUB_MEMBER_TASKS[] = {
    {"RequestClubJoinRequests", "Club Join Requests List", KorvaneClientAPI::ClubJoinRequestList, {{"clubId", "clubID"}},
        {Into("clubJoinRequestsResponse")}, {.refusals = READING_REQUESTS}},
    {"RequestUserClubStatus", "Request User Club Status", KorvaneClientAPI::UserClubStatusRequest, {}, {UpdateClubStatus}},
};
// clang-format on
const ServerTasks<CLUB_MEMBER_TASKS> CLUB_MEMBER_CLASSES;

// Name and message are trimmed before they are sent. The joinTypeIndex is a position in a list,
// which GetClubJoinType turns into the join type that the server expects.
ACTION(CreateClub, "Create Club", Text clubName, Text message, Text symbol, int watcher, int minLevel,
       int joinTypeIndex, Out<bool> isSuccess, Out<bool> isClosePopup) {
    // Cleared first, so that a true from an earlier run can't be taken for the result of this one.
    // After a refusal isSuccess stays false, and isClosePopup turns true only if the player is in
    // a club already.
    isSuccess = isClosePopup = false;
    return Serve(self, KorvaneClientAPI::CreateClub,
                 {.name = Trim(clubName),
                  .symbol = symbol,
                  .motd = Trim(message),
                  .watcher = watcher,
                  .minPlayerLevel = minLevel,
                  .joinType = GetClubJoinType(joinTypeIndex)},
                 {Into("response"), EnterFoundedClub, Assign(isSuccess, true)},
                 {.known = {{Error::ALREADY_IN_CLUB_ERROR, Assign(isClosePopup, true)}}, .refusals = FOUNDING});
};

// It succeeds too when a private club has only been asked.
ACTION(JoinClub, "Join Club", int64_t clubID, Text uiJoinType, Out<bool> isSuccess, Out<bool> isRefreshClubScene,
       Out<UserClubState> joinState) {
    // The joinState isn't cleared, so it means something only once isSuccess is true.
    isSuccess = isRefreshClubScene = false;
    // The level is read from the board now and captured by value, because the answer comes later
    // and the board may show another club by then.
    const auto join = [=, level = ReadValue<int>(self.board, "clubInfo/level")](const ClubJoinResponse& answer) {
        joinState = answer.userClubStateInfo->userClubState;
        EnterClub(answer, clubID, level);
    };
    return Serve(self, KorvaneClientAPI::JoinClub, {.clubId = clubID, .joinUiType = uiJoinType},
                 {Into("response"), join, Assign(isSuccess, true)},
                 {.known = {{Error::ALREADY_IN_CLUB_ERROR, Assign(isRefreshClubScene, true)}}, .refusals = JOINING});
};

ACTION(LeaveClub, "Leave Club") {
    // If the server says that the player is in no club, the stored membership is out of date, so
    // it is dropped here as well. The id is read again when that refusal arrives.
    return Serve(self, KorvaneClientAPI::LeaveClub, {.clubId = GetMyClubId()}, {Into("response"), LeaveClub},
                 {.known = {{Error::NOT_IN_CLUB_ERROR, [] { ForgetClub(GetMyClubId()); }}}, .refusals = LEAVING});
};

ACTION(EditClub, "Edit Club", Board clubBB, Text message, Text symbol, int watcher, int minLevel, int joinTypeIndex,
       Out<bool> isSuccess) {
    isSuccess = false;
    // Without a board there is nothing to edit. The task still ends with true, so a graph must go
    // by isSuccess, which stays false.
    if (!clubBB) return EndNow(true);
    const auto take = [=](const ClubUpdateResponse& answer) { UpdateEditedClub(clubBB, answer); };
    return Serve(self, KorvaneClientAPI::EditClub,
                 {.clubId = ReadValue<int64_t>(clubBB, "id"),
                  .symbol = symbol,
                  .motd = message,
                  .watcher = watcher,
                  .minPlayerLevel = minLevel,
                  .joinType = GetClubJoinType(joinTypeIndex)},
                 {take, Assign(isSuccess, true)}, {.refusals = EDITING});
};

// Promoting and demoting differ only in endpoint, rank and refusals. The new rank comes from the
// caller, not from the answer, and is written to the member's board only after success.
Task<bool> ChangeRank(const TaskCall& task, const auto& endpoint, Board member, int64_t clubId, ClubAuthority rank,
                      Out<bool> isListStale, ClubRequests::Refusals refusals) {
    isListStale = false;
    // Both known codes mean that the list on screen no longer fits the club: the player lost the
    // right to change ranks, or the member has left.
    return Serve(task, endpoint, {.clubId = clubId, .targetUserId = member->GetValue<Text>("userId")},
                 {Into("response"), [=] { SetOrCreateValue(member, "authority", rank); }},
                 {.known = {{{Error::WRONG_MEMBER_PERMISSION_ERROR, Error::TARGET_NOT_IN_CLUB_ERROR},
                             Assign(isListStale, true)}},
                  .refusals = std::move(refusals)});
}
// The club's level only chooses the refusals; it isn't sent.
ACTION(ClubMemberPromote, "Club Member Promote", At<Board> memberInfoValue, int64_t clubID, int clubLevel,
       Out<bool> saveAsRefreshClubList) {
    return ChangeRank(self, KorvaneClientAPI::ClubMemberPromote, *memberInfoValue, clubID, ClubAuthority::COLEADER,
                      saveAsRefreshClubList, PromotingAt(clubLevel));
};
ACTION(ClubMemberDemote, "Club Member Demote", At<Board> memberInfoValue, int64_t clubID,
       Out<bool> saveAsRefreshClubList) {
    return ChangeRank(self, KorvaneClientAPI::ClubMemberDemote, *memberInfoValue, clubID, ClubAuthority::MEMBER,
                      saveAsRefreshClubList, DEMOTING);
};
ACTION(ClubMemberRemove, "Club Member Remove", At<Board> memberInfoValue, int64_t clubID, Out<Text> saveAsUserID) {
    // One read fills both the local copy and the output. The output is set before the request goes
    // out, so it names the member even if the removal is refused.
    const Text userId = saveAsUserID = ReadValue<Text>(*memberInfoValue, "userId");
    return Serve(self, KorvaneClientAPI::ClubMemberRemove, {.clubId = clubID, .targetUserId = userId},
                 {Into("response")}, {.refusals = REMOVING});
};

ACTION(RequestClubInvite, "Request Invite Club", Text userID, Out<bool> isNotInClub) {
    isNotInClub = false;
    return Serve(
        self, KorvaneClientAPI::ClubMemberInvite, {.clubId = GetMyClubId(), .targetUserId = userID},
        {[] { OpenAlertPopup(INVITED); }},
        {.known = {{Error::NOT_IN_CLUB_ERROR, "POPUP_CLUB_INVITE_FAILED_NOT_IN_CLUB", true, Assign(isNotInClub, true)}},
         .refusals = INVITING});
};

// For those who answer requests to join, `isSuccess` says that the request can leave the list.
Otherwise Settling(Out<bool> isSuccess, const ClubRequests::Refusals& refusals) {
    // Runs while the arguments of Serve are built, thus before an answer can come. The callers
    // needn't clear isSuccess themselves.
    isSuccess = false;
    // A refusal can settle a request too, so isSuccess may be true though the server said no.
    // IsSettledBy decides that by the error code.
    const auto settle = [=](const KorvaneHTTPError& error) { isSuccess = IsSettledBy(error.errorCode); };
    return {.refusals = refusals, .first = settle};
}

ACTION(RequestClubJoinAccept, "Club Join Requests Accept", int64_t clubID, Board requestUserInfoBB,
       Out<Text> saveTargetUserID, Out<bool> isSuccess) {
    const Text userId = saveTargetUserID = ReadValue<Text>(requestUserInfoBB, "userId");
    return Serve(self, KorvaneClientAPI::ClubJoinRequestAccept, {.clubId = clubID, .targetUserId = userId},
                 {Assign(isSuccess, true)}, Settling(isSuccess, ACCEPTING));
};
ACTION(RequestClubJoinDecline, "Club Join Requests Decline", int64_t clubID, Board requestUserInfoBB,
       Out<Text> saveTargetUserID, Out<bool> isSuccess) {
    const Text userId = saveTargetUserID = ReadValue<Text>(requestUserInfoBB, "userId");
    return Serve(self, KorvaneClientAPI::ClubJoinRequestDecline, {.clubId = clubID, .targetUserId = userId},
                 {Assign(isSuccess, true)}, Settling(isSuccess, DECLINING));
};
ACTION(RequestClubJoinAcceptAll, "Club Join Requests Accept All", int64_t clubID, Out<bool> isSuccess) {
    const auto tell = [=](const ClubMemberAcceptAllResponse& answer) {
        // Here an answer alone doesn't count as success: the flag in it decides. The other three
        // actions on join requests set true for any good answer.
        isSuccess = answer.success;
        TellVacancies(answer);
    };
    return Serve(self, KorvaneClientAPI::ClubJoinRequestAcceptAll, {.clubId = clubID}, {tell},
                 Settling(isSuccess, ACCEPTING));
};
ACTION(RequestClubJoinDeclineAll, "Club Join Requests Decline All", int64_t clubID, Out<bool> isSuccess) {
    return Serve(self, KorvaneClientAPI::ClubJoinRequestDeclineAll, {.clubId = clubID}, {Assign(isSuccess, true)},
                 Settling(isSuccess, DECLINING));
};

}

}
