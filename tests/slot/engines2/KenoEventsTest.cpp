/*
 * Checks how a change of keno state passes from the game's instance through a shared mediator
 * asset to a listening behaviour, and how commands choose spots and balls by the bits of their
 * attributes. Scenes are built from JSON that refers to the mediator by its asset name. Calls
 * leave words in an EventDiary, whose Take() hands them over and empties it, so an expectation
 * sees only what came since the last one.
 */
#include "slot/engines2/Stage.h"
#include "slot/engines2/keno/KenoInstance.h"

namespace RedoDoror::Keno {

struct KenoEventsTest : StageTest {
    KenoMediator& mediator = assets.Add<KenoMediator>("Mediator", "{}");
};

TEST_F(KenoEventsTest, AChangeOfStateIsToldToTheGameAndThenToItsListeners) {
    SceneObject& game = Build(R"({"name": "Game", "EventDiary": {},
        "KenoInstance": {"mediator": "Mediator", "onPlay": {"calls": [{"target": ".", "call": "Note", "with": "own"}]}},
        "KenoBehaviour": {"mediator": "Mediator", "onPlay": {"calls": [{"target": ".", "call": "Note", "with": "play"}]},
                          "onWait": {"calls": [{"target": ".", "call": "Note", "with": "wait"}]}}})");
    // Building the scene is what puts the instance into the mediator, so this must come after
    // Build.
    KenoInstance& keno = *mediator.kenoInstance;
    for (const KenoState state : {KenoState::Play, KenoState::Play, KenoState::Wait}) keno.SetState(state);
    // The second Play is no change and leaves no note. The instance's own onPlay runs before the
    // mediator passes the state on.
    EXPECT_EQ(game.Get<EventDiary>()->Take(), "own play wait ");

    game.SetActive(false);
    EXPECT_TRUE(mediator.onPlay.IsEmpty());
    keno.mediator = nullptr;
    keno.SetState(KenoState::Play);
    EXPECT_EQ(game.Get<EventDiary>()->Take(), "own ") << "it needs no mediator for that";
}

TEST_F(KenoEventsTest, CommandsAskForEveryBitOfAnAttribute) {
    SceneObject& object = Build(R"({"name": "Both", "EventDiary": {},
        "SpotInstance": {"spotInfo": {"number": 7, "mask": 3}, "customEvents": [
            {"eventName": "Go", "onEvent": {"calls": [{"target": ".", "call": "Note", "with": "replaced"}]}},
            {"eventName": "Go", "onEvent": {"calls": [{"target": ".", "call": "Note", "with": "spot"}]}}]},
        "BallInstance": {"ballInfo": {"number": 7, "mask": 6}, "customEvents": [
            {"eventName": "Go", "onEvent": {"calls": [{"target": ".", "call": "Note", "with": "ball"}]}}]}})");
    Component *const spot = object.Get<SpotInstance>(), *const ball = object.Get<BallInstance>();
    // A mask matches when all its bits are in the attribute: the spot's 3 contains 2 but not 6, as
    // only bit 2 is common. Mask 0 asks for nothing. In the last row the ball's 6 contains 4, but
    // the spot's 3 doesn't, so no ball is hit. Of the two "Go" entries on the spot the later one
    // wins.
    for (const auto& [type, field, mask, news, heard] :
         {std::tuple{"SendEventBySpotAttributeCommand", "spotAttribute", 2, spot, "spot "},
          {"SendEventBySpotAttributeCommand", "spotAttribute", 6, spot, ""},
          {"SendEventByBallAttributeCommand", "ballAttribute", 6, ball, "ball "},
          {"SendEventByBallAttributeCommand", "ballAttribute", 3, ball, ""},
          {"HitBallFromSpotBySymbolAttributeCommand", "mask", 0, spot, "ball "},
          {"HitBallFromSpotBySymbolAttributeCommand", "mask", 4, spot, ""}}) {
        auto& command = assets.Add<Commands::Command>(
            "Command", fmt::format(R"({{"type": "{}", "{}": {}, "eventName": "Go"}})", type, field, mask));
        command.ExecuteCommand(*news, object);
        EXPECT_EQ(object.Get<EventDiary>()->Take(), heard) << type << mask;
        EXPECT_EQ(command.GetStatus(), Commands::Status::Resting);
    }
}

}
