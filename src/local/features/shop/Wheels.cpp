/*
 * Sells spins of two wheels and turns the mega wheel. The mega spins are one number of the player:
 * purchases and rewards add to it through AddMegaSpins, a turn takes one off, and the lobby is
 * told what is left. Daily spins are passed on to Grant as a reward instead, and no count of them
 * is kept here.
 */
#include "local/features/Events.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/bonuses/WheelJackpots.h"
#include "local/features/shop/Purchases.h"
#include "wire/enums/Event.h"
#include "wire/messages/Bonus.h"

// Spins for sale: more of the daily wheel, and those of the mega wheel, which has none for nothing.
namespace Korvane::Local {

namespace {

int64_t& MegaSpinsLeft(Call& call) { return call.player.Number("megaWheel/left"); }

// Serves both the table of items and that of rewards, whose types differ but name these fields
// alike. The sum is made and told in one step: with 3 left and a promise of 5, it tells 5 added
// and 8 in total.
template <class Result, class Promise>
Result AddMegaSpins(Call& call, const Promise& promise) {
    return {.addedSpinCount = promise.spinCount,
            .totalSpinCount = static_cast<int>(MegaSpinsLeft(call) += promise.spinCount)};
}

ItemResultDailyMegaWheel SellMegaSpins(Call& call, Purchase&, const ItemDetailInfoDailyMegaWheel& pack) {
    return AddMegaSpins<ItemResultDailyMegaWheel>(call, pack);
}

ItemResultDailyBonusWheel SellDailySpins(Call& call, Purchase&, const ItemDetailInfoDailyBonusWheel& pack) {
    // Given as a reward so that bought spins and won ones end up in the same count. The total is
    // then read from that reward's result, which must be of the type named below.
    const RewardResult given =
        Grant(call, RewardInfo{.type = RewardType::DAILY_BONUS_WHEEL_SPIN,
                               .value = RewardInfoValueDailyBonusWheelSpin{.spinCount = pack.spinCount}});
    return {.addedSpinCount = pack.spinCount,
            .totalSpinCount = given.rewardResult.As<RewardResultDailyBonusWheelSpin>()->totalSpinCount};
}

void SpinMegaWheel(Call& call, const DailyMegaWheelSpinRequest& request, DailyMegaWheelSpinResponse& answer) {
    if (MegaSpinsLeft(call) < 1) throw Refusal{Error::NOT_ENOUGH_SPIN_COUNT_ERROR};
    // The stops and their odds are read from the catalogue's login values, so wheelIndex counts in
    // the same lists.
    const auto wheel = FromJson<DailyMegaWheel>(call.catalogue.GetAnswer("LoginResponse")["values"]["dailyMegaWheel"]);
    const WheelStop stop =
        TurnWheel(call, MEGA_WHEEL, wheel.wheelBaseCreditList, wheel.wheelBaseCreditProbability, "wheel",
                  GetShownNumerator(call, EventInfoType::DAILY_WHEEL_MULTIPLY, request.dailyWheelEventId));
    answer.wheelBonus = DailyMegaWheelBonus{
        .rewardType = stop.isJackpot ? DailyMegaWheelRewardType::JACKPOT : DailyMegaWheelRewardType::CREDIT,
        .wheelIndex = stop.index,
        .baseCredit = stop.base};
    answer.multiplier = stop.event;
    // Taken off only after the wheel has turned: of 3 spins, 2 are told as left. The test at the
    // top keeps it from going below 0.
    answer.remainSpinCount = static_cast<int>(--MegaSpinsLeft(call));
    Earn(call, answer.earnCredit = stop.coins);
}

// For a video: a pack that costs less than 1, once a day.
void RedeemFreeSpins(Call& call, const PurchaseRedeemFreeDailyBonusRequest& request,
                     PurchaseRedeemFreeDailyBonusResponse& answer) {
    const Product product = FindProduct(call, request.productId);
    if (product.price >= 1 || product.itemList.size() != 1 ||
        product.itemList[0].itemType != ItemType::DAILY_BONUS_WHEEL)
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
    // Tested last, because it also notes the day: a request for a wrong product doesn't use up
    // today's video. One day is kept for all packs together.
    if (!BeginsAnew(call.player.Number("dailySpin/videoDay"), Today(call)))
        throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    answer.itemUseResultList = GiveProduct(call, {.productId = product.id}).items;
}

void TellMegaSpins(Call& call, LobbyResponseV8& lobby) {
    lobby.dailyMegaWheelSpinCount = static_cast<int>(MegaSpinsLeft(call));
}

const ItemKinds WHEEL_ITEMS{{ItemType::DAILY_BONUS_WHEEL, SellDailySpins}, {ItemType::DAILY_MEGA_WHEEL, SellMegaSpins}};
const RewardKinds WHEEL_REWARDS{
    {RewardType::MEGA_WHEEL_SPIN, AddMegaSpins<RewardResultMegaWheelSpin, RewardInfoValueMegaWheelSpin>}};
const Feature WHEELS{{"/v0/main/mega_wheel/spin", SpinMegaWheel},
                     {"/v0/purchase/redeem_free_daily_bonus", RedeemFreeSpins},
                     {TellMegaSpins}};

}

}
