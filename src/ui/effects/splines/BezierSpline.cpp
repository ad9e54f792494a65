/*
 * Evaluates, measures and edits a path of joined cubic curves. Neighbouring curves share the point
 * where they meet, so n curves need 3n + 1 control points and n + 1 modes. The queries go through
 * FindIndex, which turns a place on the whole path into a curve and a place on it. Edits change a
 * point or mode first and then call EnforceMode, which adapts the opposite handle.
 */
#include "ui/effects/splines/BezierSpline.h"

namespace RedoDoror {

// With 7 points there are 2 curves: 0.75 becomes 1.5, which gives index 3 and a t of 0.5. The end
// is handled apart, because 1 would give index 6, the last point, where no curve begins; it is
// index 3 with a t of 1 instead.
int BezierSpline::FindIndex(float& t) const {
    if (t >= 1) return t = 1, GetControlPointCount() - 4;
    t = std::max(t, 0.0f) * static_cast<float>(GetCurveCount());
    const int curve = static_cast<int>(t);
    t -= static_cast<float>(curve);
    return curve * 3;
}

Vector3 BezierSpline::GetPoint(float t) const {
    const Vector3* const p = &points.at(FindIndex(t));
    const float u = 1 - t;
    return sceneObject->WorldMatrix().Point(p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) +
                                            p[3] * (t * t * t));
}

// The derivative of the curve, by the t within it. As a direction it isn't shifted by the position
// of the scene object.
Vector3 BezierSpline::GetVelocity(float t) const {
    const Vector3* const p = &points.at(FindIndex(t));
    const float u = 1 - t;
    return sceneObject->WorldMatrix().Direction((p[1] - p[0]) * (3 * u * u) + (p[2] - p[1]) * (6 * u * t) +
                                                (p[3] - p[2]) * (3 * t * t));
}

float BezierSpline::GetLengthApproximately(float from, float to, int resolution) const {
    const float step = (to - from) / static_cast<float>(resolution);
    float length = 0;
    Vector3 last = GetPoint(from);
    for (int i = 1; i <= resolution; ++i) {
        // The last step takes the end itself, so that rounding can't make it fall short.
        const Vector3 next = GetPoint(i == resolution ? to : from + step * static_cast<float>(i));
        length += Length(next - last);
        last = next;
    }
    return length;
}

Vector3 BezierSpline::FindNearestPointTo(Vector3 point, float& t, int resolution) const {
    Vector3 nearest;
    float least = std::numeric_limits<float>::infinity();
    t = -1;
    for (int i = 0; i < resolution; ++i) {
        const float place = static_cast<float>(i) / static_cast<float>(resolution);
        const Vector3 at = GetPoint(place), way = at - point;
        // Squared distances suffice to compare, and of two equally near places the earlier one
        // stays.
        if (Dot(way, way) >= least) continue;
        least = Dot(way, way);
        nearest = at;
        t = place;
    }
    return nearest;
}

float BezierSpline::MoveAlong(float t, float distance, int accuracy) const {
    constexpr float STILL = 1e-5f, AHEAD = 0.01f;
    for (int i = 0; i < accuracy; ++i) {
        float speed = Length(GetVelocity(t));
        // A handle that lies on its point makes the curve begin with no speed at all.
        if (speed < STILL) speed = Length(GetVelocity(t + std::copysign(AHEAD, distance)));
        // Without any speed the division below would have no usable result.
        if (speed < STILL) return t;
        t += distance / (static_cast<float>(GetControlPointCount()) * speed * static_cast<float>(accuracy));
    }
    return t;
}

void BezierSpline::SetLoop(bool value) {
    loop = value;
    if (!loop) return;
    modes.back() = modes.front();
    // Set to where it already is, the first point pulls the last one onto itself and has the mode
    // enforced across the seam.
    SetControlPoint(0, points.at(0));
}

void BezierSpline::SetControlPoint(int index, Vector3 point) {
    const int last = GetControlPointCount() - 1;
    if (index % 3 == 0) {
        const Vector3 moved = point - points.at(index);
        const auto move = [&](int handle) {
            if (handle >= 0 && handle <= last) points[handle] = points[handle] + moved;
        };
        // Both ends of a loop are one point, so its handles are the second control point and the
        // last but one.
        const bool isEnd = loop && (index == 0 || index == last);
        move(isEnd ? 1 : index + 1);
        move(isEnd ? last - 1 : index - 1);
        if (isEnd) points.front() = points.back() = point;
    }
    points.at(index) = point;
    EnforceMode(index);
}

void BezierSpline::SetControlPointMode(int index, BezierControlPointMode mode) {
    const size_t place = (index + 1) / 3;
    modes.at(place) = mode;
    if (loop && place == 0) modes.back() = mode;
    if (loop && place == modes.size() - 1) modes.front() = mode;
    EnforceMode(index);
}

// The handle on the side of index stays and the opposite one moves: index 4 belongs to point 3, so
// handle 2 is set. For the point itself, the handle before it stays.
void BezierSpline::EnforceMode(int index) {
    const int place = (index + 1) / 3, middle = place * 3, count = GetControlPointCount();
    const BezierControlPointMode mode = modes.at(place);
    const bool isEnd = place == 0 || place == static_cast<int>(modes.size()) - 1;
    if (mode == BezierControlPointMode::Free || (!loop && isEnd)) return;

    // Beside the ends of a loop are the handles of its other end.
    const auto handle = [&](int side) {
        const int at = middle + side;
        return at < 0 ? count - 2 : at >= count ? 1 : at;
    };
    const int side = index <= middle ? -1 : 1;
    const Vector3 center = points.at(middle);
    Vector3& enforced = points.at(handle(-side));
    Vector3 tangent = center - points.at(handle(side));
    // Along a line with the point at 0, the fixed handle at 2 and the other at -5, Aligned leaves
    // the other at -5, while Mirrored puts it at -2.
    if (mode == BezierControlPointMode::Aligned) tangent = Normalized(tangent) * Length(enforced - center);
    enforced = center + tangent;
}

void BezierSpline::AddCurve() {
    const Vector3 last = points.back();
    for (int i = 1; i <= 3; ++i) points.push_back(last + Vector3(POINT_UNIT * static_cast<float>(i), 0, 0));
    modes.push_back(modes.back());
    // This is the former last point, now between two curves: index 3 when 4 points have become 7.
    // Its new handle is set to suit the old one.
    EnforceMode(GetControlPointCount() - 4);
    if (!loop) return;
    points.back() = points.front();
    modes.back() = modes.front();
    EnforceMode(0);
}

DESCRIBE(BezierSpline, Component, FIELDS(points, modes, loop, POINT_UNIT))

}
