#pragma once

#include "state/PassiveEventManager.h"
#include "state/StateValue.h"
#include "wire/enums/Lounge.h"

// The VIP lounge: play earns points there, points earn badges, and who has a badge enjoys benefits for a time. The
// lounge's own flag opens it, or a timed event does; the server sets which.

namespace Korvane::VipLounge::Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<bool> Active{"/vipLoungeInfo/active"};
inline constexpr StateValue<bool> ActiveForUser{"/vipLoungeInfo/activeForUser"};
inline constexpr StateValue<bool> InGracePeriod{"/vipLoungeInfo/inGracePeriod"};
inline constexpr StateValue<int> BadgeCount{"/vipLoungeInfo/badgeCount"};
inline constexpr StateValue<int64_t> EarnPoint{"/vipLoungeInfo/earnLoungePoint"};
inline constexpr StateValue<int64_t> LoungePoint{"/vipLoungeInfo/loungePoint"};
inline constexpr StateValue<int64_t> ExcessLoungePoint{"/vipLoungeInfo/excessLoungePoint"};
inline int64_t GetCurrentLoungePoint() { return BadgeCount() == 2 ? ExcessLoungePoint() : LoungePoint(); }
inline constexpr StateValue<int64_t> MaxLoungePoint{"/vipLoungeInfo/gaugeMax"};  // a badge for so many
float GetGaugeFill();
inline constexpr StateValue<int64_t> LoungeJackpotActiveTimestamp{"/vipLoungeInfo/loungeJackpotActivateTimestamp"};
bool IsLoungeJackpotCoolTime();  // the jackpot's wheel will open
bool IsActiveJackpotPopup();     // it is open
// How long one badge keeps the lounge open.
inline constexpr StateValue<int64_t> LoungeOpenTimeMillisec{"/values/misc/VIP_LOUNGE_MISC/LOUNGE_OPEN_TIME_MILLISEC"};
inline constexpr StateValue<int64_t> LoungeJackpotTimeMillisec{
    "/values/misc/VIP_LOUNGE_MISC/LOUNGE_JACKPOT_TIMER_MILLISEC"};
inline constexpr StateValue<int> CumulativeSpinMax{"/values/misc/VIP_LOUNGE_MISC/CUMULATIVE_SPIN_MAX"};
inline constexpr StateValue<int64_t> BenefitEndTimestamp{"/vipLoungeInfo/benefitEndTimestamp"};
inline constexpr StateValue<int64_t> EndTimestampOffset{"/vipLoungeInfo/endTimestampOffset"};
inline constexpr StateValue<ClientModels::VipLoungeMode> Mode{"/vipLoungeInfo/mode",
                                                              ClientModels::VipLoungeMode::UNKNOWN};

// What a share of the stakes has paid back, where the server has that.
inline constexpr StateValue<int64_t> CashbackEndTimestamp{"/cashbackInfo/endTimestamp"};
inline constexpr StateValue<int64_t> CashbackTotalCredit{"/cashbackInfo/totalCredit"};
bool IsCashbackActive();

Blackboard* VipLoungeInfo();  // made when it is missing
int PrevBadgeCount();         // that the player knows of
int GetExtendedValue();       // how many bets above the level's limit it allows
bool IsEnded();               // the time of the benefits
std::string GetExpireDate();  // how long they last

}

namespace Korvane::BlackboardQueryUtils {

// What an answer tells of the lounge. In the second form only what the blackboard has.
void UpdateVIPLoungeInfo(const ClientModels::Nested<ClientModels::VipLoungeInfo>& vipLoungeInfo,
                         int64_t serverTimestamp);
void UpdateVIPLoungeInfo(Blackboard* updateInfoBB, int64_t serverTimestamp);
void UpdateResponseVIPLounge(ClientModels::Error error,
                             const ClientModels::Nested<ClientModels::CommonResponse>& common, int64_t serverTime,
                             const ClientModels::Nested<ClientModels::VipLoungeInfo>& vipLoungeInfo);
void SetVipLoungeEnabled(bool state);
void SetBadgeCount(int count);

// Whether the lounge is open; whether it is for who still has benefits; and whether its event goes on.
bool IsVipLoungeActive();
bool IsVipLoungeUserActive();
bool IsVIPLoungeEventActive();
bool IsVipLoungeEndedTimestamp();
inline constexpr StateValue<bool> IsVipLoungeActiveForUser = VipLounge::Utils::ActiveForUser;
inline bool IsVipLoungeEnabled() { return IsVipLoungeActiveForUser() && IsVipLoungeActive(); }
int64_t GetVIPLoungeEventUserEndedTimestamp(const EventRef& eventInfo);
int64_t GetVIPLoungeEventEndedTimestamp(const EventRef& eventInfo);

inline bool HasVipLoungeBadge() { return VipLounge::Utils::BadgeCount() > 0; }
// Whether there are more badges than the player knows of, who is told of them with updatePrev.
bool IsVipLoungeBadgeEarned(bool updatePrev);
void CreateVIPLoungePrevBadgeCount();

// The benefits multiply rewards by their key, such as "SHOP_BONUS"; the second one only as long as they last.
inline bool IsVipLoungeActiveBenefit() {
    return IsVipLoungeEnabled() && HasVipLoungeBadge() && !IsVipLoungeEndedTimestamp();
}
int64_t GetVIPLoungeVelmoraRewardNumerator(std::string_view key);
int64_t GetVIPLoungeVelmoraRewardActiveNumerator(std::string_view key);
// Coins with that benefit, for a player who has a badge.
int64_t ApplyVipLoungeBenefit(int64_t coin, std::string_view key);
int64_t GetVIPLoungeVelmoraRewardAdditionalPercent();

// How long something still lasts, in whole days, hours or minutes.
std::string GetTimeStampToTimeString(int64_t timestamp);

}

namespace Korvane::VipLounge::Utils {

inline bool IsLoungeBadgeEnabled() {
    return BlackboardQueryUtils::IsVipLoungeEnabled() && BlackboardQueryUtils::HasVipLoungeBadge();
}

}
