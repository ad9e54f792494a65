#include "blackboard/BlackboardUtils.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/objects/SetActiveMode.h"
#include "engine/object/ObjectLayer.h"
#include "engine/object/World.h"
#include "engine/ui/control/ScrollView.h"
#include "graph/tasks/ActionTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class ClearSceneObject : public ActionTask {
    OBJECT(ClearSceneObject)

    Parameter<Ref<SceneObject>> target;

protected:
    void OnExecute() override {
        target = nullptr;
        EndAction();
    }
};
DESCRIBE(ClearSceneObject, ActionTask, FIELDS(target))

class SetActive : public ActionOn<SceneObject> {
    OBJECT(SetActive)

    SetActiveMode setTo = SetActiveMode::Toggle;

protected:
    void OnExecute() override {
        SetActivity(*agent, setTo);
        EndAction();
    }
};
DESCRIBE(SetActive, ActionTask, FIELDS(setTo))

class SimpleSetActive : public ActionTask {
    OBJECT(SimpleSetActive)

    Parameter<Ref<SceneObject>> target;
    SetActiveMode setTo = SetActiveMode::Toggle;
    bool lateUpdate = false;  // after all updates of the frame

protected:
    void OnExecute() override {
        if (lateUpdate) AtLateUpdate(&SimpleSetActive::Finish);
        else Finish();
    }

private:
    void Finish() {
        if (!IsRunning()) return;
        if (SceneObject* const object = target.Get()) SetActivity(*object, setTo);
        EndAction();
    }
};
DESCRIBE(SimpleSetActive, ActionTask, FIELDS(target, setTo, lateUpdate))

class SetSceneObjectName : public ActionTask {
    OBJECT(SetSceneObjectName)

    Parameter<Ref<SceneObject>> target;
    Parameter<std::string> objectName;

protected:
    void OnExecute() override {
        target.Get()->name = objectName;
        EndAction();
    }
};
DESCRIBE(SetSceneObjectName, ActionTask, FIELDS(target, objectName))

class SetLayer : public ActionOn<SceneObject> {
    OBJECT(SetLayer)

    Parameter<std::string> layerName;
    Parameter<bool> recursive;  // with all below it

protected:
    void OnExecute() override {
        const auto layer = ObjectLayer::Named(layerName.Get());
        if (!layer) return EndAction(false);
        agent->layer = *layer;
        if (recursive) RedoDororSceneObject::Visit(*agent, [&](SceneObject& below) { below.layer = *layer; });
        EndAction();
    }
};
DESCRIBE(SetLayer, ActionTask, FIELDS(layerName, recursive))

class SimpleDestroySceneObject : public ActionTask {
    OBJECT(SimpleDestroySceneObject)

    Parameter<std::string> target;  // the name of any active one

protected:
    void OnExecute() override {
        Destroy(World::Current().Find(target.Get()));
        EndAction();
    }
};
DESCRIBE(SimpleDestroySceneObject, ActionTask, FIELDS(target))

// Tells an object with a graph of its own who opened it, where it has a blackboard.
void TellCaller(const SceneObject* callee, SceneObject* caller, std::string_view name = "caller") {
    Blackboard* const blackboard = callee ? Blackboard::Of(*callee) : nullptr;
    if (caller) BlackboardUtils::SetOrCreateValue(blackboard, name, caller);
}

class SetCaller : public ActionOn<SceneObject> {
    OBJECT(SetCaller)

    Parameter<Ref<SceneObject>> callee;

protected:
    void OnExecute() override {
        TellCaller(callee.Get(), agent);
        EndAction();
    }
};
DESCRIBE(SetCaller, ActionTask, FIELDS(callee))

class SetCaller1 : public ActionTask {
    OBJECT(SetCaller1)

    Parameter<Ref<SceneObject>> caller;
    Parameter<Ref<SceneObject>> callee;

protected:
    void OnExecute() override {
        TellCaller(callee.Get(), caller.Get());
        EndAction();
    }
};
DESCRIBE(SetCaller1, ActionTask, FIELDS(caller, callee))

class SetCallerEx : public ActionOn<SceneObject> {
    OBJECT(SetCallerEx)

    Parameter<std::string> callerName;  // "caller" when it is empty
    Parameter<Ref<SceneObject>> callee;

protected:
    void OnExecute() override {
        const std::string name = callerName;
        TellCaller(callee.Get(), agent, name.empty() ? "caller" : name);
        EndAction();
    }
};
DESCRIBE(SetCallerEx, ActionTask, FIELDS(callerName, callee))

enum class ScrollToAxis { x, y };
ENUM_NAMES(ScrollToAxis, x, y)

// Scrolls a view, but not beyond the end of its content.
class ScrollTo : public ActionTask {
    OBJECT(ScrollTo)

    Parameter<Ref<Component>> scroll;  // on the scene object of the view
    ScrollToAxis axis = ScrollToAxis::x;
    Parameter<float> delta;

protected:
    void OnExecute() override {
        const ScrollView* const view = scroll.Get()->Get<ScrollView>();
        Rectangle* const content = view ? view->content.Get() : nullptr;
        const SceneObject* const window = content ? content->sceneObject->GetParent() : nullptr;
        if (!window || !window->Get<Rectangle>()) return EndAction(false);
        const Vector2 hidden = content->GetSize() - window->Get<Rectangle>()->GetSize();
        Vector2 place = content->GetAnchoredPosition();
        if (axis == ScrollToAxis::y) place.y = std::min(delta.Get(), hidden.y);
        else place.x = std::min(delta.Get(), hidden.x);
        content->SetAnchoredPosition(place);
        EndAction();
    }
};
DESCRIBE(ScrollTo, ActionTask, FIELDS(scroll, axis, delta))

}

}
