/*
 * Exercises small helpers for delayed actions, curves, weighted picks, lists, rectangles, progress
 * and reel sounds. Where frames matter, a World is moved by hand through Frame. The reel sounds
 * are set off by a dispatched message, chosen by values on the blackboards and caught through a
 * static hook.
 */
#include <gtest/gtest.h>

#include "blackboard/Boards.h"
#include "core/events/MessageDispatcher.h"
#include "core/performance/WeightProgress.h"
#include "slot/engine/sound/views/NDSStopReelSoundView.h"
#include "spare/core/vyx/ListUtility.h"
#include "spare/core/vyx/MathUtility.h"
#include "spare/core/vyx/RoutineUtility.h"
#include "spare/core/vyx/UIUtility.h"

using namespace RedoDoror;
using namespace Vyx::Utils;

TEST(RoutineUtility, ActsLater) {
    World world;
    auto& host = SceneObject::Create("Host").Add<Camera>();
    std::string done;
    bool holds = false;
    RoutineUtility::ExcuteAfterFrame(&host, 0, [&] { done += "0"; });
    RoutineUtility::ExcuteAfterFrame(&host, 2, [&] { done += "2"; });
    RoutineUtility::ExcuteAfterSeconds(nullptr, 0.25f, [&] { done += "s"; });
    RoutineUtility::ExcuteAfterCondition(nullptr, [&] { return holds; }, [&] { done += "c"; });
    RoutineUtility::ExcuteWhileCondition(&host, [&] { return done.size() < 3; }, [&] { done += "w"; });
    // A wait of 0 frames and the first pass of the while loop run inside the call itself. The next
    // frame adds a second w, which makes the length 3 and ends the loop; the frame after it adds
    // the 2.
    EXPECT_EQ(done, "0w");
    world.Frame(0.1);
    world.Frame(0.1);
    EXPECT_EQ(done, "0ww2");
    holds = true;
    host.sceneObject->SetActive(false);
    world.Frame(0.1);
    // By now 0.3 s have passed, more than 0.25, and the two waits without a host run although host
    // is inactive.
    EXPECT_EQ(done, "0ww2cs");
}

TEST(MathUtility, PicksAndCurves) {
    EXPECT_EQ(MathUtility::BezierCurve({0, 0, 0}, {1, 2, 0}, {2, 0, 0}, 0.5f), Vector3(1, 1, 0));
    // A position past the end is clamped to 1, which gives the last point.
    EXPECT_EQ(MathUtility::BezierCurve({0, 0, 0}, {1, 2, 0}, {2, 0, 0}, 1.5f), Vector3(2, 0, 0));
    for (int i = 0; i < 100; ++i) EXPECT_NE(MathUtility::WeightedRandom(std::vector<float>{1, 0, 3}), 1);
    EXPECT_EQ(MathUtility::WeightedRandom({}), -1);
    const List<int> list{1, 2, 1};
    EXPECT_FALSE(ListUtility::AddUnique(list, 2));
    // The list is const but its items are not, so Pop can take off the last 1.
    EXPECT_EQ(ListUtility::Pop(list), 1);
    EXPECT_EQ(*list, (std::vector<int>{1, 2}));
}

TEST(UIUtility, PlacesRectangles) {
    World world;
    SceneObject& root = SceneObject::Create("Root");
    root.Add<Rectangle>().SetSize({200, 100});
    auto& inner = SceneObject::Create("Inner", &root).Add<Rectangle>();
    UIUtility::SetFullSize(inner);
    UIUtility::SetOffset(inner, 10, 20, 30, 5);
    // The offsets go left, right, top, bottom: 200 - 10 - 20 = 170 wide and 100 - 30 - 5 = 65
    // high.
    EXPECT_EQ(UIUtility::GetWorldRect(inner), (Rect{-90, -45, 170, 65}));
}

TEST(WeightProgress, CountsJobsByTheirWeight) {
    WeightProgress progress;
    EXPECT_EQ(progress.GetTotalProgress(), 0);
    progress.AddProgress("models", 1);
    progress.AddProgress("lobby", 3);
    progress.UpdateProgress("models", 1);
    EXPECT_EQ(progress.GetTotalProgress(), 0.25f);
    EXPECT_THROW(progress.UpdateProgress("shop", 1), std::out_of_range);
}

TEST(NDSStopReelSoundView, PlaysTheSoundOfTheReelAndTheGame) {
    Boards boards;
    std::string played;
    NDSStopReelSoundView::playSound = [&](const std::string& id) { played += id + " "; };
    auto& view = SceneObject::Create("Sounds").Add<NDSStopReelSoundView>();
    view.reelStopSoundsList = {{{"a", "b", "c"}, {"A", "B", "C"}, {false, true, false}}, {{"x"}, {"X"}, {false}}};
    view.bonusIds = {5};
    const auto stop = [&](int reel, int slot = 0) {
        MessageDispatcher::Dispatch("OnSlotDetailEvent", {"PrepareStoppedReel", slot, reel});
        return std::exchange(played, "");
    };
    // Reel 1 is silenced by its flag, reel 7 falls back to the last sound, and slot 1 is not
    // heard.
    EXPECT_EQ(stop(0) + stop(1) + stop(7) + stop(0, 1), "a c ");
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::GetOrCreateBlackboard(&boards.content, "customData"), "isTurbo",
                                      true);
    EXPECT_EQ(stop(2), "C ");
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::GetOrCreateBlackboard(&boards.content, "bonus"), "bonusId", 5);
    // Bonus 5 selects the second set, whose single turbo sound also serves reel 2.
    EXPECT_EQ(stop(2), "X ");
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::GetOrCreateBlackboard(&boards.content, "bonus"), "bonusId", 6);
    view.isLastOnly = true;
    EXPECT_EQ(stop(0) + stop(2), "C ");
    // The hook is static and refers to a local string, so it has to be emptied before the test
    // ends.
    NDSStopReelSoundView::playSound = {};
}
