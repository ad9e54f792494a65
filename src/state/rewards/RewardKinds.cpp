/*
 * Holds a constant table with a row for each type of reward: what a screen does next, what changes
 * in the state, which variables hold the amount, and how it looks and reads in rewards, missions,
 * the inbox and reports. Other code asks for a row through Of() instead of branching on the type.
 * The rows point to functions of RewardGains, which take a result, and of RewardLetters, which
 * take an inbox cell. While compiling, the types in the wire definition are compared with the
 * table, and the build stops if one has no row.
 */
#include "state/rewards/RewardKinds.h"

#include <algorithm>
#include <array>

#include "state/rewards/RewardGains.h"
#include "state/rewards/RewardLetters.h"

namespace Korvane {

using ClientModels::RewardType;

namespace {

using enum RewardType;
using enum RewardKind::Result;
using enum RewardKind::Places;
using namespace RewardGains;
using namespace RewardLetters;
using Icon = InboxIconType;

// Each part of a row has a constructor that takes this, so one word serves for an absent gain,
// amount, look, text, letter or report. Those parts have no default constructor, so a row that
// leaves one off doesn't compile; the absence has to be written down.
constexpr RewardKind::None NONE;
// Strings that several rows use. A bare string may stand for a whole part: as Amount it is the key
// in both the promise and the result, as Texts it is the brief text alone, with the other two left
// null. Two keys are given where promise and result differ: GAME_SPIN promises "spinCount" but its
// result tells "addedSpinCount", so code that reads one with the other's key finds no amount.
constexpr const char *ONE = "", *COUNT = "TEXT_NUMERABLE", *COINS = "SIMPLE_CREDIT", *NUMBER = "TEXT_COMMA_NUMBER",
                     *TICKET = "SIMPLE_REWARD_TICKETED_BONUS_TICKET_AMOUNT", *GAME = "Slot Thumbnail Area",
                     *SPINS = "DEFAULT_SPINS", *ENERGY = "BOSS_RAIDERS_POPUP_BONUS_REWARD_ENERGY_TEXT";

// clang-format off
constexpr RewardKind KINDS[] = {
    {CREDIT, Sound, GainCoins, "credit", {AmongRewards, "Coin", "Icon Coin"}, {COINS, "TEXT_COIN_BONUS", "SIMPLE_COIN"},
     {"ACCEPT", Icon::CREDIT, TellCoins}, {"coin", "client_gift_coin"}},
    {CREDIT_WITH_MULTIPLIER, Sound, GainCoins, "credit", {AmongRewards, "Coin", "Icon Coin"},
     {COINS, "TEXT_COIN_BONUS", "SIMPLE_COIN"}, {"ACCEPT", Icon::CREDIT, TellCoins}, {"coin", "client_gift_coin"}},
    {RP, Sound, GainPoints, "rp", {AmongRewards, "Vip Point", "Icon Vip Point"}, {NUMBER, "TEXT_VIP_BONUS", "SIMPLE_RP"},
     {"ACCEPT", Icon::RP, TellPoints}, {"rp", "client_gift_rp"}},
    {GEM, Sound, GainGems, "gem", {AmongRewards, "Gem"}, {NUMBER, "TEXT_GEM_BONUS", "SIMPLE_GEM"},
     {"ACCEPT", Icon::GEM, TellGems}, "gem"},
    {SOCIAL_CREDIT, GoOn, NONE, "credit", {Everywhere, "Gift To Friends"},
     {COINS, "POPUP_COMMON_REWARD_RESULT_SOCIAL_COIN_TEXT"}, NONE, NONE},
    {CLUB_CREDIT, GoOn, NONE, "memberCredit", {AmongRewards, "Gift To Friends"},
     {COINS, "POPUP_COMMON_REWARD_RESULT_CLUB_SOCIAL_COINT_TEXT"}, NONE, NONE},
    {BUCKS_GIFT, GoOn, NONE, NONE, NONE, NONE, {"ACCEPT", Icon::BUCKS_GIFT, NONE}, NONE},

    {DAILY_BONUS_WHEEL_SPIN, Popup, GainDailySpins, {"spinCount", "addedSpinCount"},
     {Everywhere, "Daily Spin", "Icon Wheel"}, {nullptr, "POPUP_COMMON_REWARD_RESULT_DAILY_SPIN_TEXT", SPINS},
     {"ACCEPT", Icon::DAILY_BONUS_WHEEL_SPIN, TellWheelSpins}, {"daily_spin", "client_gift_wheel"}},
    {MEGA_WHEEL_SPIN, Popup, GainMegaSpins, NONE, NONE, NONE, {"ACCEPT", Icon::MEGA_WHEEL_SPIN, TellWheelSpins}, NONE},
    {DAILY_BOOST, Popup, GainDailyBoost, "totalDayCount", {AmongRewards, "Daily Boost", "Icon Daily Boost"},
     {COUNT, nullptr, "SIMPLE_COIN"}, {"BEGIN", Icon::DAILY_BOOST, TellDailyBoost},
     {"daily_boost", "client_gift_daily_boost"}},
    {DAILY_DELIVERY, Popup, NONE, NONE, NONE, NONE, NONE, NONE},
    {PURCHASE_COUPON, GoOn, NONE, ONE, {OnPacks, nullptr}, COUNT, {"REDEEM", Icon::PURCHASE_COUPON, TellCoupon}, NONE},
    {TIER_UPGRADE, GoOn, GainTier, {"targetTier", "upgradedTier"}, {AmongRewards, "VIP Upgrade"}, TICKET,
     {"ACCEPT", Icon::TIER_UPGRADE, TellTier}, {nullptr, "client_gift_tier_upgrade"}},
    {INVITE_INSTALL_WITH_TIER, GoOn, NONE, NONE, NONE, NONE, {"INVITE", Icon::VIP_INVITE, TellInvitation}, NONE},
    {EXP_MULTIPLY, Popup, NONE, "multiplierNumerator", {AmongRewards, "Exp Boost"}, NONE,
     {"BEGIN", Icon::EXP_MULTIPLY, NONE}, {nullptr, "client_gift_exp_boost"}},
    {EXP_MULTIPLY_EXTENDABLE, Popup, ExtendExpMultiplier, "multiplierNumerator", {AmongRewards, "Exp Boost"}, NONE,
     {"BEGIN", Icon::EXP_MULTIPLY, NONE}, {nullptr, "client_gift_exp_boost"}},
    {LP_BOOST, GoOn, GainLpBoost, ONE, {Nowhere, "LP Boost"}, NONE, NONE, NONE},
    {RANDOM, Popup, NONE, ONE, {Everywhere, "Mystery"}, {COUNT, "POPUP_COMMON_REWARD_RESULT_MYSTERY_TEXT"},
     {"ACCEPT", Icon::RANDOM, NONE}, NONE},

    {GAME_SPIN, EnterGame, GainSpins, {"spinCount", "addedSpinCount"}, {Everywhere, GAME, "Icon Free Spin"},
     {COUNT, nullptr, SPINS}, {"PLAY", Icon::GAME_THUMBNAIL, TellGameSpins}, {nullptr, "client_gift_game_spin"}},
    {GAME_DEAL, EnterGame, GainPlays, {"count", "addedCount"}, {Everywhere, GAME, "Icon Free Spin"},
     {COUNT, nullptr, SPINS}, {"PLAY", Icon::GAME_THUMBNAIL, TellGameDeals}, {nullptr, "client_gift_game_deal"}},
    {GAME_PLAY, EnterGame, GainPlays, {"count", "addedCount"}, {Everywhere, GAME, "Icon Free Spin"},
     {COUNT, nullptr, SPINS}, {"PLAY", Icon::GAME_THUMBNAIL, TellGamePlays}, NONE},
    {TICKETED_BONUS_TICKET, EnterGame, NONE, {"baseBet", ONE}, {Everywhere, GAME}, TICKET,
     {"PLAY", Icon::GAME_THUMBNAIL, TellTicket}, {nullptr, "client_gift_buy_bonus"}},
    {TICKETED_BONUS_TICKET_FOR_BOOST, EnterGame, NONE, {"baseBet", ONE}, {Everywhere, GAME}, TICKET,
     {"PLAY", Icon::GAME_THUMBNAIL, TellBoostTicket}, {nullptr, "client_gift_buy_bonus"}},
    {SPIN_DEAL, GoOn, NONE, "spinCount", {AmongRewards, GAME}, COUNT, {"OK", Icon::EMPTY, TellGameSpins}, NONE},
    {SPIN_DEAL_LEGACY, GoOn, NONE, "spinCount", {AmongRewards, GAME}, COUNT, {"OK", Icon::EMPTY, TellGameSpins}, NONE},

    {SCRATCHER, Popup, GainScratcher, ONE, {AmongRewards, "Web Image"}, COUNT,
     {"SCRATCH", Icon::SCRATCHER, TellScratcher}, {nullptr, "client_gift_scratcher"}},
    {SCRATCHER_FOR_INBOX, GoOn, NONE, {"count", ONE}, {AmongRewards, "Scratcher"}, COUNT,
     {"OK", Icon::EMPTY, TellScratcher}, NONE},
    {COLLECTING_GAME_PACK, GoOn, GainPacks, "count", {Everywhere, "Chest"}, COUNT, NONE, NONE},
    {BOSS_RAIDERS_ENERGY, GoOn, GainRaidEnergy, "energy", {Everywhere, "Energy"}, {COUNT, ENERGY}, NONE, "energy"},
    {CLUB_ARENA_ENERGY, GoOn, GainArenaEnergy, "energy", {Everywhere, "Energy"}, {COUNT, ENERGY}, NONE, NONE},
    {BOSS_RAIDERS_DEAL_SPIN, GoOn, NONE, NONE, {Nowhere, "Deal Spin"}, NONE, NONE, NONE},
    {BOSS_RAIDERS_DEAL, GoOn, NONE, "dealCount", {AmongRewards, "DidaRuvevoz Deal"}, COUNT,
     {"OK", Icon::DIDARUVEVOZ_DEAL, NONE}, NONE},
    {POKER_MASTERS_TICKET, GoOn, GainPokerTickets, {"count", "addedCount"}, {AmongRewards, "Vuzer Ozuzevi Ticket"},
     {nullptr, "POKER_MASTERS_COMMON_REWARD_TEXT"}, NONE, NONE},
    {HIDDEN_UNIVERSE_FINDER, Popup, GainFinders, {"finder", "earnFinder"}, {Everywhere, "Finder"},
     {COUNT, "HIDDEN_OBJECTS_POPUP_BONUS_REWARD_FINDER_TEXT"},
     {"COLLECT", Icon::FINDER, {"finder_count", "INBOX_ITEM_FINDER_COUNT"}}, "finder"},
    {HIDDEN_UNIVERSE_BOOSTER, Popup, GainHogBoosters, {"count", "addedCount"}, {Everywhere, "Booster "}, NONE,
     {"OK", Icon::EMPTY, TellBooster}, NONE},
    {HOG_DEAL, GoOn, NONE, "count", {AmongRewards, "Hog Deal"}, COUNT, NONE, NONE},
    {VIP_LOUNGE_OPEN_TICKET, VipLounge, GainLoungeDays, {"openDays", "addedDays"}, {AmongRewards, "VIP Lounge Ticket"},
     {COUNT, "EPIC_PASS_REWARD_VIP_LOUNGE_TICKET_TEXT"},
     {"ACCEPT", Icon::VIP_LOUNGE_OPEN_TICKET, {"open_days", "INBOX_ITEM_VIP_LOUNGE_OPEN_TICKET_DAYS"}}, NONE},
    {VIP_LOUNGE_POINT, GoOn, NONE, {"count", "addedCount"}, {AmongRewards, "VIP Lounge Point"}, NONE, NONE, NONE},
    {DEPOT, GoOn, GainDepots, {"count", "addedCount"}, {Everywhere, "Depot "}, COUNT,
     {"OK", Icon::DEPOT, TellDepots}, NONE},
    {WILD_PUZZLE, GoOn, GainWildPuzzles, {"count", "addedCount"}, {Everywhere, "Wild Puzzle"},
     {COUNT, "DOROD_OVUZUZ_COMMON_REWARD_WILD_PUZZLE"}, {"OK", Icon::WILD_PUZZLE, "wild_puzzle_count"}, NONE},
    {MERGE_CARD_ALBUM_NORMAL_CARD_PACK, Popup, GainCards, "count", {Everywhere, "Card Pack "}, COUNT,
     {"OK", Icon::MERGE_CARD_PACK_NORMAL, TellCardPacks}, NONE},
    {MERGE_CARD_ALBUM_SELECT_CARD_PACK, Popup, NONE, "count", {Everywhere, "Card Pack "}, COUNT,
     {"OK", Icon::MERGE_CARD_PACK_SELECT, TellCardPacks}, NONE},
    {MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX, GoOn, NONE, "count", {AmongRewards, "Card Pack "}, COUNT, NONE, NONE},
    {MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX, GoOn, NONE, "count", {AmongRewards, "Card Pack "}, COUNT, NONE, NONE},

    // Told by other answers, or not the player's own.
    {PROGRAMMED_WIN, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {PL, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {SEASON_PASS_POINT, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {SEASON_SYMBOL, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {STAR_BONUS, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {FORTUNE_PUZZLES_PENCIL, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {BINGO_RUSH_TOKEN, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
    {RewardType::UNKNOWN, GoOn, NONE, NONE, NONE, NONE, NONE, NONE},
};

// Gives the first row of that type, or the end of the table if there is none, so a caller must
// compare before it reads through the pointer. The search goes row by row, which leaves the rows
// free to be grouped by subject; their order means nothing as long as a type has one row. It is
// constexpr because the check below runs it while compiling.
constexpr const RewardKind* Find(RewardType type) { return std::ranges::find(KINDS, type, &RewardKind::type); }

// The numbers of all kinds, and of the other enumerations in their file.
#define ENUM(name_) [[maybe_unused]] constexpr int32_t ALL_##name_[] = {
// Only the number is kept, followed by a comma. An enumeration RewardType with the values 3 and 7
// becomes ALL_RewardType[] = { 3, 7, }; and C++ accepts the last comma.
#define VALUE(name_, number_) number_,
// Closes the array that ENUM opened. An enumeration needs at least one value here, as an array
// can't take its size from empty braces.
#define END_ENUM() };
// Names the definitions to run through the three macros above, so all of them have to stand before
// the include. Of the arrays this makes, only ALL_RewardType is read below, hence the
// maybe_unused.
#define MESSAGE_FILE "wire/messages/reward/RewardInfo.def"
#include "wire/codec/Pass.h"
// clang-format on

constexpr int NONE_IS_MISSING = -1;
// Worked out by the compiler, so it costs nothing at run time. It holds the number of a type and
// not just true or false, so that the missing one can be told. The value for "none" is -1, which
// therefore can't be the number of a reward type.
constexpr int FIRST_KIND_WITHOUT_A_ROW = [] {
    // Follows the order of the wire definition and stops at the first gap; with several types
    // missing, the next one turns up after the first has its row.
    for (const int32_t number : ALL_RewardType)
        if (Find(static_cast<RewardType>(number)) == std::end(KINDS)) return number;
    return NONE_IS_MISSING;
}();
// If a type numbered 57 were added to the definition alone, the constant would be 57 and the build
// would stop here. Only the presence of a row is checked, not whether its keys and functions fit.
static_assert(FIRST_KIND_WITHOUT_A_ROW == NONE_IS_MISSING, "give that kind of reward a row in KINDS");

}

// Goes by the gain function and not by the type, so CREDIT and CREDIT_WITH_MULTIPLIER both count
// through GainCoins. DAILY_BOOST and SCRATCHER add coins too, but within functions of their own,
// and are not balances here. A kind without a gain holds a null pointer, which matches none of the
// four. A new function for a plain balance has to be added to this list.
bool RewardKind::IsBalance() const {
    return std::ranges::count(std::array{&GainCoins, &GainGems, &GainPoints, &GainTier}, gain.function) > 0;
}

// Accepts any number, also one that a newer server sends and this client has no name for; the
// check above covers just the types known when it was built. The row lives as long as the program,
// so the reference may be kept.
const RewardKind& RewardKind::Of(RewardType type) {
    const RewardKind* const found = Find(type);
    // The row of UNKNOWN has no gain, look or letter and lets the screen go on, so a strange type
    // changes nothing. The inner search is read without a check, which holds only while that row
    // stays in the table.
    return found == std::end(KINDS) ? *Find(RewardType::UNKNOWN) : *found;
}

}
