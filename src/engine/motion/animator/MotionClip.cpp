/*
 * Readies a clip for playing: drops empty tracks, orders the events by time and works out a length
 * that wasn't given.
 */
#include "engine/motion/animator/MotionClip.h"

namespace Engine {

void MotionClip::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    // What couldn't be read has been reported.
    std::erase_if(tracks, [](const MotionTrack& track) { return track.curve.keys.empty() && track.steps.empty(); });
    // Events at the same time keep their written order, in which the animator calls them.
    std::stable_sort(events.begin(), events.end(),
                     [](const MotionEvent& a, const MotionEvent& b) { return a.at < b.at; });
    if (length > 0) return;
    // A last key at 1.5 and an event at 2 give 2.
    for (const MotionTrack& track : tracks) length = std::max(length, track.GetEnd());
    for (const MotionEvent& event : events) length = std::max(length, event.at);
}

DESCRIBE_RECORD(MotionEvent, FIELDS(at, call, with))
DESCRIBE(MotionClip, Asset, FIELDS(length, loops, tracks, events))

}
