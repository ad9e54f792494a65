/*
 * Passes requests of graphs on to the device and brings its answers back. Where an answer comes
 * later, a callback fills a shared value and a coroutine checks it frame by frame, so that the
 * graph waits; PickImage does this for both image actions, DoSurvey for itself. GetFreeDiskSpace
 * is the one task here that may hold its graph for good.
 */
#include "analytics/BICustomEvents.h"
#include "app/device/IDFAHelper.h"
#include "app/device/VibrationManager.h"
#include "app/errors/ErrorPopupHandler.h"
#include "app/input/BackButtonManager.h"
#include "app/links/MetaSystemDeepLinkController.h"
#include "app/links/UrlBuildUtils.h"
#include "device/NativeHelper.h"
#include "engine/app/Screen.h"
#include "state/Switches.h"
#include "state/rules/MetaActionUtils.h"
#include "tasks/MetaTask.h"

// What graphs ask of the device.
namespace Korvane::MetaTasks {

namespace {

// Fails when the player picks none.
Engine::Task<bool> PickImage(TaskCall& self, int width, int height, bool isCropable, Out<Text> saveAs,
                             const char* picked, const char* cancelled) {
    // No value means no answer yet, while an empty text means that nothing was picked. The
    // callback shares ownership, so it can still write if the task has been dropped meanwhile.
    const auto answer = std::make_shared<std::optional<Text>>();
    NativeHelper::GetProfileImage(width, height, isCropable, [answer](const Text& bytes) { *answer = bytes; });
    while (!*answer) co_await NextFrame();
    const Text& image = **answer;
    // After a cancelled choice saveAs keeps the image it had.
    if (!image.empty()) saveAs = image;
    self.SendEvent(image.empty() ? cancelled : picked);
    co_return !image.empty();
}

}

ACTION(InitializeNative, "Initialize Native Component") {
    // Keeps the screen from going dark while the player is idle.
    Screen::Current().sleepTimeout = Screen::NEVER;
    NativeHelper::Initialize();
};

ACTION(ChangePhoto, "Get Profile from device and save as {0}", Out<Text> saveAs, int width = 304, int height = 304,
       bool isCropable = true) {
    return PickImage(self, width, height, isCropable, saveAs, "OnChangePhotoSuccess", "OnChangePhotoError");
};
ACTION(GetDeviceImage, "Get Image from device and save as {0}", Out<Text> saveAs, int width = 304, int height = 304,
       [[maybe_unused]] bool isCropable = true) {
    // Asks for an image without cropping, whatever isCropable says.
    return PickImage(self, width, height, false, saveAs, "OnSuccess", "OnError");
};

ACTION(DoSurvey, "Do survey", Text hash, Text userId)->Routine {
    // Starts as false and is shared with the callback, which may outlive the task, as in
    // PickImage.
    const auto isOver = std::make_shared<bool>();
    NativeHelper::DoSurvey(hash, userId, [isOver] { *isOver = true; });
    while (!*isOver) co_await NextFrame();
};

// With too little of it the graph goes no further, and the player can only quit.
ACTION(GetFreeDiskSpace, "GetFreeDiskSpace")->Routine {
    if (!StateValue<bool>{"/values/misc/ENABLE_CLIENT_STORAGE_CHECK"}()) co_return;
    const int64_t needed = StateValue<int>{"/values/misc/CLIENT_STORAGE_CHECK_MIN_MB"}(),
                  free = NativeHelper::GetFreeDiskSpace();
    // Equal is enough: with 500 needed, 500 passes and 499 opens the popup. Both numbers have to
    // be in the same unit.
    if (free >= needed) co_return;
    BICustomEvents::StorageCheck(free, needed);
    // The button leaves the popup open and exits the app. The wait below has no end; its 60
    // seconds only space out the times it wakes up.
    ErrorPopupHandler::Instance()->OpenError({.type = ErrorPopupType::OK,
                                              .text = GetGlobalText("ERROR_NEED_MORE_STORAGE", {needed}),
                                              .buttonText1 = GetGlobalText("BUTTON_OK"),
                                              .buttonAutoClose1 = false,
                                              .callback1 = &NativeHelper::OnApplicationExit});
    while (true) co_await Seconds(60);
};

ACTION(CopyClipboard, "copy {0} to Clipboard", Text str) { NativeHelper::CopyClipboard(str); };
ACTION(ClearBackButtonEvent, "Clear Backbutton Event") { BackButtonManager::Instance()->ClearListenerStack(); };
ACTION(OpenURL, "Open URL {0}", Text url) {
    if (!url.empty()) NativeHelper::OpenUrl(url);
};

ACTION(OpenHelpCenter, "Open Help Center") { UrlBuildUtils::OpenHelpCenter(); };
ACTION(QuitApplication, "Quit Application") { NativeHelper::OnApplicationExit(); };

ACTION(GetPushNotificationSubscribed, "{0} = Get PushNotification Subscribed", Out<bool> saveAs) {
    saveAs = NativeHelper::GetPushNotificationSubscribed();
};
ACTION(ToggleNotification, "Toggle Notification") { NativeHelper::TogglePush(); };
ACTION(OpenApplicationSettings, "Open Application Settings") {
    // Reported first, because opening the settings takes the player out of the app. Without a
    // board there is no context id to read, so the settings open without a report.
    if (self.board) BI_Device_Push_Setting(ReadValue<Text>(self.board, "_biContextID"));
    NativeHelper::OpenAppSettings();
};

// No device that the app is made for has a taskbar.
ACTION(GetPinToTaskbarAllowed, "{0} = Get pin to taskbar allowed", Out<bool> saveAsPinAllowed) {
    saveAsPinAllowed = false;
};
ACTION(GetPinToTaskbarState, "{0} = Get pin to taskbar state", Out<bool> saveAsPinned) { saveAsPinned = false; };
// Suggests nothing and answers at once that the app is not pinned.
ACTION(SuggestPinToTaskbar, "{0} = Suggest pin to taskbar", Out<bool> saveAsPinned) { saveAsPinned = false; };

ACTION(VibrationDevice, "Vibration {0}", Text key) { VibrationManager::Vibrate(key); };
ACTION(CancelVibration, "Cancel Vibration") { VibrationManager::Stop(); };
ACTION(SendIDFAResult, "Send AE IDFA Result({0})", Text contextID) {
    IDFAHelper::Instance()->GetIDFAResult(contextID);
};

// Of the link that has brought the player.
CONDITION(CheckPreloadAction, "") {
    // This condition and the next ask the controller at each check and keep no answer of their
    // own.
    return MetaActionUtils::IsPreloadAction(MetaSystemDeepLinkController::GetActionType());
};
CONDITION(CheckRedeemReward, "") {
    return MetaActionUtils::IsRedeemReward(MetaSystemDeepLinkController::GetActionType());
};

}
