/*
 * Exercises the helpers that reach, create, remove and copy blackboard variables. A path starts at
 * main after "/", at content after "./" and otherwise at the board passed in, and leads on through
 * child boards and list indices. Child boards belong to scene objects, and destroyed ones are gone
 * after a frame, which is why tests run world.Frame before they count children.
 */
#include <gtest/gtest.h>

#include "Boards.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

TEST(BlackboardPath, LeadsFromItsRootThroughChildrenAndLists) {
    Boards boards;
    Blackboard* const local = CreateBlackboard("Local");
    SetOrCreateValue(GetOrCreateBlackboard(&boards.main, "me"), "credit", int64_t{500});
    SetOrCreateValue(GetOrCreateBlackboard(&boards.content, "game"), "turnCount", 3);
    for (int i = 0; i < 3; ++i)
        SetOrCreateValue(AddToBlackboardList(local, "list", CreateBlackboard("e")).back().Get(), "x", i);
    SetOrCreateValue(local, "a", 1);
    SetOrCreateValue(local, "gone", Ref<Blackboard>());

    EXPECT_EQ(FindValue<int64_t>("/me/credit"), 500);
    EXPECT_EQ(FindValue<int>(local, "./game/turnCount"), 3);
    EXPECT_EQ(FindValue<int>(local, "list/2/x"), 2);
    EXPECT_EQ(FindValue<int>(local, "list/ +1 /x"), 1);
    std::string_view name;
    // FindBlackboard stops at the board that holds the last part and puts that part in name. After
    // a trailing slash the part is empty, and the board is the list entry itself.
    EXPECT_EQ(FindBlackboard(local, "turnIndex", name), local);
    EXPECT_EQ(name, "turnIndex");
    EXPECT_EQ(FindBlackboard(local, "list/1/", name), local->GetValue<BlackboardList>("list")[1]);
    EXPECT_EQ(name, "");
    EXPECT_EQ(FindBlackboard(local, "", name), nullptr);
    EXPECT_EQ(FindVariable(nullptr, "a"), nullptr);
    EXPECT_EQ(FindVariable(nullptr, "a/b"), nullptr);
    EXPECT_TRUE(boards.log.lines.empty());

    // These paths break before their last part, apart from list/0, which names an entry but no
    // variable in it. FindOrCreateVariable doesn't fill such gaps: for ./game/none/x the missing
    // board none is reported and not made.
    const std::pair<const char*, const char*> failures[] = {
        {"../x", "[Blackboard] Null(..) blackboard variable founded in ../x"},
        {"gone/x", "[Blackboard] Null(gone) blackboard variable founded in gone/x"},
        {"./game/none/x", "[Blackboard] Null(none) blackboard variable founded in ./game/none/x"},
        {"././x", "[Blackboard] Null(.) blackboard variable founded in ././x"},
        {"list//x", "[Blackboard] IndexParseError() founded in list//x"},
        {"a/b", "[Blackboard] Unknown(a) blackboard founded in a/b"},
        {"list/0", "[Blackboard] ListIndexEmpty founded in list/0"},
        {"list/first/x", "[Blackboard] IndexParseError(first) founded in list/first/x"},
        {"list/3/x", "[Blackboard] IndexOutOfRange(3) founded in list/3/x"},
        {"list/-1/x", "[Blackboard] IndexOutOfRange(-1) founded in list/-1/x"},
    };
    for (const auto& [path, line] : failures) {
        boards.log.lines.clear();
        EXPECT_EQ(FindOrCreateVariable(local, path, TypeOf<int>()), nullptr);
        ASSERT_EQ(boards.log.lines.size(), 1u) << path;
        EXPECT_EQ(boards.log.lines[0].text, line);
    }
    boards.log.lines.clear();
    // Without the System filter the broken paths are silent, but FindValue still logs a value that
    // is missing at the end of a good path.
    boards.settings.logFilter = {};
    for (const auto& [path, line] : failures) EXPECT_EQ(FindVariable(local, path), nullptr);
    EXPECT_TRUE(boards.log.lines.empty());
    EXPECT_TRUE(FindValue(local, "missing").IsNone());
    EXPECT_TRUE(boards.log.Has("[Blackboard](Local) Null variable founded in missing"));
}

TEST(BlackboardValues, KeepTheirTypeAndTakePlainKeys) {
    Boards boards;
    Blackboard& main = boards.main;
    SetOrCreateValue(&main, "turnIndex", 4);
    SetOrCreateValue(&main, "turnIndex", 5);
    // An int64_t can't replace an int: the call changes nothing and the 5 stays.
    SetOrCreateValue(&main, "turnIndex", int64_t{6});
    EXPECT_FALSE(GetOrCreateVariable<int64_t>("/turnIndex"));
    EXPECT_EQ(FindValue<int>("/turnIndex"), 5);

    // SetOrCreateValue takes its name whole as a key, so this one contains the slash and the path
    // /me/tier doesn't lead to it. The true below asks GetOrCreateVariable for the same; without
    // it, a/b is a path through a board a that isn't there.
    SetOrCreateValue(&main, "me/tier", 1);
    EXPECT_FALSE(FindVariable<int>("/me/tier"));
    EXPECT_TRUE(GetOrCreateVariable<bool>(&main, "a/b", true));
    EXPECT_FALSE(GetOrCreateVariable<bool>(&main, "a/b"));

    const auto count = GetOrCreateVariable<int>("/turnCount");
    EXPECT_EQ(*count, 0);
    count.Set(7);
    EXPECT_EQ(FindVariable<int>("/turnCount").Or(1), 7);
    EXPECT_FALSE(FindVariable<bool>("/turnCount"));
    // Nothing is created on the way: content has no game, so the handle is empty and content stays
    // without variables.
    EXPECT_FALSE(GetOrCreateVariable<int>("./game/turnCount"));
    EXPECT_TRUE(boards.content.GetVariables().empty());

    // Naming int as the type doesn't convert the text "8"; the write is dropped.
    SetOrCreateValue(&main, "turnCount", "8", TypeOf<int>());
    EXPECT_EQ(*count, 7);
    SetOrCreateValue(&main, "panel", main.sceneObject);
    EXPECT_EQ(FindValue<Ref<SceneObject>>("/panel"), main.sceneObject);
    main.Clear();
    EXPECT_FALSE(count);
}

TEST(BlackboardTree, OwnsChildrenThroughTheirSceneObjects) {
    Boards boards;
    Blackboard* const root = CreateBlackboard("Root");
    Blackboard* const child = GetOrCreateBlackboard(root, "child");
    EXPECT_EQ(GetOrCreateBlackboard(root, "child"), child);
    EXPECT_EQ(child->sceneObject->GetParent(), root->sceneObject);
    const Ref<Blackboard> deep(GetOrCreateBlackboard(child, "deep"));
    SetOrCreateValue(root, "number", 1);
    EXPECT_EQ(GetOrCreateBlackboard(root, "number"), nullptr);
    DestroyBlackboard(root, "number");
    // The name is free at once, so the next line makes a new board, while the old child and the
    // deep below it are gone after the frame.
    DestroyBlackboard(root, "child");
    EXPECT_NE(GetOrCreateBlackboard(root, "child"), child);
    boards.world.Frame(0.01);
    EXPECT_FALSE(deep);
    EXPECT_EQ(root->sceneObject->GetChildren().size(), 1u);

    const SerializeToBB<int> write = [](Blackboard& b, int value) { SetOrCreateValue(&b, "v", value); };
    SetOrCreateList(root, "list", List<int>{1, 2, 3}, write);
    SetOrCreateList(root, "list", List<int>{4, 5}, write);
    // An empty list leaves the old one in place: 4 and 5 stay, and the board added below makes
    // three. Index 3 is then out of range and ignored, and removing index 0 leaves 5 and the added
    // board.
    SetOrCreateList(root, "list", List<int>(), write);
    // Still in the frame in which the first list was replaced.
    Blackboard* const added = CreateBlackboard("last");
    EXPECT_EQ(AddToBlackboardList(root, "list", added).size(), 3u);
    RemoveAtBlackboardList(root, "list", 3);
    RemoveAtBlackboardList(root, "list", 0);
    boards.world.Frame(0.01);
    EXPECT_EQ(FindValue<int>(root, "list/0/v"), 5);
    EXPECT_EQ(root->GetValue<BlackboardList>("list").size(), 2u);
    EXPECT_EQ(added->sceneObject->GetParent()->name, "list");
    EXPECT_EQ(added->sceneObject->GetIndex(), 1);

    ClearBlackboard(root);
    boards.world.Frame(0.01);
    EXPECT_TRUE(root->sceneObject->GetChildren().empty());
    EXPECT_TRUE(boards.log.lines.empty());
}

TEST(BlackboardTree, HoldsDictionariesAndWrappedLists) {
    Boards boards;
    Blackboard* const root = CreateBlackboard("Root");
    const SerializeToBB<int> write = [](Blackboard& b, int value) { SetOrCreateValue(&b, "x", value); };
    const Dictionary<std::string, List<int>> jackpots{{"abc", {1, 2}}, {"d", {}}};
    // WrapAnonymousList puts each list in a child board under "value", so the 2 is reached by
    // dict/abc/value/1/x.
    SetOrCreateDict(root, "dict", jackpots, WrapAnonymousList(write));
    EXPECT_EQ(FindValue<int>(root, "dict/abc/value/1/x"), 2);
    EXPECT_EQ(FindVariable(root, "dict/abc/value/1"), nullptr);
    EXPECT_TRUE(boards.log.Has("ListIndexEmpty"));

    const SerializeToBBEntry<int> entry = [](Blackboard& b, std::string_view key, int value) {
        SetOrCreateValue(&b, key, value);
    };
    // The second dictionary replaces the first, so abc is gone. The wrapper hands entry "value" as
    // its key, and the number 8 becomes a text part of the path.
    SetOrCreateDict(root, "dict", Dictionary<int, int>{{7, 70}, {8, 80}}, WrapAnonymousList2(entry));
    EXPECT_EQ(FindValue<int>(root, "dict/8/value"), 80);
    EXPECT_FALSE(root->GetValue<Ref<Blackboard>>("dict")->GetVariable("abc"));
    WrapDict2<int, int>(entry)(*root, {{5, 50}});
    EXPECT_EQ(FindValue<int>(root, "5"), 50);
}

TEST(BlackboardTree, IsCopiedWithItsListsOrSharesThem) {
    Boards boards;
    Blackboard *const source = CreateBlackboard("Source"), *const deep = CreateBlackboard("Deep"),
                      *const shallow = CreateBlackboard("Shallow");
    SetOrCreateValue(GetOrCreateBlackboard(source, "a"), "x", 5);
    SetOrCreateValue(source, "gone", Ref<Blackboard>());
    SetOrCreateList(source, "l", List<int>{1, 2}, [](Blackboard& b, int v) { SetOrCreateValue(&b, "v", v); });
    SetOrCreateValue(source, "plain", List<int>{1});
    // Both copies get a child board a of their own, so a/x stays 5 in them. They differ in lists:
    // CopyBlackboard copies the entries, while CopyBlackboardVariables shares them and sees the
    // later 3. A null board reference comes out of the deep copy as a board.
    CopyBlackboard(source, deep);
    CopyBlackboardVariables(source, shallow);
    SetOrCreateValue(GetOrCreateBlackboard(source, "a"), "x", 6);
    SetOrCreateValue(source->GetValue<BlackboardList>("l")[1].Get(), "v", 3);
    EXPECT_EQ(FindValue<int>(deep, "a/x"), 5);
    EXPECT_EQ(FindValue<int>(shallow, "a/x"), 5);
    EXPECT_EQ(FindValue<int>(deep, "l/1/v"), 2);
    EXPECT_EQ(FindValue<int>(shallow, "l/1/v"), 3);
    EXPECT_EQ(deep->GetValue<List<int>>("plain"), source->GetValue<List<int>>("plain"));
    EXPECT_TRUE(deep->GetValue<Ref<Blackboard>>("gone"));
}

TEST(BlackboardTree, IsCopiedWithNodesThatNameTheirParent) {
    Boards boards;
    Blackboard *const turn = CreateBlackboard("Turn"), *const copy = CreateBlackboard("Copy");
    // The entry points back up at turn, and in the copy it has to lead to copy. Following it as a
    // plain child would come round to turn again without end.
    SetOrCreateList(turn, "spins", List<int>{1}, [&](Blackboard& b, int) { SetOrCreateValue(&b, "parent", turn); });
    CopyBlackboard(turn, copy);
    EXPECT_EQ(FindValue<Ref<Blackboard>>(copy, "spins/0/parent").Get(), copy);
}

TEST(BlackboardTree, IsCopiedOntoAndIntoItself) {
    Boards boards;
    Blackboard* const spin = GetOrCreateBlackboard(&boards.main, "spin");
    SetOrCreateList(spin, "wins", List<int>{1, 2}, [](Blackboard& b, int v) { SetOrCreateValue(&b, "v", v); });
    // Source and target are the same list, so the entries have to be read before they are
    // replaced.
    CopyVariable(*spin->GetVariable("wins"), spin, "wins");
    CopyVariable(*boards.main.GetVariable("spin"), spin, "backup");
    // The argument makes other before the copy starts, so spin already contains its target. It
    // also has backup by then, hence other/backup/wins.
    CopyBlackboard(spin, GetOrCreateBlackboard(spin, "other"));
    boards.world.Frame(0.01);
    for (const char* path : {"wins/1/v", "backup/wins/1/v", "other/backup/wins/1/v"})
        EXPECT_EQ(FindValue<int>(spin, path), 2) << path;
    EXPECT_FALSE(GetOrCreateBlackboard(spin, "backup")->GetVariable("backup"));
}
