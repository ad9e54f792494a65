#include "engine/object/SceneObject.h"
#include "spare/core/ValueEvents.h"

// Clips can only call operations on their own scene object. These make events of such calls, for any listener.
namespace RedoDoror {

namespace {

class AnimationEventTrigger : public Component {
    OBJECT(AnimationEventTrigger)

    SceneEvent<> onTrigger;
    IntEvent onTriggerInt;
    FloatEvent onTriggerFloat;
    StringEvent onTriggerString;

    void TriggerAnimationEvent() { onTrigger(); }
    void TriggerAnimationEventInt(int value) { onTriggerInt(value); }
    void TriggerAnimationEventFloat(float value) { onTriggerFloat(value); }
    void TriggerAnimationEventString(const std::string& value) { onTriggerString(value); }
};
DESCRIBE(AnimationEventTrigger, Component, FIELDS(onTrigger, onTriggerInt, onTriggerFloat, onTriggerString),
         OPERATIONS(TriggerAnimationEvent, TriggerAnimationEventInt, TriggerAnimationEventFloat,
                    TriggerAnimationEventString))

// Has six events, which follow their calls at the end of the frame.
template <class... A>
class SimpleTrigger : public Component {
public:
    using Event = SceneEvent<A...>;
    Event onA, onB, onC, onD, onE, onF;

    template <Event SimpleTrigger::* event>
    void Trigger(A... value) {
        Raise(event, value...);
    }

private:
    Routine Raise(Event SimpleTrigger::* event, A... value) {
        co_await EndOfFrame();
        (this->*event)(value...);
    }
};

// The operations are named by the event and the kind of value: OnA, or OnAf with a float.
#define CALL(Letter_, Kind_) \
    Detail::OperationOf<Self, &Self::template Trigger<&Self::on##Letter_>>("On" #Letter_ #Kind_)
#define SIMPLE_TRIGGER(Self_, Kind_, ...)                       \
    class Self_ : public SimpleTrigger<__VA_ARGS__> {           \
        OBJECT(Self_)                                           \
    };                                                          \
    DESCRIBE(                                                   \
        Self_, Component, FIELDS(onA, onB, onC, onD, onE, onF), \
        Operations{CALL(A, Kind_), CALL(B, Kind_), CALL(C, Kind_), CALL(D, Kind_), CALL(E, Kind_), CALL(F, Kind_)})

SIMPLE_TRIGGER(AnimationSimpleEventTrigger, )
SIMPLE_TRIGGER(AnimationSimpleFloatEventTrigger, f, float)
SIMPLE_TRIGGER(AnimationSimpleIntEventTrigger, i, int)
SIMPLE_TRIGGER(AnimationSimpleStringEventTrigger, s, std::string)

}

}
