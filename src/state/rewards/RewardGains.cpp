/*
 * Applies the result of a granted reward to the player's state. Each function takes the result's
 * blackboard, reads the keys of its own kind and hands the values to the part of the state that
 * keeps them. They share one signature, so that a row of the table of kinds can hold one as a
 * plain pointer. Some results carry what is added, others the new total, and the keys tell which:
 * "earnGem" is added, "totalSpinCount" replaces what was there.
 */
#include "state/rewards/RewardGains.h"

#include <algorithm>

#include "events/EventSender.h"
#include "state/Changes.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/games/FreeSpins.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/DreamBuildingScene.h"
#include "state/metagames/LpBoost.h"
#include "state/metagames/MergeCards.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/Scratchers.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/DailyBoost.h"
#include "state/shop/Purchases.h"
#include "wire/enums/Game.h"
#include "wire/enums/Play.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Common.h"

namespace Korvane::RewardGains {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::MetaJackpotType;

namespace {

int ReadInt(Blackboard* bb, std::string_view path) { return ReadValue<int>(bb, path); }
int64_t ReadLong(Blackboard* bb, std::string_view path) { return ReadValue<int64_t>(bb, path); }
Blackboard* ReadChild(Blackboard* bb, std::string_view path) { return ReadValue<Ref<Blackboard>>(bb, path); }

// Without totalSpinCount in the result the wheel keeps the count it has.
void SetSpinCount(Blackboard* result, MetaJackpotType wheel) {
    if (const auto count = BlackboardUtils::FindVariable<int>(result, "totalSpinCount"))
        SetDailySpinCount(*count, wheel);
}

// Needs both the game and the count, and adds nothing if either is missing. The bet goes along
// because the spins belong to a game at that bet.
void AddSpins(Blackboard* result, std::string_view countKey, std::string_view betKey) {
    const auto game = BlackboardUtils::FindVariable<int>(result, "gameId");
    const auto count = BlackboardUtils::FindVariable<int>(result, countKey);
    if (game && count) AddGameSpinCount(*game, *count, ReadLong(result, betKey));
}

}

void GainCoins(Blackboard* result) { AddCoins(ReadLong(result, "credit")); }
void GainPoints(Blackboard* result) { AddRP(ReadLong(result, "rp")); }
void GainGems(Blackboard* result) { AddGems(ReadLong(result, "gem")); }

// A reward never lowers the tier: with targetTier 3, a player of tier 5 stays at 5.
void GainTier(Blackboard* result) {
    TierUtils::SetTier(std::max(ReadInt(result, "rewardInfo/targetTier"), TierUtils::GetMeTier()));
}

void GainDailyBoost(Blackboard* result) {
    Blackboard* const boost = ReadChild(result, "dailyBoost");
    // The coins and gems also depend on this: without dailyBoost none of the result is applied.
    if (!boost) return;
    AddCoins(ReadLong(result, "earnCredit"));
    AddGems(ReadLong(result, "earnGem"));
    // The info goes in first, as the update after it takes no argument and can only work from what
    // is stored.
    ApplyDailyBoostInfo(boost);
    UpdateDailyBoostState();
}

void GainLpBoost(Blackboard* result) {
    // A result that names no multiplier counts as 100.
    UpdateLPBoostState(ReadValue<int64_t>(result, "multiplierNumerator", 100), ReadLong(result, "expireTimestamp"));
}

void ExtendExpMultiplier(Blackboard* result) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY_EXTENDABLE);
    // All three are needed: an event that is running, the reward's info and the server's word that
    // it was extended.
    if (!event || !ReadChild(result, "rewardInfo") || !ReadValue<bool>(result, "isExtended")) return;
    // Timestamps are in milliseconds: a durationSec of 1800 adds 1,800,000. The 64-bit factor
    // matters, as an int product would overflow beyond 2,147,483 seconds, less than 25 days.
    event->endTimestamp = TimeUtils::GetTimeStamp() + int64_t{1000} * ReadInt(result, "durationSec");
    EventSender::SendGlobalEvent(PassiveEventManager::ON_PASSIVE_EVENT,
                                 {PassiveEventManager::REFRESH_PASSIVE_EVENT, 0, event->id});
    Changes::Tell();
}

void GainDailySpins(Blackboard* result) { SetSpinCount(result, MetaJackpotType::DAILY_BONUS); }
void GainMegaSpins(Blackboard* result) { SetSpinCount(result, MetaJackpotType::DAILY_MEGA_WHEEL); }
void GainSpins(Blackboard* result) { AddSpins(result, "addedSpinCount", "bet"); }
void GainPlays(Blackboard* result) {
    // A deal's result has betPerHand; for the others the bet is read from betPerTicket.
    const bool isDeal = BlackboardUtils::FindVariable<int64_t>(result, "betPerHand").Get();
    AddSpins(result, "addedCount", isDeal ? "betPerHand" : "betPerTicket");
}

void GainScratcher(Blackboard* result) {
    using ClientModels::ScratcherName;
    // The scratcher is kept with its prize, while the coins themselves are added at once and don't
    // wait for the scratching.
    KeepUnfinishedScratcher(ReadValue(result, "scratcherName", ScratcherName::UNKNOWN), ReadLong(result, "credit"));
    AddCoins(ReadLong(result, "credit"));
}

void GainPacks(Blackboard* result) {
    Blackboard* const pack = ReadChild(result, "rewardInfo");
    const EventRef game = GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true);
    // Packs are also dropped while the metagame feature is locked.
    if (game && GetMetaGameId(game) == ReadInt(pack, "collectingGameId") &&
        !IsLockedFeature(ClientModels::LockedFeatureType::META_GAME))
        AddPackPossessions(ReadInt(pack, "packId"), ReadInt(pack, "count"));
}

void GainCards(Blackboard* result) {
    // A pack counts as many cards as its list has entries, repeated ones included: indexes 4, 4
    // and 9 make 3.
    for (Blackboard* const pack : ReadValue<BlackboardList>(result, "earnCardList"))
        MergeCardUtils::AddCardCount(static_cast<int>(ReadValue<List<int>>(pack, "cardIndexList").size()));
}

void GainRaidEnergy(Blackboard* result) { DidaRuvevozUtils::AddEnergys(ReadInt(result, "energy")); }
void GainArenaEnergy(Blackboard* result) { ClubArenaUtils::AddEnergys(ReadLong(result, "energy")); }
void GainPokerTickets(Blackboard* result) {
    // This is the total after the reward, not what it added.
    VuzerOzuzevi::Utils::UpdateTicketCount(ReadInt(result, "totalCount"), true);
}
void GainFinders(Blackboard* result) { AddFinders(ReadInt(result, "earnFinder")); }

void GainHogBoosters(Blackboard* result) {
    AddHogBoosters(ReadValue(result, "boosterType", ClientModels::HiddenUniverseBoosterType::UNKNOWN),
                   ReadInt(result, "addedCount"));
}

void GainLoungeDays(Blackboard* result) {
    UpdateVIPLoungeInfo(ReadChild(result, "vipLoungeInfo"), TimeUtils::GetTimeStamp());
}

void GainDepots(Blackboard* result) {
    // The depots' info sits in a child, but their count is read from the result itself, so both
    // calls are needed.
    UpdateDorodOvuzuzInfo(ReadChild(result, "buildDreamInfo"), true);
    UpdateDepotCount(result);
}
void GainWildPuzzles(Blackboard* result) { UpdateWildPuzzleCount(result); }

}
