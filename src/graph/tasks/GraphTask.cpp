/*
 * Ties a task to whoever runs it: Prepare settles the scene object, the agent and the messages to
 * hear, and does so again only when the object or blackboard changes or the last attempt failed.
 */
#include "graph/tasks/GraphTask.h"

#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "graph/MessageRouter.h"

namespace Engine {

std::string GraphTask::Path() const {
    return (agent ? agent->sceneObject->Path() : std::string("graph")) + ":" + GetClass().name;
}

bool GraphTask::FindAgent(SceneObject*) { return true; }

bool GraphTask::Prepare(Component* runner, Blackboard* with) {
    blackboard = with;
    agent = runner;
    SceneObject* const object = IsElsewhere() ? on.Get().Get() : runner ? runner->sceneObject : nullptr;
    if (ready && object == preparedFor && preparedWith == with) return true;
    ready = false;
    if (!FindAgent(object)) {
        Log::Error("{}: there is no agent for it on {}", Path(), object ? object->Path() : "no scene object");
        return false;
    }
    // ListenOn has to come before preparedFor changes, because it reads the old object there to
    // unregister from it.
    if (object) ListenOn(*object);
    preparedFor = object;
    preparedWith = with;
    return ready = OnInit();
}

void GraphTask::ListenOn(SceneObject& object) {
    const auto messages = GetMessages();
    // A new blackboard or another attempt on the same object must not register the listener twice.
    if (messages.empty() || preparedFor == &object) return;
    const auto listener = Bind(this, &GraphTask::OnMessage);
    if (preparedFor)
        for (const std::string_view message : messages) MessageRouter::On(*preparedFor).Unregister(message, listener);
    for (const std::string_view message : messages) MessageRouter::On(object).Register(message, listener);
}

void GraphTask::AtLateUpdate(Callback<void()> call) { World::Current().CallAtLateUpdate(std::move(call)); }

DESCRIBE(GraphTask, GraphElement, FIELDS(on))

}
