#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

namespace RedoDoror {

// The progress of several jobs together, each counted by its weight.
class WeightProgress {
public:
    void AddProgress(std::string_view key, float weight) { weightDict[key] = {0, weight}; }
    // Throws std::out_of_range for a job that wasn't added.
    void UpdateProgress(std::string_view key, float progress);
    // From 0 to 1; 0 without jobs.
    float GetTotalProgress() const;
    void Clear() { weightDict.clear(); }

private:
    struct ProgressItem {
        float progress = 0;
        float weight = 0;
    };
    OrderedMap<std::string, ProgressItem> weightDict;
};

}
