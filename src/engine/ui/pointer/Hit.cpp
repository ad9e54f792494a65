/*
 * Lists the living hit sources, which enter and leave in constructor and destructor, and merges
 * what they find at a place.
 */
#include "engine/ui/pointer/Hit.h"

#include <algorithm>
#include <tuple>

namespace Engine {

namespace {

std::vector<HitSource*>& Sources() {
    static std::vector<HitSource*> sources;
    return sources;
}

}

bool Hit::IsBehind(const Hit& other) const {
    return std::tie(cameraDepth, layer, order, nearness) <
           std::tie(other.cameraDepth, other.layer, other.order, other.nearness);
}

HitSource::HitSource() { Sources().push_back(this); }
HitSource::~HitSource() { std::erase(Sources(), this); }

std::vector<Hit> HitSource::FindAll(Vector2 screen) {
    std::vector<Hit> hits;
    for (HitSource* source : Sources()) source->FindHits(screen, hits);
    // Equal hits come in drawing order, which a stable sort keeps, so the reversal puts the later
    // one in front.
    std::stable_sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.IsBehind(b); });
    std::reverse(hits.begin(), hits.end());
    return hits;
}

}
