#pragma once

#include "ui/scroll/DynamicScrollRect.h"

namespace RedoDoror {

// A view whose content is a row of equal pages, its children. It comes to rest on one of them.
class PageScrollRect : public DynamicScrollRect {
    OBJECT(PageScrollRect)

    bool usePageAutoChange = false;
    float pageAutoChangeInterval = 2;  // seconds
    bool pageAutoChangeForward = true;
    bool pageAutoChangeLoop = true;
    // The page is still the old one while they are called.
    SceneEvent<bool> onPageChangedToNext;  // whether to a later one
    SceneEvent<int> onPageChanged;
    SceneEvent<> onFirstPageLoaded;
    SceneEvent<> onLastPageLoaded;

    int GetPageIndex() const { return pageIndex; }
    // The content moves there by itself, if it is elastic.
    void SetPageIndex(int index);
    int GetPageCount() const;
    void NextPage(bool forward);
    // Goes on at the other end.
    void NextPageWithLoop(bool forward);

    void OnEnable() override;
    void OnDisable() override;
    void OnLaidOut() override;
    void OnLateUpdate() override;
    void OnGrab(PointerEvent&) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;

protected:
    using DynamicScrollRect::CalculateOffset;
    Vector2 CalculateOffset(Vector2 delta) override;

private:
    void OnPageLoaded(int index);
    // Shows the page at once.
    void ForceUpdatePageIndex();
    int FindNearestPageIndex() const;
    int Clamp(int index) const { return std::clamp(index, 0, std::max(GetPageCount() - 1, 0)); }
    Axis GetAxis() const { return horizontal ? Axis::Horizontal : Axis::Vertical; }
    Routine PageAutoChange();

    int pageIndex = 0;
    bool isHeld = false;  // under a press, which is for the page that it has found there
    SoleRoutine autoChange;
};

}
