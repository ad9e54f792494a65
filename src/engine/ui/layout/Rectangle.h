#pragma once

#include <array>

#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/layout/Axis.h"

namespace Engine {

// The room of a scene object on a canvas.
//
// Its anchors are points of the rectangle above it, from (0, 0) at the lower left to (1, 1), and it keeps its distance
// to them when that one changes. Between equal anchors it keeps its size, else it stretches with them. Its pivot is the
// point of it that stands at the scene object's position; whoever moves the object moves the rectangle with it.
class Rectangle : public Component {
    OBJECT(Rectangle)

    // Its sides as its own space has them, with (0, 0) at the pivot.
    Rect GetRect() const;
    Vector2 GetSize() const;
    // The same once the layout is done, without asking those above.
    const Rect& GetPlacedRect() const { return told; }
    // The size to have now, whatever the anchors.
    void SetSize(Vector2 size);
    void SetLength(Axis axis, float length);

    Vector2 GetAnchorMin() const { return anchorMin; }
    Vector2 GetAnchorMax() const { return anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 GetPivot() const { return pivot; }
    void SetPivot(Vector2 pivot);
    // Where the pivot is, from the point of the anchors that the pivot names.
    Vector2 GetAnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    // The same with the depth of the scene object.
    Vector3 GetAnchoredPosition3D() const;
    void SetAnchoredPosition3D(Vector3 position);
    // How much larger it is than the room between its anchors.
    Vector2 GetSizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);
    // From the lower anchor to its lower left corner, from the upper anchor to its upper right one.
    Vector2 GetOffsetMin() const { return GetAnchoredPosition() - sizeDelta * pivot; }
    Vector2 GetOffsetMax() const { return GetOffsetMin() + sizeDelta; }
    void SetOffsets(Vector2 min, Vector2 max);

    // Puts it at a distance from the left or the top of the rectangle above, with that length along the axis.
    void SetInset(Axis axis, float inset, float length);

    // In the world: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> GetWorldCorners() const;

    // It has other sides.
    Callbacks<> onResized;

    void OnEnable() override;
    void OnParentChanged() override { Place(); }
    void OnFieldsWritten() override { Place(); }

private:
    friend class Layout;

    Rect Above() const;
    // Moves the scene object where the rectangle belongs, and tells those whom its sides concern when they are new.
    void Place();

    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f};
    Vector2 anchoredPosition;
    Vector2 sizeDelta{100, 100};

    // The position that it gave the scene object: a difference is somebody else's move. Described, for copies.
    Vector2 placed;
    Rect told;  // the sides that others know of
    bool marked = false;
};

}
