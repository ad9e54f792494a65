// The first week of four kinds of players, who ask the local server what the client would ask for them, on a clock of
// their own. Each comes to the lobby, takes what is there, plays eight minutes at a machine, and comes back. It fails
// where somebody is broke for long, or where his coins leave what is fun: 50 to 1,000 times his highest bet.
//
//     bench/run economy [CATALOGUE]
#include <fmt/core.h>

#include <atomic>
#include <future>
#include <limits>
#include <map>
#include <ranges>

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

constexpr int DAYS = 7, WEEKS = 5;  // the middle of so many weeks counts
constexpr int64_t BEGINNING = 20'000 * DAY + 18 * HOUR, VISIT = 8 * MINUTE, TURN = 4000;

struct Habits {
    const char* name;
    int64_t minutes;          // a day
    int64_t divisor;          // the share of his coins that he bets
    bool playsAround, shops;  // the games around the machines, and whatever his bucks buy
};
constexpr Habits PLAYERS[] = {{"20 minutes a day", 20, 300, false, false},
                              {"1 hour a day", 60, 100, false, false},
                              {"1 hour a day, and the shop", 60, 100, false, true},
                              {"3 hours a day, and all around the machines", 180, 100, true, false}};

struct Evening {
    double coins = 0, highestBet = 0, level = 0, machines = 0, brokeMinutes = 0;
    std::map<std::string, double> gifts;  // since the beginning, by the path that brought them
};

class Week {
public:
    Week(const Habits& habits, const std::string& catalogue, const std::filesystem::path& folder, uint64_t seed)
        : habits(habits),
          server({.catalogue = catalogue,
                  .saveFile = folder / "player.db",
                  .seed = seed,
                  .clock = [this] { return now.load(); },
                  .reportError = [](const std::string& text) { std::puts(text.c_str()); }}) {}

    std::vector<Evening> Live() {
        std::vector<Evening> evenings;
        for (int day = 0; day < DAYS; ++day) {
            now = BEGINNING + day * DAY;
            Ask<LoginResponse>(LOGIN_PATH, LoginRequest{.clientNumberVersion = 1});
            for (int64_t played = 0; played < habits.minutes * MINUTE; played += VISIT) {
                TakeWhatIsThere();
                server.Visit([this](Call& call) { PlayMachine(call); });
            }
            server.Visit([&](Call& call) { evenings.push_back(LookBack(call)); });
        }
        return evenings;
    }

private:
    // What comes beside wins is booked under the path.
    template <class Response, class Request = SimpleRequest>
    Response Ask(Call& call, const std::string& path, const Request& request = {}) {
        const int64_t before = call.player.me.metaEarnCredit;
        Response response = *Feature::Answer(*Feature::Find(path), call, request).template As<Response>();
        if (const int64_t gift = call.player.me.metaEarnCredit - before) gifts[path] += static_cast<double>(gift);
        return response;
    }
    // None where that is refused.
    template <class Response, class Request = SimpleRequest>
    std::optional<Response> Ask(const std::string& path, const Request& request = {}) try {
        std::optional<Response> response;
        server.Visit([&](Call& call) { response = Ask<Response>(call, path, request); });
        return response;
    } catch (const Refusal&) {
        return {};
    }
    bool IsOpen(LockedFeatureType feature) {
        bool isOpen = false;
        server.Visit([&](Call& call) { isOpen = Local::IsOpen(call, feature); });
        return isOpen;
    }

    void TakeWhatIsThere() {
        const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        if (Ask<GameSpinCollectFreeResponse>("/v0/main/game_spin/collect_free"))
            Ask<GameSpinCollectCoinResponse>("/v0/main/game_spin/collect_coin");
        else Ask<TimeBonusCollectResponse>("/v0/main/time_bonus/collect", TimeBonusCollectRequest());
        while (Ask<DailyBonusWheelSpinResponse>("/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest())) {}
        Ask<VipDailyBonusCollectResponse>("/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest());
        Ask<FriendGiftCollectResponse>("/v0/friend/gift/collect");
        for (int stage = 1; stage <= 3; ++stage)
            Ask<TutorialUpdateResponse>("/v0/tutorial/update", TutorialUpdateRequest{.stage = stage});
        if (IsOpen(LockedFeatureType::CHALLENGE))
            for (const auto type : {ChallengeType::DAILY, ChallengeType::EXPERT, ChallengeType::MASTER})
                Ask<ChallengeClaimAllDoneResponseV1>("/v1/challenge/claim_all_done",
                                                     ChallengeClaimAllDoneRequest{.challengeType = type});
        const auto inbox = Ask<InboxListResponseV1>("/v1/inbox/list");
        for (const BucksGift& gift : inbox->userBucksInfo->giftList)
            Ask<SimpleResponse>("/v0/bucks/redeem_gift", BucksRedeemGiftRequest{.giftId = gift.giftId});
        for (const InboxInfoV1& item : inbox->inboxList)
            Ask<InboxAcceptResponse>("/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = item.id});
        const auto events = Ask<EventResponse>("/v0/main/event", EventRequest());
        if (IsOpen(LockedFeatureType::META_GAME))
            for (const EventInfo& event : events->ongoingEventList) PlayEvent(event);
        if (habits.playsAround) PlayAround();
        if (habits.shops)
            while (BuysCoins(*lobby)) {}
    }

    void PlayEvent(const EventInfo& event) {
        using enum EventInfoType;
        for (int level = 1; level <= 30; ++level) {
            const SeasonPassRewardClaimRequest claim{.eventId = event.id, .level = level};
            if (event.type == SEASON_PASS) Ask<SeasonPassRewardClaimResponse>("/v0/season_pass/reward/claim", claim);
            if (event.type == SEASON_PASS_V2)
                Ask<SeasonPassRewardClaimResponseV2>("/v2/season_pass/reward/claim", claim);
        }
        if (!habits.playsAround) return;
        if (event.type == LUCKY_FIVE)
            Ask<LuckyFiveClaimResponse>("/v0/lucky_five/claim", LuckyFiveClaimRequest{.eventId = event.id});
        if (event.type == COLLECTING_GAME) OpenChests(event.id);
        if (event.type == BOSS_RAIDERS) {
            Ask<DidaRuvevozEnterResponseV1>("/v1/boss_raiders/enter", DidaRuvevozEnterRequest{.eventId = event.id});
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
        for (int chest = 1; chest <= 4; ++chest)
            Ask<CollectingGamePackOpenResponse>("/v0/collecting_game/pack/open",
                                                CollectingGamePackOpenRequest{.eventId = eventId, .packId = chest});
        for (int card = 1; card <= 5; ++card)
            while (Ask<CollectingGameScratcherRedeemResponse>(
                "/v0/collecting_game/scratcher/redeem",
                CollectingGameScratcherRedeemRequest{.eventId = eventId, .scratcherId = card})) {}
    }
    void PlayAround() {
        if (IsOpen(LockedFeatureType::CLUB)) {
            Ask<ClubJoinResponse>("/v0/club/join", ClubJoinRequest{.clubId = 1});
            if (const auto feed = Ask<ClubFeedListResponse>("/v0/club/feed/list", ClubFeedListRequest{.numFeed = 100}))
                for (const ClubFeed& entry : feed->feedList)
                    Ask<ClubFeedClaimResponse>("/v0/club/feed/like", ClubFeedClaimRequest{.feedId = entry.id});
        }
        if (!IsOpen(LockedFeatureType::VIP_LOUNGE)) return;
        Ask<BuildDreamCollectFreeDepotResponse>("/v0/build_dream/collect_free_depot");
        Ask<BuildDreamCollectDailyChestResponse>("/v0/build_dream/collect_daily_chest/all");
        Ask<BuildDreamOpenDepotResponse>("/v0/build_dream/open_depot/all");
        if (Ask<LoungeJackpotSpinResponse>("/v0/vip_lounge/lounge_jackpot/spin", LoungeJackpotSpinRequest()))
            Ask<LoungeJackpotCollectResponse>("/v0/vip_lounge/lounge_jackpot/collect");
    }

    // The dearest pack that he can pay.
    bool BuysCoins(const LobbyResponseV8& lobby) {
        int64_t bucks = 0;
        server.Visit([&](Call& call) { bucks = Bucks(call); });
        const Product* best = nullptr;
        for (const auto& shop : lobby.shopList)
            for (const ProductGroup& group : shop.productGroupList)
                if (shop.type == ShopType::COIN && GetCents(group.productList[0]) <= bucks)
                    best = &group.productList[0];
        if (!best) return false;
        const auto order = Ask<PurchaseCreateProgressResponse>("/v0/purchase/create_progress",
                                                               PurchaseCreateProgressRequest{.productId = best->id});
        return order &&
               Ask<PurchaseCompleteResponseV2>(
                   "/v2/purchase/complete",
                   PurchaseCompleteRequestV2{.purchaseProgressId = order->purchaseProgressId, .useBucks = true});
    }

    // By his level alone.
    static int64_t GetHighestBet(const Call& call, const Json& machine) {
        int64_t above = std::numeric_limits<int64_t>::max();
        for (const GamePlayRestriction& door : GetBetDoors(call, machine))
            if (call.player.me.level < door.minLevel) above = std::min(above, door.minBet);
        return Whole(*std::ranges::find_if(machine["bets"].Items() | std::views::reverse,
                                           [&](const Json& bet) { return Whole(bet) < above; }));
    }

    void PlayMachine(Call& call) {
        std::vector<const Json*> open;
        for (const Json* const machine : GetMachinesInOrder(call))
            if (machine->Find("strips") && Local::IsOpen(call, *machine)) open.push_back(machine);
        const Json& machine = *open[call.chance() % open.size()];
        const auto gameId = static_cast<int>(Whole(machine["game"]["gameId"]));
        Ask<RoomEnterResponseV4>(call, "/v4/room/enter/random",
                                 RoomEnterRandomRequestV4{.contents = fmt::format(R"({{"game_id": {}}})", gameId)});
        const int64_t bet =
            std::min(FitBet(call, gameId, call.player.me.credit / habits.divisor), GetHighestBet(call, machine));
        const SlotSpinRequestV2 spin{.contents = fmt::format(R"({{"bet": {}}})", bet), .gameId = gameId};
        for (const int64_t end = now + VISIT; now < end; now += TURN) {
            Call turn{call.player, call.catalogue, call.keys, now, now, call.chance, call.reportError};
            if (call.player.me.credit < bet) brokeMinutes += static_cast<double>(TURN) / MINUTE;
            else Ask<SlotSpinResponseV3>(turn, "/v3/slot/spin", spin);
        }
    }

    Evening LookBack(Call& call) const {
        Evening evening{.coins = static_cast<double>(call.player.me.credit),
                        .highestBet = static_cast<double>(GetHighestBet(call, call.catalogue["machines/golden"])),
                        .level = static_cast<double>(call.player.me.level),
                        .brokeMinutes = brokeMinutes,
                        .gifts = gifts};
        for (const Json* const machine : GetMachinesInOrder(call)) evening.machines += Local::IsOpen(call, *machine);
        return evening;
    }

    const Habits& habits;
    std::atomic<int64_t> now = BEGINNING;
    Server server;
    std::map<std::string, double> gifts;
    double brokeMinutes = 0;
};

double Middle(std::vector<double> values) {
    std::ranges::sort(values);
    return values[values.size() / 2];
}

}

int main(int count, char** arguments) {
    const std::string catalogue = count > 1 ? arguments[1] : InProject("content/server");
    const TestFolders folders;
    Figures figures;
    for (const Habits& habits : PLAYERS) {
        std::vector<std::unique_ptr<Week>> lives;
        std::vector<std::future<std::vector<Evening>>> running;
        for (uint64_t seed = 1; seed <= WEEKS; ++seed) {
            const auto folder = folders.root / fmt::format("{} {}", habits.name, seed);
            create_directory(folder);
            lives.push_back(std::make_unique<Week>(habits, catalogue, folder, seed));
            running.push_back(std::async(std::launch::async, &Week::Live, lives.back().get()));
        }
        std::vector<std::vector<Evening>> weeks;
        for (auto& week : running) weeks.push_back(week.get());
        const auto middle = [&](int day, double Evening::*figure) {
            std::vector<double> values;
            for (const auto& week : weeks) values.push_back(week[day].*figure);
            return Middle(values);
        };

        std::printf("\n%s\n", habits.name);
        double least = 1e18, most = 0;
        for (int day = 0; day < DAYS; ++day) {
            const double coins = middle(day, &Evening::coins), bet = middle(day, &Evening::highestBet);
            std::printf("  day %d: %13.0f coins, %9.0f the highest bet, level %3.0f, %2.0f machines\n", day + 1, coins,
                        bet, middle(day, &Evening::level), middle(day, &Evening::machines));
            if (day == 0) continue;
            least = std::min(least, coins / bet);
            most = std::max(most, coins / bet);
        }
        std::map<std::string, double> gifts;
        double sum = 0;
        for (const auto& week : weeks)
            for (const auto& [path, coins] : week.back().gifts) gifts[path] += coins, sum += coins;
        for (const auto& [path, coins] : gifts)
            if (coins / sum >= 0.02) std::printf("  %4.0f%% of all gifts by %s\n", 100 * coins / sum, path.c_str());
        figures.AtLeast("coins in highest bets after the first day, at the least", least, 50);
        figures.AtMost("the same at the most", most, 1000);
        figures.AtMost("minutes without the coins for a bet", middle(DAYS - 1, &Evening::brokeMinutes), 10);
    }
    return figures.GetExitCode();
}
