/*
 * Builds blackboard tasks from JSON text, executes them on one board and checks both the status
 * and what the board holds afterwards. A test seeds variables with SetValue, lets Run read and
 * execute a task that names them, and takes the results back with Get. Nothing is cleared between
 * runs within a test, so a result variable keeps its last value and later steps build on earlier
 * ones. The captured log tells a reported failure from a quiet one.
 */
#include <gtest/gtest.h>

#include "blackboard/BlackboardTree.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "graph/GraphOwner.h"

using namespace RedoDoror;

namespace {

// Runs tasks as graphs do, on one blackboard.
struct TypedTasksTest : testing::Test {
    // The fields come as the inside of a JSON object, without its braces, and are pasted behind
    // the type. Error also stands for JSON that the reader made no task of.
    Status Run(std::string_view type, std::string_view fields) {
        Content content("graph.json");
        Owned<ActionTask> task;
        const std::string json = fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}", {}}})", type, fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        return task ? task->Execute(&owner, &board) : Status::Error;
    }
    template <class T>
    T Get(std::string_view name) {
        return board.GetValue<T>(name);
    }

    World world;
    CapturedLog log;
    GraphOwner& owner = SceneObject::Create("B").Add<GraphOwner>();
    // Taken from the owner, so it has to be declared after it: members are built in this order.
    Blackboard& board = *owner.GetBlackboard();
};

}

TEST_F(TypedTasksTest, ReadValuesAndItemsByPath) {
    board.SetValue("credit", int64_t{7});
    board.SetValue("prizes", List<int>{10, 20, 30});
    EXPECT_EQ(Run("GetBlackboardValue<long>", R"("valueA": "credit", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(Get<int64_t>("out"), 7);
    // A 7 would fit an int, but the variable holds an int64_t. The stored type has to match, and
    // the miss is logged.
    EXPECT_EQ(Run("GetBlackboardValue<int>", R"("valueA": "credit", "saveAs": {"$": "none"})"), Status::Failure);
    EXPECT_EQ(log.lines.back().text, "[Blackboard](B) Null variable founded in credit");
    // The status is dropped and "item" isn't cleared, so a run that writes nothing gives the
    // result of the run before.
    const auto item = [&](int index, bool fromLast) {
        Run("GetBlackboardValueAtList<int>",
            fmt::format(R"("valueA": "prizes", "index": {}, "fromLast": {}, "saveAs": {{"$": "item"}})", index,
                        fromLast));
        return Get<int>("item");
    };
    EXPECT_EQ(item(0, false), 10);
    // Counted from the end of three items, index 0 is place 3 - 1 - 0 = 2 and index 2 is place 0.
    EXPECT_EQ(item(0, true), 30);
    EXPECT_EQ(item(2, true), 10);
    EXPECT_EQ(item(3, false), 10) << "never reads outside of the list";
    Run("GetBlackboardValueList<int>", R"("valueA": "prizes", "saveAs": {"$": "same"})");
    EXPECT_EQ(Get<List<int>>("same"), Get<List<int>>("prizes")) << "the list itself, not a copy";
}

TEST_F(TypedTasksTest, GatherAndFindAmongBlackboards) {
    for (const int value : {5, 7, 5}) {
        Blackboard* const record = BlackboardUtils::CreateBlackboard("record");
        record->SetValue("x", value);
        // No list is on the board at first; the first of these calls has to make it.
        BlackboardUtils::AddToBlackboardList(&board, "records", record);
    }
    Run("ExtractBlackboardList<int>", R"("targetList": "records", "key": "x", "saveAs": {"$": "all"})");
    EXPECT_EQ(*Get<List<int>>("all"), (std::vector{5, 7, 5}));
    const auto find = [&](std::string_view how) {
        Run("FindBlackboardList<int>",
            fmt::format(
                R"("targetList": "records", "key": "x", "compareType": "{}", "compare": 5, "saveAs": {{"$": "found"}})",
                how));
        const auto found = Get<Ref<Blackboard>>("found");
        return found ? found->GetValue<int>("x") : 0;
    };
    EXPECT_EQ(find("EqualTo"), 5);
    EXPECT_EQ(find("GreaterThan"), 7);
    // No record is below 5. As "found" still held the record with 7 from the call before, the 0
    // shows that a search without a hit clears the variable.
    EXPECT_EQ(find("LessThan"), 0);
}

TEST_F(TypedTasksTest, EditLists) {
    board.SetValue("list", List<int>{4, 8, 15, 16, 23});
    board.SetValue("cursor", 3);
    const auto move = [&](std::string_view operation, int by, bool repeat) {
        board.SetValue("cursor", 3);
        Run("SetListIndex<int>",
            fmt::format(
                R"("valueA": {{"$": "cursor"}}, "Operation": "{}", "valueB": {}, "list": {{"$": "list"}}, "repeat": {})",
                operation, by, repeat));
        return Get<int>("cursor");
    };
    // The list has places 0 to 4. From 3, adding 4 gives 7, which is held at the last place, 4;
    // with repeat it wraps to 7 - 5 = 2. Subtracting 4 gives -1, which is held at 0.
    EXPECT_EQ(move("Add", 4, false), 4);
    EXPECT_EQ(move("Add", 4, true), 2);
    EXPECT_EQ(move("Subtract", 4, false), 0);
    // -7 + 5 = -2, which is still outside of the list: with repeat on, a caller can't take the
    // cursor for a valid index.
    EXPECT_EQ(move("Set", -7, true), -2) << "wraps by one length only";
    // A division by zero gives 0 and doesn't throw.
    EXPECT_EQ(move("Divide", 0, false), 0);

    Run("PopFirst<int>", R"("list": {"$": "list"}, "saveAsValue": {"$": "first"})");
    EXPECT_EQ(Get<int>("first"), 4);
    Run("CopyList<int>", R"("valueA": "copy", "valueB": {"$": "list"})");
    // Both sides are the same list, so the task must not run after an end that moves as it
    // appends. Four items become eight, and the removal of place 1, the first 15, leaves seven.
    Run("AddListToList<int>", R"("listA": {"$": "copy"}, "listB": {"$": "copy"})");
    Run("RemoveElementAtFromList<int>", R"("targetList": {"$": "copy"}, "targetIndex": 1)");
    EXPECT_EQ(*Get<List<int>>("copy"), (std::vector{8, 16, 23, 8, 15, 16, 23}));
    // The edits of "copy" haven't reached "list", so CopyList makes a list of its own. Only the
    // popped 4 is gone.
    EXPECT_EQ(*Get<List<int>>("list"), (std::vector{8, 15, 16, 23}));
    Run("CreateOrClearList<int>", R"("targetList": {"$": "list"})");
    Run("GetListElementsCount<int>", R"("list": {"$": "list"}, "saveValue": {"$": "count"})");
    EXPECT_EQ(Get<int>("count"), 0);
    EXPECT_EQ(Run("CreateOrClearList<string>", R"("targetList": {"$": "new"})"), Status::Success);
    // An unknown name gets an empty list, which is not the same as none.
    EXPECT_FALSE(Get<List<std::string>>("new").IsNone());
}

TEST_F(TypedTasksTest, KeepTheTypesOfDictionaries) {
    // The first key is beyond 32 bits: cut to an int it would be another key. The 0 stored under 0
    // tells a found zero from a missing key, which fails.
    board.SetValue("perBet", Dictionary<int64_t, int>{{5000000000, 3}, {0, 0}});
    const auto read = [&](std::string_view type, int64_t key) {
        return Run(type, fmt::format(R"("valueA": "perBet", "key": {}, "saveAs": {{"$": "out"}})", key));
    };
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryLongKey<int>", 5000000000), Status::Success);
    EXPECT_EQ(Get<int>("out"), 3);
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryLongKey<int>", 0), Status::Success);
    EXPECT_EQ(Get<int>("out"), 0);
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryLongKey<int>", 1), Status::Failure);
    EXPECT_TRUE(log.lines.empty()) << "a missing key is no fault";
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryIntKey<int>", 0), Status::Failure);
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryLongKey<long>", 0), Status::Failure);
    // One line for the wrong type of key and one for the wrong type of value; the missing key
    // before them added none.
    EXPECT_EQ(log.lines.size(), 2u);
    Run("SetBlackboardValueAtDictionaryLongKey<int>", R"("destination": "perBet", "key": 1, "value": 9)");
    EXPECT_EQ(read("GetBlackboardValueAtDictionaryLongKey<int>", 1), Status::Success);
    EXPECT_EQ(Get<int>("out"), 9);
}

TEST_F(TypedTasksTest, TakeValuesOfAnyKind) {
    const auto mixed = List<Value>::Empty();
    mixed->push_back(Value(7));
    mixed->push_back(Value("seven"));
    board.SetValue("mixed", mixed);
    EXPECT_EQ(Run("CopyList<any>", R"("valueA": "copy", "valueB": {"$": "mixed"})"), Status::Success);
    EXPECT_TRUE(std::ranges::equal(Get<List<Value>>("copy"), mixed));
    // The task names no type for its result, so the variable is there as a double beforehand and
    // is read as one again.
    board.SetValue("floored", 0.0);
    EXPECT_EQ(Run("FloorDouble<any>", R"("targetValue": 2.5, "saveAs": {"$": "floored"})"), Status::Success);
    EXPECT_EQ(Get<double>("floored"), 2);
}

TEST_F(TypedTasksTest, ConvertNumbers) {
    const auto floor = [&](std::string_view type, std::string_view value) {
        return Run(fmt::format("FloorDouble<{}>", type),
                   fmt::format(R"("targetValue": {}, "saveAs": {{"$": "{}"}})", value, type));
    };
    // Floor goes down, not towards zero: -0.5 becomes -1. That is also why the same number fails
    // as a uint.
    EXPECT_EQ(floor("long", R"({"double": -0.5})"), Status::Success);
    EXPECT_EQ(Get<int64_t>("long"), -1);
    EXPECT_EQ(floor("long", R"({"string": "12.7"})"), Status::Success);
    EXPECT_EQ(Get<int64_t>("long"), 12);
    EXPECT_EQ(floor("uint", R"({"double": -0.5})"), Status::Failure);
    EXPECT_EQ(floor("int", R"({"double": 3e9})"), Status::Failure);
    EXPECT_EQ(floor("long", R"({"string": "many"})"), Status::Failure);
    // The text that is no number has left the earlier 12 in place.
    EXPECT_EQ(Get<int64_t>("long"), 12);
    const auto multiply = [&](int64_t number, std::string_view factor) {
        board.SetValue("bet", number);
        Run("MultiplierLong<double>",
            fmt::format(R"("longValue": "bet", "multiplierValue": {}, "saveAs": {{"$": "product"}})", factor));
        return Get<int64_t>("product");
    };
    EXPECT_EQ(multiply(1000, "1.5"), 1500);
    // 5 * 0.5 = 2.5 goes to 2, and 7 * 0.5 = 3.5 goes to 4.
    EXPECT_EQ(multiply(5, "0.5"), 2) << "halves go to the even neighbour";
    EXPECT_EQ(multiply(7, "0.5"), 4);
    // The 4 is what the call before left in "product".
    EXPECT_EQ(multiply(1, "1e30"), 4) << "a product out of range is refused";
}
