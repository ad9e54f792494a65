#include "engine/object/SceneObject.h"
#include "spare/core/ValueEvents.h"

namespace RedoDoror {

namespace {

// Tells when a job takes longer than a while, and when that one is over: for signs of waiting that don't flash up for
// every short job.
class DelayDetector : public Component {
    OBJECT(DelayDetector)

    float delay = 0;  // in seconds
    BoolEvent onValueChanged;

    void BeginJob() {
        EndJob();
        waiting = Wait();
    }
    void EndJob() {
        waiting.Stop();
        Detect(false);
    }
    // Forgets the job without a word.
    void OnEnabled() {
        waiting.Stop();
        detect = false;
    }
    void Detect(bool value) {
        if (std::exchange(detect, value) != value) onValueChanged(value);
    }

private:
    Routine Wait() {
        co_await Seconds(delay);
        Detect(true);
    }

    bool detect = false;
    SoleRoutine waiting;
};
DESCRIBE(DelayDetector, Component, FIELDS(delay, onValueChanged), OPERATIONS(BeginJob, EndJob, OnEnabled, Detect))

}

}
