/*
 * Fills string tables and checks lookup, formatting, missing keys, additions from an asset and the
 * filter for bad words. The fixture gives a table to Global and Badword only, so that Content can
 * stand for a table that is not there. Texts go in through UpdateString and come out through
 * GetString, which either formats them or shows the key.
 */
#include <gtest/gtest.h>

#include "blackboard/Boards.h"
#include "core/text/FormatUtility.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "engine/content/SceneFile.h"
#include "engine/text/Format.h"

using namespace RedoDoror;
using namespace RedoDoror::StringTableUtils;

namespace {

struct StringTableTest : testing::Test {
    StringTableTest() {
        const auto add = [](const char* name) { return &SceneObject::Create(name).Add<BlackboardHolder>(); };
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = add("Global");
            table.badwordBlackboard = add("Badword");
        });
    }

    World world;
    CapturedLog log;
};

}

TEST_F(StringTableTest, LooksUpAndFormatsTexts) {
    UpdateString(StringTableType::Global, {{"WIN", "{1} wins {0:SimpleNumber}"}, {"BROKEN", "{"}});
    EXPECT_EQ(GetString(StringTableType::Global, "WIN"), "{1} wins {0:SimpleNumber}");
    // The provider is shared by the whole process, so the former one is put back below.
    const auto before = std::exchange(customProvider, [](const Value& value, std::string_view pattern) {
        return pattern == "SimpleNumber" ? FormatUtility::SimpleNumberFormat(value.To<int64_t>()) : value.Text();
    });
    // Starts as true to show that a successful lookup sets it to false.
    bool error = true;
    // {1} takes the second argument and {0} the first; 12399 is cut, not rounded, to 12.3K.
    EXPECT_EQ(GetString(StringTableType::Global, "WIN", {12'399, "Ann"}, &error), "Ann wins 12.3K");
    EXPECT_FALSE(error);
    // The text asks for a second argument that is not given, which throws instead of leaving a
    // gap.
    EXPECT_THROW(GetString(StringTableType::Global, "WIN", {1}), FormatError);
    EXPECT_THROW(GetString(StringTableType::Global, "BROKEN", {1}), FormatError);
    customProvider = before;
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(StringTableTest, AMissingTextShowsItsKey) {
    bool error = false;
    EXPECT_EQ(GetString(StringTableType::Global, "LOSE", {1}, &error), "<color=red>$LOSE</color>");
    EXPECT_TRUE(error);
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(log.lines[0].text, "[StringTable] Could not be found (Global) $LOSE");
    EXPECT_EQ(GetString(StringTableType::Content, "LOSE"), "<color=red>$LOSE</color>");
    // Two more lines, one for the missing table and one for the key.
    ASSERT_EQ(log.lines.size(), 3u);
    EXPECT_EQ(log.lines[1].text, "[StringTable] Could not be found table Content");
}

TEST_F(StringTableTest, AnAssetAddsWhatTheTableLacks) {
    StringTableObject table;
    table.stringTable = {{"A", "y"}, {"B", "z"}};
    UpdateString(StringTableType::Global, {{"A", "x"}});
    const Class& type = *Class::Find("RedoDoror.RegisterStringTable");
    // The fields are reached by name through the class, and set in the callback so that they are
    // there when the component registers the table.
    SceneObject::Create("Register").Add(type, [&](Component& component) {
        *static_cast<StringTableType*>(type.FindField("tableType")->at(&component)) = StringTableType::Global;
        *static_cast<Ref<StringTableObject>*>(type.FindField("table")->at(&component)) = &table;
    });
    // A was in the table already and keeps "x"; only B is taken from the asset.
    EXPECT_EQ(GetString(StringTableType::Global, "A") + GetString(StringTableType::Global, "B"), "xz");
    // Once registered, the asset answers with the text of the table, not with its own "y".
    EXPECT_EQ(*table.GetString("A"), "x");
    table.SetString("C", "w");
    // A name that is not a source is not added by setting its text; AddSource has to come first.
    EXPECT_FALSE(table.ExistsSource("C"));
    table.AddSource("C");
    table.SetString("C", "w");
    EXPECT_EQ(*table.GetString("C"), "w");
    table.RemoveSource("A");
    EXPECT_EQ(table.GetNames(), (std::vector<std::string>{"B", "C"}));
}

TEST_F(StringTableTest, BadWordsAreReplacedAsWholeWords) {
    const std::string text = "Bad badge, BAD idea, café";
    EXPECT_EQ(StringTable::BadWordFilter(text), text);
    UpdateString(StringTableType::Badword, {{"bad", "***"}, {"CAFÉ", "tea"}, {"idea", "${0}!"}});
    // Case does not matter, not even for É, "badge" is left alone, and ${0} stands for the word
    // that was found.
    EXPECT_EQ(StringTable::BadWordFilter(text), "*** badge, *** idea!, tea");
    UpdateString(StringTableType::Badword, {{"(", "x"}});
    // "(" is not a valid pattern, and then the whole text comes back as it was.
    EXPECT_EQ(StringTable::BadWordFilter(text), text) << "a broken word spoils them all";
}
