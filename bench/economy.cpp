// The first week of six kinds of players, and some lives of each: to the last level and a month beyond, but at least
// half a year for who makes the most of half an hour a day. They ask the local server what the client would ask for
// them, on a clock of their own: each comes to the lobby, takes what is there, plays eight minutes at a machine, and
// comes back. It fails where somebody is broke for long, or where his coins leave what is fun: 50 to 1,000 times his
// highest bet.
//
//     bench/run economy [CATALOGUE] [--lives 1] [--player 5]    # fewer lives, and one kind alone, while you tune
#include <fmt/core.h>

#include <atomic>
#include <future>
#include <limits>
#include <map>
#include <ranges>
#include <span>

#include "Figures.h"
#include "TestFolders.h"
#include "local/Feature.h"
#include "local/Server.h"
#include "local/features/Doors.h"
#include "local/features/Inbox.h"
#include "local/features/account/Login.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Bucks.h"
#include "local/features/shop/Products.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Season.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::Local;

namespace {

// Each kind of player gets five first weeks and three whole lives, which differ by their seeds
// alone.
constexpr int DAYS = 7, WEEKS = 5, LIVES = 3;  // the middle of so many counts
// A life goes on for 30 evenings at the last level, and is cut off at 800 days, so that one that
// never gets there ends as well.
constexpr int LAST_DAYS = 30, HALF_A_YEAR = 180, MOST_DAYS = 800;
constexpr double LEAST_BETS = 50, MOST_BETS = 1000;
// Each day starts at the eighteenth hour, so even three hours of play end before midnight.
constexpr int64_t BEGINNING = 20'000 * DAY + 18 * HOUR, VISIT = 8 * MINUTE, TURN = 4000;

// One row of PLAYERS. A Life keeps only a reference to it, so a row has to outlive the lives that
// follow it.
struct Habits {
    const char* name;
    // Played in whole visits of eight minutes, so it is rounded up: 20 minutes become three
    // visits, which are 24 minutes, and 60 become eight, which are 64.
    int64_t minutes;          // a day
    // A greater one is more careful: of 30,000 coins, 300 aims at a bet of 100 and 100 at a bet of
    // 300.
    int64_t divisor;          // the share of his coins that he bets
    bool playsAround, shops;  // the games around the machines, and whatever his bucks buy
    // Only LiveOn looks at it. With 0 the last level alone decides when the life ends.
    int days;                 // that he lives at least
    int collectsEvery;        // so many days he takes what waits for him: letters, prizes and the news of his club
};
// The option --player counts these from 1, so a new row in the middle moves the numbers of those
// after it.
constexpr Habits PLAYERS[] = {
    {"20 minutes a day", 20, 300, false, false, 0, 1},
    {"1 hour a day", 60, 100, false, false, 0, 1},
    {"1 hour a day, and the shop", 60, 100, false, true, 0, 1},
    {"3 hours a day, and all around the machines", 180, 100, true, false, 0, 1},
    {"Half an hour a day, all around the machines, and the shop", 30, 100, true, true, HALF_A_YEAR, 1},
    {"The same, but he collects once a month", 30, 100, true, true, HALF_A_YEAR, 30}};

// What LookBack notes at the end of a day. The coins and the level are those of the moment, but
// the broke minutes and the gifts add up over the whole life, so a stretch of days is the
// difference of two evenings.
struct Evening {
    double coins = 0, highestBet = 0, level = 0, machines = 0, brokeMinutes = 0;
    bool isLastLevel = false;
    std::map<std::string, double> gifts;  // since the beginning, by the path that brought them

    // The measure that is judged: 5,000 coins with a highest bet of 100 are 50, just the least
    // that is allowed. It needs a highest bet other than 0, so an evening has to be filled in
    // first.
    double GetBets() const { return coins / highestBet; }
};

// One player with a server, a save file and a clock of his own, so that many can live side by side
// on their threads. Each day he logs in, then takes turns between the lobby and a machine. Only
// the code here moves the clock, so a day takes no longer than its computing.
class Life {
public:
    // The server's clock reads this object through its address, so a Life must stay where it was
    // made.
    Life(const Habits& habits, const std::string& catalogue, const std::filesystem::path& folder, uint64_t seed)
        : habits(habits),
          server({.catalogue = catalogue,
                  .saveFile = folder / "player.db",
                  .seed = seed,
                  .clock = [this] { return now.load(); },
                  .reportError = [](const std::string& text) { std::puts(text.c_str()); }}) {}

    // The first DAYS days, however far he gets in them.
    std::vector<Evening> LiveAWeek() {
        std::vector<Evening> evenings;
        while (std::ssize(evenings) < DAYS) evenings.push_back(LiveADay());
        return evenings;
    }
    std::vector<Evening> LiveOn() {
        std::vector<Evening> evenings;
        // Each evening at the last level adds one to the count. Who gets there on evening 100
        // stops after evening 129, unless his habits ask for more days: with 180 he goes on to
        // evening 180.
        for (int last = 0; (last < LAST_DAYS || std::ssize(evenings) < habits.days) && std::ssize(evenings) < MOST_DAYS;
             last += evenings.back().isLastLevel)
            evenings.push_back(LiveADay());
        return evenings;
    }

private:
    Evening LiveADay() {
        // The clock jumps to the next evening, however long the last one took. The day is counted
        // up here, so during the first day it is already 1, which the tutorial and Collects go by.
        now = BEGINNING + day++ * DAY;
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest{.clientNumberVersion = 1});
        // Counts visits to machines only. Time that the search for hidden objects adds to the
        // clock doesn't shorten the play.
        for (int64_t played = 0; played < habits.minutes * MINUTE; played += VISIT) {
            TakeWhatIsThere();
            // The whole visit to the machine is one Visit of the server, with the Call handed on,
            // while each request from the lobby opens its own.
            server.Visit([this](Call& call) { PlayMachine(call); });
        }
        Evening evening;
        server.Visit([&](Call& call) { evening = LookBack(call); });
        return evening;
    }

    // What comes beside wins is booked under the path, or what else has brought it.
    template <class Response, class Request = SimpleRequest>
    Response Ask(Call& call, const std::string& path, const Request& request = {}, const std::string& source = "") {
        // The gift is what this tally gains during the request, not what the answer says. A
        // refusal flies on to the caller from here.
        const int64_t before = call.player.me.metaEarnCredit;
        Response response = *Feature::Answer(*Feature::Find(path), call, request).template As<Response>();
        // No gain leaves no entry, so the list names only what has really brought coins.
        if (const int64_t gift = call.player.me.metaEarnCredit - before)
            gifts[source.empty() ? path : source] += static_cast<double>(gift);
        return response;
    }
    // None where that is refused.
    template <class Response, class Request = SimpleRequest>
    std::optional<Response> Ask(const std::string& path, const Request& request = {},
                                const std::string& source = "") try {
        std::optional<Response> response;
        // Opens a Visit of its own for a single request. As a refusal becomes an empty result,
        // callers can repeat a request until the server says no. Any other exception goes through.
        server.Visit([&](Call& call) { response = Ask<Response>(call, path, request, source); });
        return response;
    } catch (const Refusal&) {
        return {};
    }
    bool IsOpen(LockedFeatureType feature) {
        bool isOpen = false;
        // The namespace is needed: without it the name would find this method instead of the
        // function.
        server.Visit([&](Call& call) { isOpen = Local::IsOpen(call, feature); });
        return isOpen;
    }

    // Runs before each visit to a machine, several times a day. Most requests are made without
    // asking whether they are due, since the server refuses what isn't and the refusal is dropped.
    // The lobby and the inbox are used without a check, so those two have to be answered.
    void TakeWhatIsThere() {
        const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        // Either the free game or the time bonus in one visit: the bonus is asked for only if the
        // game is refused.
        if (Ask<GameSpinCollectFreeResponse>("/v0/main/game_spin/collect_free"))
            Ask<GameSpinCollectCoinResponse>("/v0/main/game_spin/collect_coin");
        else Ask<TimeBonusCollectResponse>("/v0/main/time_bonus/collect", TimeBonusCollectRequest());
        // Spins until the server refuses, so it ends only if the server runs out of spins to give.
        while (Ask<DailyBonusWheelSpinResponse>("/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest())) {}
        Ask<VipDailyBonusCollectResponse>("/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest());
        Ask<FriendGiftCollectResponse>("/v0/friend/gift/collect");
        // The stages go in order, on the first day alone. The later visits of that day ask again,
        // and what comes of it is ignored.
        for (int stage = 1; stage <= 3 && day == 1; ++stage)
            Ask<TutorialUpdateResponse>("/v0/tutorial/update", TutorialUpdateRequest{.stage = stage});
        const auto inbox = Ask<InboxListResponseV1>("/v1/inbox/list");
        // Redeemed ahead of the shopping at the end, so that these bucks can be spent in the same
        // visit.
        for (const BucksGift& gift : inbox->userBucksInfo->giftList)
            Ask<SimpleResponse>("/v0/bucks/redeem_gift", BucksRedeemGiftRequest{.giftId = gift.giftId});
        if (Collects()) TakeWhatWaits(*inbox);
        const auto events = Ask<EventResponse>("/v0/main/event", EventRequest());
        // The events are read only if this is open, so a refused list does no harm before that.
        if (IsOpen(LockedFeatureType::META_GAME))
            for (const EventInfo& event : events->ongoingEventList) PlayEvent(event);
        if (habits.playsAround) PlayAround();
        // Comes last, after all that may bring bucks, and goes on until no pack can be paid or an
        // order is refused.
        if (habits.shops)
            while (BuysCoins(*lobby)) {}
    }

    // With 1 it holds every day; with 30 on days 30, 60 and so on, in each visit of such a day.
    bool Collects() const { return day % habits.collectsEvery == 0; }
    void TakeWhatWaits(const InboxListResponseV1& inbox) {
        if (IsOpen(LockedFeatureType::CHALLENGE))
            for (const auto type : {ChallengeType::DAILY, ChallengeType::EXPERT, ChallengeType::MASTER})
                Ask<ChallengeClaimAllDoneResponseV1>("/v1/challenge/claim_all_done",
                                                     ChallengeClaimAllDoneRequest{.challengeType = type});
        // Marks the letter before the answer is known, so each is asked for once in a life, even
        // if it is refused. Gifts are booked by the letter's title and type, as the path would put
        // all letters together.
        for (const InboxInfoV1& item : inbox.inboxList)
            if (!std::exchange(isTried[item.id], true))
                Ask<InboxAcceptResponse>("/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = item.id},
                                         fmt::format("the letter \"{}\" {}", item.title, NameOf(item.type)));
    }

    void PlayEvent(const EventInfo& event) {
        using enum EventInfoType;
        // Starts at 1 when the event is first met, and refers into the map, so that what is
        // claimed now is remembered in the next visit.
        int& reached = passes.try_emplace(event.id, 1).first->second;
        // Reads the level anew at each call. If levels 1 to 3 can be claimed, the fourth request
        // is refused, the level stays at 4, and the next visit begins there.
        const auto claim = [&] { return SeasonPassRewardClaimRequest{.eventId = event.id, .level = reached}; };
        if (event.type == SEASON_PASS)
            while (Ask<SeasonPassRewardClaimResponse>("/v0/season_pass/reward/claim", claim())) ++reached;
        if (event.type == SEASON_PASS_V2)
            while (Ask<SeasonPassRewardClaimResponseV2>("/v2/season_pass/reward/claim", claim())) ++reached;
        // The passes above are for everybody; the games below only for who plays around the
        // machines.
        if (!habits.playsAround) return;
        if (event.type == LUCKY_FIVE)
            Ask<LuckyFiveClaimResponse>("/v0/lucky_five/claim", LuckyFiveClaimRequest{.eventId = event.id});
        if (event.type == COLLECTING_GAME) OpenChests(event.id);
        // He enters, spins until he is refused, and only then collects.
        if (event.type == GEM_JACKPOT) {
            Ask<GemJackpotEnterResponse>("/v0/gem_jackpot/enter", GemJackpotEnterRequest{.eventId = event.id});
            while (Ask<GemJackpotSpinResponse>("/v0/gem_jackpot/spin", GemJackpotSpinRequest())) {}
            Ask<GemJackpotCollectRewardResponse>("/v0/gem_jackpot/collect_reward");
        }
        if (event.type == BOSS_RAIDERS) {
            Ask<DidaRuvevozEnterResponseV1>("/v1/boss_raiders/enter", DidaRuvevozEnterRequest{.eventId = event.id});
            // All the work is in the condition: it spins until the server refuses.
            while (Ask<DidaRuvevozSpinResponseV1>(
                "/v1/boss_raiders/spin", DidaRuvevozSpinRequest{.eventId = event.id, .maxBetMultiplyNumerator = 100})) {
            }
        }
        if (event.type == CLUB_ARENA) {
            Ask<ClubArenaEnterResponse>("/v0/club_arena/enter", ClubArenaEnterRequest{.eventId = event.id});
            while (Ask<ClubArenaSpinResponse>(
                "/v0/club_arena/spin", ClubArenaSpinRequest{.eventId = event.id, .betMultiplyNumerator = 100})) {}
        }
    }
    void OpenChests(int eventId) {
        Ask<CollectingGamePackFreeResponseV1>("/v1/collecting_game/pack/free",
                                              CollectingGamePackFreeRequest{.eventId = eventId});
        // Each chest is tried once a visit, and a refusal of one doesn't keep him from the next.
        for (int chest = 1; chest <= 4; ++chest)
            Ask<CollectingGamePackOpenResponse>("/v0/collecting_game/pack/open",
                                                CollectingGamePackOpenRequest{.eventId = eventId, .packId = chest});
        // Comes after the chests, so that what they bring can be redeemed at once. Each kind is
        // redeemed until it is refused.
        for (int card = 1; card <= 5; ++card)
            while (Ask<CollectingGameScratcherRedeemResponse>(
                "/v0/collecting_game/scratcher/redeem",
                CollectingGameScratcherRedeemRequest{.eventId = eventId, .scratcherId = card})) {}
    }
    // Plays the same stage over and over until the server no longer lets him in, with a log as a
    // player would leave it who finds every object.
    void SearchForHiddenObjects() {
        constexpr int64_t PACE = 2000;
        while (const auto play = Ask<HiddenUniversePlayEnterResponse>(
                   "/v0/hidden_universe/play/enter", HiddenUniversePlayEnterRequest{.chapter = 1, .stage = 1})) {
            HiddenUniversePlayClearRequest found{.chapter = 1, .stage = 1, .token = play->token};
            int64_t time = 0;
            // The times add up: three objects are found at 2000, 4000 and 6000.
            for (const ObjectInfo& object : play->objectToFindList)
                found.playLog.push_back({.type = HiddenUniversePlayTypes::FIND,
                                         .time = time += PACE,
                                         .content = HiddenUniverseFindContent{.objectIndex = object.index}});
            // Cleared at the moment of the last find, and with the token that this very play was
            // entered with.
            found.playLog.push_back({.type = HiddenUniversePlayTypes::CLEAR, .time = time});
            // Moved before the play is reported, so that the server's clock has advanced by as
            // much as the log tells.
            now += time;
            Ask<HiddenUniversePlayClearResponse>("/v0/hidden_universe/play/clear", found);
        }
    }
    void PlayAround() {
        SearchForHiddenObjects();
        Ask<EventCollectionCollectResponse>("/v0/event_collection/collect");
        if (IsOpen(LockedFeatureType::CLUB)) {
            // Asked in every visit; once he is a member, or if he is refused, the answer makes no
            // difference here.
            Ask<ClubJoinResponse>("/v0/club/join", ClubJoinRequest{.clubId = 1});
            const auto feed = Ask<ClubFeedListResponse>("/v0/club/feed/list", ClubFeedListRequest{.numFeed = 100});
            // The feed may have been refused, so it is tested before it is read. Who collects once
            // a month leaves it alone on the other days.
            if (feed && Collects())
                for (const ClubFeed& entry : feed->feedList)
                    Ask<ClubFeedClaimResponse>("/v0/club/feed/like", ClubFeedClaimRequest{.feedId = entry.id});
        }
        // All that follows belongs to the lounge, so anything for other players has to go above
        // this line.
        if (!IsOpen(LockedFeatureType::VIP_LOUNGE)) return;
        Ask<BuildDreamCollectFreeDepotResponse>("/v0/build_dream/collect_free_depot");
        Ask<BuildDreamCollectDailyChestResponse>("/v0/build_dream/collect_daily_chest/all");
        Ask<BuildDreamOpenDepotResponse>("/v0/build_dream/open_depot/all");
        if (Ask<LoungeJackpotSpinResponse>("/v0/vip_lounge/lounge_jackpot/spin", LoungeJackpotSpinRequest()))
            Ask<LoungeJackpotCollectResponse>("/v0/vip_lounge/lounge_jackpot/collect");
    }

    // The dearest pack that he can pay.
    bool BuysCoins(const LobbyResponseV8& lobby) {
        // Read anew for each pack, since the one before has been paid from them.
        int64_t bucks = 0;
        server.Visit([&](Call& call) { bucks = Bucks(call); });
        const Product* best = nullptr;
        // The last pack that he can pay wins, not the one with the highest price, so this counts
        // on packs that go from cheap to dear. With 1,200 bucks and packs of 499, 999 and 1,999
        // cents he takes the second. Only the first product of each group is looked at.
        for (const auto& shop : lobby.shopList)
            for (const ProductGroup& group : shop.productGroupList)
                if (shop.type == ShopType::COIN && GetCents(group.productList[0]) <= bucks)
                    best = &group.productList[0];
        // Ends the loop of the caller.
        if (!best) return false;
        const auto order = Ask<PurchaseCreateProgressResponse>("/v0/purchase/create_progress",
                                                               PurchaseCreateProgressRequest{.productId = best->id});
        // True only if both the order and its payment are answered; a refusal of either stops the
        // shopping for this visit.
        return order &&
               Ask<PurchaseCompleteResponseV2>(
                   "/v2/purchase/complete",
                   PurchaseCompleteRequestV2{.purchaseProgressId = order->purchaseProgressId, .useBucks = true});
    }

    // That is open to who comes with his coins.
    static int64_t GetHighestBet(Call& call, const Json& machine) {
        NoteCoinsAtDoor(call);
        // The lowest bet that a door still shuts to his level; without such a door every bet is
        // open. At level 20, with doors at 1,000 from level 10 and at 5,000 from level 30, it is
        // 5,000, and of the bets 1,000, 2,000 and 5,000 he gets 2,000.
        int64_t above = std::numeric_limits<int64_t>::max();
        for (const GamePlayRestriction& door : GetBetDoors(call, machine))
            if (call.player.me.level < door.minLevel) above = std::min(above, door.minBet);
        // Goes from the back, so the bets have to be in rising order. The result is used without a
        // check: at least the lowest bet must be below every shut door.
        return Whole(*std::ranges::find_if(machine["bets"].Items() | std::views::reverse,
                                           [&](const Json& bet) { return Whole(bet) < above; }));
    }

    void PlayMachine(Call& call) {
        std::vector<const Json*> open;
        // Only machines with strips can be played here, and at least one has to be open, or there
        // is nothing to choose from.
        for (const Json* const machine : GetMachinesInOrder(call))
            if (machine->Find("strips") && Local::IsOpen(call, *machine)) open.push_back(machine);
        // Drawn from the server's own chance, so the seed decides on the machines as well as on
        // the spins.
        const Json& machine = *open[call.chance() % open.size()];
        const auto gameId = static_cast<int>(Whole(machine["game"]["gameId"]));
        Ask<RoomEnterResponseV4>(call, "/v4/room/enter/random",
                                 RoomEnterRandomRequestV4{.contents = fmt::format(R"({{"game_id": {}}})", gameId)});
        // Chosen once and kept for the whole visit, whatever he wins or loses. With 50,000 coins
        // and a divisor of 100 he aims at 500, fitted to the game, but never above what is open to
        // him.
        const int64_t bet =
            std::min(FitBet(call, gameId, call.player.me.credit / habits.divisor), GetHighestBet(call, machine));
        const SlotSpinRequestV2 spin{.contents = fmt::format(R"({{"bet": {}}})", bet), .gameId = gameId};
        // The end is fixed before the first turn, as the clock moves on with each.
        for (const int64_t end = now + VISIT; now < end; now += TURN) {
            // Each spin gets a Call with the time of its turn; the one of the visit still has the
            // time at which it began.
            Call turn{call.player, call.catalogue, call.keys, now, now, call.chance, call.reportError};
            // A turn without the coins passes without a spin. As the bet stays and nothing else
            // brings coins here, he is then broke until the visit ends. A spin that the server
            // refuses isn't caught: it ends this life, and main meets the exception when it asks
            // for the result.
            if (call.player.me.credit < bet) brokeMinutes += static_cast<double>(TURN) / MINUTE;
            else Ask<SlotSpinResponseV3>(turn, "/v3/slot/spin", spin);
        }
    }

    Evening LookBack(Call& call) const {
        // The highest bet is taken at one and the same machine for all evenings, wherever he has
        // played, so that they can be compared.
        Evening evening{.coins = static_cast<double>(call.player.me.credit),
                        .highestBet = static_cast<double>(GetHighestBet(call, call.catalogue["machines/golden"])),
                        .level = static_cast<double>(call.player.me.level),
                        .brokeMinutes = brokeMinutes,
                        .isLastLevel = call.player.me.level >= Whole(call.catalogue["levels"]["last"]),
                        .gifts = gifts};
        // Counts all that are open, also those without strips, which PlayMachine leaves out.
        for (const Json* const machine : GetMachinesInOrder(call)) evening.machines += Local::IsOpen(call, *machine);
        return evening;
    }

    const Habits& habits;
    // Stands before the server, as members are made in this order and the server's clock reads it.
    // Atomic, so that another thread may read it while this one moves it.
    std::atomic<int64_t> now = BEGINNING;
    // The days begun so far, 0 before the first.
    int64_t day = 0;
    Server server;
    // Every evening takes a copy, which later days don't change.
    std::map<std::string, double> gifts;
    std::map<int64_t, bool> isTried;  // letters: some stay, as he makes no room for cards
    std::map<int, int> passes;        // by their events: the next level whose reward he hasn't claimed
    double brokeMinutes = 0;
};

// Sorts a copy of its own. Of an even number it takes the upper of the two in the middle, so {1,
// 2, 3, 4} gives 3. There must be at least one value.
double Middle(std::vector<double> values) {
    std::ranges::sort(values);
    return values[values.size() / 2];
}

void JudgeWeeks(const std::vector<std::vector<Evening>>& weeks, Figures& figures) {
    // Takes a field or a method of Evening alike, which is what std::invoke is for, and gives its
    // middle over all seeds on that day.
    const auto middle = [&](int day, auto figure) {
        std::vector<double> values;
        for (const auto& week : weeks) values.push_back(std::invoke(figure, week[day]));
        return Middle(values);
    };
    double least = 1e18, most = 0;
    for (int day = 0; day < DAYS; ++day) {
        std::printf("  day %d: %13.0f coins, %9.0f the highest bet, level %3.0f, %2.0f machines\n", day + 1,
                    middle(day, &Evening::coins), middle(day, &Evening::highestBet), middle(day, &Evening::level),
                    middle(day, &Evening::machines));
        // The first day is printed but not judged.
        if (day == 0) continue;
        // The middle of the seeds is taken first and the extremes of the days after it, so one
        // unlucky seed can't fail a day, but one bad day fails the week.
        least = std::min(least, middle(day, &Evening::GetBets));
        most = std::max(most, middle(day, &Evening::GetBets));
    }
    figures.AtLeast("coins in highest bets after the first day, at the least", least, LEAST_BETS);
    figures.AtMost("the same at the most", most, MOST_BETS);
    // These minutes add up over the days, so the last evening holds those of the whole week.
    figures.AtMost("minutes without the coins for a bet", middle(DAYS - 1, &Evening::brokeMinutes), 10);
}

// What each part of the game gave a day, since that evening.
void PrintGifts(const Evening& since, const Evening& last, int days) {
    double sum = 0;
    for (const auto& [source, coins] : last.gifts) {
        // A source that hadn't brought anything by then isn't in the earlier list, and counts from
        // 0.
        const auto before = since.gifts.find(source);
        // For example, 3,000,000 coins in 30 days at a highest bet of 10,000 are 10 bets a day.
        // The bet is that of the last evening for all the days.
        const double given = (coins - (before == since.gifts.end() ? 0 : before->second)) / days / last.highestBet;
        // Small sources aren't printed but are in the sum, so the lines may add up to less than
        // it.
        if (given >= 0.5) std::printf("  %5.1f highest bets a day by %s\n", given, source.c_str());
        sum += given;
    }
    std::printf("  %5.1f in all\n", sum);
}

// A day's luck is worth hundreds of bets. So what counts is the middle of each stretch of twenty levels, and of each
// month after the last one, in all lives.
void JudgeLives(const std::vector<std::vector<Evening>>& lives, Figures& figures) {
    constexpr int STRETCH = 20;
    std::map<std::pair<int, int>, std::vector<double>> stretches;
    double days = 0;
    for (const std::vector<Evening>& evenings : lives) {
        int last = 0;
        for (size_t day = 1; day < evenings.size(); ++day) {
            last += evenings[day].isLastLevel;
            // Level 57 falls into the stretch from 40, as 57 / 20 * 20 is 40. Evenings 1 to 30 at
            // the last level are month 0, and 31 to 60 month 1. Before the last level it is (0 -
            // 1) / 30, which integer division cuts to 0, so the way there is month 0 too.
            stretches[{static_cast<int>(evenings[day].level) / STRETCH * STRETCH, (last - 1) / LAST_DAYS}].push_back(
                evenings[day].GetBets());
        }
        // What remains without the evenings at the last level; the slowest life counts.
        days = std::max(days, static_cast<double>(evenings.size() - last));
    }
    double least = 1e18, most = 0;
    for (const auto& [stretch, bets] : stretches) {
        std::printf("  from level %3d, month %d: %3zu days with %5.0f to %5.0f highest bets, mostly %5.0f\n",
                    stretch.first, stretch.second + 1, bets.size(), std::ranges::min(bets), std::ranges::max(bets),
                    Middle(bets));
        // Each stretch counts by its middle, so single days may leave the bounds, but a whole
        // stretch may not.
        least = std::min(least, Middle(bets));
        most = std::max(most, Middle(bets));
    }
    figures.AtMost("days to the last level", days, MOST_DAYS);
    figures.AtLeast("coins in highest bets on the way there and after it, at the least", least, LEAST_BETS);
    figures.AtMost("the same at the most", most, MOST_BETS);
}

// "--lives 1" among the arguments.
int ReadOption(const std::vector<std::string>& arguments, std::string_view name, int otherwise) {
    // The place after the name. Where the name is missing this is beyond the end, and where it
    // comes last it is the end itself; both give the other value. Text that isn't a number makes
    // std::stoi throw.
    const auto value = std::ranges::find(arguments, name) - arguments.begin() + 1;
    return value < std::ssize(arguments) ? std::stoi(arguments[value]) : otherwise;
}

}

int main(int count, char** given) {
    // Writes out each line as it ends, also into a pipe or a file, so that progress shows during a
    // long run.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const std::vector<std::string> arguments(given + 1, given + count);
    std::string catalogue = InProject("content/server");
    // The catalogue is taken only from the first place, ahead of any option.
    if (!arguments.empty() && !arguments[0].starts_with("--")) catalogue = arguments[0];
    const int lifeCount = ReadOption(arguments, "--lives", LIVES), only = ReadOption(arguments, "--player", 0);
    // Counts from 1, as 0 stands for all; other numbers have to be within PLAYERS.
    const std::span<const Habits> players = only == 0 ? std::span(PLAYERS) : std::span(PLAYERS).subspan(only - 1, 1);
    // Made before the lives, so it is destroyed after them, when their servers no longer need the
    // save files.
    const TestFolders folders;
    // Pointers, because the vector grows while the first lives are already running, and those must
    // not move.
    std::vector<std::unique_ptr<Life>> lives;
    const auto begin = [&](const Habits& habits, uint64_t seed, std::vector<Evening> (Life::*live)()) {
        // The number of lives so far names the folder, so no two share a save file.
        const auto folder = folders.root / std::to_string(lives.size());
        create_directory(folder);
        lives.push_back(std::make_unique<Life>(habits, catalogue, folder, seed));
        // Runs on a thread of its own from now on.
        return std::async(std::launch::async, live, lives.back().get());
    };
    // Made after the lives, so they go first: the future of such a thread waits for its end when
    // it is destroyed, so no life vanishes under a running one.
    std::vector<std::future<std::vector<Evening>>> whole, weeks;
    // Everything is started before the first result is asked for, so the lives overlap: with six
    // kinds, 18 whole ones and 30 weeks.
    for (const Habits& habits : players)
        for (int seed = 1; seed <= lifeCount; ++seed) whole.push_back(begin(habits, seed, &Life::LiveOn));
    for (const Habits& habits : players)
        for (int seed = 1; seed <= WEEKS; ++seed) weeks.push_back(begin(habits, seed, &Life::LiveAWeek));

    Figures figures;
    for (size_t player = 0; player < players.size(); ++player) {
        std::printf("\n%s\n", players[player].name);
        std::vector<std::vector<Evening>> alike;
        // Waits for that life. The futures lie by player and then by seed, so player 2 with seed 3
        // is at 2 * 5 + 3 = 13. Changing the order of the loops above would mix up the kinds.
        for (int seed = 0; seed < WEEKS; ++seed) alike.push_back(weeks[player * WEEKS + seed].get());
        JudgeWeeks(alike, figures);
        std::vector<std::vector<Evening>> all;
        for (int seed = 0; seed < lifeCount; ++seed) all.push_back(whole[player * lifeCount + seed].get());
        JudgeLives(all, figures);
        // Compares the last evening with the one 30 days before, so the life needs at least 31
        // evenings. Only the first seed is shown, which is why there has to be at least one life.
        PrintGifts(*(all[0].end() - 1 - LAST_DAYS), all[0].back(), LAST_DAYS);
    }
    return figures.GetExitCode();
}
