#pragma once

#include <string>

namespace Korvane {

// What the part of the app that is written in the phone's own language tells of the device.
class NativeHelper {
public:
    static bool GetPushNotificationSubscribed();
    // The addresses of the servers, where the device knows better ones than the settings; else empty.
    static std::string GetServerBaseUrl();
    static std::string GetChattingUrl();
};

}
