#pragma once

#include "core/Namespaces.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace RedoDoror::Layout {

// Places the rectangles below its own by rules of the slot machines, late in a frame in which it was marked dirty.
class LayoutGroup : public Component {
    OBJECT(LayoutGroup)

    Padding padding;
    Alignment childAlignment = Alignment::UpperLeft;
    Vector4 spacing;  // what its parts mean is up to the kind of group
    bool dirty = false;

    Rectangle& rectTransform() const;

    void SetPadding(Padding value);
    void SetChildAlignment(Alignment value) { SetProperty(childAlignment, value); }
    void SetSpacing(Vector4 value) { SetProperty(spacing, value); }
    // Nothing while it is inactive: it is marked once it becomes active.
    virtual void SetDirty();

    // What all of its children want together.
    float GetTotalMinSize(Axis axis) const { return Along(totalMinSize, axis); }
    float GetTotalPreferredSize(Axis axis) const { return Along(totalPreferredSize, axis); }
    float GetTotalFlexibleSize(Axis axis) const { return Along(totalFlexibleSize, axis); }
    void SetLayoutInputForAxis(float totalMin, float totalPreferred, float totalFlexible, Axis axis);
    // How far from its left or its top children of that length begin.
    float GetStartOffset(Axis axis, float requiredSpaceWithoutPadding) const;

    void OnEnable() override { SetDirty(); }
    void OnChildrenChanged() override { SetDirty(); }
    void OnFieldsWritten() override { SetDirty(); }

protected:
    LayoutGroup() = default;

    template <class T>
    void SetProperty(T& currentValue, const T& newValue) {
        if (currentValue == newValue) return;
        currentValue = newValue;
        SetDirty();
    }

private:
    mutable Ref<Rectangle> rectangle;
    Vector2 totalMinSize, totalPreferredSize, totalFlexibleSize;
};

// What a child wants of such a group.
class LayoutElement : public Component {
    OBJECT(LayoutElement)

    bool ignoreLayout = false;
    float minWidth = 0, minHeight = 0;
    float preferredWidth = 0, preferredHeight = 0;
    float flexibleWidth = 0, flexibleHeight = 0;
};

}
