/*
 * Draws the settings popup and carries out its switches, which come in two kinds. Those in
 * LOCAL_OPTIONS live in the device's preferences and share one path, OnToggle. Push notifications
 * and PIP are user options with handlers of their own, which also send the options to the server.
 * SetUp gives each switch its first state and its click handler. A click works from the opposite
 * of the stored value, so what is stored decides, not what the switch shows.
 */
#include "analytics/BiEventUtils.h"
#include "app/device/PIPManager.h"
#include "app/messages/IAMRouter.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "engine/files/Preferences.h"
#include "lobby/account/AccountDeletion.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/Screens.h"
#include "state/Switches.h"
#include "views/PopupView.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// An option that the device keeps. It is on until the player switches it off.
struct LocalOption {
    const char *cell, *playerPrefsKey, *analyticsType;
    // Decides whether the cell is shown, not what is stored. A row that leaves it out gets this
    // default and is offered.
    bool (*isOffered)() = [] { return true; };
};

bool IsTurboSpinOffered() {
    return StateValue<bool>{"/slotBaseSpinSpeedScale/activeSpinSpeedBoost"}() &&
           StateValue<bool>{"/slotBaseSpinSpeedScale/activeSpinSpeedBoostUserDefaultOption"}();
}

// SetUp makes a switch of each row, provided that the scene has a cell of that name. OnToggle
// spells out "MUTE_MUSIC", "MUTE_SFX" and "WALL_OF_EPIC_AUTO_UPDATE" again, so a changed key has
// to change there too.
constexpr LocalOption LOCAL_OPTIONS[] = {
    {"Settings Cell BGM", "MUTE_MUSIC", "background_music"},
    {"Settings Cell SFX", "MUTE_SFX", "sound_effects"},
    {"Settings Cell WOE", "WALL_OF_EPIC_AUTO_UPDATE", "wall_of_epics_uploads"},
    {"Settings Cell Win Vibration", "WIN_VIBRATION", "win_vibration", IsVibrationDataValid},
    {"Settings Cell Turbo Spin", "TURBO_SPIN", "turbo_spin", IsTurboSpinOffered},
};

class PopupSettingsController : public PopupView {
    OBJECT(PopupSettingsController)

    static bool GetState(const std::string& playerPrefsKey) {
        // A key that was never written counts as 1, which is on. The MUTE_ keys follow the same
        // rule: MUTE_MUSIC at 1 means that the music is on, at 0 that it is off.
        return Preferences::Current().GetInt(playerPrefsKey, 1) > 0;
    }

    void TogglePushNotification() {
        const bool wasOn = UserOptionsPushNotification();
        SendChangeSettingsAE("push_notifications", !wasOn);
        // If TriggerIAM takes over below, the method returns with the option still on, and the
        // switch keeps showing that until "TurnPushOff" arrives.
        const bool isAllowed = NativeHelper::GetPushNotificationSubscribed();
        // The server may have something to say first. A button of its message sends "TurnPushOff".
        if (wasOn && isAllowed &&
            IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::SET_PUSH_OFF_AT_SETTINGS,
                                              {.caller = sceneObject, .contextID = GetContextId()}))
            return;
        // The option can't do anything while the device refuses notifications, so the player is
        // taken to the app's settings. The option itself is still switched on below, without
        // waiting for what he does there.
        if (!wasOn && !isAllowed) {
            BI_Device_Push_Setting(GetContextId());
            NativeHelper::OpenAppSettings();
        }
        SetPushNotification(!wasOn);
    }

    // Takes the wanted state instead of flipping the stored one, so a repeated "TurnPushOff"
    // leaves the option off. The value is stored first because SendServerOptions takes no state
    // from its caller.
    void SetPushNotification(bool targetState) {
        UserOptionsPushNotification.Set(targetState);
        SetToggleState(PUSH_CELL, targetState);
        SendServerOptions();
        SendAE("client_pn_option",
               {{"action", targetState ? "on" : "off"},
                {"device_push_setting", NativeHelper::GetPushNotificationSubscribed() ? "ON" : "OFF"}});
    }

    void OnTogglePip() {
        const bool isOn = !IsPipModeSettingsEnabled();
        // Unlike push, PIP isn't switched on before the device allows it. The player lands in the
        // settings with the option still off and has to press the switch again afterwards.
        if (isOn && NativeHelper::GetAppSettingsPipModeAvailable() && !NativeHelper::GetAppSettingsPipModeEnabled())
            return NativeHelper::OpenAppSettingsPipMode();
        SendChangeSettingsAE("background_play_mode", isOn);
        SetToggleState(PIP_CELL, isOn);
        // Has to come before the two calls below, which aren't told the new state.
        IsPipModeSettingsEnabled.Set(isOn);
        PIPManager::Instance()->UpdatePipState();
        SendServerOptions();
    }

    void ActiveWinVibrationInfo() const {
        Find("Settings Cell Win Vibration").Get<Animator>()->SetTrigger("InfoActive");
    }

    Routine OnClickDeleteAccount() { co_await DeleteAccount(sceneObject); }

protected:
    void SetUp() override {
        SendAE("client_click_setting", {{"type", IsIngame() ? "slot" : "lobby"}});
        for (const LocalOption& option : LOCAL_OPTIONS) {
            // The handler may keep a reference to the row because LOCAL_OPTIONS lasts as long as
            // the program.
            InitToggleButton(option.cell, GetState(option.playerPrefsKey), [this, &option] { OnToggle(option); });
            SetActive(option.cell, option.isOffered());
        }
        InitToggleButton(PUSH_CELL, UserOptionsPushNotification(), &PopupSettingsController::TogglePushNotification);
        OnMetaEvent("TurnPushOff", [this] { SetPushNotification(false); });
        InitToggleButton(PIP_CELL, IsPipModeSettingsEnabled(), &PopupSettingsController::OnTogglePip);
        SetActive(PIP_CELL, IsPipModeEnabled() && NativeHelper::GetAppSettingsPipModeAvailable());
        OnClick("Settings Cell Win Vibration/Button Question Mark", &PopupSettingsController::ActiveWinVibrationInfo);
        OnClick("Settings Cell Announcements/Button Choose",
                [this] { OpenPopup("Popup Announcement Settings Scene"); });
        SetActive("Settings Cell Delete Account", IsAvailableDeleteAccount());
        OnClick("Settings Cell Delete Account/Button Delete", &PopupSettingsController::OnClickDeleteAccount);
    }

private:
    static constexpr const char *PUSH_CELL = "Settings Cell PUSH", *PIP_CELL = "Settings Cell PIP";

    void InitToggleButton(std::string_view cell, bool state, auto toggle) {
        SetToggleState(cell, state);
        Find(cell).Find("Base").OnClick(Act<>(toggle));
    }

    // Changes the looks alone. Storing the value is up to the caller.
    void SetToggleState(std::string_view cell, bool state) const {
        const Element tab = Find(cell).Find("Base/On Off");
        tab.SetBool(state);
        tab.Find("Text").SetGlobalText(state ? "BUTTON_ON" : "BUTTON_OFF");
    }

    void OnToggle(const LocalOption& option) const {
        // On a fresh device the key reads as 1, so the first click gives false and stores 0.
        const bool state = !GetState(option.playerPrefsKey);
        Preferences::Current().SetInt(option.playerPrefsKey, state);
        SetToggleState(option.cell, state);
        // Both volumes are set again whichever option was toggled. They are read back from the
        // preferences, so SetInt has to come first.
        GSManager::Instance()->SetMusicVolume(GetState("MUTE_MUSIC"));
        GSManager::Instance()->SetSfxVolume(GetState("MUTE_SFX"));
        SendChangeSettingsAE(option.analyticsType, state);
        // Both sides are C strings. The string_view makes this compare the characters and not the
        // pointers.
        if (option.playerPrefsKey == std::string_view("WALL_OF_EPIC_AUTO_UPDATE"))
            AEUtils::SendAE("client_woe_upload_option", {{"action", state ? "on" : "off"}});
    }

    static void SendChangeSettingsAE(const char* type, bool state) {
        AEUtils::SendAE("client_change_settings", {{"type", type}, {"status", state ? "ON" : "OFF"}});
    }

    // The options stay as they are here, whatever the server answers.
    void SendServerOptions() const {
        Ask(KorvaneClientAPI::SystemOptionsUpdateRequest, DescribeUserOptions(),
            {.unlisted = Unlisted::GoOn, .showsLoading = false})
            .Start();
    }
};
DESCRIBE(PopupSettingsController, PopupView,
         OPERATIONS(TogglePushNotification, SetPushNotification, OnTogglePip, ActiveWinVibrationInfo,
                    OnClickDeleteAccount))

}

}
