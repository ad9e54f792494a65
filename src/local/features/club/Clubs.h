#pragma once

#include "local/Feature.h"
#include "wire/messages/Club.h"

// The clubs: those of the residents, which begin as the catalogue has them, and those that the player has founded. His
// own is `me.clubId`.
namespace Korvane::Local {

// All that is kept of a club: clubInfo, clubMemberList, tierInfo and leaderPushInfo, and while the player is in it
// myClubInfo. What is changed here is saved.
using ClubRecord = ClubInfoResponse;

std::vector<ClubRecord*> GetClubs(Call& call);
ClubRecord* FindClub(Call& call, int64_t clubId);
inline ClubRecord* FindMyClub(Call& call) { return FindClub(call, call.player.me.clubId); }
// Of a resident or of the player. Null for who is in none.
ClubRecord* FindClubOf(Call& call, const std::string& userId);
// Refuses who is in no club, or has less to say in it.
ClubRecord& NeedMyClub(Call& call, ClubAuthority least = ClubAuthority::MEMBER);
ClubMemberListInfo* FindMember(const ClubRecord& club, const std::string& userId);
ClubListInfo DescribeClub(const ClubRecord& club);

// The settings that the login tells, and whether they let the club have one more member.
Club GetClubRules(const Call& call);
int CountVacancies(const Call& call, const ClubRecord& club);

// The residents who ask to join the player's club, if he has a say in that.
MessageList<UserProfile> GetApplicants(Call& call);

// A new one, without members yet.
ClubRecord& FoundClub(Call& call, ClubInfo info);
void AddMember(ClubRecord& club, const UserProfile& person, ClubAuthority authority);
// The player.
void Admit(Call& call, ClubRecord& club, ClubAuthority authority);
void RemoveMember(ClubRecord& club, std::string userId);

// The content is the member of ClubFeedContent for that type. Its reward is the player's when he likes it.
void PostToClub(Call& call, const ClubRecord& club, ClubFeedType type, AnyMessage content);
// Its entries, the oldest first.
MessageList<ClubFeed>& GetClubFeed(Call& call, const ClubRecord& club);
// For a member who leaves: what he could still claim there waits in his inbox.
void SendUnclaimedNews(Call& call, const ClubRecord& club);
// Whether the player's club has finished its challenge on that day since 1970.
bool WasClubChallengeDone(Call& call, int64_t day);
// The missions of all its stages: how many of them are done today, and how many there are.
std::pair<int, int> CountTodaysClubMissions(Call& call);
// What the other members get when one of them buys the club deal.
int64_t GetMembersShareOfDeal(Call& call);
// 100 unless a reward boosts the league points that he earns.
int64_t GetLeaguePointPercent(Call& call);

// What the player has of the things that members ask each other for.
inline MessageList<ScratcherPieceInfo>& GetSharedPieces(Call& call) {
    return call.player.Kept<ClubShareInfoCollectingGame>("collectingGame/pieces").pieceList;
}
// When he may ask for one again.
inline int64_t GetShareWait(const Call& call) { return Whole(call.catalogue["clubs"]["shareHours"]) * HOUR; }
inline int64_t& GetNextShareRequest(Call& call) {
    return Until(call, call.player.Number("clubs/share/next"), GetShareWait(call));
}
inline int64_t& GetFinders(Call& call) { return call.player.Number("hiddenUniverse/finders"); }

template <class T>
MessageList<T> Those(const MessageList<T>& all, auto matches) {
    MessageList<T> some;
    for (const T& each : all)
        if (matches(each)) some.push_back(each);
    return some;
}

// Those that measure the same keep their order.
template <class T>
MessageList<T> GreatestFirst(const MessageList<T>& all, auto measure) {
    std::vector<T> sorted(all.begin(), all.end());
    std::ranges::stable_sort(sorted, std::greater(), measure);
    MessageList<T> list;
    for (T& each : sorted) list.push_back(std::move(each));
    return list;
}

}
