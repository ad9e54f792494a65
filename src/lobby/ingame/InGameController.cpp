/*
 * Connects the bars around a machine with the game's event channels. The root view handles
 * leaving, the small window, messages after a failed spin and the temporary booster display; the
 * bottom view handles the paytable, the maximum bet and the win text. Buttons mostly dispatch
 * events rather than act themselves, and the views react to events and watched state in turn.
 */
#include "analytics/AEUtils.h"
#include "analytics/BiEventUtils.h"
#include "analytics/GameEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/events/MessageDispatcher.h"
#include "device/NativeHelper.h"
#include "engine/ui/control/Control.h"
#include "lobby/ingame/BarView.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/Switches.h"
#include "state/games/Bets.h"
#include "state/games/EarlyAccess.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<int> ENTERED_GAME_ID{"/enterGameInfo/gameId"};

// The root of the bars around a machine: the way back to the lobby and into a small window, and for the first seconds
// what the lounge adds to league points.
class InGameController : public BarView {
    OBJECT(InGameController)

protected:
    void SetUp() override {
        // Both flags are written to the view's own blackboard. The second also needs early access
        // to be available, so a slot can be marked as early access while that is false.
        const bool isEarlyAccessSlot = GetEarlyAccessSlotInfo(ENTERED_GAME_ID());
        StateValue<bool>{"./isEarlyAccessSlot"}.Set(isEarlyAccessSlot);
        StateValue<bool>{"./isEarlyAccess"}.Set(isEarlyAccessSlot && IsEarlyAccessAvailable());
        const Element home = Find("Menu In Game/Button Home");
        home.OnClick([] { MessageDispatcher::Dispatch(CONTENT.name, {"LeaveGame"}); });
        HoldBackButton([home] {
            // The back button follows the home button, so it does nothing while that one cannot be
            // pressed.
            if (home.Get<Control>()->IsInteractable()) home.Click();
        });
        OnClick("Menu In Game/Button PIP", &InGameController::EnterPip);

        OnGameEvent("ReadyGame", [] { IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::ENTER_GAME_FROM_LOBBY); });
        OnGameEvent("FailSpin", [] {
            // A spin can fail with enough coins left, and that is not an all-in. With 500 coins
            // and a bet of 500 this returns; with 499 it goes on.
            if (GetMyCoin() >= GetTotalBet()) return;
            std::string contextId;
            BiEventUtils::SendAllIn(BiEventUtils::FillContextID(contextId));
            // At most one of the two messages is the final choice: a player with push
            // notifications goes straight to COIN_ALL_IN, another gets it only if the first
            // trigger returns false. Both share the context ID of the all-in event.
            if (NativeHelper::GetPushNotificationSubscribed() ||
                !IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::ALL_IN_WITH_PUSH_OFF, {.contextID = contextId}))
                IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::COIN_ALL_IN, {.contextID = contextId});
        });
        Watch(AutoSpin, &InGameController::UpdateAutoSpin);
        if (GetActiveVipLpBooster()) ShowLpBooster();
    }

private:
    // Requires an unlocked club feature, club membership and a lounge that is enabled, not ended
    // and active for this user.
    static bool GetActiveVipLpBooster() {
        return !IsLockedFeature(ClientModels::LockedFeatureType::CLUB) && ClubUtils::IsClubber() &&
               IsVipLoungeEnabled() && !VipLounge::Utils::IsEnded() && IsVipLoungeUserActive();
    }

    Routine ShowLpBooster() {
        std::string name = "Ingame VIP Lounge Club LP Booster";
        if (GetOrientation() == ClientModels::Orientation::PORTRAIT) name += " Vertical";
        const Element win = Find("In Game Bottom/Win");
        // Placed under the win element before FindDeep searches there, so that the search covers
        // the prefab's own texts.
        const Ref<SceneObject> booster = MetaObjectUtils::MakePrefab(name, win.GetObject());
        win.FindDeep("Text LP Perceentage")
            .SetGlobalText("VIP_LOUNGE_INGAME_CLUB_LP_BOOSTER",
                           NumberUtils::GetAdditionalPercent(GetVIPLoungeVelmoraRewardNumerator("LP_BOOST")));
        EventTrigger shown(this, std::string(CONTENT_UI.name), "ShowUI");
        // The three seconds count from the first ShowUI after this point, not from the making of
        // the booster, so it is not used up while the controls are hidden.
        co_await WaitUntilTrigger(&shown);
        co_await Seconds(3);
        Destroy(booster);
    }

    void UpdateAutoSpin() {
        // If one of these switches is off, the animator keeps its last value; it is not set to
        // false.
        if (IsPipModeEnabled() && IsPipModeSettingsEnabled() && IsPipTriggerButtonEnabled())
            GetAnimator()->SetBool("PIP", AutoSpin() && NativeHelper::GetAppSettingsPipModeEnabled());
    }

    void EnterPip() {
        using BlackboardUtils::FindVariable;
        // The event is sent only if both the game ID and the bet exist in the state. The move to
        // the home screen happens either way.
        if (FindVariable<int>(ENTERED_GAME_ID.path) && FindVariable<int64_t>("./totalBetCredit"))
            AEUtils::SendAE("client_pip_mode", {{"game_id", ENTERED_GAME_ID()},
                                                {"bet", GetTotalBet()},
                                                {"action", std::string("click_pip_button")},
                                                {"slot_enter_context_id", BiEventUtils::GetSlotEnterContextID()}});
        NativeHelper::MoveHomeScreen();
    }
};
DESCRIBE(InGameController, BarView)

// The bottom bar, for what has no view of its own there. Its graph hears the events around the games.
class InGameBottomController : public BarView {
    OBJECT(InGameBottomController)

protected:
    void SetUp() override {
        RegisterHandleEventType(META_UI.name);
        OnClick("Button Info", [] { MessageDispatcher::Dispatch(CONTENT_UI.name, {"OpenPaytable"}); });
        OnClick("Button Max", [] {
            MessageDispatcher::Dispatch(CREDIT.name, {"BetMax"});
            GSManager::Play("UI_Betting_Up");
        });
        OnCreditEvent("UpdatedTotalBetCredit", &InGameBottomController::UpdateMaxButton);
        OnMetaEvent("UpdateButtonState", &InGameBottomController::UpdateMaxButton);
        UpdateMaxButton();

        const Element win = Find("Win/Text Win");
        const auto clear = [win] { win.Get<ContentTurnCredit>()->SetCredit(win, 0); };
        OnGameEvent("BeginTurn", clear);
        OnCreditEvent("UpdatedTurnCredit", [win] { win.Get<Animator>()->SetTrigger("Arrived"); });
        // True leaves the amount standing. False resets the credit and then empties the text, in
        // this order, so that whatever the reset writes does not stay visible.
        OnCreditEvent("CelebrateTurnCredit", [win, clear](const EventData& e) {
            if (e.value.To<bool>()) return;
            clear();
            win.SetText("");  // until the celebration has told it
        });
        // Starts the win at 0, without waiting for the first turn.
        clear();
    }

private:
    // True below the highest bet index: with a maximum of 5, index 4 gives true and index 5 false.
    // It runs at setup and again after bet and button-state events.
    void UpdateMaxButton() { Find("Button Max").SetBool(GetBetIndex() < MaxBetIndex()); }
};
DESCRIBE(InGameBottomController, BarView)

}

}
