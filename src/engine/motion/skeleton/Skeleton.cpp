/*
 * Plays the animations of a rig and draws its pictures. OnLateUpdate moves the time on and sends
 * the events it passes, while Draw works out the whole pose from the time alone, so setting the
 * time from outside is enough to pose the figure. Both rely on the indexes that loading the rig
 * has put in place of names.
 */
#include "engine/motion/skeleton/Skeleton.h"

#include "engine/draw/Shading.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

Matrix Placed(Vector2 at, float turn, Vector2 scale) {
    return Matrix::Placed(at, Quaternion::Axis({0, 0, 1}, turn), {scale.x, scale.y, 1});
}

// An empty curve leaves a scale or an opacity as it is, hence 1.
float Factor(const Curve& curve, float time) { return curve.keys.empty() ? 1 : curve(time); }

}

void Skeleton::SetAnimation(std::string name, bool loop) {
    animation = std::move(name);
    loops = loop;
    time = 0;
}

float Skeleton::GetDuration(const std::string& name) const {
    const SkeletonAnimation* const found = rig ? rig->FindAnimation(name) : nullptr;
    return found ? found->length : 0;
}

void Skeleton::OnLateUpdate() {
    if (speed == 0 || !rig || animation.empty() || HasEnded()) return;
    const SkeletonAnimation* const playing = rig->FindAnimation(animation);
    // A length of 0 would be divided by below.
    if (!playing || playing->length <= 0) return;
    const float from = time;
    time += World::Current().clock.delta * speed;
    // With length 2, going from 1.9 to 2.2 gives one turn and a time of 0.2. Running backwards to
    // -0.1 gives -1 turns and 1.9.
    const float turns = std::floor(time / playing->length);
    if (!loops) time = std::clamp(time, 0.0f, playing->length);
    else time -= turns * playing->length;
    // The events get the end before wrapping, 2.2 in that case, so that it lies after the start.
    if (!playing->events.empty()) CallEvents(*playing, from, loops ? time + turns * playing->length : time);
}

// Sends what lies from the start up to but not including the end, so an event on the border of two
// frames comes once. From 1.9 to 2.2 with length 2, an event at 0.1 is due in the second turn, at
// 2.1. Backwards nothing is due.
void Skeleton::CallEvents(const SkeletonAnimation& playing, float from, float to) {
    std::vector<MotionEvent> due;
    for (float turn = 0; turn == 0 || (loops && turn < to); turn += playing.length)
        for (const MotionEvent& event : playing.events) {
            const float at = turn + event.at;
            // Without this an event at the very end of an animation that doesn't loop would be
            // lost, as the time stops there and no further update follows.
            const bool atEnd = at == to && event.at >= playing.length;
            if (at >= from && (at < to || atEnd)) due.push_back(event);
        }
    // Only now: an event may change what plays.
    for (const MotionEvent& event : due) Send(*sceneObject, event.call, event.with);
}

void Skeleton::Draw(const View& view) {
    if (!rig) return;
    const SkeletonAnimation* const playing = rig->FindAnimation(animation);
    const SkeletonSkin* const worn = rig->FindSkin(skin);
    const Matrix toWorld = sceneObject->WorldMatrix() * Matrix::Placed({}, {}, Vector3(1, 1, 1) * unitSize);

    const auto& bones = rig->bones;
    places.resize(bones.size());
    for (size_t i = 0; i < bones.size(); ++i) {
        Vector2 at = bones[i].at, scale = bones[i].scale;
        float turn = bones[i].turn;
        if (playing)
            for (const SkeletonMove& move : playing->moves) {
                // Several moves of one bone add up: scales of 2 and 0.5 cancel out.
                if (move.bonePlace != static_cast<int>(i)) continue;
                at = at + Vector2{move.x(time), move.y(time)};
                turn += move.turn(time);
                scale = scale * Vector2{Factor(move.scaleX, time), Factor(move.scaleY, time)};
            }
        // A parent has a lower index than its children, so its place is ready here. Bones without
        // a parent hang on the object itself.
        const Matrix& above = bones[i].parentPlace >= 0 ? places[bones[i].parentPlace] : toWorld;
        places[i] = above * Placed(at, turn, scale);
    }

    Shading shading(view, material, values);
    for (size_t i = 0; i < rig->slots.size(); ++i) {
        const SkeletonSlot& slot = rig->slots[i];
        // A skin replaces the picture along with its offset, turn and scale; a step of the
        // animation below replaces the picture alone.
        const SkeletonPicture* const other = worn ? worn->slots.Find(slot.name) : nullptr;
        const SkeletonPicture& shown = other ? *other : slot.shows;
        Picture* picture = shown.picture;
        Color tint = slot.color * color;
        if (playing)
            for (const SkeletonChange& change : playing->changes) {
                if (change.slotPlace != static_cast<int>(i)) continue;
                tint.a *= Factor(change.opacity, time);
                // The last step that has begun wins, so steps must be in the order of time: with
                // steps at 0 and 0.5, time 0.7 shows the second.
                for (const SkeletonChange::Step& step : change.pictures)
                    if (step.at <= time) picture = step.picture;
            }
        if (!picture || !picture->texture || tint.a <= 0) continue;
        shading.Add(*picture, places[slot.bonePlace] * Placed(shown.at, shown.turn, shown.scale), tint);
    }
}

DESCRIBE(Skeleton, Renderer, FIELDS(rig, animation, skin, loops, speed, time, unitSize, color),
         OPERATIONS(SetAnimation, SetSkin))

}
