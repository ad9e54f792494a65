/*
 * Checks assets that hold one typed value and tell their listeners when it changes. The tests load
 * them from JSON, change them directly, and also bind one to a scene object, whose component then
 * passes the value and the outcome of a comparison on to Follower. Small asset sources stand in
 * for real content and return the same asset whatever name is asked for. Two further kinds get
 * their value elsewhere: one from the screen's size, one from a text file.
 */
#include <gtest/gtest.h>

#include "core/variables/VariableAsset.h"
#include "engine/app/Screen.h"
#include "engine/content/SceneFile.h"
#include "engine/object/World.h"

using namespace RedoDoror;

namespace Test {

class Follower : public Component {
    OBJECT(Follower)

    void Hear(int value) { heard += std::to_string(value) + " "; }
    void HearTrue() { heard += "yes "; }
    void HearFalse() { heard += "no "; }
    // Empties the record as it returns it, so the next check sees just what came after this one.
    std::string Heard() { return std::exchange(heard, ""); }

private:
    std::string heard;
};
DESCRIBE(Follower, Component, OPERATIONS(Hear, HearTrue, HearFalse))

}

using namespace Test;

TEST(VariableAsset, TellsOfNewValuesUnlessProtected) {
    VariableInt variable;
    Content content("variable");
    variable.Load(R"({"overridenValue": 5})", content);
    int told = 0;
    variable.onValueChanged.Add([&](VariableAsset& asset) { told += asset.GetObjectValue().To<int>(); });
    variable.SetValue(5);
    // Setting the value it already has tells nobody.
    EXPECT_EQ(told, 0);
    // The type has to match exactly: a 64-bit 6 is refused where a plain int 6 is taken.
    EXPECT_THROW(variable.SetObjectValue(int64_t{6}), std::invalid_argument);
    variable.SetObjectValue(6);
    EXPECT_EQ(told, 6);
    variable.isProtected = true;
    variable.SetValue(7);
    EXPECT_EQ(variable.GetValue(), 6);
    variable.Dispatch(8);
    // Protection stops SetValue but not Dispatch: the listener reads 8 while it is told, and 6 + 8
    // = 14.
    EXPECT_EQ(told, 14);
    EXPECT_THROW(variable.Dispatch(List<int>()), std::invalid_argument);
    VariableVoid nothing;
    nothing.SetObjectValue(5);
    // A variable without a value accepts the call and stays empty.
    EXPECT_TRUE(nothing.GetObjectValue().IsNone());

    VariableLongList list;
    list.Load(R"({"overridenValue": [1, 2]})", content);
    list.onValueChanged.Add([&](VariableAsset&) { told = 0; });
    list.SetItem(1, 2);
    // The item at index 1 was 2 already, so the listener has not run and told is still 14.
    EXPECT_EQ(told, 14);
    list.SetItem(1, 3);
    EXPECT_EQ(told, 0);
    EXPECT_EQ(content.GetFaults(), 0);
}

TEST(VariableAsset, PropertiesBringValuesToAScene) {
    World world;
    VariableInt variable;
    variable.value = 2;
    struct Source : AssetSource {
        Asset* Load(const Class&, std::string_view) override { return asset; }
        Asset* asset;
    } source;
    // The pointer has no value of its own at first, so it must be set before the scene object is
    // built and asks for "x".
    source.asset = &variable;
    Content content("scene", &source);
    SceneObject& object = BuildSceneObject(Json::Parse(R"({"name": "A", "components": [{"type": "Test.Follower"},
        {"type": "RedoDoror.IntCompareProperty", "variable": "x", "enableAction": "EnableBehaviour",
         "checkType": "LessOrEqualTo", "compare": 3, "onValueChanged": [{"target": ".", "call": "Hear"}],
         "onTrue": [{"target": ".", "call": "HearTrue"}], "onFalse": [{"target": ".", "call": "HearFalse"}]}]})"),
                                           nullptr, content);
    EXPECT_EQ(content.GetFaults(), 0);
    Follower& follower = *object.Get<Follower>();
    world.Frame(0.01);
    // Being enabled reports the present value without a change: first the value, then the
    // comparison, here 2 <= 3.
    EXPECT_EQ(follower.Heard(), "2 yes ");
    variable.SetValue(4);
    EXPECT_EQ(follower.Heard(), "4 no ");
    object.SetActive(false);
    variable.SetValue(3);
    // While the object is inactive the change goes unheard; enabling it again reports the value it
    // finds then.
    EXPECT_EQ(follower.Heard(), "");
    object.SetActive(true);
    EXPECT_EQ(follower.Heard(), "3 yes ");
}

TEST(VariableAsset, TheAspectIsTheScreens) {
    // The screen is shared by the whole program, so a copy is kept and put back at the end.
    const Screen before = Screen::Current();
    Content content("aspect");
    const auto wide = Class::Find("RedoDoror.VariableAspectRatioChecker")->create();
    static_cast<VariableAsset&>(*wide).Load(R"({"checkType": "GreaterThan", "ratio": 1.5})", content);
    const auto isWide = [&](int width, int height) {
        Screen::Current().width = width;
        Screen::Current().height = height;
        return static_cast<VariableAsset&>(*wide).GetObjectValue().To<bool>();
    };
    // The ratio is worked out anew at each read: 1920 / 1080 is about 1.78, above 1.5, and 1024 /
    // 768 is about 1.33, below it.
    EXPECT_TRUE(isWide(1920, 1080));
    EXPECT_FALSE(isWide(1024, 768));
    Screen::Current() = before;
}

TEST(VariableAsset, ReadsItsValueFromAText) {
    struct Source : AssetSource {
        Asset* Load(const Class&, std::string_view) override { return &file; }
        RawFile file;
    } source;
    Content content("variable", &source);
    JsonVariableIntList2 lines;
    source.file.data = "[[0, 1], [2]]";
    lines.Load(R"({"json": "Lines"})", content);
    source.file.data = "[[0, ";
    EXPECT_THROW(lines.Load(R"({"json": "Lines"})", content), Json::ParseError);
    // The failed load has thrown before replacing anything, so the lists from the first text are
    // still there.
    EXPECT_EQ(lines.GetObjectValue().Text(), "[[0,1],[2]]");
}
