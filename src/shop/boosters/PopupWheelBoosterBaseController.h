#pragma once

#include "shop/Shop.h"
#include "shop/ShopWords.h"

namespace Korvane::Shopping {

// Offers its "product": a wheel that multiplies what the purchase "targetPurchaseID" gave, which is "purchasedCredit"
// and a "baseBet" or a "scratcherCount". It is closed when the player has refused it, or has seen his total.
class PopupWheelBoosterBaseController : public PopupView {
    OBJECT(PopupWheelBoosterBaseController)

    enum class BoosterItemType { BET, SCRATCHER };

    std::string resultScene;
    ProbType probType = ProbType::UNKNOWN;

    Routine OpenProbPopupCoroutine();

protected:
    struct Segment {
        double multiplier;
        int64_t coins, value;  // the value is a bet, or a number of scratchers
    };

    void SetUp() override;
    Routine Boost(ShopUtils::Payment payment);

    // What was bought, what the best segment would make of it, and what one that comes under the pointer does.
    virtual std::string DescribePurchased() const;
    virtual std::string DescribeOffer(const Segment& segment) const = 0;
    virtual std::string DescribeResult(const Segment& segment) const { return DescribeOffer(segment); }

    virtual BoosterItemType GetItemType() const { return BoosterItemType::BET; }
    virtual int64_t AdjustNumerator(int64_t numerator) const { return numerator; }
    virtual int GetEventId() const { return 0; }
    virtual ClientModels::PurchaseCreateProgressRequest GetTerms() const;
    virtual int GetFreeEvent() const { return 0; }  // that gives it for nothing
    virtual Routine Refuse();

    bool IsCoin() const { return purchased > 0; }

    int64_t purchased = 0, baseBet = 0;

private:
    void InitWheel();
    void InitText();
    void MakeSlotThumbnailIcon();
    void MakeScratcherRewardWebImage();
    int64_t GetSegmentValue(int64_t numerator) const;
    void UpdateResultTexts(int index);
    Routine Spin();
    Routine OpenBoostResultPopupCoroutine();

    Data boostProduct, boostItem;
    std::vector<Segment> segments;
};

}
