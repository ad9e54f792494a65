#pragma once

#include <deque>

#include "core/Namespaces.h"
#include "engine/motion/curve/Curve.h"
#include "engine/ui/control/Scroller.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "views/list/RowLengths.h"

namespace Korvane {

// A list of any length in its own rectangle, with rows only for the items that show. A row that scrolls out is drawn
// again for the next item of its kind, so drawing has to set all that differs between items. The items themselves stay
// with whoever fills it:
//
//     Find("List").Get<RecyclingList>()->SetItems<FriendCell>(
//         friends.size(), [this](FriendCell& cell, int index) { cell.Show(friends[index]); });
//
// The kit has it as "List". It may be filled and scrolled while it is inactive. At rest it costs nothing.
class RecyclingList : public Scroller {
    OBJECT(RecyclingList)

    std::vector<Ref<SceneObject>> templates;  // one for each kind of row, whose length is that of its template
    Padding padding;
    float spacing = 0;
    bool measuresRows = false;  // each is as long as its layout wants once it is drawn
    bool centersFew = false;    // items that don't fill the window stand in its middle
    bool loops = false;         // after the last item comes the first again, without an end
    bool snaps = false;         // it comes to rest with an item in the middle
    bool dragEnabled = true;
    bool scrollEnabled = true;  // by the wheel
    float deceleration = 0.135f;
    float wheelStep = 60;
    Ref<Rectangle> bar;  // tells at its right edge which part of it shows, when that isn't all
    SceneEvent<> onScrolled;
    SceneEvent<double> onPulled;  // so far beyond its end by a drag or the wheel, or below 0 before its first item

    using Draw = Callback<void(SceneObject& row, int index)>;
    using KindOf = Callback<int(int index)>;  // the number of its template; without one all are of the first kind

    // Its items as they are now, from their start until the player has moved them: then it stays where he has left it,
    // as far as it can. A row that is a View is set up before it is first drawn.
    void SetItems(size_t count, Draw draw, KindOf kindOf = {});
    template <class Row>
    void SetItems(size_t count, auto draw, KindOf kindOf = {}) {
        const auto drawRow = [draw](SceneObject& row, int index) { draw(*Ref(row.Get<Row>()), index); };
        SetItems(count, drawRow, std::move(kindOf));
    }
    // The next ones that are set are others, and begin at their start.
    void ForgetPlace() { isMoved = false; }
    // The items have changed. It stays where it is, as far as it can.
    void ResetItems(size_t count);
    // Some have come or gone. Those that show stay where they are.
    void InsertItems(int index, int count) { ReplaceItems(index, 0, count); }
    void RemoveItems(int index, int count) { ReplaceItems(index, count, 0); }
    // What the items show has changed.
    void Redraw();
    void SetPadding(const Padding& room);
    int GetItemCount() const { return lengths.GetCount(); }

    // Brings a point of an item to a point of the window, as far as the ends allow; 0 is the start of each, 1 its end.
    void ScrollTo(int index, float inWindow = 0, float inItem = 0);
    void SmoothScrollTo(int index, float seconds, float inWindow = 0, float inItem = 0);
    // At a speed that follows a curve over the time, from 0 to 1. One that loops makes so many more rounds on the way:
    // forwards, or back where they are below 0.
    void TurnTo(int index, float seconds, Curve speed, int rounds = 0, float inWindow = 0.5f, float inItem = 0.5f);
    void MoveToIndex(int index) { ScrollTo(index); }
    // The same for where it opens, which is forgotten once the player has moved it.
    void OpenAt(int index, float inWindow = 0, float inItem = 0);
    // Ends a glide or a smooth scroll.
    void Stop();
    // From the start, and to the end: below 0 while it is pulled beyond them.
    double GetScrolled() const;
    double GetRemaining() const { return GetRange().to - GetScrolled(); }

    struct Row {
        Ref<Rectangle> rectangle;
        int index = 0;
        int kind = 0;
        int number = 0;  // the index, but in one that loops it goes on over the rounds
    };
    const std::deque<Row>& GetVisibleRows() const { return shown; }
    // Null for an item that doesn't show.
    SceneObject* GetRow(int index) const;
    // The item in the middle of the window; -1 without any.
    int GetMiddleIndex() const;

    void OnCreate() override { vertical = !horizontal; }
    void OnEnable() override { Settle(); }
    void OnDisable() override;
    void OnResize() override { Settle(); }
    void OnGrab(PointerEvent&) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

protected:
    const Rectangle* GetWindow() const override { return &GetRectangle(); }
    ScrollEdge GetEdge() const override { return ScrollEdge::Elastic; }
    Vector2 CalculateOffset(Vector2 delta) override;
    void OnMoved() override;

private:
    struct Range {
        double from, to;
        double Clamp(double scrolled) const { return std::clamp(scrolled, from, to); }
    };
    struct Aim {
        int number;
        float inWindow, inItem;
    };

    Axis GetAxis() const { return horizontal ? Axis::Horizontal : Axis::Vertical; }
    // Where the content goes as the list is scrolled by one unit.
    Vector2 GetDirection() const { return horizontal ? Vector2(-1, 0) : Vector2(0, 1); }
    float GetWindowLength() const { return Along(GetRectangle().GetSize(), GetAxis()); }
    int GetIndexOf(int number) const;
    int GetNumberAt(float inWindow) const;
    // The one of an item that is nearest to the middle of the window, or from there on the first after so many rounds.
    int FindNumber(int index, int rounds = 0) const;
    double GetStart(int number) const;
    Range GetRange() const;
    double GetScrolledFor(const Aim& wanted) const;
    void SetScrolled(double scrolled);

    void ReplaceItems(int index, int gone, int come);
    // Goes back to the first round, which nobody sees.
    void Unwind();
    // Puts it where it belongs, after anything but a move.
    void Settle();
    void ShowRows();
    Row MakeRow(int number);
    std::vector<Row>::iterator FindSpare(const Row& wanted);
    void Measure(const Row& row);
    void Recycle(const Row& row);
    void RecycleAll();
    void PlaceRows();
    void ShowBar() const;

    Routine Move();
    // How much of the way is left at a part of the time, from 1 down to 0.
    using Pace = std::function<double(float part)>;
    Routine Approach(Aim wanted, float seconds, Pace leftAt = EaseOut);
    static double EaseOut(float part) { return std::pow(1 - part, 3); }

    Draw draw;
    KindOf kindOf;
    RowLengths lengths;  // each with the spacing behind it
    std::deque<Row> shown;
    std::vector<Row> spare;  // each with the item that it had last, or -1 once that is gone
    // How far it is scrolled with the content at its place. So the content never goes further than a float is exact.
    double origin = 0;
    std::optional<Aim> aim;  // holds through changes of the window until the player moves it
    SoleRoutine moving;
    bool isShowing = false;
    bool isMoved = false;  // by the player
};

}
