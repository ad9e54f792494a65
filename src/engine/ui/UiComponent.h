#pragma once

#include "engine/object/Guard.h"
#include "engine/ui/layout/Rectangle.h"
#include "engine/ui/pointer/InputComponent.h"

namespace Engine {

// What something wants of its length along an axis. Below 0 it doesn't say.
struct Lengths {
    float min = -1;
    float preferred = -1;
    float flexible = -1;  // its share of what is left over
};

// A component of a rectangle on a canvas.
class UiComponent : public InputComponent {
    OBJECT(UiComponent)

    // Its scene object gets one with the first such component.
    Rectangle& GetRectangle() const { return *sceneObject->GetOrAdd<Rectangle>(); }

    // The rectangle has other sides.
    virtual void OnResize() {}
    // A canvas group above it changed, so that input may reach it or not.
    virtual void OnGroupsChanged() {}
    // The layout that it asked to hear of is done, see Layout::TellWhenDone.
    virtual void OnLaidOut() {}

    // What the layout gives its rectangle. Where several components say something, those with the highest priority
    // count, and among them the largest.
    virtual Lengths GetLengths(Axis) const { return {}; }
    virtual int GetLayoutPriority() const { return 0; }

    // The layout calls both for the horizontal axis first, for the whole tree, then for the vertical one.
    virtual void Fit(Axis) {}      // sets the length of its own rectangle
    virtual void Arrange(Axis) {}  // sets place and length of the rectangles below

    enum LaidOut : unsigned { Fits = 1 << 17, Arranges = 1 << 18 };
    template <class T>
    static constexpr unsigned HooksOf() {
        return InputComponent::HooksOf<T>() | Overrides(&T::Fit, &UiComponent::Fit) * Fits |
               Overrides(&T::Arrange, &UiComponent::Arrange) * Arranges;
    }

protected:
    UiComponent() { GetRectangle(); }
};

// Calls what belongs to each active one of an object. What one throws is logged, and the others go on.
template <class F>
void EachUiComponent(const SceneObject& object, F&& call) {
    for (size_t i = 0; i < object.GetComponents().size(); ++i)
        if (UiComponent* part = object.GetComponents()[i]->Cast<UiComponent>(); part && part->IsActive())
            Guarded(*part, [&] { call(*part); });
}

}
