#pragma once

#include "engine/content/Owned.h"
#include "engine/motion/animator/MotionClip.h"
#include "engine/motion/animator/NameHash.h"
#include "engine/motion/animator/StateBehaviour.h"

namespace Engine {

// The numbers are those that stored parameters carry.
enum class ParameterKind { Float = 1, Int = 3, Bool = 4, Trigger = 9 };
ENUM_NAMES(ParameterKind, Float, Int, Bool, Trigger)

// A value by which code steers an animator. A trigger is a bool that the way out that it opens clears.
struct MotionParameter {
    RECORD(MotionParameter)

    std::string name;
    ParameterKind kind = ParameterKind::Bool;
    float value = 0;  // to begin with; a bool's is 0 or 1

    NameHash hash;
};

// What has to hold for a way out to open, in content a text: "Win", "!Pressed", "Level >= 3".
struct MotionCondition {
    enum class Test { Is, IsNot, Equal, NotEqual, Greater, Less, AtLeast, AtMost };

    bool Holds(double value) const;

    std::string parameter;
    Test test = Test::Is;
    double than = 0;

    int parameterPlace = -1;
    bool isTrigger = false;
};

template <>
struct Kind<MotionCondition> {
    static std::string Name() { return "MotionCondition"; }
    static void Read(MotionCondition& to, const Json& json, Content& content);
};

// A way out of a state. Without a condition and a time it opens when the state's clip has ended.
struct MotionExit {
    RECORD(MotionExit)

    std::string to;
    std::vector<MotionCondition> when;  // all of them
    float after = -1;  // how far the clip must have played, 1 for once through; below 0 it doesn't matter
    float blend = 0;   // seconds in which one state turns into the other

    int toPlace = -1;
    bool isFromAny = false;
};

struct MotionState {
    RECORD(MotionState)

    std::string name;
    Ref<MotionClip> clip;
    float speed = 1;
    std::string speedBy;  // a parameter that the speed is multiplied with
    std::string timeBy;   // a parameter that says how far the clip has played, in place of time
    std::vector<MotionExit> exits;
    std::vector<Owned<StateBehaviour>> behaviours;

    NameHash hash, pathHash;              // of "Idle" and "Base Layer.Idle"
    int speedPlace = -1, timePlace = -1;  // of the two parameters
};

// States of which one plays at a time, beside those of the other layers. Where two layers change the same, the later
// one wins.
struct MotionLayer {
    RECORD(MotionLayer)

    std::string name;
    std::string start;  // the first state where none is named
    std::vector<MotionState> states;
    std::vector<MotionExit> fromAny;  // out of every state; a state leads to itself only by a trigger
};

// The states of an animator and the ways between them. Loading it finds all that they name: its places in the lists are
// then known, and what leads nowhere is gone.
//
//     {"parameters": [{"name": "Win", "kind": "Trigger"}, {"name": "Level", "kind": "Int"}],
//      "layers": [{"name": "Base Layer", "states": [
//          {"name": "Idle", "clip": "lampIdle", "exits": [{"to": "Win", "when": ["Win", "Level > 2"], "blend": 0.1}]},
//          {"name": "Win", "clip": "lampWin", "exits": [{"to": "Idle"}]}]}]}
//
// In short it has one layer, whose states are a length, a clip, or a state as above. Each is reached from all others by
// a trigger of its name, or "when" something holds; "then" is where it goes at its end. Parameters tell their kinds by
// their first values.
//
//     {"parameters": {"Level": 0}, "states": {"Idle": 0, "Win": {"clip": "lampWin", "then": "Idle"},
//                                             "High": {"length": 0.5, "when": ["Level > 2"]}}}
class MotionGraph : public Asset {
    OBJECT(MotionGraph)

    std::vector<MotionParameter> parameters;
    std::vector<MotionLayer> layers;

    void Load(std::string_view data, Content& content) override;

    // Their places in the lists, -1 where there is none. States go by "Idle" and by "Base Layer.Idle".
    int FindParameter(NameHash name) const;
    int FindState(int layer, NameHash name) const;

private:
    void Resolve(int layer, std::vector<MotionExit>& exits, Content& content) const;
    int Resolve(const std::string& parameter, Content& content) const;
};

}
