#pragma once

#include "views/View.h"

namespace Korvane {

constexpr float POINT_FLIGHT_SECONDS = 0.75f;  // of each; they start one after the other

// So many points from one place of a view to another. They are stars unless a picture is named.
void FlyPoints(View& over, Vector3 from, Vector3 to, int count, Picture* picture = nullptr);

}
