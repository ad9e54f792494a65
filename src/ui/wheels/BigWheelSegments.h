#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

// Tells which segment of a turning wheel comes under the pointer. Content binds its operations to the events of the
// wheel.
class BigWheelSegments : public Component {
    OBJECT(BigWheelSegments)

    int segmentCount = 0;
    bool reverse = false;
    float anchorAngle = 0;  // by which the first segment is away from the pointer, in degrees
    Vector3 rotationAxis{0, 0, 1};
    SceneEvent<int> onChangedSegment;

    void OnEnable() override { SetCalled(Moment::Update, simulation); }
    void OnUpdate() override;

    void OnSpinBigWheel();
    void OnStoppedBigWheel();
    int GetCurrentSegment() const;

private:
    int lastSegment = 0;
    bool simulation = false;
};

}
