#pragma once

#include "engine/object/Ref.h"
#include "engine/time/Routine.h"

namespace Engine {

class Collider;
class SceneObject;
struct Touch;

// The moments at which a frame calls components, in their order. A component costs nothing in those that it doesn't
// use.
enum class Moment { FirstFrame, FixedStep, Update, Animate, LateUpdate };
constexpr int MOMENTS = 5;

// A part of a scene object that gives it behaviour or looks.
class Component : public Object {
    OBJECT(Component)
    std::string Path() const override;

    SceneObject* const sceneObject;

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its scene object active with all above it.
    bool IsActive() const { return active; }

    // The first component of that kind on the same scene object.
    template <class T>
    T* Get() const;

    // Whether the frame calls it at that moment, if its class has a hook for it. For components that are mostly idle.
    void SetCalled(Moment moment, bool called);

    // The owner of the routines that are its member functions.
    Component* RoutineOwner() { return this; }

    // Created: once, when its scene object is active for the first time. Its fields are set, its neighbours exist.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    // Before the first frame that it is active in.
    virtual void OnFirstFrame() {}
    // Zero times, once or more in a frame, each for one fixed step of time.
    virtual void OnFixedStep() {}
    virtual void OnUpdate() {}
    virtual void OnAnimate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnChildrenChanged() {}
    // Its scene object, or one above it, has another parent.
    virtual void OnParentChanged() {}
    // An animation or a tool has written fields of it while it runs.
    virtual void OnFieldsWritten() {}
    // One of its colliders touches another one, see motion/physics/Collider.h. Told after each fixed step.
    virtual void OnTouchBegin(const Touch&) {}
    virtual void OnTouchStay(const Touch&) {}
    virtual void OnTouchEnd(const Touch&) {}
    // Another collider is in the zone of one of its own, or the other way round.
    virtual void OnZoneEnter(Collider&) {}
    virtual void OnZoneStay(Collider&) {}
    virtual void OnZoneLeave(Collider&) {}
    virtual void OnPause(bool) {}
    virtual void OnQuit() {}

    // Calls an operation by its name after a while of game time, unless the component is gone by then.
    void CallLater(std::string operation, float seconds);
    void CancelCalls(std::string_view operation = {});
    void StopRoutines();

    // A bit for each Moment whose hook the class overrides, and one each for some of the other hooks.
    enum Hears : unsigned { Fields = 1 << MOMENTS, Touches = 2 << MOMENTS, Stays = 4 << MOMENTS };
    template <class T>
    static constexpr unsigned HooksOf() {
        const unsigned touches =
            Overrides(&T::OnTouchBegin, &Component::OnTouchBegin) | Overrides(&T::OnTouchEnd, &Component::OnTouchEnd) |
            Overrides(&T::OnZoneEnter, &Component::OnZoneEnter) | Overrides(&T::OnZoneLeave, &Component::OnZoneLeave);
        const unsigned stays =
            Overrides(&T::OnTouchStay, &Component::OnTouchStay) | Overrides(&T::OnZoneStay, &Component::OnZoneStay);
        return Overrides(&T::OnFirstFrame, &Component::OnFirstFrame) << int(Moment::FirstFrame) |
               Overrides(&T::OnFixedStep, &Component::OnFixedStep) << int(Moment::FixedStep) |
               Overrides(&T::OnUpdate, &Component::OnUpdate) << int(Moment::Update) |
               Overrides(&T::OnAnimate, &Component::OnAnimate) << int(Moment::Animate) |
               Overrides(&T::OnLateUpdate, &Component::OnLateUpdate) << int(Moment::LateUpdate) |
               Overrides(&T::OnFieldsWritten, &Component::OnFieldsWritten) * Fields | touches * Touches | stays * Stays;
    }

protected:
    Component();

    template <class A, class B>
    static constexpr unsigned Overrides(A, B) {
        return !std::is_same_v<A, B>;
    }

private:
    friend class SceneObject;
    friend class World;
    friend class RoutineState;
    friend class SceneBuilder;
    friend class Cloner;
    friend void Destroy(SceneObject& object);
    friend void Destroy(Component& component);

    void UpdateActivity();
    void End();

    bool enabled = true;
    bool active = false;
    bool created = false;
    bool started = false;                            // OnFirstFrame has run
    bool destroyed = false;                          // gone at the end of the frame
    uint8_t silenced = 0;                            // a bit for each moment at which it is not called
    int32_t kindPlace = -1;                          // in the world's list of its class
    int32_t places[MOMENTS] = {-1, -1, -1, -1, -1};  // in the world's lists of whom to call
    RoutineList routines;

    struct DelayedCall {
        std::string operation;
        Routine routine;
    };
    std::vector<DelayedCall> delayedCalls;

    static SceneObject* beingMade;  // whose component is under construction
};

}
