/*
 * Keeps a progress for each named job and averages them by weight.
 */
#include "core/performance/WeightProgress.h"

namespace RedoDoror {

void WeightProgress::UpdateProgress(std::string_view key, float progress) {
    ProgressItem* const item = weightDict.Find(key);
    if (!item) throw std::out_of_range("there is no job " + std::string(key));
    item->progress = progress;
}

float WeightProgress::GetTotalProgress() const {
    if (weightDict.empty()) return 0;
    float done = 0, all = 0;
    for (const auto& [key, item] : weightDict) {
        // With weights 3 and 1, the first job done and the second not begun, the total is 3 / 4 =
        // 0.75.
        done += item.progress * item.weight;
        all += item.weight;
    }
    return done / all;
}

}
