/*
 * Moves a window of items along a long list as the view reports its position. The view's event
 * calls OnValueChanged, which adds items at the near end through the subclass's push methods and
 * takes some away at the far end through its pop methods. Changes at the front are followed by
 * RebuildContentBounds, those at the back are not.
 */
#include "ui/scroll/DynamicScrollItemCreator.h"

namespace RedoDoror {

void DynamicScrollItemCreator::SetFrontIndex(int index) {
    frontIndex = index;
    // Only ever goes down, so items removed at the front still count in the total.
    beginIndex = std::min(beginIndex, index);
}

void DynamicScrollItemCreator::SetBackIndex(int index) {
    backIndex = index;
    endIndex = std::max(endIndex, index);
}

void DynamicScrollItemCreator::OnValueChanged(Vector2 normalizedPosition) {
    // From the start of the list, which is its left or its top.
    const float scrolled = axis == Axis::Horizontal ? normalizedPosition.x : 1 - normalizedPosition.y;
    if (scrolled > 1 - bufferingEdge) {
        // Front first: RebuildContentBounds takes all growth since the last look as growth at the
        // start, so new items at the back must not be there yet. With 12 items, a limit of 10 and
        // 3 at once, two go and three come, which leaves 13.
        if (PopFrontBuffers() > 0) RebuildContentBounds();
        PushBackBuffers();
    } else if (scrolled < bufferingEdge) {
        if (PushFrontBuffers() > 0) RebuildContentBounds();
        PopBackBuffers();
    }
}

int DynamicScrollItemCreator::PushFrontBuffers() { return Push(&DynamicScrollItemCreator::PushFront); }
int DynamicScrollItemCreator::PushBackBuffers() { return Push(&DynamicScrollItemCreator::PushBack); }
int DynamicScrollItemCreator::PopFrontBuffers() { return Pop(&DynamicScrollItemCreator::PopFront); }
int DynamicScrollItemCreator::PopBackBuffers() { return Pop(&DynamicScrollItemCreator::PopBack); }

int DynamicScrollItemCreator::Push(bool (DynamicScrollItemCreator::*push)()) {
    int count = 0;
    while (count < bufferingCount && (this->*push)()) ++count;
    return count;
}

int DynamicScrollItemCreator::Pop(bool (DynamicScrollItemCreator::*pop)()) {
    // GetChildCount leaves out destroyed children, so a pop that destroys its item counts at once.
    int count = 0;
    while (dynamicScrollRect->GetChildCount() > maxBufferingCount && (this->*pop)()) ++count;
    return count;
}

void DynamicScrollItemCreator::RebuildContentBounds() {
    // The content must have its new size before the view measures it.
    Layout::Run(*GetContent().sceneObject);
    dynamicScrollRect->RebuildContentBounds();
}

DESCRIBE(DynamicScrollItemCreator, Component,
         FIELDS(dynamicScrollRect, axis, bufferingEdge, bufferingCount, maxBufferingCount),
         OPERATIONS(OnInitialize, OnValueChanged))

}
