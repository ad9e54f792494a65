/*
 * Checks how several recycling lists fill their rows and at which row they open. Make builds a
 * small scene around the list class under test, and Do calls the list's operations by name. The
 * tests then look at what arrived: Told reads the arguments that a row was called with, Given the
 * variables in a row's blackboard. State that is looked up by path, such as the player's id, is
 * put in place with Set and stays for the rest of a test, so it has to be there before the Make or
 * Do that depends on it.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "engine/content/SceneFile.h"
#include "engine/ui/Ui.h"
#include "state/Lists.h"
#include "state/ServerValues.h"
#include "views/list/ItemList.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

using namespace Korvane;
using BlackboardQueryUtils::ReadValue;
using ClientModels::EventInfoType;

namespace Test {

// Rows that keep what their list has told them, one for each number of arguments.
class ToldRow : public Component {
    OBJECT(ToldRow)

    std::vector<Value> told;

    // Leaves told empty, so Told throws for such a row. What the row was given is read with Given
    // instead.
    void UpdateContents() {}
};
DESCRIBE(ToldRow, Component, OPERATIONS(UpdateContents))

class RowOfOne : public ToldRow {
    OBJECT(RowOfOne)

    void UpdateView(Value a) { told = {a}; }
};
DESCRIBE(RowOfOne, ToldRow, OPERATIONS(UpdateView))

class RowOfThree : public ToldRow {
    OBJECT(RowOfThree)

    void UpdateVariables(Value a, Value b, Value c) { told = {a, b, c}; }
    // Both names end in the same record, so a test needn't know which of the two its list calls.
    void UpdateView(Value a, Value b, Value c) { UpdateVariables(a, b, c); }
};
DESCRIBE(RowOfThree, ToldRow, OPERATIONS(UpdateVariables, UpdateView))

// Lists with room for five rows.
struct FeatureListsTest : testing::Test, ServerValues {
    FeatureListsTest() {
        Ui::Join(world);
        Set("/me/userId", std::string("7"));
    }

    void Make(std::string_view listClass, std::string_view rowClass, std::string_view fields = "{}") {
        Content content("test");
        // fmt::format fills in {0} to {2}, so the braces of the JSON itself are doubled. Rows are
        // 100 high in a view of 499, which is where the room for five comes from.
        const std::string json = fmt::format(R"({{"name": "Canvas", "Canvas": {{}}, "children": [
            {{"name": "List", "size": [200, 499], "{0}": {2}, "RecyclingList": {{"content": "Content", "objectPool": ["Row", "Other"]}},
              "children": [{{"name": "Content", "anchor": "Fill"}},
                           {{"name": "Row", "active": false, "size": [0, 100], "{1}": {{}}}},
                           {{"name": "Other", "active": false, "size": [0, 100], "{1}": {{}}}}]}}]}})",
                                             listClass, rowClass, fields);
        list = BuildSceneObject(Json::Parse(json), nullptr, content).GetBelow<ItemList>();
        // A failure here leaves only Make; the test that called it goes on.
        ASSERT_EQ(content.GetFaults(), 0);
        world.Frame(0.02);
    }
    Value Do(std::string_view operation, std::initializer_list<Value> arguments = {}) {
        return Call(*list, operation, arguments);
    }

    // Each has its place as its "userId".
    static BlackboardList Records(int count) {
        auto records = BlackboardList::Empty();
        for (int place = 0; place < count; ++place) {
            // The ids are text, like the one that the tests set under "/me/userId".
            records.push_back(BlackboardUtils::CreateBlackboard("Record"));
            BlackboardUtils::SetOrCreateValue(records[place], "userId", std::to_string(place));
        }
        return records;
    }
    static void MarkDone(const BlackboardList& missions, std::initializer_list<int> places) {
        for (const int place : places) BlackboardUtils::SetOrCreateValue(missions[place], "done", true);
    }

    int Count() const { return list->Rows().GetItemCount(); }
    int Top() const { return list->Rows().GetVisibleRows().front().index; }
    template <class T>
    T Told(int row, size_t argument) const {
        // The row is found by its base type, so this serves rows of one argument and of three. An
        // argument that the row wasn't told makes at() throw.
        return Ref(list->Rows().GetRow(row))->Get<ToldRow>()->told.at(argument).To<T>();
    }
    template <class T>
    T Given(int row, std::string_view variable) const {
        return BlackboardUtils::FindValue<T>(Blackboard::Of(*list->Rows().GetRow(row)), variable);
    }

    TestFolders folders;
    Ref<ItemList> list;
};

}

using namespace Test;

TEST_F(FeatureListsTest, ACompetitionOpensAtThePlayersRow) {
    Set("/metaGameEnterInfo/type", EventInfoType::BOSS_RAIDERS);
    // Each case is the number of records, the player's place and the row expected on top. Of ten
    // rows, place 4 opens with row 1 on top and place 6 with row 3. Five rows fill the view, so no
    // case goes beyond 5. Place 77 isn't in the list, which then opens at its start.
    for (const auto [count, mine, top] :
         {std::tuple(5, 4, 0), {6, 5, 1}, {10, 3, 0}, {10, 4, 1}, {10, 6, 3}, {10, 9, 5}, {10, 77, 0}, {10, 7, 5}}) {
        Set("/me/userId", std::to_string(mine));
        Set("/metaGameEnterInfo/contributionInfoList", Records(count));
        Make("Recycling_DidaRuvevozRaidConquerors", "RowOfThree");
        EXPECT_EQ(Top(), top) << mine << " of " << count;
        EXPECT_EQ(ReadValue<std::string>(Told<Ref<Blackboard>>(top, 0), "userId"), std::to_string(top));
    }
    // The last case left row 5 on top, so this shows a real move back.
    Do("OnRefresh");
    EXPECT_EQ(Top(), 0);

    Set("/metaGameEnterInfo/type", EventInfoType::CLUB_ARENA);
    // This is still the list from the loop's last pass, with ten rows, and no arena records are
    // set yet.
    Do("CreateItemList");
    EXPECT_EQ(Count(), 10) << "without a source it keeps its rows";
    Set("/metaGameEnterInfo/clubMemberContribution", Records(20));
    Set("/metaGameEnterInfo/revengeList", Records(12));
    Make("Recycling_ClubArenaLeadersController", "RowOfThree");
    // The player is still 7 from the loop, so the leaders open with row 4 on top, as place 6 did
    // with row 3 above. The revenge list opens at its start for the same player.
    EXPECT_EQ(std::pair(Count(), Top()), std::pair(20, 4));
    Make("Recycling_ClubArenaRevengeController", "RowOfThree");
    EXPECT_EQ(std::pair(Count(), Top()), std::pair(12, 0));
}

TEST_F(FeatureListsTest, SomeRowsFindTheirItemsInTheirBlackboards) {
    const BlackboardList players = Records(2);
    SetState(*players[1], "/profile/name", std::string("Ada"));
    Make("Recycling_VuzerOzuzeviInGameClubber", "ToldRow");
    Do("UpdateItemList", {players});
    // The rank counts from 1, so row 1 has rank 2. The name comes from "/profile/name" in the
    // player's own record.
    EXPECT_EQ(Given<int>(1, "rank"), 2);
    EXPECT_EQ(Given<std::string>(1, "userName"), "Ada");
    Do("UpdateItemList", {BlackboardList()});
    EXPECT_EQ(Count(), 0);
}

TEST_F(FeatureListsTest, AnEventsMissionsOpenAtTheNextOne) {
    Make("Recycling_EventChallengeCells", "RowOfOne");
    Do("CreateItemList", {Ref<SceneObject>(), Records(3), false, true});
    // Three missions make five rows: a dummy at each end and the missions in rows 1 to 3.
    EXPECT_TRUE(Count() == 5 && Given<bool>(0, "isDummy") && !Given<bool>(1, "isDummy") && Given<bool>(4, "isDummy"));
    EXPECT_FALSE(list->Rows().dragEnabled);

    const BlackboardList ordered = Records(12);
    MarkDone(ordered, {0, 1, 2, 3});
    Do("CreateItemList", {Ref<SceneObject>(), ordered, true, false});
    EXPECT_EQ(list->Rows().GetMiddleIndex(), 4);
    EXPECT_TRUE(list->Rows().dragEnabled) << "or most of them couldn't be reached";
    // The flags are read from the records that were passed in, as the list writes them there.
    // Missions 0 to 3 are done, so 4 is the next one and the only one unlocked, and the arrow is
    // on 5 alone.
    for (int place = 0; place < 12; ++place) {
        EXPECT_EQ(ReadValue<bool>(ordered[place], "isUnlock"), place == 4);
        EXPECT_EQ(ReadValue<bool>(ordered[place], "isArrowEnable"), place == 5);
    }

    const BlackboardList free = Records(12);
    MarkDone(free, {0, 7});
    Do("CreateItemList", {Ref<SceneObject>(), free, false, true});
    EXPECT_EQ(list->Rows().GetScrolled(), 175);
    // Mission 1 is the first that isn't done, yet here it doesn't get the flag that mission 4 got
    // above.
    EXPECT_FALSE(ReadValue<bool>(free[1], "isUnlock"));
}

TEST_F(FeatureListsTest, TheExhibitionGoesFromBuildingToBuilding) {
    const BlackboardList presets = Records(8);
    Set("/exhibition/buildingList", Records(9));
    Set("/exhibition/season/preset/buildingPresetList", presets);
    Make("Recycling_ExhibitionItems", "RowOfThree");
    // 200 above, a row of 100 and 200 below just cover the view of 499, so the first and last rows
    // can reach the middle too.
    list->Rows().padding = {.top = 200, .bottom = 200};
    Do("CreateItemList", {Get<Ref<Blackboard>>("/exhibition"), 3});
    Do("ScrollToPrev");
    Do("ScrollToNext");
    EXPECT_EQ(list->Rows().GetMiddleIndex(), 1);
    EXPECT_EQ(Told<Ref<Blackboard>>(1, 1), presets[1]);
    // Twelve steps from row 1 are more than there are rows; the list has to stop at 8, the last of
    // nine buildings. The eight presets end at 7, so that row is told a null one.
    for (int step = 0; step < 12; ++step) Do("ScrollToNext");
    EXPECT_EQ(list->Rows().GetMiddleIndex(), 8);
    EXPECT_FALSE(Told<Ref<Blackboard>>(8, 1)) << "it has no preset";
}

TEST_F(FeatureListsTest, ASimpleListGivesEachRowItsRecord) {
    Make("Recycling_Simple", "GraphOwner", R"({"fieldName": "gift"})");
    const BlackboardList gifts = Records(3);
    *static_cast<BlackboardList*>(list->GetClass().FindField("data")->at(static_cast<Object*>(list))) = gifts;
    // Make has already run its frame, before data was filled, so the rows are asked for by hand.
    list->OnFirstFrame();
    EXPECT_EQ(Given<Ref<Blackboard>>(2, "gift"), gifts[2]);
}
