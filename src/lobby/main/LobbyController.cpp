/*
 * Answers the lobby's buttons and events with popups, messages and side scenes. A side scene goes
 * through OpenSideScene, which switches the lobby's animator, reports the click and starts
 * LoadSideScene; what that opens stays in the static tempScene until OnCloseNavigationMenu
 * destroys it. TakePendingActions works apart from this, on the list under /pendingAction.
 */
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/MainBlackboard.h"
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Temporarily.h"
#include "shop/iam/Actions.h"
#include "state/Lists.h"
#include "state/rules/MetaActionUtils.h"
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

    // Those that links and notifications have left, but for the invitations.
    void TakePendingActions() {
        using BlackboardQueryUtils::ReadValue;
        const auto pending = Read<BlackboardList>("/pendingAction", {});
        // Goes backwards, as removing an entry moves up those behind it: once entry 2 of three is
        // gone, 0 and 1 are still where they were. So the latest action runs first.
        for (int i = static_cast<int>(pending.size()) - 1; i >= 0; --i) {
            const auto action = ReadValue<Ref<Blackboard>>(pending[i], "action");
            // Invitations are skipped before the removal, so they stay in the list for whoever
            // handles them.
            if (MetaActionUtils::IsRedeemReward(ReadValue<ClientModels::ActionType>(action, "type"))) continue;
            // Out of the list before it runs, so the same action isn't found there again, whatever
            // it sets off.
            BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), "pendingAction", i);
            IAMUtils::DoActionFromOutside(sceneObject, action);
        }
    }

    void SetDownloadList() { Write("downloadList", List<std::string>{"trophypokermasters"}); }
    void SetEpicAlbumDownloadList() { Write("downloadList", List<std::string>::Empty()); }

protected:
    void SetUp() override {
        OnEvent("OnEnterDailyBingo", [this] {
            if (Read<Ref<Blackboard>>("/dailyBingoInfo/board", nullptr)) OpenPopup("Daily Bingo Scene");
            else ShowMessage(StringTableUtils::GetGlobalText("DAILY_BINGO_LATER"));
        });
        OnEvent("OnEnterDailySpin", [this] { OpenPopup("Daily Spin Scene"); });
        OnEvent("OnEnterEarlyAccess", [this](const EventData& event) {
            OpenPopup("Early Access Scene", {{"enterType", event.value.To<std::string>()}});
        });
        // The exchange leaves tempScene null, so a second event can't reach the scene that is
        // already gone.
        OnEvent("OnCloseNavigationMenu", [] { Destroy(std::exchange(tempScene, nullptr)); });
        OnMetaEvent("UpdateUAFeaturedSlot", [](const EventData& event) {
            if (!event.value.IsNone()) EventSender::SendGlobalMetaEvent({"OnRefreshSlotList"});
        });
    }

private:
    void OpenSideScene(std::string scene, const std::string& event, const Dictionary<std::string, Value>& data = {}) {
        // Stands before the report, so a press that is turned away isn't counted as a click
        // either.
        if (isLoading) return;
        if (const Ref<Animator> animator = GetAnimator()) animator->SetBool("Active", false);
        Analytics::CustomEvent(event, data);
        LoadSideScene(std::move(scene)).Start();  // goes on when the lobby is hidden
    }
    // Static, and takes its name by value: it outlasts the call that started it and touches no
    // member of the view.
    static Routine LoadSideScene(std::string name) {
        const Temporarily loading(isLoading, true);
        tempScene = co_await MetaPopupUtils::OpenPopupCoroutine(MetaStringDefine::LOBBY_BUNDLE_NAME(), name,
                                                                MetaObjectUtils::MainCanvasAreaTransform(), false);
    }

    inline static Ref<SceneObject> tempScene;
    inline static bool isLoading = false;  // one that the second press of a double click would open again
};

DESCRIBE(LobbyController, View,
         OPERATIONS(TakePendingActions, OnOpenCoupon, OnOpenHelp, OnOpenOnlinePlayers, OnWallOfEpic, OnEnterLeaderBoard,
                    SetDownloadList, SetEpicAlbumDownloadList))

}
