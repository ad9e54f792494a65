/*
 * Checks how a scrolling list that reuses its rows places, draws and moves its items. The fixture
 * builds the list inactive, hangs it below a canvas and switches it on; the tests fill it, move it
 * by calls or by made-up drags and wheel turns, and run frames until it rests. Places are read
 * back through TopOf, which also compares the item last drawn into a row with the one asked for,
 * so a row reused without being drawn again fails too.
 */
#include "views/list/RecyclingList.h"

#include "engine/ui/UiTest.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/layout/LayoutSize.h"

using namespace Korvane;

namespace Test {

// A window of 300 with rows of 40, headers of 90 and 10 between them.
struct RecyclingListTest : UiTest {
    RecyclingListTest() {
        list.sceneObject->SetParent(&Build(R"({"name": "Canvas", "Canvas": {}})"), false);
        list.sceneObject->SetActive(true);
    }
    void Fill(int count, RecyclingList::KindOf kindOf = {}) {
        const auto draw = [this](SceneObject& row, int index) {
            drawn[&row] = index;
            row.Get<LayoutSize>()->preferred.y = lengthOf(index);
        };
        list.SetItems(count, draw, kindOf);
    }
    // How far below the top of the window the row of an item begins.
    float TopOf(int index) const {
        // Corner 1 lies on the upper edge and y grows upwards, so a row below the top of the
        // window gives a positive distance.
        const auto top = [](const SceneObject& object) { return object.Get<Rectangle>()->GetWorldCorners()[1].y; };
        const SceneObject* const row = list.GetRow(index);
        EXPECT_TRUE(row && drawn.at(row) == index) << index;
        // NAN equals nothing, so a comparison with a missing row fails instead of passing by
        // chance.
        return row ? top(*list.sceneObject) - top(*row) : NAN;
    }
    void Rest() {
        // Eight seconds in small steps, enough for gliding, springing back and snapping to end.
        for (int i = 0; i < 400; ++i) world.Frame(0.02);
    }
    // Pulls the rows up by so much, and lets go of them at speed.
    void Flick(float by) {
        PointerEvent event;
        list.OnDragBegin(event);
        // A frame runs between the steps, so the drag takes time and has a speed when it is let
        // go.
        for (int i = 0; i < 5; ++i) {
            event.place.y += by / 5;
            list.OnDrag(event);
            world.Frame(0.02);
        }
        list.OnDragEnd(event);
    }

    RecyclingList& list = *Build(R"({"name": "List", "active": false, "size": [200, 300],
        "RecyclingList": {"content": "Content", "spacing": 10, "templates": ["Row", "Header"]}, "children": [
            {"name": "Content", "anchor": "Fill"}, {"name": "Row", "active": false, "size": [0, 40]},
            {"name": "Header", "active": false, "size": [0, 90]}]})")
                               .Get<RecyclingList>();
    // Keyed by the row object, not by the item: its size is the number of different rows ever
    // drawn into.
    std::map<const SceneObject*, int> drawn;
    std::function<float(int)> lengthOf = [](int) { return 40.0f; };
};

}

using namespace Test;

// A row and its gap take 50, so item 5 begins at 5 * 50 = 250. Centred, a row begins at (300 - 40)
// / 2 = 130.
TEST_F(RecyclingListTest, AnyItemOfAVeryLongListStandsExactlyWhereItIsAskedFor) {
    Fill(1'000'000);
    EXPECT_EQ(TopOf(5), 250);
    list.ScrollTo(777'777, 0.5f, 0.5f);
    EXPECT_EQ(TopOf(777'777), 130);
    EXPECT_EQ(list.GetMiddleIndex(), 777'777);
    Flick(333);
    Rest();
    const int middle = list.GetMiddleIndex();
    // The drag of 333 covers fewer than 7 rows; more than 13 can only come from gliding.
    EXPECT_GT(middle, 777'790) << "it glides on";
    EXPECT_NEAR(TopOf(middle + 1) - TopOf(middle), 50, 0.01);
    // An index past the end stops at the last item, whose row ends with the window: 300 - 40 =
    // 260.
    list.MoveToIndex(2'000'000);
    EXPECT_EQ(TopOf(999'999), 260);
    // Six rows of 50 fill the window and a seventh shows when the edges cut through rows. A
    // million items need no more objects.
    EXPECT_LE(drawn.size(), 7u);
}

TEST_F(RecyclingListTest, ARowIsOnlyEverOfItsKind) {
    Fill(100, [](int index) { return index % 4 == 0 ? 1 : 0; });
    // One header and three rows come before it: 90 + 10 + 3 * 50 = 250.
    EXPECT_EQ(TopOf(4), 250);
    // Steps of 7 run through all remainders of 4, so both kinds come to stand at the top.
    for (int index = 0; index < 90; index += 7) {
        list.MoveToIndex(index);
        EXPECT_EQ(TopOf(index), 0);
        for (const auto& row : list.GetVisibleRows())
            EXPECT_EQ(row.rectangle->sceneObject->name, row.index % 4 == 0 ? "Header" : "Row");
    }
}

// Which of them has the row that has just gone is nothing that a player could know.
TEST_F(RecyclingListTest, ADoubleClickAnswersOneItem) {
    std::string items = "abcd", answered;
    // The parts go onto the template before the items are set, so that the rows made from it carry
    // them.
    list.templates[0]->Add<Image>();
    list.templates[0]->Add<Button>();
    bool tellsWhich = false;
    const auto draw = [&](SceneObject& row, int index) {
        auto& listeners = row.Get<Button>()->onClick.listeners;
        // A row is drawn again for other items, and without this it would still answer for the
        // earlier ones too.
        listeners.Clear();
        listeners.Add([&, index] {
            answered += items.at(index);
            items.erase(index, 1);
            if (tellsWhich) list.RemoveItems(index, 1);
            else list.ResetItems(items.size());
        });
    };
    list.SetItems(items.size(), draw);
    // The first round resets the whole list after a click, the second names the removed item.
    // Either way the next item moves under the pointer, and the second click must not answer it.
    for (const char* const expected : {"a", "ab"}) {
        for (int i = 0; i < 10; ++i) Frame(1);
        Click({200, 280});
        Click({200, 280});
        EXPECT_EQ(answered, expected);
        tellsWhich = true;
    }
}

TEST_F(RecyclingListTest, RowsThatMeasureThemselvesDontPushThoseThatShow) {
    list.measuresRows = true;
    lengthOf = [](int index) { return index % 2 ? 120.0f : 20.0f; };
    Fill(50);
    // The end of the last row meets the end of the window: 300 - 120 = 180, and the row before it
    // begins at 180 - 10 - 20 = 150.
    list.ScrollTo(49, 1, 1);
    EXPECT_EQ(TopOf(49), 180);
    EXPECT_EQ(TopOf(48), 150);
    PointerEvent wheel{.scroll = {0, 1}};
    for (int i = 0; i < 10; ++i) {
        // Rows that come in above turn out to be 20 or 120 long, not the 40 of their template. The
        // row that was first must still move by exactly one wheel step.
        const int first = list.GetVisibleRows().front().index;
        const float before = TopOf(first);
        list.OnScroll(wheel);
        EXPECT_EQ(TopOf(first), before + list.wheelStep);
    }
}

TEST_F(RecyclingListTest, WhatShowsStaysWhenItemsComeBeforeItAndNoGapIsLeftWhenTheyGo) {
    Fill(20);
    list.MoveToIndex(10);
    list.Stop();
    // Item 10 becomes item 15 and keeps its place.
    list.InsertItems(0, 5);
    EXPECT_EQ(TopOf(15), 0);
    // Items 0 to 11 remain, too few to fill the window below where it stood, so the list moves
    // back until the last ends at 300.
    list.RemoveItems(12, 13);
    EXPECT_EQ(TopOf(11), 260);
    list.centersFew = true;
    list.ResetItems(2);
    // Two rows and their gap take 90, which leaves (300 - 90) / 2 = 105 on either side.
    EXPECT_EQ(TopOf(0), 105);
    list.ResetItems(0);
    EXPECT_TRUE(list.GetVisibleRows().empty());
    EXPECT_EQ(list.GetMiddleIndex(), -1);
}

TEST_F(RecyclingListTest, AChangeLeavesItWhereThePlayerHasScrolledTo) {
    const auto show = [this](int count) {
        Fill(count);
        // Takes effect until the player scrolls; after that it does nothing until ForgetPlace is
        // called.
        list.OpenAt(20);
    };
    show(100);
    show(90);
    EXPECT_EQ(TopOf(20), 0);
    Flick(500);
    Rest();
    const int first = list.GetVisibleRows().front().index;
    const float top = TopOf(first);
    show(95);
    EXPECT_EQ(TopOf(first), top);
    list.ForgetPlace();
    show(95);
    EXPECT_EQ(TopOf(20), 0);
}

TEST_F(RecyclingListTest, ItComesToRestWithinItsEndsOrOnAnItem) {
    Fill(100);
    Flick(-200);
    EXPECT_GT(TopOf(0), 0);
    PointerEvent press;
    list.OnGrab(press);
    EXPECT_TRUE(press.cancelled) << "it has only touched what springs back";
    Rest();
    EXPECT_NEAR(TopOf(0), 0, 0.01);
    list.snaps = true;
    Flick(137);
    Rest();
    EXPECT_NEAR(TopOf(list.GetMiddleIndex()), 130, 0.01);
    // Snapping is still on, yet the row rests at 0 as asked, where no row is centred at 130.
    list.SmoothScrollTo(80, 1);
    world.Frame(0.1);
    EXPECT_FALSE(list.GetRow(80));
    Rest();
    EXPECT_NEAR(TopOf(80), 0, 0.01);
}

TEST_F(RecyclingListTest, ItKeepsWhatItWasToldWhileInactive) {
    list.sceneObject->SetActive(false);
    Fill(100);
    list.ScrollTo(50, 1, 1);
    list.GetRectangle().SetSize({200, 140});
    EXPECT_TRUE(drawn.empty());
    list.sceneObject->SetActive(true);
    // The place is worked out with the size at the time of waking: 140 - 40 = 100.
    EXPECT_EQ(TopOf(50), 100);
}

TEST_F(RecyclingListTest, AWheelTurnsAsItsCurveSaysAndHasNoEnd) {
    list.loops = true;
    Fill(8);
    list.ScrollTo(0, 0.5f, 0.5f);
    EXPECT_EQ(TopOf(0), 130);
    EXPECT_EQ(TopOf(7), 80);
    Flick(-1000);
    Rest();
    list.ScrollTo(0, 0.5f, 0.5f);

    const double before = list.GetScrolled();
    list.TurnTo(5, 2, {{0, 1}, {0.5f, 1}, {1, 0}}, -3);  // two thirds of the way take half of the time
    // Backwards from 0 to 5 is 3 items, after 3 laps of 8: 27 * 50 = 1350. The curve is a speed
    // with an area of 0.5 + 0.25, of which the first half of the time holds 0.5, thus two thirds.
    const double way = (3 * 8 + 3) * 50;
    for (int i = 0; i < 51; ++i) world.Frame(0.02);
    EXPECT_NEAR(before - list.GetScrolled(), way * 2 / 3, way / 40);
    Rest();
    EXPECT_NEAR(before - list.GetScrolled(), way, 0.01);
    EXPECT_NEAR(TopOf(5), 130, 0.01);

    list.ResetItems(2);  // they come round several times in one window
    // With one row at 130 the others begin at -20, 30, 80, 180, 230 and 280.
    EXPECT_EQ(list.GetVisibleRows().size(), 7u);
    list.SmoothScrollTo(1, 0.5f, 0.5f, 0.5f);
    Rest();
    EXPECT_EQ(list.GetMiddleIndex(), 1);
}
