#include <fmt/core.h>

#include "analytics/streams/YelnEventSender.h"
#include "app/ads/VideoAdsController.h"
#include "app/links/PendingActionManager.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/random/RandomUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/DebugPreferences.h"
#include "device/NativeHelper.h"
#include "device/PurchaseManager.h"
#include "engine/device/NativeSide.h"
#include "panels/ComponentViewer.h"
#include "panels/DevEditorSettings.h"
#include "panels/TestSuite.h"
#include "state/Lists.h"
#include "state/Switches.h"
#include "state/metagames/Competitions.h"
#include "state/rules/ClubUtils.h"

namespace Korvane {

using BlackboardQueryUtils::StateValue;

namespace {

constexpr const char *SERVER = "Dev_URL", *DEVICE_ID = "DEBUG_DEVICE_ID";

// After the next login, as if the game had just been installed by way of that link.
Routine OpenLinkAfterLogin(std::string url) {
    constexpr StateValue<bool> IS_SESSION_ALIVE{"/sessionAlive"};
    while (IS_SESSION_ALIVE()) co_await NextFrame();
    while (!IS_SESSION_ALIVE()) co_await NextFrame();
    PendingActionManager::Instance()->OnOpenUrl(url);
}

}

// The server, the guest, what the device remembers, and tests of its services.
class DevEditorSettingsGeneral : public DevEditorSettings {
    OBJECT(DevEditorSettingsGeneral)

protected:
    std::string GetTitle() const override { return "GENERAL"; }

    std::vector<Button> SetButtons() override {
        using Self = DevEditorSettingsGeneral;
        const auto forget = [](const char* key) { return [key] { PlayerPrefsUtils::SetInt64(key, 0); }; };
        return {
            {"Button Default", {"Default"}, Act<>([this] { ChooseServer(""); })},
            {"Button Team", {"Team\nServer"}, Act<>([this] { ChooseNamedServer("Team"); })},
            {"Button QA", {"QA\nServer"}, Act<>([this] { ChooseNamedServer("QA"); })},
            {"Button New Guest", {"New\nGuest"}, Act<>(&Self::OnClickNewGuest)},
            {"Button Clear PlayerPrefs", {"Clear\nPlayerPrefs"}, Act<>(&Self::OnClickClearPlayerPrefs)},

            {"Button Open URL", {"Open\nURL(input2)"}, WithInput(NativeHelper::OpenUrl)},
            {"Button Deep Link", {"Deep Link"}, Act<>(&Self::OnClickDeepLink)},
            {"Button Install Deep Link", {"Install\nDeep Link"}, Act<>(&Self::OnClickInstallDeepLink)},
            {"Button Change DeviceId", {"Change\nDeviceID"}, Act<>(&Self::OnChangeDeviceID)},
            {"Button Save", {"Save &\nReset"}, Act<>([this] { ChooseServer(Text("Inputs/Input Server")); })},

            {"Button Reset Club League", {"Reset Club League"}, forget("LAST_CLUB_CHECKED")},
            {"Button League Popup Cool Time", {"Reset Popup\nClub League"}, forget("CLUB_LEAGUE_RESULT_WEEK")},
            {"Button Meta Popup Cool Time",
             {"Reset\nMeta Popup Cooltime"},
             [] { ClubUtils::ResetClubMetaGamePlayerPrefs(0); }},
            {"Button Reset Captain's Call Unlock",
             {"Reset Captain's Call Unlock"},
             [] {
                 ClubUtils::SetClubPlayerPrefs("IS_UNLOCK_LEADER_PUSH_POPUP_SHOWN", StateValue<int64_t>{"/me/clubId"}(),
                                               0);
             }},
            {"Button Clear Ignore List",
             {"Clear\nIgnore List"},
             [] { Preferences::Current().SetText("ignore_list", ""); }},

            {"Button Play ADS", {"Play ADS"}, Act<>(&Self::OnPlayADS)},
            {"Button Check ADS", {"Check ADS"}, OnPhone(VideoAdsController::IntegrationTest)},
            {"Button Open App Settings", {"Push(Off)", "Push(On)"}, Act<>(&Self::OnClickOpenAppSettings), HasPush},
            {"Button FireBase Token", {"Get FireBase\nToken"}, Act<>(&Self::OnClickGetFireBaseToken)},
            {"Button Request IDFA", {"Request\nIDFA"}, Act<>([this] { SayUnavailable(); })},

            {"Button Crash Report Test", {"Crash Report Test"}, OnPhone([] {
                 NativeHelper::TestCrashlytics(GetCrashMessage());
             })},
            {"Button Zentri Crash Report Test",
             {"Zentri Crash Report Test"},
             [] { throw std::runtime_error(GetCrashMessage()); }},  // the log has it, and the game goes on
            {"Button Print Asset Bundle Hash", {"Print JGQ Hash"}, Act<>(&Self::OnClickPrintJgqHash)},
            {"Button Iam Simulator", {"Open Iam\nSimulator"}, Act<>(&Self::OpenIamSimulator)},
            {"Button QA Meta Test", {"QA\nMetaTest"}, Act<>(&Self::OnQAMetaTest)},

            // What these change is up to the graphs that read them.
            Switch("Button Interrupt Shop", "META_INTERRUPTING_SHOP", {"Interrupt\nShop(Off)", "Intterupt\nShop(On)"}),
            Switch("Button Toggle Spin", "DEBUG_SPIN", {"Real\nSpin", "Debug\nSpin"}),
            Switch("Button Eligible Bet", "DEBUG_ELIGIBLE_BET", {"Eligible\nDefault", "Eligible\nLP", "Eligible\nHOG"}),
            Switch("Button Orientation", "DEBUG_ORIENTATION", {"Not Implemented", "Fix Landscape", "Fix Portrait"}),
            Switch("Button Popup Orientation", "DEBUG_POPUP_ORIENTATION",
                   {"Default Popup\nOrientation", "Fix Landscape", "Fix Portrait"}),
            Switch("Button Delete Account", "DEBUG_SKIP_DELETE_ACCOUNT_EMAIL_CONFIRMATION",
                   {"Skip Email Confirmation(Off)", "Skip Email Confirmation(On)"}),
            Switch("Button Debug Challenge", "DEBUG_CHALLENGE_FOR_RESTART",
                   {"Default Challenge", "Debug Challenge\nFor Restart"}),

            {"Button Open Video", {"Video\nURL(input2)"}, WithInput(ShowVideo)},
        };
    }

private:
    std::string GetInput() const { return Text("Inputs/Input Text"); }

    // An empty address stands for the program's own server.
    void ChooseServer(const std::string& url) {
        try {
            if (!url.empty() && !FindServer(url)) return Say("No server of developer.json has this address.");
        } catch (const std::runtime_error& failure) {
            return Say(fmt::format("This server of developer.json has no keys: {}", failure.what()));
        }
        DebugPreferences::Get()->SetText(SERVER, url);
        SendResetEvent();
    }
    void ChooseNamedServer(const char* name) {
        const std::string url = ReadDeveloperSettings()["servers"][name]["url"].Text();
        if (url.empty()) return Say(fmt::format("developer.json names no server \"{}\".", name));
        ChooseServer(url);
    }

    static void ForgetAll() {
        PurchaseManager::ClearPreferences();
        DebugPreferences::Get()->Clear();
    }
    void OnClickClearPlayerPrefs() {
        ForgetAll();
        SendResetEvent();
    }
    void OnClickNewGuest() {
        ForgetAll();
        DebugPreferences::Get()->SetText(DEVICE_ID, RandomUtils::MakeUid());
        SendResetEvent();
    }
    void OnChangeDeviceID() {
        Close();
        MetaPopupUtils::OpenPopup({TEST_SUITE, "Change Deviceid Scene"}, nullptr);
    }

    void OnQAMetaTest() {
        if (!ClubArenaUtils::ClubArenaInfo()) return Say("The club arena isn't open.");
        Close();
        MetaPopupUtils::OpenPopup({TEST_SUITE, "QA ClubArena Meta Test Scene"}, nullptr);
    }

    void OnClickDeepLink() {
        const std::string url = GetInput();
        Close();
        PendingActionManager::Instance()->OnOpenUrl(url);
    }
    void OnClickInstallDeepLink() {
        OpenLinkAfterLogin(GetInput()).Start();
        OnClickNewGuest();
    }

    Callback<void()> WithInput(void (*open)(const std::string& url)) {
        return Act<>([this, open] { GetInput().empty() ? Say("Type an address into input2.") : open(GetInput()); });
    }
    // For tests of what only its native side does.
    Callback<void()> OnPhone(void (*test)()) {
        return Act<>([this, test] { NativeSide::Current() ? test() : SayUnavailable(); });
    }
    void OnPlayADS() {
        if (!VideoAdsController::ShowRewardedVideo(GetInput(), {}))
            Say(fmt::format("Video is not available.({})", GetInput()));
    }
    static int HasPush() { return NativeHelper::GetPushNotificationSubscribed(); }
    void OnClickOpenAppSettings() {
        const bool before = HasPush();
        BlackboardQueryUtils::BI_Device_Push_Setting(GetContextId());
        NativeHelper::OpenAppSettings();
        NativeHelper::TogglePush();
        if (HasPush() == before) SayUnavailable();
    }
    void OnClickGetFireBaseToken() {
        NativeHelper::GetNotificationToken(Act<const std::string&>([this](const std::string& token) {
            if (token.empty()) return SayUnavailable();
            YelnEventSender::RegiestPushTokenEvent(StateValue<std::string>{"/me/userId"}(), token);
            Say("The token is registered.");
        }));
    }
    static std::string GetCrashMessage() {
        return fmt::format("Test Crash({}) : {}", ApplicationSettings::GetPlatformName(),
                           ApplicationSettings::Instance()->clientVersion);
    }

    void OnClickPrintJgqHash() {
        const std::string hash = AssetBundleManager::Instance()->manifest->GetHash("jgq");
        if (hash.empty()) return Say("There is no such bundle.");
        Preferences& debug = *DebugPreferences::Get();
        Say(fmt::format("prev hash: {}\ncurr hash: {}", debug.GetText("jgq_hash"), hash));
        debug.SetText("jgq_hash", hash);
    }
    void OpenIamSimulator() {
        Close();
        ShowComponents().Start();
    }
};
DESCRIBE(DevEditorSettingsGeneral, DevEditorSettings)

// Who the player is, as far as servers know that by his device.
class TestSuiteChangeDeviceidPopup : public PopupView {
    OBJECT(TestSuiteChangeDeviceidPopup)

    void Apply() {
        constexpr size_t ID_LENGTH = 36;
        const std::string id = Text("Input Field");
        if (!id.empty() && id.size() != ID_LENGTH && id != NativeHelper::GetDeviceID()) {
            ShowMessage(fmt::format("A device id has {} characters; none stands for the device's own.", ID_LENGTH))
                .Start();
            return;
        }
        DebugPreferences::Get()->SetText(DEVICE_ID, id);
        DevEditorSettings::SendResetEvent();
    }

protected:
    void SetUp() override {
        SetText("Title Area/Text", "DEVICE ID");
        SetText("Text Now", NativeHelper::GetDeviceID());
        OnClick("Button Apply", &TestSuiteChangeDeviceidPopup::Apply);
    }
};
DESCRIBE(TestSuiteChangeDeviceidPopup, PopupView, OPERATIONS(Apply))

}
