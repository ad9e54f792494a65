/*
 * Sells packs of daily spins from a list that scrolls when there are more groups than fit. A cell
 * offers the first product of its group, for money or, under the conditions of the free offer, for
 * a watched video. After a successful purchase the cell sends "OnPurchased" to the popup's scene
 * object, and the popup closes on it.
 */
#include "analytics/BiEventUtils.h"
#include "app/ads/VideoAdsController.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "state/rules/TimeUtils.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

namespace Korvane::Shopping {

// A pack of spins. After a login, one that costs less than 1 may be had for a video instead, once a day.
class DailyWheelPurchaseItemCellController : public View {
    OBJECT(DailyWheelPurchaseItemCellController)

    void UpdateValues(Data pack, int cellIndex, View& shop, bool fromLogin) {
        constexpr int LOOKS = 3;
        // The click handlers read these when pressed, so a cell that is filled again for another
        // pack sells the new one.
        product = pack;
        caller = shop.sceneObject;
        Blackboard* const item = GetItemFromProduct(product, ItemType::DAILY_BONUS_WHEEL);
        const auto price = ReadValue<double>(product, "price");
        // After a login, a pack at 0.99 shows the free button if a video may be shown, while one
        // at 1.99 keeps the buy button.
        const bool isFree = price < 1 && fromLogin && ShowADSEnabled();
        // The looks add up: cell 0 shows neither extra wheel, cell 1 shows "Wheel 1", and cell 2
        // and those after it show both.
        for (int look = 1; look < LOOKS; ++look) SetActive(fmt::format("Wheel {}", look), look <= cellIndex);
        SetGlobalText("Text Spin Count", "POPUP_DAILY_SPINS_COUNT", ReadValue<int>(item, "spinCount"));
        SetGlobalText("Text VIP Point", "POPUP_DAILY_SPIN_VIP", ReadValue<int64_t>(item, "rp"));
        SetGlobalText("Button Buy/Text", "SHOP_BUY_BUTTON", price);
        SetGlobalText("Button Free/Text", "POPUP_DAILY_SPIN_FREE_TEXT", price);
        SetActive("Button Buy", !isFree);
        SetActive("Button Free", isFree);
    }

protected:
    void SetUp() override {
        OnClick("Button Buy", [this] { Buy(ShopUtils::Payment::Money); });
        OnClick("Button Free", [this] {
            // The time is saved in the callback and not at the click, so pressing the button does
            // not by itself use up the day's offer.
            VideoAdsController::ShowRewardedVideo(PLACEMENT(), Act<>([this] {
                                                      SaveLastShowADS();
                                                      Buy(ShopUtils::Payment::Video);
                                                  }));
        });
    }

private:
    static constexpr StateValue<std::string> PLACEMENT{"/videoAdsPlacementNames/dailyBonus"};
    static constexpr const char* LAST_VIDEO = "FREE_WHEEL_LAST_SHOW_TIMESTAMP";

    // Needs the setting, an available video and a full day since the last one. A player without a
    // saved time gets 0, which lies far enough back.
    static bool ShowADSEnabled() {
        return StateValue<bool>{"/values/misc/VIDEO_ADS_ENABLED"}() &&
               VideoAdsController::IsVideoAdsAvailable(PLACEMENT()) &&
               TimeUtils::HasPassed(TimeUtils::ONE_DAY_MS, PlayerPrefsUtils::GetInt64(LAST_VIDEO, 0));
    }
    // Written out at once, so that the day still counts if the app ends soon after.
    static void SaveLastShowADS() {
        PlayerPrefsUtils::SetInt64(LAST_VIDEO, TimeUtils::GetTimeStamp());
        Preferences::Current().Save();
    }

    Routine Buy(ShopUtils::Payment payment) {
        // Looked up at the moment of buying and not when the cell was filled, so the order carries
        // the event that is active then.
        const int event = PassiveEventManager::GetActiveEventID(EventInfoType::DAILY_WHEEL_MULTIPLY);
        const ShopUtils::Order order{product, caller, {.dailyWheelEventId = event}, payment};
        // A purchase that did not succeed sends nothing, and the shop stays open for another try.
        if (co_await ShopUtils::Buy(order)) EventSender::SendEvent(caller, {"OnPurchased"});
    }

    Data product;
    Ref<SceneObject> caller;
};
DESCRIBE(DailyWheelPurchaseItemCellController, View)

// Sells packs of daily spins, and closes after one.
class DailySpinShopController : public PopupView {
    OBJECT(DailySpinShopController)

    void ScrollToRight() { MoveTo(1); }
    void ScrollToLeft() { MoveTo(-1); }

protected:
    void SetUp() override {
        // Comes first because the report of the opened shop below carries the context's id.
        Write("_biContextID", BiEventUtils::GenerateContextID());
        AEUtils::SendAEStoreOpened(ShopType::DAILY_BONUS, ReadValue<int>(GetShopBB(ShopType::DAILY_BONUS), "id"),
                                   GetContextId(), "wheel");
        // Shows the look of the player's own tier group; a group outside 0 to 2 would show none.
        for (int group = 0; group < TIER_GROUPS; ++group)
            SetActive(fmt::format("Tier Group {}", group), group == TierUtils::GetMeTierGroup());
        OnEvent("OnPurchased", &DailySpinShopController::Close);
        OnClick("Arrow Left", &DailySpinShopController::ScrollToLeft);
        OnClick("Arrow Right", &DailySpinShopController::ScrollToRight);
        CreateItemList();
    }

private:
    static constexpr size_t PACKS_THAT_FIT = 3;
    static constexpr int TIER_GROUPS = 3;  // each has a look

    void CreateItemList() {
        const BlackboardList groups = GetShopProductGroups(ShopType::DAILY_BONUS);
        // Three packs stand still without arrows; a fourth turns on scrolling and shows them.
        const bool scrolls = groups.size() > PACKS_THAT_FIT;
        list = Find("Scroll Rect").Get<RecyclingList>();
        list->dragEnabled = list->scrollEnabled = scrolls;
        // The groups are captured by value, because the list may fill a cell after this method has
        // returned.
        list->SetItems<DailyWheelPurchaseItemCellController>(groups.size(), [this, groups](auto& cell, int index) {
            cell.UpdateValues(ItemAt(GetProductList(groups[index]), 0), index, *this, Read<bool>("fromLogin", false));
        });
        for (const char* const arrow : {"Arrow Left", "Arrow Right"}) SetActive(arrow, scrolls);
        // The starting index comes from outside the popup, so it is clamped: with five packs, 9
        // becomes 4 and -1 becomes 0.
        if (scrolls)
            list->ScrollTo(std::clamp(Read<int>("/dailySpinPricePointsIndex", 0), 0, list->GetItemCount() - 1));
        list->onScrolled.listeners.Add(Act<>(&DailySpinShopController::ShowArrows));
        // The listener runs on scrolling, so the arrows' first state has to be asked for here.
        ShowArrows();
    }

    // As far as there is something that way.
    Routine ShowArrows() {
        co_await EndOfFrame();  // the list knows its length by then
        // A distance of 1 or less counts as the end, so a remainder of 0.4 does not keep an arrow
        // on.
        Find("Arrow Left").SetBool(list->GetScrolled() > 1);
        Find("Arrow Right").SetBool(list->GetRemaining() > 1);
    }

    // Steps from the cell in the middle and stops at both ends: with five packs, a step right from
    // index 4 stays at 4.
    void MoveTo(int step) {
        list->SmoothScrollTo(std::clamp(list->GetMiddleIndex() + step, 0, list->GetItemCount() - 1), 0.3f, 0.5f, 0.5f);
    }

    Ref<RecyclingList> list;
};
DESCRIBE(DailySpinShopController, PopupView, OPERATIONS(ScrollToRight, ScrollToLeft))

}
