#include "state/PlayerRecord.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

// The player's way to the next tier, and pages that compare what the tiers bring.
class VipRewardsPopup : public PopupView {
    OBJECT(VipRewardsPopup)

protected:
    void SetUp() override {
        Write("meTier", BlackboardQueryUtils::GetMyTier());
        Perform(*this, "UpdateVipTierPage");
        Perform(*this, "MakeVipBenefitDots", {{"dotAssetName", "VIP Rewards Dots"}});
        Write("pageTierList", Read<List<int>>("saveAsPageTierList"));
        ShowPage(Read<int>("saveAsCurrentPageIndex"));
        OnClick("VIP Rewards Pages/Anchor/Arrow Left", [this] { ShowPage(Read<int>("targetPageIndex") - 1); });
        OnClick("VIP Rewards Pages/Anchor/Arrow Right", [this] { ShowPage(Read<int>("targetPageIndex") + 1); });
        OnMetaEvent("OnEnterVipDeal", &PopupView::Close);
    }

private:
    void ShowPage(int index) {
        Write("targetPageIndex", index);
        Perform(*this, "UpdateVipBenefitPage");
    }
};
DESCRIBE(VipRewardsPopup, PopupView)

}
