/*
 * Works out the numbers that the daily wheels display: the coins on their fields, the inflation,
 * the spins left and the parts of a bonus result. Both coin list actions choose a path and a text
 * key and leave the rest to ListWheelCoins, which also remembers on the agent's blackboard that
 * the inflation effect was shown. The result action reads the stored result and, for a jackpot,
 * writes the scaled credit back to it.
 */
#include "lobby/bonus/DailySpinEvent.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Purchases.h"
#include "state/shop/WheelCoins.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

// What the daily wheels show. The server has decided what they pay.
namespace Korvane::MetaTasks {

namespace {

// Scales by the level multiplier that belongs to the daily bonus spin.
int64_t ScaleFreeSpin(int64_t coins) {
    return FreebieLevelUtils::GetLevelMultiplierNumeratorValue(coins, FreebieLevelUtils::FreebieType::DAILY_BONUS_SPIN);
}

// Callers fill this by position: coins, base coins, show flag, inflation flag, multiplier. Their
// own parameters come in another order, and members of the same type would swap without a compile
// error, so keep both callers in step with any change here.
struct WheelOutputs {
    Out<List<int64_t>> coinList, baseCoinList;
    Out<bool> showInflation, isInflation;
    Out<double> inflationMultiplier;
};

// The effect of an inflation is asked for once for each blackboard, and begins at the coins without it.
void ListWheelCoins(TaskCall& self, const char* path, bool isFreebie, bool useInflationEffect,
                    const WheelOutputs& out) {
    const int64_t numerator = NumberUtils::GetShopInflationNumerator(ShopType::DAILY_BONUS);
    // The numerator is measured against the global denominator. If that were 100, then 150 would
    // be an inflation, while 100 or less would not and would report a multiplier of 1.0.
    const bool isInflated = out.isInflation = numerator > NumberUtils::GetGlobalDenominator();
    out.inflationMultiplier = isInflated ? NumberUtils::GetMultiplierFromNumerator(numerator) : 1.0;
    // This may be false while isInflation is true: when the caller does not want the effect, or
    // when the blackboard is already marked.
    const bool shows = out.showInflation =
        isInflated && useInflationEffect && !ReadValue<bool>(self.board, "isShowMegaInflation");
    // The mark is set only when the effect is really asked for, so a call without
    // useInflationEffect does not use it up.
    if (shows) BlackboardUtils::SetOrCreateValue(self.board, "isShowMegaInflation", true);

    const List<int64_t> coins = GetWheelCoins(path, isFreebie);
    // The base list stays empty unless the effect is shown. Then it has one entry for each coin
    // value, in the same order, with the inflation divided out again.
    auto before = List<int64_t>::Empty();
    if (shows)
        for (const int64_t each : coins) before.push_back(NumberUtils::GetDevideNumeratorValue(each, numerator));
    out.coinList = coins;
    out.baseCoinList = before;
}

}

ACTION(GetDailyDeliveryInfoBB, "", Board dailyDeliveryBB, Out<BlackboardList> saveAsRewardList,
       Out<List<int>> claimedRewardIdxList, Out<int> nextClaimRewardIdx) {
    saveAsRewardList = ReadValue<BlackboardList>(dailyDeliveryBB, "rewardList");
    claimedRewardIdxList = ReadValue<List<int>>(dailyDeliveryBB, "claimedRewardIdxList");
    nextClaimRewardIdx = ReadValue<int>(dailyDeliveryBB, "nextClaimRewardIdx");
};

ACTION(GetDailyBonusResultInfo, "Get Daily Bingo Result Info", At<int64_t> eventMultiplierNumerator, At<bool> isJackpot,
       Out<int64_t> baseCredit, Out<double> tierMultiplier, Out<int64_t> wheelBonusTotalCredit,
       Out<int64_t> returnBonusTotalCredit, Out<int> friendCount, Out<int64_t> friendBonusCredit,
       Out<int> friendMaxCount, Out<int64_t> friendBonusTotalCredit, Out<int64_t> totalEarnCredit) {
    constexpr StateValue<int64_t> WHEEL_CREDIT{"/dailyBonusResult/wheelBonus/baseCredit"};
    const int tier = TierUtils::GetMeTier();
    tierMultiplier = TierUtils::GetTierMultiplier(tier);
    // The event multiplier is applied to the stored credit first, and the level scaling then works
    // on that result.
    const int64_t base = baseCredit =
        ScaleFreeSpin(NumberUtils::GetMultiplierNumeratorValue(WHEEL_CREDIT(), *eventMultiplierNumerator));
    // For a jackpot the state takes over the scaled credit, so whatever reads this path later,
    // this action included, starts from the scaled value.
    if (*isJackpot) WHEEL_CREDIT.Set(base);

    Blackboard* const extra = StateValue<Board>{"/dailyBonusResult/extraBonus"}();
    // A jackpot pays its base in full, while other results go through the tier's fraction. The
    // total adds the extras: a wheel part of 1000 with 200 for returning and 50 for friends makes
    // 1250.
    const int64_t wheel = *isJackpot ? base : TierUtils::GetTierFractionCoin(base, tier);
    const auto forReturn = ReadValue<int64_t>(extra, "consecutiveCredit");
    const auto forFriends = ReadValue<int64_t>(extra, "friendBonusCredit");
    wheelBonusTotalCredit = wheel;
    returnBonusTotalCredit = forReturn;
    friendBonusTotalCredit = forFriends;
    totalEarnCredit = wheel + forReturn + forFriends;
    friendCount = ReadValue<int>(extra, "friendCount");
    // Despite the like name, this comes from the settings under /values. The friendBonusCredit of
    // the result itself was saved above as the friends' total.
    friendBonusCredit = StateValue<int>{"/values/dailyBonus/friendBonusCredit"}();
    friendMaxCount = StateValue<int>{"/values/dailyBonus/friendBonusMaxCount"}();
};

ACTION(GetDailyBonusWheelCoinList, "Get Daily Bonus Wheel Coin List", bool useInflationEffect,
       Out<List<int64_t>> saveAsCoinList, Out<Text> saveAsWheelCoinTextKey, Out<bool> saveAsShowInflation,
       Out<List<int64_t>> saveAsBaseCoinList, Out<bool> saveAsIsInflation, Out<double> saveAsInflationMultiplier) {
    saveAsWheelCoinTextKey = "DAILY_BONUS_WHEEL_COIN";
    ListWheelCoins(
        self, "/values/dailyBonus/wheelBaseCreditList", true, useInflationEffect,
        {saveAsCoinList, saveAsBaseCoinList, saveAsShowInflation, saveAsIsInflation, saveAsInflationMultiplier});
};

ACTION(GetDailySpinWheelCoinList, "Get Daily Spin Wheel Coin List", bool useInflationEffect, bool isMegaWheel,
       bool isFreebie, Out<List<int64_t>> saveAsCoinList, Out<Text> saveAsWheelCoinTextKey,
       Out<bool> saveAsShowInflation, Out<List<int64_t>> saveAsBaseCoinList, Out<bool> saveAsIsInflation,
       Out<double> saveAsInflationMultiplier) {
    // The kind of wheel picks the text key here and the coin path below, so the two have to be
    // switched together.
    saveAsWheelCoinTextKey = isMegaWheel ? "DAILY_BONUS_MEGA_WHEEL_COIN" : "DAILY_BONUS_WHEEL_COIN";
    ListWheelCoins(
        self, isMegaWheel ? MEGA_WHEEL : DAILY_WHEEL, isFreebie, useInflationEffect,
        {saveAsCoinList, saveAsBaseCoinList, saveAsShowInflation, saveAsIsInflation, saveAsInflationMultiplier});
};

ACTION(GetDailySpinCount, "Get {0} spin count\n (if select UNKNOWN type, then get sum of daily/mega count)",
       MetaJackpotType type, Out<int> count) {
    using enum MetaJackpotType;
    // With 2 daily spins and 1 mega spin, UNKNOWN gives 3, and the single types give 2 or 1.
    count = type == UNKNOWN ? GetDailySpinCount(DAILY_BONUS) + GetDailySpinCount(DAILY_MEGA_WHEEL)
                            : GetDailySpinCount(type);
};

// The wheel that has spins comes first, if only one has.
ACTION(GetDailySpinInitialState, "Get Mega wheel state", Out<bool> megaWheelState) {
    const bool hasMega = GetDailySpinCount(MetaJackpotType::DAILY_MEGA_WHEEL) > 0;
    // The output is written only if exactly one wheel has spins: mega 2 and daily 0 gives true,
    // mega 0 and daily 3 gives false. If both or neither have some, the graph's current value
    // stays.
    if (hasMega != (GetDailySpinCount(MetaJackpotType::DAILY_BONUS) > 0)) megaWheelState = hasMega;
};

ACTION(UpdateLobbyDailySpinEvents, "", float tagChangeDelay, float tagChangeSpd, StringTableType tableType) {
    ShowDailySpinEvent(*self.sceneObject, tableType, tagChangeDelay, tagChangeSpd);
};

}
