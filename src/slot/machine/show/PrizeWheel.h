#pragma once

#include "core/Namespaces.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

// How a wheel comes to rest.
enum class WheelEnding {
    Glide,   // evenly slower
    Creep,   // nearly on the segment before, and then a little further
    Settle,  // nearly on the next one, and then back
};
ENUM_NAMES(WheelEnding, Glide, Creep, Settle)

// A round wheel with a text on each of its segments, which are counted clockwise from the pointer at its top. It turns
// slowly until it is spun, and then lights the segment on which it rests.
class PrizeWheel : public Component {
    OBJECT(PrizeWheel)

    Ref<Image> segment;  // the template, with a label below it; its copies stand beside it, on what turns
    Ref<Image> light;    // the template of what shows on the segment that has won
    std::vector<Color> colors;
    std::vector<WheelEnding> endings{WheelEnding::Glide};  // of which each spin draws one
    float seconds = 3;                                     // of a spin that glides; the others take longer
    int turns = 4;
    float waitingSpeed = 0;  // in degrees a second

    void SetPrizes(const std::vector<std::string>& texts);
    void SetPrize(int index, const std::string& text);
    // Until it rests, which the spin button hastens. Throws std::out_of_range for a segment that it doesn't have.
    Routine SpinTo(int index);
    // The same where a PBBigWheel on what turns does the turning, with its own count of the segments.
    Routine PushTo(int target);
    // Lights a segment, and dims the others, until the next spin; for who turns the wheel himself, both of these.
    void Light(int index);
    void Dim();

    SceneObject& disc() const { return *segment->sceneObject->GetParent(); }
    SceneObject& SegmentAt(int index) const { return *segments.at(index); }

    void OnEnable() override { Wait(isWaiting); }
    void OnUpdate() override;
    void OnDisable() override { Dim(); }

private:
    float AngleOf(int index) const { return 360.0f * index / std::ssize(segments); }
    void EvenLetters();
    void Wait(bool waits);
    int FindUpright() const;

    std::vector<Ref<SceneObject>> segments;
    Ref<SceneObject> lit;
    float angle = 0;  // in degrees
    bool isWaiting = false;
};

}
