/*
 * Asks the native side whether notifications are enabled, and answers false where there is no
 * native side.
 */
#include "app/device/NativeHelper.h"

#include "engine/device/NativeSide.h"

namespace Korvane {

using Engine::NativeSide;

bool NativeHelper::GetPushNotificationSubscribed() {
    NativeSide* const native = NativeSide::Current();
    return native && native->Call("com.korvane.v3.AppActivity", "areNotificationsEnabled", {}).To<bool>();
}

}
