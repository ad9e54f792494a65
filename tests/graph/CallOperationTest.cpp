/*
 * Lets an event table call the operations of a component that sits on the same object. Arguments
 * come from blackboard variables, constants or the event's own value, and results go back into
 * variables. A list of calls waits for a routine to finish before it goes on, so the test counts
 * frames between its checks.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "graph/GraphOwner.h"

using namespace Engine;

namespace {

class Cashier : public Component {
    OBJECT(Cashier)

    int64_t Add(int64_t a, int b) { return a + b; }
    // It throws only after its last frame, so a failure reaches the waiting list frames after the
    // call.
    Task<int> Count(int frames) {
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        if (frames > 3) throw std::runtime_error("too many");
        co_return frames * 10;
    }
    void Note(int number) { notes += std::to_string(number) + ' '; }

    std::string notes;
};
// The JSON calls the operations by these names, so renaming a method means changing both.
DESCRIBE(Cashier, Component, OPERATIONS(Add, Count, Note))

TEST(CallOperationTest, EventsCallOperationsWithVariablesAndWaitForRoutines) {
    const TestFolders folders;
    World world;
    AddBundle("shop", {{"shop.scene.json", R"([{"name": "Till", "Cashier": {},
        "BlackboardHolder": {"variables": {"price": {"long": 40}, "frames": {"int": 3}}},
        "GraphOwner": {"graph": {"type": "EventTable",
            "start": {"type": "CallOperation", "operation": "Add", "arguments": [{"$": "price"}, 2], "result": {"$": "sum"}},
            "on": {"Tell": "Note", "Lost": "Nothing",
                   "Count": [{"type": "CallOperation", "operation": "Count", "with": {"$": "frames"}, "result": {"$": "counted"}},
                             {"type": "CallOperation", "operation": "Note", "with": {"$": "counted"}}]}}}}])"}});
    RedoDoror::AssetBundleManager::GetLoadedAssetBundle("shop")->BuildScene("shop");
    GraphOwner& owner = *world.Find("Till")->Get<GraphOwner>();
    const auto notesAfter = [&](int frames) {
        while (frames-- > 0) world.Frame(0.1);
        return owner.Get<Cashier>()->notes;
    };
    // The start entry runs without an event: 40 from "price" plus 2 makes the 42 in "sum", a
    // variable that the scene doesn't declare.
    notesAfter(1);
    EXPECT_EQ(owner.GetBlackboard()->GetValue<int64_t>("sum"), 42);
    // The 7 travels with the event and becomes the argument of Note, as the table gives none.
    owner.SendEvent({"Tell", 0, 7});
    owner.SendEvent({"Count"});
    // Count waits three frames, so after two only the 7 is noted; its result, 3 * 10, follows
    // later.
    EXPECT_EQ(notesAfter(2), "7 ");
    EXPECT_EQ(notesAfter(4), "7 30 ");

    const CapturedLog log;
    // Four frames are more than Count allows, so it throws and the Note after it isn't called.
    owner.GetBlackboard()->SetValue("frames", 4);
    owner.SendEvent({"Count"});
    EXPECT_EQ(notesAfter(8), "7 30 ") << "a routine that fails ends the list";
    EXPECT_TRUE(log.Has("too many"));
    owner.SendEvent({"Lost"});
    EXPECT_TRUE(log.Has("[Fault: unknown operation]"));
    EXPECT_EQ(owner.GetBlackboard()->GetValue<int>("price"), 0);
    EXPECT_TRUE(log.Has("[Fault: wrong type] variable 'price' is of type long, not int"));
}

}
