/*
 * Finds, places, turns, scales and sorts scene objects at once, or switches whether they can be
 * used. Each task does its work in a single Perform and carries nothing over to the next run. Sort
 * is shared by the tasks for canvases and renderers, and SetInteractable by those for canvas
 * groups and single controls. Tasks that name a target need it to be set, as they use it directly.
 */
#include <fmt/format.h>

#include "core/objects/RedoDororSceneObject.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class FindChild : public InstantOn<SceneObject> {
    OBJECT(FindChild)

    Parameter<std::string> childName;  // or a path of names
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override {
        return fmt::format("Find Child {0} save as {1}", childName.Text(), saveAs.Text());
    }

protected:
    void Perform() override {
        SceneObject* const child = agent->Find(childName.Get());
        if (!child) Log::Error("[{}] Can't find child({})", agent->name, childName.Get());
        // Also saved when nothing was found, so that later tasks see null and not the child of an
        // earlier search.
        saveAs = child;
    }
};
DESCRIBE(FindChild, InstantTask, FIELDS(childName, saveAs))

// Ties a rectangle to one of nine points of the one above it.
class SetAnchoredPosition : public InstantTask {
    OBJECT(SetAnchoredPosition)

    Parameter<Ref<Rectangle>> target;
    Alignment anchor = Alignment::UpperLeft;
    Parameter<Vector2> offset;

protected:
    void Perform() override {
        Rectangle& rectangle = *target.Get();
        // Alignment counts the vertical from the top, but anchors count it from the bottom, hence
        // the 1 minus. UpperLeft, with 0 along both axes, becomes the point (0, 1).
        const Vector2 point{Along(anchor, Axis::Horizontal), 1 - Along(anchor, Axis::Vertical)};
        // The same point for both corners, so the rectangle is pinned there and doesn't stretch
        // with the one above it. The offset is measured from the anchors, so they are set first.
        rectangle.SetAnchors(point, point);
        rectangle.SetAnchoredPosition(offset);
    }
};
DESCRIBE(SetAnchoredPosition, InstantTask, FIELDS(target, anchor, offset))

class SetEulerAngles : public InstantTask {
    OBJECT(SetEulerAngles)

    Parameter<Ref<SceneObject>> target;
    Parameter<Vector3> rotation;  // in degrees
    Parameter<bool> local;

protected:
    void Perform() override {
        SceneObject& object = *target.Get();
        const Quaternion turned = Quaternion::Angles(rotation);
        // A local rotation is relative to the parent and can be stored as it is. One in the world
        // depends on the objects above, which SetWorldRotation has to take into account.
        if (local) object.transform.rotation = turned;
        else object.SetWorldRotation(turned);
    }
};
DESCRIBE(SetEulerAngles, InstantTask, FIELDS(target, rotation, local))

class UpdateFromToScale : public InstantOn<SceneObject> {
    OBJECT(UpdateFromToScale)

    Parameter<Vector3> from;
    Parameter<Vector3> to;
    Parameter<float> weight;  // may go beyond 0 and 1

    std::string info() const override { return fmt::format("UpdateFromToScale {0} to {1}", from.Text(), to.Text()); }

protected:
    // From 1 to 3, a weight of 0.5 gives 2 and one of 1.5 gives 4. Nothing is clamped, so
    // animations may overshoot.
    void Perform() override { agent->transform.scale = from.Get() + (to.Get() - from.Get()) * weight.Get(); }
};
DESCRIBE(UpdateFromToScale, InstantTask, FIELDS(from, to, weight))

// The flag hides what "on" is for other tasks: content gives the agent as "GraphTask.on".
template <class T>
class SetInteractable : public InstantOn<T> {
public:
    Parameter<bool> on;

protected:
    // The base depends on T, so the agent is found only through "this".
    void Perform() override { this->agent->SetInteractable(on); }
};

class SetCanvasGroupInteractable : public SetInteractable<CanvasGroup> {
    OBJECT(SetCanvasGroupInteractable)
};
DESCRIBE(SetCanvasGroupInteractable, ActionTask, FIELDS(on))

class SetSelectableInteractable : public SetInteractable<Control> {
    OBJECT(SetSelectableInteractable)
};
DESCRIBE(SetSelectableInteractable, ActionTask, FIELDS(on))

// Moves what is drawn to another layer. An order that isn't given stays.
void Sort(Drawn& drawn, const std::string& layer, const Value& order) {
    drawn.sortingLayer = SortingLayer::Named(layer);
    // An order of 0 is a given order and is applied. Only a value that is none keeps the present
    // one.
    if (!order.IsNone()) drawn.sortingOrder = order.To<int>();
}

class CanvasChangeSortingLayer : public InstantOn<Canvas> {
    OBJECT(CanvasChangeSortingLayer)

    Parameter<std::string> sortingLayerName;
    // Free and not a number parameter, so that content can leave it out.
    FreeParameter sortingOrder;

    std::string info() const override {
        return "Canvas Change Sorting Layer " + sortingLayerName.Text() + ", " + sortingOrder.Text();
    }

protected:
    void Perform() override { Sort(*agent, sortingLayerName, sortingOrder.Get()); }
};
DESCRIBE(CanvasChangeSortingLayer, InstantTask, FIELDS(sortingLayerName, sortingOrder))

class ChangeSortingLayer : public InstantOn<SceneObject> {
    OBJECT(ChangeSortingLayer)

    Parameter<std::string> sortingLayerName;
    FreeParameter sortingOrder;
    Parameter<bool> includeAllChildren;  // all below the agent, without itself

protected:
    void Perform() override {
        // Objects without a renderer are passed over, so a visit can go through a mixed tree.
        const auto sort = [&](const SceneObject& object) {
            if (Renderer* const renderer = object.Get<Renderer>())
                Sort(*renderer, sortingLayerName, sortingOrder.Get());
        };
        if (includeAllChildren) RedoDororSceneObject::Visit(*agent, sort);
        else sort(*agent);
    }
};
DESCRIBE(ChangeSortingLayer, InstantTask, FIELDS(sortingLayerName, sortingOrder, includeAllChildren))

}

}
