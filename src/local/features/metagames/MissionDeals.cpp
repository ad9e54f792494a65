/*
 * Keeps three mission deals and a season of symbol missions in the player's record and rebuilds
 * each when its event changes. DEAL_SEASONS settles them: what was earned under the old event goes
 * to the inbox, then a new set is read from the catalogue. CountForDeals moves missions from
 * IN_PROGRESS to COMPLETED as deeds come in, and the request handlers move them on to CLAIMED,
 * marking them before they pay. Handlers reach the kept data through FindDeal and FindSeason,
 * which hide it while the event doesn't run. Buying the game deal pays nothing by itself; it only
 * unlocks collecting.
 */
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/Seasons.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Season.h"
#include "wire/messages/Session.h"

// Three deals of missions, and the season's missions, which pay in symbols. Each begins anew with its event.
namespace Korvane::Local {

namespace {

// The name is a key in two places: the deal's rules in the catalogue and the player's kept record.
// Changing it would lose sight of the deals that players already have.
struct DealKind {
    MissionDealChallengeType type;
    const char* name;
    EventInfoType event;
};
// The sale of the game deal takes DEALS[0], so GAME has to stay first.
constexpr DealKind DEALS[] = {
    {MissionDealChallengeType::GAME, "GAME", EventInfoType::MISSION_DEAL_GAME},
    {MissionDealChallengeType::USD_SPEND, "USD_SPEND", EventInfoType::MISSION_DEAL_USD_SPEND},
    {MissionDealChallengeType::GEM_SPEND, "GEM_SPEND", EventInfoType::MISSION_DEAL_GEM_SPEND},
};
// The ids of a deal's missions begin with a thousand for each kind.
constexpr int64_t IDS_PER_DEAL = 1000;

const Json& DealRules(const Call& call) { return call.catalogue["mission_deals"]; }

// A mission as the catalogue has it, but for what is only ours.
template <class Mission>
Mission ReadMission(const Json& rules, int64_t id) {
    // The rules are copied over these two members, so a rule should carry no id or status of its
    // own. Rewards and symbols are left out because the settling functions turn them into the
    // mission's rewardList.
    Json json = Json::Object{{"id", id}, {"status", "IN_PROGRESS"}};
    for (const auto& [name, value] : rules.Members())
        if (name != "rewards" && name != "symbols") json.Set(name, value);
    return FromJson<Mission>(json);
}

// Being locked stops paying, not counting: CountForDeals doesn't ask for it, so missions done
// before the purchase can be collected right after it.
bool IsLocked(const MissionDealChallenge& deal) {
    return deal.challengeType == MissionDealChallengeType::GAME && !deal.isPurchased;
}

// Once its event is over.
void SendUnclaimed(Call& call, MissionDealChallenge& deal) {
    // Missions done in a game deal that wasn't bought bring nothing, and they are gone once
    // SettleDeal writes the next deal over them.
    if (IsLocked(deal)) return;
    const Json& rules = DealRules(call);
    for (MissionDealMission& mission : deal.missionList) {
        if (mission.status != MissionDealMissionStatus::COMPLETED) continue;
        // Marked before it is sent, so that another pass over the same record finds nothing left
        // to send.
        mission.status = MissionDealMissionStatus::CLAIMED;
        for (const RewardInfo& reward : mission.rewardList)
            AddToInbox(call, reward, RewardCauseType::MISSION_DEAL, rules["title"].Text(), rules["message"].Text());
    }
}

std::string NameOfDeal(const DealKind& kind) { return std::string("missionDeals/") + kind.name; }
// Gives a reference into the player's record, under a key such as missionDeals/GAME. Changes made
// through it are changes to the kept deal, with no separate step to store them.
MissionDealChallenge& KeptDeal(Call& call, const DealKind& kind) {
    return call.player.Kept<MissionDealChallenge>(NameOfDeal(kind));
}

// Replaces the deal when Settle says that a new event has begun. SendUnclaimed has to work on the
// old missions, so it is handed to Settle and the deal is overwritten only afterwards. The event
// is used without another check, so a true result has to mean that there is one.
void SettleDeal(Call& call, const DealKind& kind) {
    const auto event = FindEvent(call, kind.event);
    MissionDealChallenge& deal = KeptDeal(call, kind);
    int64_t running = deal.eventId;
    if (!Seasons{call, NameOfDeal(kind), running, [&] { SendUnclaimed(call, deal); }}.Settle(event)) return;
    const Json& rules = DealRules(call)["deals"][kind.name];
    // The whole record is assigned, so the old missions and the purchase flag go with it and the
    // new deal starts unbought. The event's id is kept because CheckDealSale compares an order
    // with it.
    deal = {.id = event->id,
            .eventId = event->id,
            .challengeType = kind.type,
            .theme = MissionDealTheme{},
            .productId = static_cast<int>(Whole(rules["productId"]))};
    for (const Json& each : rules["missions"].Items()) {
        // The number of missions so far is the position of the next one, from 0. For a kind whose
        // value is 2, the third mission gets 2 * 1000 + 2 = 2002. CollectMission divides by a
        // thousand to get the kind back, so a deal can't have more than a thousand missions.
        const int64_t id =
            IDS_PER_DEAL * static_cast<int64_t>(kind.type) + static_cast<int64_t>(deal.missionList.size());
        auto mission = ReadMission<MissionDealMission>(RaiseTargets(call, each), id);
        mission.challengeType = kind.type;
        // They are worth more than what the deal's price buys in the shop.
        mission.rewardList = DescribeRewards(Grow(call, each["rewards"], Growth::BOUGHT));
        deal.missionList.push_back(std::move(mission));
    }
}

// Null while its event doesn't run.
MissionDealChallenge* FindDeal(Call& call, const DealKind& kind) {
    // A deal whose event is over may still lie in the player's record. Hiding it here lets
    // listing, counting, collecting and selling leave it alone without checks of their own.
    return FindEvent(call, kind.event) ? &KeptDeal(call, kind) : nullptr;
}

// Relies on the list as SettleSeason builds it, with the symbol reward in first place.
int64_t CountSymbols(const MetaChallengeMission& mission) {
    return mission.rewardList[0].value.As<RewardInfoValueSeasonSymbol>()->symbol;
}

SeasonSymbolPersonal& KeptSeason(Call& call) { return call.player.Kept<SeasonSymbolPersonal>("missionDeals/season"); }

// Once the season is over its symbols buy nothing any more: those that are left become coins, with those that are
// earned and not claimed.
void SendLeftSymbols(Call& call) {
    // Earned but unclaimed symbols are first added to the balance, so one letter covers both. With
    // 3 symbols left, a finished mission worth 5 and 100 coins for a symbol, it is 8 * 100 = 800
    // coins before Grow.
    SeasonSymbolPersonal& season = KeptSeason(call);
    for (MetaChallengeMission& mission : season.missionList)
        if (mission.status == MetaChallengeMissionStatus::COMPLETED) {
            mission.status = MetaChallengeMissionStatus::CLAIMED;
            season.userSymbol += CountSymbols(mission);
        }
    if (season.userSymbol < 1) return;
    const Json& rules = DealRules(call)["season"];
    const Json::List& themes = rules["themes"].Items();
    // The letter is chosen by the remainder of the theme's id: with three themes, id 7 takes the
    // one at index 1. It fits the season only while that remainder is the theme's place in the
    // catalogue's list.
    const Json& theme = themes.at(static_cast<size_t>(Made(season.theme).id) % themes.size());
    const Json coins = Json::Object{{"coins", season.userSymbol * Whole(rules["coinsForLeftSymbol"])}};
    SendToInbox(call, DescribeRewards(Grow(call, coins, Growth::GIFT))[0], RewardCauseType::MISSION_DEAL,
                theme["title"].Text(), theme["message"].Text());
}

// The running event's id is kept in a number of its own, outside the season's record, because that
// record is replaced as a whole below.
void SettleSeason(Call& call) {
    const auto event = FindEvent(call, EventInfoType::SEASON_SYMBOL);
    SeasonSymbolPersonal& season = KeptSeason(call);
    int64_t& running = call.player.Number("missionDeals/seasonEvent");
    if (!Seasons{call, "missionDeals/season", running, [&] { SendLeftSymbols(call); }}.Settle(event)) return;
    const Json::List& themes = DealRules(call)["season"]["themes"].Items();
    // Themes take turns. The counter goes up only here, past the early return, so once for each
    // new season: with three themes the indexes are 0, 1, 2 and then 0 again. The fresh record
    // also sets the symbol balance back.
    season = {.theme = FromJson<SeasonSymbolTheme>(
                  themes[call.player.Number("missionDeals/seasons")++ % std::ssize(themes)]["theme"])};
    for (const Json& each : DealRules(call)["season"]["missions"].Items()) {
        // These ids count from 1 and needn't tell a kind, since requests for the season go to
        // handlers of their own.
        auto mission = ReadMission<MetaChallengeMission>(RaiseTargets(call, each), std::ssize(season.missionList) + 1);
        mission.challengeType = MetaChallengeType::SEASON_SYMBOL;
        mission.rewardList.push_back({.type = RewardType::SEASON_SYMBOL,
                                      .value = RewardInfoValueSeasonSymbol{.symbol = Whole(each["symbols"])}});
        season.missionList.push_back(std::move(mission));
    }
    // A limit of 0 in the rules means that the item can be exchanged without end: isLimited is
    // then false and ExchangeSymbols doesn't look at the count.
    for (const Json& each : DealRules(call)["season"]["exchange"].Items())
        season.exchangeList.push_back({.id = std::ssize(season.exchangeList) + 1,
                                       .exchangeItem = DescribeRewards(Grow(call, each["reward"], Growth::GIFT))[0],
                                       .requiredSymbol = Whole(each["requiredSymbol"]),
                                       .exchangeLimit = Whole(each["exchangeLimit"]),
                                       .isLimited = Whole(each["exchangeLimit"]) > 0});
}

// Null while its event doesn't run.
SeasonSymbolPersonal* FindSeason(Call& call) {
    return FindEvent(call, EventInfoType::SEASON_SYMBOL) ? &KeptSeason(call) : nullptr;
}

// Announces each that is done, as the functor describes it.
template <class Missions>
void AdvanceAll(Call& call, const Deed& deed, Missions& missions, PollType type, const auto& describe) {
    // The status is set before describe runs, because the announcement copies the mission and the
    // deal or season around it, and the client should see it as completed. Taking the enum from
    // the field lets both kinds of missions share this loop.
    for (auto& mission : missions) {
        if (!Advance(call, deed, mission)) continue;
        mission.status = decltype(mission.status)::COMPLETED;
        Announce(call, type, describe(mission));
    }
}

// One deed may advance missions in several deals and in the season at once, as each list is
// counted by itself.
void CountForDeals(Call& call, const Deed& deed) {
    for (const DealKind& kind : DEALS)
        if (MissionDealChallenge* const deal = FindDeal(call, kind))
            AdvanceAll(call, deed, deal->missionList, PollType::MISSION_DEAL_MISSION_COMPLETE,
                       [deal](const MissionDealMission& mission) {
                           return PollDataMissionDealMissionComplete{.mission = mission, .challenge = *deal};
                       });
    if (SeasonSymbolPersonal* const season = FindSeason(call))
        AdvanceAll(call, deed, season->missionList, PollType::SEASON_SYMBOL_MISSION_COMPLETE,
                   [season](const MetaChallengeMission& mission) {
                       return PollDataSeasonSymbolMissionComplete{.mission = mission, .seasonSymbolPersonal = *season};
                   });
}

// These are copies, so a handler that changes a deal has to call this after the change, as
// CollectMission and SellDeal do.
MessageList<MissionDealChallenge> ListDeals(Call& call) {
    MessageList<MissionDealChallenge> deals;
    for (const DealKind& kind : DEALS)
        if (const MissionDealChallenge* const deal = FindDeal(call, kind)) deals.push_back(*deal);
    return deals;
}

void TellDeals(Call& call, LobbyResponseV8& lobby) {
    lobby.missionDealChallengeList = ListDeals(call);
    if (const SeasonSymbolPersonal* const season = FindSeason(call)) lobby.seasonSymbolPersonal = *season;
}

void ShowDeal(Call& call, const MissionDealChallengeListRequest& request, MissionDealChallengeListResponse& answer) {
    // The assignment fills the answer and the loop then walks that same list. If the asked kind
    // isn't in it, its event isn't running and the request is refused.
    for (const MissionDealChallenge& deal : answer.challengeList = ListDeals(call))
        if (deal.challengeType == request.challengeType) answer.challenge = deal;
    if (!answer.challenge) throw Refusal{Error::INVALID_META_GAME_ERROR};
    answer.theme = answer.challenge->theme;
}

// The one with that id, once it is done and not paid yet. Where it isn't, the client looks at those of an earlier
// event.
template <class Missions>
auto& NeedDone(Missions& missions, int64_t id) {
    // An unknown id, a mission in progress and one already claimed get the same refusal. The
    // result is a reference to the kept mission, so that the caller can mark it as claimed.
    for (auto& mission : missions)
        if (mission.id == id && mission.status == decltype(mission.status)::COMPLETED) return mission;
    throw Refusal{Error::INVALID_META_GAME_ERROR};
}

void CollectMission(Call& call, const MissionDealMissionCollectRequest& request,
                    MissionDealMissionCollectResponse& answer) {
    for (const DealKind& kind : DEALS) {
        // The kind is read back from the id: 2002 / 1000 is 2, so only the deal of that kind is
        // searched.
        if (request.missionId / IDS_PER_DEAL != static_cast<int64_t>(kind.type)) continue;
        MissionDealChallenge* const deal = FindDeal(call, kind);
        if (!deal) throw Refusal{Error::INVALID_META_GAME_ERROR};
        MissionDealMission& mission = NeedDone(deal->missionList, request.missionId);
        if (IsLocked(*deal)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        mission.status = MissionDealMissionStatus::CLAIMED;
        for (const RewardInfo& reward : mission.rewardList) {
            RewardResult granted = Grant(call, reward);
            // The mission's id and the reward's place in the answer, from 0: the second reward of
            // mission 2002 becomes 2002-1. The size is read before the result is added.
            granted.rewardUuid = fmt::format("{}-{}", request.missionId, answer.rewardResultList.size());
            answer.rewardResultList.push_back(std::move(granted));
        }
    }
    answer.challengeList = ListDeals(call);
}

SeasonSymbolPersonal& NeedSeason(Call& call) {
    SeasonSymbolPersonal* const season = FindSeason(call);
    if (!season) throw Refusal{Error::INVALID_META_GAME_ERROR};
    return *season;
}

void ShowSeason(Call& call, const SeasonSymbolInfoRequest&, SeasonSymbolInfoResponse& answer) {
    answer.seasonSymbolPersonal = NeedSeason(call);
}

void ClaimSymbols(Call& call, const SeasonSymbolMissionClaimRequest& request,
                  SeasonSymbolMissionClaimResponse& answer) {
    SeasonSymbolPersonal& season = NeedSeason(call);
    MetaChallengeMission& mission = NeedDone(season.missionList, request.missionId);
    mission.status = MetaChallengeMissionStatus::CLAIMED;
    answer.rewardSymbol = CountSymbols(mission);
    // Adds to the kept balance first and then tells the new total. The mission list is copied
    // after the claim, so it shows the mission as claimed.
    answer.userSymbol = season.userSymbol += answer.rewardSymbol;
    answer.missionList = season.missionList;
}

void ExchangeSymbols(Call& call, const SeasonSymbolExchangeRequest& request, SeasonSymbolExchangeResponse& answer) {
    SeasonSymbolPersonal& season = NeedSeason(call);
    for (SeasonSymbolExchange& exchange : season.exchangeList) {
        if (exchange.id != request.exchangeId) continue;
        const bool isUsedUp = exchange.isLimited && exchange.exchangeCount >= exchange.exchangeLimit;
        // Leaving the loop leads to the refusal below, which an unknown id reaches too. Nothing
        // has been taken from the balance at this point.
        if (isUsedUp || season.userSymbol < exchange.requiredSymbol) break;
        season.userSymbol -= exchange.requiredSymbol;
        // Counted for unlimited items as well, though only limited ones are held to it: with a
        // limit of 2, a count of 2 refuses the third exchange.
        ++exchange.exchangeCount;
        answer.rewardResult = Grant(call, *exchange.exchangeItem);
        answer.userSymbol = season.userSymbol;
        answer.exchangeList = season.exchangeList;
        return;
    }
    throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

// It can be bought while it runs, once. The next one isn't what the player has seen.
void CheckDealSale(Call& call, const Purchase& purchase) {
    const auto& items = purchase.product.itemList;
    if (items.empty() || items[0].itemType != ItemType::MISSION_DEAL_GAME) return;
    const MissionDealChallenge* const deal = FindDeal(call, DEALS[0]);
    // The event's id ties the order to the deal that was shown. An order begun under one event is
    // refused once the next deal has taken its place, even if the product is the same.
    if (!deal || deal->isPurchased || deal->productId != purchase.product.id ||
        deal->eventId != purchase.order.missionDealEventId)
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

// Setting the flag is what opens CollectMission for this deal. It also keeps the missions' rewards
// from being dropped by SendUnclaimed.
ItemResultMissionDealGame SellDeal(Call& call, Purchase&, const ItemDetailInfoMissionDealGame&) {
    FindDeal(call, DEALS[0])->isPurchased = true;
    return {.challengeList = ListDeals(call)};
}

const Feature MISSION_DEALS{{"/v0/mission_deal/list", ShowDeal},
                            {"/v0/mission_deal/collect", CollectMission},
                            {"/v0/season_symbol/info", ShowSeason},
                            {"/v0/season_symbol/mission/claim", ClaimSymbols},
                            {"/v0/season_symbol/exchange", ExchangeSymbols},
                            {TellDeals}};
const EndRule DEAL_SEASONS{[](Call& call) {
    for (const DealKind& kind : DEALS) SettleDeal(call, kind);
    SettleSeason(call);
}};
const DeedRule DEAL_MISSIONS{CountForDeals};
const PurchaseRule DEAL_SALE{CheckDealSale, nullptr};
const ItemKinds DEAL_ITEMS{{ItemType::MISSION_DEAL_GAME, SellDeal}};

}

}
