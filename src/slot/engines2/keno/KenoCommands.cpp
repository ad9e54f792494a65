/*
 * Small commands that carry news of a ball or a spot over to another object: to its text, its
 * animation, its body, or a ball or spot on it. CommandOn does the shared part. It casts the news,
 * looks for the component on the object, and does nothing unless it has both; otherwise it hands
 * Run a first step and an update. The first step calls Perform and ends the action, so a subclass
 * here supplies only Perform or, for animations, GetState. The commands hold settings and no state
 * of a run.
 */
#include "engine/motion/animator/Animator.h"
#include "engine/motion/physics/Body.h"
#include "slot/engines2/keno/Balls.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror::Keno::Commands {

namespace {

// For news of one kind, and a scene object with one kind of component. It ends in its first step unless a subclass
// overrides OnExecute.
template <class Data, class Agent>
class CommandOn : public Command {
public:
    void ExecuteCommand(Component& eventData, SceneObject& object) override {
        const Ref data = eventData.Cast<Data>();
        const Ref agent = object.Get<Agent>();
        // The first closure refers to locals of this method, so it is valid only until the method
        // returns. The second copies both Refs and can be called later.
        if (data && agent) Run(*agent, [&] { OnExecute(*data, *agent); }, [=, this] { OnUpdate(*data, *agent); });
    }

protected:
    // An override replaces the call of EndAction too, so it has to make its own once it is done.
    virtual void OnExecute(Data& data, Agent& agent) {
        Perform(data, agent);
        EndAction();
    }
    virtual void OnUpdate(Data&, Agent&) {}
    virtual void Perform(Data& data, Agent& agent) = 0;
};

class ApplyNumberTextCommand : public CommandOn<BallInstance, ContextElement> {
    OBJECT(ApplyNumberTextCommand)

    void Perform(BallInstance& ball, ContextElement& text) override {
        ContextUtils::SetText(&text, std::to_string(ball.ballInfo.number));
    }
};
DESCRIBE(ApplyNumberTextCommand, Command)

class CatchSpotCommand : public CommandOn<BallInstance, SpotInstance> {
    OBJECT(CatchSpotCommand)

    void Perform(BallInstance& ball, SpotInstance& spot) override {
        // The object may be a spot of another number: ball 12 catches spot 12 and leaves spot 13
        // as it is.
        if (ball.ballInfo.number == spot.spotInfo.number) spot.Catch();
    }
};
DESCRIBE(CatchSpotCommand, Command)

class HitBallFromSpotCommand : public CommandOn<SpotInstance, BallInstance> {
    OBJECT(HitBallFromSpotCommand)

    void Perform(SpotInstance& spot, BallInstance& ball) override {
        // The other direction: the spot is the news and the ball is the object. The same number
        // isn't enough, the spot must be a hit as well. The ball is sent the event, but Catch
        // isn't called here.
        if (spot.IsHit() && ball.ballInfo.number == spot.spotInfo.number) ball.SendEvent("Hit");
    }
};
DESCRIBE(HitBallFromSpotCommand, Command)

class HitBallFromSpotBySymbolAttributeCommand : public CommandOn<SpotInstance, BallInstance> {
    OBJECT(HitBallFromSpotBySymbolAttributeCommand)

    SymbolAttribute mask{};
    std::string eventName;

    void Perform(SpotInstance& spot, BallInstance& ball) override {
        // Doesn't ask for a hit, unlike HitBallFromSpotCommand. The attribute and the number
        // decide, and content names the event.
        if (SymbolMask::HasAttribute(spot.spotInfo.mask, mask) && ball.ballInfo.number == spot.spotInfo.number)
            ball.SendEvent(eventName);
    }
};
DESCRIBE(HitBallFromSpotBySymbolAttributeCommand, Command, FIELDS(mask, eventName))

class PlaySpotAnimationCommand : public CommandOn<SpotInstance, Animator> {
    OBJECT(PlaySpotAnimationCommand)

    int layer = 0;

    // Asked at each run, so the choice follows the spot as it is then. The animator needs a state
    // of the returned name.
    virtual const char* GetState(const SpotInstance& spot) const = 0;
    void Perform(SpotInstance& spot, Animator& animator) override { animator.PlayFrom(GetState(spot), 0, layer); }
};
DESCRIBE(PlaySpotAnimationCommand, Command, FIELDS(layer))

class PlaySpotAnimationFailCommand : public PlaySpotAnimationCommand {
    OBJECT(PlaySpotAnimationFailCommand)

    const char* GetState(const SpotInstance&) const override { return "PickFail"; }
};
DESCRIBE(PlaySpotAnimationFailCommand, PlaySpotAnimationCommand)

class PlaySpotAnimationStateCommand : public PlaySpotAnimationCommand {
    OBJECT(PlaySpotAnimationStateCommand)

    const char* GetState(const SpotInstance& spot) const override {
        // "Miss" is a spot that was caught without being marked. A marked one that hasn't been
        // caught shows "Mark".
        if (spot.IsCaught()) return spot.IsMarked() ? "Hit" : "Miss";
        return spot.IsMarked() ? "Mark" : "Unmark";
    }
};
DESCRIBE(PlaySpotAnimationStateCommand, PlaySpotAnimationCommand)

class PlaySpotAnimationWinCommand : public PlaySpotAnimationCommand {
    OBJECT(PlaySpotAnimationWinCommand)

    bool isSkip = false;

    const char* GetState(const SpotInstance&) const override { return isSkip ? "SkipWin" : "Win"; }
};
DESCRIBE(PlaySpotAnimationWinCommand, PlaySpotAnimationCommand, FIELDS(isSkip))

class SendEventByBallAttributeCommand : public CommandOn<BallInstance, BallInstance> {
    OBJECT(SendEventByBallAttributeCommand)

    SymbolAttribute ballAttribute{};
    std::string eventName;

    void Perform(BallInstance& ball, BallInstance& agent) override {
        // News and object are both balls and may be different ones: the attribute is tested on the
        // first, and the event goes to the second.
        if (SymbolMask::HasAttribute(ball.ballInfo.mask, ballAttribute)) agent.SendEvent(eventName);
    }
};
DESCRIBE(SendEventByBallAttributeCommand, Command, FIELDS(ballAttribute, eventName))

class SendEventBySpotAttributeCommand : public CommandOn<SpotInstance, SpotInstance> {
    OBJECT(SendEventBySpotAttributeCommand)

    SymbolAttribute spotAttribute{};
    std::string eventName;

    void Perform(SpotInstance& spot, SpotInstance& agent) override {
        // As for balls, the spot in the news is tested and the spot on the object gets the event.
        if (SymbolMask::HasAttribute(spot.spotInfo.mask, spotAttribute)) agent.SendEvent(eventName);
    }
};
DESCRIBE(SendEventBySpotAttributeCommand, Command, FIELDS(spotAttribute, eventName))

class SkipBallMovementCommand : public CommandOn<BallInstance, Body> {
    OBJECT(SkipBallMovementCommand)

    void Perform(BallInstance& ball, Body& body) override {
        // Both are positions within the parent; DrawNext has set the target before the ball began
        // to fall.
        ball.sceneObject->transform.position = ball.target;
        // Keeps forces from moving the ball out of its place. It also prepares the next fall:
        // OnFixedStep gives the initial speed only to a body that it finds kinematic, and would
        // otherwise just add gravity.
        body.isKinematic = true;
    }
};
DESCRIBE(SkipBallMovementCommand, Command)

}

}
