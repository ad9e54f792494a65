/*
 * Reports play time for players who came by one particular link. EnableTracking stores a flag in
 * Preferences, Initialize reads it in this and later runs, and CreateEventSender puts a runner on
 * the same scene object. The runner adds up active seconds in OnUpdate and sends "playtime" to two
 * services.
 */
#include "analytics/trackers/ThridPartyTimeTrackingAdjust.h"

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "analytics/trackers/AdjustManager.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/app/Input.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"

namespace Korvane {

namespace {

constexpr std::string_view MISTPLAY_ATTRIBUTION = "MISTPLAY_ATTRIBUTION";

// Reports every five minutes of play. Who hasn't touched the screen for a while doesn't play.
class ThridPartyTimeTrackingEventRunner : public Component {
    OBJECT(ThridPartyTimeTrackingEventRunner)

    static constexpr float EVENT_DELAY = 300, INACTIVITY_DELAY = 450;

    // Another call starts a new session id but leaves both timers running.
    void Initialize() {
        sessionId = BiEventUtils::GenerateContextID();
        if (ApplicationSettings::LogTest()) Log::Info("[ThridPartyTimeTrackingEventRunner] Initialize : True");
    }

    void OnUpdate() override {
        // Comes before the check below, so a touch ends the inactivity in the same frame. Only
        // pointer 0 counts, not further fingers.
        for (const InputEvent& event : Input::GetEvents())
            if (event.kind == InputEvent::Kind::PointerDown && event.pointer == 0) inactiveTimer = 0;
        if (inactiveTimer >= INACTIVITY_DELAY) {
            // Without a touch after second 0, an event goes out just past 300; at 450 the roughly
            // 150 seconds gathered since are discarded, and the next touch starts from zero.
            timer = 0;
            return;
        }
        inactiveTimer += World::Current().clock.realDelta;
        timer += World::Current().clock.realDelta;
        if (timer <= EVENT_DELAY) return;
        timer = 0;
        SendEvent();
    }

private:
    void SendEvent() const {
        // Milliseconds plus four literal zeros make seven decimals: .123 becomes .1230000.
        const std::string now = Date::Local(Now()).Text("yyyy-MM-ddTHH:mm:ss.fff'0000'zzz", LocalOffset(Now()));
        // Keys and values pair up by position, so change both lists together.
        AdjustManager::SendEventWithParameter("playtime", {"TimeStamp", "Session", "EventVersion"},
                                              {now, sessionId, "2"});
        ThirdPartyAnalyticsManager::SendEvent("playtime");
        if (ApplicationSettings::LogTest()) Log::Info("[ThridPartyTimeTrackingEventRunner] SendEvent : playtime");
    }

    std::string sessionId;
    float timer = 0, inactiveTimer = 0;
};
DESCRIBE(ThridPartyTimeTrackingEventRunner, Component)

}

void ThridPartyTimeTrackingAdjust::EnableTracking(std::string_view linkName) {
    // A repeated call stops here, which keeps the running session id.
    if (linkName != "mistplay_install" || !Instance() || Instance()->shouldMistplayTrack) return;
    // Must be stored first, since Initialize reads the flag back from Preferences.
    Preferences::Current().SetInt(MISTPLAY_ATTRIBUTION, 1);
    Instance()->Initialize();
}

void ThridPartyTimeTrackingAdjust::Initialize() {
    shouldMistplayTrack = Preferences::Current().GetInt(MISTPLAY_ATTRIBUTION) == 1;
    if (shouldMistplayTrack) CreateEventSender();
}

void ThridPartyTimeTrackingAdjust::TestMistPlayInstallButton(int value) {
    if (ApplicationSettings::LogTest())
        Log::Info("[ThridPartyTimeTrackingAdjust] Test MistPlay Install Button Call : {}", value);
    Preferences::Current().SetInt(MISTPLAY_ATTRIBUTION, value > 0);
    // Takes effect at once, while the stored flag carries the choice to the next Initialize.
    if (value > 0) CreateEventSender();
    else if (auto* const runner = Get<ThridPartyTimeTrackingEventRunner>()) Destroy(*runner);
}

void ThridPartyTimeTrackingAdjust::CreateEventSender() {
    // GetOrAdd reuses a runner that is already there, so play time isn't counted twice.
    sceneObject->GetOrAdd<ThridPartyTimeTrackingEventRunner>()->Initialize();
}

DESCRIBE(ThridPartyTimeTrackingAdjust, Component, OPERATIONS(TestMistPlayInstallButton))

}
