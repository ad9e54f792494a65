#pragma once

#include "core/Namespaces.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

// A round wheel with a text on each of its segments, which are counted clockwise from the pointer at its top.
class PrizeWheel : public Component {
    OBJECT(PrizeWheel)

    Ref<Image> segment;  // the template, with a label below it; its copies stand beside it, on what turns
    std::vector<Color> colors;
    float seconds = 3;
    int turns = 4;

    void SetPrizes(const std::vector<std::string>& texts);
    // Until it rests, which the spin button hastens. Throws std::out_of_range for a segment that it doesn't have.
    Routine SpinTo(int index);
    // The same where a PBBigWheel on what turns does the turning, with its own count of the segments.
    Routine PushTo(int target);

    SceneObject& disc() const { return *segment->sceneObject->GetParent(); }
    SceneObject& SegmentAt(int index) const { return *segments.at(index); }

private:
    float AngleOf(int index) const { return 360.0f * index / std::ssize(segments); }

    std::vector<Ref<SceneObject>> segments;
};

}
