#include "app/messages/IAMRouter.h"
#include "blackboard/MainBlackboard.h"
#include "state/PassiveEventManager.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/LevelUpDash.h"
#include "state/rewards/Rewards.h"
#include "views/PopupView.h"
#include "views/effects/Suspense.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace LevelUpDash::Utils;
using ClientModels::EventInfoType;

// Opens the dash whenever anybody asks for it, and lets auto spin go on afterwards. When the dash has ended, it keeps
// word of that until the lobby has told the player. The bars leave out its rewards until the dash has shown them, be it
// after its end or another login. Others find its blackboard by LevelUpDash::Utils::Controller.
class MetaSystemLevelUpDashController : public View {
    OBJECT(MetaSystemLevelUpDashController)

protected:
    void SetUp() override {
        Write("isReservedLevelDashClosedNoti", false);
        Write("isLevelUpDashOpened", false);
        OnMetaEvent("OpenLevelUpDash", &MetaSystemLevelUpDashController::OpenLevelUpDashMain);
        OnMetaEvent("OnUpdateLevelUpDash", [this] {
            Publish();
            if (!IsIngame() || !IsSpin()) HoldBackRewards();  // else they come with the turn's other coins
        });
        OnEvent("OnContentEvent", "EndTurn", &MetaSystemLevelUpDashController::HoldBackRewards);
        OnEvent("OnPassiveEvent", "StartPassive", [this](const EventData& e) {
            Publish();
            HoldBackRewards();
            if (e.value.To<EventInfoType>() == EventInfoType::LEVEL_UP_DASH_MISSION)
                Write("isReservedLevelDashClosedNoti", false);
        });
        OnEvent("OnPassiveEvent", "RefreshPassive", &MetaSystemLevelUpDashController::OnRefreshPassive);
        OnEvent("OnDisplayLevelDashClosed", [this] { Write("isReservedLevelDashClosedNoti", false); });
        OnEvent("OnSystemEvent", "SystemReset", &MetaSystemLevelUpDashController::KeepRewards);
        OnEvent("OnSystemEvent", "FinishedLogin", &MetaSystemLevelUpDashController::BringBackRewards);
    }

private:
    // Each session has a new tree.
    void Publish() const {
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "shortcut");
        Controller.Set(sceneObject);
    }

    void HoldBackRewards() {
        const BlackboardList rewards = GetCurrentMissionRewardResultList();
        untold.Set(GetRewardCoin(rewards), GetRewardGem(rewards));
    }

    // With the dash that they belong to, which may be over by the next login.
    void KeepRewards() const {
        if (GetCurrentMissionRewardResultList().empty()) return;
        Blackboard* const kept = BlackboardUtils::GetOrCreateBlackboard(&Board(), KEPT);
        BlackboardUtils::ClearBlackboard(kept);
        BlackboardUtils::CopyBlackboard(Read<Ref<Blackboard>>("/levelUpDashInfo"), kept);
        Write("owner", GetMyUserId());
    }
    void BringBackRewards() {
        Publish();
        const auto kept = Read<Ref<Blackboard>>(KEPT, nullptr);
        if (kept && Read<std::string>("owner") == GetMyUserId()) {
            Blackboard* const dash = BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo");
            constexpr const char* REWARDS = "missionStageRewardResults";
            if (StageList().empty()) BlackboardUtils::CopyBlackboard(kept, dash);
            else BlackboardUtils::CopyVariable(*kept->GetVariable(REWARDS), dash, REWARDS);
        }
        BlackboardUtils::DestroyBlackboard(&Board(), KEPT);
        HoldBackRewards();
    }

    std::string Take(const char* key) const {
        const auto value = Read<std::string>(key, "");
        Write(key, std::string());
        return value;
    }

    Routine OpenLevelUpDashMain() {
        if (Read<bool>("isLevelUpDashOpened")) co_return;
        Write("isLevelUpDashOpened", true);
        std::string enterType = Take("enterType");
        if (enterType.empty()) enterType = IsIngame() ? "in_game" : "lobby_event_button";
        const bool wasAutoSpin = Read<bool>("prevAutoSpinState", false);
        Write("prevAutoSpinState", false);
        const Value goesOn =
            co_await ShowPopup("Popup Level Up Dash Main Scene", {{"enterType", enterType},
                                                                  {"_biContextID", Take("metaGroupContextId")},
                                                                  {"prevAutoSpinState", wasAutoSpin}});
        Write("isLevelUpDashOpened", false);
        if (wasAutoSpin && IsIngame() && goesOn == Value(true)) AutoSpin.Set(true);
        else IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_LEVEL_UP_DASH_MAIN);
        // He may have left before its last rewards were shown: then they come once more.
        if (!IsActiveLevelUpDash() && GetCurrentMissionRewardResultList().empty()) TellEnd();
    }

    void OnRefreshPassive(const EventData& e) {
        const EventRef event = PassiveEventManager::GetEventInfoFromID(e.value.To<int>(), true);
        if (!event || event->type != EventInfoType::LEVEL_UP_DASH_MISSION || IsActiveLevelUpDash()) return;
        Publish();
        Write("isReservedLevelDashClosedNoti", true);
        if (!Read<bool>("isLevelUpDashOpened") && GetCurrentMissionRewardResultList().empty()) TellEnd();
    }
    // Once its last rewards have been shown.
    static void TellEnd() {
        ClearMissionRewardResultList();
        FinishLevelUpDash();
        EventSender::SendGlobalMetaEvent({"NotifyLevelUpDashEnded"});
    }

    static constexpr const char* KEPT = "keptDash";

    Untold untold;
};
DESCRIBE(MetaSystemLevelUpDashController, View)

}
