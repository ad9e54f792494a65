#pragma once

#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// What brings the player into the app from outside: links of its own scheme, and notifications. It stands beside
// NativeHelper. They hold codes and addresses, so the log tells only that one has come, or that it was damaged.
class PendingActionManager : public WeakComponentSingleton<PendingActionManager> {
    OBJECT(PendingActionManager)

    // "scheme://adjust?action=...", "scheme://email_validation?code=..." or "scheme://vipsurvey?action=success"
    void OnOpenUrl(const std::string& uri);
    // A DeepLinkData in Base64.
    void OnPendingMessage(const std::string& data);
    // "type:comment:timestamp"
    void OnLocalPushMessage(const std::string& message);
};

}
