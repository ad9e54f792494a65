/*
 * Checks that a wrong system date, now or in the past, neither takes anything from a player nor
 * gives him more than an absence would. A Machine bundles a clock, a save file and a server that
 * can be closed and started again. The tests copy one prepared save, let the copies live through
 * the same visits with different clocks, and compare what each visit brings and what is kept in
 * the end. The last test does without a server and feeds clock readings to PlayerClock directly,
 * passing its saved text from one start to the next.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "TestFolders.h"
#include "local/Feature.h"
#include "local/PlayerClock.h"
#include "local/Server.h"
#include "local/Store.h"
#include "local/TestHouse.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "local/features/club/Clubs.h"
#include "wire/enums/Event.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// Noon on a Friday. The starts and visits below are counted from here.
constexpr int64_t TODAY = 20'000 * DAY + 12 * HOUR;

// A player with something in each event, season, league and deal, and the machine on which he starts the game.
class Machine {
public:
    // With all that is kept of the same player there.
    explicit Machine(const Machine& other) { std::filesystem::copy(other.GetSave(), GetSave()); }
    // Builds the save that the tests copy. The server is closed at the end, so that the file is
    // complete and no longer in use when it is copied. A copy has a folder of its own and no
    // running server, so it needs Start before anything is asked of it.
    Machine() {
        Start(TODAY);
        Visit([](Call& call) {
            SetLevel(call, 60);
            call.player.me.credit = 1'000'000'000;
            call.player.me.registerTimestamp = call.now - 60 * DAY;
            Admit(call, *FindClub(call, 1), ClubAuthority::MEMBER);
            FindClub(call, 1)->tierInfo->leagueTier = 5;
        });
        Come();
        Play();
        server.reset();
    }

    // The program begins anew, at what the machine takes for now.
    void Start(int64_t moment) {
        // The old server is closed before the clock is set, so that whatever it still does on
        // closing happens at its own time, and so that the save is free for the new one.
        server.reset();
        now = moment;
        server.emplace(Server::Options{.catalogue = InProject("content/server"),
                                       .saveFile = GetSave(),
                                       .clock = [this] { return now.load(); },
                                       .reportError = [](const std::string& text) { ADD_FAILURE() << text; }});
        // Repeated at each start, because the server is a new one each time.
        HoldEvents(*server, 7 * 24,
                   {"SEASON_PASS", "COLLECTING_GAME", "BUILD_DREAM_SEASON", "LUCKY_FIVE", "GEM_JACKPOT", "CLUB_ARENA",
                    "BOSS_RAIDERS", "POKER_MASTERS", "MISSION_DEAL_GAME", "MISSION_DEAL_GEM_SPEND", "SEASON_SYMBOL",
                    "LEVEL_UP_DASH_MISSION", "PERSONAL_EVENT_CHALLENGE", "CLUB_EVENT_CHALLENGE"});
    }

    void Come() {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        for (const auto& machine : Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest()).jackpotInfoForLobbyList)
            for (const JackpotInfo& jackpot : machine.jackpots) {
                // A date far off could make these times negative or longer than a day, and a
                // jackpot that shrinks would show in the amounts. Both are checked on each visit,
                // whatever the clock reads.
                EXPECT_TRUE(0 < jackpot.deltaMs && jackpot.deltaMs <= DAY) << "of machine " << machine.gameId;
                EXPECT_TRUE(0 < jackpot.prev && jackpot.prev <= jackpot.current);
            }
        Ask<ClubInfoResponse>("/v0/club/info", ClubInfoRequest{.clubId = 1});
    }

    void Play() {
        Ask<AnyAnswer>("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"});
        for (int turn = 0; turn < 200; ++turn) {
            Ask<AnyAnswer>("/v3/slot/spin", SlotSpinRequestV2{.contents = R"({"bet": 1000000})", .gameId = 1});
            // Each spin is followed by the report of its end.
            Ask<AnyAnswer>("/v3/report/turn_end", ReportTurnEndRequestV3());
        }
        const int arena = FindId(EventInfoType::CLUB_ARENA), raid = FindId(EventInfoType::BOSS_RAIDERS);
        Ask<AnyAnswer>("/v0/club_arena/enter", ClubArenaEnterRequest{.eventId = arena});
        Ask<AnyAnswer>("/v1/boss_raiders/enter", DidaRuvevozEnterRequest{.eventId = raid});
        for (int turn = 0; turn < 5; ++turn) {
            // These ask for the events by the ids found above, so both events have to be on when
            // Play is called.
            Ask<AnyAnswer>("/v0/club_arena/spin", ClubArenaSpinRequest{.eventId = arena, .betMultiplyNumerator = 100});
            Ask<AnyAnswer>("/v1/boss_raiders/spin",
                           DidaRuvevozSpinRequest{.eventId = raid, .maxBetMultiplyNumerator = 100});
            Ask<AnyAnswer>("/v0/poker_masters/flip",
                           VuzerOzuzeviFlipRequest{.casinoKey = VuzerOzuzeviCasinoKey::CASINO_1, .betTicket = 5});
        }
    }

    // What he has after he has taken all that a day brings him.
    std::map<std::string, int64_t> Collect() {
        // Everything goes into one map so that two machines can be compared entry by entry. A path
        // holds the error it was refused with, or 0, so a bonus that is shut is a result like any
        // other. Letters and news are counted by kind, and coins, gems and stocks are read last,
        // when all the rest has been taken.
        std::map<std::string, int64_t> has;
        // The first pair spells out its type so that those after it can be written in braces
        // alone.
        for (const auto& [path, request] :
             {std::pair<const char*, AnyMessage>{"/v0/main/time_bonus/collect", TimeBonusCollectRequest()},
              {"/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest()},
              {"/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest()},
              {"/v0/event_collection/collect", SimpleRequest()},
              {"/v0/friend/gift/collect", SimpleRequest()},
              {"/v0/club_arena/claim_video_acls",
               ClubArenaAdsClaimRequest{.eventId = FindId(EventInfoType::CLUB_ARENA)}},
              {"/v0/poker_masters/claim_free_tickets", SimpleRequest()}})
            has[path] = Try(path, request);
        for (const InboxInfoV1& letter : Ask<InboxListResponseV1>("/v1/inbox/list", SimpleRequest()).inboxList) {
            ++has["letter " + letter.title];
            Try("/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = letter.id});
        }
        for (const ClubFeed& entry :
             Ask<ClubFeedListResponse>("/v0/club/feed/list", ClubFeedListRequest{.numFeed = 1000}).feedList) {
            // Liking an entry is what marks it as taken, so news that an earlier visit has counted
            // isn't counted again.
            if (entry.userLiked) continue;
            ++has[fmt::format("news {}", NameOf(entry.type))];
            Ask<AnyAnswer>("/v0/club/feed/like", ClubFeedClaimRequest{.feedId = entry.id});
        }
        for (const auto kind : {ClubTrophyCategory::LEAGUE, ClubTrophyCategory::CHALLENGE})
            has[fmt::format("trophy {}", NameOf(kind))] =
                Try("/v0/club/trophy/reward/claim", ClubTrophyRewardClaimRequest{.trophyCategory = kind});
        Visit([&](Call& call) {
            has["coins"] = call.player.me.credit;
            has["gems"] = call.player.me.gem;
            has["tier of the club"] = FindMyClub(call)->tierInfo->leagueTier;
            for (const char* const stock : {"club_arena/energy", "boss_raid/energy", "poker/tickets"})
                has[stock] = call.player.Number(stock);
        });
        return has;
    }

    // What the system clock shows. The running server reads it through its callback, so setting it
    // moves the time without a new start. It is atomic, so it doesn't matter on which thread the
    // callback runs.
    std::atomic<int64_t> now;

    // As a version has left the save that went by whatever date there was.
    void ForgetClock() {
        // The server is closed first, as the store opens the same file. Only the clock's own
        // record is blanked: dates that other records hold stay as they were.
        server.reset();
        Store(GetSave()).Write({{"@clock", ""}});
    }
    // All that is kept of him.
    std::map<std::string, std::string> ReadRecords() {
        server.reset();
        std::map<std::string, std::string> records;
        const Store store(GetSave());
        // Leaves out the names that begin with "keys/" or '@'. The clock's record is among them,
        // and it has to differ between a machine with wrong dates and one without.
        for (const std::string& name : store.ListNames())
            if (!name.starts_with("keys/") && !name.starts_with('@')) records[name] = *store.Read(name);
        return records;
    }

private:
    // Stands for an answer that nobody looks at, so that Ask returns before it would unpack the
    // message.
    struct AnyAnswer {};

    void Visit(const std::function<void(Call&)>& visit) { server->Visit(visit); }
    template <class Response>
    Response Ask(const char* path, const AnyMessage& request) {
        AnyMessage answer;
        // The path has to be one that a feature answers, and the server has to be running. The
        // answer is made within the visit and unpacked after it.
        Visit([&](Call& call) { answer = Feature::Answer(*Feature::Find(path), call, request); });
        if constexpr (std::is_same_v<Response, AnyAnswer>) return {};
        else return *answer.As<Response>();
    }
    // The body is itself the try block. Only a refusal becomes a number; another exception goes on
    // and fails the test. 0 stands for an answer without refusal.
    int64_t Try(const char* path, const AnyMessage& request) try {
        return Ask<AnyAnswer>(path, request), 0;
    } catch (const Refusal& refusal) {
        return static_cast<int64_t>(refusal.error);
    }
    int FindId(EventInfoType type) {
        int id = 0;
        Visit([&](Call& call) { id = FindEvent(call, type)->id; });
        return id;
    }
    std::filesystem::path GetSave() const { return folders.root / "player.db"; }

    // Declared before the server and therefore destroyed after it, so the folder outlives the
    // server that has its save open.
    TestFolders folders;
    std::optional<Server> server;
};

}

// A line for each thing that isn't as it was expected.
template <class Value>
std::string Compare(const std::map<std::string, Value>& expected, const std::map<std::string, Value>& has) {
    std::string lines;
    // Run twice: forwards it finds values that differ or are missing, backwards only names that
    // weren't expected. Numbers are written as "has for expected" both ways, so 7 coins instead of
    // 10 give "coins: 7 for 10". A missing name counts as 0 or as empty text, and is not reported
    // if the other side holds just that.
    const auto look = [&](const auto& first, const auto& second, bool isBack) {
        for (const auto& [name, value] : first) {
            const auto other = second.find(name);
            const Value none{}, &found = other == second.end() ? none : other->second;
            if (found == value || (isBack && other != second.end())) continue;
            lines += name;
            if constexpr (std::is_integral_v<Value>)
                lines += fmt::format(": {} for {}", isBack ? value : found, isBack ? found : value);
            lines += "\n";
        }
    };
    look(expected, has, false);
    look(has, expected, true);
    return lines;
}

// What the clock shows as the game starts, and a minute later.
using Readings = std::pair<int64_t, int64_t>;

TEST(WrongDateTest, AStartAtOneIsAnAbsenceAtMost) {
    struct Life {
        std::map<int, std::map<std::string, int64_t>> days;
        std::map<std::string, std::string> records;  // in the end
    };
    // Both lives of each case begin with a copy of this one, so they can differ only by their
    // clocks.
    const Machine asHeHasLeftIt;
    // Lives through eight visits with the given readings. At each the game starts by one reading
    // and is entered, then the clock changes while it runs, and it is entered again before
    // anything is collected.
    const auto live = [&](const std::function<Readings(int64_t now, int64_t before)>& read) {
        Machine machine(asHeHasLeftIt);
        Life life;
        int64_t before = TODAY;
        for (const int day : {0, 1, 7, 14, 28, 42, 56, 70}) {
            const int64_t now = TODAY + 2 * HOUR + day * DAY;
            // The reader gets the true time of this visit and that of the one before; for the
            // first visit the latter is the moment at which the save was made.
            const auto [atStart, afterwards] = read(now, std::exchange(before, now));
            machine.Start(atStart);
            machine.Come();
            machine.now = afterwards;
            machine.Come();
            life.days[day] = machine.Collect();
        }
        life.records = machine.ReadRecords();
        return life;
    };
    const auto isFirst = [](int64_t now) { return now < TODAY + DAY; };
    constexpr int64_t YEAR = 365 * DAY;
    struct Case {
        const char* name;
        // What the clock shows, and the readings of an ordinary life that has to come to the same.
        std::function<Readings(int64_t now, int64_t before)> wrong, honest;
    };
    // A start in 1970 has to count as if no time had passed since the last visit. On day 7 the
    // honest life therefore starts at the moment of day 1 and then goes on to day 7. A clock that
    // runs nine hours ahead at each start and is then set right has to equal one that stays nine
    // hours ahead. After a year ahead, time goes on from there at its usual pace, so the honest
    // readings all have the year added.
    const Case cases[] = {
        {"1970 at each start", [](int64_t now, int64_t) { return Readings(HOUR, now); },
         [](int64_t now, int64_t before) { return Readings(before, now); }},
        {"nine hours ahead at each start", [](int64_t now, int64_t) { return Readings(now + 9 * HOUR, now); },
         [](int64_t now, int64_t) { return Readings(now + 9 * HOUR, now + 9 * HOUR); }},
        {"a year ahead once, and 1970 at each start from then on",
         [&](int64_t now, int64_t) { return Readings(isFirst(now) ? now + YEAR : HOUR, now); },
         [&](int64_t now, int64_t before) { return Readings((isFirst(now) ? now : before) + YEAR, now + YEAR); }},
    };
    for (const auto& [name, wrong, honest] : cases) {
        const Life expected = live(honest), has = live(wrong);
        int64_t weeks = 0;
        for (const auto& [day, each] : has.days) {
            EXPECT_EQ(Compare(expected.days.at(day), each), "") << name << ", " << day << " days later";
            // Keeps the comparison from passing with two lives in which nothing happens. Six of
            // the eight visits, from day 7 on, come after a new week has begun.
            if (const auto found = each.find("news CLUB_LEAGUE_REWARD"); found != each.end()) weeks += found->second;
        }
        EXPECT_EQ(Compare(expected.records, has.records), "") << name;
        EXPECT_GE(weeks, 6) << name << ": each visit after a new week has begun brings the last one's prize";
    }
}

TEST(WrongDateTest, WhatAnEarlierVersionHasDatedAheadShutsNothing) {
    const Machine asHeHasLeftIt;
    // Both start from the same save, but only one of them goes on to live 400 days ahead, where it
    // plays and collects. Its records then hold dates that lie far in the future once the clock is
    // back.
    Machine honest(asHeHasLeftIt), machine(asHeHasLeftIt);
    machine.Start(TODAY + 400 * DAY);
    machine.Come();
    machine.Play();
    machine.Collect();
    machine.ForgetClock();
    for (const int day : {1, 3, 5, 14}) {
        std::string refusals[2];
        for (const bool isHonest : {false, true}) {
            Machine& each = isHonest ? honest : machine;
            each.Start(TODAY + day * DAY);
            each.Come();
            // Only the names of refused requests are gathered, not amounts, since one of the two
            // has played and collected more. Index 0 is the machine that was ahead, and 1 the
            // honest one.
            for (const auto& [name, value] : each.Collect())
                if (name.starts_with('/') && value != 0) refusals[isHonest] += name + "\n";
        }
        // The first day is left out of the comparison, so a difference that is gone by the third
        // day is accepted.
        if (day > 1) EXPECT_EQ(refusals[0], refusals[1]) << "on day " << day;
    }
}

TEST(WrongDateTest, TimePassesWhileTheGameIsClosedAndNeverRunsBack) {
    constexpr int64_t YEAR = 365 * DAY, BEGIN = 20'000 * DAY;
    struct Start {
        // Both count from BEGIN: what the system shows at a start, and what the player's clock has
        // to make of it.
        int64_t clock, time;  // since that day
    };
    // In the first case the clock falls back two days and time stands still; a day later by that
    // clock is a day more for him, and when the clock reads 2 days, which is past the 1 he had
    // reached, both agree again. In the second he keeps his nine days until the clock has
    // overtaken them. In the third the readings near 1970, -BEGIN and HOUR - BEGIN, leave time
    // where it was, and the lead of a year survives them.
    const std::pair<const char*, std::vector<Start>> cases[] = {
        {"three days behind", {{0, 0}, {-2 * DAY, 0}, {-DAY, DAY}, {2 * DAY, 2 * DAY}}},
        {"set right after nine days", {{9 * DAY, 9 * DAY}, {6 * HOUR, 9 * DAY}, {DAY, 10 * DAY}, {20 * DAY, 20 * DAY}}},
        {"from 1970 on, after a year ahead",
         {{YEAR, YEAR},
          {0, YEAR},
          {-BEGIN, YEAR},
          {DAY, YEAR + DAY},
          {HOUR - BEGIN, YEAR + DAY},
          {2 * DAY, YEAR + 2 * DAY}}},
    };
    for (const auto& [name, starts] : cases) {
        // An older record, with names that the later ones needn't have. It has to be readable and
        // must not hold back the first start.
        std::string saved = R"({"last": 0, "before": 5, "doubted": 7})";  // by an earlier version
        for (const auto& [clock, time] : starts) {
            PlayerClock his([&] { return BEGIN + clock; }, saved);
            EXPECT_EQ(his.Now() - BEGIN, time) << name;
            // Written after Now has been asked, so that the next start knows of this reading.
            saved = his.Write();
        }
    }
    // With the smallest and the largest number, adding or subtracting would overflow. Such a
    // record has to be given up, and the plain reading of the clock counts.
    for (const int64_t number : {std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max()}) {
        const Json damaged = Json::Object{{"last", number}, {"lead", number}, {"usual", number}};
        EXPECT_EQ(PlayerClock([] { return BEGIN; }, damaged.Write()).Now(), BEGIN);
    }
}

}
