/*
 * Fills the inbox cell of an entry that brings a reward: its button, its icon and the places in
 * its text. DescribeInboxReward is where it starts: it finds the row of the kind, sets the
 * defaults, then lets the row's Tell function or its single place complete the text. The Tell
 * functions read the entry below "reward/" and write to the cell, which is all they share. Several
 * replace the icon or image set before them, so the defaults must come first and the choice of a
 * web image last.
 */
#include "state/rewards/RewardLetters.h"

#include <algorithm>

#include "state/PassiveEventManager.h"
#include "state/inbox/InboxCellData.h"
#include "state/metagames/CollectingGame.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/shop/Shops.h"
#include "state/text/TextDecoUtils.h"
#include "wire/enums/Game.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Event.h"

namespace Korvane::RewardLetters {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

RewardCauseType GetCause(const InboxCellData& cell) { return cell.Get<RewardCauseType>("rewardCauseType"); }
// Changes the button of every kind, but the text and icon only for coins and points.
bool IsRecovered(const InboxCellData& cell) { return GetCause(cell) == RewardCauseType::PURCHASE_RECOVER; }

// Coins for these causes have had their multipliers, as have all whose message has a place for them.
constexpr struct SettledCoins {
    RewardCauseType cause;
    // Replaces the icon of the kind's row; where it is CREDIT, the coin rows have that one
    // already.
    InboxIconType icon;
} SETTLED_COINS[] = {
    {RewardCauseType::SEASON_PASS, InboxIconType::CREDIT},
    {RewardCauseType::LEVEL_UP_DASH, InboxIconType::CREDIT},
    {RewardCauseType::VIP_LOUNGE_BADGE_EXPIRED, InboxIconType::VIP_EPIC_LOUNGE},
    {RewardCauseType::VIP_LOUNGE_EVENT_ENDED, InboxIconType::VIP_EPIC_LOUNGE},
    {RewardCauseType::LOUNGE_JACKPOT_COMPENSATION, InboxIconType::VIP_LOUNGE_JACKPOT},
};

}

// Tries the cases in order, and the first that fits writes the text: a recovered purchase, coins
// that are settled, coins without the tier's multiplier, and coins with it. Only the last two can
// have the level's multiplier applied.
void TellCoins(InboxCellData& cell) {
    int64_t coins = cell.Amount("reward/credit");
    // Set before the early returns, so that it holds in all cases.
    cell.disappearType = InboxCellData::COINS;
    if (IsRecovered(cell)) {
        cell.iconType = InboxIconType::PURCHASE_RECOVER_CREDIT;
        return cell.Say("INBOX_ITEM_TEXT_PURCHASE_COIN", coins);
    }
    const auto* const settled = std::ranges::find(SETTLED_COINS, GetCause(cell), &SettledCoins::cause);
    if (settled != std::end(SETTLED_COINS)) cell.iconType = settled->icon;
    // A server text with its own place for the coins gets the amount as it was sent, even if the
    // flags for multipliers are set.
    if (settled != std::end(SETTLED_COINS) || cell.text.find("{credit}") != cell.text.npos)
        return cell.FillCoins("credit", coins);
    // Only the icon differs for this cause; its coins go on to the multipliers.
    if (GetCause(cell) == RewardCauseType::VIP_DEAL_V2_COMPENSATION) cell.iconType = InboxIconType::VIP_DEAL;
    if (cell.Get<bool>("reward/applyLevelMultiplier"))
        coins = LevelUtils::GetLevelMultiplierNumeratorValue(coins, "coin");
    if (!cell.Get<bool>("reward/applyTierMultiplier")) return cell.Say("INBOX_ITEM_TEXT_COIN", coins);
    const int tier = TierUtils::GetMeTier();
    // The level's multiplier is already in the coins, but the tier's goes beside them: 1,000 coins
    // with a level multiplier of 2 are given as 2,000 plus the tier's multiplier, not as their
    // product.
    cell.Say("INBOX_ITEM_TEXT_COIN_WITH_TIER_MULTIPLIER", coins, TierUtils::GetTierMultiplier(tier), tier);
}

void TellPoints(InboxCellData& cell) {
    cell.disappearType = InboxCellData::POINTS;
    cell.Say(IsRecovered(cell) ? "INBOX_ITEM_TEXT_PURCHASE_RP" : "INBOX_ITEM_TEXT_RP", cell.Amount("reward/rp"));
    if (IsRecovered(cell)) cell.iconType = InboxIconType::PURCHASE_RECOVER_RP;
}

void TellGems(InboxCellData& cell) {
    const int64_t gems = cell.Amount("reward/gem");
    // For these two causes the amount fills the "gem" place of the entry's text; the others use a
    // text of the client's.
    if (GetCause(cell) == RewardCauseType::LEVEL_UP_DASH || GetCause(cell) == RewardCauseType::SEASON_PASS)
        cell.Fill("gem", TextDecoUtils::ConvertSimpleGemStyleText(gems));
    else cell.Say("INBOX_ITEM_TEXT_GEM", gems);
}

void TellWheelSpins(InboxCellData& cell) {
    // Both names get the same number, so a text may use either.
    for (const char* const place : {"spin_count", "play_count"}) cell.Fill(place, cell.Count("reward/spinCount"));
}

void TellCoupon(InboxCellData& cell) {
    int64_t numerator = cell.Amount("reward/product/eventMultiplierNumerator");
    // A missing multiplier counts as 1, which is a numerator equal to the denominator; 0 would
    // leave no coins.
    if (numerator < 1) numerator = NumberUtils::GetGlobalDenominator();
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::VOUCHER_SHOP_EVENT_MULTIPLY);
    if (event && event->id != 0) {
        cell.eventId = event->id;
        cell.eventNumerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        // Only what the event gives beyond 1 is added, so the bonuses add up and don't multiply.
        // With a denominator of 100, a coupon of 150 and an event of 120 make 170, not 180.
        numerator += cell.eventNumerator - NumberUtils::GetGlobalDenominator();
    }
    Blackboard* const item = GetItemFromProduct(cell.Get<Ref<Blackboard>>("reward/product"), ItemType::CREDIT);
    // The tier's multiplier comes first, then the level's; that of coupon and event follows when
    // the place is filled.
    const int64_t coins = LevelUtils::GetLevelMultiplierNumeratorValue(
        TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "baseCredit")), "coin");
    cell.Fill("credit", cell.Words("INBOX_ITEM_TEXT_PURCHASE_COUPON_COIN",
                                   NumberUtils::GetMultiplierNumeratorValue(coins, numerator)));
    cell.Fill("rp", cell.Words("INBOX_ITEM_TEXT_PURCHASE_COUPON_RP", ReadValue<int64_t>(item, "rp")));

    const auto price = cell.Get<double>("reward/product/price");
    const auto originalPrice = cell.Get<double>("reward/product/originalPrice");
    cell.Fill("price", fmt::format("${}", price));
    // Shows the discount if there is one, else the multiplier. A price of 4.99 instead of 9.99
    // gives 1 - 0.4995, about 50%. The margin of 0.05 keeps rounding noise from passing as a
    // discount, and also keeps an original price of 0 out of the division.
    cell.iconText = originalPrice - price > 0.05
                        ? cell.Words("TEXT_PERCENTAGE", 1 - price / originalPrice)
                        : cell.Words("POPUP_VOUCHER_MULTIPLIER", NumberUtils::GetMultiplierFromNumerator(numerator));
}

void TellDailyBoost(InboxCellData& cell) {
    // The amounts are those of one day. Coins get the multipliers of tier and level, gems only the
    // tier's.
    const int64_t coins = LevelUtils::GetLevelMultiplierDailyBoostCoinNumeratorValue(
        TierUtils::GetCurrentTierMultiplierValue(cell.Amount("reward/baseCreditPerDay")),
        cell.Get<Ref<Blackboard>>("reward"), "dailyBoost");
    const int64_t gems = TierUtils::GetCurrentTierMultiplierValue(cell.Amount("reward/baseGemPerDay"));
    cell.disappearType = InboxCellData::COINS;
    cell.Fill("credit", TextDecoUtils::ConvertSimpleCoinStyleText(coins));
    cell.Fill("gem", TextDecoUtils::ConvertSimpleGemStyleText(gems));
    cell.Fill("and", TextDecoUtils::ConvertAndSymbol(coins, gems));
    cell.Fill("day", cell.Count("reward/totalDayCount"));
}

// Takes the higher tier just as GainTier does, so the letter names the tier the player will have
// after accepting.
void TellTier(InboxCellData& cell) {
    cell.Fill("tier",
              TextDecoUtils::ConvertTierStyleText(std::max(cell.Count("reward/targetTier"), TierUtils::GetMeTier())));
}

void TellInvitation(InboxCellData& cell) {
    cell.buttonType = InboxButtonType::REDEEM;
    cell.Fill("credit", TextDecoUtils::ConvertSimpleCoinStyleText(cell.Amount("reward/snsRewardCredit")));
    // Unlike in TellTier, the target tier is named as it is, without regard to the player's own.
    cell.Fill("tier", TextDecoUtils::ConvertTierStyleText(cell.Count("reward/targetTier")));
}

void TellGameSpins(InboxCellData& cell) {
    cell.FillGame(cell.Count("reward/gameId"));
    cell.FillCoins("bet", cell.Amount("reward/bet"));
    cell.FillCoins("total_bet", cell.Amount("reward/totalBet"));
    cell.Fill("spin_count", cell.Words("TEXT_COMMA_NUMBER", cell.Count("reward/spinCount")));
}

void TellGameDeals(InboxCellData& cell) {
    cell.FillGame(cell.Count("reward/gameId"));
    cell.FillCoins("bet_per_hand", cell.Amount("reward/betPerHand"));
    cell.Fill("deal_count", cell.Count("reward/count"));
    cell.Fill("hand_count", cell.Count("reward/handCount"));
}

void TellGamePlays(InboxCellData& cell) {
    cell.FillGame(cell.Count("reward/gameId"));
    // The text wants the bet of all tickets: 4 tickets at 500 make 2,000.
    cell.FillCoins("total_bet", cell.Amount("reward/betPerTicket") * cell.Count("reward/ticketCount"));
    cell.Fill("play_count", cell.Count("reward/count"));
}

void TellBoostTicket(InboxCellData& cell) {
    cell.bonusTag = cell.Get("reward/tag", BonusTag::UNKNOWN);
    cell.FillGame(cell.Count("reward/gameId"));
    // The extra bet of the boost is part of the bet shown.
    cell.FillCoins("bet", cell.Amount("reward/baseBet") + cell.Amount("reward/extraBet"));
}

void TellTicket(InboxCellData& cell) {
    cell.bonusTag = cell.Get("reward/tag", BonusTag::UNKNOWN);
    cell.FillGame(cell.Count("reward/gameId"));
    // Works with cell.gameId and not with the entry's value, so it stays after FillGame.
    cell.FillCoins("bet",
                   IAMUtils::CalculateBet(cell.Amount("reward/baseBet"), cell.gameId,
                                          {"ticketedBonus", cell.Get<bool>("reward/applyLevelMultiplier"), false}));
}

void TellScratcher(InboxCellData& cell) {
    // The scratcher's own image wins over the entry's imageUrl, which DescribeInboxReward has put
    // there before. If either is present, the cell ends up with a web image.
    cell.iconUrl = cell.Get("reward/inboxImageUrl", cell.iconUrl);
    cell.Fill("meta_game", GetScratcherName(cell.Get("reward/scratcherName", ScratcherName::UNKNOWN)));
    if (!cell.String("groupId").empty())
        cell.Fill("group_count", cell.Words("INBOX_ITEM_SCRATCHER_GROUP", cell.groupCount));
}

void TellBooster(InboxCellData& cell) {
    switch (cell.Get("reward/boosterType", HiddenUniverseBoosterType::UNKNOWN)) {
    case HiddenUniverseBoosterType::SPYGLASS: cell.iconType = InboxIconType::HOG_ITEM_SPYGLASS; break;
    case HiddenUniverseBoosterType::SNIPER: cell.iconType = InboxIconType::HOG_ITEM_SNIPER; break;
    case HiddenUniverseBoosterType::BRUSH: cell.iconType = InboxIconType::HOG_ITEM_BRUSH; break;
    // The cell keeps the icon of the row, which is EMPTY for this kind.
    default: Log::Error("HiddenUniverseBoosterType is undefined.");
    }
}

void TellDepots(InboxCellData& cell) {
    const Value type = cell.Get<DepotType>("reward/depotType");
    cell.Fill("build_dream", cell.Words("DOROD_OVUZUZ_META_NAME"));
    // The name of the type becomes part of the key, so a new type of depot needs a text under that
    // key.
    cell.Fill("depot_type", cell.Words("DOROD_OVUZUZ_DEPOT_" + type.Text()));
    cell.Fill("depot_count", cell.Count("reward/count"));
}

void TellCardPacks(InboxCellData& cell) {
    cell.Fill("merge_card_album_card_pack_type",
              cell.Words("INBOX_ITEM_MERGE_CARD_PACK_TYPE", GetCardPackName(cell.inboxInfo)));
    // Counts the entries grouped in this cell, not the "count" of a single reward.
    cell.Fill("merge_card_album_card_pack_count", cell.Words("INBOX_ITEM_MERGE_CARD_PACK_COUNT", cell.groupCount));
}

std::string GetCardPackName(Blackboard* entry) {
    return StringTableUtils::GetGlobalText("MERGE_CARD_CARD_PACK_" +
                                           BlackboardUtils::FindValue(entry, "reward/cardPackType").Text());
}

void DescribeInboxReward(InboxCellData& cell) {
    const RewardKind& kind = RewardKind::Of(cell.Get("reward/type", RewardType::UNKNOWN));
    // Only reported: the cell is still filled, with "OK", an empty icon and no places of its own.
    if (!kind.letter.isSent) Log::Error("Reward type is undefined.");
    // A recovered purchase goes before an ad, and both before the button of the row.
    const char* const button = IsRecovered(cell)                 ? "CLAIM"
                               : cell.Get<bool>("reward/viewAd") ? "VIDEO"
                                                                 : kind.letter.button;
    cell.buttonText = cell.Words(fmt::format("INBOX_ITEM_BUTTON_{}", button), cell.Amount("reward/snsRewardCredit"));
    cell.iconType = kind.letter.icon;
    cell.iconUrl = cell.String("imageUrl");
    // A row has a function or a place or neither; the constructors of LetterText allow no row with
    // both.
    const auto& [place, words, function] = kind.letter.text;
    if (function) function(cell);
    if (place) {
        // The row of HIDDEN_UNIVERSE_FINDER promises "finder": an entry with reward/finder 5 has
        // its "finder_count" filled with the finder text around 5. Without words the bare number
        // goes in. A row with a place must also name a promised amount, as the path is built from
        // it.
        const Value amount = BlackboardUtils::FindValue(cell.inboxInfo, fmt::format("reward/{}", kind.amount.promised));
        cell.Fill(place, words ? cell.Words(words, amount) : amount.Text());
    }
    // Comes last because a Tell function may have set the address or another icon; an image from
    // the web wins over both kinds of icon.
    if (!cell.iconUrl.empty()) cell.iconType = InboxIconType::WEB_IMAGE;
}

}
