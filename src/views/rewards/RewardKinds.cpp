#include "views/rewards/RewardKinds.h"

#include <algorithm>

namespace Korvane {

using ClientModels::RewardType;

RewardType ShownReward::GetType() const {
    if (type != RewardType::UNKNOWN || !reward) return type;
    for (const char* const key : {"type", "rewardType"})
        if (const Variable* const found = reward->GetVariable(key); found && found->Is<RewardType>())
            return found->Get<RewardType>();
    return type;
}

Blackboard* ShownReward::GetDescription() const {
    Blackboard* const description = reward ? reward->GetValue<Ref<Blackboard>>("rewardInfo").Get() : nullptr;
    return description ? description : reward;
}

Variable* ShownReward::Find(std::string_view key) const {
    if (!reward) return nullptr;
    Variable* const own = reward->GetVariable(key);
    return own ? own : GetDescription()->GetVariable(key);
}

RewardKind RewardKind::Of(RewardType type) {
    using enum RewardType;
    using enum Result;
    constexpr const char *COUNT = "TEXT_NUMERABLE", *COINS = "SIMPLE_CREDIT", *NUMBER = "TEXT_COMMA_NUMBER",
                         *TICKET = "SIMPLE_REWARD_TICKETED_BONUS_TICKET_AMOUNT", *GAME = "Slot Thumbnail Area",
                         *ENERGY = "BOSS_RAIDERS_POPUP_BONUS_REWARD_ENERGY_TEXT";
    // clang-format off
    static constexpr RewardKind KINDS[] = {
        {CREDIT, true, Sound, "Coin", "credit", "credit", COINS, "TEXT_COIN_BONUS"},
        {CREDIT_WITH_MULTIPLIER, true, Sound, "Coin", "credit", "credit", COINS, "TEXT_COIN_BONUS"},
        {RP, true, Sound, "Vip Point", "rp", "rp", NUMBER, "TEXT_VIP_BONUS"},
        {GEM, true, Sound, "Gem", "gem", "gem", NUMBER, "TEXT_GEM_BONUS"},
        {SOCIAL_CREDIT, true, GoOn, "Gift To Friends", "credit", "credit", COINS,
         "POPUP_COMMON_REWARD_RESULT_SOCIAL_COIN_TEXT"},
        {CLUB_CREDIT, true, GoOn, "Gift To Friends", "memberCredit", "memberCredit", COINS,
         "POPUP_COMMON_REWARD_RESULT_CLUB_SOCIAL_COINT_TEXT"},

        {DAILY_BONUS_WHEEL_SPIN, true, Popup, "Daily Spin", "spinCount", "addedSpinCount", nullptr,
         "POPUP_COMMON_REWARD_RESULT_DAILY_SPIN_TEXT"},
        {MEGA_WHEEL_SPIN, false, Popup},
        {DAILY_BOOST, true, Popup, "Daily Boost", "totalDayCount", "totalDayCount", COUNT},
        {DAILY_DELIVERY, false, Popup},
        {PURCHASE_COUPON, false, GoOn, nullptr, "", "", COUNT},
        {TIER_UPGRADE, true, GoOn, "VIP Upgrade", "targetTier", "upgradedTier", TICKET},
        {EXP_MULTIPLY, true, Popup, "Exp Boost", "multiplierNumerator", "multiplierNumerator"},
        {EXP_MULTIPLY_EXTENDABLE, true, Popup, "Exp Boost", "multiplierNumerator", "multiplierNumerator"},
        {LP_BOOST, false, GoOn, "LP Boost", "", ""},
        {RANDOM, true, Popup, "Mystery", "", "", COUNT, "POPUP_COMMON_REWARD_RESULT_MYSTERY_TEXT"},

        {GAME_SPIN, true, EnterGame, GAME, "spinCount", "addedSpinCount", COUNT},
        {GAME_DEAL, true, EnterGame, GAME, "count", "addedCount", COUNT},
        {GAME_PLAY, true, EnterGame, GAME, "count", "addedCount", COUNT},
        {TICKETED_BONUS_TICKET, true, EnterGame, GAME, "baseBet", "", TICKET},
        {TICKETED_BONUS_TICKET_FOR_BOOST, true, EnterGame, GAME, "baseBet", "", TICKET},
        {SPIN_DEAL, true, GoOn, GAME, "spinCount", "spinCount", COUNT},
        {SPIN_DEAL_LEGACY, true, GoOn, GAME, "spinCount", "spinCount", COUNT},

        {SCRATCHER, true, Popup, "Web Image", "", "", COUNT},
        {SCRATCHER_FOR_INBOX, true, GoOn, "Scratcher", "count", "", COUNT},
        {COLLECTING_GAME_PACK, true, GoOn, "Chest", "count", "count", COUNT},
        {BOSS_RAIDERS_ENERGY, true, GoOn, "Energy", "energy", "energy", COUNT, ENERGY},
        {CLUB_ARENA_ENERGY, true, GoOn, "Energy", "energy", "energy", COUNT, ENERGY},
        {BOSS_RAIDERS_DEAL, true, GoOn, "DidaRuvevoz Deal", "dealCount", "dealCount", COUNT},
        {POKER_MASTERS_TICKET, true, GoOn, "Vuzer Ozuzevi Ticket", "count", "addedCount", nullptr,
         "POKER_MASTERS_COMMON_REWARD_TEXT"},
        {HIDDEN_UNIVERSE_FINDER, true, Popup, "Finder", "finder", "earnFinder", COUNT,
         "HIDDEN_OBJECTS_POPUP_BONUS_REWARD_FINDER_TEXT"},
        {HIDDEN_UNIVERSE_BOOSTER, true, Popup, "Booster ", "count", "addedCount"},
        {HOG_DEAL, true, GoOn, "Hog Deal", "count", "count", COUNT},
        {VIP_LOUNGE_OPEN_TICKET, true, VipLounge, "VIP Lounge Ticket", "openDays", "addedDays", COUNT,
         "EPIC_PASS_REWARD_VIP_LOUNGE_TICKET_TEXT"},
        {VIP_LOUNGE_POINT, true, GoOn, "VIP Lounge Point", "count", "addedCount"},
        {DEPOT, true, GoOn, "Depot ", "count", "addedCount", COUNT},
        {WILD_PUZZLE, true, GoOn, "Wild Puzzle", "count", "addedCount", COUNT, "DOROD_OVUZUZ_COMMON_REWARD_WILD_PUZZLE"},
        {MERGE_CARD_ALBUM_NORMAL_CARD_PACK, true, Popup, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_SELECT_CARD_PACK, true, Popup, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX, true, GoOn, "Card Pack ", "count", "count", COUNT},
        {MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX, true, GoOn, "Card Pack ", "count", "count", COUNT},
    };
    // clang-format on
    const auto found = std::ranges::find(KINDS, type, &RewardKind::type);
    return found == std::end(KINDS) ? RewardKind{type} : *found;
}

}
