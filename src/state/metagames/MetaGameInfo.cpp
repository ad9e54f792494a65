/*
 * Keeps the "/metaGameEnterInfo" node in step with the server's messages, and tells for a
 * meta-game what a spin has earned and which bet it takes. The updates share that one node: they
 * empty it when the event type changes, and those that carry a server time are dropped when
 * outdated. Counting, copying and clearing an earning follow the same path: first the EARNINGS
 * table, then the collecting games, then a switch for the rest. Copying has to come before
 * clearing, because clearing resets the very value that copying reads.
 */
#include "state/metagames/MetaGameInfo.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "state/Recency.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/SeasonPass.h"
#include "state/metagames/VipLounge.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Event.h"
#include "wire/messages/Season.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

// Read anew on each call. It can be null until one of the updates below has created the node,
// hence the null tests further down.
constexpr StateValue<Ref<Blackboard>> ENTER_INFO{"/metaGameEnterInfo"};

// A node without a type gives UNKNOWN, so one that was just created differs from a real type and
// is cleared before it is first filled.
EventInfoType GetType(Blackboard* info) { return ReadValue(info, "type", EventInfoType::UNKNOWN); }

Blackboard* GetAlwaysInfo() { return VivoDizuUtilsV2::VivoDizuInfo(); }
Blackboard* GetPokerInfo() { return VuzerOzuzevi::Utils::MainInfo(); }

// Where the number of what a spin has earned stands. Some servers' updates tell only the new total: a recheck sees it.
struct Earning {
    MetaGameType game;
    // A function rather than a pointer to the node, so the table can be constant and each read
    // starts from the node as it is now.
    Blackboard* (*getInfo)();
    std::string_view key;
    // Null where the number in the node can be taken as it stands.
    void (*recheck)() = nullptr;

    int64_t Get() const { return ReadValue<int64_t>(getInfo(), key); }
};
// A game listed here is handled by the counting, waiting, copying and clearing functions before
// their switches, which therefore have no case for it. GetMinEligibleBet doesn't use this table: a
// new game needs its own case there.
constexpr Earning EARNINGS[] = {
    {MetaGameType::SEASON_PASS, VivoDizuUtils::VivoDizuInfo, "earnPoint", VivoDizuUtils::RecheckEarnItemCount},
    {MetaGameType::SEASON_PASS_V2, GetAlwaysInfo, "earnPoint"},
    {MetaGameType::BOSS_RAIDERS, DidaRuvevozUtils::DidaRuvevozInfo, "energyEarning",
     DidaRuvevozUtils::RecheckEarnItemCount},
    {MetaGameType::CLUB_ARENA, ClubArenaUtils::ClubArenaInfo, "energyEarning"},
    {MetaGameType::POKER_MASTERS, GetPokerInfo, "earnTicketCount"},
};

// Null for a game that isn't in the table, which sends the callers on to their own cases.
const Earning* FindEarning(MetaGameType game) {
    const auto* const found = std::find_if(std::begin(EARNINGS), std::end(EARNINGS),
                                           [game](const Earning& earning) { return earning.game == game; });
    return found == std::end(EARNINGS) ? nullptr : found;
}

void ReportUndefined(const char* operation, MetaGameType type) {
    Log::Error("{} failure. {} is undefined <MetaGameType>.", operation, Value(type).Text());
}

// The bet of the first entry that has more than 0 under the other key.
int64_t GetFirstEarningBet(Blackboard* info, std::string_view listKey, std::string_view earningKey) {
    // The order of the list decides, not the size of the bet. With entries of bet 100 earning 0,
    // bet 200 earning 5 and bet 500 earning 9, the result is 200; it is the lowest earning bet
    // only as long as the list ascends.
    for (Blackboard* const entry : ReadValue<BlackboardList>(info, listKey))
        if (ReadValue<int64_t>(entry, earningKey) > 0) return ReadValue<int64_t>(entry, "bet");
    // Also the result for an empty list.
    return -1;
}

int64_t GetFirstTotalBet(Blackboard* info, std::string_view listKey) {
    // Takes the first entry without asking what it earns, unlike GetFirstEarningBet. An empty list
    // gives -1.
    Blackboard* const first = ItemAt(ReadValue<BlackboardList>(info, listKey), 0);
    return first ? ReadValue<int64_t>(first, "totalBet") : -1;
}

int64_t GetCollectingGameBet() {
    const auto bets = GetBetList();
    // A level counts only if its gauge is above 0 and the open game offers its bet. With bets 100,
    // 200 and 500, and levels of bet 100 at gauge 0, bet 150 at gauge 1 and bet 200 at gauge 1,
    // the first two are passed over and 200 is returned.
    for (Blackboard* const level : ReadValue<BlackboardList>(ENTER_INFO(), "gaugeLevelList"))
        if (const auto bet = ReadValue<int64_t>(level, "bet");
            ReadValue<int>(level, "gaugeLevel") > 0 && bets.Contains(bet))
            return bet;
    return -1;
}

int64_t GetPokerBet() {
    Blackboard* const bundle = ItemAt(StateValue<BlackboardList>{"./vuzerOzuzeviTicketBundleInfoList"}(), 0);
    // The bundle holds a bet level, not an amount, so GetIndexedBet has to turn it into a bet.
    // Without a bundle the result is 0, not -1.
    return bundle ? GetIndexedBet(ReadValue<int>(bundle, "betLevel")) : 0;
}

}

Blackboard* GetMetaGameEnterInfo() { return ENTER_INFO(); }

Blackboard* GetMetaGameEnterInfo(EventInfoType type) {
    Blackboard* const info = ENTER_INFO();
    return GetType(info) == type ? info : nullptr;
}

void UpdateMetaGameEnterInfo(const Nested<MetaGameEnterInfo>& metaGameEnterInfo) {
    // The type is tested before the node is touched: any other meta-game would otherwise wipe the
    // state of the common one two steps below. This is the overload for event types, which lets
    // the mission deals through too.
    if (!metaGameEnterInfo || !metaGameEnterInfo->info || !IsCommonMetaGame(metaGameEnterInfo->type)) return;
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "metaGameEnterInfo");
    // Must come before the copying. Otherwise keys of the previous game, such as "packId" or
    // "isCardEarned", would stay beside the new ones and be read as earnings.
    if (GetType(info) != metaGameEnterInfo->type) ClearBlackboard(info);
    ClientAPI2Blackboard::Serialize(info, metaGameEnterInfo);
    // Set after the clearing, which would remove it. The id comes from the active event, not from
    // the message.
    SetOrCreateValue(info, "eventId", PassiveEventManager::GetActiveEventID(metaGameEnterInfo->type));
}

bool UpdateMetaGameInfo(const Nested<MetaGameInfoV1>& metaGameInfo, int64_t serverTimestamp) {
    if (!metaGameInfo || !metaGameInfo->info) return false;
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "metaGameEnterInfo");
    // Must precede the clearing: a late message about another type would otherwise empty the newer
    // state before being turned down.
    if (Recency::IsOutdated(info, serverTimestamp)) return false;
    if (GetType(info) != metaGameInfo->type) ClearBlackboard(info);
    // Null unless the payload is of this type. The points of the season pass are also handed to
    // its own utilities, besides the general copy below.
    if (auto* const points = metaGameInfo->info.As<SeasonPassPointUpdateInfo>())
        VivoDizuUtils::UpdateSeasonPassPointInfo(*points);
    ClientAPI2Blackboard::Serialize(info, metaGameInfo);
    // The time that the next update is measured against. It is written last since a change of type
    // has cleared the node.
    SetOrCreateValue(info, "serverTime", serverTimestamp);
    // The arrival of an update is itself the sign of a card. The flag stays up until
    // ClearEarningMetaGameItem lowers it.
    if (metaGameInfo->type == EventInfoType::LUCKY_FIVE) SetOrCreateValue(info, "isCardEarned", true);
    return true;
}

void UpdateMetaGameInfoEndTurn(const Nested<MetaGameInfoV1>& metaGameInfo, int64_t serverTimestamp) {
    UpdateMetaGameInfo(metaGameInfo, serverTimestamp);
    // Sent after the update, so that listeners read the new state, and sent even if the update was
    // empty or outdated.
    EventSender::SendGlobalMetaEvent({"OnEndTurnMeta"});
}

int64_t GetMetaGameWithOhtherGamesLastServerTimestamp() {
    // The later of the two times: 1700 here and 1650 for the other games gives 1700.
    return std::max(ReadValue<int64_t>(ENTER_INFO(), "serverTime"), OtherGamesLastServerTimestamp());
}

bool UpdateVivoDizuAlwaysInfo(const Nested<SeasonPassPointUpdateInfoV2>& seasonPassUpdateInfo,
                              int64_t serverTimestamp) {
    Blackboard* const info = GetAlwaysInfo();
    // Unlike UpdateMetaGameInfo, this doesn't create a node. An update that comes before there is
    // one is dropped, not kept for later.
    if (!seasonPassUpdateInfo || !info) return false;
    if (Recency::IsOutdated(info, serverTimestamp)) return false;
    VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(seasonPassUpdateInfo);
    SetOrCreateValue(info, "serverTime", serverTimestamp);
    return true;
}

// There is no server time to compare here, so whichever message is handled last wins.
void UpdateSeasonPassEnterInfo(const Nested<SeasonPassEnterInfoV2>& seasonPassEnterInfo) {
    if (!seasonPassEnterInfo) return;
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "seasonPassEnterInfoV2");
    ClientAPI2Blackboard::Serialize(info, seasonPassEnterInfo);
    SetOrCreateValue(info, "eventId", VivoDizuUtilsV2::SeasonPassEventId());
}

int64_t GetEarnMetaGameItemCount(MetaGameType metaGameType) {
    if (const Earning* const earning = FindEarning(metaGameType)) {
        // Only an empty count is rechecked, and the value is read again below because the recheck
        // may have changed it. So this query can alter state; IsEarningWaiting reads the table's
        // games without that.
        if (earning->recheck && earning->Get() < 1) earning->recheck();
        return earning->Get();
    }
    // For a collecting game this is a yes or no, not an amount: pack 37 gives 1, while -1 or no
    // "packId" gives 0.
    if (IsCollectingGame(metaGameType)) return ReadValue<int>(ENTER_INFO(), "packId", -1) != -1;
    switch (metaGameType) {
    case MetaGameType::LUCKY_FIVE: return ReadValue<bool>(ENTER_INFO(), "isCardEarned");
    case MetaGameType::VIP_LOUNGE: return DorodOvuzuz::Utils::SpinEarnDepot();
    case MetaGameType::HIDDEN_OBJECTS: return HiddenObjects::Utils::GetEarnedCount();
    case MetaGameType::INGAME_MISSION_DEAL_GAME:
    case MetaGameType::INGAME_MISSION_DEAL_USD_SPEND:
    case MetaGameType::INGAME_MISSION_DEAL_GEM_SPEND:
    case MetaGameType::INGAME_MISSION_DEAL_SEASON:
    case MetaGameType::GEM_JACKPOT:
    case MetaGameType::LEVEL_UP_DASH:
    case MetaGameType::BUILD_DREAM_SEASON: return 0;  // its depots fly into the lounge
    default: ReportUndefined("GetEarnMetaGameItemCount", metaGameType); return 0;
    }
}

bool IsEarningWaiting(MetaGameType metaGameType) {
    const Earning* const earning = FindEarning(metaGameType);
    // A listed game is read directly, without the recheck that counting would trigger. The others
    // have no recheck, so they can go through the count.
    return earning ? earning->Get() > 0 : CheckEarnMetaGameItem(metaGameType);
}

void CopyEarningMetaGameItem(MetaGameType metaGameType, Blackboard* bb) {
    // The copy has the same key as the source, so a button finds the number in its own blackboard
    // under the name it has in the game's node.
    if (const Earning* const earning = FindEarning(metaGameType))
        return SetOrCreateValue(bb, earning->key, earning->Get());
    Blackboard* const info = ENTER_INFO();
    if (IsCollectingGame(metaGameType)) {
        // Without a "packId" to copy, the target is left untouched instead of getting a made-up
        // value.
        if (const auto pack = info ? FindVariable<int>(info, "packId") : VariableOf<int>())
            SetOrCreateValue(bb, "packId", *pack);
        // Leaves in either case: the switch has no case for collecting games and would report them
        // as undefined.
        return;
    }
    switch (metaGameType) {
    case MetaGameType::LUCKY_FIVE:
        if (info) SetOrCreateValue(bb, "isCardEarned", ReadValue<bool>(info, "isCardEarned"));
        break;
    case MetaGameType::VIP_LOUNGE:
        SetOrCreateValue(bb, "earnLoungePoint", VipLounge::Utils::EarnPoint());
        SetOrCreateValue(bb, "earnedDepotCount", DorodOvuzuz::Utils::SpinEarnDepot());
        break;
    case MetaGameType::HIDDEN_OBJECTS: HiddenObjects::Utils::CopyEarned(bb); break;
    default: ReportUndefined("CopyEarningMetaGameItem", metaGameType);
    }
}

void ClearEarningMetaGameItem(MetaGameType metaGameType) {
    if (const Earning* const earning = FindEarning(metaGameType))
        return SetOrCreateValue(earning->getInfo(), earning->key, int64_t{0});
    Blackboard* const info = ENTER_INFO();
    if (IsCollectingGame(metaGameType)) {
        // -1 is the mark for no pack. 0 wouldn't do, since GetEarnMetaGameItemCount takes anything
        // but -1 as a pack. A missing "packId" already means none, so it isn't created.
        if (const auto pack = info ? FindVariable<int>(info, "packId") : VariableOf<int>()) pack.Set(-1);
        return;
    }
    switch (metaGameType) {
    case MetaGameType::LUCKY_FIVE: SetOrCreateValue(info, "isCardEarned", false); break;
    case MetaGameType::VIP_LOUNGE:
        // Copying takes two numbers for the lounge, points and depots, so two are reset.
        VipLounge::Utils::EarnPoint.Set(0);
        DorodOvuzuz::Utils::EarnedDepotCount.Set(0);
        break;
    case MetaGameType::HIDDEN_OBJECTS: HiddenObjects::Utils::ClearEarned(); break;
    // These earn nothing that is counted here. They are listed so that clearing them isn't
    // reported as an error.
    case MetaGameType::INGAME_MISSION_DEAL_GAME:
    case MetaGameType::INGAME_MISSION_DEAL_USD_SPEND:
    case MetaGameType::INGAME_MISSION_DEAL_GEM_SPEND:
    case MetaGameType::GEM_JACKPOT:
    case MetaGameType::LEVEL_UP_DASH: break;
    default: ReportUndefined("ClearEarningMetaGameItem", metaGameType);
    }
}

int64_t GetMinEligibleBet(MetaGameType metaGameType) {
    if (IsCollectingGame(metaGameType)) return GetCollectingGameBet();
    switch (metaGameType) {
    case MetaGameType::LUCKY_FIVE: return ENTER_INFO() ? ReadValue<int64_t>(ENTER_INFO(), "eligibleMinBet") : -1;
    case MetaGameType::SEASON_PASS: return GetFirstTotalBet(ENTER_INFO(), "eligibleBetInfoList");
    case MetaGameType::SEASON_PASS_V2: return GetFirstTotalBet(GetAlwaysInfo(), "gaugeLevelList");
    case MetaGameType::BOSS_RAIDERS:
        return GetFirstEarningBet(DidaRuvevozUtils::DidaRuvevozInfo(), "energyBundleInfoList",
                                  "totalEnergyBundleEarning");
    case MetaGameType::CLUB_ARENA:
        return GetFirstEarningBet(ClubArenaUtils::ClubArenaInfo(), "energyBundleInfoList", "maximumEnergy");
    case MetaGameType::POKER_MASTERS: return GetPokerBet();
    case MetaGameType::VIP_LOUNGE:
        return StateValue<int64_t>{"./metaEligibleBetThreshold/vipLounge/qualifiedBetAmount"}();
    case MetaGameType::BUILD_DREAM_SEASON:
        return StateValue<int64_t>{"./metaEligibleBetThreshold/vipLounge/buildDreamBetAmount"}();
    // No bet is needed for these. 0 lies below any real bet, so a comparison with the current bet
    // passes, whereas -1 stands for none found.
    case MetaGameType::INGAME_MISSION_DEAL_GAME:
    case MetaGameType::INGAME_MISSION_DEAL_USD_SPEND:
    case MetaGameType::INGAME_MISSION_DEAL_GEM_SPEND:
    case MetaGameType::INGAME_MISSION_DEAL_SEASON:
    case MetaGameType::GEM_JACKPOT:
    case MetaGameType::LEVEL_UP_DASH: return 0;
    // The first threshold in the list, or -1 if the list is empty.
    case MetaGameType::HIDDEN_OBJECTS: return ItemAt(GetMinEligibleBetList(ItemType::HIDDEN_UNIVERSE_FINDER), 0, -1);
    default:
        Log::Error("BlackboardQueryUtilsMetaGameEvents.GetMinEligibleBet failure. {} is undefined MetaGameType.",
                   Value(metaGameType).Text());
        return -1;
    }
}

List<int64_t> GetMinEligibleBetList(ItemType itemType) {
    if (itemType != ItemType::HIDDEN_UNIVERSE_FINDER) return {};
    return StateValue<List<int64_t>>{"./metaEligibleBetThreshold/hiddenUniverseBetList"}();
}

int64_t GetNextEligibleBet(ItemType itemType) {
    const auto bets = GetMinEligibleBetList(itemType);
    const int64_t current = GetTotalBet();
    // Takes the first threshold strictly above the current bet, which needs an ascending list.
    // With 100, 500 and 1000, a bet of 100 gives 500.
    for (const int64_t bet : bets)
        if (bet > current) return bet;
    // Past the last threshold it stays at that one: a bet of 1000 or more gives 1000 in the
    // example above. Only an empty list gives -1.
    return bets.empty() ? -1 : bets.back();
}

}
