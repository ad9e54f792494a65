#pragma once

#include "views/MetaContextElementUtils.h"

namespace Engine {
class Animator;
}

namespace Korvane {

class SimpleReserveTimer;

struct EventTag {
    MetaContextElementUtils::CommonRemainingTimer timer;
    std::vector<std::string> textList;
    std::string defaultText;  // while there is no list
    float changeDelay = 1;    // seconds that each face stays
    float changeSpd = 0.5f;   // and that it takes to turn to the next
};

// A tag on a tile or button that tells of an event: its texts take turns with the time that is left. Its animator
// learns of the last two hours.
class EventTagController : public Component {
    OBJECT(EventTagController)

    void Initialize(EventTag newTag);
    void Clear();
    // Starts over with the first text.
    void ResetIndex();

    void OnEnable() override;
    void OnDisable() override { changing.Stop(); }

protected:
    virtual void InitContext();

private:
    // The face is the number of a text, or behind them that of the time.
    bool IsTimer(int face) const { return face >= static_cast<int>(tag.textList.size()); }
    void ShowFace(int face);
    void SetFaceScale(float scale);
    void UpdateDeadline();
    Routine Change();

    EventTag tag;
    int64_t deadlineTimestamp = 0;
    int currentIndex = 0;
    bool isRunning = false;
    SoleRoutine changing;

    Ref<SimpleReserveTimer> reserveTimer;
    Ref<Animator> anim;
    Ref<ContextElement> remainingTimerElement, eventTextElement, remainingTimerTextElement;
};

}
