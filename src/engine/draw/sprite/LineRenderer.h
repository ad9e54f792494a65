#pragma once

#include "engine/draw/Renderer.h"
#include "engine/motion/curve/Curve.h"
#include "engine/motion/curve/Gradient.h"

namespace Engine {

// A line from point to point.
class LineRenderer : public Renderer {
    OBJECT(LineRenderer)

    std::vector<Vector3> points;
    bool loop = false;           // joins the last point to the first
    bool useWorldSpace = false;  // the points are places in the world, not in its scene object
    Gradient gradient;           // from its start to its end
    float width = 0.1f;          // in units of the world
    Curve widthCurve;            // times the width, from its start (0) to its end (1); without keys it is even
    Ref<Texture> texture;        // stretched over its whole length; none for plain colour

    void Draw(const View& view) override;

    void SetColor(Color color) { gradient = {{0, color}}; }
    void SetWidth(float value) { width = value; }
};

}
