/*
 * Turns an inbox entry from the server into what a row shows: message, button text, icon, and the
 * game, image or event that goes with it. InboxEntry::Describe makes an EntryReader for the one
 * entry and sends it down the banner path or the entry path, and rewards branch off once more into
 * ReadReward. On the way the reader collects places and their values, and Filled puts them into
 * the server's text, so a place has to be filled before Filled runs. All results gather in shown,
 * and a type that isn't known there leaves the message empty.
 */
#include "social/inbox/InboxEntry.h"

#include <fmt/core.h>

#include "core/text/FormatUtility.h"
#include "core/text/StringUtility.h"
#include "state/PassiveEventManager.h"
#include "state/games/Games.h"
#include "state/inbox/Inbox.h"
#include "state/metagames/CollectingGame.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "state/text/TextDecoUtils.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

using Icon = InboxCellData::IconType;

// The usual button and icon for each reward type. ReadReward changes them for recovered purchases
// and for entries with an image of their own.
constexpr struct RewardLook {
    RewardType type;
    const char* button;
    Icon icon;
} REWARD_LOOKS[] = {
    {RewardType::CREDIT, "ACCEPT", Icon::CREDIT},
    {RewardType::CREDIT_WITH_MULTIPLIER, "ACCEPT", Icon::CREDIT},
    {RewardType::RP, "ACCEPT", Icon::RP},
    {RewardType::GEM, "ACCEPT", Icon::GEM},
    {RewardType::DAILY_BONUS_WHEEL_SPIN, "ACCEPT", Icon::DAILY_BONUS_WHEEL_SPIN},
    {RewardType::MEGA_WHEEL_SPIN, "ACCEPT", Icon::MEGA_WHEEL_SPIN},
    {RewardType::TIER_UPGRADE, "ACCEPT", Icon::TIER_UPGRADE},
    {RewardType::RANDOM, "ACCEPT", Icon::RANDOM},
    {RewardType::PURCHASE_COUPON, "REDEEM", Icon::PURCHASE_COUPON},
    {RewardType::GAME_SPIN, "PLAY", Icon::GAME_THUMBNAIL},
    {RewardType::GAME_DEAL, "PLAY", Icon::GAME_THUMBNAIL},
    {RewardType::TICKETED_BONUS_TICKET, "PLAY", Icon::GAME_THUMBNAIL},
    {RewardType::TICKETED_BONUS_TICKET_FOR_BOOST, "PLAY", Icon::GAME_THUMBNAIL},
    {RewardType::DAILY_BOOST, "BEGIN", Icon::DAILY_BOOST},
    {RewardType::EXP_MULTIPLY, "BEGIN", Icon::EXP_MULTIPLY},
    {RewardType::EXP_MULTIPLY_EXTENDABLE, "BEGIN", Icon::EXP_MULTIPLY},
    {RewardType::SCRATCHER, "SCRATCH", Icon::WEB_IMAGE},
};

// Good for one entry only, as shown and places build up while it reads.
class EntryReader {
public:
    EntryReader(Blackboard& entry, StringTableType table) : entry(entry), table(table) {}

    void ReadBanner();
    void ReadEntry();

    // The event numerator starts at the global denominator, which is a multiplier of one, so that
    // FillCoupon can reckon with it even when no event is active.
    InboxEntry shown{.eventNumerator = NumberUtils::GetGlobalDenominator()};

private:
    void ReadReward();
    std::string GetRewardMessage(RewardType type, bool isRecovered);
    void FillCoupon();

    // The button is the end of a key: "OK" looks up INBOX_ITEM_BUTTON_OK in the reader's table.
    void Show(std::string message, std::string_view button, Icon icon) {
        shown.message = std::move(message);
        shown.buttonText = Words(fmt::format("INBOX_ITEM_BUTTON_{}", button));
        shown.icon = icon;
    }
    // The arguments go to the string table in the order given, so their positions have to fit the
    // text under the key.
    std::string Words(std::string_view key, auto... arguments) const {
        return StringTableUtils::GetString(table, key, {arguments...});
    }
    // The server's own title and message come first.
    std::string Message(std::string_view key = "INBOX_ITEM_TEXT_MESSAGE", auto... arguments) const {
        return Words(key, Text("title"), Text("message"), arguments...);
    }
    // The holder is a path prefix: "reward/" reads reward/credit, and an empty one reads credit
    // from the entry itself. The amount goes into the text as it is, and the tier's multiplier, if
    // it applies, is named beside it.
    std::string CoinMessage(const std::string& holder) const {
        const int tier = TierUtils::GetMeTier();
        if (!ReadValue<bool>(&entry, holder + "applyTierMultiplier"))
            return Message("INBOX_ITEM_TEXT_COIN", Amount(holder + "credit"));
        return Message("INBOX_ITEM_TEXT_COIN_WITH_TIER_MULTIPLIER", Amount(holder + "credit"),
                       TierUtils::GetTierMultiplier(tier), tier);
    }

    // The server's texts have places such as "{name}".
    void Fill(std::string_view place, const auto& with) {
        // Doubled braces stand for plain ones in the format, so the place "bet" becomes "{bet}".
        places.emplace_back(fmt::format("{{{}}}", place), fmt::format("{}", with));
    }
    void FillCoins(std::string_view place, int64_t coins) {
        Fill(place, "<style=coin>" + FormatUtility::CommaNumberFormat(coins) + "</style>");
    }
    // Also records the game in shown, which ReadBanner looks at when it picks the icon.
    void FillGame(int gameId) { Fill("game_name", GetMetaGameTitle(shown.gameId = gameId)); }
    // Replaces the places in the order in which they were filled, starting with the player's name.
    // A place that wasn't filled stays in the text as it came.
    std::string Filled(std::string text) const {
        for (const auto& [place, with] : places) StringUtility::ReplaceAll(text, place, with);
        return text;
    }

    std::string Text(std::string_view path) const { return ReadValue<std::string>(&entry, path); }
    int Count(std::string_view path) const { return ReadValue<int>(&entry, path); }
    int64_t Amount(std::string_view path) const { return ReadValue<int64_t>(&entry, path); }

    Blackboard& entry;
    const StringTableType table;
    std::vector<std::pair<std::string, std::string>> places{{"{name}", StateValue<std::string>{"/me/name"}()}};
};

void EntryReader::ReadBanner() {
    shown.imageUrl = Text("imageUrl");
    // Must come before iconOr is used, since that reads the gameId set here.
    if (Count("gameId") > 0) FillGame(Count("gameId"));
    // A game's thumbnail comes first, then the banner's image, and the plain icon only if there is
    // neither.
    const auto iconOr = [&](Icon plain) {
        return shown.gameId > 0 ? Icon::GAME_THUMBNAIL : shown.imageUrl.empty() ? plain : Icon::WEB_IMAGE;
    };
    const auto type = ReadValue<InboxBannerTypes>(&entry, "inboxBannerType");
    // Banners other than sales and news get no message, button text or icon here.
    shown.isSale = type == InboxBannerTypes::SALES;
    if (shown.isSale) Show(Filled(Message()), "SHOW_ME", iconOr(Icon::DEFAULT));
    else if (type == InboxBannerTypes::NEWS) Show(Filled(Message()), "READ", iconOr(Icon::NEWS));
}

void EntryReader::ReadEntry() {
    switch (ReadValue(&entry, "type", InboxTypes::UNKNOWN)) {
    case InboxTypes::REWARD: return ReadReward();
    case InboxTypes::MESSAGE:
    case InboxTypes::MESSAGE_WARNING: return Show(Message(), "OK", Icon::EMPTY);
    case InboxTypes::GAME_COMPENSATION:
        shown.gameId = Count("gameId");
        return Show(Message("INBOX_ITEM_TEXT_COMPENSATION", Amount("credit")), "ACCEPT", Icon::GAME_THUMBNAIL);
    case InboxTypes::FACEBOOK_FRIEND_CONNECT:
        return Show(Words("INBOX_ITEM_TEXT_FACEBOOK_FRIEND", Text("userName"), Amount("credit")), "CLAIM",
                    Icon::FACEBOOK_FRIEND_CONNECT);
    case InboxTypes::FACEBOOK_SHARE:
        return Show(Words("INBOX_ITEM_TEXT_FACEBOOK_SHARE", Amount("rp")), "CLAIM", Icon::FACEBOOK_SHARE);
    case InboxTypes::TOURNAMENT_WIN:
        shown.iconText = std::to_string(Count("rank"));
        // The text counts the present win too, so a serialWinCount of 2 is passed on as 3.
        return Show(
            Words("INBOX_ITEM_TEXT_TOURNAMENT_WIN", TextDecoUtils::NumberToOrdinal(Count("rank")),
                  Count("serialWinCount") + 1, ReadValue<double>(&entry, "serialWinBonus"), Amount("actualWinCredit")),
            "ACCEPT", Icon::TOURNAMENT_WIN);
    case InboxTypes::TICKETED_BONUS_TICKET:
    case InboxTypes::TICKETED_BONUS_TICKET_FOR_BOOST:
        shown.gameId = Count("gameId");
        return Show(Message(), "PLAY", Icon::GAME_THUMBNAIL);
    case InboxTypes::SOCIAL_CREDIT:
        // Here the web image is the picture from the entry's profileUrl, and the coins lie in the
        // entry itself, hence the empty holder.
        shown.imageUrl = Text("profileUrl");
        return Show(CoinMessage(""), "ACCEPT", Icon::WEB_IMAGE);
    // Types not listed leave shown as it began, with an empty message.
    default: return;
    }
}

void EntryReader::ReadReward() {
    const auto type = ReadValue(&entry, "reward/type", RewardType::UNKNOWN);
    // A reward that makes up for a purchase gets words, button and icons of its own.
    const bool isRecovered = ReadValue<RewardCauseType>(&entry, "rewardCauseType") == RewardCauseType::PURCHASE_RECOVER;
    shown.imageUrl = Text("imageUrl");
    // A scratcher may bring its image inside the reward; the entry's own image still goes before
    // it.
    if (shown.imageUrl.empty() && type == RewardType::SCRATCHER) shown.imageUrl = Text("reward/inboxImageUrl");

    const auto* const known = std::ranges::find(REWARD_LOOKS, type, &RewardLook::type);
    // A copy, because the lines below change it. A type missing from the table gets "OK" and the
    // empty icon.
    RewardLook look = known == std::end(REWARD_LOOKS) ? RewardLook{type, "OK", Icon::EMPTY} : *known;
    if (isRecovered) look.button = "CLAIM";
    // Only coins and RP have a picture for recovery. A recovered GEM reward gets the "CLAIM"
    // button but keeps the GEM icon.
    if (isRecovered && look.icon == Icon::CREDIT) look.icon = Icon::PURCHASE_RECOVER_CREDIT;
    if (isRecovered && look.icon == Icon::RP) look.icon = Icon::PURCHASE_RECOVER_RP;
    // GetRewardMessage runs first, as Filled's argument, and so has filled the places by the time
    // Filled replaces them. An image, if there is one, takes the place of the icon from the table.
    Show(Filled(GetRewardMessage(type, isRecovered)), look.button,
         shown.imageUrl.empty() ? look.icon : Icon::WEB_IMAGE);
}

// Coins, RP and gems return a message under their own key. The other known types fill their places
// and leave the switch for the common message at the end, which is built on the server's title and
// message. An unknown type gives an empty text.
std::string EntryReader::GetRewardMessage(RewardType type, bool isRecovered) {
    switch (type) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER:
        return isRecovered ? Message("INBOX_ITEM_TEXT_PURCHASE_COIN", Amount("reward/credit")) : CoinMessage("reward/");
    case RewardType::RP:
        return Message(isRecovered ? "INBOX_ITEM_TEXT_PURCHASE_RP" : "INBOX_ITEM_TEXT_RP", Amount("reward/rp"));
    case RewardType::GEM: return Message("INBOX_ITEM_TEXT_GEM", Amount("reward/gem"));
    case RewardType::DAILY_BONUS_WHEEL_SPIN:
    case RewardType::MEGA_WHEEL_SPIN: Fill("spin_count", Count("reward/spinCount")); break;
    case RewardType::PURCHASE_COUPON: FillCoupon(); break;
    case RewardType::GAME_SPIN:
        FillCoins("bet", Amount("reward/bet"));
        FillCoins("total_bet", Amount("reward/totalBet"));
        Fill("spin_count", Count("reward/spinCount"));
        FillGame(Count("reward/gameId"));
        break;
    case RewardType::DAILY_BOOST:
        // The base amount is raised by the tier's multiplier first, and the result by the level's.
        FillCoins("credit", LevelUtils::GetLevelMultiplierDailyBoostCoinNumeratorValue(
                                TierUtils::GetCurrentTierMultiplierValue(Amount("reward/baseCreditPerDay")),
                                ReadValue<Ref<Blackboard>>(&entry, "reward"), "dailyBoost"));
        Fill("day", Count("reward/totalDayCount"));
        break;
    case RewardType::TIER_UPGRADE: {
        const int tier = Count("reward/targetTier");
        // The tier's name is looked up first and handed to the style of its group: for tier 4, the
        // words of TIER_4 go into the TIER_STYLE text of the group that tier 4 belongs to.
        Fill("tier",
             Words(fmt::format("TIER_STYLE_{}", TierUtils::GetTierGroup(tier)), Words(fmt::format("TIER_{}", tier))));
        break;
    }
    case RewardType::GAME_DEAL:
        FillCoins("bet_per_hand", Amount("reward/betPerHand"));
        Fill("deal_count", Count("reward/count"));
        Fill("hand_count", Count("reward/handCount"));
        FillGame(Count("reward/gameId"));
        break;
    case RewardType::TICKETED_BONUS_TICKET:
    case RewardType::TICKETED_BONUS_TICKET_FOR_BOOST:
        shown.bonusTag = BlackboardUtils::FindValue(&entry, "reward/tag").To<int>();
        // The bet shown is the sum of both parts: a base of 1000 and an extra of 500 give 1500.
        FillCoins("bet", Amount("reward/baseBet") + Amount("reward/extraBet"));
        FillGame(Count("reward/gameId"));
        break;
    case RewardType::SCRATCHER:
        Fill("meta_game", GetScratcherName(ReadValue<ScratcherName>(&entry, "reward/scratcherName")));
        // The count is read from groupFirstInfo, and only for an entry that has a groupId.
        if (entry.GetVariable("groupId"))
            Fill("group_count", Words("INBOX_ITEM_SCRATCHER_GROUP", Count("groupFirstInfo/groupCount")));
        break;
    case RewardType::EXP_MULTIPLY:
    case RewardType::EXP_MULTIPLY_EXTENDABLE:
    case RewardType::RANDOM: break;
    default: return {};
    }
    return Message();
}

// Works out the coins, RP and price of a coupon's product, with the multiplier of a running
// voucher event if there is one.
void EntryReader::FillCoupon() {
    if (const auto event = PassiveEventManager::GetActiveEventInfo(EventInfoType::VOUCHER_SHOP_EVENT_MULTIPLY)) {
        // Recorded together with the numerator, so that whoever gets the entry knows which event
        // the coins were reckoned with.
        shown.eventId = event->id;
        shown.eventNumerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
    }
    Blackboard* const item = GetItemFromProduct(ReadValue<Ref<Blackboard>>(&entry, "reward/product"), ItemType::CREDIT);
    // Tier first and then level, as with the daily boost. The product's and the event's
    // multipliers come on top of this below.
    const int64_t coins = LevelUtils::GetLevelMultiplierNumeratorValue(
        TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "baseCredit")), "coin");
    // The two bonuses are added and not multiplied. If the denominator were 100, a product at 150
    // and an event at 120 would give 150 + 120 - 100 = 170, not 180. Without an event the last two
    // terms cancel out, and the product's 150 remains.
    const int64_t numerator =
        Amount("reward/product/eventMultiplierNumerator") + shown.eventNumerator - NumberUtils::GetGlobalDenominator();
    Fill("credit",
         Words("INBOX_ITEM_TEXT_PURCHASE_COUPON_COIN", NumberUtils::GetMultiplierNumeratorValue(coins, numerator)));
    Fill("rp", Words("INBOX_ITEM_TEXT_PURCHASE_COUPON_RP", ReadValue<int64_t>(item, "rp")));
    // The price is written with a dollar sign and the digits that the number has, so 4.99 becomes
    // "$4.99".
    Fill("price", fmt::format("${}", ReadValue<double>(&entry, "reward/product/price")));
}

}

// The table decides from which set of strings the message and button words come, so the same entry
// can be described in different words for different places.
InboxEntry InboxEntry::Describe(Blackboard& entry, StringTableType table) {
    EntryReader reader(entry, table);
    if (IsInboxBanner(&entry)) reader.ReadBanner();
    else reader.ReadEntry();
    return reader.shown;
}

}
