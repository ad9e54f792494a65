/*
 * Makes a scroll view come to rest on whole pages. While nobody drags, CalculateOffset gives the
 * current page's part of the content as the bounds, so the way back to the edge is the way to that
 * page. The end of a drag picks the nearest page, and a routine can turn pages by itself between
 * drags. Page changes go through SetPageIndex, which tells the listeners.
 */
#include "ui/scroll/PageScrollRect.h"

#include "engine/ui/pointer/InputRouter.h"

namespace RedoDoror {

// Can be 0 while active with an empty content, which CalculateOffset has to catch.
int PageScrollRect::GetPageCount() const { return IsActive() && content ? GetChildCount() : 1; }

void PageScrollRect::SetPageIndex(int index) {
    if (index == pageIndex) return;
    // Listeners are told before pageIndex changes, so they still read the old page there. A loop
    // from the last page to the first counts as going back.
    onPageChangedToNext(pageIndex < index);
    onPageChanged(index);
    OnPageLoaded(index);
    pageIndex = index;
    Wake();
}

void PageScrollRect::OnPageLoaded(int index) {
    // A single page is both the first and the last, so both events come.
    if (index == 0) onFirstPageLoaded();
    if (index + 1 == GetPageCount()) onLastPageLoaded();
}

void PageScrollRect::NextPage(bool forward) { SetPageIndex(Clamp(pageIndex + (forward ? 1 : -1))); }

void PageScrollRect::NextPageWithLoop(bool forward) {
    const int count = GetPageCount(), next = pageIndex + (forward ? 1 : -1);
    SetPageIndex(next >= count ? 0 : next < 0 ? count - 1 : next);
}

int PageScrollRect::FindNearestPageIndex() const {
    // Five pages lie four steps apart: a position of 0.6 gives 2.4 and page 2, 0.65 gives 2.6 and
    // page 3.
    const float place = Along(GetNormalizedPosition(), GetAxis()) * static_cast<float>(GetPageCount() - 1);
    return Clamp(static_cast<int>(std::floor(place + 0.5f)));
}

void PageScrollRect::ForceUpdatePageIndex() {
    SetPageIndex(Clamp(pageIndex));
    // Jumps there without gliding: page 2 of 5 lies at 2 / 4 = 0.5. A single page has no steps to
    // divide by.
    if (const int last = GetPageCount() - 1; last > 0)
        SetNormalizedPosition(static_cast<float>(pageIndex) / static_cast<float>(last), GetAxis());
}

Vector2 PageScrollRect::CalculateOffset(Vector2 delta) {
    const int count = GetPageCount();
    if (IsDragging() || count == 0) return DynamicScrollRect::CalculateOffset(delta);
    if (movementType == ScrollEdge::Free) return {};
    // Pages may have gone since the last call, so this can change the page and tell listeners.
    SetPageIndex(Clamp(pageIndex));
    const Rect all = GetContentBounds();
    const Vector2 size = all.Size() * (1 / static_cast<float>(count));
    const float before = static_cast<float>(pageIndex);
    // With three pages in a width of 1500, page 1 covers 500 to 1000 from the left. Along the
    // vertical axis page 0 is the lowest.
    return CalculateOffset({all.x + size.x * before, all.y + size.y * before, size.x, size.y}, delta);
}

void PageScrollRect::OnEnable() {
    DynamicScrollRect::OnEnable();
    OnPageLoaded(pageIndex);
    if (usePageAutoChange) autoChange = PageAutoChange();
}

void PageScrollRect::OnDisable() {
    DynamicScrollRect::OnDisable();
    autoChange.Stop();
}

void PageScrollRect::OnLaidOut() {
    // Must come first: it marks the layout as done, so that SetNormalizedPosition doesn't ask for
    // another.
    DynamicScrollRect::OnLaidOut();
    if (IsActive()) ForceUpdatePageIndex();
}

void PageScrollRect::OnLateUpdate() {
    // Between the press and the drag the content stands still under the finger; the hold ends with
    // either the drag or the release.
    isHeld = isHeld && !IsDragging() && InputRouter::IsPressing();
    if (!isHeld) DynamicScrollRect::OnLateUpdate();
}

void PageScrollRect::OnGrab(PointerEvent&) {
    isHeld = draggable;
    StopMovement();
}

void PageScrollRect::OnDragBegin(PointerEvent& event) {
    DynamicScrollRect::OnDragBegin(event);
    if (IsDragging()) autoChange.Stop();
}

void PageScrollRect::OnDragEnd(PointerEvent& event) {
    if (!IsDragging()) return;
    if (EndDrag(event)) SetPageIndex(FindNearestPageIndex());
    // A new routine waits a full interval, so the page just chosen isn't turned at once.
    if (!IsDragging() && usePageAutoChange) autoChange = PageAutoChange();
}

Routine PageScrollRect::PageAutoChange() {
    for (;;) {
        co_await Seconds(pageAutoChangeInterval);
        if (pageAutoChangeLoop) NextPageWithLoop(pageAutoChangeForward);
        else NextPage(pageAutoChangeForward);
    }
}

DESCRIBE(PageScrollRect, DynamicScrollRect,
         FIELDS(usePageAutoChange, pageAutoChangeInterval, pageAutoChangeForward, pageAutoChangeLoop,
                onPageChangedToNext, onPageChanged, onFirstPageLoaded, onLastPageLoaded),
         OPERATIONS(SetPageIndex, NextPage, NextPageWithLoop))

}
