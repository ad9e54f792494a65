#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

struct Padding {
    RECORD(Padding)

    float left = 0, right = 0, top = 0, bottom = 0;

    float Before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
    float Sum(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
};

enum class Alignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};
ENUM_NAMES(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
           LowerRight)
// 0 at the left or the top, 1 at the right or the bottom.
constexpr float Along(Alignment alignment, Axis axis) {
    return static_cast<float>(axis == Axis::Horizontal ? int(alignment) % 3 : int(alignment) / 3) / 2;
}

// Arranges the rectangles right below its own. After a change of its fields by code comes OnFieldsWritten.
class LayoutGroup : public UiComponent {
    OBJECT(LayoutGroup)

    Padding padding;
    Alignment alignment = Alignment::UpperLeft;

    void OnEnable() override { Layout::Mark(*sceneObject); }
    void OnDisable() override { Layout::Mark(*sceneObject); }
    void OnChildrenChanged() override { Layout::Mark(*sceneObject); }
    void OnFieldsWritten() override { Layout::Mark(*sceneObject); }

protected:
    LayoutGroup() = default;

    // The rectangles that it arranges, in order.
    template <class F>
    void EachChild(F&& visit) const {
        for (const auto& child : sceneObject->GetChildren())
            if (Rectangle* rectangle = Arranged(*child)) visit(*rectangle);
    }
    // Where what fills that length begins.
    float GetStart(Axis axis, float filled) const;

private:
    static Rectangle* Arranged(const SceneObject& child);
};

// Puts them side by side, or one below the other.
class LineLayout : public LayoutGroup {
    OBJECT(LineLayout)

    Axis direction = Axis::Horizontal;
    float spacing = 0;
    // Whether it gives them their width and height, or leaves them as they are.
    bool setsWidth = true;
    bool setsHeight = true;
    // Whether all of them share what is left over, those too that don't ask for it.
    bool fillsWidth = false;
    bool fillsHeight = false;

    Lengths GetLengths(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    Lengths OfChild(const Rectangle& child, Axis axis) const;
};

// Puts them in cells of one size, row by row or column by column.
class GridLayout : public LayoutGroup {
    OBJECT(GridLayout)

    Vector2 cellSize{100, 100};
    Vector2 spacing;
    Axis direction = Axis::Horizontal;  // Horizontal fills a row before the next
    int count = 0;                      // cells in a row or column; as many as there is room for when 0

    Lengths GetLengths(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    int CountFitting(Axis axis) const;
    // The cells along each axis.
    int CountAlong(Axis axis, int children) const;
};

}
