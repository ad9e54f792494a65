/*
 * Shows the progress of the tier and one page of benefits, at set-up and again on each change that
 * it follows. The arrows merely ask for a neighbouring index; ShowPage() keeps the index that
 * ShowBenefitPage() returns, so a step past either end stays on a page.
 */
#include "shop/vip/VipPages.h"
#include "state/PlayerRecord.h"
#include "views/PopupView.h"

namespace Korvane {

// The player's way to the next tier, and pages that compare what the tiers bring.
class VipRewardsPopup : public PopupView {
    OBJECT(VipRewardsPopup)

protected:
    void SetUp() override {
        Show();
        FollowChanges(&VipRewardsPopup::Show);
        OnClick("VIP Rewards Pages/Anchor/Arrow Left", [this] { ShowPage(page - 1); });
        OnClick("VIP Rewards Pages/Anchor/Arrow Right", [this] { ShowPage(page + 1); });
        OnMetaEvent("OnEnterVipDeal", &PopupView::Close);
    }

private:
    Element Pages() const { return Find("VIP Rewards Pages/Anchor"); }
    void Show() {
        const bool isNew = std::exchange(tier, BlackboardQueryUtils::GetMyTier()) != tier;
        ShowTierProgress(Pages(), tier);
        if (!isNew) return ShowPage(page);
        tiers = GetBenefitPages(tier);
        // The old dots must go first, or they would remain beside the new ones.
        for (const Element& dot : Pages().Find("Dots Area").GetChildren()) Destroy(*dot.GetObject());
        MakeBenefitDots(Pages(), tiers, "VIP Rewards Dots");
        ShowPage(tiers.IndexOf(tier));
    }
    void ShowPage(int index) { page = ShowBenefitPage(Pages(), tier, index, tiers, rows); }

    int tier = -1, page = 0;
    List<int> tiers;  // the first one of each page
    List<Ref<SceneObject>> rows;
};
DESCRIBE(VipRewardsPopup, PopupView)

}
