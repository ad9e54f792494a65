/*
 * Plays the same small feature on a plain and on an asynchronous base and checks what starts it,
 * what it runs through and what cuts it short. The begin event calls OnStart at once, the play
 * takes one frame, and OnFinish and the end event follow. All of them add a word to steps, which
 * Run returns and empties, so each check sees only what has happened since the last one.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "slot/engine/content/ContentEvent.h"
#include "spare/slot/engine/FeatureModuleAsync.h"

using namespace ZaruDovido;
using namespace ZaruDovido::Slot;

namespace {

// Shared by all features and the listener, so the fixture clears it before each test.
std::string steps;

// The same feature on either base: it plays for one frame.
template <class Base>
class TestFeature : public Base {
public:
    std::string_view ON_FEATURE_BEGIN_EVENT() const override { return "BeginPick"; }
    std::string_view ON_FEATURE_END_EVENT() const override { return "EndPick"; }
    void OnStart() override { steps += "start "; }
    void OnFinish() override { steps += "finish "; }
    Routine PlayFrame() {
        co_await NextFrame();
        steps += "played ";
    }
};

class Feature : public TestFeature<FeatureController> {
    OBJECT(Feature)
    Routine OnPlayCoroutine() override { return PlayFrame(); }
};
DESCRIBE(Feature, FeatureController)

class FeatureAsync : public TestFeature<FeatureControllerAsync> {
    OBJECT(FeatureAsync)
    static Routine PlayOn(CancelToken) {
        co_await NextFrame();
        steps += "played ";
    }
    // An empty token is never cancelled, so by default the play goes on even when the component is
    // disabled.
    Routine OnPlay() override { return PlayOn(untilDisabled ? GetDisableToken() : CancelToken()); }
    CancelToken GetDisableToken() const { return disableCancellation.Token(); }

    bool untilDisabled = false;
};
DESCRIBE(FeatureAsync, FeatureControllerAsync)

struct FeatureTest : testing::Test {
    FeatureTest() {
        steps.clear();
        ContentEvent::Register(listener);
    }
    ~FeatureTest() override { ContentEvent::UnRegister(listener); }

    std::string Run(int frames = 1) {
        for (int i = 0; i < frames; ++i) world.Frame(0.02);
        return std::exchange(steps, "");
    }

    World world;
    CapturedLog log;
    MessageDispatcher::EventDelegate listener = [](const EventData& event) {
        if (event.name == "EndPick") steps += "end ";
    };
};

}

TEST_F(FeatureTest, PlaysFromItsBeginEventToItsEndEvent) {
    const auto check = [&](Component& feature) {
        ContentEvent::SendEvent("BeginOther");
        EXPECT_EQ(Run(), "");
        ContentEvent::SendEvent("BeginPick");
        // No frame has passed yet: the start belongs to the sending of the event.
        EXPECT_EQ(std::exchange(steps, ""), "start ");
        EXPECT_EQ(Run(), "played finish end ");
        feature.SetEnabled(false);
        // A disabled feature doesn't hear the event, and it doesn't catch up on it once it is
        // enabled again.
        ContentEvent::SendEvent("BeginPick");
        EXPECT_EQ(Run(), "");
        feature.SetEnabled(true);
        ContentEvent::SendEvent("BeginPick");
        EXPECT_EQ(Run(), "start played finish end ");
        Destroy(feature);
        // Lets the destroyed feature really go. Otherwise it would answer the same events as the
        // next one.
        world.Frame(0.02);
    };
    check(SceneObject::Create("Pick").Add<Feature>());
    check(SceneObject::Create("Pick").Add<FeatureAsync>());
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(FeatureTest, WhatEndsAPlay) {
    auto& feature = SceneObject::Create("Pick").Add<Feature>();
    ContentEvent::SendEvent("BeginPick");
    feature.SetEnabled(false);
    // Disabling ends the plain play for good, without a finish or an end event. The feature stays
    // disabled, so it keeps out of the checks below.
    EXPECT_EQ(Run(3), "start ");

    auto& async = SceneObject::Create("Pick").Add<FeatureAsync>();
    ContentEvent::SendEvent("BeginPick");
    async.SetEnabled(false);
    EXPECT_EQ(Run(3), "start played finish end ") << "nothing told it to end";
    async.SetEnabled(true);
    async.untilDisabled = true;
    // Taken before the component is disabled, because enabling it again brings a new token. The
    // old one stays cancelled and the new one is not.
    const CancelToken token = async.GetDisableToken();
    ContentEvent::SendEvent("BeginPick");
    async.SetEnabled(false);
    EXPECT_EQ(Run(3), "start ");
    async.SetEnabled(true);
    EXPECT_TRUE(token.IsCancelled() && !async.GetDisableToken().IsCancelled());
    async.untilDisabled = false;
    ContentEvent::SendEvent("BeginPick");
    Destroy(*async.sceneObject);
    EXPECT_EQ(Run(3), "start played finish end ") << "it is there until the end of the frame";
    EXPECT_TRUE(log.lines.empty());
}
