#include "analytics/BICustomEvents.h"
#include "blackboard/BlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "net/KorvaneClientAPI.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

namespace Korvane {

namespace {

// Passes on to the servers what the device tells. It stands beside NativeHelper, which knows no server.
class DeviceReports : public Component {
    OBJECT(DeviceReports)

    void OnPause(bool paused) override { BICustomEvents::FAS(paused); }

    void UpdateOneSignalToken(const std::string& id) {
        if (id.empty()) return;
        KorvaneClientAPI::OnesignalRegister({.onesignalId = id}, nullptr, [](const KorvaneHTTPError& error) {
            Log::Warning("[OneSignal] : Fail with {}", error.error);
        });
        BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "oneSignalId", id);
    }
};
DESCRIBE(DeviceReports, Component, OPERATIONS(UpdateOneSignalToken))

}

}
