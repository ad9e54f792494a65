#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"
#include "shop/iam/Actions.h"
#include "views/View.h"

namespace Korvane {

// The root of the lobby: opens the scenes beside it, one of which the navigation menu can close again.
class LobbyController : public View {
    OBJECT(LobbyController)

    void OnOpenCoupon() {
        EventSender::SendGlobalEvent({"OnDisableMenu"});
        OpenPopup("Popup Coupon Enter Scene");
    }
    void OnOpenOnlinePlayers() { OpenSideScene("Online Players Scene", "client_click_online_players"); }
    void OnWallOfEpic() { OpenSideScene("Wall Of Epic Scene", "client_woe_enter"); }
    void OnEnterLeaderBoard() {
        OpenSideScene("Leaderboard Scene", "client_click_ranking", {{"type", "lobby_slide_button"}});
    }

    void OnOpenHelp() { ShowMessage(StringTableUtils::GetGlobalText("LOBBY_SUPPORT")); }

    void DoAction(Ref<Blackboard> action) { IAMUtils::DoAction(sceneObject, action, {.fromType = "deeplink"}); }

    void SetDownloadList() { Write("downloadList", List<std::string>{"trophypokermasters"}); }
    void SetEpicAlbumDownloadList() { Write("downloadList", List<std::string>::Empty()); }

protected:
    void SetUp() override {
        OnEvent("OnEnterDailySpin", [this] { OpenPopup("Daily Spin Scene"); });
        OnEvent("OnEnterEarlyAccess", [this] { OpenPopup("Early Access Scene"); });
        OnEvent("OnCloseNavigationMenu", [] { Destroy(std::exchange(tempScene, nullptr)); });
        OnMetaEvent("UpdateUAFeaturedSlot", [](const EventData& event) {
            if (!event.value.IsNone()) EventSender::SendGlobalMetaEvent({"OnRefreshSlotList"});
        });
    }

private:
    void OpenSideScene(std::string scene, const std::string& event, const Dictionary<std::string, Value>& data = {}) {
        if (const Ref<Animator> animator = GetAnimator()) animator->SetBool("Active", false);
        Analytics::CustomEvent(event, data);
        LoadSideScene(std::move(scene)).Start();  // goes on when the lobby is hidden
    }
    static Routine LoadSideScene(std::string name) {
        tempScene = co_await MetaPopupUtils::OpenPopupCoroutine(MetaStringDefine::LOBBY_BUNDLE_NAME(), name,
                                                                MetaObjectUtils::MainCanvasAreaTransform(), false);
    }

    inline static Ref<SceneObject> tempScene;
};

DESCRIBE(LobbyController, View,
         OPERATIONS(DoAction, OnOpenCoupon, OnOpenHelp, OnOpenOnlinePlayers, OnWallOfEpic, OnEnterLeaderBoard,
                    SetDownloadList, SetEpicAlbumDownloadList))

}
