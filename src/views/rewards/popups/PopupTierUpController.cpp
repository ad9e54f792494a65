/*
 * Stores the tier that the player's points have reached and shows what it is worth. The tier is
 * written and reported during SetUp, so the ways to close, which are the button, the back key and
 * the timer, have nothing left to save: OnClose sends "RefreshTier" and then offers a message.
 */
#include "analytics/BICustomEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/popup/MetaInterruptionManager.h"
#include "core/spin/AutoSpinPatience.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/rules/TierUtils.h"
#include "state/shop/VipDeal.h"
#include "views/PopupView.h"

namespace Korvane {

// Gives the player the tier that his points have reached, and tells what it brings. With "autoClose" it doesn't wait.
class PopupTierUpController : public PopupView {
    OBJECT(PopupTierUpController)

protected:
    void SetUp() override {
        using namespace TierUtils;
        // The larger of the two is taken, so the tier can't fall here: points for tier 3 leave a
        // stored tier 4 as it is.
        const int tier = std::max(GetTier(Read<int64_t>("/me/accRp")), GetMeTier());
        SetTier(tier);
        IsTierNew.Set(false);
        BICustomEvents::SendTierUp(tier);
        Find("Tier Icon").SetInt(tier);
        SetGlobalText("Text Tier", "TEXT_TIER_STYLE", tier);
        SetGlobalText("Text Benefits", "POPUP_TIER_UP_BENEFITS", GetTierMultiplier(tier),
                      GetTimeBonusCoins(tier, BlackboardQueryUtils::GetMyLevel()));
        // Shown at exactly this tier, not at those above it.
        SetActive("Text Deal", VipDealV2::Utils::IsEnabled() && tier == VipDealV2::Utils::GetMinTier());
        OnClick("Button OK", &PopupView::Close);
        if (Read<bool>("autoClose", false)) CloseAfter(AutoSpinPatience::READ);
    }
    void OnBack() override { Close(); }
    void OnClose() override {
        EventSender::SendGlobalEvent({"RefreshTier"});
        OfferMessage().Start();  // once this has left the stack
    }

private:
    Routine CloseAfter(float seconds) {
        co_await Seconds(seconds);
        Close();
    }
    // Static, as it runs on after the popup has closed and so must not use its members.
    static Routine OfferMessage() {
        co_await NextFrame();
        co_await MetaInterruptionManager::Await(Unasked::Offer);
        if (const Ref router = IAMRouter::Instance()) router->TriggerIAM(IAMRouter::Trigger::TIER_UP);
    }
};
DESCRIBE(PopupTierUpController, PopupView)

}
