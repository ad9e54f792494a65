/*
 * Keeps the player's greatest and total wins by period, ranks them among wins reckoned for the
 * residents, and runs the wall of epic wins. CountWin adds each win to the running rounds and to
 * the latest win, which RegisterEpicWin later takes away and may put on the wall. No timer ends a
 * round: MyWins notices a new one when it is next called, sets the old wins aside and starts from
 * nothing. The residents' wins aren't stored but reckoned from their coins, the period and the
 * round.
 */
#include "local/features/social/Boards.h"

#include <fmt/core.h>

#include "local/features/Turns.h"
#include "local/features/account/Profiles.h"
#include "local/features/club/Clubs.h"
#include "local/features/social/Kudos.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// The leaderboard and the wall of epic wins. What the residents have won is a share of their coins, in one round of a
// period more than in another.
namespace Korvane::Local {

namespace {

constexpr int64_t PERIOD_LENGTHS[] = {DAY, 7 * DAY, INT64_MAX};  // by PeriodTypes
constexpr size_t WEEK = 1;

const Json& BoardRules(const Call& call) { return call.catalogue["boards"]; }

// Ten and a half days after time zero, the round is 10 by days and 1 by weeks. The last period is
// so long that its round stays 0, so it never begins anew.
int64_t GetRound(const Call& call, size_t period) { return call.now / PERIOD_LENGTHS[period]; }

// The player's wins in the last round but one in which he has won, or looked, and which that was.
LeaderboardEntry& MyWinsBefore(Call& call, size_t period) {
    return call.player.Kept<LeaderboardEntry>(fmt::format("boards/{}/before", period));
}
int64_t& RoundBefore(Call& call, size_t period) {
    // Where 0 is kept, the round is guessed from the running one: 2900 gives 2899, and 0 stays 0
    // instead of becoming -1.
    int64_t& before = call.player.Number(fmt::format("boards/{}/roundBefore", period));
    // An older save has only wins of the very round before.
    if (before == 0) before = std::max<int64_t>(call.player.Number(fmt::format("boards/{}/round", period)) - 1, 0);
    return before;
}

// His wins in the round that runs.
LeaderboardEntry& MyWins(Call& call, size_t period) {
    const std::string name = "boards/" + std::to_string(period);
    LeaderboardEntry& wins = call.player.Kept<LeaderboardEntry>(name);
    int64_t& kept = call.player.Number(name + "/round");
    // The old round is copied first, because BeginsAnew overwrites it. If he won in week 2900 and
    // comes back in 2903, his wins are set aside under 2900, and aren't taken for those of 2902.
    const int64_t round = GetRound(call, period), last = kept;
    if (!BeginsAnew(kept, round)) return wins;
    MyWinsBefore(call, period) = wins;
    RoundBefore(call, period) = last;
    // Clears the kept entry itself, so it must come after the copy above.
    return wins = {};
}

std::vector<LeaderboardEntry> GetWinsOfOthers(Call& call, size_t period, int64_t round) {
    std::vector<LeaderboardEntry> all;
    for (const UserProfile& each : GetEveryone(call)) {
        // The same resident has the same luck throughout a round, and another in the next.
        // std::hash promises equal results only within one run of the program, so nothing may
        // store this number or compare it with a stored one.
        const size_t luck = std::hash<std::string>()(fmt::format("{} {} {}", each.userId, period, round));
        auto& entry = all.emplace_back(DescribeResident<LeaderboardEntry>(call, each.userId));
        entry.coin = DescribeResident<UserInfoRoom>(call, each.userId).credit;
        // Divided before it is multiplied, so that great sums don't overflow; what is lost is less
        // than one percent step.
        entry.totalWin = entry.coin / 100 * Whole(BoardRules(call)["wonPercent"].Items().at(period));
        // Between 40 and 159 percent. With a luck of 130, a total of 500000 becomes 5000 * 50 =
        // 250000, and the greatest win below is a quarter of that, 62500, as 3 + 130 / 120 % 7 is
        // 4. The endless period skips this step.
        if (period <= WEEK) entry.totalWin = entry.totalWin / 100 * static_cast<int64_t>(40 + luck % 120);
        entry.maxWin = entry.totalWin / static_cast<int64_t>(3 + luck / 120 % 7);
    }
    return all;
}

// Filled from the catalogue when it is first needed, with times counted back from that moment. The
// result is the kept list itself, so what is pushed onto it stays. Nothing here removes a record,
// so size + 1 is a free id. ListWall begins at the end, so the catalogue's last row shows first.
MessageList<WallOfEpicRecord>& Wall(Call& call) {
    MessageList<WallOfEpicRecord>& wall = call.player.Kept<WallOfEpicRecentListResponse>("boards/wall").recordList;
    if (!wall.empty()) return wall;
    for (const Json& entry : BoardRules(call)["wall"].Items()) {
        auto record = FromJson<WallOfEpicRecord>(entry["record"]);
        record.id = static_cast<int>(wall.size()) + 1;
        record.profile = DescribeResident<UserProfile>(call, entry["by"].Text());
        record.reportedTimestamp = call.now - Whole(entry["hoursAgo"]) * HOUR;
        wall.push_back(record);
    }
    return wall;
}

// With all that its bonuses have paid.
WallOfEpicInfo& LatestWin(Call& call) { return call.player.Kept<WallOfEpicInfo>("boards/latest"); }

// The bet is tested first, as an empty win has a bet of 0 and would be divided by it. The division
// drops the rest: 1990 won with a bet of 100 counts as 19 bets.
bool IsEpic(const Call& call, const WallOfEpicInfo& win) {
    return win.betCredit > 0 && win.winCredit / win.betCredit >= Whole(call.catalogue["boards"]["leastBets"]);
}

// Whatever he says that he has won, the wall shows his latest turn, once.
void RegisterEpicWin(Call& call, const WallOfEpicRegisterRequestV1& request, WallOfEpicRegisterResponseV1& answer) {
    // Taken away as it is read, so a second request finds an empty win and is refused.
    WallOfEpicInfo win = std::exchange(LatestWin(call), {});
    if (!IsEpic(call, win)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    win.id = static_cast<int>(Wall(call).size()) + 1;
    win.reportedTimestamp = call.now;
    answer.woeInfo = win;
    // A private win is answered like any other, but neither the club nor the wall hears of it.
    if (request.isPrivate) return;
    const UserInfoMe& me = call.player.me;
    const int64_t bets = win.winCredit / win.betCredit;
    if (const ClubRecord* const club = FindMyClub(call)) {
        PostToClub(call, *club, ClubFeedType::WIN_BONUS, DescribePlayer<ClubFeedContentWinBonus>(me));
        MessageList<ClubFeed>& feed = GetClubFeed(call, *club);
        // The post just made is the last of the feed, so this must directly follow PostToClub.
        feed[feed.size() - 1].like = static_cast<int>(club->clubMemberList.size()) - 1;
    }
    Wall(call).push_back({.id = win.id,
                          .profile = DescribePlayer<UserProfile>(me),
                          .winCredit = win.winCredit,
                          .like = CountAdmirers(call, bets),
                          .reportedTimestamp = call.now,
                          .gameId = win.gameId,
                          .winRatio = bets});
}

// The client may have died while it celebrated, or its line is slower than the next turn. Whether he wanted it on the
// wall isn't known.
void RegisterLeftWin(Call& call) {
    if (!IsEpic(call, LatestWin(call))) return;
    WallOfEpicRegisterResponseV1 unseen;
    // Private, so that it stays off the wall. This also empties the latest win, so it can't be
    // registered again.
    RegisterEpicWin(call, {.isPrivate = true}, unseen);
    Feature::Share(call, unseen);
}
void TakeLeftWin(Call& call, LoginResponse&) { RegisterLeftWin(call); }

void CountWin(Call& call) {
    const int64_t win = call.turn.win;
    // A turn without a bet belongs to the last one that had one: 500 won with a bet of 100 and
    // then 1500 without a bet make 2000, or 20 bets. A turn with a bet starts a new win, so the
    // one before must be registered first or it would be lost.
    if (call.turn.bet > 0) {
        RegisterLeftWin(call);
        LatestWin(call) = {.gameId = call.turn.gameId, .betCredit = call.turn.bet};
    }
    // Comes after the new win was begun, so a lost turn also closes the one before.
    if (win == 0) return;
    for (size_t period = 0; period < std::size(PERIOD_LENGTHS); ++period) {
        LeaderboardEntry& wins = MyWins(call, period);
        wins.maxWin = std::max(wins.maxWin, win);
        wins.totalWin += win;
    }
    LatestWin(call).winCredit += win;
}

void ListBest(Call& call, const LeaderboardRequest& request, LeaderboardResponse& answer) {
    static constexpr int64_t LeaderboardEntry::* MEASURES[] = {&LeaderboardEntry::maxWin, &LeaderboardEntry::totalWin,
                                                               &LeaderboardEntry::coin};  // by SortTypes
    // A negative number becomes a huge one here, so the single comparison below refuses it too.
    const auto period = static_cast<size_t>(request.periodType), sort = static_cast<size_t>(request.sortType);
    if (period >= std::size(PERIOD_LENGTHS) || sort >= std::size(MEASURES))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const UserInfoMe& me = call.player.me;
    const LeaderboardEntry& wins = MyWins(call, period);
    // The player is put in first, and the sort is stable, so he stands before residents who have
    // just as much.
    std::vector all{DescribePlayer<LeaderboardEntry>(me)};
    all[0].maxWin = wins.maxWin;
    all[0].totalWin = wins.totalWin;
    all[0].coin = me.credit;
    answer.userValue = all[0].*MEASURES[sort];
    std::ranges::move(GetWinsOfOthers(call, period, GetRound(call, period)), std::back_inserter(all));
    std::ranges::stable_sort(all, std::greater(), MEASURES[sort]);
    for (const LeaderboardEntry& entry : all) {
        answer.userList.push_back(entry);
        if (entry.userId == me.userId) answer.userRank = static_cast<int>(answer.userList.size());
    }
}

void ListWall(Call& call, const SimpleRequest&, WallOfEpicRecentListResponse& answer) {
    constexpr size_t SHOWN = 30;
    const MessageList<WallOfEpicRecord>& wall = Wall(call);
    // Newest first. Counting from 1 makes the first index size - 1, and an empty wall never enters
    // the loop.
    for (size_t i = 1; i <= std::min(wall.size(), SHOWN); ++i) answer.recordList.push_back(wall[wall.size() - i]);
}

struct MachineWin {
    UserProfile winner;
    int64_t credit = 0;
};

// The greatest wins of everybody in a machine, the player's own among them.
std::vector<MachineWin> GetBestInMachine(Call& call, int gameId) {
    constexpr int SHOWN = 6;
    // An empty list of bets is allowed: the made-up wins are then left out, and only those on the
    // wall count.
    const auto bets = (*call.catalogue.GetMachines().at(gameId))["bets"].Items();
    const MessageList<UserProfile> everyone = GetEveryone(call);
    std::vector<MachineWin> wins;
    for (const WallOfEpicRecord& record : Wall(call))
        if (record.gameId == gameId) wins.push_back({*record.profile, record.winCredit});
    // These have no chance in them, so a machine shows the same winners as long as everyone and
    // its bets stay the same. In machine 2, the second takes 17 modulo the number of people as his
    // place, and wins 60 + 127 = 187 times the middle bet. The factor runs from 60 to 299.
    for (int i = 0; i < SHOWN && !bets.empty() && !everyone.empty(); ++i)
        wins.push_back({everyone[(gameId * 5 + i * 7) % everyone.size()],
                        Whole(bets[bets.size() / 2]) * (60 + (gameId * 37 + i * 53) % 240)});
    // Done before the list is cut, so that wins from the wall can fill the places of people he has
    // blocked. There may still be fewer than SHOWN, and the resize below never adds empty ones.
    std::erase_if(wins, [&](const MachineWin& win) { return HasBlocked(call, win.winner.userId); });
    std::ranges::stable_sort(wins, std::greater(), &MachineWin::credit);
    wins.resize(std::min<size_t>(wins.size(), SHOWN));
    return wins;
}

// They show while it loads. They say no ids, so the client takes whoever has the player's name for himself.
void TellMachineWins(Call& call, LobbyResponseV8& lobby) {
    for (const auto& [gameId, _] : call.catalogue.GetMachines()) {
        BigwinRankInfo info{.gameId = gameId};
        for (const auto& [winner, credit] : GetBestInMachine(call, gameId)) {
            const bool isNamesake = winner.name == call.player.me.name && winner.userId != call.player.me.userId;
            if (isNamesake) continue;
            info.rankList.push_back(
                {.name = winner.name, .profileUrl = winner.profileUrl, .tier = winner.tier, .bigwinCredit = credit});
        }
        lobby.bigwinRankList.push_back(info);
    }
}

// A profile tells of the same, and of those on the wall.
void TellWinsOfOthers(Call& call, UserInfoProfileResponse& answer) {
    // The player's own profile gets nothing from here.
    if (!answer.user || answer.user->userId == call.player.me.userId) return;
    const std::string& userId = answer.user->userId;
    std::map<int, int64_t> best;
    // A machine not seen yet starts at 0, so its first win counts. If the wall has 5000 for him in
    // a machine and its best list 8000, the profile tells 8000 once.
    const auto add = [&](int gameId, int64_t credit) { best[gameId] = std::max(best[gameId], credit); };
    for (const WallOfEpicRecord& record : Wall(call))
        if (record.profile->userId == userId) add(record.gameId, record.winCredit);
    for (const auto& [gameId, _] : call.catalogue.GetMachines())
        for (const auto& [winner, credit] : GetBestInMachine(call, gameId))
            if (winner.userId == userId) add(gameId, credit);
    std::vector<Record> records;
    for (const auto& [gameId, credit] : best) records.push_back({.maxWin = credit, .gameId = gameId});
    // The records come from the map by gameId, and the stable sort keeps that order among equal
    // wins.
    std::ranges::stable_sort(records, std::greater(), &Record::maxWin);
    for (const Record& record : records) answer.recordList.push_back(record);
}

void LikeEpicWin(Call& call, const WallOfEpicLikeRequest& request, SimpleResponse&) {
    // The count is touched only for the record with that id, and is read before it is raised, so a
    // second like changes nothing. An id that isn't on the wall is passed over without an error.
    for (WallOfEpicRecord& record : Wall(call))
        if (record.id == request.id && call.player.Number("boards/liked/" + std::to_string(record.id))++ == 0)
            ++record.like;
}

const Feature BOARDS{{"/v1/main/leaderboard", ListBest},
                     {"/v0/wall_of_epic/recent_list", ListWall},
                     {"/v1/wall_of_epic/register", RegisterEpicWin},
                     {"/v0/wall_of_epic/like", LikeEpicWin},
                     {TakeLeftWin},
                     {TellMachineWins},
                     {TellWinsOfOthers}};
const TurnRule BOARD_WINS{CountWin};

}

// Meant for a week that has ended: the player's wins of the running one aren't looked at.
std::vector<LeaderboardEntry> GetBestOfWeek(Call& call, int64_t week) {
    std::vector<LeaderboardEntry> best = GetWinsOfOthers(call, WEEK, week);
    MyWins(call, WEEK);  // which may just begin
    auto& mine = best.emplace_back(DescribePlayer<LeaderboardEntry>(call.player.me));
    // His last wins may be from an earlier week than the one asked for, and must not be counted in
    // it.
    if (RoundBefore(call, WEEK) == week) mine.maxWin = MyWinsBefore(call, WEEK).maxWin;
    std::erase_if(best, [](const LeaderboardEntry& entry) { return entry.maxWin == 0; });
    // The player was added last, so here residents with an equal win stand before him, unlike in
    // ListBest.
    std::ranges::stable_sort(best, std::greater(), &LeaderboardEntry::maxWin);
    return best;
}

}
