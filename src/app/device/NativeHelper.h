#pragma once

namespace Korvane {

// What the part of the app that is written in the phone's own language tells of the device.
class NativeHelper {
public:
    static bool GetPushNotificationSubscribed();
};

}
