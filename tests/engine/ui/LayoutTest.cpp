/*
 * Builds small trees of rectangles from JSON, resizes or moves them, and compares where their
 * children end up with places worked out by hand. Build turns the JSON into objects, and Within
 * gives a rectangle's place inside its parent as text, so that a failure shows all four numbers at
 * once. Tests with layout groups call Layout::Run before they look, since the groups do their
 * arranging there; anchors and KeepAspect are read straight after SetSize, without it.
 */
#include <gtest/gtest.h>

#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Fitting.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/LayoutSize.h"

using namespace Engine;

namespace {

struct LayoutTest : testing::Test {
    World world;
};

std::string Text(float number) { return TypeOf<float>().Text(&number); }

// Where a rectangle is within the one above: left, bottom, width and height, as text for easy reading.
std::string Within(const Rectangle& rectangle) {
    // A rect counts from its own pivot, and the position leads from the parent's pivot to the
    // child's. Adding the child's x and taking away the parent's therefore gives the distance
    // between the two left edges, whatever the pivots are. A 40 wide child in the middle of a 200
    // wide parent with pivot 0.3 has position 40, so 40 - 20 + 60 = 80.
    const Rect above = rectangle.sceneObject->GetParent()->Get<Rectangle>()->GetRect(), rect = rectangle.GetRect();
    const Vector2 at = rectangle.sceneObject->transform.position;
    std::string text;
    // Adding 0.0f turns a rounded -0 into 0, so that the sign can't show up in the text.
    for (const float each : {at.x + rect.x - above.x, at.y + rect.y - above.y, rect.width, rect.height})
        text += (text.empty() ? "" : " ") + Text(std::round(each) + 0.0f);
    return text;
}

// Builds content in which each "$" stands for the next of the parts.
SceneObject& Build(std::string json, std::initializer_list<std::string> parts = {}) {
    // The search goes on behind the part just put in, so a "$" within a part is left alone. There
    // must be a "$" for each part: without one, find gives npos and replace throws.
    size_t at = 0;
    for (const std::string& part : parts) {
        at = json.find('$', at);
        json.replace(at, 1, part);
        at += part.size();
    }
    Content content("test");
    SceneObject& built = BuildSceneObject(Json::Parse(json), nullptr, content);
    EXPECT_EQ(content.GetFaults(), 0);
    return built;
}

}

// The size is what the anchors span plus sizeDelta. With anchors from 0 to 1 and a sizeDelta of
// -20 by -10, 200 x 100 gives 180 x 90 and 400 x 300 gives 380 x 290. Anchors that coincide span
// nothing, so the size doesn't grow with the parent.
TEST_F(LayoutTest, KeepsTheDistanceToItsAnchors) {
    const struct {
        const char *fields, *within200x100, *within400x300;
    } cases[] = {
        {R"("sizeDelta": [40, 20])", "80 40 40 20", "180 140 40 20"},
        {R"("anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "sizeDelta": [40, 20], "anchoredPosition": [5, 7])",
         "5 7 40 20", "5 7 40 20"},
        {R"("anchorMin": [1, 1], "anchorMax": [1, 1], "pivot": [1, 1], "sizeDelta": [40, 20], "anchoredPosition": [-5, 0])",
         "155 80 40 20", "355 280 40 20"},
        {R"("anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [-20, -10])", "10 5 180 90", "10 5 380 290"},
        {R"("anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 30], "anchoredPosition": [3, -2])",
         "3 68 200 30", "3 268 400 30"},
        {R"("anchorMin": [0.25, 0], "anchorMax": [0.5, 1], "pivot": [0.2, 0.7], "sizeDelta": [0, 0])", "50 0 50 100",
         "100 0 100 300"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.fields);
        SceneObject& root = Build(R"({"name": "Root",
            "components": [{"type": "Engine.Rectangle", "sizeDelta": [200, 100], "pivot": [0.3, 1]}],
            "children": [{"name": "Child", "components": [{"type": "Engine.Rectangle", $}]}]})",
                                  {each.fields});
        Rectangle& child = *root.Find("Child")->Get<Rectangle>();
        EXPECT_EQ(Within(child), each.within200x100);
        root.Get<Rectangle>()->SetSize({400, 300});
        EXPECT_EQ(Within(child), each.within400x300);
        // The same place, said by its corners.
        const Vector2 min = child.GetOffsetMin(), max = child.GetOffsetMax();
        // Offsets of zero first put the child exactly on its anchors, so the second call has to
        // bring the place back by itself.
        child.SetOffsets({}, {});
        child.SetOffsets(min, max);
        EXPECT_EQ(Within(child), each.within400x300);
    }
}

TEST_F(LayoutTest, GoesWhereItsSceneObjectIsMoved) {
    SceneObject& root = Build(R"({"name": "Root", "components": [{"type": "Engine.Rectangle", "sizeDelta": [200, 100]}],
        "children": [{"name": "Child", "components": [{"type": "Engine.Rectangle", "anchorMin": [1, 0], "anchorMax": [1, 0],
                                                       "anchoredPosition": [-10, 10]}]},
                     {"name": "Other", "components": [{"type": "Engine.Rectangle", "sizeDelta": [50, 50]}]}]})");
    Rectangle& child = *root.Find("Child")->Get<Rectangle>();
    EXPECT_EQ(child.sceneObject->transform.position, Vector3(90, -40));
    // The anchor is the root's lower right corner, (100, -50) from its pivot, so the move becomes
    // an anchored position of 70 - 100 = -30 and -50 + 50 = 0. At a width of 300 the corner is at
    // x 150, and 150 - 30 = 120.
    child.sceneObject->SetWorldPosition({70, -50, 3});
    EXPECT_EQ(child.GetAnchoredPosition(), Vector2(-30, 0));
    root.Get<Rectangle>()->SetSize({300, 100});
    EXPECT_EQ(child.sceneObject->transform.position, Vector3(120, -50, 3));

    // A copy knows where the original was moved to.
    EXPECT_EQ(Clone(*child.sceneObject, &root).Get<Rectangle>()->GetAnchoredPosition(), Vector2(-30, 0));
    child.sceneObject->SetParent(root.Find("Other"));
    EXPECT_EQ(child.sceneObject->WorldPosition(), Vector3(120, -50, 3));
    // With false the anchored position is kept instead of the world position. Other's lower right
    // corner is at (25, -25), so below it the child had 120 - 25 = 95 and -50 + 25 = -25.
    child.sceneObject->SetParent(&root, false);
    EXPECT_EQ(child.GetAnchoredPosition(), Vector2(95, -25)) << "its distance to the other's corner";
}

// Spare room goes to flexible children in proportion: 300 - 100 leaves 200, shared 1 to 3, so the
// widths are 50 + 50 = 100 and 50 + 150 = 200. When room is short, 300 covers both minimums of 100
// and a third of the 300 more that is wanted: 100 + 200 / 3 = 167 and 100 + 100 / 3 = 133.
TEST_F(LayoutTest, ArrangesChildren) {
    // Each child has a minimum, a preferred and a flexible size along x, and 20 to 30 along y.
    const struct {
        const char* group;
        std::vector<Lengths> children;
        // Places count from the lower left, while children start at the top by default: below a
        // padding of 7, a height of 30 begins at 100 - 7 - 30 = 63. Three grid cells of 90 with
        // gaps of 10 take 290 of 300, so the fourth starts a new row at 100 - 40 - 5 - 40 = 15.
        std::vector<std::string> expected;  // in a group of 300 x 100
    } cases[] = {
        {R"("type": "Engine.LineLayout", "spacing": 10, "padding": {"left": 5, "top": 7})",
         {{10, 50, -1}, {10, 60, -1}},
         {"5 63 50 30", "65 63 60 30"}},
        {R"("type": "Engine.LineLayout", "alignment": "LowerRight")",
         {{10, 50, -1}, {10, 60, -1}},
         {"190 0 50 30", "240 0 60 30"}},
        {R"("type": "Engine.LineLayout", "alignment": "MiddleCenter", "fillsHeight": true)",
         {{10, 50, 1}, {10, 50, 3}},
         {"0 0 100 100", "100 0 200 100"}},
        // Too little room is shared between what they need and what they prefer.
        {R"("type": "Engine.LineLayout")", {{100, 300, -1}, {100, 200, -1}}, {"0 70 167 30", "167 70 133 30"}},
        {R"("type": "Engine.LineLayout", "direction": "Vertical", "spacing": 5, "fillsWidth": true)",
         {{0, 50, -1}, {0, 50, -1}},
         {"0 70 300 30", "0 35 300 30"}},
        {R"("type": "Engine.LineLayout", "setsWidth": false, "setsHeight": false)",
         {{0, 50, -1}, {0, 50, -1}},
         {"0 0 100 100", "100 0 100 100"}},
        {R"("type": "Engine.GridLayout", "cellSize": [90, 40], "spacing": [10, 5])",
         {4, Lengths()},
         {"0 60 90 40", "100 60 90 40", "200 60 90 40", "0 15 90 40"}},
        {R"("type": "Engine.GridLayout", "cellSize": [90, 40], "direction": "Vertical", "count": 1, "alignment": "LowerCenter")",
         {2, Lengths()},
         {"60 0 90 40", "150 0 90 40"}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.group);
        SceneObject& group =
            Build(R"({"components": [{"type": "Engine.Rectangle", "sizeDelta": [300, 100]}, {$}]})", {each.group});
        for (const Lengths& lengths : each.children)
            Build(R"({"components": [{"type": "Engine.Rectangle"},
                {"type": "Engine.LayoutSize", "min": [$, 20], "preferred": [$, 30], "flexible": [$, -1]}]})",
                  {Text(lengths.min), Text(lengths.preferred), Text(lengths.flexible)})
                .SetParent(&group);
        Layout::Run();
        for (size_t i = 0; i < each.expected.size(); ++i)
            EXPECT_EQ(Within(*group.GetChildren()[i]->Get<Rectangle>()), each.expected[i]) << i;
    }
}

// Heights go up two levels: the cell's 30 and the padding of 3 + 3 make the first row 36, and with
// the gap of 4 and the second row's 40 the list is 80 high. Free is ignored and adds neither a
// height nor a gap.
TEST_F(LayoutTest, FitsAroundContentThroughAllLevelsWhenSomethingChanged) {
    SceneObject& root = Build(R"({"name": "List", "components": [{"type": "Engine.Rectangle", "sizeDelta": [100, 10]},
            {"type": "Engine.FitToContent", "height": "Preferred"},
            {"type": "Engine.LineLayout", "direction": "Vertical", "spacing": 4}],
        "children": [
            {"name": "Row", "components": [{"type": "Engine.Rectangle"},
                {"type": "Engine.LineLayout", "padding": {"top": 3, "bottom": 3}}],
             "children": [{"name": "Cell", "components": [{"type": "Engine.Rectangle"},
                {"type": "Engine.LayoutSize", "preferred": [20, 30]}]}]},
            {"name": "Free", "components": [{"type": "Engine.Rectangle", "anchoredPosition": [7, 7]},
                {"type": "Engine.LayoutSize", "ignored": true}]},
            {"name": "Row", "components": [{"type": "Engine.Rectangle"}, {"type": "Engine.LayoutSize", "preferred": [20, 40]}]}]})");
    const Rectangle& list = *root.Get<Rectangle>();
    Layout::Run();
    EXPECT_EQ(list.GetSize(), Vector2(100, 80));
    EXPECT_EQ(root.Find("Free")->Get<Rectangle>()->GetAnchoredPosition(), Vector2(7, 7));

    LayoutSize& cell = *root.Find("Row/Cell")->Get<LayoutSize>();
    // Writing the field directly marks nothing as changed, so the old height stays until
    // OnFieldsWritten is called. Then it is 50 + 6 + 4 + 40 = 100.
    cell.preferred = {20, 50};
    Layout::Run();
    EXPECT_EQ(list.GetSize().y, 80) << "nobody told of the change";
    cell.OnFieldsWritten();
    Layout::Run();
    EXPECT_EQ(list.GetSize().y, 100);
    // Find takes the first of the two rows. Once inactive it loses its gap too, which leaves the
    // second row's 40.
    root.Find("Row")->SetActive(false);
    Layout::Run();
    EXPECT_EQ(list.GetSize().y, 40);
}

TEST_F(LayoutTest, KeepsItsAspect) {
    const struct {
        const char *from, *wide, *high;
    } cases[] = {{"Inside", "75 0 50 100", "0 50 100 200"}, {"Around", "0 -150 200 400", "-25 0 150 300"}};
    for (const auto& each : cases) {
        SceneObject& root = Build(R"({"components": [{"type": "Engine.Rectangle", "sizeDelta": [200, 100]}],
            "children": [{"components": [{"type": "Engine.Rectangle"},
                                         {"type": "Engine.KeepAspect", "aspect": 0.5, "from": "$"}]}]})",
                                  {each.from});
        const Rectangle& child = *root.GetChildren()[0]->Get<Rectangle>();
        EXPECT_EQ(Within(child), each.wide);
        root.Get<Rectangle>()->SetSize({100, 300});
        EXPECT_EQ(Within(child), each.high);
    }
}

// Stretched's width is 0.7 of the parent's plus its sizeDelta, so setting a width and reading it
// back goes through sums that floats may round. Such a tiny difference must not count as a new
// size, or onResized would be raised for nothing.
TEST_F(LayoutTest, TheSameSizeAgainIsNoChange) {
    SceneObject& root = Build(R"({"components": [{"type": "Engine.Rectangle"}], "children": [
        {"name": "Stretched", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0.7, 1]}]},
        {"name": "Backdrop", "components": [{"type": "Engine.Rectangle"},
                                            {"type": "Engine.KeepAspect", "aspect": 1.7778, "from": "Around"}]}]})");
    int resized = 0;
    for (const auto& child : root.GetChildren()) child->Get<Rectangle>()->onResized.Add([&] { ++resized; });
    for (float width = 200; width < 3840; ++width) {
        const auto setSizes = [&] {
            const Vector2 size{width / 1.37f, (4000 - width) / 1.37f};
            root.Get<Rectangle>()->SetSize(size);
            root.Find("Stretched")->Get<Rectangle>()->SetSize(size * 0.9f);
        };
        // The first call may resize both children and isn't counted; the second, with the very
        // same numbers, has to stay silent.
        setSizes();
        resized = 0;
        setSizes();
        ASSERT_EQ(resized, 0) << width;
    }
}
