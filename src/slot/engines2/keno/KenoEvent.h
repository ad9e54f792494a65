#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"
#include "slot/engines2/keno/KenoMediator.h"

namespace RedoDoror::Keno {

namespace Commands {

enum class Status { Failure, Success, Running, Resting };

// Does something to a scene object when a spot or a ball has news. One asset serves all the objects that it is bound
// for, so what it keeps is of its latest run.
class Command : public Asset {
    OBJECT(Command)

    bool physicsStep = false;  // a run that lasts goes on with the fixed steps, not with the frames

    // Nothing for a scene object without the component that it works on.
    virtual void ExecuteCommand(Component& eventData, SceneObject& agent) = 0;
    Status GetStatus() const { return status; }
    float GetElapsedTime() const;

protected:
    void EndAction(bool success = true);
    // A run: what it does at once, and in each step for as long as that hasn't ended it.
    void Run(Component& agent, const auto& onExecute, auto onUpdate) {
        Begin();
        onExecute();
        if (status == Status::Running) CommandUpdater(&agent, onUpdate).Start();
        else status = Status::Resting;
    }

private:
    void Begin();
    Routine CommandUpdater(Ref<Component> agent, std::function<void()> onUpdate);

    Status status = Status::Resting;
    double startedTime = 0;
};

}

// What content binds to news of the game, a spot or a ball: commands, then operations. Both are given who has the news,
// and the scene object that hears it.
struct KenoEvent {
    RECORD(KenoEvent)

    std::vector<Ref<Commands::Command>> commands;
    SceneEvent<Ref<Component>, Ref<SceneObject>> calls;

    void operator()(Component& eventData, SceneObject& agent) const;
};
using SpotEvent = KenoEvent;
using BallEvent = KenoEvent;

// Tells news of the game, a spot or a ball: to what content has bound, then to its mediator if it has one.
template <class T>
void Tell(T& owner, const KenoEvent& bound, Callbacks<T&> KenoMediator::* subscribers) {
    bound(owner, *owner.sceneObject);
    if (owner.mediator) (*owner.mediator.*subscribers)(owner);
}

struct CustomEvent {
    RECORD(CustomEvent)

    std::string eventName;
    KenoEvent onEvent;
};

// Raises the last one of that name, if there is one.
void RaiseCustomEvent(const std::vector<CustomEvent>& events, std::string_view eventName, Component& owner);

}
