#include "shop/vip/VipPages.h"
#include "state/PlayerRecord.h"
#include "views/PopupView.h"

namespace Korvane {

// The player's way to the next tier, and pages that compare what the tiers bring.
class VipRewardsPopup : public PopupView {
    OBJECT(VipRewardsPopup)

protected:
    void SetUp() override {
        tier = BlackboardQueryUtils::GetMyTier();
        tiers = GetBenefitPages(tier);
        ShowTierProgress(Pages(), tier);
        MakeBenefitDots(Pages(), tiers, "VIP Rewards Dots");
        ShowPage(tiers.IndexOf(tier));
        OnClick("VIP Rewards Pages/Anchor/Arrow Left", [this] { ShowPage(page - 1); });
        OnClick("VIP Rewards Pages/Anchor/Arrow Right", [this] { ShowPage(page + 1); });
        OnMetaEvent("OnEnterVipDeal", &PopupView::Close);
    }

private:
    Element Pages() const { return Find("VIP Rewards Pages/Anchor"); }
    void ShowPage(int index) { page = ShowBenefitPage(Pages(), tier, index, tiers, rows); }

    int tier = 0, page = 0;
    List<int> tiers;  // the first one of each page
    List<Ref<SceneObject>> rows;
};
DESCRIBE(VipRewardsPopup, PopupView)

}
