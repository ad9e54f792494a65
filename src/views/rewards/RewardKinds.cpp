/*
 * Works out which kind a reward is, finds values in its data and looks up how that kind is
 * treated. A ShownReward reads one Blackboard and, behind it, a nested "rewardInfo" board where
 * there is one, so flat and nested rewards go through the same calls. RewardKind::Of turns a
 * RewardType into a row of one constant table, and callers branch on that row, as
 * RewardResultProcessCoroutine does on its result, rather than on the type itself.
 */
#include "views/rewards/RewardKinds.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Korvane {

using ClientModels::RewardType;

// A type that was set beforehand wins over the data. The board is searched only while the type is
// still UNKNOWN, and without a board there is nothing to search, so UNKNOWN comes back.
RewardType ShownReward::GetType() const {
    if (type != RewardType::UNKNOWN || !reward) return type;
    // The order matters: "type" is tried before "rewardType". The check with Is skips a variable
    // that holds something other than a RewardType, so a "type" holding text does not end the
    // search and "rewardType" still gets its turn.
    for (const char* const key : {"type", "rewardType"})
        if (const Variable* const found = reward->GetVariable(key); found && found->Is<RewardType>())
            return found->Get<RewardType>();
    // Reached only with UNKNOWN, when neither key held a RewardType.
    return type;
}

// Gives the nested "rewardInfo" board, or the reward's own board where there is none. The result
// is null only when there is no reward at all.
Blackboard* ShownReward::GetDescription() const {
    Blackboard* const description = reward ? reward->GetValue<Ref<Blackboard>>("rewardInfo").Get() : nullptr;
    return description ? description : reward;
}

// Looks on the reward first and then in its description, so a key present in both yields the
// reward's own variable. Null means that the key is in neither, or that there is no reward.
Variable* ShownReward::Find(std::string_view key) const {
    if (!reward) return nullptr;
    Variable* const own = reward->GetVariable(key);
    // GetDescription cannot be null here, because the reward was checked above. For a flat reward
    // it is the same board again, and the second search just misses too.
    return own ? own : GetDescription()->GetVariable(key);
}

RewardKind RewardKind::Of(RewardType type) {
    using enum RewardType;
    using enum Result;
    // Keys used by several rows. The rows below fill their fields by position, so a value that is
    // skipped in the middle needs a nullptr to hold its place, as in DAILY_BONUS_WHEEL_SPIN before
    // its last key. Fields left off at the end of a row keep their defaults.
    constexpr const char *COUNT = "TEXT_NUMERABLE", *COINS = "SIMPLE_CREDIT", *NUMBER = "TEXT_COMMA_NUMBER",
                         *TICKET = "SIMPLE_REWARD_TICKETED_BONUS_TICKET_AMOUNT", *GAME = "Slot Thumbnail Area",
                         *ENERGY = "BOSS_RAIDERS_POPUP_BONUS_REWARD_ENERGY_TEXT";
    // clang-format off
    static constexpr RewardKind KINDS[] = {
        {CREDIT, true, false, Sound, "Coin", "credit", "credit", COINS, "TEXT_COIN_BONUS"},
        {CREDIT_WITH_MULTIPLIER, true, false, Sound, "Coin", "credit", "credit", COINS, "TEXT_COIN_BONUS"},
        {RP, true, false, Sound, "Vip Point", "rp", "rp", NUMBER, "TEXT_VIP_BONUS"},
        {GEM, true, false, Sound, "Gem", "gem", "gem", NUMBER, "TEXT_GEM_BONUS"},
        {SOCIAL_CREDIT, true, true, GoOn, "Gift To Friends", "credit", "credit", COINS,
         "POPUP_COMMON_REWARD_RESULT_SOCIAL_COIN_TEXT"},
        {CLUB_CREDIT, true, false, GoOn, "Gift To Friends", "memberCredit", "memberCredit", COINS,
         "POPUP_COMMON_REWARD_RESULT_CLUB_SOCIAL_COINT_TEXT"},

        {DAILY_BONUS_WHEEL_SPIN, true, true, Popup, "Daily Spin", "spinCount", "addedSpinCount", nullptr,
         "POPUP_COMMON_REWARD_RESULT_DAILY_SPIN_TEXT"},
        {MEGA_WHEEL_SPIN, false, false, Popup},
        {DAILY_BOOST, true, false, Popup, "Daily Boost", "totalDayCount", "totalDayCount", COUNT},
        {DAILY_DELIVERY, false, false, Popup},
        {PURCHASE_COUPON, false, true, GoOn, nullptr, "", "", COUNT},
        {TIER_UPGRADE, true, false, GoOn, "VIP Upgrade", "targetTier", "upgradedTier", TICKET},
        {EXP_MULTIPLY, true, false, Popup, "Exp Boost", "multiplierNumerator", "multiplierNumerator"},
        {EXP_MULTIPLY_EXTENDABLE, true, false, Popup, "Exp Boost", "multiplierNumerator", "multiplierNumerator"},
        {LP_BOOST, false, false, GoOn, "LP Boost", "", ""},
        {RANDOM, true, true, Popup, "Mystery", "", "", COUNT, "POPUP_COMMON_REWARD_RESULT_MYSTERY_TEXT"},

        {GAME_SPIN, true, true, EnterGame, GAME, "spinCount", "addedSpinCount", COUNT},
        {GAME_DEAL, true, true, EnterGame, GAME, "count", "addedCount", COUNT},
        {GAME_PLAY, true, true, EnterGame, GAME, "count", "addedCount", COUNT},
        {TICKETED_BONUS_TICKET, true, true, EnterGame, GAME, "baseBet", "", TICKET},
        {TICKETED_BONUS_TICKET_FOR_BOOST, true, true, EnterGame, GAME, "baseBet", "", TICKET},
        {SPIN_DEAL, true, false, GoOn, GAME, "spinCount", "spinCount", COUNT},
        {SPIN_DEAL_LEGACY, true, false, GoOn, GAME, "spinCount", "spinCount", COUNT},

        {SCRATCHER, true, false, Popup, "Web Image", "", "", COUNT},
        {SCRATCHER_FOR_INBOX, true, false, GoOn, "Scratcher", "count", "", COUNT},
        {COLLECTING_GAME_PACK, true, true, GoOn, "Chest", "count", "count", COUNT},
        {BOSS_RAIDERS_ENERGY, true, true, GoOn, "Energy", "energy", "energy", COUNT, ENERGY},
        {CLUB_ARENA_ENERGY, true, true, GoOn, "Energy", "energy", "energy", COUNT, ENERGY},
        {BOSS_RAIDERS_DEAL_SPIN, false, false, GoOn, "Deal Spin"},
        {BOSS_RAIDERS_DEAL, true, false, GoOn, "DidaRuvevoz Deal", "dealCount", "dealCount", COUNT},
        {POKER_MASTERS_TICKET, true, false, GoOn, "Vuzer Ozuzevi Ticket", "count", "addedCount", nullptr,
         "POKER_MASTERS_COMMON_REWARD_TEXT"},
        {HIDDEN_UNIVERSE_FINDER, true, true, Popup, "Finder", "finder", "earnFinder", COUNT,
         "HIDDEN_OBJECTS_POPUP_BONUS_REWARD_FINDER_TEXT"},
        {HIDDEN_UNIVERSE_BOOSTER, true, true, Popup, "Booster ", "count", "addedCount"},
        {HOG_DEAL, true, false, GoOn, "Hog Deal", "count", "count", COUNT},
        {VIP_LOUNGE_OPEN_TICKET, true, false, VipLounge, "VIP Lounge Ticket", "openDays", "addedDays", COUNT,
         "EPIC_PASS_REWARD_VIP_LOUNGE_TICKET_TEXT"},
        {VIP_LOUNGE_POINT, true, false, GoOn, "VIP Lounge Point", "count", "addedCount"},
        {DEPOT, true, true, GoOn, "Depot ", "count", "addedCount", COUNT},
        {WILD_PUZZLE, true, true, GoOn, "Wild Puzzle", "count", "addedCount", COUNT, "DOROD_OVUZUZ_COMMON_REWARD_WILD_PUZZLE"},
        {MERGE_CARD_ALBUM_NORMAL_CARD_PACK, true, true, Popup, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_SELECT_CARD_PACK, true, true, Popup, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX, true, false, GoOn, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX, true, false, GoOn, "Card Pack ", "count", "count", COUNT},

        // Never shown with others.
        {UNKNOWN}, {PROGRAMMED_WIN}, {SEASON_PASS_POINT}, {PL}, {INVITE_INSTALL_WITH_TIER}, {BUCKS_GIFT},
        {SEASON_SYMBOL}, {STAR_BONUS}, {FORTUNE_PUZZLES_PENCIL}, {BINGO_RUSH_TOKEN},
    };
    // clang-format on
    const auto found = std::ranges::find(KINDS, type, &RewardKind::type);
    // Rows are matched by type, so their order is free, but with two rows for one type the first
    // would win. For example, GAME_SPIN yields a row with the result EnterGame.
    if (found != std::end(KINDS)) return *found;
    // UNKNOWN and the other bare rows at the end of the table are found like the rest and stay
    // silent. This error therefore means an enumerator that has no row at all.
    Log::Error("The reward {} has no row among the kinds that are shown.", static_cast<int>(type));
    // A row with the type alone, equal in form to the bare ones above, so callers need no check
    // for a failed lookup.
    return {type};
}

}
