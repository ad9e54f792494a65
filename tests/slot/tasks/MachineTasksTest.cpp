/*
 * Runs tasks as JSON against a machine of three reels: one test shuffles a kept machine and loads
 * it back, the other looks up a reel and a symbol by index.
 */
#include "blackboard/ContentBlackboard.h"
#include "slot/TestMachine.h"

using namespace RedoDoror;

namespace {

struct MachineTasksTest : TestMachine {};

// A comma always precedes the fields, so at least one is needed.
std::string Step(std::string_view type, std::string_view fields) {
    return R"({"type": "Korvane.Tasks.Actions.Contents.)" + std::string(type) + R"(", )" + std::string(fields) + "}";
}

}

TEST_F(MachineTasksTest, AMachineCanBeKeptAndRestored) {
    for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
    CreateReels();
    ASSERT_EQ(Run(Step("SaveSlotMachine", R"("slotMachine": {"$": "machine"}, "saveAs": "saved")")), Status::Success);
    const auto saved = Blackboard::Of(game)->GetValue<Ref<SceneObject>>("saved");
    EXPECT_EQ(saved->GetParent(), &game);
    machine.Shuffle({4, 5, 6});
    // Reel 1 went to stop 5 and shows 678; loading must bring back 123.
    EXPECT_EQ(Shown(1), "678");
    ASSERT_EQ(Run(Step("LoadSlotMachine", R"("slotMachine": {"$": "machine"}, "loadAs": "saved")")), Status::Success);
    EXPECT_EQ(Shown(1), "123");
}

TEST_F(MachineTasksTest, ReelsAndSymbolsAreFound) {
    for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
    CreateReels();
    // Neither step names a machine in its fields.
    slot.slotMachine = machine.sceneObject;
    Blackboard& content = *ContentBlackboard::Get();
    content.SetValue("slotMachine", Ref(machine.sceneObject));
    ASSERT_EQ(Run(Step("GetReel", R"("index": 2, "saveAs": {"$": "reel"})") + ", " +
                  Step("Legacy.GetSymbol", R"("index": 5, "saveAs": {"$": "symbol"})")),
              Status::Success);
    EXPECT_EQ(content.GetValue<Ref<BaseReel>>("reel"), &machine.GetReel(2));
    // Index 5 runs along the rows: 5 = 1 * 3 + 2, so reel 2, row 1.
    EXPECT_EQ(content.GetValue<Ref<BaseSymbol>>("symbol"), machine.GetSymbol(2, 1));
}
