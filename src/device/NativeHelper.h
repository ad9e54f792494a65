#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "device/NativeCall.h"
#include "engine/base/List.h"

namespace Korvane {

// The services of the device. What is answered at once needs no component. What takes longer comes back to its scene
// object, in a later frame, for the last one who has asked; other components there hear what is meant for them.
class NativeHelper : public WeakComponentSingleton<NativeHelper> {
    OBJECT(NativeHelper)

    static constexpr int PROFILE_IMAGE_MIN_SIDE = 304;

    // No answer finds its way before this.
    static void Initialize();

    // Empty where the device has none. Its addresses of the servers go before those of the settings.
    static std::string GetDeviceID();
    static std::string GetOldDeviceID() { return GetLasting("getOldDeviceID"); }
    static std::string GetServerBaseUrl() { return GetLasting("getServerBaseUrl"); }
    static std::string GetChattingUrl() { return GetLasting("getChattingUrl"); }
    static std::string GetAppDownloadUrl() { return GetLasting("getAppDownloadUrl"); }
    static bool IsNetworkAvailable();
    static int64_t GetFreeDiskSpace();  // in megabytes

    static void CopyClipboard(const std::string& str);
    static void OpenUrl(const std::string& url);
    // False where the device has no way to share.
    static bool ShareSNSUrl(const std::string& url);
    static void OpenAppSettings();
    static bool IsPinningAllowed() { return false; }  // none of our devices has a task bar
    static void SetIdleTimerDisabled(bool value);
    static void MoveHomeScreen();
    static void OnApplicationExit();
    static void TestCrashlytics(const std::string& msg);

    // The bytes of a picture that the player picks; none if he doesn't.
    static void GetProfileImage(int width, int height, bool isCropable, TextCallback callback);
    static void GetImage(int width, int height, TextCallback callback) {
        GetProfileImage(width, height, false, std::move(callback));
    }
    static void DoSurvey(const std::string& hash, const std::string& userId, Callback<void()> callback);
    static void GetReferrerUrl(TextCallback callback);

    static bool GetPushNotificationSubscribed();
    static void GetNotificationToken(TextCallback callback);
    static void TogglePush();
    static void SetExternalUserId(const std::string& userId);
    static void RemoveExternalUserId();
    // After so many seconds. With doNotDisturb, one that falls into the server's quiet hours waits for their end.
    static void SetLocalPush(int pushID, const std::string& sender, const std::string& message, int delay,
                             const std::string& type, bool doNotDisturb);
    static void DeleteLocalPush(int pushID);

    // The services for attribution and for analytics.
    static void InitAdjust(const std::string& objectName, const std::string& methodName);
    static std::string GetAdjustID();
    static void SendAdjustEvent(const std::string& eventToken);
    static void SendAdjustEventWithParameter(const std::string& eventToken, const List<std::string>& keys,
                                             const List<std::string>& values);
    static void SendAdjustRevenueEvent(const std::string& eventToken, double revenue, const std::string& purchaseID);
    static void SendFIREvent(const std::string& eventID);

    // The small window in which the game goes on when the player leaves it.
    static bool GetAppSettingsPipModeAvailable();
    static bool GetAppSettingsPipModeEnabled();
    static void OpenAppSettingsPipMode();
    static void SetPIP(bool enable);

    // Pauses and pulses in turn, in milliseconds, each with its strength.
    static void GenerateVibration(const List<int64_t>& pattern, const List<int>& intensity);
    static void CancelVibration();

private:
    static std::string GetLasting(std::string_view method);

    void OnResponseNotificationToken(const std::string& token);
    void OnPushNotificationAllowResponse(const std::string& answer);
    void OnProfileImageLoaded(const std::string& base64);
    void OnSurveyEnd(const std::string&) { AnswerOnce(surveyAction); }
    void OnReferrerUrlCallback(const std::string& url) { AnswerOnce(referrerUrlCallback, url); }
    // "name:value"
    void SetBlackboardValue(const std::string& text);

    OrderedMap<std::string, std::string> lasting;  // answers that don't change, by their methods
    TextCallback getNotificationTokenCallback, imageCallback, referrerUrlCallback;
    Callback<void()> surveyAction;
};

}
