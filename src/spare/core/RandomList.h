#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace Korvane {

// Values of which one is drawn. Those without a probability share what the others leave of 1.
template <class T>
class RandomList {
public:
    struct Item {
        T value;
        std::optional<float> probability;
    };
    std::vector<Item> Items;

    // Takes it even with a probability that makes no sense, but says so.
    void Add(T value, std::optional<float> probability = {}) {
        Items.push_back({std::move(value), probability});
        if (probability.value_or(0) < 0)
            Log::Warning("Probability is set to {:.4g}%. It can't be less than zero.", *probability * 100);
        else if (TotalProbability() > 1)
            Log::Warning("Total probability is {:.4g}%. It can't exceed 100%.", TotalProbability() * 100);
    }

    float TotalProbability() const {
        float total = 0;
        for (const Item& item : Items) total += item.probability.value_or(0);
        return total;
    }
    bool HasRemainder() const { return CountRemainders() > 0; }

    // T's default when the draw falls on none.
    T SelectRandom(bool ignoreProbability = false) const {
        if (ignoreProbability)
            return Items.empty() ? T() : Items[Random::Range(0, static_cast<int>(Items.size()))].value;
        const float total = TotalProbability();
        if (total < 1 && !HasRemainder())
            Log::Warning("Total probability is {:.4g}%. If less than 100%, return can be null.", total * 100);
        const float share = HasRemainder() ? std::max((1 - total) / CountRemainders(), 0.0f) : 0;
        float left = Random::Value();
        for (const Item& item : Items)
            if ((left -= item.probability.value_or(share)) < 0) return item.value;
        return T();
    }

private:
    float CountRemainders() const {
        return static_cast<float>(std::ranges::count_if(Items, [](const Item& item) { return !item.probability; }));
    }
};

}
