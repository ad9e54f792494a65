#pragma once

#include "core/Namespaces.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace RedoDoror::Layout {

// Places the rectangles below its own by rules of the slot machines, late in a frame in which it was marked dirty.
class LayoutGroup : public Component {
    OBJECT(LayoutGroup)

    Alignment childAlignment = Alignment::UpperLeft;
    Vector4 spacing;  // what its parts mean is up to the kind of group
    bool dirty = false;

    Rectangle& rectTransform() const;

    void SetChildAlignment(Alignment value) { SetProperty(childAlignment, value); }
    void SetSpacing(Vector4 value) { SetProperty(spacing, value); }
    // Nothing while it is inactive: it is marked once it becomes active.
    virtual void SetDirty();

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
};

}
