/*
 * Tests what is built on top of the blackboards: lookups of the running parts on the content
 * board, counters for turns and credits, the search through bonus results, and helpers that append
 * to lists. The credit helpers follow "parent" references from board to board, and the totals also
 * reach game on the content board. Spent credit is reported to the installed host as well.
 */
#include <gtest/gtest.h>

#include "Boards.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/TestHost.h"
#include "core/host/MetaSystem.h"
#include "spare/blackboard/MetaBlackboardUtils.h"

using namespace Korvane;
using namespace RedoDoror::BlackboardUtils;
using namespace ContentBlackboardUtils;

TEST(ContentBlackboard, NamesWhatIsUnderWay) {
    Boards boards;
    EXPECT_EQ(ContentBlackboard::Spin(), nullptr);
    Blackboard* const spin = GetOrCreateBlackboard(&boards.content, "spin");
    EXPECT_EQ(ContentBlackboard::Get(ContentBlackboard::EntityType::Spin), spin);
    EXPECT_EQ(ContentBlackboard::Get(static_cast<ContentBlackboard::EntityType>(3)), nullptr);
    Destroy(boards.content.sceneObject);
    // After this frame the root is gone, and the lookups must give null and not a board of the
    // dead object.
    boards.world.Frame(0.01);
    EXPECT_EQ(ContentBlackboard::Get(), nullptr);
    EXPECT_EQ(ContentBlackboard::Spin(), nullptr);
}

TEST(ContentBlackboard, CountsTurnsAndCredits) {
    Boards boards;
    struct Host : ::Test::TestHost {
        void SpentCredit(int64_t spent) override { heard.push_back(spent); }
        std::vector<int64_t> heard;
    };
    auto installed = std::make_unique<Host>();
    // Taken before the move: the host object stays where it is, and just its ownership passes on.
    const auto& heard = installed->heard;
    MetaSystem::InitializeMetaSystem(std::move(installed));
    Blackboard *const game = GetOrCreateBlackboard(&boards.content, "game"), *const turn = CreateBlackboard("Turn"),
                      *const spin = CreateBlackboard("Spin"), *const bonus = CreateBlackboard("Bonus");
    // The total on main starts at 40 and ends at 43, while game has no count yet and ends at 3.
    // turnIndex is the count of game before it is raised: 0, 1, 2.
    SetOrCreateValue(&boards.main, "turnCount", 40);
    for (int i = 0; i < 3; ++i) {
        AddTurnCount(turn);
        EXPECT_EQ(FindValue<int>(turn, "turnIndex"), i);
    }
    EXPECT_EQ(FindValue<int>("./game/turnCount"), 3);
    EXPECT_EQ(FindValue<int>("/turnCount"), 43);

    SetOrCreateValue(bonus, "parent", spin);
    SetOrCreateValue(spin, "parent", turn);
    // singleCredit stays with the board that earned it, while earnCredit is added up the chain
    // from bonus through spin to turn, and to game, hence 500 + 20 = 520.
    AddEarnCredit(bonus, 500);
    AddEarnCredit(spin, 20);
    EXPECT_EQ(FindValue<int64_t>(bonus, "singleCredit"), 500);
    EXPECT_EQ(FindValue<int64_t>(bonus, "earnCredit"), 500);
    EXPECT_EQ(FindValue<int64_t>(spin, "singleCredit"), 20);
    EXPECT_EQ(FindValue<int64_t>(turn, "earnCredit"), 520);
    EXPECT_EQ(FindValue<int64_t>(game, "earnCredit"), 520);
    AddSpentCredit(spin, 100);
    AddSpentCredit(spin, 0);
    EXPECT_EQ(FindValue<int64_t>(spin, "spentCredit"), 100);
    EXPECT_EQ(FindValue<int64_t>(game, "spentCredit"), 100);
    EXPECT_EQ(heard, (std::vector<int64_t>{100, 0}));
}

TEST(ContentBlackboard, FindsBonusResults) {
    Boards boards;
    Blackboard* const spin = GetOrCreateBlackboard(&boards.content, "spin");
    EXPECT_EQ(GetBonusResponse(spin, 7), nullptr);
    EXPECT_TRUE(GetBonusResponseList(spin, 7).empty());
    Blackboard* const response = GetOrCreateBlackboard(spin, "response");
    SetOrCreateList(response, "bonusResult", List<int>{7, 7, 9}, [](Blackboard& b, int id) {
        SetOrCreateValue(&b, "bonusId", id);
        SetOrCreateValue(&b, "uid", id == 9 ? "nine" : "seven");
    });
    const auto results = response->GetValue<BlackboardList>("bonusResult");
    SetOrCreateValue(results[0].Get(), "used", true);
    // The first 7 is used, so the second is found. The search gives it a "used" variable without
    // marking it as used, as the next call returns the same entry. It stops there, so the 9 has no
    // such variable.
    EXPECT_EQ(GetNextUnusedBonusResponse(spin, 7), results[1]);
    EXPECT_TRUE(results[1]->GetVariable("used"));
    EXPECT_FALSE(results[2]->GetVariable("used"));
    EXPECT_EQ(GetNextUnusedBonusResponse(spin), results[1]);
    EXPECT_EQ(GetBonusResponse(spin, 9), results[2]);
    EXPECT_EQ(GetBonusResponse1(spin, "nine"), results[2]);
    EXPECT_EQ(GetBonusResponseList(spin, 7).size(), 2u);
    EXPECT_EQ(GetSpinResponseValue<std::string>("bonusResult/2/uid").Or(""), "nine");
    EXPECT_FALSE(GetSpinResponseValue<int>("missing"));
}

TEST(MetaBlackboardUtils, AppendsToLists) {
    Boards boards;
    Blackboard* const root = CreateBlackboard("Root");
    const SerializeToBB<int> write = [](Blackboard& b, int value) { SetOrCreateValue(&b, "v", value); };
    MetaBlackboardUtils::SerializeList(root, List<int>{1, 2, 3}, write, "list");
    MetaBlackboardUtils::SerializeList(root, List<int>{4, 5}, write, "list");
    MetaBlackboardUtils::SerializeList(root, List<int>{6}, write, "");
    // SerializeList appends, so index 4 holds the 5. Its copy goes to index 5 and can be changed
    // alone.
    Blackboard* const copy =
        MetaBlackboardUtils::AddCopyToBlackboardList(root, "list", root->GetValue<BlackboardList>("list")[4]);
    SetOrCreateValue(copy, "v", 7);
    EXPECT_EQ(FindValue<int>(root, "list/4/v"), 5);
    EXPECT_EQ(FindValue<int>(root, "list/5/v"), 7);

    // The first text is a path, and the second is a name looked up on the board that path leads
    // to. list/5 has v, so 7 is found. For none there is no board, and the v of copy itself is not
    // used.
    const std::string_view found[] = {"list/5/none", "v"}, lost[] = {"none/y", "v"};
    EXPECT_EQ(MetaBlackboardUtils::FindVariable<int>(root, found).Or(0), 7);
    EXPECT_FALSE(MetaBlackboardUtils::FindVariable<int>(copy, lost));

    // Takes away the variable and the entries but keeps the scene object named list.
    MetaBlackboardUtils::ClearBlackboardList(root, "list");
    boards.world.Frame(0.01);
    EXPECT_FALSE(root->GetVariable("list"));
    ASSERT_TRUE(root->sceneObject->FindChild("list"));
    EXPECT_TRUE(root->sceneObject->FindChild("list")->GetChildren().empty());
}
