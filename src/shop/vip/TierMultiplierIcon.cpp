#include "state/rules/TierUtils.h"
#include "views/View.h"

namespace Korvane {

// The player's medal, and by how much his tier multiplies the coins that he buys.
class TierMultiplierIcon : public View {
    OBJECT(TierMultiplierIcon)

protected:
    void SetUp() override {
        FollowChanges(&TierMultiplierIcon::ShowTier);
        ShowTier();
    }

private:
    void ShowTier() {
        Find("Tier Icon").SetInt(TierUtils::GetMeTier());
        SetGlobalText("Text", "VIP_TIER_MULTIPLIER", TierUtils::GetTierMultiplier(TierUtils::GetMeTier()));
    }
};
DESCRIBE(TierMultiplierIcon, View)

}
