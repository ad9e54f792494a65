/*
 * Makes the residents of the catalogue seem alive. What the catalogue says of them is overlaid
 * with what they have reached since, and whether they are there follows from the clock and the
 * player's reminders, so no presence is stored. Entering a room resets the count of looks and
 * seats the first residents; each later look raises the count, seats them anew and lets one of
 * them play on and make news. That count therefore decides both how many sit there and whose turn
 * it is.
 */
#include "local/features/social/Residents.h"

#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/club/Clubs.h"
#include "local/features/games/RoomGames.h"
#include "local/features/games/Seat.h"
#include "local/features/social/Friends.h"
#include "wire/messages/Play.h"

// Three of those who are there sit in each room, and a fourth comes and goes. Each time that the player looks around,
// there may be news of one of them: a win at the machine, a like, a level or a tier, which stays his. They return every
// like.
namespace Korvane::Local {

namespace {

const Json::List& GetPeople(const Call& call) { return call.catalogue["residents"]["people"].Items(); }

MessageList<UserProfile> DescribeAll(const Call& call, std::initializer_list<const char*> groups) {
    MessageList<UserProfile> all;
    for (const char* const group : groups)
        for (const Json& each : call.catalogue["residents"][group].Items())
            all.push_back(DescribeResident<UserProfile>(call, each["userId"].Text()));
    return all;
}

Json& Guest(Call& call) { return call.player.Document("residents/guest"); }

// Each room begins at another one. The last seat is kept for whom the player has invited. Returns who they are.
std::vector<std::string> SeatResidents(Call& call, Room& room, int64_t looks) {
    const auto people = Those(GetResidents(call), [&](const UserProfile& each) { return IsOnline(call, each.userId); });
    const size_t first = std::hash<std::string>()(room.roomId);
    const std::string guest = Guest(call).Is<std::string>() ? Guest(call).Text() : "";
    // Looks 0 to 4 give three seats, 5 to 9 four, 10 to 14 three again. With a guest it stays at
    // three, as he takes the fourth.
    const size_t seats = looks / 5 % 2 == 0 || !guest.empty() ? 3 : 4;
    std::vector<std::string> seated;
    // Taking no more than there are keeps anyone from sitting twice, and avoids dividing by zero
    // when nobody is there. With 10 people and a first of 23, numbers 3, 4 and 5 sit down.
    for (size_t i = 0; i < std::min(seats, people.size()); ++i)
        seated.push_back(people[(first + i) % people.size()].userId);
    if (!guest.empty() && std::ranges::count(seated, guest) == 0) seated.push_back(guest);
    for (const std::string& userId : seated) {
        auto player = DescribeResident<UserInfoRoom>(call, userId);
        if (const ClubRecord* const club = FindClubOf(call, userId)) {
            player.clubId = club->clubInfo->id;
            player.clubLeagueTier = club->tierInfo->leagueTier;
        }
        room.players.push_back(std::move(player));
    }
    SeatInRoom(call, seated);
    return seated;
}

void TakeInvitations(Call& call, const UserInviteRequest& request, SimpleResponse&) {
    // There is one seat to keep, so the last one named who is online gets it.
    for (const std::string& userId : request.targetUserIdList)
        if (IsOnline(call, userId)) Guest(call) = userId;
}

void AwaitInRoom(Call& call, RoomEnterResponseV4& answer) {
    // An invitation ends when the player enters a room again, so it is cleared before the seats
    // are filled.
    Guest(call) = Json();
    SeatResidents(call, Made(answer.room), call.player.Number("residents/looks") = 0);
}

// What a resident has reached since the catalogue named him, by his user id.
Json& Reached(const Call& call) { return call.player.Document("residents/reached"); }

// Returns 0 when that is the last one.
int Rise(Call& call, const std::string& userId, const char* what, int64_t last) {
    // Starts from what he has reached, not from the catalogue alone. With a last level of 50, one
    // at 49 rises to 50 and is stored; the next try gives 51, stores nothing and returns 0.
    const int64_t next = Whole(GetResidentFields(call, userId, UserProfile::TABLE)[what]) + 1;
    if (next > last) return 0;
    Merge(Reached(call), Json::Object{{userId, Json::Object{{what, next}}}});
    return static_cast<int>(next);
}

// At a bet that fits his coins.
void WinAtMachine(Call& call, const std::string& userId, const Json& news) {
    constexpr int64_t BETS_TO_PLAY = 400;
    const int64_t coins = DescribeResident<UserInfoRoom>(call, userId).credit;
    const Json::List& bets = news["bets"].Items();
    // Both ends can be drawn, and the first must not be above the second. At a fitted bet of
    // 10,000, a draw of 20 makes a win of 200,000, which is announced but not added to his coins.
    const int64_t won = std::uniform_int_distribution(Whole(bets.at(0)), Whole(bets.at(1)))(call.chance);
    auto win = FromJson<PollDataWin>(Json::Object{{"winType", news["win"]}});
    win.userId = userId;
    win.winCredit = FitBet(call, static_cast<int>(Seat(call)), coins / BETS_TO_PLAY) * won;
    Announce(call, PollType::WIN, win);
}

void Live(Call& call, const std::string& userId) {
    const Json::List& all = call.catalogue["residents"]["news"].Items();
    std::vector<double> weights;
    for (const Json& each : all) weights.push_back(each["weight"].Number());
    // Without this, a draw from no weights would give 0 and reach past the end of the empty list.
    if (all.empty()) return;
    // Weights count against their sum: 6, 3 and 1 come up in 60, 30 and 10 of a hundred draws.
    const Json& news = all[std::discrete_distribution(weights.begin(), weights.end())(call.chance)];
    const Json::List& tiers = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["RP_TABLE"].Items();
    if (news.Find("win")) return WinAtMachine(call, userId, news);
    if (news["what"] == Json("like")) {
        ++call.player.me.like;
        Announce(call, PollType::LIKE, PollDataLike{.userId = userId, .targetUserId = call.player.me.userId});
    } else if (news["what"] == Json("level")) {
        if (const int level = Rise(call, userId, "level", GetLastLevel(call)))
            Announce(call, PollType::LEVEL_UP, PollDataLevelUp{.userId = userId, .level = level});
    } else if (news["what"] == Json("tier")) {
        // Tiers count from 0, so a table of 8 entries ends at tier 7.
        if (const int tier = Rise(call, userId, "tier", std::ssize(tiers) - 1))
            Announce(call, PollType::TIER_UP, PollDataTierUp{.userId = userId, .tier = tier});
    }
}

void LookAround(Call& call, RoomMetaInfoResponse& answer) {
    const int64_t looks = ++call.player.Number("residents/looks");
    const auto seated = SeatResidents(call, Made(answer.room), looks);
    if (seated.empty()) return;
    // They take turns: with three seated, looks 1, 2 and 3 choose seats 1, 2 and 0. The check
    // above also keeps this from dividing by zero.
    const std::string& userId = seated[looks % seated.size()];
    PlayOnInRoom(call, userId);
    Live(call, userId);
}

// By user id: when the player has last reminded one to play, who then comes for an hour.
Json& Reminders(const Call& call) { return call.player.Document("residents/reminders"); }
// Read as const, so that asking about someone can't add an entry for him.
int64_t GetReminder(const Call& call, std::string_view userId) { return Whole(std::as_const(Reminders(call))[userId]); }

void RemindToPlay(Call& call, const UserInfoSimpleRequest& request, SimpleResponse&) {
    const std::string& userId = request.targetUserId;
    const ClubRecord* const club = FindMyClub(call);
    if (!std::ranges::count(GetFriends(call), userId, &FriendInfo::userId) && !(club && FindMember(*club, userId)))
        throw Refusal{Error::TARGET_NOT_FRIEND_ERROR};
    const int64_t rest = Whole(call.catalogue.GetAnswer("LoginResponse")["values"]["misc"]["NUDGE_COOLTIME_MS"]);
    // A stored time of 0 means that he was never reminded, and has no rest to wait for.
    if (int64_t last = GetReminder(call, userId); last > 0 && call.now < Past(call, last) + rest)
        throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    Merge(Reminders(call), Json::Object{{userId, call.now}});
}

void ReturnLike(Call& call, const UserInfoSimpleRequest& request, SimpleResponse&) {
    ++call.player.me.like;
    Announce(call, PollType::LIKE, PollDataLike{.userId = request.targetUserId, .targetUserId = call.player.me.userId});
}

const Feature RESIDENTS{{AwaitInRoom},
                        {LookAround},
                        {"/v0/user/like", ReturnLike},
                        {"/v0/user/invite", TakeInvitations},
                        {"/v0/user/nudge", RemindToPlay}};

}

MessageList<UserProfile> GetResidents(const Call& call) { return DescribeAll(call, {"people"}); }
MessageList<UserProfile> GetEveryone(const Call& call) { return DescribeAll(call, {"people", "others"}); }

const Json* FindResident(const Call& call, std::string_view userId) {
    for (const char* const group : {"people", "others"})
        for (const Json& each : call.catalogue["residents"][group].Items())
            if (each["userId"].Text() == userId) return &each;
    return nullptr;
}

Json GetResidentFields(const Call& call, std::string_view userId, const MessageTable& table) {
    Json fields = Json::Object();
    if (const Json* const resident = FindResident(call, userId))
        for (const auto& [name, value] : resident->Members())
            if (table.Find(name)) fields.Set(name, value);
    // Comes second so that it wins: a catalogue level of 12 and a reached one of 14 give 14. Names
    // that the message doesn't have are left out in both loops.
    for (const auto& [name, value] : std::as_const(Reached(call))[userId].Members())
        if (table.Find(name)) fields.Set(name, value);
    return fields;
}

// Each of the people is there for two hours in three, and at the same hour of another day it is another who is away.
int64_t GetLastOnline(const Call& call, std::string_view userId) {
    // A reminder from the future, as after the clock was set back, doesn't count. After exactly
    // one hour it is over.
    if (const int64_t called = GetReminder(call, userId); called <= call.now && call.now < called + HOUR)
        return call.now;
    // Each person takes the next number, and those whose number leaves 2 when divided by 3 are
    // away. At hour 10 of day 20001 the first number is 480034 + 20001 = 500035, which leaves 1,
    // so the second, fifth and eighth are away. A day has 24 hours, which 3 divides, so without
    // the day added the same ones would be missing at the same hour daily.
    for (int64_t turn = call.now / HOUR + call.now / DAY; const Json& person : GetPeople(call))
        if (const bool isAway = turn++ % 3 == 2; person["userId"].Text() == userId) return call.now - isAway * HOUR;
    // The others don't follow the hours but stay a fixed number of days behind the present; an
    // unknown id gives 0.
    const Json* const other = FindResident(call, userId);
    return other ? call.now - Whole((*other)["daysAway"]) * DAY : 0;
}

void Thank(Call& call, std::string_view userId, KudoLikeType what) {
    auto like = DescribeResident<PollDataKudoReceive>(call, userId);
    like.kudoLikeType = what;
    ++call.player.me.like;
    Announce(call, PollType::KUDO_RECEIVE, like);
}

}
