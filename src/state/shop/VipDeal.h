#pragma once

#include "state/Lists.h"
#include "state/PlayerRecord.h"

namespace Korvane {

// The VIP deal comes in two forms, and each kind of it begins with cards. The second form, "/vipDealInfoV2", is a free
// deal, and once that was seen one to pay for. It waits while the first form runs, "/vipDealInfo": packs for sale, one
// of which may be free.
enum class VipDealKind { FREE, PAID, FIRST_FORM };
ENUM_NAMES(VipDealKind, FREE, PAID, FIRST_FORM)

namespace VipDealV2 {

namespace Defines {

inline constexpr int64_t DEFAULT_PAY_DEAL_MAX_MULTIPLIER_NUMERATOR = 1000;
inline constexpr int64_t COIN_GRADE_SEPARATOR_1 = 9'000'000, COIN_GRADE_SEPARATOR_2 = 30'000'000;
inline constexpr const char* SOUND_LOBBY_DEAL_BUTTON_CLICK = "VIP_DEAL_BUTTON_CLICK";
inline constexpr const char* SOUND_MULTIPLIER_DECIED = "VIP_DEAL_MULTIPLIER_DECIDED";
inline constexpr const char* SOUND_TRANSITION = "UI_Coin_Booster_Transition";
inline constexpr const char* SOUND_FREE_ITEM_DECIDED = "VIP_DEAL_FREE_ITEM_DECIDED";

}

// On "OnMetaUIEvent".
namespace Events {

inline constexpr const char* ON_ENTER_VIP_DEAL = "OnEnterVipDeal";
inline constexpr const char* ON_LEAVE_VIP_FREE_DEAL = "OnLeaveVipFreeDeal";

}

namespace Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<bool> IsEnabled{"/values/misc/ENABLE_VIP_DEAL_V2"};
inline constexpr StateValue<int> GetMinTier{"/values/tier/VIP_DEAL_V2_MIN_TIER"};
inline bool IsTierLock() { return BlackboardQueryUtils::GetMyTier() < GetMinTier(); }

inline constexpr StateValue<Ref<Blackboard>> GetInfo{"/vipDealInfoV2"};
// Null unless it runs, whatever the player's tier.
Blackboard* GetActiveInfo();

int GetInfoID(VipDealKind kind);
bool GetIsViewed(VipDealKind kind);
void SetIsViewed(bool isViewed, VipDealKind kind);
inline constexpr StateValue<bool> HasLeftFreeDeal{"/vipDealInfoV2/isLeaveFreeDeal"};
inline constexpr StateValue<bool> GetVipFreeDealCompensationState{"/vipDealV2FreebieCompensation"};

// By segment, and in the order in which the cards show them.
List<int64_t> GetWheelMultiplierNumeratorList(VipDealKind kind);
BlackboardList GetDealList(VipDealKind kind);
// As the shop shows them: the free one, then by their multipliers.
BlackboardList GetDealsByWorth(VipDealKind kind);
// Whether the wheel has nothing greater.
bool IsMax(Blackboard* deal, VipDealKind kind);
// The badge of the paid deal; empty without one.
std::string GetIconWebImageUrl();

int64_t GetFreeDealCreditMultiplierValue(int64_t originCredit);
// What a deal gives this player, before and after its multipliers.
struct Coins {
    int64_t base = 0, total = 0;
};
Coins GetCoins(Blackboard* deal, VipDealKind kind);
// Which of three heaps pictures them.
constexpr int GetCoinGrade(int64_t coins) {
    return (coins > Defines::COIN_GRADE_SEPARATOR_1) + (coins > Defines::COIN_GRADE_SEPARATOR_2);
}

}

// The deal of either form that runs now, if any.
struct RunningDeal {
    bool IsLocked() const { return BlackboardQueryUtils::GetMyTier() < minTier; }
    int64_t GetEnd() const { return BlackboardQueryUtils::ReadValue<int64_t>(info, "endTimestamp"); }
    int64_t GetWarning() const;  // an hour before

    Blackboard* info = nullptr;
    int minTier = 0;
};
RunningDeal GetRunningDeal();

}

}
