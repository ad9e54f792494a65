/*
 * Keeps paintings by their description, so that the same one is shared and painted once. Of looks
 * one up or paints it, and Tidy drops the longest unused when those that only the map holds take
 * too much room. One mutex guards the map and the counter.
 */
#include "engine/draw/Painting.h"

#include <algorithm>
#include <mutex>
#include <unordered_map>

namespace Engine {

namespace {

constexpr size_t MOST_UNUSED_PIXELS = 32 << 20;  // those of some eight slot machines

struct Kept {
    std::shared_ptr<Painting> painting;
    int64_t lastAsked = 0;
};

std::mutex mutex;
std::unordered_map<std::string, Kept> kept;
int64_t asked = 0;

}

std::shared_ptr<Painting> Painting::Of(const std::string& description, const std::function<bool(Painting&)>& paint) {
    {
        const std::lock_guard lock(mutex);
        if (const auto known = kept.find(description); known != kept.end()) {
            known->second.lastAsked = ++asked;
            return known->second.painting;
        }
    }
    // Painted without the lock, so that others needn't wait. If two threads paint the same
    // description, the first one entered stays and both get it. After a failure nothing is kept,
    // and the next call tries again.
    auto painting = std::make_shared<Painting>();
    if (!paint(*painting)) return nullptr;
    const std::lock_guard lock(mutex);
    return kept.try_emplace(description, painting, ++asked).first->second.painting;
}

void Painting::Tidy() {
    const std::lock_guard lock(mutex);
    std::vector<std::pair<int64_t, const std::string*>> unused;
    size_t pixels = 0;
    for (const auto& [description, each] : kept) {
        // A count of 1 means that only the map holds it. Those in use aren't counted towards the
        // limit.
        if (each.painting.use_count() > 1) continue;
        unused.emplace_back(each.lastAsked, &description);
        pixels += each.painting->texture.GetPixels().size();
    }
    if (pixels <= MOST_UNUSED_PIXELS) return;
    std::ranges::sort(unused);
    // The pointers to the keys stay valid, since erasing from an unordered_map leaves its other
    // entries where they are.
    for (const auto& [lastAsked, description] : unused) {
        if (pixels <= MOST_UNUSED_PIXELS) return;
        const auto oldest = kept.find(*description);
        pixels -= oldest->second.painting->texture.GetPixels().size();
        kept.erase(oldest);
    }
}

}
