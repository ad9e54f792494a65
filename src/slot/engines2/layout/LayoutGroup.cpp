/*
 * Holds what layout groups share: their settings, the totals of their children and the mark that a
 * new layout is due. A changed setting ends in SetDirty, which asks for the LateUpdate call.
 */
#include "slot/engines2/layout/LayoutGroup.h"

namespace RedoDoror::Layout {

Rectangle& LayoutGroup::rectTransform() const {
    if (!rectangle) rectangle = sceneObject->GetOrAdd<Rectangle>();
    return *rectangle;
}

void LayoutGroup::SetPadding(Padding value) {
    const auto sides = [](const Padding& of) { return Vector4{of.left, of.right, of.top, of.bottom}; };
    // The old padding is compared with the new one, so setting equal sides causes no new layout.
    if (sides(std::exchange(padding, value)) != sides(value)) SetDirty();
}

void LayoutGroup::SetDirty() {
    if (!IsActive()) return;
    dirty = true;
    SetCalled(Moment::LateUpdate, true);
}

void LayoutGroup::SetLayoutInputForAxis(float totalMin, float totalPreferred, float totalFlexible, Axis axis) {
    Along(totalMinSize, axis) = totalMin;
    Along(totalPreferredSize, axis) = totalPreferred;
    Along(totalFlexibleSize, axis) = totalFlexible;
}

float LayoutGroup::GetStartOffset(Axis axis, float requiredSpaceWithoutPadding) const {
    const float surplus = Along(rectTransform().GetSize(), axis) - requiredSpaceWithoutPadding - padding.Sum(axis);
    // With a size of 100, children of 60, padding of 10 on both sides and an alignment of 0.5, the
    // surplus is 20 and the start 20. Children that are too long make the surplus negative.
    return padding.Before(axis) + surplus * Along(childAlignment, axis);
}

DESCRIBE(LayoutGroup, Component, FIELDS(padding, childAlignment, spacing), OPERATIONS(SetDirty))
DESCRIBE(LayoutElement, Component,
         FIELDS(ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight))

}
