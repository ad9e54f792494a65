#include "engine/object/SceneObject.h"
#include "net/KorvaneClientAPI.h"
#include "state/StateValue.h"
#include "wire/messages/Common.h"

namespace Korvane {

// Keeps the session with the game server alive, with a call every so many seconds. One is enough: the first one in the
// app rests while another is enabled.
class Ping : public Component {
    OBJECT(Ping)

    float duration = 0;

    void OnCreate() override {
        if (!mainPingObj) mainPingObj = sceneObject;
    }
    void OnEnable() override {
        SetMainActive(false);
        pinging = SendPing();
    }
    void OnDisable() override {
        pinging.Stop();
        SetMainActive(true);
    }

private:
    Routine SendPing() {
        static constexpr BlackboardQueryUtils::StateValue<bool> IS_SESSION_ALIVE{"/sessionAlive"};
        for (;;) {
            co_await Seconds(duration);
            if (IS_SESSION_ALIVE()) KorvaneClientAPI::Ping({});
        }
    }

    void SetMainActive(bool active) const {
        if (mainPingObj && mainPingObj != sceneObject) mainPingObj->SetActive(active);
    }

    inline static Ref<SceneObject> mainPingObj;
    SoleRoutine pinging;
};

DESCRIBE(Ping, Component, FIELDS(duration))

}
