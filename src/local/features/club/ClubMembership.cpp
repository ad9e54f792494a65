/*
 * Handles how the player and the residents come into a club, leave it and change rank there. The
 * player's own ways in meet in Enter, whether he founds a club, joins an open one or is let in
 * later by AnswerMyRequest; residents come in through the Admit that takes a profile. A request is
 * just a club id and a time kept with the player, settled by the first suitable call after that
 * time. Applicants aren't stored but worked out by GetApplicants from who has no club and wasn't
 * turned away today.
 */
#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/club/Clubs.h"
#include "local/features/league/League.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// Who belongs to a club, and what its leaders decide. A private club answers the player a while after he has asked, and
// may decline who is below a level that it doesn't tell.
// The residents who are in no club ask to join the one that he leads.
namespace Korvane::Local {

namespace {

using enum ClubAuthority;

int64_t& RequestedClub(Call& call) { return call.player.Number("clubs/requested"); }

void Enter(Call& call, ClubRecord& club, ClubAuthority authority) {
    const UserInfoMe& me = call.player.me;
    // A request that still waits is dropped, so that no other club answers it later. The deed is
    // told last, when the player already belongs to the club.
    RequestedClub(call) = 0;
    Admit(call, club, authority);
    if (authority == LEADER) PostToClub(call, club, ClubFeedType::CREATE, DescribePlayer<ClubFeedContentCreate>(me));
    else PostToClub(call, club, ClubFeedType::JOIN, DescribePlayer<ClubFeedContentJoin>(me));
    Tell(call, {Deed::CLUB});
}

// 0 from the second club on.
int64_t TakeFirstClubReward(Call& call) {
    // Asking uses the reward up, as the mark is set in the same step. The caller has to pay out
    // what he gets.
    if (std::exchange(call.player.me.firstClubJoined, 1)) return 0;
    return Grow(call, GetClubRules(call).FIRST_JOIN_REWARD, Growth::GIFT);
}

Nested<RewardResult> RewardFirstClub(Call& call) {
    const auto results = Grant(call, Json::Object{{"coins", TakeFirstClubReward(call)}});
    return results.empty() ? Nested<RewardResult>() : Nested<RewardResult>(results[0]);
}

// For who isn't asking just now.
void SendFirstClubReward(Call& call) {
    if (const int64_t coins = TakeFirstClubReward(call); coins > 0)
        SendToInbox(call, {.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = coins}},
                    RewardCauseType::CLUB_FIRST_JOIN, call.catalogue["clubs"]["firstClubLetter"].Text());
}

int64_t GetTimeToAnswer(const Call& call) { return Whole(call.catalogue["clubs"]["answerMinutes"]) * MINUTE; }

// A club that isn't listed declines nobody. The level counts when the answer is due, not when the
// player asked: with a least level of 20, who asked at 19 and has reached 20 since gets in.
bool Declines(const Call& call, int64_t clubId) {
    const Json* const least = call.catalogue["clubs"]["silentLevels"].Find(std::to_string(clubId));
    return least && call.player.me.level < Whole(*least);
}

// 1 from a decline until TellDecline has told it.
int64_t& UntoldDecline(Call& call) { return call.player.Number("clubs/declined"); }

// No timer runs. The answer is given by the first call after its time that asks for it: the
// status, a login, a room or the club list. A decline is only noted, for TellDecline to show.
void AnswerMyRequest(Call& call) {
    ClubRecord* const club = FindClub(call, RequestedClub(call));
    if (!club || call.now < Until(call, call.player.Number("clubs/answerAt"), GetTimeToAnswer(call))) return;
    if (Declines(call, club->clubInfo->id)) {
        RequestedClub(call) = 0;
        UntoldDecline(call) = 1;
        return;
    }
    Enter(call, *club, MEMBER);
    SendFirstClubReward(call);
    Announce(call, PollType::CLUB_REQUEST_ACCEPTED,
             PollDataClubRequestAccepted{.clubId = club->clubInfo->id,
                                         .clubSymbol = club->clubInfo->symbol,
                                         .clubLeagueTier = club->tierInfo->leagueTier,
                                         .isClubTrophiesTabEnabled = GetClubRules(call).IS_CLUB_TROPHY_ENABLED});
}

// Membership goes first, so a player who has a club doesn't show as waiting for one.
UserClubStateInfo GetClubState(Call& call) {
    if (call.player.me.clubId > 0) return {.userClubState = UserClubState::JOINED};
    const int64_t requested = RequestedClub(call);
    return {.userClubState = requested > 0 ? UserClubState::REQUESTED : UserClubState::NOT_JOINED,
            .requestedClubId = requested};
}

void TellClubStatus(Call& call, const SimpleRequest&, ClubStatusResponse& answer) {
    AnswerMyRequest(call);
    answer.userClubStateInfo = GetClubState(call);
    if (call.player.me.clubId > 0) answer.userClubStateInfo->requestedClubId = call.player.me.clubId;
}

template <class Response>
void LetWaitingPlayerIn(Call& call, Response&) {
    AnswerMyRequest(call);
}

void TellDecline(Call& call, ClubListResponse& answer) {
    // In this order a decline that falls due just now is told at once, and the exchange keeps it
    // from being told again.
    AnswerMyRequest(call);
    answer.showDeclinePopup = std::exchange(UntoldDecline(call), 0) != 0;
}

void TellMembership(Call& call, LobbyResponseV8& lobby) {
    lobby.clubId = call.player.me.clubId;
    lobby.userClubStateInfo = GetClubState(call);
    lobby.lastClubLeaveTimestamp = Past(call, call.player.Number("clubs/left"));
    if (const ClubRecord* const club = FindMyClub(call)) {
        lobby.clubAuthority = club->myClubInfo->authority;
        lobby.clubInfo = *club->clubInfo;
    }
}

// Text is too long if the cut makes it shorter: with a limit of 5, Dragons would become Drago and
// is refused, while Club with spaces around it passes. Empty text passes too, so CreateClub checks
// the name for that itself.
std::string CheckedText(const std::string& text, int mostLetters) {
    const std::string trimmed = Engine::Trim(text);
    if (Engine::FirstLetters(trimmed, mostLetters).size() < trimmed.size())
        throw Refusal{Error::INVALID_NAME_FORMAT_ERROR};
    return trimmed;
}

void TakeSettings(const Call& call, ClubInfo& info, const auto& request) {
    // The only setting that can be refused here comes first. EditClub passes the kept club itself,
    // which a later refusal would leave half changed.
    info.motd = CheckedText(request.motd, GetClubRules(call).CLUB_MOTD_MAX_LENGTH);
    info.symbol = request.symbol;
    info.watcher = request.watcher;
    info.minPlayerLevel = request.minPlayerLevel;
    info.joinType = request.joinType;
}

void CreateClub(Call& call, const ClubCreateRequest& request, ClubCreateResponse& answer) {
    if (call.player.me.clubId > 0) throw Refusal{Error::ALREADY_IN_CLUB_ERROR};
    const Club rules = GetClubRules(call);
    ClubInfo info{.name = CheckedText(request.name, rules.CLUB_NAME_MAX_LENGTH), .level = 1};
    if (info.name.empty()) throw Refusal{Error::INVALID_NAME_FORMAT_ERROR};
    // Case makes no difference: Lions and LIONS are the same name.
    for (const ClubRecord* const other : GetClubs(call))
        if (Engine::ToUpper(other->clubInfo->name) == Engine::ToUpper(info.name))
            throw Refusal{Error::ALREADY_EXIST_CLUB_NAME_ERROR};
    TakeSettings(call, info, request);
    // Paid after the checks of name and settings, so a refusal there costs nothing, and before the
    // club is founded.
    Spend(call, rules.CREATION_COST);

    ClubRecord& club = FoundClub(call, info);
    Enter(call, club, LEADER);
    answer.clubId = club.clubInfo->id;
    answer.clubInfo = *club.clubInfo;
    answer.joinReward = RewardFirstClub(call);
    answer.isClubTrophiesTabEnabled = rules.IS_CLUB_TROPHY_ENABLED;
}

void JoinClub(Call& call, const ClubJoinRequest& request, ClubJoinResponse& answer) {
    // A rival club turns the player down at once, before the clubs are searched for it.
    if (DescribeRival(call, request.clubId)) throw Refusal{Error::CLUB_ALREADY_DECLINED_ERROR};
    ClubRecord* const club = FindClub(call, request.clubId);
    if (!club) throw Refusal{Error::CLUB_NOT_EXIST_ERROR};
    if (call.player.me.clubId > 0) throw Refusal{Error::ALREADY_IN_CLUB_ERROR};
    if (CountVacancies(call, *club) < 1) throw Refusal{Error::CLUB_REACHED_MAX_MEMBER_ERROR};
    // An invitation stands in for the level and for the request, but not for a free place, which
    // was checked above.
    const bool isInvited = std::ranges::count(call.catalogue["clubs"]["inviting"].Items(), Json(request.clubId)) > 0;
    if (!isInvited && call.player.me.level < club->clubInfo->minPlayerLevel)
        throw Refusal{Error::CLUB_JOIN_REQUIREMENT_ERROR};

    if (isInvited || club->clubInfo->joinType == ClubJoinType::PUBLIC) {
        Enter(call, *club, MEMBER);
        answer.joinReward = RewardFirstClub(call);
    } else {
        // There is room for one request, so asking a second club replaces the first. Only the time
        // of the answer is fixed now; whether the club declines is decided when it comes.
        RequestedClub(call) = request.clubId;
        call.player.Number("clubs/answerAt") = call.now + GetTimeToAnswer(call);
    }
    answer.clubId = request.clubId;
    answer.clubInfo = *club->clubInfo;
    answer.userClubStateInfo = GetClubState(call);
    answer.isClubTrophiesTabEnabled = GetClubRules(call).IS_CLUB_TROPHY_ENABLED;
}

// Who has most to say takes over from a leader. A club without members is gone.
void LeaveClub(Call& call, const ClubLeaveRequest&, ClubLeaveResponse& answer) {
    ClubRecord& club = NeedMyClub(call);
    // Rewards are sent on while the player is still in the club, because the worth of a leader's
    // call depends on his rank there.
    SendUnclaimedNews(call, club);
    SendUnclaimedTrophies(call, club);
    // The player has to be gone from the list before an heir is sought, or a leader would be found
    // as his own. Among members of equal rank the first in the list takes over.
    RemoveMember(club, call.player.me.userId);
    if (club.myClubInfo->authority == LEADER && !club.clubMemberList.empty()) {
        ClubMemberListInfo& heir = *std::ranges::max_element(club.clubMemberList, {}, &ClubMemberListInfo::authority);
        heir.authority = LEADER;
        PostToClub(call, club, ClubFeedType::LEADER_CHANGE,
                   ClubFeedContentLeaderChange{.name = heir.name, .userId = heir.userId});
    }
    // Cleared only now: the rank was needed above, and PostToClub may ask for it when it drops an
    // old entry.
    club.myClubInfo = {};
    answer.clubId = std::exchange(call.player.me.clubId, 0);
    answer.lastClubLeaveTimestamp = call.player.Number("clubs/left") = call.now;
    answer.isClubTrophiesTabEnabled = GetClubRules(call).IS_CLUB_TROPHY_ENABLED;
}

void EditClub(Call& call, const ClubUpdateRequest& request, ClubUpdateResponse& answer) {
    ClubInfo& info = *NeedMyClub(call, LEADER).clubInfo;
    TakeSettings(call, info, request);
    answer.clubInfo = info;
}

void EditNotice(Call& call, const ClubUpdateNoticeRequest& request, ClubUpdateResponse& answer) {
    ClubInfo& info = *NeedMyClub(call, LEADER).clubInfo;
    // Unlike motd, a notice that is too long is cut, not refused.
    info.notice = Engine::FirstLetters(request.notice, GetClubRules(call).CLUB_NOTICE_MAX_LENGTH);
    answer.clubInfo = info;
}

ClubMemberListInfo& NeedMember(const ClubRecord& club, const std::string& userId) {
    ClubMemberListInfo* const member = FindMember(club, userId);
    if (!member) throw Refusal{Error::TARGET_NOT_IN_CLUB_ERROR};
    return *member;
}

// The member must have held the rank named by from, so promoting a co-leader is refused, and so is
// demoting a leader.
ClubMemberListInfo& ChangeAuthority(ClubRecord& club, const std::string& userId, ClubAuthority from, ClubAuthority to) {
    ClubMemberListInfo& member = NeedMember(club, userId);
    if (std::exchange(member.authority, to) != from) throw Refusal{Error::WRONG_MEMBER_PERMISSION_ERROR};
    return member;
}

void Promote(Call& call, const ClubMemberRequest& request, ClubMemberPromoteResponse&) {
    ClubRecord& club = NeedMyClub(call, LEADER);
    const ClubMemberListInfo& member = ChangeAuthority(club, request.targetUserId, MEMBER, COLEADER);
    // The count already includes the new co-leader, so it may reach the limit but not pass it:
    // with a limit of 2, the third is refused.
    if (std::ranges::count(club.clubMemberList, COLEADER, &ClubMemberListInfo::authority) >
        GetClubRules(call).COLEADER_LIMIT.at(club.clubInfo->level))
        throw Refusal{Error::MAX_COLEADER_ERROR};
    PostToClub(call, club, ClubFeedType::COLEADER_PROMOTE,
               ClubFeedContentColeaderPromote{.name = member.name, .userId = member.userId});
}

void Demote(Call& call, const ClubMemberRequest& request, ClubMemberDemoteResponse&) {
    ClubRecord& club = NeedMyClub(call, LEADER);
    const ClubMemberListInfo& member = ChangeAuthority(club, request.targetUserId, COLEADER, MEMBER);
    PostToClub(call, club, ClubFeedType::COLEADER_DEMOTE,
               ClubFeedContentColeaderDemote{.name = member.name, .userId = member.userId});
}

// Who was declined or put out asks again on the next day.
int64_t& TurnedAwayOn(Call& call, const std::string& userId) { return call.player.Number("clubs/away/" + userId); }

void PutOut(Call& call, const ClubMemberRequest& request, ClubMemberRemoveResponse&) {
    ClubRecord& club = NeedMyClub(call, COLEADER);
    // The target must rank below the player. A leader can put out co-leaders and members, a
    // co-leader only members, and nobody himself.
    if (NeedMember(club, request.targetUserId).authority >= club.myClubInfo->authority)
        throw Refusal{Error::TARGET_CLUB_PERMISSION_ERROR};
    RemoveMember(club, request.targetUserId);
    // Having no club now, he would be among the applicants again at once. With this mark, who is
    // put out on day 20000 is back in the list on day 20001.
    TurnedAwayOn(call, request.targetUserId) = Today(call);
}

void CountApplicants(Call& call, ClubInfoResponse& answer) {
    if (answer.myClubInfo) answer.numClubRequest = static_cast<int>(GetApplicants(call).size());
}

void HintAtApplicants(Call& call, LobbyResponseV8& lobby) {
    // TellOfNews writes to the same badge, so this adds to it and must not replace it.
    Made(lobby.clubBadgeInfo).newStuffExists = !GetApplicants(call).empty();
}

void ListApplicants(Call& call, const ClubMemberRequestsRequest&, ClubMemberRequestsResponse& answer) {
    answer.clubId = NeedMyClub(call, COLEADER).clubInfo->id;
    for (const UserProfile& each : GetApplicants(call))
        answer.clubRequests.push_back({.userId = each.userId,
                                       .name = each.name,
                                       .profileUrl = each.profileUrl,
                                       .level = each.level,
                                       .tier = each.tier});
}

void Admit(Call& call, ClubRecord& club, const UserProfile& person) {
    // Checked for each resident, so an invitation or a single acceptance needs no check of its
    // own.
    if (CountVacancies(call, club) < 1) throw Refusal{Error::CLUB_REACHED_MAX_MEMBER_ERROR};
    AddMember(club, person, MEMBER);
    PostToClub(call, club, ClubFeedType::JOIN, ClubFeedContentJoin{.name = person.name, .userId = person.userId});
}

void AcceptApplicant(Call& call, const ClubMemberRequest& request, SimpleResponse&) {
    ClubRecord& club = NeedMyClub(call, COLEADER);
    // The list is worked out anew, so a resident who has found a club or was turned away today
    // leads to the refusal below.
    for (const UserProfile& each : GetApplicants(call))
        if (each.userId == request.targetUserId) return Admit(call, club, each);
    throw Refusal{Error::INVALID_CLUB_REQUEST_ERROR};
}

void AcceptAllApplicants(Call& call, const ClubMemberAllRequest&, ClubMemberAcceptAllResponse& answer) {
    ClubRecord& club = NeedMyClub(call, COLEADER);
    // Taken once, since each Admit would shorten the next list. All come in or none: 5 applicants
    // for 3 places give no success and leave the club as it is. The vacancies told are those
    // before anybody joins.
    const MessageList<UserProfile> applicants = GetApplicants(call);
    answer.vacancies = CountVacancies(call, club);
    answer.success = std::ssize(applicants) <= answer.vacancies;
    if (!answer.success) return;
    for (const UserProfile& each : applicants) Admit(call, club, each);
}

void DeclineApplicant(Call& call, const ClubMemberRequest& request, SimpleResponse&) {
    // Called for the check of the player's rank alone.
    NeedMyClub(call, COLEADER);
    TurnedAwayOn(call, request.targetUserId) = Today(call);
}

void DeclineAllApplicants(Call& call, const ClubMemberAllRequest&, SimpleResponse&) {
    NeedMyClub(call, COLEADER);
    for (const UserProfile& each : GetApplicants(call)) TurnedAwayOn(call, each.userId) = Today(call);
}

// A resident who is free follows at once. All others are in a club.
void InviteToClub(Call& call, const ClubMemberRequest& request, SimpleResponse&) {
    // No rank is asked for here. A mark from being turned away today doesn't hold an invited
    // resident back.
    ClubRecord& club = NeedMyClub(call);
    if (FindClubOf(call, request.targetUserId)) throw Refusal{Error::ALREADY_IN_CLUB_ERROR};
    for (const UserProfile& each : GetEveryone(call))
        if (each.userId == request.targetUserId) return Admit(call, club, each);
    throw Refusal{Error::ALREADY_IN_CLUB_ERROR};
}

const Feature CLUB_MEMBERSHIP{
    {"/v0/club/status", TellClubStatus},
    {"/v0/club/create", CreateClub},
    {"/v0/club/join", JoinClub},
    {"/v0/club/leave", LeaveClub},
    {"/v0/club/update", EditClub},
    {"/v0/club/update/notice", EditNotice},
    {"/v0/club/member/promote", Promote},
    {"/v0/club/member/demote", Demote},
    {"/v0/club/member/remove", PutOut},
    {"/v0/club/member/invite", InviteToClub},
    {"/v0/club/member/requests", ListApplicants},
    {"/v0/club/member/accept", AcceptApplicant},
    {"/v0/club/member/accept/all", AcceptAllApplicants},
    {"/v0/club/member/decline", DeclineApplicant},
    {"/v0/club/member/decline/all", DeclineAllApplicants},
    {LetWaitingPlayerIn<LoginResponse>},
    {LetWaitingPlayerIn<RoomMetaInfoResponse>},
    {TellMembership},
    {TellDecline},
    {HintAtApplicants},
    {CountApplicants},
};

}

MessageList<UserProfile> GetApplicants(Call& call) {
    const ClubRecord* const club = FindMyClub(call);
    // A plain member gets an empty list, so the lobby hints at applicants only to those who can
    // decide on them.
    if (!club || club->myClubInfo->authority < COLEADER) return {};
    // Each resident without a club counts as asking. Admitting him or marking him for today is
    // therefore enough to take him off the list.
    return Those(GetEveryone(call), [&](const UserProfile& resident) {
        return !FindClubOf(call, resident.userId) && TurnedAwayOn(call, resident.userId) != Today(call);
    });
}

}
