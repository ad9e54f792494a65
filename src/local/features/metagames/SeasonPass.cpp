/*
 * Keeps two level tracks that fill with points from turns and from free offers, and pays their
 * rewards by claim, in bulk or by inbox. Handlers and rules build a short-lived Pass over the
 * player's numbers, so the state is in the player and not in the object. EarnForTurn adds points
 * and notes them as news, which the report of the turn's end then tells once. CheckPass guards a
 * purchase before it is paid and SellPass opens the paid side. PASS_SEASONS sends out what is
 * unclaimed before it clears the numbers for a new season.
 */
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/Seasons.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/CommonGame.h"
#include "local/features/shop/Purchases.h"
#include "local/rounds/Rounds.h"
#include "wire/enums/Event.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Season.h"

// Turns bring points, points bring levels, and each level has rewards for everybody and others for who has bought the
// pass. There are two passes by the same rules: a common meta-game, and one that is always on. What the player has
// reached and not claimed goes to his inbox when he begins anew or the season ends.
namespace Korvane::Local {

namespace {

// A kind holds all that differs between the two passes, so that the rest of the code can be
// written once. The handlers take it as a template argument, which gives each path its own
// function for the right pass.
struct PassKind {
    const char* name;  // of its rules, and of what is kept of it
    EventInfoType event;
    ItemType item;
    int32_t PurchaseCreateProgressRequest::* shownEvent;  // with which it was offered
};
constexpr PassKind COMMON{"common", EventInfoType::SEASON_PASS, ItemType::EPIC_PASS,
                          &PurchaseCreateProgressRequest::metaGameEventId},
    ALWAYS{"always", EventInfoType::SEASON_PASS_V2, ItemType::EPIC_PASS_V2,
           &PurchaseCreateProgressRequest::seasonPassEventId};

// Rewards for everybody, and for who has bought the pass.
enum Side { FREE, PAID };
using Results = std::array<MessageList<RewardResult>, 2>;  // by their side

// A view of one pass for the length of a call. Its numbers are references into the player's
// record, which is why const methods can change them and why two Pass objects of the same kind see
// each other's changes.
class Pass {
public:
    // None while its event pauses.
    static std::optional<Pass> Find(Call& call, const PassKind& kind) {
        return FindEvent(call, kind.event) ? std::optional(Pass(call, kind)) : std::nullopt;
    }
    static Pass Need(Call& call, const PassKind& kind, int eventId) {
        // The event's id must match too, so a request from a screen of an earlier season can't
        // claim or spend in the current one.
        const auto event = FindEvent(call, kind.event);
        if (!event || event->id != eventId) throw Refusal{Error::INVALID_SEASON_PASS_REQUEST_ERROR};
        return {call, kind};
    }
    static void SettleSeason(Call& call, const PassKind& kind) {
        // Built directly rather than through Find, which gives nothing once the event is over,
        // just when the unclaimed rewards have to be sent.
        const Pass pass(call, kind);
        const Seasons seasons{call, std::string("seasonPass/") + kind.name, pass.Number("event"),
                              [&pass] { pass.SendUnclaimed(); }};
        if (!seasons.Settle(FindEvent(call, kind.event))) return;
        // Only after Settle, because SendUnclaimed reads the level, the purchase and the claims.
        // The level becomes 0 here and the constructor of the next Pass lifts it to 1.
        for (const char* const record : OF_A_SEASON) pass.Number(record) = 0;
        pass.News() = {};
    }

    int GetLastLevel() const { return static_cast<int>(std::ssize(rules["rewards"].Items())); }
    // Each level is longer than the one before by the same amount. With first 100 and more 20,
    // level 1 takes 100 points and level 3 takes 100 + 2 * 20 = 140.
    int64_t GetLength(int64_t ofLevel) const {
        return Whole(rules["points"]["first"]) + (ofLevel - 1) * Whole(rules["points"]["more"]);
    }
    // Spins wait in the inbox, so that claiming doesn't lead into a machine.
    MessageList<RewardInfo> GetRewards(int64_t ofLevel, Side side) const {
        // Asking for the level after the last is allowed and gives an empty list, which Tell
        // relies on for the next reward. Levels count from 1.
        if (ofLevel > GetLastLevel()) return {};
        // The side is used as an index into the row, so FREE and PAID have to keep the order of
        // the catalogue's columns.
        const Json& row = rules["rewards"].Items()[ofLevel - 1].Items()[side];
        auto rewards = DescribeRewards(Grow(call, row, side == PAID ? Growth::BOUGHT : Growth::GIFT));
        for (RewardInfo& reward : rewards) reward.inboxInfo = reward.type == RewardType::GAME_SPIN;
        return rewards;
    }

    // The level is the number of its bit, and bit 0 stays unused. With levels 1 and 3 claimed the
    // number is 2 + 8 = 10, and 10 >> 3 & 1 is 1. A track therefore has to stay below 64 levels.
    bool IsClaimed(int64_t ofLevel, Side side) const { return Claims(side) >> ofLevel & 1; }
    int CountUnclaimed() const { return static_cast<int>(FindUnclaimed(FREE).size() + FindUnclaimed(PAID).size()); }
    MessageList<RewardResult> Claim(int64_t ofLevel, Side side) const {
        if (ofLevel < 1 || ofLevel > level || IsClaimed(ofLevel, side) || (side == PAID && !isPaid))
            throw Refusal{Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR};
        // Marked before the rewards are given, so the same level can't be claimed twice.
        Claims(side) |= int64_t{1} << ofLevel;
        MessageList<RewardResult> results;
        for (const RewardInfo& reward : GetRewards(ofLevel, side))
            results.push_back(reward.inboxInfo ? Send(reward) : Grant(call, reward));
        return results;
    }
    MessageList<RewardResult> ClaimAll(Side side) const {
        MessageList<RewardResult> results;
        // FindUnclaimed returns a list of its own, so the bits that Claim sets meanwhile don't
        // disturb the loop.
        for (const int64_t each : FindUnclaimed(side))
            for (RewardResult& result : Claim(each, side)) results.push_back(std::move(result));
        return results;
    }
    // What buying the pass would bring at once.
    MessageList<RewardInfo> GetOffer() const {
        MessageList<RewardInfo> rewards;
        // Empty once the pass is bought. Paid claims needn't be looked at, since Claim refuses
        // that side until then and so the reached levels are still open.
        for (int64_t each = 1; !isPaid && each <= level; ++each)
            for (RewardInfo& reward : GetRewards(each, PAID)) rewards.push_back(std::move(reward));
        return rewards;
    }

    // Returns what went to the inbox, by its side.
    Results SendUnclaimed() const {
        Results sent;
        for (const Side side : {FREE, PAID})
            for (const int64_t each : FindUnclaimed(side)) {
                // Doesn't go through Claim, which would grant most rewards on the spot. Here they
                // are handed to Send, since the player didn't ask for them at this moment.
                Claims(side) |= int64_t{1} << each;
                for (const RewardInfo& reward : GetRewards(each, side)) sent[side].push_back(Send(reward));
            }
        return sent;
    }
    // Only from the last level. The gems are spent first, so nothing has been sent or cleared if
    // that throws. Sending comes before clearing, because the level and the claims tell what is
    // unclaimed. The purchase isn't cleared, so the paid side stays open for the next run.
    Results Restart() const {
        if (level < GetLastLevel()) throw Refusal{Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR};
        SpendGems(call, Whole(rules["restartGems"]));
        Results sent = SendUnclaimed();
        Claims(FREE) = Claims(PAID) = points = 0;
        level = 1;
        return sent;
    }

    // The points of the bet, and some times as many for a big win where the rules have that.
    void EarnForTurn() const {
        int64_t ofBet = 0, times = 1;
        // The last tier that the bet reaches counts, so tiers must be listed from the lowest bet
        // up. With 1 point from 100 and 5 from 1000, a bet of 500 brings 1 point, and a bet of 50
        // brings none.
        for (const Json& tier : rules["bets"].Items())
            if (Whole(tier["totalBet"]) <= call.turn.bet) ofBet = Whole(tier["point"]);
        const Json sizes = Rounds::GetWinMultipliers();
        // The largest bonus among the win sizes reached is taken, not their sum. A win of 2500 on
        // a bet of 100 is 25 bets; if a size begins at 20 and its rule says 2, the turn brings 1 +
        // 2 = 3 times the points.
        for (const auto& [size, bets] : sizes.Members())
            if (call.turn.win / call.turn.bet >= Whole(bets)) times = std::max(times, 1 + Whole(rules["wins"][size]));
        Add(ofBet * times);
    }

    int64_t GetRest() const { return Whole(rules["freePoints"]["restHours"]) * HOUR; }
    // The free points are there once a video was seen. Where none is needed, they come back by themselves.
    void View() const {
        // A view later than the last claim means that free points are still waiting, so another
        // view is refused until they are claimed. After that the rest, counted from the view, must
        // be over as well.
        if (lastClaim < lastView || call.now < nextView) throw Refusal{Error::INVALID_SEASON_PASS_REQUEST_ERROR};
        lastView = call.now;
        nextView = call.now + GetRest();
    }
    void ClaimFreePoints() const {
        // Needs a view that hasn't been used. On the last level it is refused, as Add would drop
        // the points.
        if (lastClaim >= lastView || level >= GetLastLevel()) throw Refusal{Error::INVALID_SEASON_PASS_REQUEST_ERROR};
        lastClaim = call.now;
        Add(Whole(rules["freePoints"]["points"]));
    }

    // Whatever a message of either pass has fields for.
    void Tell(auto& message) const {
        // Message types differ in their fields, so each optional one is filled only where the type
        // has it. A misspelt field name in such a condition would compile and silently leave the
        // field out.
        message.level = static_cast<int>(level);
        message.point = points;
        message.requiredPointMax = GetLength(level);
        message.requiredPoint = GetLength(level) - points;
        if constexpr (requires { message.maxLevel; }) message.maxLevel = GetLastLevel();
        if constexpr (requires { message.unclaimedRewardCount; }) message.unclaimedRewardCount = CountUnclaimed();
        if constexpr (requires { message.nextRewardList; }) message.nextRewardList = GetRewards(level + 1, FREE);
        if constexpr (requires { message.nextReward; })
            if (const auto next = GetRewards(level + 1, FREE); !next.empty()) message.nextReward = next[0];
        if constexpr (requires { message.earnPoint; }) {
            // Takes the news away as it tells it, so it reaches the client once. Only messages
            // with earnPoint do this; the others leave the news for a later report.
            const auto news = std::exchange(News(), {});
            message.earnPoint = news.earnPoint;
            message.skippedRequiredPointMaxList = news.skippedRequiredPointMaxList;
        }
        if constexpr (requires { message.adsFreePoint; }) TellOffers(message);
        if constexpr (requires { message.rewardInfoList; }) TellTrack(message.rewardInfoList);
    }
    template <class Row>
    void TellTrack(MessageList<Row>& track) const {
        for (int64_t each = 1; each <= GetLastLevel(); ++each) {
            const auto tell = [&](auto& cell, Side side) {
                // Made comes first because the lines below reach into the cell.
                Made(cell).isClaimed = IsClaimed(each, side);
                const auto rewards = GetRewards(each, side);
                if constexpr (requires { cell->rewardList; }) cell->rewardList = rewards;
                else if (!rewards.empty()) cell->reward = rewards[0];
            };
            Row row;
            // The two passes name their cells differently, and one takes a list where the other
            // has a single reward, of which the first is told.
            if constexpr (requires { row.free; }) tell(row.free, FREE), tell(row.paid, PAID);
            else tell(row.freeReward, FREE), tell(row.paidReward, PAID);
            track.push_back(std::move(row));
        }
    }
    bool HasNews() const { return News().earnPoint > 0; }

    Call& call;
    const PassKind& kind;
    // Has to stand before level: members are initialised in the order of their declaration, and
    // the start of level calls GetLastLevel, which reads the rules.
    const Json& rules = call.catalogue["season_pass"][kind.name];
    int64_t &level = call.player.Count(NameOf("level"), GetLastLevel()), &isPaid = Number("paid"),
            &lastView = Past(call, Number("view")), &lastClaim = Past(call, Number("claim")),
            &nextView = Until(call, Number("nextView"), GetRest());

private:
    // The numbers that SettleSeason sets to 0. A new number that belongs to a season has to be
    // added here or it would carry over into the next one. The event's id is left out because
    // Settle needs it, and the news is cleared separately.
    static constexpr const char* OF_A_SEASON[] = {"level",      "points", "paid",  "freeClaims",
                                                  "paidClaims", "view",   "claim", "nextView"};

    // A new player and a new season both start from 0. Lifting it to 1 here lets the other methods
    // count on a level that has a row in the rules.
    Pass(Call& call, const PassKind& kind) : call(call), kind(kind) { level = std::max<int64_t>(1, level); }

    std::string NameOf(const char* what) const { return std::string("seasonPass/") + kind.name + "/" + what; }
    int64_t& Number(const char* what) const { return call.player.Number(NameOf(what)); }
    // A bit for each level.
    int64_t& Claims(Side side) const { return Number(side == PAID ? "paidClaims" : "freeClaims"); }
    // What the client hasn't been told yet.
    SeasonPassPointUpdateInfoV2& News() const { return call.player.Kept<SeasonPassPointUpdateInfoV2>(NameOf("news")); }

    std::vector<int64_t> FindUnclaimed(Side side) const {
        std::vector<int64_t> levels;
        // The paid side of a pass that isn't bought has nothing unclaimed, so it is neither
        // counted nor sent at the season's end.
        for (int64_t each = 1; each <= level && (side == FREE || isPaid); ++each)
            if (!IsClaimed(each, side)) levels.push_back(each);
        return levels;
    }
    RewardResult Send(const RewardInfo& reward) const {
        // The letters are shared by both passes and found by the reward's type, while the title
        // comes from the pass's own rules.
        const Json* const message = call.catalogue["season_pass"]["letters"].Find(Local::NameOf(reward.type));
        if (!message) return Grant(call, reward);  // goes to the inbox by itself, such as card packs
        AddToInbox(call, reward, RewardCauseType::SEASON_PASS, rules["title"].Text(), message->Text());
        return {.rewardType = reward.type, .isSentToInbox = true, .rewardInfo = reward};
    }
    void Add(int64_t earned) const {
        const int last = GetLastLevel();
        if (level >= last || earned <= 0) return;
        // Notes the points as earned, even if part of them goes beyond the last level and is
        // dropped below.
        News().earnPoint += earned;
        // With lengths of 100, 120 and 140, 90 points at level 1 and 150 earned make 240. Less 100
        // leaves 140 at level 2, less 120 leaves 20 at level 3. The news then lists 120 and 140,
        // the lengths of the levels entered.
        for (points += earned; level < last && points >= GetLength(level);) {
            points -= GetLength(level);
            News().skippedRequiredPointMaxList.push_back(GetLength(++level));
        }
        // The last level shows a full bar: Tell then gives 0 points as still required.
        if (level == last) points = GetLength(last);
    }

    void TellOffers(auto& message) const {
        // Where no video is needed, showing the offer counts as the view. The conditions are those
        // that View checks, so it doesn't refuse here, and it comes before the timestamps are told
        // so that the client sees the points as ready.
        if (rules["freePoints"]["needsVideo"] != Json(true) && lastClaim >= lastView && call.now >= nextView) View();
        message.adsFreePoint = Whole(rules["freePoints"]["points"]);
        message.lastAdsViewTimestamp = lastView;
        message.lastAdsClaimTimestamp = lastClaim;
        message.nextAdsResetTimestamp = nextView;
        message.resetGemPrice = Whole(rules["restartGems"]);
        message.isPaid = isPaid;
        message.collectAllButtonDisplayed = true;
        // Matches CollectAll, which refuses a player who hasn't bought the pass, for the free side
        // too.
        message.collectAllEnabled = isPaid;
        message.vivoDizuProduct = FromJson<Product>(rules["product"]);
        for (const Json& pack : call.catalogue["season_pass"]["gemPacks"].Items())
            message.recommendedGemProductList.push_back(FromJson<Product>(pack));
    }

    int64_t& points = Number("points");
};

// What both passes answer in common. The older one has a reward for each step, the newer one a list.
template <const PassKind& KIND, class Response>
void TellInfo(Call& call, const SeasonPassInfoRequest& request, Response& answer) {
    const Pass pass = Pass::Need(call, KIND, request.eventId);
    if constexpr (requires { answer.seasonPassInfoV2; }) pass.Tell(Made(answer.seasonPassInfoV2));
    else pass.Tell(answer);
}

void ClaimReward(Call& call, const SeasonPassRewardClaimRequest& request, SeasonPassRewardClaimResponse& answer) {
    const Pass pass = Pass::Need(call, COMMON, request.eventId);
    // This answer has room for one result, so it tells the first; Claim has given the whole level.
    if (const auto results = pass.Claim(request.level, request.isPaidReward ? PAID : FREE); !results.empty())
        answer.rewardResult = results[0];
    pass.TellTrack(answer.rewardInfoList);
    answer.unclaimedRewardCount = pass.CountUnclaimed();
}
void ClaimRewards(Call& call, const SeasonPassRewardClaimRequest& request, SeasonPassRewardClaimResponseV2& answer) {
    const Pass pass = Pass::Need(call, ALWAYS, request.eventId);
    answer.rewardResultList = pass.Claim(request.level, request.isPaidReward ? PAID : FREE);
    // Told after the claim, so that the track, the count and the offer show the new state.
    pass.TellTrack(answer.rewardInfoList);
    answer.unclaimedRewardCount = pass.CountUnclaimed();
    answer.isPaidReward = request.isPaidReward;
    answer.availableRewardOnPurchaseList = pass.GetOffer();
    answer.isPaid = pass.isPaid;
}

// The older pass tells them in one list.
void TellResults(auto& answer, const Results& results) {
    if constexpr (requires { answer.freeRewardResultList; }) {
        answer.freeRewardResultList = results[FREE];
        answer.paidRewardResultList = results[PAID];
    } else {
        for (const auto& side : results)
            for (const RewardResult& result : side) answer.rewardResultList.push_back(result);
    }
}

template <const PassKind& KIND, class Response>
void CollectAll(Call& call, const SeasonPassRewardCollectAllRequest& request, Response& answer) {
    const Pass pass = Pass::Need(call, KIND, request.eventId);
    if (!pass.isPaid) throw Refusal{Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR};
    // Elements in braces are evaluated from left to right, so the free side is claimed before the
    // paid one.
    TellResults(answer, {pass.ClaimAll(FREE), pass.ClaimAll(PAID)});
    if constexpr (requires { answer.isPaid; }) answer.isPaid = true;
}

template <const PassKind& KIND, class Response>
void Restart(Call& call, const SeasonPassResetRequest& request, Response& answer) {
    const Pass pass = Pass::Need(call, KIND, request.eventId);
    TellResults(answer, pass.Restart());
    // The level is read through the reference after the restart, so it is 1 and these are the
    // rewards of level 2.
    if constexpr (requires { answer.nextRewardList; }) answer.nextRewardList = pass.GetRewards(pass.level + 1, FREE);
}

template <const PassKind& KIND>
void ViewVideo(Call& call, const SeasonPassAdsViewRequest& request, SeasonPassAdsViewResponse& answer) {
    const Pass pass = Pass::Need(call, KIND, request.eventId);
    pass.View();
    answer.lastAdsViewTimestamp = pass.lastView;
    answer.nextAdsResetTimestamp = pass.nextView;
}
template <const PassKind& KIND, class Response>
void ClaimFreePoints(Call& call, const SeasonPassAdsClaimRequest& request, Response& answer) {
    const Pass pass = Pass::Need(call, KIND, request.eventId);
    pass.ClaimFreePoints();
    // Tells the points just claimed and takes them out of the news, so the next turn's report
    // doesn't repeat them.
    pass.Tell(Made(answer.updateInfo));
    answer.adsFreePoint = Whole(pass.rules["freePoints"]["points"]);
    answer.lastAdsClaimTimestamp = pass.lastClaim;
}

SeasonPassEnterInfo DescribeCommonPass(Call& call) {
    SeasonPassEnterInfo info;
    // Needs the event to be running, since the result of Find is used without a check.
    const Pass pass = *Pass::Find(call, COMMON);
    pass.Tell(info);
    for (const Json& tier : pass.rules["bets"].Items()) {
        auto bet = FromJson<SeasonPassEligibleBetInfo>(tier);
        // These are the points that a big win adds to those of the bet. With 5 points for the bet
        // and a rule of 2 it tells 10, and EarnForTurn gives 5 * (1 + 2) = 15 in all.
        for (const auto& [size, times] : pass.rules["wins"].Members())
            bet.bigWinPointInfo.push_back(FromJson<SeasonPassEligibleBetBigWinPointInfo>(
                Json::Object{{"winType", size}, {"point", bet.point * Whole(times)}}));
        info.eligibleBetInfoList.push_back(std::move(bet));
    }
    return info;
}

Nested<SeasonPassEnterInfoV2> DescribePass(Call& call) {
    const auto pass = Pass::Find(call, ALWAYS);
    if (!pass) return {};
    SeasonPassEnterInfoV2 info;
    pass->Tell(info);
    // Gauge levels count from 1 in the order of the tiers, as the size is read before the entry is
    // added.
    for (const Json& tier : pass->rules["bets"].Items())
        info.gaugeLevelList.push_back(
            {.totalBet = Whole(tier["totalBet"]), .gaugeLevel = static_cast<int>(info.gaugeLevelList.size()) + 1});
    return info;
}

void TellPass(Call& call, LobbyResponseV8& lobby) { lobby.seasonPassEnterInfoV2 = DescribePass(call); }
void TellPassInRoom(Call& call, RoomEnterResponseV4& room) {
    room.seasonPassEnterInfo = DescribePass(call);
    // The first tier has the lowest bet, below which a turn brings no points. The rules need at
    // least one tier for this.
    if (room.seasonPassEnterInfo)
        Made(room.metaEligibleBetThreshold).vivoDizuV2BetAmount = room.seasonPassEnterInfo->gaugeLevelList[0].totalBet;
}
void TellPassOfGame(Call& call, const SeasonPassEnterInfoRequestV2&, SeasonPassEnterInfoResponseV2& answer) {
    answer.seasonPassEnterInfo = DescribePass(call);
}

void EarnForTurn(Call& call) {
    for (const PassKind* const kind : {&COMMON, &ALWAYS})
        if (const auto pass = Pass::Find(call, *kind)) pass->EarnForTurn();
}
// The points of a turn whose end wasn't reported come with the next one's.
void TellPoints(Call& call, ReportTurnEndResponseV3& end) {
    // Asks HasNews first, so that a turn without points adds nothing to the report. Each pass
    // keeps its own news and has its own field in the answer.
    if (const auto pass = Pass::Find(call, COMMON); pass && pass->HasNews()) {
        SeasonPassPointUpdateInfo update;
        pass->Tell(update);
        end.metaGameInfo = MetaGameInfoV1{.type = EventInfoType::SEASON_PASS, .info = update};
    }
    if (const auto pass = Pass::Find(call, ALWAYS); pass && pass->HasNews()) pass->Tell(Made(end.seasonPassUpdateInfo));
}

template <const PassKind& KIND>
ItemResultVivoDizu SellPass(Call& call, Purchase&, const ItemDetailInfoVivoDizu&) {
    const auto pass = Pass::Find(call, KIND);
    // Sets the purchase and looks at its old value in one step, so a second sale is refused. The
    // count below already includes the paid side of the levels reached before.
    if (!pass || std::exchange(pass->isPaid, 1)) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    return {.unclaimedRewardCount = pass->CountUnclaimed()};
}
// Before it is paid. What it was to bring at once is that season's alone.
void CheckPass(Call& call, const Purchase& purchase) {
    // Looks through the product's whole list for both kinds, so a pass is also found in a bundle
    // with other items.
    for (const PassKind* const kind : {&COMMON, &ALWAYS})
        for (const Item& item : purchase.product.itemList) {
            if (item.itemType != kind->item) continue;
            const auto event = FindEvent(call, kind->event);
            const int shown = purchase.order.*kind->shownEvent;
            // A shown id of 0 means that the order names no event, and then only the running event
            // and the purchase are checked. The event is tested first, because Find gives nothing
            // without it.
            if (!event || (shown != 0 && shown != event->id) || Pass::Find(call, *kind)->isPaid)
                throw Refusal{Error::INVALID_PURCHASE_ERROR};
        }
}

const Feature SEASON_PASS{
    {"/v0/season_pass/info", TellInfo<COMMON, SeasonPassInfoResponse>},
    {"/v0/season_pass/reward/claim", ClaimReward},
    {"/v0/season_pass/reward/collect/all", CollectAll<COMMON, SeasonPassRewardCollectAllResponse>},
    {"/v0/season_pass/acls/view", ViewVideo<COMMON>},
    {"/v0/season_pass/acls/claim", ClaimFreePoints<COMMON, SeasonPassAdsClaimResponse>},
    {"/v0/season_pass/reset", Restart<COMMON, SeasonPassResetResponse>},
    {"/v2/season_pass/info", TellInfo<ALWAYS, SeasonPassInfoResponseV2>},
    {"/v2/season_pass/enter_info", TellPassOfGame},
    {"/v2/season_pass/reward/claim", ClaimRewards},
    {"/v2/season_pass/reward/collect/all", CollectAll<ALWAYS, SeasonPassRewardCollectAllResponseV2>},
    {"/v2/season_pass/acls/view", ViewVideo<ALWAYS>},
    {"/v2/season_pass/acls/claim", ClaimFreePoints<ALWAYS, SeasonPassAdsClaimResponseV2>},
    {"/v2/season_pass/reset", Restart<ALWAYS, SeasonPassResetResponseV2>},
    {TellPass},
    {TellPassInRoom},
    {TellPoints}};
const CommonGame COMMON_PASS{EventInfoType::SEASON_PASS, DescribeCommonPass};
const EndRule PASS_SEASONS{[](Call& call) {
    for (const PassKind* const kind : {&COMMON, &ALWAYS}) Pass::SettleSeason(call, *kind);
}};
const TurnRule PASS_POINTS{nullptr, EarnForTurn};
const ItemKinds PASSES{{ItemType::EPIC_PASS, SellPass<COMMON>}, {ItemType::EPIC_PASS_V2, SellPass<ALWAYS>}};
const PurchaseRule PASS_SALE{CheckPass, nullptr};

}

}
