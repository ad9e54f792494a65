/*
 * Builds a wheel by cloning one segment for each label, and turns the disc to a segment that the
 * caller has chosen. SetLabels has to come before Turn, which refuses an index without a segment.
 * The member current links the calls: it is the segment that is lit, and the one from which the
 * next turn starts.
 */
#include "views/effects/LabelledWheel.h"

#include <cmath>

#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane {

void LabelledWheel::SetLabels(const std::vector<std::string>& labels) {
    for (SceneObject* const each : segments) Destroy(each);
    segments.assign(labels.size(), nullptr);
    for (int index = 0; index < std::ssize(labels); ++index) {
        SceneObject& made = Clone(*segment, disc);
        // Segments are laid out against the direction in which the disc turns, so turning it by
        // GetAngle(index) brings that one to the top.
        made.transform.rotation = Quaternion::Angles({0, 0, -GetAngle(index)});
        made.SetActive(true);
        segments[index] = &made;
    }
    Relabel(labels);
    current = 0;
    disc->transform.rotation = Quaternion::Angles({0, 0, 0});
}

// With fewer labels than segments, at throws.
void LabelledWheel::Relabel(const std::vector<std::string>& labels) {
    isHurried = false;  // by a press for a turn that was refused
    for (size_t index = 0; index < segments.size(); ++index)
        Element::Of(segments[index]).Find("Text").SetText(labels.at(index));
}

Routine LabelledWheel::Turn(int index, Callback<void(int)> onSegment) {
    constexpr int FULL_TURNS = 5;
    const int count = static_cast<int>(segments.size());
    if (index < 0 || index >= count) co_return Fault("no such segment", "{} of {}", index, count);

    // With 8 segments, a turn from 2 to 5 goes from 90 to 1800 + 225 = 2025 degrees.
    const float from = GetAngle(current), to = FULL_TURNS * 360 + GetAngle(index);
    for (float passed = 0; passed < seconds && !isHurried;) {
        passed = std::min(seconds, passed + World::Current().clock.delta);
        // Fast at first, then slowing down: half the time covers seven eighths of the way.
        const float angle = std::lerp(from, to, 1 - std::pow(1 - passed / seconds, 3.0f));
        disc->transform.rotation = Quaternion::Angles({0, 0, angle});
        if (const int reached = static_cast<int>(std::lround(angle / GetAngle(1))) % count; reached != current) {
            Light(reached);
            GSManager::Play(tickSound);
            onSegment(reached);
        }
        co_await NextFrame();
    }
    isHurried = false;
    // Drops the full turns, and takes the disc to its end if the turn was hurried.
    disc->transform.rotation = Quaternion::Angles({0, 0, GetAngle(index)});
    Light(index);
    onSegment(index);
}

float LabelledWheel::GetAngle(int index) const {
    return 360.0f * static_cast<float>(index) / static_cast<float>(segments.size());
}

void LabelledWheel::Light(int index) {
    // The old one goes out first, so lighting the same segment twice leaves it lit.
    Element::Of(segments[std::exchange(current, index)]).Find("Highlight").SetActive(false);
    Element::Of(segments[current]).Find("Highlight").SetActive(true);
}

DESCRIBE(LabelledWheel, View, FIELDS(disc, segment, seconds, tickSound))

}
