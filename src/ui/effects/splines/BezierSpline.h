#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// What the two handles of a point have to do with each other: nothing, one direction, or one length as well.
enum class BezierControlPointMode { Free, Aligned, Mirrored };
ENUM_NAMES(BezierControlPointMode, Free, Aligned, Mirrored)

// A path of cubic Bézier curves in the space of its scene object. Every third control point is on the path, from the
// first to the last one; the others are handles, which pull it their way.
//
// A place on the path is a number from 0 at its start to 1 at its end, with as much of it for each curve.
class BezierSpline : public Component {
    OBJECT(BezierSpline)

    std::vector<Vector3> points;
    std::vector<BezierControlPointMode> modes;  // one for each point on the path
    bool loop = false;                          // the last point stays where the first one is
    float POINT_UNIT = 1;                       // the way from one point of a new curve to the next

    int GetCurveCount() const { return (GetControlPointCount() - 1) / 3; }
    // In the world.
    Vector3 GetPoint(float t) const;
    Vector3 GetVelocity(float t) const;
    Vector3 GetDirection(float t) const { return Normalized(GetVelocity(t)); }
    float GetLength() const { return GetLengthApproximately(0, 1, 50); }
    float GetLengthApproximately(float from, float to, int resolution) const;
    // The nearest of so many points on the path, and its place.
    Vector3 FindNearestPointTo(Vector3 point, float& t, int resolution) const;
    Vector3 FindNearestPointTo(Vector3 point, int resolution) const {
        float t;
        return FindNearestPointTo(point, t, resolution);
    }
    // The place that is about as far from another one, found in so many steps. It may lie beyond the ends.
    float MoveAlong(float t, float distance, int accuracy) const;

    // To shape it. What belongs to a point moves with it.
    bool IsLoop() const { return loop; }
    void SetLoop(bool value);
    int GetControlPointCount() const { return static_cast<int>(points.size()); }
    Vector3 GetControlPoint(int index) const { return points.at(index); }
    void SetControlPoint(int index, Vector3 point);
    BezierControlPointMode GetControlPointMode(int index) const { return modes.at((index + 1) / 3); }
    void SetControlPointMode(int index, BezierControlPointMode mode);
    // Moves the handle on the other side of the path's point to where the mode wants it.
    void EnforceMode(int index);
    void AddCurve();

private:
    // The first point of the curve at a place, which becomes one on that curve.
    int FindIndex(float& t) const;
};

}
