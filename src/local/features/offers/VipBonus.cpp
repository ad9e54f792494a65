/*
 * Pays coins by the player's tier, either after a wait or for an advertisement, and tells the
 * client when each was last taken. Two stored stamps are the whole state. The advertisement's
 * bonus is open only while its stamp is older than the other, so each timed bonus opens it once
 * more.
 */
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/VipLounge.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"

// Coins by the player's tier after each wait, and once more in between for an advertisement.
namespace Korvane::Local {

namespace {

int64_t& LastVipBonus(Call& call) { return Past(call, call.player.me.vipDailybonusTimestamp); }
int64_t& LastVipBonusAd(Call& call) { return Past(call, call.player.Number("vipBonus/lastAd")); }

int64_t PayVipBonus(Call& call) {
    const Json& tiers = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"];
    const int64_t plain = Whole(tiers["VIP_DAILY_BONUS_CREDIT"].Items().at(call.player.me.tier));
    // The level is applied first, then the lounge's benefit on top of that.
    const int64_t coins = WithLounge(call, WithLevel(call, plain, "vipBonus"), &VipLoungeBenefitInfo::SHOP_BONUS);
    Earn(call, coins);
    Tell(call, {Deed::VIP_BONUS});
    return coins;
}

void CollectVipBonus(Call& call, const VipDailyBonusCollectRequest&, VipDailyBonusCollectResponse& answer) {
    int64_t& last = LastVipBonus(call);
    // With a wait of 100 and the last bonus at 1000, 1099 is refused and 1100 passes.
    if (call.now < last + Whole(call.catalogue.GetAnswer("LobbyResponseV8")["vipDailyBonusCooltime"]))
        throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    // A reference into the player's data, so this assignment is also what starts the next wait.
    answer.vipDailybonusTimestamp = last = call.now;
    answer.earnCredit = PayVipBonus(call);
}

void CollectVipBonusForAd(Call& call, const VipDailyBonusVideoAdsFreeRequest&,
                          VipDailyBonusVideoAdsFreeResponse& answer) {
    if (LastVipBonusAd(call) >= LastVipBonus(call)) throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    // Now no older than the other stamp, which shuts this way until CollectVipBonus moves that one
    // on.
    answer.lastShopBonusVideoAdsClaimTimestamp = LastVipBonusAd(call) = call.now;
    answer.earnCredit = PayVipBonus(call);
}

void TellVipBonus(Call& call, LoginResponse&) { LastVipBonus(call); }  // which "me" tells

void TellVipBonusAd(Call& call, LobbyResponseV8& lobby) {
    lobby.lastShopBonusVideoAdsClaimTimestamp = LastVipBonusAd(call);
}

const Feature VIP_BONUS{
    {"/v0/main/vip_daily_bonus/collect", CollectVipBonus},
    {"/v0/main/vip_daily_bonus/video_acls_free", CollectVipBonusForAd},
    {TellVipBonus},
    {TellVipBonusAd},
};

}

}
