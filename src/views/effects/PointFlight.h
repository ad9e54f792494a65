#pragma once

#include "views/View.h"

namespace Korvane {

constexpr float POINT_FLIGHT_SECONDS = 0.75f;

// Points that fly from one place of a view to another. They are stars unless a picture is named.
struct PointFlight {
    int count = 1;
    Picture* picture = nullptr;
    float seconds = POINT_FLIGHT_SECONDS, gap = 0.1f;  // of each, and between their starts
};
void FlyPoints(View& over, Vector3 from, Vector3 to, const PointFlight& flight);

}
