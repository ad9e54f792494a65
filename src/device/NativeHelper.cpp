#include "device/NativeHelper.h"

#include "engine/device/NativeSide.h"

namespace Korvane {

using namespace Engine;

namespace {

// The default of the type on a device without a native side.
template <class T>
T Ask(std::string_view method) {
    NativeSide* const native = NativeSide::Current();
    return native ? native->Call("com.korvane.v3.AppActivity", method, {}).To<T>() : T();
}

}

bool NativeHelper::GetPushNotificationSubscribed() { return Ask<bool>("areNotificationsEnabled"); }
std::string NativeHelper::GetServerBaseUrl() { return Ask<std::string>("getServerBaseUrl"); }
std::string NativeHelper::GetChattingUrl() { return Ask<std::string>("getChattingUrl"); }

}
