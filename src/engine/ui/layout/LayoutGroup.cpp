/*
 * Shares out the room of a rectangle among its children, in a line or in a grid. Layout calls
 * GetLengths to learn what a group wants and Arrange, once for each axis, to place the children
 * with SetInset. Both go through EachChild and the same helpers, so that what is asked for and
 * what is handed out agree. Groups within groups work because a group's GetLengths counts as a
 * wish of its own object.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/ui/layout/LayoutSize.h"

namespace Engine {

Rectangle* LayoutGroup::Arranged(const SceneObject& child) {
    // The child's own state counts here, not whether it is active in the scene.
    if (!child.IsActive() || child.IsDestroyed()) return nullptr;
    const LayoutSize* size = child.Get<LayoutSize>();
    return size && size->ignored ? nullptr : child.Get<Rectangle>();
}

float LayoutGroup::GetStart(Axis axis, float filled) const {
    // With a length of 200, padding of 10 on both sides and 100 filled, 80 are left; centred, it
    // begins at 10 + 40 = 50. If more is filled than there is room, the rest is negative and a
    // centred content reaches out on both sides.
    const float left = Along(GetRectangle().GetSize(), axis) - padding.Sum(axis) - filled;
    return padding.Before(axis) + left * Along(alignment, axis);
}

// With every length known: the minimum up to the preferred one.
Lengths LineLayout::OfChild(const Rectangle& child, Axis axis) const {
    const bool horizontal = axis == Axis::Horizontal;
    if (!(horizontal ? setsWidth : setsHeight)) {
        const float length = Along(child.GetSize(), axis);
        // Minimum and preferred are the same and nothing is flexible, so Arrange moves the child
        // but leaves its length.
        return {length, length, 0};
    }
    Lengths lengths = Layout::GetLengths(*child.sceneObject, axis);
    // Lengths that nobody asked for may be negative and would shorten the sums. Arrange also
    // relies on the minimum not being above the preferred length, as std::clamp needs that.
    lengths.min = std::max(lengths.min, 0.0f);
    lengths.preferred = std::max(lengths.preferred, lengths.min);
    lengths.flexible = std::max(lengths.flexible, (horizontal ? fillsWidth : fillsHeight) ? 1.0f : 0.0f);
    return lengths;
}

Lengths LineLayout::GetLengths(Axis axis) const {
    Lengths all{0, 0, 0};
    int count = 0;
    EachChild([&](Rectangle& child) {
        const Lengths own = OfChild(child, axis);
        // Across the line the largest child decides; along it the lengths add up, with spacing
        // between them but not after the last.
        if (axis != direction) {
            all = {std::max(all.min, own.min), std::max(all.preferred, own.preferred),
                   std::max(all.flexible, own.flexible)};
        } else {
            all = {all.min + own.min, all.preferred + own.preferred, all.flexible + own.flexible};
            ++count;
        }
    });
    const float around = padding.Sum(axis) + spacing * static_cast<float>(std::max(count - 1, 0));
    return {all.min + around, all.preferred + around, all.flexible};
}

void LineLayout::Arrange(Axis axis) {
    const float room = Along(GetRectangle().GetSize(), axis);
    if (axis != direction) {
        EachChild([&](Rectangle& child) {
            const Lengths own = OfChild(child, axis);
            const float inner = room - padding.Sum(axis);
            const float length =
                own.flexible > 0 ? std::max(inner, own.min) : std::clamp(inner, own.min, own.preferred);
            child.SetInset(axis, GetStart(axis, length), length);
        });
        return;
    }
    const Lengths all = GetLengths(axis);
    // Less than all prefer goes evenly between what they need and what they prefer; more goes to the flexible ones.
    const float between = all.preferred > all.min ? Clamp01((room - all.min) / (all.preferred - all.min)) : 1;
    const float left = std::max(room - all.preferred, 0.0f);
    // In a room of 300 with 250 preferred, 50 are left: flexible values of 1 and 3 get 12.5 and
    // 37.5 on top.
    const float share = all.flexible > 0 ? left / all.flexible : 0;
    const float filled = share > 0 ? room : all.min + (all.preferred - all.min) * between;
    // The sums from GetLengths include the padding, which GetStart takes off by itself.
    float at = GetStart(axis, filled - padding.Sum(axis));
    EachChild([&](Rectangle& child) {
        const Lengths own = OfChild(child, axis);
        const float length = own.min + (own.preferred - own.min) * between + own.flexible * share;
        child.SetInset(axis, at, length);
        at += length + spacing;
    });
}

int GridLayout::CountFitting(Axis axis) const {
    const float step = Along(cellSize, axis) + Along(spacing, axis);
    // A line has one spacing less than cells, so one is added to the room: 320 with cells of 100
    // and a spacing of 10 gives 330 / 110 = 3.
    const float room = Along(GetRectangle().GetSize(), axis) - padding.Sum(axis) + Along(spacing, axis);
    // A hair more, so that cells that fit exactly aren't lost to rounding.
    return step > 0 ? std::max(static_cast<int>((room + 0.001f) / step), 1) : INT_MAX;
}

int GridLayout::CountAlong(Axis axis, int children) const {
    // Between 1 and the number of children, which also tames INT_MAX from CountFitting and keeps
    // the division below from zero. 7 children in lines of 3 make (7 + 2) / 3 = 3 lines.
    const int line = std::min(count > 0 ? count : CountFitting(direction), std::max(children, 1));
    return axis == direction ? line : (children + line - 1) / line;
}

Lengths GridLayout::GetLengths(Axis axis) const {
    int children = 0;
    EachChild([&](Rectangle&) { ++children; });
    const auto length = [&](int cells) {
        const auto all = static_cast<float>(cells);
        return padding.Sum(axis) + all * Along(cellSize, axis) + std::max(all - 1, 0.0f) * Along(spacing, axis);
    };
    // Where the lines may be of any length, one cell is enough and a square of them is best.
    if (count <= 0 && axis == direction)
        return {length(std::min(children, 1)),
                length(static_cast<int>(std::ceil(std::sqrt(static_cast<float>(children))))), 0};
    const float all = length(CountAlong(axis, children));
    return {all, all, 0};
}

void GridLayout::Arrange(Axis axis) {
    int children = 0;
    EachChild([&](Rectangle&) { ++children; });
    const int line = CountAlong(direction, children);
    const float cell = Along(cellSize, axis), step = cell + Along(spacing, axis);
    // The start is that of the whole grid, so a last line that isn't full begins where the others
    // do.
    const float start = GetStart(axis, static_cast<float>(CountAlong(axis, children)) * step - Along(spacing, axis));
    int place = 0;
    EachChild([&](Rectangle& child) {
        // In rows of 3, the child at place 5 goes to column 5 % 3 = 2 and row 5 / 3 = 1.
        const int along = axis == direction ? place % line : place / line;
        child.SetInset(axis, start + static_cast<float>(along) * step, cell);
        ++place;
    });
}

DESCRIBE_RECORD(Padding, FIELDS(left, right, top, bottom))
DESCRIBE(LayoutSize, UiComponent, FIELDS(ignored, min, preferred, flexible, priority))
DESCRIBE(LayoutGroup, UiComponent, FIELDS(padding, alignment))
DESCRIBE(LineLayout, LayoutGroup, FIELDS(direction, spacing, setsWidth, setsHeight, fillsWidth, fillsHeight))
DESCRIBE(GridLayout, LayoutGroup, FIELDS(cellSize, spacing, direction, count))

}
