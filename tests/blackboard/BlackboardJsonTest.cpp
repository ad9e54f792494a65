/*
 * Checks how JSON answers become typed blackboard variables under a named schema, and how values
 * are written back as JSON. Schemas and the current naming strategy are static state of
 * BlackboardJson, so the fixture sets the strategy before a test and resets it afterwards. A
 * fixture test loads a schema, reads an answer into root and looks at the result by path, while
 * the writer test at the end needs neither a schema nor a board.
 */
#include <gtest/gtest.h>

#include "Boards.h"
#include "blackboard/json/BlackboardJson.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

TEST(SnakeToCamelCaseNamingStrategy, NamesJsonMembers) {
    const SnakeToCamelCaseNamingStrategy naming;
    // An underscore goes before a capital that follows a small letter, and a run of capitals stays
    // together: bonusID gives bonus_id. A name that starts with a capital, such as GameId, is left
    // alone.
    const std::pair<const char*, const char*> names[] = {
        {"", ""},
        {"a", "a"},
        {"uid", "uid"},
        {"extraBetPerTicket", "extra_bet_per_ticket"},
        {"GameId", "GameId"},
        {"bonusID", "bonus_id"},
        {"aBC", "a_bc"},
        {"größeÄ", "größe_ä"},
    };
    for (const auto& [name, json] : names) {
        EXPECT_EQ(naming.ToJsonPropertyName(name), json);
        EXPECT_EQ(naming.ToBlackboardPropertyName(name), name);
    }
}

struct BlackboardJsonTest : testing::Test {
    BlackboardJsonTest() {
        BlackboardJson::SetCurrentNamingStrategy(std::make_shared<SnakeToCamelCaseNamingStrategy>());
    }
    ~BlackboardJsonTest() override {
        BlackboardJson::UnloadVolatilitySchema();
        BlackboardJson::SetCurrentNamingStrategy(nullptr);
    }

    // Replaces the schema "T" by an object of these properties.
    static void Load(const std::string& properties, const std::string& more = "") {
        // Unloading first lets each call define "T" afresh. The text in more goes behind the first
        // schema inside the same array, so it has to begin with a comma.
        BlackboardJson::UnloadVolatilitySchema();
        BlackboardJson::LoadSchema(
            R"([{"name": "T", "schema": {"type": "object", "properties": {)" + properties + "}}}" + more + "]", true);
    }
    void Read(std::string_view json) { BlackboardJson::DeserializeObject(root, json, "T"); }
    std::string At(std::string_view path) { return FindValue(root, path).Text(); }

    Boards boards;
    Blackboard* const root = CreateBlackboard("Root");
};

TEST_F(BlackboardJsonTest, WritesEachKindOfValue) {
    struct Case {
        const char* schema;
        const char* json;  // the member, or none
        const char* text;
        const Type& type;
    };
    // Numbers are rounded before the range check, so -128.4 is accepted as an sbyte. A half goes
    // to the even neighbour: 7.5 gives 8, but 6.5 gives 6. Text is trimmed and parsed, and an
    // absent member still yields a variable, here 0.
    const Case cases[] = {
        {R"("type": "int")", "7.5", "8", TypeOf<int>()},
        {R"("type": "int")", "6.5", "6", TypeOf<int>()},
        {R"("type": "int")", "\" 12 \"", "12", TypeOf<int>()},
        {R"("type": "int")", "true", "1", TypeOf<int>()},
        {R"("type": "int")", nullptr, "0", TypeOf<int>()},
        {R"("type": "sbyte")", "-128.4", "-128", TypeOf<int8_t>()},
        {R"("type": "long")", "-9223372036854775808", "-9223372036854775808", TypeOf<int64_t>()},
        {R"("type": "ulong")", "18446744073709551615", "18446744073709551615", TypeOf<uint64_t>()},
        {R"("type": "float")", "0.1", "0.1", TypeOf<float>()},
        {R"("type": "double")", "\"1e3\"", "1000", TypeOf<double>()},
        {R"("type": "bool")", "\"True\"", "true", TypeOf<bool>()},
        {R"("type": "bool")", "2", "true", TypeOf<bool>()},
        {R"("type": "string")", "\"a b\"", "a b", TypeOf<std::string>()},
        {R"("type": "string")", "null", "", TypeOf<std::string>()},
        {R"("type": "array", "items": {"type": "int"})", "[1, 2.5]", "[1,2]", TypeOf<List<int>>()},
        {R"("type": "map", "code": {"type": "int"}, "text": {"type": "string"})", R"({"5": "a", "7": "b"})",
         R"({"5":"a","7":"b"})", TypeOf<Dictionary<int, std::string>>()},
        {R"("type": "map", "code": {"type": "string"}, "text": {"type": "array", "items": {"type": "long"}})",
         R"({"x": [1]})", R"({"x":[1]})", TypeOf<Dictionary<std::string, List<int64_t>>>()},
        {R"("type": "map", "code": {"type": "long"}, "text": {"type": "array", "items": {"type": "int"}})",
         R"({"9": [1]})", R"({"9":[1]})", TypeOf<Dictionary<int64_t, List<int>>>()},
    };
    for (const Case& each : cases) {
        Load(std::string(R"("someValue": {)") + each.schema + "}");
        Read(each.json ? std::string(R"({"some_value": )") + each.json + "}" : "{}");
        ASSERT_TRUE(root->GetVariable("someValue")) << each.schema;
        EXPECT_EQ(At("someValue"), each.text) << each.schema;
        EXPECT_EQ(&root->GetVariable("someValue")->GetType(), &each.type) << each.schema;
        // A variable keeps the type it was created with, so the next row needs an empty board.
        root->Clear();
    }
}

TEST_F(BlackboardJsonTest, TakesEveryPlainKeyAndTellsOfAnUnusualMap) {
    const CapturedLog told;
    Load(R"("map": {"type": "map", "code": {"type": "double"}, "text": {"type": "short"}})");
    // With no dictionary type for this pair, the entry becomes an object that holds 3 under the
    // name of its type, and the log names the pair.
    Read(R"({"map": {"0.5": 3}})");
    EXPECT_EQ(At("map"), R"({"0.5":{"short":3}})");
    EXPECT_TRUE(told.Has("no dictionary from double to short"));
}

TEST_F(BlackboardJsonTest, SkipsAMapWhoseKeysAreNotPlain) {
    Load(R"("map": {"type": "map", "code": {"type": "object"}, "text": {"type": "int"}}, "a": {"type": "int"})");
    Read(R"({"map": {"x": 1}, "a": 2})");
    EXPECT_FALSE(root->GetVariable("map"));
    EXPECT_EQ(At("a"), "2");
}

TEST_F(BlackboardJsonTest, WritesTrees) {
    // The {0} in a ref is filled with the discriminator's value: kind is 2, so data and rest use
    // Kind2. With inherit the members land on the board itself, which is why z is 4 on root while
    // data/z is 3. An unknown ref such as Nowhere creates no variable.
    Load(R"("info": {"type": "object", "properties": {"x": {"type": "int"}}},
            "wins": {"type": "array", "items": {"type": "object", "properties": {"x": {"type": "int"}}}},
            "deck": {"type": "array", "items": {"type": "array", "items": {"type": "int"}}},
            "byId": {"type": "map", "code": {"type": "int"}, "text": {"ref": "Plain"}},
            "kind": {"type": "int"},
            "data": {"ref": "Kind{0}", "discriminator": "kind"},
            "rest": {"ref": "Kind{0}", "discriminator": "kind", "inherit": true},
            "lost": {"ref": "Nowhere"})",
         R"(, {"name": "Plain", "schema": {"type": "object", "properties": {"y": {"type": "int"}}}}
            , {"name": "Kind2", "schema": {"type": "object", "properties": {"z": {"type": "int"}}}})");
    Read(R"({"info": {"x": 1}, "wins": [{"x": 1}, {"x": 2}, {}], "deck": [[1, 2], [3]],
             "by_id": {"5": {"y": 50}, "7": {"y": 70}}, "kind": 2, "data": {"z": 3}, "rest": {"z": 4}, "lost": {"z": 5}})");
    EXPECT_EQ(At("info/x"), "1");
    EXPECT_EQ(At("wins/1/x"), "2");
    EXPECT_EQ(At("wins/2/x"), "0");
    // An inner list has no name of its own, so it sits in a child board under "value".
    EXPECT_EQ(At("deck/0/value"), "[1,2]");
    const auto byId = root->GetValue<Dictionary<int, Ref<Blackboard>>>("byId");
    EXPECT_EQ(byId[7]->GetValue<int>("y"), 70);
    EXPECT_EQ(byId[7]->sceneObject->Path(), "Root/byId/7");
    EXPECT_EQ(At("data/z"), "3");
    EXPECT_EQ(At("z"), "4");
    EXPECT_FALSE(root->GetVariable("lost"));

    // What isn't mentioned stays in a child, lists are replaced, and other JSON than expected changes nothing.
    SetOrCreateValue(GetOrCreateBlackboard(root, "info"), "more", 9);
    // With no kind in this answer, no schema is found for data, so its z stays 3.
    Read(R"({"info": {"x": 2}, "wins": [], "deck": 5, "data": {"z": 6}})");
    EXPECT_EQ(At("info/more"), "9");
    EXPECT_TRUE(root->GetValue<BlackboardList>("wins").empty());
    EXPECT_EQ(At("deck/0/value"), "[1,2]");
    EXPECT_EQ(At("data/z"), "3") << "without its kind";
    boards.world.Frame(0.01);
    EXPECT_TRUE(root->sceneObject->Find("wins")->GetChildren().empty());
}

TEST_F(BlackboardJsonTest, RefusesBadAnswersWhole) {
    Load(
        R"("a": {"type": "int"}, "list": {"type": "array", "items": {"type": "object", "properties": {"b": {"type": "byte"}}}},
            "map": {"type": "map", "code": {"type": "int"}, "text": {"type": "object"}})");
    Read(R"({"a": 1, "list": [{"b": 5}]})");
    // In the first five answers a valid 2 comes before the fault, so the 1 still on the board
    // shows that nothing is written until the whole answer has been converted. The limits are
    // those of the target type: 256 is one too many for a byte, 2147483648 for an int.
    for (const char* bad : {R"({"a": 2, "list": [{"b": 5})", R"({"a": 2, "list": [{"b": 1}, {"b": 256}]})",
                            R"({"a": 2, "list": [{"b": "x"}]})", R"({"a": 2, "list": [{"b": {}}]})",
                            R"({"a": 2, "map": {"x": {}}})", R"({"a": 2147483648})", ""}) {
        EXPECT_THROW(Read(bad), std::runtime_error) << bad;
        EXPECT_EQ(At("a"), "1");
        EXPECT_EQ(At("list/0/b"), "5");
    }
    // An unknown schema name is no error here: the call returns and leaves the board unchanged.
    BlackboardJson::DeserializeObject(root, R"({"a": 2})", "NoSuchSchema");
    EXPECT_EQ(At("a"), "1");
}

TEST_F(BlackboardJsonTest, KeepsSchemasByNameUntilTheyAreUnloaded) {
    const auto schema = [](const char* name, const char* type) {
        return std::string(R"({"name": ")") + name +
               R"(", "schema": {"type": "object", "properties": {"v": {"type": ")" + type + R"("}}}})";
    };
    // A schema loaded with false outlasts unloading, and the first of its name wins, so the long
    // is ignored. One loaded with true hides it until the volatile schemas are unloaded. The
    // fixture unloads just those, so KeptForTest outlives this test and another test must not
    // reuse its name.
    BlackboardJson::LoadSchema(schema("KeptForTest", "int"), false);
    BlackboardJson::LoadSchema(schema("KeptForTest", "long"), false);
    const auto typeOf = [&] {
        root->Clear();
        BlackboardJson::DeserializeObject(root, "{}", "KeptForTest");
        return root->GetVariable("v")->GetType().Name();
    };
    EXPECT_EQ(typeOf(), "int");
    BlackboardJson::LoadSchema(schema("KeptForTest", "string"), true);
    EXPECT_EQ(typeOf(), "string");
    BlackboardJson::UnloadVolatilitySchema();
    EXPECT_EQ(typeOf(), "int");

    const std::string good = schema("Good", "int");
    // Text that is cut off, an unknown type, an array without items and a map without text are
    // refused. Good stands first in the last three, so the empty result means that not even the
    // valid part of a load is kept.
    for (const std::string& bad :
         {good.substr(0, 40), "[" + good + "," + schema("Bad", "integer") + "]",
          "[" + good + R"(, {"name": "Bad", "schema": {"type": "array"}}])",
          "[" + good + R"(, {"name": "Bad", "schema": {"type": "map", "code": {"type": "int"}}}])"}) {
        EXPECT_THROW(BlackboardJson::LoadSchema(bad, true), std::runtime_error) << bad;
        EXPECT_TRUE(BlackboardJson::GetSchema(true).empty()) << bad;
    }
    // Entries without a text name are passed over instead of failing the load.
    BlackboardJson::LoadSchema(R"([{"name": 5, "schema": {}}, {"schema": {}}])", true);
    EXPECT_TRUE(BlackboardJson::GetSchema(true).empty());
}

namespace Test {

struct ChatEvent {
    RECORD(ChatEvent)
    std::string userId;
    int eventCount = 0;
};
DESCRIBE_RECORD(ChatEvent, FIELDS(userId, eventCount))

}

TEST(BlackboardJsonWriter, WritesCompactJsonWithTheNamesOfItsStrategy) {
    BlackboardJsonSerializerStrategy snake{std::make_shared<SnakeToCamelCaseNamingStrategy>()};
    const ::Test::ChatEvent event{"a\"b", 2};
    // Keys of a dictionary are data and stay as they are, so keptName survives, while the fields
    // of the record are renamed.
    const Dictionary<std::string, Value> data{{"keptName", List<Value>{1, int64_t{2}, 2.5, true, "x", Value()}},
                                              {"event", event}};
    EXPECT_EQ(BlackboardJson::SerializeObject(data, &snake),
              R"({"keptName":[1,2,2.5,true,"x",null],"event":{"user_id":"a\"b","event_count":2}})");
    EXPECT_EQ(BlackboardJson::SerializeObject(event), R"({"userId":"a\"b","eventCount":2})");
    EXPECT_EQ(BlackboardJson::SerializeObject(Value()), "null");
    // Both names come out as a_b, and an object with the same member twice is refused.
    EXPECT_THROW(BlackboardJson::SerializeObject(Members{{"aB", 1}, {"a_b", 2}}, &snake), std::runtime_error);
}
