// Who belongs to a club: founding, joining and leaving, and what its leaders decide.

#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "engine/text/Trim.h"
#include "events/EventSender.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

void LoseClub(const char* buttonKey) {
    if (GetMyClubId() > 0)
        GlobalErrorHandler::OpenErrorOKPopup(GetGlobalText("POPUP_CLUB_REMOVED_ALERT"), GetGlobalText(buttonKey),
                                             nullptr);
    SetMyClubId(0);
    EventSender::SendGlobalMetaEvent({"OnRemovedClub"});
}

Otherwise AsVisitorOf(int64_t clubId) {
    const auto forget = [=] {
        if (GetMyClubId() == clubId) SetMyClubId(0);
        EventSender::SendGlobalMetaEvent({"OnRemovedClub"});
    };
    return AsMember("BUTTON_OK", true).With({{Error::CLUB_NOT_EXIST_ERROR, "ERROR_CLUB_NOT_EXIST", true, forget}});
}

namespace {

constexpr std::string_view CLUB_LEVEL_KEY = "CLUB_LEVEL";

void SetClubState(UserClubState state, int64_t clubId, int64_t requestedClubId) {
    SetMyClubId(clubId);
    SetIfThere("/userClubStateInfo/userClubState", state);
    SetIfThere("/userClubStateInfo/requestedClubId", requestedClubId);
}

// Without a club, its record goes.
void SetClub(ClubAuthority authority, const Nested<ClubInfo>& club = {}) {
    SetIfThere("/clubAuthority", authority);
    if (authority == ClubAuthority::UNKNOWN) DestroyBlackboard(MainBlackboard::Get(), "clubInfo");
    else ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "clubInfo", club);
}

void SetClubOnlineList(const MessageList<UserProfile>& members) {
    DestroyBlackboardList(MainBlackboard::Get(), "clubOnlineList");
    ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "clubOnlineList", members);
    GetOrCreateBlackboardList(MainBlackboard::Get(), "clubOnlineList");
    UpdateOnlineClubIDList();
}

void LeaveClubSuccess(int64_t clubId) {
    ClubUtils::SetClubPlayerPrefs(CLUB_LEVEL_KEY, clubId, 0);
    SetClubState(UserClubState::NOT_JOINED, 0, 0);
    SetClub(ClubAuthority::UNKNOWN);
    SetClubOnlineList({});
    ClearClubBadgeInfo();
    EventSender::SendGlobalMetaEvent({"OnLeaveClubSuccess"});
}

// Of a player who has been let in, the answer names the club as the requested one.
void TakeClubStatus(const ClubStatusResponse& answer) {
    const UserClubState state = answer.userClubStateInfo->userClubState;
    const int64_t club = answer.userClubStateInfo->requestedClubId;
    switch (state) {
    case UserClubState::NOT_JOINED: return SetClubState(state, 0, 0);
    case UserClubState::REQUESTED: return SetClubState(state, 0, club);
    case UserClubState::JOINED: return SetClubState(state, club, 0);
    default: return SetClubState(state, GetMyClubId(), club);
    }
}

ClubJoinType GetJoinType(int index) { return index == 0 ? ClubJoinType::PUBLIC : ClubJoinType::PRIVATE; }

const Otherwise::Known CLUB_HAS_CHANGED{
    {Error::CLUB_NOT_EXIST_ERROR, Error::NOT_IN_CLUB_ERROR, Error::SOMEONE_UPDATING_CLUB_ERROR}, SOMETHING_WRONG};
const Otherwise AS_LEADER{.known = {CLUB_HAS_CHANGED, {Error::CLUB_PERMISSION_ERROR, SOMETHING_WRONG}}};

// clang-format off
const ServerTask CLUB_MEMBER_TASKS[] = {
    {"RequestClubJoinRequests", "Club Join Requests List", KorvaneClientAPI::ClubJoinRequestList, {{"clubId", "clubID"}},
        {Into("clubJoinRequestsResponse")}, AS_LEADER.With({{Error::TARGET_NOT_IN_CLUB_ERROR}})},
    {"RequestUserClubStatus", "Request User Club Status", KorvaneClientAPI::UserClubStatusRequest, {}, {TakeClubStatus}},
};
// clang-format on
const ServerTasks<CLUB_MEMBER_TASKS> CLUB_MEMBER_CLASSES;

ACTION(CreateClub, "Create Club", Text clubName, Text message, Text symbol, int watcher, int minLevel,
       int joinTypeIndex, Out<bool> isSuccess, Out<bool> isClosePopup) {
    isSuccess = isClosePopup = false;
    const auto found = [](const ClubCreateResponse& answer) {
        SetClubState(UserClubState::JOINED, answer.clubId, 0);
        SetClub(ClubAuthority::LEADER, answer.clubInfo);
        SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
        EventSender::SendGlobalMetaEvent({"OnCreateClubSuccess", 0, answer.clubId});
        Preferences::Current().Remove("LAST_CLUB_CHECKED");
    };
    return Serve(self, KorvaneClientAPI::CreateClub,
                 {.name = Trim(clubName),
                  .symbol = symbol,
                  .motd = Trim(message),
                  .watcher = watcher,
                  .minPlayerLevel = minLevel,
                  .joinType = GetJoinType(joinTypeIndex)},
                 {Into("response"), SyncUser, ApplyUser, found, Assign(isSuccess, true)},
                 {.known = {{Error::NOT_ENOUGH_CREDIT_ERROR, "ERROR_CLUB_NOT_ENOUGH_COIN"},
                            {Error::ALREADY_IN_CLUB_ERROR, Assign(isClosePopup, true)},
                            {Error::ALREADY_EXIST_CLUB_NAME_ERROR, "ERROR_CLUB_ALREADY_NAME"},
                            {Error::INVALID_NAME_FORMAT_ERROR, SOMETHING_WRONG}}});
};

// It succeeds too when a private club has only been asked.
ACTION(JoinClub, "Join Club", int64_t clubID, Text uiJoinType, Out<bool> isSuccess, Out<bool> isRefreshClubScene,
       Out<UserClubState> joinState) {
    isSuccess = isRefreshClubScene = false;
    const auto join = [=, level = ReadValue<int>(self.board, "clubInfo/level")](const ClubJoinResponse& answer) {
        const UserClubState state = joinState = answer.userClubStateInfo->userClubState;
        const bool isIn = state == UserClubState::JOINED;
        SetClubState(state, isIn ? answer.clubId : 0, answer.userClubStateInfo->requestedClubId);
        SetClub(isIn ? ClubAuthority::MEMBER : ClubAuthority::UNKNOWN, answer.clubInfo);
        ClubUtils::SetClubPlayerPrefs(CLUB_LEVEL_KEY, clubID, level);
        ClubUtils::ResetClubMetaGamePlayerPrefs(0);
        PlayerPrefsUtils::SetInt64("LAST_CLUB_CHECKED", TimeUtils::GetTimeStamp());
        SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
        if (!isIn) return;
        SetClubOnlineList(answer.clubOnlineList);
        ClearClubBadgeInfo();
    };
    return Serve(self, KorvaneClientAPI::JoinClub, {.clubId = clubID, .joinUiType = uiJoinType},
                 {Into("response"), join, SyncUser, ApplyUser, Assign(isSuccess, true)},
                 {.known = {CLUB_IS_BUSY,
                            {Error::CLUB_NOT_EXIST_ERROR, SOMETHING_WRONG},
                            {Error::ALREADY_IN_CLUB_ERROR, Assign(isRefreshClubScene, true)},
                            {Error::CLUB_REACHED_MAX_MEMBER_ERROR, "ERROR_CLUB_MEMBER_FULL"},
                            {Error::CLUB_ALREADY_DECLINED_ERROR, "ERRRO_CLUB_ALREADY_DECLINED"}}});
};

ACTION(LeaveClub, "Leave Club") {
    const auto leave = [](const ClubLeaveResponse& answer) {
        if (GetMyClubId() == answer.clubId) {  // he may be in another one by now
            LeaveClubSuccess(answer.clubId);
            SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
        }
        SetIfThere("/lastClubLeaveTimestamp", answer.lastClubLeaveTimestamp);
    };
    return Serve(self, KorvaneClientAPI::LeaveClub, {.clubId = GetMyClubId()}, {Into("response"), leave},
                 {.known = {CLUB_IS_BUSY, {Error::NOT_IN_CLUB_ERROR, [] { LeaveClubSuccess(GetMyClubId()); }}}});
};

ACTION(EditClub, "Edit Club", Board clubBB, Text message, Text symbol, int watcher, int minLevel, int joinTypeIndex,
       Out<bool> isSuccess) {
    isSuccess = false;
    if (!clubBB) return EndNow(true);
    const auto id = ReadValue<int64_t>(clubBB, "id");
    const auto take = [=](const ClubUpdateResponse& answer) {
        const ClubInfo& club = *answer.clubInfo;
        if (club.id != id) return;
        SetOrCreateValue(clubBB, "motd", club.motd);
        SetOrCreateValue(clubBB, "symbol", club.symbol);
        SetOrCreateValue(clubBB, "watcher", club.watcher);
        SetOrCreateValue(clubBB, "minPlayerLevel", club.minPlayerLevel);
        SetOrCreateValue(clubBB, "joinType", club.joinType);
    };
    return Serve(self, KorvaneClientAPI::EditClub,
                 {.clubId = id,
                  .symbol = symbol,
                  .motd = message,
                  .watcher = watcher,
                  .minPlayerLevel = minLevel,
                  .joinType = GetJoinType(joinTypeIndex)},
                 {take, Assign(isSuccess, true)}, {.known = {{Error::INVALID_NAME_FORMAT_ERROR, SOMETHING_WRONG}}});
};

Task<bool> ChangeRank(const TaskCall& task, const auto& endpoint, Board member, int64_t clubId, ClubAuthority rank,
                      Out<bool> isListStale, std::vector<Otherwise::Known> more = {}) {
    isListStale = false;
    more.push_back(
        {{Error::WRONG_MEMBER_PERMISSION_ERROR, Error::TARGET_NOT_IN_CLUB_ERROR}, Assign(isListStale, true)});
    return Serve(task, endpoint, {.clubId = clubId, .targetUserId = member->GetValue<Text>("userId")},
                 {Into("response"), [=] { SetOrCreateValue(member, "authority", rank); }}, AS_LEADER.With(more));
}
ACTION(ClubMemberPromote, "Club Member Promote", At<Board> memberInfoValue, int64_t clubID, int clubLevel,
       Out<bool> saveAsRefreshClubList) {
    const char* const noRoom = clubLevel == ClubUtils::GetMaxLevel() ? "POPUP_CLUB_PROMOTE_MAX_COLEADER_ALERT_2"
                                                                     : "POPUP_CLUB_PROMOTE_MAX_COLEADER_ALERT_1";
    return ChangeRank(self, KorvaneClientAPI::ClubMemberPromote, *memberInfoValue, clubID, ClubAuthority::COLEADER,
                      saveAsRefreshClubList, {{Error::MAX_COLEADER_ERROR, noRoom}});
};
ACTION(ClubMemberDemote, "Club Member Demote", At<Board> memberInfoValue, int64_t clubID,
       Out<bool> saveAsRefreshClubList) {
    return ChangeRank(self, KorvaneClientAPI::ClubMemberDemote, *memberInfoValue, clubID, ClubAuthority::MEMBER,
                      saveAsRefreshClubList);
};
ACTION(ClubMemberRemove, "Club Member Remove", At<Board> memberInfoValue, int64_t clubID, Out<Text> saveAsUserID) {
    const Text userId = saveAsUserID = ReadValue<Text>(*memberInfoValue, "userId");
    return Serve(self, KorvaneClientAPI::ClubMemberRemove, {.clubId = clubID, .targetUserId = userId},
                 {Into("response")},
                 AS_LEADER.With({{{Error::TARGET_NOT_IN_CLUB_ERROR, Error::TARGET_CLUB_PERMISSION_ERROR}, ""}}));
};

// Nobody learns from it that the other one is in a club already.
ACTION(RequestClubInvite, "Request Invite Club", Text userID, Out<bool> isNotInClub) {
    constexpr const char* INVITED = "POPUP_CLUB_INVITE_SUCCESS_MESSAGE";
    isNotInClub = false;
    return Serve(self, KorvaneClientAPI::ClubMemberInvite, {.clubId = GetMyClubId(), .targetUserId = userID},
                 {[] { OpenAlertPopup(INVITED); }},
                 AS_LEADER.With({{Error::NOT_IN_CLUB_ERROR, "POPUP_CLUB_INVITE_FAILED_NOT_IN_CLUB", true,
                                  Assign(isNotInClub, true)},
                                 {Error::TARGET_NOT_IN_CLUB_ERROR, SOMETHING_WRONG},
                                 {Error::ALREADY_IN_CLUB_ERROR, INVITED},
                                 {Error::CLUB_REACHED_MAX_MEMBER_ERROR, "POPUP_CLUB_INVITE_FAILED_FULL"}}));
};

// For those who answer requests to join, `isSuccess` says that the request can leave the list.
constexpr const char *NO_LONGER = "ERROR_CLUB_JOIN_ACCEPT_NO_LONGER", *NO_VACANCY = "ERROR_CLUB_JOIN_ACCEPT_MAX_MEMBER";
Otherwise Declining(Out<bool> isSuccess) {
    isSuccess = false;
    return {.known = {CLUB_HAS_CHANGED,
                      {{Error::CLUB_PERMISSION_ERROR, Error::WRONG_MEMBER_PERMISSION_ERROR}, Assign(isSuccess, true)},
                      {Error::INVALID_CLUB_REQUEST_ERROR, NO_LONGER, true, Assign(isSuccess, true)}}};
}
Otherwise Accepting(Out<bool> isSuccess) {
    return Declining(isSuccess).With(
        {{Error::ALREADY_IN_CLUB_ERROR, "ERROR_CLUB_JOIN_ACCEPT_ALREADY", true, Assign(isSuccess, true)},
         {Error::CLUB_ALREADY_DECLINED_ERROR, NO_LONGER, true, Assign(isSuccess, true)},
         {Error::CLUB_REACHED_MAX_MEMBER_ERROR, NO_VACANCY}});
}

ACTION(RequestClubJoinAccept, "Club Join Requests Accept", int64_t clubID, Board requestUserInfoBB,
       Out<Text> saveTargetUserID, Out<bool> isSuccess) {
    const Text userId = saveTargetUserID = ReadValue<Text>(requestUserInfoBB, "userId");
    return Serve(self, KorvaneClientAPI::ClubJoinRequestAccept, {.clubId = clubID, .targetUserId = userId},
                 {Assign(isSuccess, true)}, Accepting(isSuccess));
};
ACTION(RequestClubJoinDecline, "Club Join Requests Decline", int64_t clubID, Board requestUserInfoBB,
       Out<Text> saveTargetUserID, Out<bool> isSuccess) {
    const Text userId = saveTargetUserID = ReadValue<Text>(requestUserInfoBB, "userId");
    return Serve(self, KorvaneClientAPI::ClubJoinRequestDecline, {.clubId = clubID, .targetUserId = userId},
                 {Assign(isSuccess, true)}, Declining(isSuccess));
};
ACTION(RequestClubJoinAcceptAll, "Club Join Requests Accept All", int64_t clubID, Out<bool> isSuccess) {
    const auto tell = [=](const ClubMemberAcceptAllResponse& answer) {
        isSuccess = answer.success;
        if (answer.success) return;
        if (answer.vacancies < 1) OpenAlertPopup(NO_VACANCY);
        else OpenAlertPopup("ERROR_CLUB_JOIN_ACCEPT_ALL_MAX_MEMBER", answer.vacancies);
    };
    return Serve(self, KorvaneClientAPI::ClubJoinRequestAcceptAll, {.clubId = clubID}, {tell}, Accepting(isSuccess));
};
ACTION(RequestClubJoinDeclineAll, "Club Join Requests Decline All", int64_t clubID, Out<bool> isSuccess) {
    return Serve(self, KorvaneClientAPI::ClubJoinRequestDeclineAll, {.clubId = clubID}, {Assign(isSuccess, true)},
                 Declining(isSuccess));
};

}

}
