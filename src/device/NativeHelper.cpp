/*
 * Carries the app's requests to the device's native side and takes its answers. Most methods only
 * pass their arguments on by a method name and convert what comes back. Where the answer comes
 * later, the callback is kept in the instance and the request names the operation to be called on
 * the scene object that Initialize has announced. Each kind of request has room for one callback,
 * so a second request before the answer replaces the first one's.
 */
#include "device/NativeHelper.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "core/settings/DebugPreferences.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"
#include "engine/text/Encoding.h"

namespace Korvane {

namespace {

// The seconds from a moment to the hour at which the player may be disturbed again; 0 outside of the quiet hours.
int GetQuietSeconds(int64_t moment) {
    const std::string setting = "/values/misc/LOCAL_PUSH/DO_NOT_DISTURB_SETTING/";
    const auto end = BlackboardUtils::FindVariable<int>(setting + "ALTERNATIVE_HOUR");
    const auto hours = BlackboardUtils::FindVariable<List<int>>(setting + "HOUR_LIST");
    const Date local = Date::Local(moment);
    // Without the settings there are no quiet hours. The list names single hours, so they may run
    // past midnight or have gaps.
    if (!end || !hours || hours->IndexOf(local.hour) < 0) return 0;
    // With 8 as the end, 22:30:00 gives (8 - 22 + 24) * 3600 - 1800 = 34,200 seconds, and 2:00:00
    // gives 21,600. A listed hour at or after the end waits for the next day.
    return (*end - local.hour + (local.hour >= *end ? 24 : 0)) * 3600 - local.minute * 60 - local.second;
}

}

// Tells the native side which scene object gets its answers, so it has to come before the requests
// that wait for one.
void NativeHelper::Initialize() { AppActivity("Initialize", {Instance()->sceneObject->name}); }

// For answers that don't change while the app runs: the first one is kept by its method's name.
// None isn't kept, so it is asked for again, and without an instance each call asks anew.
std::string NativeHelper::GetLasting(std::string_view method) {
    if (const std::string* const known = Instance() ? Instance()->lasting.Find(method) : nullptr) return *known;
    const Value answer = AppActivity(method);
    if (Instance() && !answer.IsNone()) Instance()->lasting[method] = answer.To<std::string>();
    return answer.To<std::string>();
}

std::string NativeHelper::GetDeviceID() {
    // A device ID set in the debug preferences goes before the real one and is read each time, so
    // it never enters the kept answers.
    const std::string chosen = DebugPreferences::GetText("DEBUG_DEVICE_ID");
    return chosen.empty() ? GetLasting("getDeviceID") : chosen;
}

bool NativeHelper::IsNetworkAvailable() { return AppActivity("isNetworkAvailable").To<bool>(); }
int64_t NativeHelper::GetFreeDiskSpace() { return AppActivity("getFreeDiskSpace").To<int64_t>(); }

void NativeHelper::CopyClipboard(const std::string& str) { AppActivity("copyClipboard", {str}); }

void NativeHelper::OpenUrl(const std::string& url) {
    if (!Device::Current().OpenUrl(url)) Log::Warning("the device can't open a link");
}

bool NativeHelper::ShareSNSUrl(const std::string& url) { return AppActivity("shareText", {url}).To<bool>(); }
void NativeHelper::OpenAppSettings() { AppActivity("OpenAppNotificationSettings"); }
void NativeHelper::SetIdleTimerDisabled(bool value) { AppActivity("setIdleTimerDisabled", {value}); }
void NativeHelper::MoveHomeScreen() { AppActivity("MoveHomeScreen"); }
void NativeHelper::OnApplicationExit() { Device::Current().Quit(); }
void NativeHelper::TestCrashlytics(const std::string& msg) { AppActivity("throwUncaught", {msg}); }

void NativeHelper::GetProfileImage(int width, int height, bool isCropable, TextCallback callback) {
    // Stored before the call, as the answer could come before the call returns.
    Instance()->imageCallback = std::move(callback);
    AppActivity("getProfileImage", {width, height, isCropable, "OnProfileImageLoaded"});
}

// A damaged picture still calls the callback, with empty bytes, so that whoever asked isn't left
// waiting.
void NativeHelper::OnProfileImageLoaded(const std::string& base64) {
    std::string bytes;
    try {
        bytes = FromBase64(base64);
    } catch (const std::invalid_argument&) {
        Log::Warning("the picture that the device has sent is damaged");
    }
    AnswerOnce(imageCallback, bytes);
}

// The request names no operation for the answer. The desktop side answers with "OnSurveyEnd", so
// that operation has to keep its name.
void NativeHelper::DoSurvey(const std::string& hash, const std::string& userId, Callback<void()> callback) {
    Instance()->surveyAction = std::move(callback);
    AppActivity("OpenSurveyMonkey", {hash, userId});
}

void NativeHelper::GetReferrerUrl(TextCallback callback) {
    Instance()->referrerUrlCallback = std::move(callback);
    AppActivity("GetReferrerURL", {"OnReferrerUrlCallback"});
}

bool NativeHelper::GetPushNotificationSubscribed() { return AppActivity("areNotificationsEnabled").To<bool>(); }

void NativeHelper::GetNotificationToken(TextCallback callback) {
    Instance()->getNotificationTokenCallback = std::move(callback);
    AppActivity("getNotificationToken", {"OnResponseNotificationToken"});
}

// An empty token means that there is none. It is passed on too, so the caller has to check for it.
void NativeHelper::OnResponseNotificationToken(const std::string& token) {
    if (!token.empty()) Log::Info("[Firebase] : Update token ");
    AnswerOnce(getNotificationTokenCallback, token);
}

void NativeHelper::OnPushNotificationAllowResponse(const std::string& answer) {
    Log::Info("OnPushNotificationAllowResponse {}", answer);
    // Only exactly "YES" is stored as 1, any other answer as 0.
    Preferences::Current().SetInt("AE_PUSH_ALLOW_DATA", answer == "YES");
    Preferences::Current().Save();
}

// The native side holds the state, so it is asked first and then given the opposite.
void NativeHelper::TogglePush() { AppActivity("setAcceptingPush", {!AppActivity("isAcceptingPush").To<bool>()}); }
void NativeHelper::SetExternalUserId(const std::string& userId) { AppActivity("setExternalUserId", {userId}); }
void NativeHelper::RemoveExternalUserId() { AppActivity("removeExternalUserId"); }

void NativeHelper::SetLocalPush(int pushID, const std::string& sender, const std::string& message, int delay,
                                const std::string& type, bool doNotDisturb) {
    // From milliseconds to seconds, the unit of the delay.
    const int64_t now = Now() / 1000;
    // What counts is the moment at which the message would appear, not the present one. At 22:00 a
    // delay of 1,800 leads to 22:30; with quiet hours until 8, 34,200 are added, and the 36,000 in
    // all end at 8:00.
    if (doNotDisturb) delay += GetQuietSeconds((now + delay) * 1000);
    // The native side gets the delay in seconds and the same moment in milliseconds, both from one
    // reading of the clock so that they agree. The type goes before the delay here, unlike in this
    // method's parameters.
    AppActivity("setLocalPush", {pushID, sender, message, type, delay, (now + delay) * 1000});
}

void NativeHelper::DeleteLocalPush(int pushID) { AppActivity("cancelLocalPushNotification", {pushID}); }

void NativeHelper::InitAdjust(const std::string& objectName, const std::string& methodName) {
    AppActivity("initAdjust", {objectName, methodName});
}
std::string NativeHelper::GetAdjustID() { return AppActivity("getAdjustID").To<std::string>(); }
void NativeHelper::SendAdjustEvent(const std::string& eventToken) { AppActivity("sendAdjustEvent", {eventToken}); }
void NativeHelper::SendAdjustEventWithParameter(const std::string& eventToken, const List<std::string>& keys,
                                                const List<std::string>& values) {
    AppActivity("sendAdjustEventWithParameter", {eventToken, keys, values});
}
void NativeHelper::SendAdjustRevenueEvent(const std::string& eventToken, double revenue,
                                          const std::string& purchaseID) {
    AppActivity("sendAdjustRevenueEvent", {eventToken, revenue, purchaseID});
}
void NativeHelper::SendFIREvent(const std::string& eventID) { AppActivity("sendFIREvent", {eventID}); }

bool NativeHelper::GetAppSettingsPipModeAvailable() { return AppActivity("arePipModeAvailable").To<bool>(); }
bool NativeHelper::GetAppSettingsPipModeEnabled() { return AppActivity("arePipModeEnabled").To<bool>(); }
void NativeHelper::OpenAppSettingsPipMode() { AppActivity("OpenAppSettingsPipMode"); }
void NativeHelper::SetPIP(bool enable) { AppActivity("SetPIP", {enable}); }

void NativeHelper::GenerateVibration(const List<int64_t>& pattern, const List<int>& intensity) {
    AppActivity("vibrate", {pattern, intensity});
}
void NativeHelper::CancelVibration() { AppActivity("cancelVibration"); }

// Takes "key:value" and stores the value as text, under a new key if need be. A text without a
// colon is ignored, and what follows a second one is dropped: "score:12:x" sets score to "12".
void NativeHelper::SetBlackboardValue(const std::string& text) {
    const size_t first = text.find(':');
    if (first == text.npos) return;
    const std::string rest = text.substr(first + 1);
    BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), text.substr(0, first), rest.substr(0, rest.find(':')));
}

// Answers arrive by these names, which the requests above pass as plain strings. Renaming an
// operation means changing its string as well, which the compiler won't notice.
DESCRIBE(NativeHelper, Component,
         OPERATIONS(OnResponseNotificationToken, OnPushNotificationAllowResponse, OnProfileImageLoaded, OnSurveyEnd,
                    OnReferrerUrlCallback, SetBlackboardValue))

}
