#pragma once

#include "views/View.h"

namespace Korvane {

// A wheel of texts under a pointer, whose result is known before it turns. The lobby has it as "Labelled Wheel".
class LabelledWheel : public View {
    OBJECT(LabelledWheel)

    Ref<SceneObject> disc;
    Ref<SceneObject> segment;  // inactive, at the top of the disc
    float seconds = 4.5f;
    std::string tickSound = "UI_Button";

    // Clockwise from the top, in place of those that it had.
    void SetLabels(const std::vector<std::string>& labels);
    // As many others, while it stays as it stands.
    void Relabel(const std::vector<std::string>& labels);
    // From where it stands, and tells of each segment that comes under the pointer. The last one stays lit.
    Routine Turn(int index, Callback<void(int)> onSegment = {});
    void Hurry() { isHurried = true; }  // it stops at once where it would, also if it is only about to turn

private:
    float GetAngle(int index) const;
    void Light(int index);

    std::vector<Ref<SceneObject>> segments;
    int current = 0;
    bool isHurried = false;
};

}
