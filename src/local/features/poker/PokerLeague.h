#pragma once

#include <array>

#include "local/features/club/Clubs.h"
#include "wire/messages/Game.h"

// The event at the poker tables. Eight clubs of a tier meet, each of them every other one, in a match a day. A match is
// played at three tables, where the members' points add up; the club that leads at more of them wins it. The residents'
// points come with the minutes, and are always the same for the same event.
namespace Korvane::Local {

class PokerLeague {
public:
    static constexpr int TABLES = 3;
    using Points = std::array<int64_t, TABLES>;

    explicit PokerLeague(Call& call);
    // Ends an event that is over, and lets the player's club into the one that is on, if its tier allows that.
    void Settle() const;
    // Refuses where there is none, and who is in no club that takes part.
    void Need() const;

    bool IsOn() const { return event.has_value(); }
    const EventInfo& GetEvent() const { return *event; }
    bool TakesPart() const;
    int GetEventId() const { return static_cast<int>(eventId); }
    int GetTier() const { return static_cast<int>(tier); }
    int GetDay() const;  // of its match days, from 0; only for who takes part
    bool IsLastDay() const { return GetDay() == CountDays() - 1; }
    // The last part of each match, in which points count more.
    bool IsBoosted() const;
    // The tables have a look of their own in each event.
    VuzerOzuzeviCasinoType GetCasino(int table) const;

    MessageList<VuzerOzuzeviEventSchedule> GetSchedule() const;
    // The match of a day, as it stands or has ended.
    VuzerOzuzeviSetInfo GetMatch(int day) const;
    // Those of today's match who have played there, the best first.
    MessageList<VuzerOzuzeviContribution> GetPlayers(bool ofMyClub, int table) const;
    VuzerOzuzeviContribution GetMine(int table) const;
    // By the matches that are over. A win counts 3 points, a draw 1.
    MessageList<VuzerOzuzeviLeaguePoint> Rank() const;
    int64_t GetGems(int rank) const;

    void Score(int table, int64_t points) const;

private:
    static constexpr int CLUBS = 8, MOST_DAYS = 28;

    int64_t& Number(const char* what) const { return call.player.Number(std::string("poker/") + what); }
    void Begin(const ClubRecord& club) const;
    void Close() const;
    void Award(const ClubRecord& club, int rank, int leaguePoints) const;

    // An event that is shorter has one match.
    int64_t GetMatchTime(int64_t start, int64_t end) const {
        return std::clamp<int64_t>(end - start, 1, Whole(rules["matchHours"]) * HOUR);
    }
    int64_t GetMatchTime() const { return GetMatchTime(start, end); }
    int CountDays() const { return static_cast<int>((end - start) / GetMatchTime()); }
    bool IsOver(int day) const { return call.now >= start + (day + 1) * GetMatchTime(); }
    // The player's own.
    VuzerOzuzeviClub& OwnPoints(int day) const;
    // Of a match that is over.
    VuzerOzuzeviRecordResponse& Record(int day) const {
        return call.player.Kept<VuzerOzuzeviRecordResponse>(fmt::format("poker/record/{}", day));
    }
    MessageList<VuzerOzuzeviClubTrophy>& Trophies() const {
        return call.player.Kept<VuzerOzuzeviTrophyHistoryResponse>(fmt::format("poker/trophies/{}", clubId))
            .vuzerOzuzeviTrophyList;
    }
    bool HasPlayed() const;
    bool IsWhole() const;

    // Clubs by their place in the list of all; that of the player is the first.
    static int GetOpponent(int club, int day);
    int64_t GetStrength(int club, int day, int table) const;
    Points GetPoints(int club, int day) const;
    MessageList<VuzerOzuzeviContribution> GetPlayers(int club, int day, int table) const;
    VuzerOzuzeviClub DescribeSide(int club, int day) const;

    Call& call;
    const Json& rules = call.catalogue["poker_masters"];
    const std::optional<EventInfo> event;
    // Of the event that was on last, and his club there.
    int64_t &eventId = Number("event"), &start = Number("start"), &end = Number("end"), &clubId = Number("club"),
            &tier = call.player.Count("poker/tier", 100);
    MessageList<VuzerOzuzeviLeaguePoint>& clubs = call.player.Kept<VuzerOzuzeviRankingResponse>("poker/clubs").rankList;
    VuzerOzuzeviRewardPopupInfo& ending = call.player.Kept<VuzerOzuzeviRewardPopupInfo>("poker/result");
};

// What a club has won there, the newest first: all, or those from before a moment.
MessageList<VuzerOzuzeviClubTrophy> GetPokerTrophies(Call& call, int64_t clubId, int64_t before = 0);

}
