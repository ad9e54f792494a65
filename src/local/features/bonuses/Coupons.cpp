/*
 * Turns a typed code into rewards: it is looked up in the catalogue, refused if unknown, expired
 * or used, and otherwise granted as a gift.
 */
#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "local/features/Growth.h"
#include "local/features/Rewards.h"
#include "wire/messages/Shop.h"

namespace Korvane::Local {

namespace {

// Each code of the catalogue counts once, however it is spelt.
void RedeemCoupon(Call& call, const CouponRequest& request, CouponResponse& answer) {
    const std::string code = Engine::ToUpper(Engine::Trim(request.code));
    const Json* const coupon = call.catalogue["coupons"]["codes"].Find(code);
    if (!coupon) throw Refusal{Error::NOT_EXIST_COUPON_CODE_ERROR};
    // A coupon without "until" doesn't expire; one with it is refused from that very moment on.
    if (coupon->Find("until") && call.now >= Whole((*coupon)["until"])) throw Refusal{Error::COUPON_EXPIRED_ERROR};
    // Counted after the other checks, so an expired code isn't marked as used. The test sees the
    // old count, which is 0 only at the first use.
    if (call.player.Number("coupons/" + code)++ > 0) throw Refusal{Error::ALREADY_USED_COUPON_ERROR};
    answer.rewardResultList = Grant(call, Grow(call, *coupon, Growth::GIFT));
    answer.coupon = Coupon{.code = code, .type = CouponType::REDEEMABLE};
}

const Feature COUPONS{{"/v0/main/coupon", RedeemCoupon}};

}

}
