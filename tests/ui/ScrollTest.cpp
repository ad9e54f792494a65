/*
 * Builds scroll views from JSON, feeds them wheel and pointer input and compares where the content
 * ends up with numbers worked out by hand. A long list makes and destroys its rows as the view
 * asks for them, and must look as if they were all there. Other tests cover stretching, throwing,
 * pages and content that is moved from outside. Subclasses that count calls show when a view or a
 * label does no work. Motion after a release needs frames, so tests run a fixed number before they
 * look.
 */
#include "engine/ui/UiTest.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutSize.h"
#include "ui/scroll/DynamicScrollItemCreator.h"
#include "ui/scroll/PageScrollRect.h"

using namespace RedoDoror;

namespace {

// Rows that are numbered from 0.
class NumberedRows : public DynamicScrollItemCreator {
    OBJECT(NumberedRows)

    int count = 10000;

    // Rows first, then the bounds around them, then the position, which depends on those bounds; 1
    // is the top. Filling stops at maxBufferingCount or when PushBack has no row left.
    void OnInitialize() override {
        while (GetItemCount() < maxBufferingCount && PushBack()) {}
        RebuildContentBounds();
        dynamicScrollRect->SetVerticalNormalizedPosition(1);
    }
    // Rows exist from the front index up to, but not including, the back index. The index goes
    // down first, so that it names the new row, which then moves to the first place among the
    // children, as the layout follows their order.
    bool PushFront() override {
        if (GetFrontIndex() == 0) return false;
        SetFrontIndex(GetFrontIndex() - 1);
        Make(GetFrontIndex()).SetIndex(0);
        return true;
    }
    bool PushBack() override {
        if (GetBackIndex() == count) return false;
        Make(GetBackIndex());
        SetBackIndex(GetBackIndex() + 1);
        return true;
    }
    bool PopFront() override {
        Remove(GetFrontIndex());
        SetFrontIndex(GetFrontIndex() + 1);
        return true;
    }
    // The other way round from PopFront: the back index is one past the last row, so at 14 it
    // drops to 13 first, and then row 13 goes.
    bool PopBack() override {
        SetBackIndex(GetBackIndex() - 1);
        Remove(GetBackIndex());
        return true;
    }

private:
    // The name is the number, which Remove and the test's rowAt rely on. The fixed height of 25
    // lets the test work out which row belongs where.
    SceneObject& Make(int index) {
        SceneObject& row = SceneObject::Create(std::to_string(index), GetContent().sceneObject);
        row.Add<LayoutSize>([](LayoutSize& size) { size.preferred = {200, 25}; });
        row.Add<Label>([&](Label& label) { label.SetText("Row " + row.name); });
        return row;
    }
    void Remove(int index) { Destroy(GetContent().sceneObject->Find(std::to_string(index))); }
};
DESCRIBE(NumberedRows, DynamicScrollItemCreator, FIELDS(count))

class CountedScrollRect : public DynamicScrollRect {
    OBJECT(CountedScrollRect)

    int calls = 0;

protected:
    Vector2 CalculateOffset(Vector2 delta) override {
        ++calls;
        return DynamicScrollRect::CalculateOffset(delta);
    }
};
DESCRIBE(CountedScrollRect, DynamicScrollRect)

class CountedLabel : public Label {
    OBJECT(CountedLabel)

    mutable int reads = 0;

protected:
    // The comma counts first and then returns the text; reads is mutable because this method is
    // const.
    const std::string& GetShownText() const override { return ++reads, GetText(); }
};
DESCRIBE(CountedLabel, Label)

struct ScrollTest : Test::UiTest {
    // A window of 200 x 200 in the lower left of the screen.
    template <class T>
    T& BuildView(const std::string& fields, const std::string& content) {
        // The class name comes from T, so a counting subclass can take the place of the plain
        // view. Both texts are put in after a comma and before a brace, so neither may be empty or
        // end in a comma.
        const std::string json = R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
            {"name": "View", "components": [
                {"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0],
                 "sizeDelta": [200, 200]},
                {"type": "Engine.Image", "color": [0.2, 0.2, 0.3, 1]}, {"type": "Engine.Mask"},
                {"type": ")" + T::StaticClass().name +
                                 R"(", "content": "Content", )" + fields + R"(}],
             "children": [{"name": "Content", )" +
                                 content + "}]}]}";
        T& view = *Build(json).GetBelow<T>();
        Frame();
        return view;
    }
    void Turn(float notches) { Do(InputEvent::Kind::Scroll, {100, 100}, {0, notches}); }
};

}

TEST_F(ScrollTest, ALongListShowsTheSameWithFewRowsAsWithAll) {
    auto& view = BuildView<DynamicScrollRect>(
        R"("inertia": false, "onInitialized": [{"target": "Content", "call": "OnInitialize"}],
           "onValueChanged": [{"target": "Content", "call": "OnValueChanged"}])",
        R"("components": [
            {"type": "Engine.Rectangle", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 0]},
            {"type": "Engine.LineLayout", "direction": "Vertical"},
            {"type": "Engine.FitToContent", "height": "Preferred"},
            {"type": "NumberedRows", "count": 400, "bufferingEdge": 0.3, "maxBufferingCount": 14,
             "dynamicScrollRect": ".."}])");
    const SceneObject& rows = *view.content->sceneObject;
    // The number of the row that is there on the screen.
    const auto rowAt = [&](float y) {
        for (const auto& row : rows.GetChildren())
            if (const auto corners = row->Get<Rectangle>()->GetWorldCorners(); corners[0].y < y && y <= corners[1].y)
                return std::stoi(row->name);
        return -1;
    };
    const float hidden = 400 * 25 - 200;
    EXPECT_EQ(view.ApproximateMaximumDisplacement(0, 25, 0, 400), 8);
    float scrolled = 0;
    size_t most = 0;
    // scrolled is where a list with all 400 rows would be, kept by hand within 0 to 9800. The
    // window is probed half a unit inside its top and bottom: at 54 the top is int(54.5 / 25), row
    // 2, and the bottom int(253.5 / 25), row 10. A failed ASSERT leaves this lambda, not the test.
    const auto check = [&](float way) {
        scrolled = std::clamp(scrolled + way, 0.0f, hidden);
        most = std::max(most, rows.GetChildren().size());
        ASSERT_EQ(rowAt(199.5f), int((scrolled + 0.5f) / 25)) << scrolled;
        ASSERT_EQ(rowAt(0.5f), int((scrolled + 199.5f) / 25)) << scrolled;
        ASSERT_NEAR(view.GetNormalizedDisplacement() * hidden, scrolled, 0.5f);
    };
    // Short ways, long ones and some past both ends: 400 notches of 27 are 10800, more than 9800.
    // As 27 isn't a multiple of 25, the notches stop at different places within a row.
    for (const int notches : {-1, -1, 2, -150, 40, -400, 30, 600}) {
        for (int i = 0; i < std::abs(notches); ++i) {
            Turn(notches < 0 ? -1 : 1);
            check(notches < 0 ? 27 : -27);
        }
        // A drag goes on while rows come and go.
        const float way = scrolled < 5000 ? 10 : -10, from = 100 - way * 8;
        Press({100, from});
        // This move only starts the drag and isn't counted; those after it count in full. From 20
        // up to 170, or from 180 down to 30, the pointer stays inside the window.
        Move({100, from + way});
        for (int i = 2; i < 16; ++i) {
            Move({100, from + way * static_cast<float>(i)});
            check(way);
        }
        Release({100, 100});
    }
    EXPECT_EQ(most, 17) << "those that are kept, and those that came at once";
}

TEST_F(ScrollTest, StretchesBeyondItsEdgesAndComesBack) {
    auto& view = BuildView<CountedScrollRect>(R"("maximumVelocity": 500)", R"("components": [
        {"type": "Engine.Rectangle", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 600]}])");
    const auto top = [&] { return view.content->GetAnchoredPosition().y; };
    Turn(1);
    EXPECT_EQ(top(), 0) << "a wheel doesn't stretch";

    Press({100, 180});
    // Starts the drag, so 50 units are left to count. Pulled past the edge, they give way: 50 *
    // 0.55 / 200 + 1 = 1.1375, and (1 - 1 / 1.1375) * 200 is about 24.
    Move({100, 170});
    Move({100, 120});
    EXPECT_FLOAT_EQ(top(), -(1 - 1 / (50 * 0.55f / 200 + 1)) * 200);
    Release({100, 120});
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_NEAR(top(), 0, 0.5f);

    std::vector<float> displacements;
    view.onDisplacementChanged.listeners.Add([&](float value) { displacements.push_back(value); });
    Press({100, 50});
    Move({100, 60});
    Move({100, 120});
    Release({100, 120});
    for (int i = 0; i < 200; ++i) Frame();
    const float thrown = top();
    // The drag itself gives 60, from 60 to 120, so more than 70 takes the throw after the release.
    EXPECT_GT(thrown, 70) << "goes on after it was let go";
    const int calls = view.calls;
    Frame();
    EXPECT_EQ(view.calls, calls) << "works nothing out at rest";
    EXPECT_EQ(displacements.back(), 1) << "as far as it ever was";

    view.SetNormalizedDisplacement(0);
    Frame();
    EXPECT_NEAR(top(), 0, 0.5f);
    EXPECT_NEAR(displacements.back(), 0, 0.01f);

    view.SetVerticalNormalizedPosition(0);
    // 600 of content less 200 of window, reached at once, without a frame.
    EXPECT_EQ(top(), 400);
    view.content->SetSize({200, 100});
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_NEAR(top(), 0, 0.5f) << "a short content is at the side of its pivot";
}

TEST_F(ScrollTest, RestsOnAPage) {
    auto& view = BuildView<PageScrollRect>(R"("horizontal": true, "vertical": false)", R"("components": [
        {"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "sizeDelta": [600, 200]}],
        "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}])");
    std::string events;
    view.onPageChangedToNext.listeners.Add([&](bool next) { events += next ? "+" : "-"; });
    // The page index is read while the event runs and still holds the old page, hence "1 from 0".
    // The sign before it shows that onPageChangedToNext came first.
    view.onPageChanged.listeners.Add(
        [&](int page) { events += std::to_string(page) + " from " + std::to_string(view.GetPageIndex()) + " "; });
    view.onFirstPageLoaded.listeners.Add([&] { events += "first "; });
    view.onLastPageLoaded.listeners.Add([&] { events += "last "; });
    const auto settled = [&] {
        for (int i = 0; i < 100; ++i) Frame();
        // Pages are 200 wide; this is the place in pages, rounded to a tenth, so an x of -200
        // gives 1.
        return std::round(-view.content->GetAnchoredPosition().x / 20) / 10;
    };

    Press({190, 100});
    Move({180, 100});
    Move({120, 100});
    Release({120, 100});
    EXPECT_EQ(settled(), 0) << "less than half a page";
    // From the first move on this is 150, more than half of 200, where the drag above made 60.
    Press({190, 100});
    Move({180, 100});
    Move({90, 100});
    Move({30, 100});
    Release({30, 100});
    EXPECT_EQ(settled(), 1);
    view.sceneObject->Add<Button>();
    // The press comes while the page is still gliding and holds it where it is. NextPage is called
    // twice in all, yet the events show a single change to page 2.
    view.NextPage(true);
    for (int i = 0; i < 3; ++i) Frame();
    Press({190, 100});
    const Vector2 pressed = view.content->GetAnchoredPosition();
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(view.content->GetAnchoredPosition(), pressed) << "what is pressed stays there for the click";
    Release({190, 100});
    view.NextPage(true);
    EXPECT_EQ(settled(), 2);
    view.NextPageWithLoop(true);
    EXPECT_EQ(settled(), 0);
    EXPECT_EQ(events, "+1 from 0 +2 from 1 last -0 from 2 first ");

    view.SetPageIndex(2);
    Destroy(*view.content->sceneObject->Find("C"));
    view.content->SetSize({400, 200});
    EXPECT_EQ(settled(), 1) << "its page is gone";

    // Switched on while the view is disabled, so that it holds from the moment the view is
    // enabled. With C gone page 1 is the last, so the change goes round to 0.
    view.SetEnabled(false);
    view.usePageAutoChange = true;
    view.SetEnabled(true);
    for (int i = 0; i < 105; ++i) Frame();
    EXPECT_EQ(view.GetPageIndex(), 0) << "after two seconds";
}

TEST_F(ScrollTest, ARestingViewNoticesThatOthersMovedItsContent) {
    auto& view = BuildView<DynamicScrollRect>(R"("inertia": false)", R"("components": [
        {"type": "Engine.Rectangle", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 600]}])");
    for (int i = 0; i < 5; ++i) Frame();
    Vector2 told;
    view.onValueChanged.listeners.Add([&](Vector2 position) { told = position; });
    // Nothing tells the view of this; it has to notice by itself in the next frame. 200 of the 400
    // hidden units is 0.5.
    view.content->SetAnchoredPosition({0, 200});
    Frame();
    EXPECT_FLOAT_EQ(told.y, 0.5f);
    for (int i = 0; i < 5; ++i) Frame();
    // Straight in the transform this time: 200 - 300 = -100 is beyond the top edge, and the view
    // brings it back even without inertia.
    view.content->sceneObject->transform.position.y -= 300;
    for (int i = 0; i < 80; ++i) Frame();
    EXPECT_NEAR(view.content->GetAnchoredPosition().y, 0, 0.5f) << "springs back";
}

TEST_F(ScrollTest, AFadingRowIsNotLaidOutAgain) {
    auto& label = SceneObject::Create("Row").Add<CountedLabel>();
    label.SetText("Row");
    const auto readsAfterWriting = [&] {
        label.reads = 0;
        label.OnFieldsWritten();
        label.GetLines();
        label.GetLengths(Axis::Horizontal);
        return label.reads;
    };
    // The first call lays the text out and so has to read it. In the second the fields are again
    // announced as written, but the alpha alone has changed, so lines and lengths must come
    // without another look at the text.
    EXPECT_GT(readsAfterWriting(), 0);
    label.color.a = 0.5f;
    EXPECT_EQ(readsAfterWriting(), 0);
}
