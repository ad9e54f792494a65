/*
 * Applies the server's answers about joining, founding, leaving and editing a club to the main
 * blackboard and the device's preferences. SetClubState writes the club id and the request,
 * SetClub the authority and the club's record, and SetClubOnlineList the members who are online.
 * Entering a club needs that order, because a change of club id goes through BeginMembership,
 * which drops the record and the online list of the former club.
 */
#include "state/social/ClubMembership.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "events/EventSender.h"
#include "state/UserSync.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

constexpr std::string_view CLUB_LEVEL_KEY = "CLUB_LEVEL";

void SetRequest(UserClubState state, int64_t requestedClubId) {
    SetIfThere("/userClubStateInfo/userClubState", state);
    SetIfThere("/userClubStateInfo/requestedClubId", requestedClubId);
}

// The id goes first: BeginMembership knows just JOINED and NOT_JOINED and sets the requested club
// to 0, so a REQUESTED state with its club has to be written after it.
void SetClubState(UserClubState state, int64_t clubId, int64_t requestedClubId) {
    SetMyClubId(clubId);
    SetRequest(state, requestedClubId);
}

// Without a club, its record goes.
void SetClub(ClubAuthority authority, const Nested<ClubInfo>& club = {}) {
    SetIfThere("/clubAuthority", authority);
    if (authority == ClubAuthority::UNKNOWN) DestroyBlackboard(MainBlackboard::Get(), "clubInfo");
    else ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "clubInfo", club);
}

// The old list is destroyed first so that nobody from it stays. Asking for the list once more
// after filling it makes sure that it exists even with no members, before the ids are gathered
// from it.
void SetClubOnlineList(const MessageList<UserProfile>& members) {
    DestroyBlackboardList(MainBlackboard::Get(), "clubOnlineList");
    ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "clubOnlineList", members);
    GetOrCreateBlackboardList(MainBlackboard::Get(), "clubOnlineList");
    UpdateOnlineClubIDList();
}

}

void BeginMembership(int64_t clubId) {
    SetRequest(clubId > 0 ? UserClubState::JOINED : UserClubState::NOT_JOINED, 0);
    // Clearing here would throw away a record that is already right. With an id of 0 the test
    // fails, so leaving a club clears everything below.
    if (clubId > 0 && StateValue<int64_t>{"/clubInfo/id"}() == clubId) return;  // the lobby has told of it already
    SetClub(ClubAuthority::UNKNOWN);
    SetClubOnlineList({});
    ClearClubBadgeInfo();
}

// Needs both myClubInfo and clubInfo in the answer, as it reads them unchecked. The online list
// leaves out the player himself, and each entry gets the club's id, which the member's own record
// isn't asked for.
void UpdateMyClub(const ClubInfoResponse& answer) {
    SetClub(answer.myClubInfo->authority, answer.clubInfo);
    MessageList<UserProfile> online;
    for (const ClubMemberListInfo& member : answer.clubMemberList)
        if (member.isOnline && member.userId != GetMyUserId())
            online.push_back({.userId = member.userId,
                              .name = member.name,
                              .profileUrl = member.profileUrl,
                              .tier = member.tier,
                              .reportCount = member.reportCount,
                              .clubId = answer.clubInfo->id,
                              .countrySelected = member.countrySelected});
    SetClubOnlineList(online);
}

// Of a player who has been let in, the answer names the club as the requested one.
void UpdateClubStatus(const ClubStatusResponse& answer) {
    const UserClubState state = answer.userClubStateInfo->userClubState;
    const int64_t club = answer.userClubStateInfo->requestedClubId;
    // An answer of JOINED with 42 makes 42 the player's club and leaves no request; REQUESTED with
    // 42 leaves him without a club and 42 as the one asked. An unlisted state keeps the club he
    // has.
    switch (state) {
    case UserClubState::NOT_JOINED: return SetClubState(state, 0, 0);
    case UserClubState::REQUESTED: return SetClubState(state, 0, club);
    case UserClubState::JOINED: return SetClubState(state, club, 0);
    default: return SetClubState(state, GetMyClubId(), club);
    }
}

void EnterFoundedClub(const ClubCreateResponse& answer) {
    TakeUserSync(answer);
    // Has to precede SetClub, since the new id makes BeginMembership remove the club's record.
    SetClubState(UserClubState::JOINED, answer.clubId, 0);
    SetClub(ClubAuthority::LEADER, answer.clubInfo);
    SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
    EventSender::SendGlobalMetaEvent({"OnCreateClubSuccess", 0, answer.clubId});
    Preferences::Current().Remove("LAST_CLUB_CHECKED");
}

void EnterClub(const ClubJoinResponse& answer, int64_t clubId, int level) {
    const UserClubState state = answer.userClubStateInfo->userClubState;
    const bool isIn = state == UserClubState::JOINED;
    // After a mere request the club id is 0 and SetClub below gets UNKNOWN, which removes the
    // record whatever clubInfo the answer holds.
    SetClubState(state, isIn ? answer.clubId : 0, answer.userClubStateInfo->requestedClubId);
    SetClub(isIn ? ClubAuthority::MEMBER : ClubAuthority::UNKNOWN, answer.clubInfo);
    // Kept under the caller's clubId, also when the player has only asked to join.
    ClubUtils::SetClubPlayerPrefs(CLUB_LEVEL_KEY, clubId, level);
    ClubUtils::ResetClubMetaGamePlayerPrefs(0);
    PlayerPrefsUtils::SetInt64("LAST_CLUB_CHECKED", TimeUtils::GetTimeStamp());
    SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
    // Comes after SetClubState, which may have emptied this list.
    if (isIn) SetClubOnlineList(answer.clubOnlineList);
    TakeUserSync(answer);
}

void ForgetClub(int64_t clubId) {
    ClubUtils::SetClubPlayerPrefs(CLUB_LEVEL_KEY, clubId, 0);
    SetClubState(UserClubState::NOT_JOINED, 0, 0);
    EventSender::SendGlobalMetaEvent({"OnLeaveClubSuccess"});
}

void LeaveClub(const ClubLeaveResponse& answer) {
    // An answer about a former club must not take the player out of the one he is in now. The time
    // of leaving is stored in both cases.
    if (GetMyClubId() == answer.clubId) {
        ForgetClub(answer.clubId);
        SetEnabledClubTrophies(answer.isClubTrophiesTabEnabled);
    }
    SetIfThere("/lastClubLeaveTimestamp", answer.lastClubLeaveTimestamp);
}

void UpdateEditedClub(Ref<Blackboard> club, const ClubUpdateResponse& answer) {
    const ClubInfo& edited = *answer.clubInfo;
    // The page's record and the player's own may be two copies of the same club, so both are
    // brought up to date. Each is checked by itself, and one that is missing or of another club is
    // skipped.
    for (const Ref<Blackboard>& each : {club, BlackboardUtils::FindValue<Ref<Blackboard>>("/clubInfo")}) {
        if (!each || edited.id != ReadValue<int64_t>(each, "id")) continue;
        SetOrCreateValue(each, "motd", edited.motd);
        SetOrCreateValue(each, "symbol", edited.symbol);
        SetOrCreateValue(each, "watcher", edited.watcher);
        SetOrCreateValue(each, "minPlayerLevel", edited.minPlayerLevel);
        SetOrCreateValue(each, "joinType", edited.joinType);
    }
}

}
