/*
 * Opens and closes a dropdown menu and passes its taps on as events or popups. Open decides anew
 * each time which buttons to show, from the blackboard and from the prefabs in the lobby bundle.
 * Closing goes through the event "OnDisableMenu", whose listener hides the menu and lets go of the
 * back button that Open has taken. Leave joins that closing with a global event that names the
 * destination.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "core/settings/ProductSettings.h"
#include "views/View.h"

namespace Korvane {

// The menu that drops down from the top bar. It offers only what the lobby has a scene for.
class NavigationMenuController : public View {
    OBJECT(NavigationMenuController)

    std::string productWithoutCoupons;  // by its code name

    void Open() {
        InitProperty();
        SetActive("Dropdown Menu", true);
        // Either flag turns off the five buttons that are offered below, even if their scenes
        // exist. Customer support and settings don't pass through offer, so this leaves them as
        // they are.
        const bool isFull = !Read<bool>("/isSimpleMenuButtons", false) && !Read<bool>("/isEarlyAccess", false);
        // Sets the button both ways, so one that was shown at an earlier opening disappears once
        // its condition fails. The lambda captures by reference and must not outlive this call.
        const auto offer = [&](const char* button, const char* scene, bool isOn = true) {
            Find("Dropdown Menu")
                .Find(button)
                .SetActive(isFull && isOn &&
                           MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), scene));
        };
        offer("Button Online", "Online Players Scene");
        offer("Button Ranking", "Leaderboard Scene");
        offer("Button WOE", "Wall Of Epic Scene");
        // A missing ENABLE_COUPON counts as on. The scene, the setting and the product must all
        // agree before the button shows.
        offer("Button Coupon", "Popup Coupon Enter Scene",
              Read<bool>("/values/misc/ENABLE_COUPON", true) &&
                  ProductSettings::Instance()->appCodeName != productWithoutCoupons);
        // Needs its flag to be set and the other one not to be. If neither was ever written, the
        // defaults keep the button hidden.
        offer("Button Status Match", STATUS_MATCH_SCENE,
              Read<bool>("/showStatusMatchMenu", false) && !Read<bool>("/disableStatusMatchDeeplink", false));
        // The back button now closes the menu instead. The listener of "OnDisableMenu" releases
        // it, so each opening has to end by that event.
        HoldBackButton(&NavigationMenuController::SetDisableMenu);
    }

    void SetDisableMenu() { Root().Send({"OnDisableMenu"}); }
    void OnClickOnlinePlayer() { Leave("OnEnterOnlinePlayers"); }
    void OnClickRanking() { Leave("OnEnterLeaderboard"); }
    void OnClickWallOfEpic() { Leave("OnEnterWallOfEpic"); }
    void OnClickCoupon() {
        EventSender::SendGlobalMetaEvent({"OnEnterCoupon"});
        Analytics::CustomEvent("client_click_button",
                               Dictionary<std::string, Value>{{"button_name", "lobby_menu_coupon"}});
    }

protected:
    void SetUp() override {
        OnClick("Button Menu", &NavigationMenuController::Open);
        OnClick("Dropdown Menu/Outside", &NavigationMenuController::SetDisableMenu);
        OnClick("Dropdown Menu/Button Online", &NavigationMenuController::OnClickOnlinePlayer);
        OnClick("Dropdown Menu/Button Ranking", &NavigationMenuController::OnClickRanking);
        OnClick("Dropdown Menu/Button WOE", &NavigationMenuController::OnClickWallOfEpic);
        OnClick("Dropdown Menu/Button Coupon", &NavigationMenuController::OnClickCoupon);
        OnClick("Dropdown Menu/Button Customer Support", [this] { Leave("OnEnterCustomerSupport"); });
        OnClick("Dropdown Menu/Button Status Match", [this] { SetDisableMenu(), OpenPopup(STATUS_MATCH_SCENE); });
        OnClick("Dropdown Menu/Button Settings", [this] { SetDisableMenu(), OpenPopup("Popup Settings Scene"); });
        // Hiding and releasing are done here rather than in SetDisableMenu, so whoever sends the
        // event gets both.
        OnEvent("OnDisableMenu", [this] {
            SetActive("Dropdown Menu", false);
            ReleaseBackButton();
        });
    }

private:
    static constexpr const char* STATUS_MATCH_SCENE = "Popup Status Match Application Form Scene";

    // The menu is told to close before the event goes out, so the destination isn't announced with
    // the request to close still to come.
    void Leave(const char* event) {
        SetDisableMenu();
        EventSender::SendGlobalMetaEvent({event});
    }
};
DESCRIBE(NavigationMenuController, View, FIELDS(productWithoutCoupons),
         OPERATIONS(Open, SetDisableMenu, OnClickOnlinePlayer, OnClickRanking, OnClickWallOfEpic, OnClickCoupon))

}
