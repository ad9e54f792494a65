/*
 * Turns the points into stations along the line and draws a four-cornered shape between each two
 * neighbours. The stations are placed in the world, measured, added to where the gradient has
 * keys, and only then given their width, as each step needs the ones before. Neighbouring shapes
 * share the edge at their station, so no gap opens between them.
 */
#include "engine/draw/sprite/LineRenderer.h"

#include "engine/draw/Shading.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// A place of the line with what it looks like there.
struct Station {
    Vector3 at;
    float way = 0;   // from the start, as a part of the whole
    Vector2 across;  // to the left edge: half the width, longer at a corner so that both sides meet
};

constexpr float LONGEST_CORNER = 3;  // times half the width

Vector2 Direction(Vector3 from, Vector3 to) { return Normalized({to.x - from.x, to.y - from.y, 0}); }

}

void LineRenderer::Draw(const View& view) {
    static std::vector<Station> stations;
    stations.clear();
    const Matrix toWorld = useWorldSpace ? Matrix() : sceneObject->WorldMatrix();
    for (const Vector3 point : points) {
        const Vector3 at = toWorld.Point(point);
        // A point on top of the last one would give no direction, and a line of only such points a
        // length of 0 to divide by.
        if (stations.empty() || Length(at - stations.back().at) > 1e-5f) stations.push_back({at});
    }
    // The first station comes again at the end, so that the closing piece is drawn like the
    // others.
    if (loop && stations.size() > 2) stations.push_back({stations.front().at});
    if (stations.size() < 2) return;

    float length = 0;
    // First the length so far, then its part of the whole: stations at 0, 3 and 4 units get 0,
    // 0.75 and 1.
    for (size_t i = 1; i < stations.size(); ++i)
        stations[i].way = length += Length(stations[i].at - stations[i - 1].at);
    for (Station& station : stations) station.way /= length;
    // Where the colour changes on the way, the line has a place too.
    for (const Gradient::Key& key : gradient.keys) {
        const auto next =
            std::find_if(stations.begin(), stations.end(), [&](const Station& each) { return each.way >= key.place; });
        // A key at the start, past the end or almost on a station needs no new one. Otherwise the
        // key lies between two stations: 0.25 between 0 and 0.75 is a third of the way.
        if (next == stations.begin() || next == stations.end() || next->way - key.place < 1e-4f) continue;
        const Station& before = *std::prev(next);
        const float part = (key.place - before.way) / (next->way - before.way);
        stations.insert(next, {Lerp(before.at, next->at, part), key.place});
    }

    const size_t last = stations.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        // The two ends of a loop are the same place, so each takes its missing direction from the
        // other end and both get the same edge.
        const bool joined = loop && (i == 0 || i == last);
        const Vector2 in = i > 0    ? Direction(stations[i - 1].at, stations[i].at)
                           : joined ? Direction(stations[last - 1].at, stations[last].at)
                                    : Direction(stations[0].at, stations[1].at);
        const Vector2 out = i < last ? Direction(stations[i].at, stations[i + 1].at)
                            : joined ? Direction(stations[0].at, stations[1].at)
                                     : in;
        const Vector2 middle = Normalized({in.x + out.x, in.y + out.y, 0});
        const float half = width / 2 * (widthCurve.keys.empty() ? 1 : widthCurve(stations[i].way));
        // Dot is the cosine of half the bend. At a right angle it is 0.71, so the edge reaches
        // 1.41 times as far. Sharp bends stop at the limit, and 0.01 keeps the division from zero.
        const float longer = std::min(LONGEST_CORNER, 1 / std::max(0.01f, Dot(middle, in)));
        stations[i].across = Vector2{-middle.y, middle.x} * (half * longer);
    }

    Shading shading(view, material, values);
    for (size_t i = 0; i < last; ++i) {
        const Station &from = stations[i], &to = stations[i + 1];
        const Color start = gradient(from.way), end = gradient(to.way);
        const auto point = [](const Station& station, float side, Color color) {
            return Shading::Point{station.at + Vector3(station.across * side), {station.way, (1 - side) / 2}, color};
        };
        // The corners go round the shape: along the left edge, where side is 1 and the texture's y
        // is 0, and back along the right one.
        const Shading::Point shape[] = {point(from, 1, start), point(to, 1, end), point(to, -1, end),
                                        point(from, -1, start)};
        shading.Add(texture, shape);
    }
}

DESCRIBE(LineRenderer, Renderer, FIELDS(points, loop, useWorldSpace, gradient, width, widthCurve, texture),
         OPERATIONS(SetColor, SetWidth))

}
