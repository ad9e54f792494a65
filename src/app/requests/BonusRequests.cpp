/*
 * Carries the server's answers about bonuses and daily wheels over into the player's state: coins,
 * timestamps, spins left and jackpots. The functions take an answer or an error that has already
 * come, except LearnJackpot, which sends its own request and lets the caller wait for it.
 */
#include "app/requests/BonusRequests.h"

#include "analytics/BiEventUtils.h"
#include "app/requests/Ending.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/games/Jackpots.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Purchases.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"
#include "wire/messages/Event.h"

namespace Korvane::BonusRequests {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

void SetLastShopBonusVideo(int64_t timestamp) { SetIfThere("/lastShopBonusVideoAdsClaimTimestamp", timestamp); }

// Both wheels share this. Their answers are different types, so auto lets either in, as long as it
// has userSyncInfo, serverTime and earnCredit.
void TakeSpin(const auto& answer) {
    UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
    EarnCoins(answer.earnCredit, answer.serverTime);
}

}

void CollectVip(const VipDailyBonusCollectResponse& answer) {
    EarnCoins(answer.earnCredit, answer.serverTime);
    UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime);
    StateValue<int64_t>{"/me/vipDailybonusTimestamp"}.Set(answer.vipDailybonusTimestamp);
    BiEventUtils::SendVipBonus(answer.earnCredit);
}

void CollectVipForVideo(const VipDailyBonusVideoAdsFreeResponse& answer) {
    EarnCoins(answer.earnCredit, answer.serverTime);
    SetLastShopBonusVideo(answer.lastShopBonusVideoAdsClaimTimestamp);
}

void NoteVideoRefusal(Error error) {
    // A refusal brings no timestamp, so the present moment is noted as the last claim, and
    // whatever counts from that claim starts over now. Other errors leave the state as it is.
    if (error == Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR) SetLastShopBonusVideo(TimeUtils::GetTimeStamp());
}

void RefillTimeBonus(const VideoAdsClaimResponse& answer) {
    StateValue<int64_t>{"/me/lastVideoAdsClaimTimestamp"}.Set(answer.lastVideoAdsClaimTimestamp);
    StateValue<int>{"/me/timebonusConsecutive"}.Set(answer.timebonusConsecutive);
    StateValue<int64_t>{"/lastCollectTimestamp"}.Set(answer.lastCollectTimestamp);
}

void CountSpin(const DailyBonusWheelSpinResponse& answer) {
    TakeSpin(answer);
    UpdateMetaJackpotInfo(MetaJackpotType::DAILY_BONUS, answer.jackpotList, answer.serverTime);
    SetDailySpinCount(answer.remainSpinCount, MetaJackpotType::DAILY_BONUS);
}

void CountMegaSpin(const DailyMegaWheelSpinResponse& answer) {
    TakeSpin(answer);
    // No jackpot is updated for this wheel, unlike in CountSpin, and its spins are counted under a
    // type of their own.
    SetDailySpinCount(answer.remainSpinCount, MetaJackpotType::DAILY_MEGA_WHEEL);
}

Task<bool> LearnJackpot(MetaJackpotType wheel) {
    const Ending end;
    // This is no coroutine: it returns the task while the answer may still be on its way. So the
    // callbacks hold wheel and end by value, not by reference.
    const auto take = [=](const MetaJackpotResponseV1& answer) {
        UpdateMetaJackpotInfo(wheel, answer.jackpotList, answer.serverTime);
        // Comes after the update, so whoever waits finds the new jackpot in the state.
        end();
    };
    KorvaneClientAPI::MetaJackpotInfo(wheel, take, [=](const KorvaneHTTPError&) { end(false); });
    return end.Wait();
}

}
