#pragma once

#include <unordered_map>

#include "engine/motion/animator/MotionGraph.h"
#include "engine/motion/animator/MotionPose.h"
#include "engine/object/Component.h"

namespace Engine {

// What plays on a layer of an animator.
struct PlayingState {
    bool Is(NameHash state) const { return name == state || path == state; }

    int layer = 0;
    NameHash name, path;  // of "Idle" and of "Base Layer.Idle"; 0 where nothing plays
    double time = 0;      // how often its clip has played, with the part of the current turn
    float length = 0;     // of one turn, in seconds
    bool loops = false;
};

// Plays clips on its scene object and all below it, as its graph and the parameters tell. What clips change is written
// in the animation moment of the frame; then their events and the behaviours of states are called.
//
// It costs nothing while no clip moves and no parameter changes.
class Animator : public Component {
    OBJECT(Animator)

    Ref<MotionGraph> graph;  // to give it another one while it is active, call Reset
    float speed = 1;
    bool keepsState = false;  // while it is inactive; else it then starts anew, with the first values of all parameters

    // A parameter or state that the graph doesn't have is a fault: it is passed over, and reads as 0.
    bool HasParameter(NameHash parameter) const { return graph && graph->FindParameter(parameter) >= 0; }
    std::span<const MotionParameter> GetParameters() const;
    bool GetBool(NameHash parameter) const { return GetValue(parameter) != 0; }
    int GetInt(NameHash parameter) const { return static_cast<int>(GetValue(parameter)); }
    float GetFloat(NameHash parameter) const { return static_cast<float>(GetValue(parameter)); }
    void SetBool(NameHash parameter, bool value) { SetValue(parameter, value); }
    void SetInt(NameHash parameter, int value) { SetValue(parameter, value); }
    void SetFloat(NameHash parameter, float value) { SetValue(parameter, value); }
    // Nothing while it is inactive: no trigger waits for another time.
    void SetTrigger(NameHash parameter) {
        if (IsActive()) SetValue(parameter, 1);
    }
    void ResetTrigger(NameHash parameter) { SetValue(parameter, 0); }

    // A state that plays already goes on.
    void Play(NameHash state) { PlayFrom(state, -1); }
    // From a point of its clip: 0 is its start, 1 its end, below 0 goes on as above. On the first layer that has the
    // state unless one is given.
    void PlayFrom(NameHash state, double time, int layer = -1);
    void CrossFade(NameHash state, float seconds, int layer = -1);

    // While one state turns into another: the one that it leaves, and the one that comes.
    PlayingState GetState(int layer = 0) const;
    PlayingState GetNextState(int layer = 0) const;

    // Moves on at once, beside the frames.
    void Advance(float seconds);
    // Back to the first states, and what clips have changed to what it was.
    void Reset();

    void OnEnable() override;
    void OnAnimate() override;
    void OnDisable() override;

private:
    struct Playback {
        int state = -1;
        int binding = -1;  // of its clip in the pose
        double time = 0;
        bool fresh = true;  // is shown where it starts before it moves
    };
    struct Layer {
        Playback playing, next;
        float blend = 0, blended = 0;  // in seconds
    };
    // What waits until all is in its place: a hook of a behaviour, or else an event.
    using Hook = void (StateBehaviour::*)(Animator&, const PlayingState&);
    struct Call {
        Owned<StateBehaviour> behaviour;
        Hook hook;
        PlayingState state;
        MotionEvent event;
    };

    // The layer and the number of a state, -1 where there is none.
    std::pair<int, int> FindState(NameHash name, int layer) const;
    int FindParameter(NameHash parameter) const;
    double GetValue(NameHash parameter) const;
    void SetValue(NameHash parameter, double value);

    // Whether there is a graph to play. Starts anew when it is another one.
    bool Prepare();
    // At rest it isn't called in the frames.
    void Wake() { SetCalled(Moment::Animate, true); }
    void Start();
    void Move(float seconds, bool inFrame);
    void MoveLayer(int layer, float seconds, bool inFrame);
    void MovePlayback(int layer, Playback& playback, float seconds);
    void PassEvents(const MotionClip& clip, double from, double to, bool atStart);
    bool TakeExit(int layer, const std::vector<MotionExit>& exits, double before);
    bool IsOpen(int layer, const MotionExit& exit, double before) const;
    void GoTo(int layer, int state, double time, float blend);
    void Enter(int layer, Playback& playback, int state, double time);
    bool IsAtRest(int layer) const;
    void Pose();

    const MotionState& StateOf(int layer, const Playback& playback) const;
    double SpeedOf(const MotionState& state) const;
    PlayingState Describe(int layer, const Playback& playback) const;
    void CallLater(int layer, const Playback& playback, Hook hook);
    void MakeCalls();

    Ref<MotionGraph> prepared;
    std::vector<double> values;  // of the parameters
    std::vector<Layer> layers;
    MotionPose pose;
    std::unordered_map<const MotionState*, std::vector<Owned<StateBehaviour>>> behaviours;
    std::vector<Call> calls;
    bool busy = false;  // with what others' code may interrupt
};

}
