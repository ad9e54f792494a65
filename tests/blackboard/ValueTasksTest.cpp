/*
 * Runs checks and actions on the main blackboard and compares their answers, or the text of the
 * variables they changed, with tables of expected results. The fixture seeds one variable for
 * nearly each kind of value, and a task reaches them by the paths in its fields. In the table of
 * actions the rows share variables, so their order is part of the test. Further tests cover a
 * check that wakes a graph when its variable changes, preferences stored under one key, and texts
 * filled in from a string table.
 */
#include <gtest/gtest.h>

#include "RunTask.h"
#include "core/graph/ManualGraphOwner.h"
#include "core/text/StringTable.h"
#include "graph/trees/TreeNode.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

struct ValueTasksTest : testing::Test, RunTask {
    ValueTasksTest() {
        SetOrCreateValue(&main, "number", 7);
        SetOrCreateValue(&main, "minus", -7);
        // 2^53 + 1, the first whole number that a double can't hold. A comparison by way of a
        // double would find it equal to 9007199254740992, and one of the checks asks just that.
        SetOrCreateValue(&main, "long", int64_t{9007199254740993});
        // The highest 32-bit unsigned number. Read as a signed int it would be -1 and no longer
        // greater than 1.
        SetOrCreateValue(&main, "unsigned", 4294967295u);
        // 0.04 and, in the next line, 0.06 away from 1: one inside and one outside of the
        // difference that the checks allow when no differenceThreshold is given.
        SetOrCreateValue(&main, "float", 1.04f);
        SetOrCreateValue(&main, "double", 1.06);
        SetOrCreateValue(&main, "flag", true);
        SetOrCreateValue(&main, "text", "abc");
        SetOrCreateValue(&main, "empty", "");
        SetOrCreateValue(&main, "mode", LogLevel::Error);
        SetOrCreateValue(&main, "levels", Dictionary<int64_t, std::string>{{5, "a"}, {9, "b"}});
        SetOrCreateValue(&main, "key", int64_t{9});
    }
};

}

TEST_F(ValueTasksTest, ChecksCompareValues) {
    struct Case {
        const char* task;
        const char* fields;
        // What the check has to answer. A false covers two things: a comparison that doesn't hold,
        // and a variable that is missing, as where "missing" is compared with false.
        bool answer;
    };
    // The remainder takes the sign of the number: 7 % 3 is 1 and -7 % 3 is -1, not 2. A mod of 0
    // leaves the number as it is, so 7 equals 7. CheckNull takes a path that leads nowhere for
    // null. The preferences aren't set yet, so their rows compare the default value.
    const Case cases[] = {
        {"CheckBoolean", R"("valueA": "flag")", true},
        {"CheckBoolean", R"("valueA": "missing", "valueB": false)", false},
        {"CheckInt32", R"("valueA": "number", "checkType": "GreaterThan", "valueB": 6)", true},
        {"CheckInt32", R"("valueA": "number", "checkType": 9, "valueB": 6)", true},
        {"CheckInt32", R"("valueA": "long", "valueB": 0)", false},
        {"CheckInt64", R"("valueA": "long", "valueB": 9007199254740992)", false},
        {"CheckUInt32", R"("valueA": "unsigned", "checkType": "GreaterThan", "valueB": 1)", true},
        {"CheckFloat", R"("valueA": "float", "valueB": 1)", true},
        {"CheckDouble", R"("valueA": "double", "valueB": 1)", false},
        {"CheckDouble", R"("valueA": "double", "valueB": 1, "differenceThreshold": 0.1)", true},
        {"CheckInt32Mod", R"("valueA": "number", "mod": 3, "valueB": 1)", true},
        {"CheckInt32Mod", R"("valueA": "minus", "mod": 3, "valueB": -1)", true},
        {"CheckInt32Mod", R"("valueA": "number", "mod": 0, "valueB": 7)", true},
        {"CheckString", R"("valueA": "text", "valueB": "abc")", true},
        {"CheckStringIsNullOrEmpty", R"("valueA": "empty")", true},
        {"CheckEnum", R"("valueA": "mode", "valueB": 2)", true},
        {"CheckEnum", R"("valueA": "lost", "valueB": 0)", false},
        {"CheckNull", R"("valueA": "a/b/c")", true},
        {"CheckNull", R"("valueA": "text")", false},
        {"CheckNullObject", R"("valueA": {"$": "missing"})", true},
        {"CheckNullObject", R"("valueA": {"$": "number"})", false},
        {"SimpleCheckInt32", R"("valueA": "number", "checkType": "LessThan", "valueB": "minus")", false},
        {"SimpleCheckString", R"("valueA": "text", "valueB": "text")", true},
        {"SimpleCheckDictionaryLongKey", R"("valueA": "levels", "valueB": "key")", true},
        {"SimpleCheckDictionaryLongKey", R"("valueA": "levels", "valueB": "long")", false},
        {"CheckHasMysteryReward", R"("valueA": "rewards")", false},
        {"CheckBooleanPlayerPrefs", R"("valueA": "k", "defaultValue": false, "valueB": false)", true},
        {"CheckIntPlayerPrefs", R"("valueA": "k", "defaultValue": 3, "checkType": "GreaterOrEqualTo", "valueB": 3)",
         true},
        {"CheckStringPlayerPrefs", R"("valueA": "k", "defaultValue": "x", "valueB": "y")", false},
    };
    // The task and its fields go into the message, since the line alone wouldn't tell which row
    // failed.
    for (const Case& each : cases) EXPECT_EQ(Check(each.task, each.fields), each.answer) << each.task << each.fields;
    EXPECT_TRUE(boards.log.Has("[Blackboard](Main) Null variable founded in lost"));
    // The function fills one blackboard for each number, so only the last of three rewards is
    // random. One is enough for the check, which was false while the list was missing.
    SetOrCreateList(&main, "rewards", List<int>{0, 0, 1},
                    [](Blackboard& b, int random) { SetOrCreateValue(&b, "isFromRandom", random == 1); });
    EXPECT_EQ(Check("CheckHasMysteryReward", R"("valueA": "rewards")"), true);
    // The description is built from the fields alone: neither n nor b is on the board. A plain
    // path stands as it is, while a bound variable gets a $.
    EXPECT_EQ(Read<ConditionTask>("CheckInt32Mod", R"("valueA": "n", "mod": 3, "valueB": {"$": "b"})")->info(),
              "(n % 3)  ==  $b");
}

TEST_F(ValueTasksTest, AWatchedVariableWakesItsGraph) {
    BehaviourTree tree;
    Content content("tree.json");
    // The tree counts its own updates: each adds 1 to "updates" on the board of its owner.
    tree.Load(R"({"root": {"type": "ActionNode", "action": {"type": "RedoDoror.Tasks.Actions.SetInt32",
                  "valueA": "updates", "Operation": "Add", "valueB": 1}}})",
              content);
    SceneObject& watcher = SceneObject::Create("Watcher");
    Blackboard& local = watcher.Add<BlackboardHolder>().GetBlackboard();
    auto& graph = watcher.Add<GraphOwner>([&](GraphOwner& added) { added.graph = &tree; });
    watcher.Add<ManualGraphOwner>();
    // Three frames, so that a graph that ran in each of them would add 3. Next to a
    // ManualGraphOwner it runs once as it starts and then only when woken.
    const auto updates = [&] {
        for (int i = 0; i < 3; ++i) boards.world.Frame(0.1);
        return local.GetValue<int>("updates");
    };
    // The leading slash leads to the main board, though the check is given the local one. A path
    // without it, such as "updates", stays local.
    const auto watch = Read<ConditionTask>("AutoUpdateCheckInt32", R"("valueA": "/number", "valueB": 8)");
    // The watch lasts from Enable to Disable. The first change of "number" falls in between and
    // adds one update, the second comes after it and adds none.
    watch->Enable(&graph, &local);
    EXPECT_EQ(updates(), 1) << "as it starts";
    EXPECT_FALSE(watch->Check(&graph, &local));
    SetOrCreateValue(&main, "number", 8);
    EXPECT_TRUE(watch->Check(&graph, &local));
    EXPECT_EQ(updates(), 2);
    watch->Disable();
    SetOrCreateValue(&main, "number", 9);
    EXPECT_EQ(updates(), 2);
}

TEST_F(ValueTasksTest, ActionsChangeValues) {
    // The rows run from top to bottom on the same variables. "a" goes from nothing to -1, to the
    // lowest int, by one less around to the highest, and to 0 by the division; the last row needs
    // that 0. "number" goes from 7 to 49, to 0 and to 5. A row put in between or moved changes
    // what the later ones find.
    struct Case {
        const char* task;
        const char* fields;
        const char* path;
        // The variable as text after the row, which lets numbers, lists and vectors share one
        // table.
        const char* after;
    };
    // Each character of a delimiter splits by itself: "new" cut at e and w gives "n" and two empty
    // parts. With "·ü" it has to be whole characters, as ü shares its first UTF-8 byte with é and
    // è, and a split by bytes would cut these apart. A clamp with min above max gives min. Repeat
    // between 1 and 4 has a length of 3: 0 is one below the start, so it comes out as 3.
    const Case cases[] = {
        {"SetInt32", R"("valueA": "a", "Operation": "Subtract", "valueB": 1)", "a", "-1"},
        {"SetInt32", R"("valueA": "a", "valueB": -2147483648)", "a", "-2147483648"},
        {"SetInt32", R"("valueA": "a", "Operation": "Subtract", "valueB": 1)", "a", "2147483647"},
        {"SetInt32", R"("valueA": "a", "Operation": "Divide", "valueB": 0)", "a", "0"},
        {"SetUInt64", R"("valueA": "u", "Operation": "Add", "valueB": 5)", "u", "5"},
        {"SetIntModulo", R"("valueA": "minus", "valueB": 3)", "minus", "-1"},
        {"SetIntPower", R"("valueA": "number", "valueB": 2)", "number", "49"},
        {"SetIntPower", R"("valueA": "number", "valueB": -1)", "number", "0"},
        {"ClampInt32", R"("valueA": "number", "min": 5, "max": 1)", "number", "5"},
        {"SetBoolean", R"("valueA": "new", "setTo": "Toggle")", "new", "true"},
        {"SetString", R"("valueA": "text", "valueB": "new")", "text", "new"},
        {"SetEnum", R"("valueA": "mode", "valueB": 1)", "mode", "1"},
        {"SetList", R"("valueA": "list", "valueB": {"List<int>": [1, 2]})", "list", "[1,2]"},
        {"SetInt32List", R"("valueA": "list", "Operation": "Multiply", "valueB": 3)", "list", "[3,6]"},
        {"SetStringToLong", R"("valueA": "l", "valueB": " -42 ")", "l", "-42"},
        {"SetLongToString", R"("valueA": "s", "valueB": -42)", "s", "-42"},
        {"SplitString", R"("valueA": "text", "delimiter": "ew", "valueB": {"$": "parts"})", "parts", R"(["n","",""])"},
        {"SetString", R"("valueA": "text", "valueB": "é·è")", "text", "é·è"},
        {"SplitString", R"("valueA": "text", "delimiter": "·ü", "valueB": {"$": "parts"})", "parts", R"(["é","è"])"},
        {"GetMaxOrMinInt64", R"("valueA": "long", "valueB": "one", "saveAs": {"$": "most"})", "most",
         "9007199254740993"},
        {"GetMaxOrMinInt32", R"("valueA": "a", "valueB": "b", "operation": "Min", "saveAs": {"$": "b2"})", "b2", "0"},
        {"ComposeVector2", R"("x": 1, "y": 2.5, "saveAs": {"$": "v"})", "v", "(1, 2.5)"},
        {"ClampInt", R"("value": {"$": "a"}, "Operation": "Repeat", "minValue": 1, "maxValue": 4)", "a", "3"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(Do(each.task, each.fields), Status::Success) << each.task << each.fields;
        EXPECT_EQ(At(each.path), each.after) << each.task << each.fields;
    }
    // Unlike the rows above, these must fail: a variable that isn't there, one of another type,
    // and a text with something behind its number. The last leaves "l" at -42 and doesn't take the
    // 4.
    EXPECT_EQ(Do("SetUInt32", R"("valueA": "x", "valueB": 1)"), Status::Failure);
    EXPECT_EQ(boards.log.lines.back().text, "[Blackboard] Null variableA founded in xin Main");
    EXPECT_EQ(Do("SetInt64", R"("valueA": "text", "valueB": 1)"), Status::Failure);
    EXPECT_EQ(Do("SetStringToLong", R"("valueA": "l", "valueB": "4x")"), Status::Failure);
    EXPECT_EQ(At("l"), "-42");
}

TEST_F(ValueTasksTest, PreferencesChange) {
    // Reads the preference into "out" and removes that variable again, so that a task that writes
    // nothing can't pass with the text of the call before.
    const auto get = [&](const char* task, const char* other) {
        Do(task, fmt::format(R"("valueA": "key", "defaultValue": {}, "saveAs": {{"$": "out"}})", other));
        const std::string text = At("out");
        DestroyBlackboard(&main, "out");
        return text;
    };
    EXPECT_EQ(get("GetIntPlayerPrefs", "5"), "5");
    // The key isn't set, so the toggle starts from the default false and stores true.
    Do("SetBooleanPlayerPrefs", R"("valueA": "key", "defaultValue": false, "setTo": "Toggle")");
    EXPECT_EQ(get("GetBooleanPlayerPrefs", "false"), "true");
    // The stored true counts as 1, and 1 + 4 = 5. The steps of this test share one key on purpose.
    Do("SetIntPlayerPrefs", R"("valueA": "key", "Operation": "Add", "valueB": 4)");
    EXPECT_EQ(get("GetIntPlayerPrefs", "0"), "5");
    Do("SetIntPlayerPrefs", R"("valueA": "key", "Operation": "Divide", "valueB": 0)");
    // The 0 is the stored result of the division; the default 9 would show that the key had been
    // lost.
    EXPECT_EQ(get("GetIntPlayerPrefs", "9"), "0");
    // A text may take the place of a number under the same key.
    Do("SetStringPlayerPrefs", R"("valueA": "key", "valueB": "text")");
    EXPECT_EQ(get("GetStringPlayerPrefs", "\"\""), "text");
}

TEST_F(ValueTasksTest, TextsComeFromStringTables) {
    auto& holder = SceneObject::Create("Texts").Add<BlackboardHolder>();
    // The table finds its texts in the blackboard of the holder, so the holder has to be there
    // first.
    SceneObject::Create("Tables").Add<StringTable>([&](StringTable& table) { table.globalBlackboard = &holder; });
    SetOrCreateValue(&holder.GetBlackboard(), "WIN", "{0} wins {1}");
    // The arguments are paths of variables, not texts: {0} becomes "abc" and {1} becomes 7.
    const char* const win = R"("key": "WIN", "arg1": "text", "arg2": "number", "saveAs": {"$": "out"})";
    EXPECT_EQ(Do("SetString2", win), Status::Success);
    EXPECT_EQ(At("out"), "abc wins 7");
    // One missing argument fails the whole task, and "out" keeps its text; no half-filled text is
    // written.
    EXPECT_EQ(Do("SetString2", R"("key": "WIN", "arg1": "text", "arg2": "lost", "saveAs": {"$": "out"})"),
              Status::Failure);
    EXPECT_EQ(At("out"), "abc wins 7");
    EXPECT_EQ(Do("SetString1", R"("key": "NONE", "arg1": "text", "saveAs": {"$": "out"})"), Status::Failure);
    // Without arguments the text is taken as it stands, placeholders included.
    EXPECT_EQ(Do("_SetString", R"("key": "WIN", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(At("out"), "{0} wins {1}");
    // No key here: the variable itself is turned into text.
    EXPECT_EQ(Do("SetString0", R"("arg0": "number", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(At("out"), "7");
    // The description shows the paths of the arguments, not their present values.
    EXPECT_EQ(Read<ActionTask>("SetString2", win)->info(), "$out = (Global)WIN(text, number)");
}
