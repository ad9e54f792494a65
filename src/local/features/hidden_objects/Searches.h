#pragma once

#include <set>

#include "local/Feature.h"

// Searches for hidden objects, as a client tells them afterwards.
namespace Korvane::Local {

// The finds of a play log that can be true: each of another object that was wanted, in the order of time, and none
// later than the time that has passed. Each comes with its place in its combo, from 0 on.
template <class Content, class Log>
std::vector<std::pair<int, int>> BelieveFinds(const MessageList<Log>& log, std::set<int> wanted, int64_t comboDuration,
                                              int64_t passed) {
    constexpr int64_t OF_TRAVEL = 1000;
    std::vector<std::pair<int, int>> finds;
    int64_t last = 0;
    for (const Log& entry : log) {
        const auto* const find = entry.content.template As<Content>();
        if (!find || entry.time < last || entry.time > passed + OF_TRAVEL || wanted.erase(find->objectIndex) == 0)
            continue;
        const bool goesOn = !finds.empty() && entry.time - last < comboDuration;
        finds.emplace_back(find->objectIndex, goesOn ? finds.back().second + 1 : 0);
        last = entry.time;
    }
    return finds;
}

}
