/*
 * Keeps one record for each club and answers the requests to view, list, search and support them.
 * A resident club's record is filled from the catalogue when first looked at, and afterwards the
 * kept record counts; clubs founded by the player are numbered separately. Lookups go through
 * GetClubs, which joins both kinds. The player's membership is held in three places, his clubId,
 * the member list and myClubInfo, which Admit sets together and the login checks. Donations and
 * winnings are therefore written both to myClubInfo and to his entry in the list.
 */
#include "local/features/club/Clubs.h"

#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/league/League.h"
#include "local/features/social/Friends.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// What is kept of the clubs, how they are looked at, and how they grow.
namespace Korvane::Local {

namespace {

// Founded clubs get 1000, 1001 and so on. The catalogue's ids must stay clear of these, since both
// kinds share the same record keys.
constexpr int64_t FIRST_FOUNDED_ID = 1000;

ClubRecord& RecordOf(Call& call, int64_t clubId) {
    return call.player.Kept<ClubRecord>("clubs/record/" + std::to_string(clubId));
}

void Establish(const Call& call, ClubRecord& club, ClubInfo info) {
    // The id must be read here, before info is moved away on the next line.
    club.tierInfo = ClubTierInfo{.clubId = info.id};
    club.clubInfo = std::move(info);
    club.leaderPushInfo = FromJson<ClubLeaderPushInfo>(call.catalogue["clubs"]["leaderPush"]["info"]);
}

ClubRecord& RecordOfResidents(Call& call, const Json& entry) {
    ClubRecord& club = RecordOf(call, Whole(entry["info"]["id"]));
    // A record with clubInfo has been filled before. Filling it again would undo the experience
    // gained since and add the members a second time.
    if (club.clubInfo) return club;
    Establish(call, club, FromJson<ClubInfo>(entry["info"]));
    club.tierInfo->leagueTier = static_cast<int>(Whole(entry["leagueTier"]));
    for (const Json& each : entry["members"].Items()) club.clubMemberList.push_back(FromJson<ClubMemberListInfo>(each));
    return club;
}

// Names and pictures are those of today.
void UpdateMembers(Call& call, ClubRecord& club) {
    for (const UserProfile& resident : GetEveryone(call)) {
        ClubMemberListInfo* const member = FindMember(club, resident.userId);
        if (!member) continue;
        CopyProfile(resident, *member);
        member->isOnline = IsOnline(call, resident.userId);
        member->lastOnlineTimestamp = GetLastOnline(call, resident.userId);
    }
    const UserInfoMe& me = call.player.me;
    if (ClubMemberListInfo* const member = FindMember(club, me.userId)) {
        CopyProfile(me, *member);
        member->isOnline = true;
    }
}

MessageList<ClubMemberListInfo> ByStanding(const MessageList<ClubMemberListInfo>& members) {
    return GreatestFirst(members, [](const ClubMemberListInfo& member) {
        // True is greater than false, so a leader with a contribution of 0 still stands above a
        // member with 900.
        return std::pair(member.authority == ClubAuthority::LEADER, member.contribution);
    });
}

int64_t GetNextMidnight(const Call& call) { return (Today(call) + 1) * DAY; }

// The day's counts are cleared when first looked at on another day, not at midnight, so they
// should be read through here. The club must have myClubInfo.
ClubMember& GetMembershipToday(const Call& call, ClubRecord& club) {
    ClubMember& mine = *club.myClubInfo;
    if (Past(call, mine.dailyDonationTimestamp) / DAY != Today(call)) mine.dailyDonation = mine.dailyDonationCount = 0;
    return mine;
}

void ShowClub(Call& call, const ClubInfoRequest& request, ClubInfoResponse& answer) {
    UpdateLeague(call);
    // A rival is a description made for this answer alone, and UpdateMembers then changes only
    // that; any other club is the kept record itself.
    std::optional<ClubRecord> rival = DescribeRival(call, request.clubId);
    ClubRecord* const club = rival ? &*rival : FindClub(call, request.clubId);
    if (!club) throw Refusal{Error::CLUB_NOT_EXIST_ERROR};
    UpdateMembers(call, *club);
    answer.clubInfo = *club->clubInfo;
    answer.tierInfo = *club->tierInfo;
    answer.clubMemberList = ByStanding(club->clubMemberList);
    answer.lastClubLeaveTimestamp = Past(call, call.player.Number("clubs/left"));
    // For a club without the player's membership the answer ends here, with what anyone may see.
    if (!club->myClubInfo) return;
    answer.myClubInfo = GetMembershipToday(call, *club);
    answer.leaderPushInfo = *club->leaderPushInfo;
    // A popup leaves the league's result alone, so that it is still there for the full club page.
    if (!request.isPopup) answer.leagueRewardPopup = TakeLeagueResult(call);
    answer.donationResetTimestamp = GetNextMidnight(call);
}

ClubListInfo DescribeWithFriends(Call& call, const ClubRecord& club) {
    ClubListInfo info = DescribeClub(club);
    // Each friend found in the club adds 1, the others 0.
    for (const FriendInfo& each : GetFriends(call)) info.friends += FindMember(club, each.userId) != nullptr;
    return info;
}

MessageList<ClubListInfo> ListClubsThat(Call& call, auto matches) {
    MessageList<ClubListInfo> clubs;
    for (const ClubRecord* const club : GetClubs(call))
        if (matches(*club)) clubs.push_back(DescribeWithFriends(call, *club));
    return clubs;
}

// By it the reports tell from which answer the player has chosen.
std::string NameAnswer(const Call& call) { return fmt::format("clubs-{}", call.now); }

void ListClubs(Call& call, const ClubListRequest&, ClubListResponse& answer) {
    answer.analyticContextId = NameAnswer(call);
    answer.clubList = ListClubsThat(call, [](const ClubRecord&) { return true; });
    // An invitation whose id leads to no club is left out.
    for (const Json& id : call.catalogue["clubs"]["inviting"].Items())
        if (const ClubRecord* const club = FindClub(call, Whole(id)))
            answer.invitedClubList.push_back(DescribeWithFriends(call, *club));
}

void SearchByName(Call& call, const ClubSearchNameRequest& request, ClubSearchListResponse& answer) {
    // Both sides are compared in upper case, so "star" finds "Starlight". A name of nothing but
    // spaces becomes empty and matches every club.
    const std::string wanted = Engine::ToUpper(Engine::Trim(request.searchName));
    answer.analyticContextId = NameAnswer(call);
    answer.clubList = ListClubsThat(
        call, [&](const ClubRecord& club) { return Engine::ToUpper(club.clubInfo->name).find(wanted) != wanted.npos; });
}

void SearchByFilter(Call& call, const ClubSearchFilterRequest& request, ClubSearchListResponse& answer) {
    // Apart from ALL, its number is compared directly with that of the club's joinType, so the two
    // enums must keep matching values.
    const ClubJoinSearchType type = request.clubJoinSearchType;
    answer.analyticContextId = NameAnswer(call);
    answer.clubList = ListClubsThat(call, [&](const ClubRecord& club) {
        const ClubInfo& info = *club.clubInfo;
        // Available means that the player's level suffices and a place is free; the way of joining
        // isn't considered.
        const bool isAvailable = info.minPlayerLevel <= call.player.me.level && CountVacancies(call, club) > 0;
        return info.level >= request.minClubLevel && info.minPlayerLevel >= request.minPlayerLevel &&
               (type == ClubJoinSearchType::ALL || static_cast<int>(type) == static_cast<int>(info.joinType)) &&
               (isAvailable || !request.availableForMe) &&
               (DescribeWithFriends(call, club).friends > 0 || !request.friendsInside);
    });
}

void RaiseClubLevel(Call& call, ClubRecord& club) {
    const Club rules = GetClubRules(call);
    // The limit is tested before the table is read, so no requirement is looked up for the highest
    // level.
    for (ClubInfo& info = *club.clubInfo; info.level < rules.LEVEL->MAX_LEVEL;) {
        const int64_t needed = rules.LEVEL->REQUIRED_EXP_TABLE.at(info.level);
        // baseExp is the experience at which the present level began. With a base of 0, 250 points
        // and requirements of 100 and then 200, the club rises once to a base of 100 and stops, as
        // 250 is less than 300.
        if (info.exp < info.baseExp + needed) return;
        info.baseExp += needed;
        // Posted within the loop, so a large donation that lifts the club by two levels makes two
        // entries.
        PostToClub(call, club, ClubFeedType::LEVEL_UP, ClubFeedContentLevelUp{.level = ++info.level});
    }
}

// Each coin is a point of the club's experience.
void Donate(Call& call, const ClubDonateRequest& request, ClubDonateResponse& answer) {
    ClubRecord& club = NeedMyClub(call);
    // This must come before left is worked out, or yesterday's donations would count against
    // today's limit.
    ClubMember& mine = GetMembershipToday(call, club);
    const Club rules = GetClubRules(call);
    const int left = rules.DAILY_MAX_DONATION_COUNT - mine.dailyDonationCount;
    if (club.clubInfo->level >= rules.LEVEL->MAX_LEVEL) throw Refusal{Error::CLUB_REACHED_MAX_LEVEL_ERROR};
    if (request.donateLevel < 1 || request.donateLevel > left) throw Refusal{Error::MAX_DONATION_COUNT_ERROR};

    // donateLevel is a number of units: at 1000 coins each, a 3 costs 3000 and uses up three of
    // the day's donations.
    const int64_t coins = rules.DONATE_UNIT_CREDIT_LIST.at(club.clubInfo->level) * request.donateLevel;
    // Paid before anything is counted, so if Spend throws, the donation has left no trace in the
    // club.
    Spend(call, coins);
    mine.dailyDonation += coins;
    mine.dailyDonationCount += request.donateLevel;
    mine.dailyDonationTimestamp = call.now;
    // The new total goes into both the membership and the list entry, which must stay equal.
    FindMember(club, mine.userId)->donation = mine.donation += coins;
    club.clubInfo->exp += coins;
    RaiseClubLevel(call, club);

    answer.remainedCount = left - request.donateLevel;
    answer.clubInfo = *club.clubInfo;
    answer.myClubInfo = mine;
    answer.donationResetTimestamp = GetNextMidnight(call);
}

// What a member wins is his contribution.
void Contribute(Call& call) {
    ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    club->clubInfo->totalContribution += call.turn.win;
    // Raised in myClubInfo and copied to the list, by which ByStanding orders the members.
    FindMember(*club, call.player.me.userId)->contribution = club->myClubInfo->contribution += call.turn.win;
}

template <class Response>
void TellWhoIsOnline(Call& call, Response& answer) {
    ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    // Needed first, as isOnline in the member list is only as fresh as the last update.
    UpdateMembers(call, *club);
    // Taken by value, because the clubId filled in below is meant for the answer.
    for (UserProfile resident : GetResidents(call)) {
        const ClubMemberListInfo* const member = FindMember(*club, resident.userId);
        resident.clubId = club->clubInfo->id;
        if (member && member->isOnline) answer.clubOnlineList.push_back(resident);
    }
}

void TellClubOfProfile(Call& call, UserInfoProfileResponse& answer) {
    const ClubRecord* const club = answer.user ? FindClubOf(call, answer.user->userId) : nullptr;
    if (!club) return;
    answer.user->clubId = club->clubInfo->id;
    answer.clubInfo = *club->clubInfo;
    answer.clubTierInfo = *club->tierInfo;
}

// A save may lack the record of his club. One of the residents' begins anew, with him; one that he has founded is gone.
void CheckMembership(Call& call, LoginResponse&) {
    UserInfoMe& me = call.player.me;
    ClubRecord* const club = FindMyClub(call);
    // From here on, a clubId other than 0 leads to a club that lists the player. Donate and
    // Contribute rely on that when they use what FindMember returns without a test.
    if (!club) me.clubId = 0;
    else if (!FindMember(*club, me.userId)) Admit(call, *club, ClubAuthority::MEMBER);
}

const Feature CLUBS{
    {"/v0/club/info", ShowClub},
    {"/v0/club/list", ListClubs},
    {"/v0/club/search/name", SearchByName},
    {"/v0/club/search/filter", SearchByFilter},
    {"/v0/club/donate", Donate},
    {CheckMembership},
    {TellWhoIsOnline<LobbyResponseV8>},
    {TellWhoIsOnline<ClubJoinResponse>},
    {TellClubOfProfile},
};
const TurnRule CONTRIBUTIONS{Contribute};

// How many the player has founded. A damaged save may say any number, and each one is looked at.
int64_t& CountFounded(Call& call) {
    constexpr int64_t MOST = 1000;
    int64_t& count = call.player.Number("clubs/founded");
    // The corrected number is also stored: -5 becomes 0 and 5000 becomes 1000. FoundClub raises
    // the count through the returned reference.
    return count = std::clamp<int64_t>(count, 0, MOST);
}

}

std::vector<ClubRecord*> GetClubs(Call& call) {
    std::vector<ClubRecord*> clubs;
    for (const Json& entry : call.catalogue["clubs"]["clubs"].Items()) clubs.push_back(&RecordOfResidents(call, entry));
    // An empty member list marks a founded club that is gone or missing from the save. Its id
    // stays used up, since the count isn't lowered here.
    for (int64_t founded = 0, count = CountFounded(call); founded < count; ++founded)
        if (ClubRecord& club = RecordOf(call, FIRST_FOUNDED_ID + founded); !club.clubMemberList.empty())
            clubs.push_back(&club);
    return clubs;
}

ClubRecord* FindClub(Call& call, int64_t clubId) {
    // An id of 0 stands for no club. Searching the known clubs, instead of asking RecordOf, keeps
    // an unknown id from creating an empty record.
    if (clubId <= 0) return nullptr;
    for (ClubRecord* const club : GetClubs(call))
        if (club->clubInfo->id == clubId) return club;
    return nullptr;
}

ClubRecord* FindClubOf(Call& call, const std::string& userId) {
    for (ClubRecord* const club : GetClubs(call))
        if (FindMember(*club, userId)) return club;
    return nullptr;
}

ClubRecord& NeedMyClub(Call& call, ClubAuthority least) {
    ClubRecord* const club = FindMyClub(call);
    if (!club) throw Refusal{Error::NOT_IN_CLUB_ERROR};
    // The ranks are compared by their order in the enum, so a higher rank must have the greater
    // value.
    if (club->myClubInfo->authority < least) throw Refusal{Error::CLUB_PERMISSION_ERROR};
    return *club;
}

// The member may be changed through the pointer even though the club is const; donations and
// contributions are written that way.
ClubMemberListInfo* FindMember(const ClubRecord& club, const std::string& userId) {
    for (ClubMemberListInfo& member : club.clubMemberList)
        if (member.userId == userId) return &member;
    return nullptr;
}

ClubListInfo DescribeClub(const ClubRecord& club) {
    const ClubInfo& info = *club.clubInfo;
    return {.id = info.id,
            .name = info.name,
            .symbol = info.symbol,
            .motd = info.motd,
            .members = static_cast<int>(club.clubMemberList.size()),
            .level = info.level,
            .leagueTier = club.tierInfo->leagueTier,
            .leaguePoint = club.tierInfo->leaguePoint,
            .minPlayerLevel = info.minPlayerLevel,
            .joinType = info.joinType};
}

Club GetClubRules(const Call& call) {
    // Parsed anew from the catalogue's login answer on each call, so a loop does better to hold on
    // to the result, as RaiseClubLevel does.
    return FromJson<Club>(call.catalogue.GetAnswer("LoginResponse")["values"]["club"]);
}

int CountVacancies(const Call& call, const ClubRecord& club) {
    // The limit depends on the club's level: with 30 places and 28 members, 2 are left.
    return GetClubRules(call).MAX_MEMBERS.at(club.clubInfo->level) - static_cast<int>(club.clubMemberList.size());
}

ClubRecord& FoundClub(Call& call, ClubInfo info) {
    // The first club gets 1000 and the count becomes 1. The new club has no members yet, and
    // GetClubs passes over it until someone is added.
    info.id = FIRST_FOUNDED_ID + CountFounded(call)++;
    ClubRecord& club = RecordOf(call, info.id);
    Establish(call, club, std::move(info));
    return club;
}

void AddMember(ClubRecord& club, const UserProfile& person, ClubAuthority authority) {
    // Nothing here looks for an entry the person already has, so callers must make sure that he
    // isn't in the list.
    club.clubMemberList.push_back({.name = person.name, .userId = person.userId, .authority = authority});
}

void Admit(Call& call, ClubRecord& club, ClubAuthority authority) {
    UserInfoMe& me = call.player.me;
    me.clubId = club.clubInfo->id;
    AddMember(club, DescribePlayer<UserProfile>(me), authority);
    club.myClubInfo =
        ClubMember{.userId = me.userId, .clubId = me.clubId, .authority = authority, .joinedTimestamp = call.now};
}

void RemoveMember(ClubRecord& club, std::string userId) {
    // Only the list changes. When the player himself is removed, his clubId and myClubInfo are
    // left as they were.
    club.clubMemberList =
        Those(club.clubMemberList, [&](const ClubMemberListInfo& member) { return member.userId != userId; });
}

}
