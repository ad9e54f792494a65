#include "device/NativeCall.h"

#include <map>

#include "engine/app/Input.h"
#include "engine/device/Device.h"
#include "engine/device/NativeSide.h"

namespace Korvane {

namespace {

// Does what a desktop can, and says of all else that it isn't there: a question gets none, false or 0, and a request
// the answer by which a phone tells that nothing has come of it.
class DesktopSide : public NativeSide {
public:
    Value Call(std::string_view type, std::string_view method, std::span<const Value> arguments) override {
        Device& device = Device::Current();
        if (method == "isNetworkAvailable") return true;
        if (method == "getDeviceID") return device.GetId();
        if (method == "getFreeDiskSpace") return device.GetFreeSpace() >> 20;

        if (method == "Initialize") listeners[type] = arguments[0].To<std::string>();
        else if (method == "copyClipboard") Input::SetClipboard(arguments[0].To<std::string>());
        else if (method == "vibrate") Vibrate(arguments[0].To<List<int64_t>>(), arguments[1].To<List<int>>());
        else if (method == "cancelVibration") device.StopVibrating();
        else if (method == "OpenSurveyMonkey") Answer(listeners[type], "OnSurveyEnd", "");
        for (const auto& [request, answer] : REFUSALS)
            if (method == request) Answer(listeners[type], arguments.back().To<std::string>(), answer);
        return {};
    }

private:
    // The last argument of each names the operation that waits.
    static constexpr std::pair<std::string_view, const char*> REFUSALS[] = {
        {"getNotificationToken", ""},
        {"getProfileImage", ""},
        {"GetReferrerURL", ""},
        {"purchase", "ErrorThis device has no store."},
        {"consumeUnclaimedPurchase", "NO_UNCLAIMED_PURCHASE"},
        {"reportPurchaseFulfillment", "ErrorThis device has no store."},
        {"LoginFB", "Error"},
        {"GetPublishPermissionFB", "Error"},
        {"ShareFB", "Error"},
        {"ShareMessengerFB", "Error"},
        {"GameRequestFB", "Error"},
    };

    static void Vibrate(const List<int64_t>& pattern, const List<int>& strengths) {
        Device::Current().Vibrate(std::vector(pattern.begin(), pattern.end()),
                                  std::vector(strengths.begin(), strengths.end()));
    }

    std::map<std::string_view, std::string> listeners;  // for each class, the scene object that hears its answers
};

}

Value NativeClass::operator()(std::string_view method, std::initializer_list<Value> arguments) const {
    static DesktopSide desktop;
    NativeSide* const side = NativeSide::Current();
    return (side ? *side : desktop).Call(name, method, arguments);
}

}
