/*
 * Turns reward results into changes of the player's state, and tells what rewards are worth.
 * ApplyRewardResult picks a branch by the kind of reward and hands its values to the record, the
 * spin counts, the tier or a meta-game; helpers take the kinds that need a check first.
 * GetRewardCoin, GetRewardGem and GetRewardAmountString work out amounts and add nothing to the
 * record. Two shapes pass through: a result has its kind under "rewardType", a reward's
 * description has it under "type".
 */
#include "state/Rewards.h"

#include <algorithm>

#include "core/text/FormatUtility.h"
#include "events/EventSender.h"
#include "state/Features.h"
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
#include "state/rules/LevelUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/DailyBoost.h"
#include "state/shop/Purchases.h"
#include "wire/enums/Game.h"
#include "wire/enums/Play.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Common.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::EventInfoType;
using ClientModels::MetaJackpotType;
using ClientModels::RewardType;
using ClientModels::ScratcherName;

namespace {

int ReadInt(Blackboard* bb, std::string_view path) { return ReadValue<int>(bb, path); }
int64_t ReadLong(Blackboard* bb, std::string_view path) { return ReadValue<int64_t>(bb, path); }
Blackboard* ReadChild(Blackboard* bb, std::string_view path) { return ReadValue<Ref<Blackboard>>(bb, path); }

// The result brings the new total, not what was added, so it is handed on as it is. Without a
// total the count stays untouched, where a default of 0 would have wiped it.
void SetSpinCount(Blackboard* result, MetaJackpotType wheel) {
    if (const auto count = BlackboardUtils::FindVariable<int>(result, "totalSpinCount"))
        SetDailySpinCount(*count, wheel);
}

// The key differs by kind: spins come under "addedSpinCount", deals and plays under "addedCount".
// Both the game and the count must be there, or nothing is added.
void AddSpins(Blackboard* result, std::string_view countKey) {
    const auto game = BlackboardUtils::FindVariable<int>(result, "gameId");
    const auto count = BlackboardUtils::FindVariable<int>(result, countKey);
    if (game && count) AddGameSpinCount(*game, *count);
}

void ApplyDailyBoost(Blackboard* result) {
    Blackboard* const boost = ReadChild(result, "dailyBoost");
    // Without the boost itself its coins and gems aren't added either. GetRewardCoin makes the
    // same test, so change the two together.
    if (!boost) return;
    AddCoins(ReadLong(result, "earnCredit"));
    AddGems(ReadLong(result, "earnGem"));
    ApplyDailyBoostInfo(boost);
    UpdateDailyBoostState();
}

// Packs of another collecting game are worth nothing in the one that is on.
void AddPacks(Blackboard* pack) {
    // The pack must name the very game that is on, and the meta-games must be unlocked for the
    // player; otherwise it is dropped without a word.
    const EventRef game = GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true);
    if (game && GetMetaGameId(game) == ReadInt(pack, "collectingGameId") &&
        !IsLockedFeature(ClientModels::LockedFeatureType::META_GAME))
        AddPackPossessions(ReadInt(pack, "packId"), ReadInt(pack, "count"));
}

// It lasts from now, whatever was left of it.
void ExtendExpMultiplier(Blackboard* result) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY_EXTENDABLE);
    if (!event || !ReadChild(result, "rewardInfo") || !ReadValue<bool>(result, "isExtended")) return;
    // Timestamps are in milliseconds and the duration in seconds, so 900 becomes 900,000. The
    // 64-bit factor comes first because 30 days, 2,592,000 seconds, would overflow an int once
    // multiplied.
    event->endTimestamp = TimeUtils::GetTimeStamp() + int64_t{1000} * ReadInt(result, "durationSec");
    // Sent after the new end is written, so that whoever listens and reads the event finds the new
    // time.
    EventSender::SendGlobalEvent(PassiveEventManager::ON_PASSIVE_EVENT,
                                 {PassiveEventManager::REFRESH_PASSIVE_EVENT, 0, event->id});
}

void AddCards(Blackboard* result) {
    // Cards are counted by the length of each pack's index list, so the same card twice counts as
    // two. Packs of 3 and 5 cards make two calls, with 3 and with 5.
    for (Blackboard* const pack : ReadValue<BlackboardList>(result, "earnCardList"))
        MergeCardUtils::AddCardCount(static_cast<int>(ReadValue<List<int>>(pack, "cardIndexList").size()));
}

// Coins grow with the player's tier, then with the level, if the reward says so.
int64_t Scale(int64_t coins, Blackboard* reward) {
    // Each flag is read by itself, and the level step works on what the tier step has returned.
    // With both flags false the coins come back unchanged.
    if (ReadValue<bool>(reward, "applyTierMultiplier"))
        coins = TierUtils::GetTierFractionCoin(coins, TierUtils::GetMeTier());
    if (ReadValue<bool>(reward, "applyLevelMultiplier"))
        coins = LevelUtils::GetLevelMultiplierNumeratorValue(coins, "coin");
    return coins;
}

}

// Applied one after another in the order of the list, so a later result finds the state that the
// earlier ones have left.
void ApplyRewardResult(const BlackboardList& rewardResultBBList) {
    for (Blackboard* const result : rewardResultBBList) ApplyRewardResult(result);
}

// Without a default, so that the compiler names the kinds that are missing.
void ApplyRewardResult(Blackboard* rewardResultBB) {
    Blackboard* const result = rewardResultBB;
    // Asked before the kind, so that a reward of any kind that went to the inbox changes nothing
    // here.
    if (ReadValue<bool>(result, "isSentToInbox")) return;
    // A result without a kind counts as UNKNOWN and ends in the last case, which does nothing.
    switch (ReadValue(result, "rewardType", RewardType::UNKNOWN)) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER: AddCoins(ReadLong(result, "credit")); break;
    case RewardType::SCRATCHER:
        // The same win goes two ways: it is handed over with the scratcher's name, and it is added
        // to the coins at once.
        KeepUnfinishedScratcher(ReadValue(result, "scratcherName", ScratcherName::UNKNOWN), ReadLong(result, "credit"));
        AddCoins(ReadLong(result, "credit"));
        break;
    case RewardType::RP: AddRP(ReadLong(result, "rp")); break;
    case RewardType::GEM: AddGems(ReadLong(result, "gem")); break;
    case RewardType::DAILY_BOOST: ApplyDailyBoost(result); break;
    case RewardType::TIER_UPGRADE:
        // A reward can't lower the tier: with a target of 3 a player at 5 stays at 5, and with a
        // target of 6 he rises to 6.
        TierUtils::SetTier(std::max(ReadInt(result, "rewardInfo/targetTier"), TierUtils::GetMeTier()));
        break;

    // The two wheels share a helper and differ in the jackpot type that it passes on.
    case RewardType::DAILY_BONUS_WHEEL_SPIN: SetSpinCount(result, MetaJackpotType::DAILY_BONUS); break;
    case RewardType::MEGA_WHEEL_SPIN: SetSpinCount(result, MetaJackpotType::DAILY_MEGA_WHEEL); break;
    case RewardType::GAME_SPIN: AddSpins(result, "addedSpinCount"); break;
    case RewardType::GAME_DEAL:
    case RewardType::GAME_PLAY: AddSpins(result, "addedCount"); break;

    case RewardType::COLLECTING_GAME_PACK: AddPacks(ReadChild(result, "rewardInfo")); break;
    case RewardType::BOSS_RAIDERS_ENERGY: DidaRuvevozUtils::AddEnergys(ReadInt(result, "energy")); break;
    case RewardType::CLUB_ARENA_ENERGY: ClubArenaUtils::AddEnergys(ReadLong(result, "energy")); break;
    case RewardType::POKER_MASTERS_TICKET:
        // This is the new total, unlike the energies above, which are amounts to add.
        VuzerOzuzevi::Utils::UpdateTicketCount(ReadInt(result, "totalCount"), true);
        break;
    case RewardType::HIDDEN_UNIVERSE_FINDER: AddFinders(ReadInt(result, "earnFinder")); break;
    case RewardType::HIDDEN_UNIVERSE_BOOSTER:
        AddHogBoosters(ReadValue(result, "boosterType", ClientModels::HiddenUniverseBoosterType::UNKNOWN),
                       ReadInt(result, "addedCount"));
        break;
    case RewardType::VIP_LOUNGE_OPEN_TICKET:
        UpdateVIPLoungeInfo(ReadChild(result, "vipLoungeInfo"), TimeUtils::GetTimeStamp());
        break;
    case RewardType::DEPOT:
        UpdateDorodOvuzuzInfo(ReadChild(result, "buildDreamInfo"), true);
        // Takes the whole result, since the count isn't inside the "buildDreamInfo" that the line
        // before has read.
        UpdateDepotCount(result);
        break;
    case RewardType::WILD_PUZZLE: UpdateWildPuzzleCount(result); break;
    case RewardType::EXP_MULTIPLY_EXTENDABLE: ExtendExpMultiplier(result); break;
    case RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK: AddCards(result); break;
    case RewardType::LP_BOOST:
        // A result that names no multiplier passes on 100 rather than 0.
        UpdateLPBoostState(ReadValue<int64_t>(result, "multiplierNumerator", 100), ReadLong(result, "expireTimestamp"));
        break;

    // Nothing that the state counts: these wait in the inbox, are told by other answers, or aren't the player's own.
    case RewardType::PURCHASE_COUPON:
    case RewardType::PROGRAMMED_WIN:
    case RewardType::EXP_MULTIPLY:
    case RewardType::RANDOM:
    case RewardType::SOCIAL_CREDIT:
    case RewardType::CLUB_CREDIT:
    case RewardType::TICKETED_BONUS_TICKET:
    case RewardType::TICKETED_BONUS_TICKET_FOR_BOOST:
    case RewardType::SCRATCHER_FOR_INBOX:
    case RewardType::DAILY_DELIVERY:
    case RewardType::SEASON_PASS_POINT:
    case RewardType::SPIN_DEAL:
    case RewardType::SPIN_DEAL_LEGACY:
    case RewardType::PL:
    case RewardType::HOG_DEAL:
    case RewardType::BOSS_RAIDERS_DEAL:
    case RewardType::BOSS_RAIDERS_DEAL_SPIN:
    case RewardType::INVITE_INSTALL_WITH_TIER:
    case RewardType::VIP_LOUNGE_POINT:
    case RewardType::BUCKS_GIFT:
    case RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK:
    case RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX:
    case RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX:
    case RewardType::SEASON_SYMBOL:
    case RewardType::STAR_BONUS:
    case RewardType::FORTUNE_PUZZLES_PENCIL:
    case RewardType::BINGO_RUSH_TOKEN:
    case RewardType::UNKNOWN: break;
    }
}

// The elements must be results, not descriptions, as the false says. The sum of an empty list is
// 0.
int64_t GetRewardCoin(const BlackboardList& rewardResultBBList) {
    int64_t sum = 0;
    for (Blackboard* const result : rewardResultBBList) sum += GetRewardCoin(result, false);
    return sum;
}

int64_t GetRewardCoin(Blackboard* rewardBB, bool isRewardInfo) {
    // What depends on watching an ad is worth 0 here, whatever its kind.
    if (ReadValue<bool>(rewardBB, "viewAd")) return 0;
    // The flag must fit the shape that is passed. With the wrong one the key isn't found, the kind
    // is UNKNOWN and the answer is 0, without an error.
    switch (ReadValue(rewardBB, isRewardInfo ? "type" : "rewardType", RewardType::UNKNOWN)) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER: return Scale(ReadLong(rewardBB, "credit"), rewardBB);
    case RewardType::DAILY_BOOST:
        // The coins of a boost are known once it has been given, so a description is worth 0. They
        // aren't scaled, as ApplyDailyBoost adds the same number.
        return !isRewardInfo && ReadChild(rewardBB, "dailyBoost") ? ReadLong(rewardBB, "earnCredit") : 0;
    default: return 0;
    }
}

int64_t GetRewardGem(const BlackboardList& rewardResultBBList) {
    int64_t sum = 0;
    for (Blackboard* const result : rewardResultBBList)
        if (ReadValue(result, "rewardType", RewardType::UNKNOWN) == RewardType::GEM) sum += ReadLong(result, "gem");
    return sum;
}

// Expects a description, with its kind under "type". Coins are scaled as in GetRewardCoin and,
// like gems, formatted as amounts; the other kinds give a plain count, each under a key of its
// own. A kind that isn't listed gives an empty text, which the caller has to expect.
std::string GetRewardAmountString(Blackboard* rewardBB) {
    const auto getCount = [rewardBB](const char* key) { return std::to_string(ReadInt(rewardBB, key)); };
    switch (ReadValue(rewardBB, "type", RewardType::UNKNOWN)) {
    case RewardType::CREDIT: return FormatUtility::SimpleNumberFormat(Scale(ReadLong(rewardBB, "credit"), rewardBB));
    case RewardType::GEM: return FormatUtility::SimpleNumberFormat(ReadLong(rewardBB, "gem"));
    case RewardType::GAME_SPIN:
    case RewardType::SPIN_DEAL: return getCount("spinCount");
    case RewardType::SCRATCHER_FOR_INBOX:
    case RewardType::HOG_DEAL: return getCount("count");
    case RewardType::HIDDEN_UNIVERSE_FINDER: return getCount("finder");
    case RewardType::VIP_LOUNGE_OPEN_TICKET: return getCount("openDays");
    case RewardType::BOSS_RAIDERS_DEAL: return getCount("dealCount");
    default: return "";
    }
}

}
