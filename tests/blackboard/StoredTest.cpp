/*
 * Checks data that is kept in components and assets: a shared component found by its type,
 * dictionaries read from lists of keys and values, a blackboard that lives in an asset, players
 * looked up by place or name, and a blackboard tree turned into nested dictionaries. Lookups that
 * find nothing give nullptr, and lists that do not pair leave an empty dictionary and a log line.
 */
#include <gtest/gtest.h>

#include "Boards.h"
#include "blackboard/stored/ActionListPlayerCollection.h"
#include "blackboard/stored/SharedDataAsset.h"
#include "engine/content/SceneFile.h"
#include "spare/blackboard/BlackboardAsset.h"
#include "spare/blackboard/BlackboardSerializer.h"
#include "spare/blackboard/SerializedDictionary.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace Test {

// Passes itself to its base, so that Instance gives an Album. The two fields use different
// dictionary types, whose complaints about unpaired lists are worded differently.
class Album : public SharedDataAsset<Album> {
    OBJECT(Album)
    SerializedDictionary<std::string, int> cards;
    SerializableDictionary<std::string, int> others;
};
DESCRIBE(Album, Component, FIELDS(cards, others))

}

TEST(SharedDataAsset, IsTheFirstOneFound) {
    Boards boards;
    EXPECT_EQ(::Test::Album::Instance(), nullptr);
    auto* const first = &SceneObject::Create("A").Add<::Test::Album>();
    auto* const second = &SceneObject::Create("B").Add<::Test::Album>();
    EXPECT_EQ(::Test::Album::Instance(), first);
    Destroy(*first);
    // The destroyed album has left the search once a frame has passed, and the next one takes its
    // place.
    boards.world.Frame(0.01);
    EXPECT_EQ(::Test::Album::Instance(), second);
    EXPECT_TRUE(boards.log.lines.empty());
}

TEST(SerializedDictionary, RefusesWhatDoesNotPair) {
    Boards boards;
    // Builds a whole object, since the dictionary is filled as content sets the fields of a
    // component. The album belongs to that object.
    const auto read = [](const char* cards) {
        Content content("album.json");
        const std::string json = std::string(R"({"components": [{"type": "Test.Album", )") + cards + "}]}";
        return BuildSceneObject(Json::Parse(json), nullptr, content).Get<::Test::Album>();
    };
    ::Test::Album* const album = read(R"("cards": {"keys": ["a", "b"], "values": [1, 2]})");
    ASSERT_TRUE(album->cards.Find("b"));
    EXPECT_EQ(*album->cards.Find("b"), 2);
    EXPECT_TRUE(boards.log.lines.empty());

    // One value is missing, and even the pair a and 1 is dropped: a dictionary is read whole or
    // left empty.
    EXPECT_EQ(read(R"("cards": {"keys": ["a", "b"], "values": [1]})")->cards.size(), 0u);
    EXPECT_TRUE(
        boards.log.Has("there are 2 keys and 1 values after deserialization. Make sure that both key and "
                       "value types are serializable."));
    read(R"("others": {"keys": ["a", "b"], "values": [1]})");
    EXPECT_TRUE(boards.log.Has("there are 2 keys and 1 after deserialization. "));
    // A key given twice also leaves the dictionary empty, with neither value winning.
    EXPECT_EQ(read(R"("cards": {"keys": ["a", "a"], "values": [1, 2]})")->cards.size(), 0u);
    EXPECT_TRUE(boards.log.Has("the key \"a\" is there twice"));
}

TEST(BlackboardAsset, HasANameAndTellsOfItsVariables) {
    BlackboardAsset asset;
    CapturedLog log;
    Content content("bonus.json");
    asset.name = "Bonus";
    // A bare 3 becomes an int; a long has to say so with its type.
    asset.Load(R"({"variables": {"credit": {"long": 5}, "turns": 3}})", content);
    EXPECT_EQ(asset.GetName(), "Bonus_BB");
    EXPECT_EQ(asset.GetBlackboard().GetValue<int64_t>("credit"), 5);
    EXPECT_EQ(asset.GetBlackboard().GetValue<int>("turns"), 3);
    std::vector<Variable*> added;
    asset.onVariableAdded.Add([&](Variable* variable) { added.push_back(variable); });
    // turns is already there from Load, yet listeners are told, once, and get the variable that is
    // returned.
    Variable* const turns = asset.AddVariable("turns", TypeOf<int>());
    EXPECT_EQ(added, std::vector{turns});
    EXPECT_EQ(GetOrCreateBlackboard(&asset.GetBlackboard(), "child"), nullptr);
}

TEST(ActionListPlayerCollection, FindsPlayersByPlaceAndName) {
    Boards boards;
    std::vector<Ref<ActionListPlayer>> players;
    for (const char* name : {"Spin", "Stop", "Spin"})
        players.emplace_back(&SceneObject::Create(name).Add<ActionListPlayer>());
    const auto& collection = SceneObject::Create("Reel").Add<ActionListPlayerCollection>(
        [&](ActionListPlayerCollection& added) { added.actionListPlayers = players; });
    // Two players are called Spin, and the one later in the list is found.
    EXPECT_EQ(collection.FindActionListPlayer("Spin"), players[2]);
    EXPECT_EQ(collection.GetActionListPlayer(0), players[0]);
    EXPECT_EQ(collection.GetActionListPlayer(3), nullptr);
    EXPECT_EQ(collection.FindActionListPlayer("Slow"), nullptr);
}

TEST(BlackboardSerializer, TurnsATreeIntoPlainData) {
    Boards boards;
    Blackboard *const root = CreateBlackboard("Root"), *const above = CreateBlackboard("Above");
    const List<int> numbers{1, 2};
    SetOrCreateValue(root, "a", 3);
    SetOrCreateValue(root, "b", "text");
    SetOrCreateValue(GetOrCreateBlackboard(root, "c"), "d", true);
    SetOrCreateList(root, "e", numbers, [](Blackboard& b, int v) { SetOrCreateValue(&b, "v", v); });
    // Refers back up to the root, which would go round for ever if it were followed. References to
    // blackboards that aren't children of their holder come out as the text Incorrect Path.
    SetOrCreateValue(GetOrCreateBlackboard(root, "c"), "parent", root);
    SetOrCreateValue(root, "other", above);
    SetOrCreateValue(root, "numbers", numbers);
    SetOrCreateValue(root, "nested", List<List<int>>{numbers});
    SetOrCreateValue(root, "empty", List<int>::Empty());
    SetOrCreateValue(root, "place", Vector3(1, 2, 3));
    SetOrCreateValue(root, "byNumber", Dictionary<int, std::string>{{5, "five"}});
    SetOrCreateValue(root, "byBoard", Dictionary<int, Ref<Blackboard>>{{5, above}});

    const auto data = BlackboardSerializer::Deserialize(*root);
    using Data = Dictionary<std::string, Value>;
    const auto at = [](const Value& value, const char* key) { return value.As<Data>()->Find(key)->Text(); };
    EXPECT_EQ(data.begin()->first, "a");
    EXPECT_EQ(data["a"], Value(3));
    EXPECT_EQ(data["b"], Value("text"));
    EXPECT_EQ(at(data["c"], "d"), "true");
    EXPECT_EQ(at(data["c"], "parent"), "Incorrect Path");
    EXPECT_EQ(data["other"], Value("Incorrect Path"));
    EXPECT_EQ(at((*data["e"].As<List<Value>>())[1], "v"), "2");
    // A list of plain numbers is kept as it is, while a list of lists or of blackboards becomes a
    // list of values.
    EXPECT_EQ(data["numbers"], Value(numbers));
    EXPECT_EQ((*data["nested"].As<List<Value>>())[0], Value(numbers));
    // Keys turn into text, so the int 5 is looked up as "5".
    EXPECT_EQ(at(data["byNumber"], "5"), "five");
    EXPECT_EQ(at(data["byBoard"], "5"), "Incorrect Path");
    for (const char* none : {"empty", "place"}) EXPECT_TRUE(data[none].IsNone()) << none;
}
