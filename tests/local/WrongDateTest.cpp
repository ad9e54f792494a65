#include <gtest/gtest.h>

#include <atomic>

#include "TestFolders.h"
#include "local/ClockCheck.h"
#include "local/Feature.h"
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

constexpr int64_t TODAY = 20'000 * DAY + 12 * HOUR;

// A player with something in each event, season, league and deal, and the machine on which he starts the game.
class Machine {
public:
    // With all that is kept of the same player there.
    explicit Machine(const Machine& other) { std::filesystem::copy(other.GetSave(), GetSave()); }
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
        server.reset();
        now = moment;
        beginning = 0;
        server.emplace(Server::Options{.catalogue = InProject("content/server"),
                                       .saveFile = GetSave(),
                                       .clock = [this] { return std::max(now.load(), beginning.load()); },
                                       .beginClockAt = [this](int64_t since) { beginning = since; },
                                       .reportError = [](const std::string& text) { ADD_FAILURE() << text; }});
        HoldEvents(*server, 7 * 24,
                   {"SEASON_PASS", "COLLECTING_GAME", "BUILD_DREAM_SEASON", "LUCKY_FIVE", "GEM_JACKPOT", "CLUB_ARENA",
                    "BOSS_RAIDERS", "POKER_MASTERS", "MISSION_DEAL_GAME", "MISSION_DEAL_GEM_SPEND", "SEASON_SYMBOL",
                    "LEVEL_UP_DASH_MISSION", "PERSONAL_EVENT_CHALLENGE", "CLUB_EVENT_CHALLENGE"});
    }

    void Come() {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        Ask<ClubInfoResponse>("/v0/club/info", ClubInfoRequest{.clubId = 1});
    }

    void Play() {
        Ask<AnyAnswer>("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"});
        for (int turn = 0; turn < 200; ++turn) {
            Ask<AnyAnswer>("/v3/slot/spin", SlotSpinRequestV2{.contents = R"({"bet": 1000000})", .gameId = 1});
            Ask<AnyAnswer>("/v3/report/turn_end", ReportTurnEndRequestV3());
        }
        const int arena = FindId(EventInfoType::CLUB_ARENA), raid = FindId(EventInfoType::BOSS_RAIDERS);
        Ask<AnyAnswer>("/v0/club_arena/enter", ClubArenaEnterRequest{.eventId = arena});
        Ask<AnyAnswer>("/v1/boss_raiders/enter", DidaRuvevozEnterRequest{.eventId = raid});
        for (int turn = 0; turn < 5; ++turn) {
            Ask<AnyAnswer>("/v0/club_arena/spin", ClubArenaSpinRequest{.eventId = arena, .betMultiplyNumerator = 100});
            Ask<AnyAnswer>("/v1/boss_raiders/spin",
                           DidaRuvevozSpinRequest{.eventId = raid, .maxBetMultiplyNumerator = 100});
            Ask<AnyAnswer>("/v0/poker_masters/flip",
                           VuzerOzuzeviFlipRequest{.casinoKey = VuzerOzuzeviCasinoKey::CASINO_1, .betTicket = 5});
        }
    }

    // What he has after he has taken all that a day brings him.
    std::map<std::string, int64_t> Collect() {
        std::map<std::string, int64_t> has;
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

    std::atomic<int64_t> now;

    // All that is kept of him.
    std::map<std::string, std::string> ReadRecords() {
        server.reset();
        std::map<std::string, std::string> records;
        const Store store(GetSave());
        for (const std::string& name : store.ListNames())
            if (!name.starts_with("keys/") && !name.starts_with('@')) records[name] = *store.Read(name);
        return records;
    }

private:
    struct AnyAnswer {};

    void Visit(const std::function<void(Call&)>& visit) { server->Visit(visit); }
    template <class Response>
    Response Ask(const char* path, const AnyMessage& request) {
        AnyMessage answer;
        Visit([&](Call& call) { answer = Feature::Answer(*Feature::Find(path), call, request); });
        if constexpr (std::is_same_v<Response, AnyAnswer>) return {};
        else return *answer.As<Response>();
    }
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

    TestFolders folders;
    std::atomic<int64_t> beginning;
    std::optional<Server> server;
};

}

// A line for each thing that isn't as it was expected.
template <class Value>
std::string Compare(const std::map<std::string, Value>& expected, const std::map<std::string, Value>& has) {
    std::string lines;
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

TEST(WrongDateTest, OneStartAtAnotherDateNeitherCostsNorGives) {
    struct Life {
        std::map<std::string, std::string> records;           // right after it
        std::map<int, std::map<std::string, int64_t>> later;  // by the day
    };
    const Machine asHeHasLeftIt;
    const auto live = [&](std::optional<int64_t> another) {
        Machine machine(asHeHasLeftIt);
        if (another) {
            machine.Start(*another);
            machine.Come();
        }
        machine.Start(TODAY + 2 * HOUR);
        machine.Come();
        Life life{.records = machine.ReadRecords()};
        machine.Start(TODAY + 2 * HOUR);
        for (const int day : {0, 1, 3, 7}) {  // over the ends of the league's week, and of all events
            machine.now = TODAY + 3 * HOUR + day * DAY;
            machine.Come();
            life.later[day] = machine.Collect();
        }
        return life;
    };
    // An old date counts as the day on which he was here last. One that is yet to come leaves no trace.
    const Life once = live({}), twice = live(TODAY);
    for (const auto& [name, moment, expected] : {std::tuple("1970", HOUR, &twice),
                                                 {"three days ago", TODAY - 3 * DAY, &twice},
                                                 {"in nine days", TODAY + 9 * DAY, &once},
                                                 {"in a year", TODAY + 365 * DAY, &once}}) {
        const Life life = live(moment);
        EXPECT_EQ(Compare(expected->records, life.records), "") << name;
        for (const auto& [day, has] : life.later)
            EXPECT_EQ(Compare(expected->later.at(day), has), "") << name << ", " << day << " days later";
    }
}

TEST(WrongDateTest, AClockThatWasAheadForDaysIsBelievedOnTheSecondDayAfterIt) {
    const TestFolders folders;
    Store store(folders.root / "player.db");
    for (const auto& [day, isBelieved] : {std::pair(100, true),
                                          {101, true},
                                          {102, true},
                                          {3, false},
                                          {3, false},
                                          {4, true},
                                          {5, true},
                                          {0, false},
                                          {0, false},
                                          {6, true}}) {
        ClockCheck check(store);
        const int64_t now = day * DAY + HOUR, beginning = check.FindBeginning(now);
        EXPECT_EQ(beginning == 0, isBelieved) << "day " << day;
        check.Note(std::max(now, beginning), true);
    }
}

}
