/*
 * Checks which sound a reel plays when it stops, given how many expected spots have come up to
 * there. A made-up output supplies the spots, and the controller is wired by content to it, to a
 * slot mediator and to two sounds. The test then reports reels through the method Expectation,
 * first without a machine and then with one.
 */
#include "engine/motion/TestAssets.h"
#include "slot/engines2/stack/SlotMediator.h"
#include "slot/sound/SoundSystem.h"

namespace Test {

using Zerad::ReelInstance, Zerad::SlotInstance, Zerad::SlotLayer, Zerad::SlotMediator,
    Zerad::SpinOutputExpectationSubset;

// One spot on the first reel, none on the second, two on the third.
class ThreeSpots : public SpinOutputExpectationSubset {
    OBJECT(ThreeSpots)

    List<bool> GetExpectedReels() const override { return {}; }
    List<List<Cell3>> GetExpectedSpots() const override { return {{Cell3{}}, {}, {Cell3{}, Cell3{}}}; }
    // Running totals of the spots above: 1, then 1 + 0 = 1, then 1 + 2 = 3.
    List<int> GetExpectedValues() const override { return {1, 1, 3}; }
};
DESCRIBE(ThreeSpots, SpinOutputExpectationSubset)

using ExpectedSpotsSoundTest = SoundSystem;

TEST_F(ExpectedSpotsSoundTest, AReelSoundsByTheSpotsSoFar) {
    for (const char* const id : {"One", "More"}) Add(id);
    TestAssets assets;
    SlotMediator& mediator = assets.Add<SlotMediator>("Slot", "{}");
    assets.Add<ThreeSpots>("Spots", "{}");
    Component& sounds = SceneObject::Create("Suspense").Add(*Class::Find("ExpectedSpotsSoundController"));
    Content content("test", &assets);
    ReadFields(sounds,
               Json::Parse(R"({"slot": "Slot", "outputs": ["Spots"], "sounds": [{"soundList": ["One", "More"]}]})"),
               content);
    List<Ref<ReelInstance>> reels;
    for (int i = 0; i < 3; ++i)
        reels.push_back(SceneObject::Create("Reel").Add(*Class::Find("StaticReel2D")).Cast<ReelInstance>());
    // Passes the reel itself and not its number, so its place has to come from the layers of the
    // slot. Heard then tells what sounds.
    const auto stop = [&](int reel) {
        const Value arguments[] = {reels[reel]};
        Call(sounds, "Expectation", arguments);
        return Heard();
    };
    EXPECT_EQ(stop(0), "") << "there is no machine yet";

    // Links the machine to the mediator that the controller knows as "Slot", and gives it the
    // reels in the order of the spots. Before this the same stop of reel 0 was silent.
    SceneObject::Create("Slot").Add(*Class::Find("Slot2D"), [&](Component& added) {
        auto& slot = static_cast<SlotInstance&>(added);
        slot.mediator = &mediator;
        slot.layers = {SlotLayer{reels}};
    });
    // The total is 1 here too, but this reel has no spot of its own, so it stays silent.
    EXPECT_EQ(stop(1), "");
    EXPECT_EQ(stop(0), "One");
    EXPECT_EQ(stop(2), "One More");
}

}
