#pragma once

#include "core/Namespaces.h"
#include "engine/ui/control/Scroller.h"

namespace RedoDoror {

// Scrolls a content whose size may change while it moves: long lists, whose rows DynamicScrollItemCreator makes as they
// come into view, and the pages of a PageScrollRect.
//
// Its positions are normalised: at 0 the left or the bottom of the content shows, at 1 its right or top. The
// displacement is how far a list was scrolled from its start, whichever rows there are now; a scrollbar shows it.
class DynamicScrollRect : public Scroller {
    OBJECT(DynamicScrollRect)

    bool interactable = true;
    bool draggable = true;
    Ref<Rectangle> viewport;  // the window; its own rectangle when empty
    ScrollEdge movementType = ScrollEdge::Elastic;
    float decelerationRate = 0.135f;  // what a second leaves of the speed
    float scrollSensitivity = 27;     // units for a notch of the wheel
    float maximumVelocity = 100;      // the furthest that one event moves a list
    SceneEvent<> onInitialized;       // once, in the first frame
    SceneEvent<Vector2> onValueChanged;
    SceneEvent<float> onDisplacementChanged;

    // The items or pages in the content.
    int GetChildCount() const;
    Rectangle& GetViewRect() const { return viewport ? *viewport : GetRectangle(); }
    bool IsInteractable() const;

    Vector2 GetNormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void SetNormalizedPosition(float value, Axis axis);
    float GetHorizontalNormalizedPosition() const { return GetNormalizedPosition().x; }
    void SetHorizontalNormalizedPosition(float value) { SetNormalizedPosition(value, Axis::Horizontal); }
    float GetVerticalNormalizedPosition() const { return GetNormalizedPosition().y; }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(value, Axis::Vertical); }

    float GetNormalizedDisplacement() const;
    // Comes as near to it as one event may move the list.
    void SetNormalizedDisplacement(float value);
    // Says how long a list with that many items will be, before they were all seen. Returns how many show at once.
    int ApproximateMaximumDisplacement(float padding, float size, float spacing, int count);

    // Items came or went at the start of the list: moves the content so that the others stay where they are.
    void RebuildContentBounds();

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsWritten() override { Wake(); }
    void OnLaidOut() override;
    void OnLateUpdate() override;
    void OnGrab(PointerEvent&) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

protected:
    const Rectangle* GetWindow() const override { return &GetViewRect(); }
    ScrollEdge GetEdge() const override { return movementType; }
    void OnMoved() override { Wake(); }
    Vector2 CalculateOffset(Vector2 delta) override { return CalculateOffset(GetContentBounds(), delta); }
    Vector2 CalculateOffset(const Rect& bounds, Vector2 delta) const;
    // In the space of the window, and at least as large as that.
    Rect GetContentBounds() const;
    bool IsDragging() const { return dragging; }
    // Has frames look at it until the content stands still.
    void Wake() { restingAt.reset(); }

private:
    // What a listener was told of.
    struct Shown {
        Rect window, content;
        Vector2 position;
        bool operator==(const Shown&) const = default;
    };
    Shown GetShown() const;
    Rect GetBounds() const;
    // Where the content goes while the displacement grows. Zero when it scrolls along both axes.
    Vector2 GetDirection() const;
    void EnsureLayoutHasRebuilt();

    float displacement = 0;
    float maximumDisplacement = 0;
    Shown shown;
    // Anyone may move the content without a word, so this much is compared in every frame.
    std::optional<Transform> restingAt;
    bool initialized = false;
    bool hasRebuiltLayout = false;
};

}
