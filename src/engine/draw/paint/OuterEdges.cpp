/*
 * Collects the sides of triangles, sorts them by place so that shared ones lie next to each other,
 * and makes a strip for each slanted side left without a partner. Both lists are static to reuse
 * their memory, and the returned span points into one, so calls must not overlap between threads.
 */
#include "engine/draw/paint/OuterEdges.h"

#include <algorithm>
#include <tuple>
#include <vector>

namespace Engine {

namespace {

struct Edge {
    const Corner* from;
    const Corner* to;
    const Corner* inside;  // the triangle's third corner

    // Compares places rather than addresses, so triangles that have corners of their own still
    // share an edge.
    auto Places() const { return std::tuple(from->at.x, from->at.y, to->at.x, to->at.y); }
};

bool IsSlanted(Vector2 a, Vector2 b) { return std::abs(a.x - b.x) > 0.02f && std::abs(a.y - b.y) > 0.02f; }

}

std::span<const std::array<Corner, 4>> FindOuterEdges(std::span<const Corner> corners, std::span<const int> triangles) {
    static std::vector<Edge> edges;
    static std::vector<std::array<Corner, 4>> strips;
    edges.clear();
    strips.clear();
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const Corner* const c[] = {&corners[triangles[i]], &corners[triangles[i + 1]], &corners[triangles[i + 2]]};
        // Half of an upright rectangle has only its diagonal slanted.
        if (IsSlanted(c[0]->at, c[1]->at) + IsSlanted(c[1]->at, c[2]->at) + IsSlanted(c[2]->at, c[0]->at) < 2) continue;
        for (int side = 0; side < 3; ++side) {
            Edge edge{c[side], c[(side + 1) % 3], c[(side + 2) % 3]};
            // Neighbours may run along a shared edge in opposite directions; one fixed direction
            // makes them equal.
            if (std::pair(edge.to->at.x, edge.to->at.y) < std::pair(edge.from->at.x, edge.from->at.y))
                std::swap(edge.from, edge.to);
            edges.push_back(edge);
        }
    }
    std::sort(edges.begin(), edges.end(), [](const Edge& a, const Edge& b) { return a.Places() < b.Places(); });
    for (size_t i = 0; i < edges.size(); ++i) {
        const Edge& edge = edges[i];
        // An edge between two triangles comes twice.
        if (i + 1 < edges.size() && edges[i + 1].Places() == edge.Places()) {
            ++i;
            continue;
        }
        const Vector2 from = edge.from->at, to = edge.to->at;
        if (!IsSlanted(from, to) || (edge.from->color.a <= 0 && edge.to->color.a <= 0)) continue;
        const Vector2 along = (to - from) * (1 / Length(to - from));
        Vector2 out{along.y, -along.x};
        // From (0, 0) to (3, 4) `out` is (0.8, -0.6); an inside corner at (4, 0) gives 3.2, so it
        // is turned round.
        if (Dot(out, edge.inside->at - from) > 0) out = out * -1;
        const auto faded = [&](Corner corner) {
            corner.at = corner.at + out;
            corner.color.a = 0;
            return corner;
        };
        // Goes round the strip, so that 0, 1, 2 and 0, 2, 3 are its two triangles.
        strips.push_back({*edge.from, *edge.to, faded(*edge.to), faded(*edge.from)});
    }
    return strips;
}

}
