#pragma once

#include "local/features/club/Clubs.h"

// The league of the clubs. Each week from Sunday on, a club competes in its tier against rivals: clubs that are made up
// from their ids, and gain their points with the hours.
namespace Korvane::Local {

// Weeks count from the one in which 1970 began.
inline int64_t GetLeagueWeek(int64_t moment) { return (moment / DAY + 4) / 7; }
inline int64_t GetFirstDayOf(int64_t week) { return week * 7 - 4; }
// Its first day as yyyyMMdd.
int GetWeekNumber(int64_t week);
// From 0 to below a limit, and always the same for the same two numbers.
int64_t Scatter(int64_t a, int64_t b, int64_t limit);
int64_t NumberOf(std::string_view userId);

// What a win earns without any boost.
int64_t GetLeaguePoints(const Call& call, int64_t coins);

// Brings all clubs' points up to the hour.
void UpdateLeague(Call& call);
// In its unit, from 0.
int GetLeaguePlace(Call& call, const ClubRecord& club, int64_t week);
// What a visitor sees of a rival. None for any other id.
std::optional<ClubRecord> DescribeRival(const Call& call, int64_t clubId);
// All of a tier.
std::vector<ClubRecord> GetRivals(const Call& call, int tier);
// The result of the last week for the player's club, once.
Nested<ClubLeagueRewardPopupInfo> TakeLeagueResult(Call& call);

// Gives the player's club the trophies of a week that it has ended at that place.
void AwardTrophies(Call& call, const ClubRecord& club, int64_t week, int place);
// For a member who leaves: the gems of its last trophies that he hasn't claimed wait in his inbox.
void SendUnclaimedTrophies(Call& call, const ClubRecord& club);

}
