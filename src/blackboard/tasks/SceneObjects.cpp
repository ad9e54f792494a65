/*
 * Tasks that act on scene objects: clear a reference, switch activity, rename, set a layer,
 * destroy, tell an opened object who opened it, and scroll a view. Those built on InstantOn work
 * on their agent, the others on an object given as a parameter. SimpleSetActive is the one action
 * here that can outlast its first call, as it may wait for the late update. The tasks that set a
 * caller share TellCaller and differ in where caller and name come from.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/objects/SetActiveMode.h"
#include "engine/object/ObjectLayer.h"
#include "engine/object/World.h"
#include "engine/ui/control/ScrollView.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class ClearSceneObject : public InstantTask {
    OBJECT(ClearSceneObject)

    Parameter<Ref<SceneObject>> target;

protected:
    // Only the reference is emptied; the object it pointed to lives on.
    void Perform() override { target = nullptr; }
};
DESCRIBE(ClearSceneObject, InstantTask, FIELDS(target))

class SetActive : public InstantOn<SceneObject> {
    OBJECT(SetActive)

    SetActiveMode setTo = SetActiveMode::Toggle;

protected:
    void Perform() override { SetActivity(*agent, setTo); }
};
DESCRIBE(SetActive, InstantTask, FIELDS(setTo))

class SimpleSetActive : public ActionTask {
    OBJECT(SimpleSetActive)

    Parameter<Ref<SceneObject>> target;
    SetActiveMode setTo = SetActiveMode::Toggle;
    bool lateUpdate = false;  // after all updates of the frame

protected:
    void OnExecute() override {
        // When it is put off, the action stays running until the late update calls Finish, which
        // is the only place that ends it.
        if (lateUpdate) AtLateUpdate(&SimpleSetActive::Finish);
        else Finish();
    }

private:
    void Finish() {
        // The action may have been stopped between OnExecute and the late update. It must then
        // neither touch the target nor end a second time.
        if (!IsRunning()) return;
        // Without a target nothing is switched, but the action still ends, so the graph does not
        // wait for it.
        if (SceneObject* const object = target.Get()) SetActivity(*object, setTo);
        EndAction();
    }
};
DESCRIBE(SimpleSetActive, ActionTask, FIELDS(target, setTo, lateUpdate))

class SetSceneObjectName : public InstantTask {
    OBJECT(SetSceneObjectName)

    Parameter<Ref<SceneObject>> target;
    Parameter<std::string> objectName;

protected:
    void Perform() override { target.Get()->name = objectName; }
};
DESCRIBE(SetSceneObjectName, InstantTask, FIELDS(target, objectName))

class SetLayer : public InstantOn<SceneObject> {
    OBJECT(SetLayer)

    Parameter<std::string> layerName;
    Parameter<bool> recursive;  // with all below it

protected:
    void Perform() override {
        // Looked up before anything changes, so an unknown name fails with all layers left as they
        // were.
        const auto layer = ObjectLayer::Named(layerName.Get());
        if (!layer) return Fail();
        agent->layer = *layer;
        if (recursive) RedoDororSceneObject::Visit(*agent, [&](SceneObject& below) { below.layer = *layer; });
    }
};
DESCRIBE(SetLayer, InstantTask, FIELDS(layerName, recursive))

class SimpleDestroySceneObject : public InstantTask {
    OBJECT(SimpleDestroySceneObject)

    Parameter<std::string> target;  // the name of any active one

protected:
    void Perform() override { Destroy(World::Current().Find(target.Get())); }
};
DESCRIBE(SimpleDestroySceneObject, InstantTask, FIELDS(target))

// Tells an object with a graph of its own who opened it, where it has a blackboard.
void TellCaller(const SceneObject* callee, SceneObject* caller, std::string_view name = "caller") {
    // A missing callee leads to a null blackboard, which is passed on as it is.
    Blackboard* const blackboard = callee ? Blackboard::Of(*callee) : nullptr;
    // Without a caller nothing is written, so a caller stored earlier stays in place.
    if (caller) BlackboardUtils::SetOrCreateValue(blackboard, name, caller);
}

class SetCaller : public InstantOn<SceneObject> {
    OBJECT(SetCaller)

    Parameter<Ref<SceneObject>> callee;

protected:
    void Perform() override { TellCaller(callee.Get(), agent); }
};
DESCRIBE(SetCaller, InstantTask, FIELDS(callee))

class SetCaller1 : public InstantTask {
    OBJECT(SetCaller1)

    Parameter<Ref<SceneObject>> caller;
    Parameter<Ref<SceneObject>> callee;

protected:
    void Perform() override { TellCaller(callee.Get(), caller.Get()); }
};
DESCRIBE(SetCaller1, InstantTask, FIELDS(caller, callee))

class SetCallerEx : public InstantOn<SceneObject> {
    OBJECT(SetCallerEx)

    Parameter<std::string> callerName;  // "caller" when it is empty
    Parameter<Ref<SceneObject>> callee;

protected:
    void Perform() override {
        const std::string name = callerName;
        TellCaller(callee.Get(), agent, name.empty() ? "caller" : name);
    }
};
DESCRIBE(SetCallerEx, InstantTask, FIELDS(callerName, callee))

enum class ScrollToAxis { x, y };
ENUM_NAMES(ScrollToAxis, x, y)

// Scrolls a view, but not beyond the end of its content.
class ScrollTo : public InstantTask {
    OBJECT(ScrollTo)

    Parameter<Ref<Component>> scroll;  // on the scene object of the view
    ScrollToAxis axis = ScrollToAxis::x;
    Parameter<float> delta;

protected:
    void Perform() override {
        // The parameter may hold any component of the object; the view is looked up beside it.
        const ScrollView* const view = scroll.Get()->Get<ScrollView>();
        Rectangle* const content = view ? view->content.Get() : nullptr;
        const SceneObject* const window = content ? content->sceneObject->GetParent() : nullptr;
        // The parent of the content serves as the window through which it is seen. If the view,
        // the content, the parent or its rectangle is missing, the task fails before anything has
        // moved.
        if (!window || !window->Get<Rectangle>()) return Fail();
        // How far the content sticks out of the window on each axis, and so the furthest it may
        // move. Content 500 wide in a window 200 wide leaves 300: a delta of 400 is cut to 300,
        // one of 120 stays.
        const Vector2 hidden = content->GetSize() - window->Get<Rectangle>()->GetSize();
        // Starts from the present position, so the axis that is not chosen keeps its place.
        Vector2 place = content->GetAnchoredPosition();
        if (axis == ScrollToAxis::y) place.y = std::min(delta.Get(), hidden.y);
        else place.x = std::min(delta.Get(), hidden.x);
        content->SetAnchoredPosition(place);
    }
};
DESCRIBE(ScrollTo, InstantTask, FIELDS(scroll, axis, delta))

}

}
