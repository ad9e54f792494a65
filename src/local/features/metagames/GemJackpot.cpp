/*
 * Runs the climb: it takes the price of a spin, draws the reels, counts the steps and pays what
 * they have earned, beside a grand jackpot that grows by time and by the player's spins. Tower
 * holds references to the player's stored numbers, so each handler builds its own and finds what
 * the last one left. EnterTower fixes price and multiplier, SpinTower adds steps or a jackpot, and
 * LeaveTower pays. What was left open is settled by the next entry or login through the inbox, and
 * an open jackpot also by the next spin.
 */
#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/Wallet.h"
#include "local/features/social/Kudos.h"
#include "local/rounds/Jackpots.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// A tower that is climbed for gems: each coin on five small reels is a step, and leaving brings the prize of the floor.
// Beyond the top, or for five towers, there is a jackpot. What a visit leaves open is sent to the inbox before the next
// one. A test may say by "/nextStops" where the reels stop, and as a sixth number the jackpot reel.
namespace Korvane::Local {

namespace {

constexpr int TOWER = static_cast<int>(GemJackpotSlotSymbolType::JACKPOT);

// Each character is the digit of one symbol, so "120" is a strip with the symbols 1, 2 and 0;
// symbols above 9 can't be written.
List<int> ReadStrip(const Json& strip) {
    auto symbols = List<int>::Empty();
    for (const char symbol : strip.Text()) symbols.push_back(symbol - '0');
    return symbols;
}

// What is kept of the tower. Its events count as they were when the player came in, as he has seen them then.
class Tower {
public:
    explicit Tower(Call& call) : call(call) {}

    void Enter(int eventId) const {
        // Comes first, as an open prize is still worth what the multiplier of the former visit
        // says.
        SendPrize();
        event = eventId;
        const auto sale = FindEvent(call, EventInfoType::GEM_JACKPOT_SPIN_GEM_SALE);
        price = Hundredths(Whole(rules["spinGems"]),
                           sale ? sale->constraints.As<EventDataJackpotSpinGemSale>()->saleNumerator : 100);
        multiplier = GetEventNumerator(call, EventInfoType::GEM_JACKPOT_REWARD_MULTIPLY);
    }

    // Leaves it on the floor where the player stands, or pays a jackpot that he hasn't taken yet.
    void TakePrize() const {
        Earn(call, GetPrize());
        // Only after the payment, since GetPrize works from these two.
        steps = jackpot = 0;
    }
    void SendPrize() const {
        if (const int64_t coins = GetPrize())
            AddToInbox(call, {.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = coins}},
                       RewardCauseType::GEM_JACKPOT, rules["title"].Text(), rules["message"].Text());
        steps = jackpot = 0;
    }
    bool HasPrize() const { return GetPrize() > 0; }

    void Spin(GemJackpotSpinResponse& answer) const {
        if (freeSpins > 0) --freeSpins;
        else SpendGems(call, price);
        // A jackpot ends the climb: this spin starts again from the ground. Without one the steps
        // stay.
        if (jackpot > 0) TakePrize();
        Tell(call, {Deed::TOWER_SPIN});
        grand += Whole(rules["grand"]["perSpin"]);

        // Told before the reels are drawn, as a win of the grand jackpot would empty it. This
        // spin's own part is in it.
        answer.grandJackpotRewardAmount = GetGrand();

        const Json wish = TakeWish();
        int towers = 0;
        for (const Json& reel : rules["reels"].Items()) {
            const auto strip = ReadStrip(reel);
            const int stop = Draw(strip, wish, answer.slotReelSetResultIndexList.size());
            answer.slotReelSetResultIndexList.push_back(stop);
            steps += strip[stop] == static_cast<int>(GemJackpotSlotSymbolType::COIN);
            towers += strip[stop] == TOWER;
        }
        // Steps beyond the top have no floor, so they must bring a jackpot. With 10 floors the top
        // is 30: from 28 steps, two coins reach the top floor and three win a jackpot.
        if (steps > GetTop() || towers == std::ssize(rules["reels"].Items())) WinJackpot(answer, wish);
        answer.nextProgress = static_cast<int>(std::min<int64_t>(steps, GetTop() + 1));
    }

    int GetTop() const { return STEPS_OF_A_FLOOR * static_cast<int>(rules["floors"].Items().size()); }
    List<int64_t> ListPrizes() const {
        auto prizes = List<int64_t>{0};
        for (int step = 1; step <= GetTop(); ++step) prizes.push_back(GetPrizeOf(step));
        return prizes;
    }
    // But for the grand one.
    std::vector<int64_t> ListJackpots() const {
        std::vector<int64_t> jackpots;
        for (const Json& coins : rules["jackpots"].Items()) jackpots.push_back(Grow(call, Whole(coins), Growth::GIFT));
        return jackpots;
    }
    // One of the residents wins the grand jackpot once they have added all that they do.
    bool IsGrandDue() const { return call.now >= addedSince + Rounds::Jackpots::GetTimeToWin(GRAND); }
    void LetOneWinGrand() const {
        const Json win = Json::Object{{"__event__", "META_JACKPOT_WIN"},
                                      {"data", Json::Object{{"type", "GEM_JACKPOT"}, {"winCredit", GetGrand()}}}};
        // If no one does it, addedSince stays and the next poll tries again. The part that the
        // player's spins have added is kept; only his own win clears it.
        if (addedSince > 0 && LetOneDo(call, win, call.ordinal)) addedSince = call.now;  // the player has seen it grow
    }
    MessageList<JackpotInfo> DescribeGrand() const {
        const int64_t time = Rounds::Jackpots::GetTimeToWin(GRAND);
        // Without the restart the time left below would be zero or less.
        if (IsGrandDue()) addedSince = call.now;  // while the player was away
        MessageList<JackpotInfo> jackpots;
        // From prev now to current at the end of the period: when 20 of 60 minutes have gone,
        // deltaMs covers the other 40.
        jackpots.push_back({.current = GetGrand(addedSince + time),
                            .prev = GetGrand(),
                            .deltaMs = static_cast<int>(addedSince + time - call.now)});
        return jackpots;
    }
    int64_t GetGrand() const { return GetGrand(call.now); }
    int64_t GetRest() const { return Whole(rules["freeSpin"]["restMinutes"]) * MINUTE; }

    // Stays the first member: the initialisers below read it, and members are initialised in the
    // order of declaration.
    Call& call;
    const Json& rules = call.catalogue["gem_jackpot"];
    int64_t &event = Number("event"), &freeSpins = Number("freeSpins"),
            &lastFreeSpin = Past(call, Number("lastFreeSpin"));

private:
    static constexpr int STEPS_OF_A_FLOOR = 3, GRAND = 3;

    int64_t GetGrand(int64_t at) const {
        const double added = Rounds::Jackpots::GetAddedPart(GRAND, addedSince, at);
        // The part from spins is added after the part from time: 1000 at first, a quarter added
        // and 30 from spins make 1280, which then goes through Grow.
        return Grow(call, std::llround(rules["grand"]["first"].Number() * (1 + added)) + grand, Growth::GIFT);
    }
    int64_t& Number(const char* what) const { return call.player.Number(std::string("gemJackpot/") + what); }
    int64_t GetPrizeOf(int64_t step) const {
        if (step < 1) return 0;
        // Steps 1 to 3 are the first floor, 4 to 6 the second.
        return Grow(call, Whole(rules["floors"].Items().at((step - 1) / STEPS_OF_A_FLOOR)), Growth::GIFT);
    }
    // The jackpot stands before the floor, also because steps beyond the top have none. The
    // multiplier counts for both.
    int64_t GetPrize() const { return Hundredths(jackpot > 0 ? jackpot : GetPrizeOf(steps), multiplier); }

    Json TakeWish() const {
        Json& wishes = call.player.Document("gemJackpot/nextStops");
        if (wishes.Items().empty()) return {};
        Json::List left = wishes.Items();
        const Json wish = left.front();
        left.erase(left.begin());
        // Each spin uses up one wish; without any, the empty result lets Draw go by chance.
        wishes = std::move(left);
        return wish;
    }
    int Draw(const List<int>& strip, const Json& wish, size_t reel) const {
        // A wish names places on the strip, not symbols, and must lie within it. If it is shorter
        // than the reels, the others stop by chance.
        if (reel < wish.Items().size()) return static_cast<int>(Whole(wish.Items()[reel]));
        return static_cast<int>(call.chance() % strip.size());
    }
    void WinJackpot(GemJackpotSpinResponse& answer, const Json& wish) const {
        const auto strip = ReadStrip(rules["jackpotReel"]);
        const int stop = Draw(strip, wish, rules["reels"].Items().size());
        const bool isGrand = strip[stop] == static_cast<int>(GemJackpotJackpotSymbolType::GRAND);
        // Read before grand and addedSince are reset, or the grown part of the prize would be
        // lost. The other symbols count from 1, the list from 0.
        jackpot = isGrand ? GetGrand() : ListJackpots().at(strip[stop] - 1);
        if (isGrand) {
            grand = 0;
            addedSince = call.now;
        }
        answer.jackpotInfo = GemJackpotJackpotInfo{.index = stop, .credit = jackpot};
    }

    int64_t &steps = Number("steps"), &jackpot = Number("jackpot"), &grand = Number("grand"),
            &addedSince = Past(call, Number("addedSince")), &price = Number("price"),
            &multiplier = Number("multiplier");
};

// For each answer that has a gemJackpotEnterInfo. It isn't a mere reading: DescribeGrand may
// restart the time of the grand jackpot.
template <class Answer>
void TellTower(Call& call, Answer& answer) {
    const Tower tower(call);
    answer.gemJackpotEnterInfo = GemJackpotInfo{.lastVideoAdsClaimTimestamp = tower.lastFreeSpin,
                                                .gemJackpotCooltime = tower.GetRest(),
                                                .jackpotList = tower.DescribeGrand(),
                                                .grandJackpotMultiplyNumerator = 100};
}

void TellWhoWinsGrand(Call& call, PollResponseV1&) {
    const Tower tower(call);
    if (tower.IsGrandDue() && FindEvent(call, EventInfoType::GEM_JACKPOT)) tower.LetOneWinGrand();
}

// The client may have died on the way up.
void SendLeftPrize(Call& call, LoginResponse&) { Tower(call).SendPrize(); }

// The event must be on now and be the one named, so a tower entered in an earlier event can't be
// spun in the next.
void NeedTower(Call& call, int64_t eventId) {
    const auto event = FindEvent(call, EventInfoType::GEM_JACKPOT);
    if (!event || event->id != eventId) throw Refusal{Error::INVALID_GEM_JACKPOT_REQUEST_ERROR};
}

void EnterTower(Call& call, const GemJackpotEnterRequest& request, GemJackpotEnterResponse& answer) {
    NeedTower(call, request.eventId);
    const Tower tower(call);
    tower.Enter(request.eventId);
    answer.gemForSpin = Whole(tower.rules["spinGems"]);
    answer.slotReelRewardList = tower.ListPrizes();
    // The jackpots in the rules must stand in the order of the symbol types from MINI on.
    auto type = GemJackpotJackpotSymbolType::MINI;
    for (const int64_t credit : tower.ListJackpots()) {
        answer.jackpotReelRewardList.push_back({.type = type, .credit = credit});
        type = static_cast<GemJackpotJackpotSymbolType>(static_cast<int>(type) + 1);
    }
    answer.jackpotList = tower.DescribeGrand();
    answer.grandJackpotMultiplyNumerator = 100;
    answer.freeSpinCount = static_cast<int>(tower.freeSpins);
    answer.jackpotReelSetList = ReadStrip(tower.rules["jackpotReel"]);
    answer.enabledGemJackpotGemDisplay = true;
    for (const Json& reel : tower.rules["reels"].Items()) {
        const auto strip = ReadStrip(reel);
        // The place after the first tower symbol: found at place 4, it gives 5.
        answer.initialSlotReelSetIndexList.push_back(static_cast<int>(std::ranges::find(strip, TOWER) - strip.begin()) +
                                                     1);
        // The size before the insertion is the key, so the reels are 0, 1, 2 and so on.
        answer.slotReelBalance[static_cast<int>(answer.slotReelBalance.size())] = strip;
    }
    if (const UserInfoMe& me = call.player.me; me.purchaseCount > 0)
        answer.favoritePurchasePrice = me.lifetimeSpend / me.purchaseCount;
}

void SpinTower(Call& call, const GemJackpotSpinRequest&, GemJackpotSpinResponse& answer) {
    const Tower tower(call);
    NeedTower(call, tower.event);
    tower.Spin(answer);
    // After the spin, so that a grand jackpot just won is shown as it starts again.
    answer.jackpotList = tower.DescribeGrand();
    answer.grandJackpotMultiplyNumerator = 100;
}

// Even when the event has ended meanwhile.
void LeaveTower(Call& call, const SimpleRequest&, GemJackpotCollectRewardResponse& answer) {
    const Tower tower(call);
    if (!tower.HasPrize()) throw Refusal{Error::INVALID_GEM_JACKPOT_COLLECT_REWARD_ERROR};
    tower.TakePrize();
    answer.grandJackpotMultiplyNumerator = 100;
}

void GiveFreeSpin(Call& call, const GemJackpotVideoAdsClaimRequest& request, GemJackpotVideoAdsClaimResponse& answer) {
    NeedTower(call, request.eventId);
    const Tower tower(call);
    if (call.now < tower.lastFreeSpin + tower.GetRest()) throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    ++tower.freeSpins;
    answer.lastVideoAdsClaimTimestamp = tower.lastFreeSpin = call.now;
    answer.gemJackpotCooltime = tower.GetRest();
}

const Feature GEM_JACKPOT{{"/v0/gem_jackpot/info", Accept<GemJackpotInfoRequest, GemJackpotInfoResponse>},
                          {"/v0/gem_jackpot/enter", EnterTower},
                          {"/v0/gem_jackpot/spin", SpinTower},
                          {"/v0/gem_jackpot/collect_reward", LeaveTower},
                          {"/v0/gem_jackpot/video_acls/claim", GiveFreeSpin},
                          {TellTower<GemJackpotInfoResponse>},
                          {TellTower<LobbyResponseV8>},
                          {TellWhoWinsGrand},
                          {SendLeftPrize}};

}

}
