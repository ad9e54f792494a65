/*
 * Scrolls through many items with few rows: those that leave the window become spares and are
 * drawn again for items that enter it. The scrolled distance is split between the origin, a
 * double, and the position of the content, and GetScrolled adds them up. Changes to items, padding
 * or size end in Settle, which picks the place to be at and lets SetScrolled fill and lay out the
 * window. The one routine in moving is either Move, for a drag and its glide, or Approach, for a
 * timed way to an item.
 */
#include "views/list/RecyclingList.h"

#include "core/graph/FieldAs.h"
#include "engine/base/Temporarily.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/pointer/InputRouter.h"
#include "views/View.h"

namespace Korvane {

namespace {

constexpr float SNAP_BELOW_SPEED = 300;
constexpr float SNAP_SECONDS = 0.25f;
constexpr float FARTHEST_CONTENT = 8192;
// Rows that are measured on the way move what was aimed at.
constexpr int AIMING_ROUNDS = 4;

}

void RecyclingList::SetItems(size_t count, Draw newDraw, KindOf newKindOf) {
    draw = std::move(newDraw);
    kindOf = std::move(newKindOf);
    if (!isMoved) {
        Stop();
        RecycleAll();
        origin -= GetScrolled();
    }
    ResetItems(count);
}

void RecyclingList::ResetItems(size_t count) { ReplaceItems(0, GetItemCount(), static_cast<int>(count)); }

void RecyclingList::ReplaceItems(int index, int gone, int come) {
    if (index < 0 || gone < 0 || index + gone > GetItemCount())
        throw std::out_of_range(fmt::format("{} has no {} items from {} on", Path(), gone, index));
    std::vector<float> others(come);
    for (int i = 0; i < come; ++i) {
        const Ref<SceneObject>& original = templates.at(kindOf(index + i));
        others[i] = std::max(Along(Ref(original->Get<Rectangle>())->GetSizeDelta(), GetAxis()), 1.0f) + spacing;
    }
    // Has to run while the old lengths still stand, as it takes whole rounds off the origin.
    Unwind();
    const bool isBeforeShown = !shown.empty() && index + gone <= shown.front().index;
    const double lengthBefore = lengths.GetStart(GetItemCount());
    lengths.Replace(index, gone, others);
    if (GetItemCount() == 0) ForgetPlace();
    // Two rows of 50 put in before the first one shown move its start by 100, and the origin
    // follows, so nothing seems to jump.
    if (isBeforeShown) origin += lengths.GetStart(GetItemCount()) - lengthBefore;
    // An aim set while the list was empty keeps its number, so ScrollTo may come before the items
    // do.
    if (aim && lengthBefore > 0 && index + gone <= aim->number) aim->number += come - gone;
    RecycleAll();
    // RecycleAll has put the shown rows among the spares, so they are renumbered too. With 2 items
    // gone and 3 come at 5, the rows of items 3, 6 and 8 get 3, -1 and 9.
    for (Row& row : spare)
        row.index = row.index < index ? row.index : row.index < index + gone ? -1 : row.index + come - gone;
    Settle();
}

void RecyclingList::Redraw() {
    RecycleAll();
    Settle();
}

void RecyclingList::SetPadding(const Padding& room) {
    padding = room;
    Settle();
}

void RecyclingList::ScrollTo(int index, float inWindow, float inItem) {
    Stop();
    aim = Aim{FindNumber(index), inWindow, inItem};
    Settle();
}

void RecyclingList::OpenAt(int index, float inWindow, float inItem) {
    if (!isMoved) ScrollTo(index, inWindow, inItem);
}

void RecyclingList::SmoothScrollTo(int index, float seconds, float inWindow, float inItem) {
    if (!IsActive()) return ScrollTo(index, inWindow, inItem);
    Stop();
    isMoved = true;
    moving = Approach({FindNumber(index), inWindow, inItem}, seconds);
}

void RecyclingList::TurnTo(int index, float seconds, Curve speed, int rounds, float inWindow, float inItem) {
    if (!IsActive()) return ScrollTo(index, inWindow, inItem);
    Stop();
    // The area under the speed curve is the distance covered. Divided by the whole it runs from 0
    // to 1 whatever the height of the curve: at a constant speed a quarter of the time leaves
    // 0.75.
    const float whole = speed.GetArea(1);
    moving = Approach({FindNumber(index, rounds), inWindow, inItem}, seconds,
                      [speed, whole](float part) { return 1 - speed.GetArea(part) / whole; });
}

void RecyclingList::Stop() {
    StopMovement();
    moving.Stop();
    dragging = false;
    aim.reset();
}

double RecyclingList::GetScrolled() const {
    return origin + Along(content->GetAnchoredPosition() * GetDirection(), GetAxis());
}

void RecyclingList::SetScrolled(double scrolled) {
    // Moves only the origin and leaves the content where it is. With the origin at 100 and the
    // content 30 further on, going to 200 makes the origin 170.
    origin += scrolled - GetScrolled();
    ShowRows();
    // ShowRows places rows only when it has added one, but here the origin may have changed
    // without that.
    PlaceRows();
    ShowBar();
}

SceneObject* RecyclingList::GetRow(int index) const {
    const auto found = std::ranges::find(shown, index, &Row::index);
    return found == shown.end() ? nullptr : found->rectangle->sceneObject;
}

int RecyclingList::GetMiddleIndex() const { return GetIndexOf(GetNumberAt(0.5f)); }

int RecyclingList::GetIndexOf(int number) const {
    const int count = GetItemCount();
    return loops && count > 0 ? (number % count + count) % count : number;
}

int RecyclingList::GetNumberAt(float inWindow) const {
    const double place = GetScrolled() + inWindow * GetWindowLength() - padding.Before(GetAxis());
    if (!loops || GetItemCount() == 0) return lengths.GetIndexAt(place);
    // With 5 items of 100, place -30 lies in round -1 at 470, which is item 4 there and so number
    // -1.
    const double round = lengths.GetStart(GetItemCount()), rounds = std::floor(place / round);
    return static_cast<int>(rounds) * GetItemCount() + lengths.GetIndexAt(place - rounds * round);
}

int RecyclingList::FindNumber(int index, int rounds) const {
    const int count = GetItemCount();
    if (!loops || count == 0) return index;
    // Of 10 items with number 2 in the middle, item 9 is 7 steps ahead, more than half, so number
    // -1 is nearer. One round forwards gives 19, one back gives -11.
    const int middle = GetNumberAt(0.5f), after = GetIndexOf(index - middle);
    if (rounds > 0) return middle + after + rounds * count;
    if (rounds < 0) return middle - GetIndexOf(middle - index) + rounds * count;
    return middle + (2 * after > count ? after - count : after);
}

double RecyclingList::GetStart(int number) const {
    const int index = GetIndexOf(number);
    const double start = lengths.GetStart(index);
    return index == number ? start : start + (number - index) / GetItemCount() * lengths.GetStart(GetItemCount());
}

void RecyclingList::Unwind() {
    if (!loops || shown.empty()) return;
    // The whole rounds before the first shown row: with 5 items and number 12 this is 10. Rows,
    // aim and origin go back by the same rounds, so the places in the window stay.
    const int number = shown.front().number, before = number - GetIndexOf(number);
    origin -= GetStart(before);
    for (Row& row : shown) row.number -= before;
    if (aim) aim->number -= before;
}

RecyclingList::Range RecyclingList::GetRange() const {
    constexpr double WITHOUT_END = std::numeric_limits<double>::infinity();
    if (loops && GetItemCount() > 0) return {-WITHOUT_END, WITHOUT_END};
    // The last item has no spacing after it. Three rows of 100 with spacing 10 and no padding in a
    // window of 200 leave 120 to scroll.
    const double hidden = lengths.GetStart(GetItemCount()) - spacing + padding.Sum(GetAxis()) - GetWindowLength();
    if (hidden >= 0) return {0, hidden};
    return centersFew ? Range{hidden / 2, hidden / 2} : Range{0, 0};
}

double RecyclingList::GetScrolledFor(const Aim& wanted) const {
    if (GetItemCount() == 0) return GetRange().from;
    const int number = loops ? wanted.number : std::clamp(wanted.number, 0, GetItemCount() - 1);
    // The first and the last item bring their padding along.
    if (!loops && number == 0 && wanted.inWindow == 0 && wanted.inItem == 0) return GetRange().from;
    if (!loops && number == GetItemCount() - 1 && wanted.inWindow == 1 && wanted.inItem == 1) return GetRange().to;
    // The spacing is no part of the item. One that starts at 300 and is 90 long, centred in a
    // window of 200, needs 300 + 45 - 100 = 245, plus the padding before.
    const double point = GetStart(number) + wanted.inItem * (lengths.Get(GetIndexOf(number)) - spacing);
    return GetRange().Clamp(padding.Before(GetAxis()) + point - wanted.inWindow * GetWindowLength());
}

void RecyclingList::Settle() {
    if (!content) return;
    for (int round = 0; round < AIMING_ROUNDS; ++round) {
        const double wanted = aim ? GetScrolledFor(*aim) : dragging ? GetScrolled() : GetRange().Clamp(GetScrolled());
        // The first round always lays out, since padding, lengths or rows may have changed without
        // a change of place.
        if (round > 0 && wanted == GetScrolled()) break;
        SetScrolled(wanted);
    }
}

void RecyclingList::ShowRows() {
    // Drawing a row can call back into the list; the nested call is turned away and the loop under
    // way goes on.
    if (!IsActive() || isShowing) return;
    const Temporarily showing(isShowing, true);
    bool hasChanged = false;
    while (GetItemCount() > 0) {
        // Asked anew after each row, as measuring one changes what fits in the window.
        const int first = GetNumberAt(0), last = GetNumberAt(1);
        for (; !shown.empty() && shown.front().number < first; shown.pop_front()) Recycle(shown.front());
        for (; !shown.empty() && shown.back().number > last; shown.pop_back()) Recycle(shown.back());
        // One that is longer than thought grows away from those that were there.
        const int staying = shown.empty() ? first : shown.front().number;
        const double before = GetStart(staying);
        if (shown.empty() || shown.back().number < last) {
            shown.push_back(MakeRow(shown.empty() ? first : shown.back().number + 1));
            Measure(shown.back());
        } else if (shown.front().number > first) {
            shown.push_front(MakeRow(shown.front().number - 1));
            Measure(shown.front());
        } else {
            break;
        }
        // If a new front row turns out 120 long instead of 100, the rows behind it start 20 later
        // and the origin goes along.
        origin += GetStart(staying) - before;
        hasChanged = true;
    }
    if (hasChanged) PlaceRows();
}

// The one that the item had before. Else one whose own item is gone, or the last, which others need least.
std::vector<RecyclingList::Row>::iterator RecyclingList::FindSpare(const Row& wanted) {
    auto found = spare.end();
    for (auto row = spare.begin(); row != spare.end(); ++row)
        if (row->kind == wanted.kind) {
            if (row->index == wanted.index) return row;
            if (found == spare.end() || found->index >= 0) found = row;
        }
    return found;
}

RecyclingList::Row RecyclingList::MakeRow(int number) {
    const int index = GetIndexOf(number);
    Row row{.index = index, .kind = kindOf(index), .number = number};
    if (const auto found = FindSpare(row); found != spare.end()) {
        row.rectangle = found->rectangle;
        if (found->index != index) InputRouter::Renew(*row.rectangle->sceneObject);
        spare.erase(found);
        row.rectangle->sceneObject->SetActive(true);
    } else {
        SceneObject& made = Clone(*templates.at(row.kind), content->sceneObject);
        row.rectangle = made.Get<Rectangle>();
        row.rectangle->SetAnchors({0, 0}, {1, 1});
        row.rectangle->SetOffsets({padding.left, padding.bottom}, {-padding.right, -padding.top});
        row.rectangle->SetInset(GetAxis(), 0, lengths.Get(index) - spacing);
        made.SetActive(true);
        if (auto* const view = made.Get<View>()) view->InitProperty();
    }
    // By now the row is active and, if it is new, has its expected length and is set up. Measuring
    // comes after this, as it depends on what was drawn.
    Guarded(*this, [&] { draw(*row.rectangle->sceneObject, index); });
    return row;
}

void RecyclingList::Measure(const Row& row) {
    if (!measuresRows) return;
    SceneObject& object = *row.rectangle->sceneObject;
    Layout::Run(object);
    // A layout that wants nothing leaves the length as it was. One that is set outlives the row,
    // until the item is replaced.
    if (const float wanted = Layout::GetLengths(object, GetAxis()).preferred; wanted > 0)
        lengths.Set(row.index, wanted + spacing);
}

void RecyclingList::Recycle(const Row& row) {
    row.rectangle->sceneObject->SetActive(false);
    spare.push_back(row);
}

void RecyclingList::RecycleAll() {
    for (const Row& row : std::exchange(shown, {})) Recycle(row);
}

void RecyclingList::PlaceRows() {
    if (shown.empty()) return;
    // The big numbers cancel out as doubles: a row that starts at 1000000 with the origin at
    // 999900 is placed at 100, which a float holds exactly.
    double start = padding.Before(GetAxis()) + GetStart(shown.front().number) - origin;
    for (const Row& row : shown) {
        row.rectangle->SetInset(GetAxis(), static_cast<float>(start), lengths.Get(row.index) - spacing);
        start += lengths.Get(row.index);
    }
}

void RecyclingList::ShowBar() const {
    if (!bar) return;
    const double whole = GetRange().to + GetWindowLength(), scrolled = GetScrolled();
    const bool isLonger = !horizontal && !loops && GetRange().to > 1;
    bar->sceneObject->SetActive(isLonger);
    if (!isLonger) return;
    // Anchors count from the bottom. At 100 of 400 in a window of 200 the bar reaches from 0.25 to
    // 0.75, and beyond an end the clamp makes it shorter.
    const auto upTo = [&](double length) { return 1 - Clamp01(static_cast<float>(length / whole)); };
    bar->SetAnchors({1, upTo(scrolled + GetWindowLength())}, {1, upTo(scrolled)});
}

Vector2 RecyclingList::CalculateOffset(Vector2 delta) {
    const double scrolled = GetScrolled() + Along(delta * GetDirection(), GetAxis());
    return GetDirection() * static_cast<float>(GetRange().Clamp(scrolled) - scrolled);
}

void RecyclingList::OnMoved() {
    // Takes the content back to its place and lets the origin carry the distance: 0 and 9000
    // become 9000 and 0. The origin has to be set first, while the content still holds its share.
    if (!dragging && std::abs(GetScrolled() - origin) > FARTHEST_CONTENT) {
        origin = GetScrolled();
        content->SetAnchoredPosition({});
        PlaceRows();
    }
    ShowRows();
    ShowBar();
    onScrolled();
}

void RecyclingList::OnDisable() {
    // Stop would also drop the aim, which OnEnable needs to settle at the same item.
    StopMovement();
    moving.Stop();
    dragging = false;
}

void RecyclingList::OnGrab(PointerEvent& event) {
    if (!dragEnabled || snaps) return;  // a mere tap would leave it between two items
    const Vector2 speed = velocity;
    Catch(event);
    // Beyond an end it goes on.
    if (CalculateOffset({}) == Vector2()) Stop();
    else velocity = speed;
}

void RecyclingList::OnDragBegin(PointerEvent& event) {
    if (!dragEnabled || !CanvasGroup::AllowsInput(*sceneObject)) return;
    Stop();
    isMoved = true;
    BeginDrag(event);
    moving = Move();
}

void RecyclingList::OnDrag(PointerEvent& event) {
    if (const auto position = GetDragged(event)) DragTo(*position);
}

void RecyclingList::OnDragEnd(PointerEvent& event) {
    if (!EndDrag(event)) return;
    const double scrolled = GetScrolled();
    if (const double beyond = scrolled - GetRange().Clamp(scrolled); beyond != 0) onPulled(beyond);
}

void RecyclingList::OnScroll(PointerEvent& event) {
    if (!scrollEnabled || dragging || !CanvasGroup::AllowsInput(*sceneObject)) return;
    const float notches = event.scroll.x != 0 && horizontal ? event.scroll.x : -event.scroll.y;
    if (snaps) return SmoothScrollTo(GetMiddleIndex() + (notches > 0) - (notches < 0), SNAP_SECONDS, 0.5f, 0.5f);
    Stop();
    isMoved = true;
    const Vector2 place = content->GetAnchoredPosition();
    MoveWithinEdges(GetDirection() * (notches * wheelStep));
    if (content->GetAnchoredPosition() == place) onPulled(notches * wheelStep);
}

Routine RecyclingList::Move() {
    const auto isSlow = [this] { return std::abs(Along(velocity, GetAxis())) <= (snaps ? SNAP_BELOW_SPEED : 0); };
    do {
        const Vector2 before = content->GetAnchoredPosition();
        co_await NextFrame();
        const float step = World::Current().clock.realDelta;
        if (step <= 0) continue;
        if (dragging) TrackVelocity(content->GetAnchoredPosition() - before, step);
        else Glide(step, deceleration);
    } while (dragging || !isSlow());
    StopMovement();
    if (snaps) moving = Approach({GetNumberAt(0.5f), 0.5f, 0.5f}, SNAP_SECONDS);
    else MoveWithinEdges({});
}

Routine RecyclingList::Approach(Aim wanted, float seconds, Pace leftAt) {
    // Each frame goes its share of what is left, as rows that are measured on the way move the aim.
    for (float passed = 0;;) {
        co_await NextFrame();
        const float before = std::exchange(passed, passed + World::Current().clock.realDelta);
        if (passed >= seconds) break;
        const double goal = GetScrolledFor(wanted);
        // From 0 to 100 with the share left going from 0.8 to 0.4, the 80 that remain become 40
        // and it stands at 60. Should the goal move to 120 meanwhile, the 100 that remain become
        // 50.
        if (const double left = leftAt(before / seconds); left > 0)
            SetScrolled(goal - (goal - GetScrolled()) * leftAt(passed / seconds) / left);
        onScrolled();
    }
    // Set only at the end, so a way that is stopped leaves no aim behind.
    aim = wanted;
    Settle();
    onScrolled();
}

DESCRIBE(RecyclingList, Scroller,
         FIELDS(templates, padding, spacing, measuresRows, centersFew, loops, snaps, dragEnabled, scrollEnabled,
                deceleration, wheelStep, bar, onScrolled, onPulled) +
             FIELDS_AS((templates, objectPool), (templates, cellPool), (templates, prefabs)),
         OPERATIONS(MoveToIndex, Redraw, Stop))

}
