#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "views/View.h"
#include "views/effects/Suspense.h"

namespace Korvane {

// The hub of the app: keeps the flags that say what covers the lobby, opens the shop for whoever asks, and tells the
// player what is pending. Others run their short routines on it, so it is always active.
class MainController : public WeakComponentSingleton<MainController, View> {
    OBJECT(MainController)

    // What is pending, one popup after the other.
    Routine MetaGameCompensation();
    Routine OpenCommonCompensationPopupCoroutine(std::string titleKey, std::string textKey);
    Routine MetaGameRewardPopup();
    Routine OpenEventOfferPopupCoroutine();

    // They end once the loading screen covers the screen before.
    Routine MakeVipDealEnterLoadingSceneCoroutine();
    Routine MakeVipDealLeaveLoadingSceneCoroutine();

    List<std::string> GetLoadAssetBundleList() const;
    List<std::string> AddMetaDLCBundleList(List<std::string> bundles) const;
    // The bundle of the hidden objects if the server wants the player to begin there, else empty.
    std::string GetHiddenUniverseFtue() const;
    Routine CheckEntryMetaGameEnterCoroutine();
    // Leads there whoever was promised that by an advertisement, once, and waits until he leaves.
    Routine LoadFtueHiddenUniverse();

    // What the lobby's greeting has still to tell. It lasts while the player is at a machine, if he went there first.
    Untold untold;

protected:
    void SetUp() override;

private:
    Routine OpenShopPopup(EventData event);
    Routine OpenVipDealLoadingScene(std::string scene, PopupValues values);

    bool isShopOpened = false;
};

}
