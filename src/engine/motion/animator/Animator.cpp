/*
 * Plays the states of a graph, layer by layer. Move advances each layer's time and takes its
 * exits, then writes the pose, and last makes the calls that were queued on the way, so that hooks
 * and events meet a finished pose. The values, layers and bindings are places in the prepared
 * graph, so Prepare has to succeed before they are used. A layer plays one state, and a second one
 * while it blends.
 */
#include "engine/motion/animator/Animator.h"

#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/World.h"

namespace Engine {

std::span<const MotionParameter> Animator::GetParameters() const {
    return graph ? std::span<const MotionParameter>(graph->parameters) : std::span<const MotionParameter>();
}

int Animator::FindParameter(NameHash parameter) const {
    const int place = graph->FindParameter(parameter);
    if (place < 0) Fault("unknown animator parameter", "{}: {} has no \"{}\"", Path(), graph->name, parameter.Text());
    return place;
}

double Animator::GetValue(NameHash parameter) const {
    if (!graph) return 0;
    const int place = FindParameter(parameter);
    if (place < 0) return 0;
    // The values belong to the prepared graph; for another one the first value is read from the
    // graph itself.
    return graph == prepared ? values[place] : graph->parameters[place].value;
}

void Animator::SetValue(NameHash parameter, double value) {
    if (!Prepare()) return;
    const int place = FindParameter(parameter);
    // An equal value wakes nothing, and a trigger set twice before an exit takes it counts once.
    if (place < 0 || values[place] == value) return;
    values[place] = value;
    Wake();
}

// Another graph is taken up only outside the pose's work; while busy, this returns false for it.
// The old pose is restored before it is replaced, as it knows what to put back. The behaviours go
// too, since their keys point into the old graph's states.
bool Animator::Prepare() {
    MotionGraph* const wanted = graph;
    if (wanted != prepared.Get() && !busy) {
        pose.Restore();
        pose = MotionPose();
        behaviours.clear();
        prepared = wanted;
        if (wanted) Start();
    }
    return wanted && wanted == prepared.Get();
}

void Animator::Start() {
    values.clear();
    for (const MotionParameter& parameter : graph->parameters) values.push_back(parameter.value);
    // Cleared before Enter, which queues the first OnEnter calls.
    calls.clear();
    layers.assign(graph->layers.size(), {});
    for (int i = 0; i < static_cast<int>(layers.size()); ++i) {
        const MotionLayer& layer = graph->layers[i];
        // An unknown start gives -1 and so the first state. A layer without states keeps -1 and is
        // passed over from then on.
        if (!layer.states.empty()) Enter(i, layers[i].playing, std::max(0, graph->FindState(i, layer.start)), 0);
    }
}

void Animator::Reset() {
    pose.Restore();
    if (Prepare()) Start();
}

void Animator::OnEnable() {
    Prepare();
    Wake();
}

void Animator::OnDisable() {
    // With keepsState the pose isn't restored either, so what clips have written stays while it is
    // inactive.
    if (!keepsState) Reset();
}

void Animator::OnAnimate() { Move(World::Current().clock.delta, true); }

void Animator::Advance(float seconds) {
    if (IsActive()) Move(seconds, false);
}

void Animator::Move(float seconds, bool inFrame) {
    if (busy) return;
    if (!Prepare()) return SetCalled(Moment::Animate, false);
    for (int i = 0; i < static_cast<int>(layers.size()); ++i) MoveLayer(i, seconds * speed, inFrame);
    // Writing the pose may run others' code. A Move from there returns at once, and Prepare leaves
    // the pose alone.
    busy = true;
    Pose();
    busy = false;
    bool moves = false;
    for (int i = 0; i < static_cast<int>(layers.size()); ++i) moves |= !IsAtRest(i);
    // This comes before the calls, so that a hook which sets a parameter or plays a state can wake
    // the animator again without being overruled.
    SetCalled(Moment::Animate, moves);
    MakeCalls();
}

void Animator::MoveLayer(int place, float seconds, bool inFrame) {
    Layer& layer = layers[place];
    if (layer.playing.state < 0) return;
    const double before = layer.playing.time;
    MovePlayback(place, layer.playing, inFrame && layer.playing.fresh ? 0 : seconds);
    // Exits are looked at only while no blend runs, those from any state first.
    if (layer.next.state < 0) {
        if (!TakeExit(place, graph->layers[place].fromAny, before))
            TakeExit(place, StateOf(place, layer.playing).exits, before);
        return;
    }
    // With a blend of 0.25 and frames of 0.125 seconds, the first frame after the exit adds 0, the
    // second 0.125, and the third reaches 0.25 and ends the blend.
    if (inFrame && layer.next.fresh) seconds = 0;
    MovePlayback(place, layer.next, seconds);
    // Playing backwards has negative seconds but must still finish the blend.
    layer.blended += std::abs(seconds);
    if (layer.blended < layer.blend) return;
    CallLater(place, layer.playing, &StateBehaviour::OnLeave);
    layer.playing = std::exchange(layer.next, {});
}

// Time counts turns, not seconds: 0.5 seconds at speed 2 in a clip of 4 seconds add 0.25. A
// parameter given by timePlace sets the time outright. Without a length to play, the state counts
// as played once. A clip that doesn't loop stops at 0 going backwards but runs on past 1, which
// lets exits wait for later points.
void Animator::MovePlayback(int layer, Playback& playback, float seconds) {
    const MotionState& state = StateOf(layer, playback);
    const MotionClip* const clip = state.clip;
    const double before = playback.time;
    if (state.timePlace >= 0) playback.time = values[state.timePlace];
    else if (!clip || clip->length <= 0) playback.time = std::max(playback.time, 1.0);
    else playback.time += seconds * SpeedOf(state) / clip->length;
    if (clip && !clip->loops && playback.time < 0) playback.time = 0;
    if (clip) PassEvents(*clip, before, playback.time, playback.fresh);
    playback.fresh = false;
    CallLater(layer, playback, &StateBehaviour::OnPlay);
}

// An event at the start of the stretch is left out and one at its end is called, so that one on
// the border of two frames is called once; atStart lets in one where playing begins. From 0.9 to
// 2.1 in a loop, turns 0 to 2 are tried: an event at half the length falls on 0.5, 1.5 and 2.5,
// and only 1.5 counts.
void Animator::PassEvents(const MotionClip& clip, double from, double to, bool atStart) {
    if (clip.events.empty()) return;
    if (to < from) std::swap(from, to);
    const double length = std::max(clip.length, 1e-3f);
    const double lastTurn = clip.loops ? std::floor(to) : 0;
    for (double turn = clip.loops ? std::floor(from) : 0; turn <= lastTurn; ++turn)
        for (const MotionEvent& event : clip.events) {
            const double at = turn + event.at / length;
            if ((at > from || (atStart && at == from)) && at <= to) calls.push_back({nullptr, nullptr, {}, event});
        }
}

bool Animator::TakeExit(int place, const std::vector<MotionExit>& exits, double before) {
    const auto open =
        std::find_if(exits.begin(), exits.end(), [&](const MotionExit& exit) { return IsOpen(place, exit, before); });
    if (open == exits.end()) return false;
    // Only the triggers of the exit taken are used up; others stay set for a later move.
    for (const MotionCondition& condition : open->when)
        if (condition.isTrigger) values[condition.parameterPlace] = 0;
    GoTo(place, open->toPlace, 0, open->blend);
    return true;
}

bool Animator::IsOpen(int place, const MotionExit& exit, double before) const {
    const Playback& playing = layers[place].playing;
    const MotionClip* const clip = StateOf(place, playing).clip;
    // An exit with neither conditions nor a time waits for the clip's end; with conditions, a
    // negative time means no wait.
    const double after = exit.after < 0 && exit.when.empty() ? 1 : exit.after;
    if (after > 0 && clip && clip->length > 0) {
        // In a clip that loops, a point within it comes by in every turn.
        const bool passes = std::floor(playing.time - after) > std::floor(before - after);
        // With after at 0.75, going from 1.7 to 1.8 passes it, as floor(1.05) is above
        // floor(0.95). If the conditions fail in that move, the exit waits for the next turn. From
        // 1 on, the point stays reached.
        if (clip->loops && after < 1 ? !passes : playing.time < after) return false;
    }
    bool triggered = false;
    for (const MotionCondition& condition : exit.when) {
        if (!condition.Holds(values[condition.parameterPlace])) return false;
        triggered |= condition.isTrigger;
    }
    // An exit from any state may restart the playing state only by a trigger; a lasting condition
    // would restart it again and again.
    return triggered || !exit.isFromAny || exit.toPlace != playing.state;
}

// A running blend is cut short: its incoming state becomes the playing one at once. With a new
// blend the old state gets OnLeave when MoveLayer ends it, otherwise right here, before OnEnter.
void Animator::GoTo(int place, int state, double time, float blend) {
    Layer& layer = layers[place];
    if (layer.next.state >= 0) {
        CallLater(place, layer.playing, &StateBehaviour::OnLeave);
        layer.playing = std::exchange(layer.next, {});
    }
    layer.blend = blend;
    layer.blended = 0;
    if (blend > 0) return Enter(place, layer.next, state, time);
    CallLater(place, layer.playing, &StateBehaviour::OnLeave);
    Enter(place, layer.playing, state, time);
}

void Animator::Enter(int layer, Playback& playback, int state, double time) {
    playback = {state, -1, time};
    if (MotionClip* clip = StateOf(layer, playback).clip) playback.binding = pose.Bind(*clip, *sceneObject);
    CallLater(layer, playback, &StateBehaviour::OnEnter);
    Wake();
}

std::pair<int, int> Animator::FindState(NameHash name, int layer) const {
    for (int i = 0; i < static_cast<int>(layers.size()); ++i)
        if (layer < 0 || layer == i)
            if (const int state = graph->FindState(i, name); state >= 0) return {i, state};
    Fault("unknown animator state", "{}: {} has no \"{}\"", Path(), graph->name, name.Text());
    return {-1, -1};
}

void Animator::PlayFrom(NameHash name, double time, int layer) {
    if (!Prepare()) return;
    const auto [place, state] = FindState(name, layer);
    if (state < 0) return;
    // During a blend the incoming state counts as the one that plays already.
    const Playback& last = layers[place].next.state >= 0 ? layers[place].next : layers[place].playing;
    if (time >= 0 || last.state != state) GoTo(place, state, std::max(time, 0.0), 0);
}

void Animator::CrossFade(NameHash name, float seconds, int layer) {
    if (!Prepare()) return;
    const auto [place, state] = FindState(name, layer);
    // Unlike Play, this starts a state anew even if it plays already.
    if (state >= 0) GoTo(place, state, 0, seconds);
}

bool Animator::IsAtRest(int place) const {
    const Layer& layer = layers[place];
    if (layer.playing.state < 0) return true;
    const MotionState& state = StateOf(place, layer.playing);
    if (layer.next.state >= 0 || layer.playing.fresh || !state.behaviours.empty()) return false;
    // Nothing moves here until a parameter changes, and SetValue wakes the animator then.
    if (!state.clip || state.clip->length <= 0 || state.timePlace >= 0) return true;
    double end = 1;
    // An exit after 2 keeps a finished clip moving until time 2, or it would not be reached.
    for (const MotionExit& exit : state.exits) end = std::max<double>(end, exit.after);
    for (const MotionExit& exit : graph->layers[place].fromAny) end = std::max<double>(end, exit.after);
    return !state.clip->loops && layer.playing.time >= end;
}

void Animator::Pose() {
    pose.Begin();
    for (const Layer& layer : layers) {
        pose.BeginLayer();
        // GoTo fills next only for a blend above 0, so this doesn't divide by 0. If one of the two
        // states has no clip, its share falls to what was there before.
        const float part = layer.next.state >= 0 ? Clamp01(layer.blended / layer.blend) : 0;
        if (layer.playing.binding >= 0) pose.Mix(layer.playing.binding, layer.playing.time, 1 - part);
        if (layer.next.binding >= 0) pose.Mix(layer.next.binding, layer.next.time, part);
    }
    pose.Apply(*this);
}

const MotionState& Animator::StateOf(int layer, const Playback& playback) const {
    return graph->layers[layer].states[playback.state];
}

double Animator::SpeedOf(const MotionState& state) const {
    return state.speed * (state.speedPlace >= 0 ? values[state.speedPlace] : 1);
}

PlayingState Animator::Describe(int layer, const Playback& playback) const {
    const MotionState& state = StateOf(layer, playback);
    PlayingState playing{layer, state.hash, state.pathHash, playback.time};
    if (!state.clip) return playing;
    // A clip of 4 seconds at speed 2 lasts 2; the animator's own speed isn't counted.
    playing.length = static_cast<float>(state.clip->length / std::abs(SpeedOf(state)));
    playing.loops = state.clip->loops;
    return playing;
}

PlayingState Animator::GetState(int layer) const {
    const bool plays = graph && graph == prepared && layer >= 0 && layer < static_cast<int>(layers.size());
    return plays && layers[layer].playing.state >= 0 ? Describe(layer, layers[layer].playing) : PlayingState{layer};
}

PlayingState Animator::GetNextState(int layer) const {
    const bool plays = graph && graph == prepared && layer >= 0 && layer < static_cast<int>(layers.size());
    return plays && layers[layer].next.state >= 0 ? Describe(layer, layers[layer].next) : PlayingState{layer};
}

void Animator::CallLater(int layer, const Playback& playback, Hook hook) {
    const MotionState& state = StateOf(layer, playback);
    if (state.behaviours.empty()) return;
    // The list is made at the state's first call and kept until Prepare takes another graph, even
    // through a Reset.
    const auto [own, isNew] = behaviours.try_emplace(&state, state.behaviours);
    if (isNew) TypeOf<std::vector<Owned<StateBehaviour>>>().Detach(&own->second, CloneMap());
    // The state is described now, since the playback may have moved on or been replaced when the
    // call is made.
    for (const auto& behaviour : own->second)
        if (behaviour) calls.push_back({behaviour, hook, Describe(layer, playback), {}});
}

void Animator::MakeCalls() {
    if (calls.empty()) return;
    // What they cause to be called waits for the next time.
    std::vector<Call> now;
    now.swap(calls);
    for (const auto& [behaviour, hook, state, event] : now) {
        // A hook or event may switch the animator off, which drops the remaining calls.
        if (!IsActive()) return;
        if (behaviour) Guarded(*this, [&] { ((*behaviour).*hook)(*this, state); });
        else Send(*sceneObject, event.call, event.with);
    }
    now.clear();
    // Hands the emptied storage back for the next calls, unless new ones wait already.
    if (calls.empty()) calls.swap(now);
}

DESCRIBE(Animator, Component, FIELDS(graph, speed, keepsState),
         OPERATIONS(SetTrigger, ResetTrigger, SetBool, SetInt, SetFloat, Play, Reset))

}
