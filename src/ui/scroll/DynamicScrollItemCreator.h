#pragma once

#include "ui/scroll/DynamicScrollRect.h"

namespace RedoDoror {

// Keeps items only for the part of a long list that shows, and a few around it. Near an end of them it makes more there
// and removes some at the other end.
//
// They are the children of the view's content, in the order of the data, from frontIndex up to backIndex, which whoever
// makes and removes them keeps true. Content binds OnInitialize and OnValueChanged to the events of the view.
class DynamicScrollItemCreator : public Component {
    OBJECT(DynamicScrollItemCreator)

    Ref<DynamicScrollRect> dynamicScrollRect;
    Axis axis = Axis::Vertical;
    float bufferingEdge = 0.05f;  // how near to an end, as a part of what is hidden
    int bufferingCount = 3;       // items made at once
    int maxBufferingCount = 10;   // items kept when some are removed

    Rectangle& GetContent() const { return *dynamicScrollRect->content; }
    int GetFrontIndex() const { return frontIndex; }
    void SetFrontIndex(int index);
    int GetBackIndex() const { return backIndex; }
    void SetBackIndex(int index);
    int GetItemCount() const { return backIndex - frontIndex; }
    // All that there ever were.
    int GetItemTotalCount() const { return endIndex - beginIndex; }
    int GetEndIndex() const { return endIndex; }
    // For a list that knows its length before all of it was seen.
    void SetEndIndex(int index) { endIndex = index; }

    void OnValueChanged(Vector2 normalizedPosition);

    // Makes the first items.
    virtual void OnInitialize() = 0;
    // One item more, or false at that end of the data.
    virtual bool PushFront() = 0;
    virtual bool PushBack() = 0;
    // One less.
    virtual bool PopFront() = 0;
    virtual bool PopBack() = 0;

protected:
    DynamicScrollItemCreator() = default;

    // How many were made or removed.
    int PushFrontBuffers();
    int PushBackBuffers();
    int PopFrontBuffers();
    int PopBackBuffers();
    // After changes at the start of the list, so that the other items stay where they are.
    void RebuildContentBounds();

private:
    int Push(bool (DynamicScrollItemCreator::*push)());
    int Pop(bool (DynamicScrollItemCreator::*pop)());

    int beginIndex = 0;
    int frontIndex = 0;
    int endIndex = 0;
    int backIndex = 0;
};

}
