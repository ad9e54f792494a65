/*
 * Adapts the wheel popup to what each kind of deal sells, mostly by replacing the texts. The base
 * class calculates the segments, buys and spins; it calls DescribeOffer with the first segment
 * before the spin and DescribeResult with the segment that the wheel reports. One variant also
 * changes what a refusal does, and another the item type, on which several steps of the base
 * depend.
 */
#include "net/KorvaneClientAPI.h"
#include "shop/boosters/PopupWheelBoosterBaseController.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

// The boosters of what offers sell: spins, bonuses, scratchers and vouchers.
namespace Korvane::Shopping {

class PopupTicketedBonusBoosterController : public PopupWheelBoosterBaseController {
    OBJECT(PopupTicketedBonusBoosterController)

protected:
    // The value is the multiplied bet from GetSegmentValue; the coins are named only where IsCoin
    // holds.
    std::string DescribeOffer(const Segment& segment) const override {
        return IsCoin() ? GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_COIN_SPIN_TEXT", {segment.coins, segment.value})
                        : GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_SPIN_TEXT", {segment.value});
    }
    std::string DescribeResult(const Segment& segment) const override {
        return IsCoin() ? GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_RESULT_COIN_SPIN", {segment.coins, segment.value})
                        : GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_RESULT_SPIN", {segment.value});
    }
};
DESCRIBE(PopupTicketedBonusBoosterController, PopupWheelBoosterBaseController)

// A deal of the older kind waits for its booster, and has to be redeemed when that is refused.
class PopupControlSpinBoosterController : public PopupTicketedBonusBoosterController {
    OBJECT(PopupControlSpinBoosterController)

    Routine RequestSpinDealLegacyRedeemCoroutine() {
        // For any other reward type this ends without a request.
        if (Read<RewardType>("_targetRewardType", RewardType::UNKNOWN) == RewardType::SPIN_DEAL_LEGACY)
            co_await Ask(KorvaneClientAPI::RequestSpinDealLegacyRedeem, {.spinDealLegacyId = Read<int>("_spinDealID")});
    }

protected:
    Routine Refuse() override {
        // Redeemed before closing, so the popup stays until the request has ended.
        co_await RequestSpinDealLegacyRedeemCoroutine();
        Close();
    }
};
DESCRIBE(PopupControlSpinBoosterController, PopupTicketedBonusBoosterController,
         OPERATIONS(RequestSpinDealLegacyRedeemCoroutine))

class PopupTBTForInboxBoosterController : public PopupWheelBoosterBaseController {
    OBJECT(PopupTBTForInboxBoosterController)

protected:
    // Names the bet in every case, where the base would name the coins if IsCoin holds.
    std::string DescribePurchased() const override {
        return GetGlobalText("POPUP_CONTROL_SPIN_BOOSTER_PURCHASED_SPIN_TEXT", {baseBet});
    }
    std::string DescribeOffer(const Segment& segment) const override {
        return GetGlobalText("POPUP_TBT_FOR_INBOX_BOOSTER_SPIN_TEXT", {segment.value});
    }
};
DESCRIBE(PopupTBTForInboxBoosterController, PopupWheelBoosterBaseController)

class PopupScratcherDealBoosterController : public PopupWheelBoosterBaseController {
    OBJECT(PopupScratcherDealBoosterController)

protected:
    // This one answer makes the base multiply "scratcherCount" instead of a bet, show the
    // scratcher's image in place of the slot thumbnail, and mark the result popup's values as a
    // deal's.
    BoosterItemType GetItemType() const override { return BoosterItemType::SCRATCHER; }
    std::string DescribeOffer(const Segment& segment) const override {
        return GetGlobalText("POPUP_SCRATCHER_DEAL_BOOSTER_COIN_SCRATCHER_TEXT", {segment.coins, segment.value});
    }
};
DESCRIBE(PopupScratcherDealBoosterController, PopupWheelBoosterBaseController)

class PopupVoucherBoosterController : public PopupWheelBoosterBaseController {
    OBJECT(PopupVoucherBoosterController)

protected:
    // A voucher has only coins to show, so the segment's value goes unused.
    std::string DescribeOffer(const Segment& segment) const override {
        return GetGlobalText("POPUP_VOUCHER_BOOSTER_COIN_TEXT", {segment.coins});
    }
};
DESCRIBE(PopupVoucherBoosterController, PopupWheelBoosterBaseController)

}
