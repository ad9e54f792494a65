/*
 * Changes the windows of a deal in place by spreading its wilds, and tells each step in the order
 * in which it happened. Spread goes twice over all windows: first wilds expand downwards and leap
 * to later windows, then they infect high symbols in the reels beside them. Both passes write
 * through Burn, which is where cells change and the record grows.
 */
#include <algorithm>
#include <deque>
#include <ranges>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Wildfire {

// Wilds burn down to the lowest row. In free spins they leap on to the same reel of all windows after theirs, and may
// multiply more with each leap. In the end they set fire to "high" symbols beside them. Scatters don't burn.
class Fire {
public:
    explicit Fire(Deal& deal)
        : deal(deal),
          wild(deal.Number("wild")),
          high(deal.Number("high")),
          scatter(deal.Number("scatter")),
          leaps(deal.rules.Find("leaps")) {}

    void Spread() {
        for (size_t i = 0; i < deal.windows.size(); ++i) Expand(i);
        // A loop of its own, since a window has all its wilds only after every window before it
        // has sent its leaps.
        for (size_t i = 0; i < deal.windows.size(); ++i) Infect(i);
        deal.Tell("fires", std::move(told));
    }

private:
    using Reel = std::vector<Shown>;
    // Burn puts these into the record as they are, so their values matter to whoever reads it.
    enum Kind { EXPANDED, LEAPT, INFECTED };

    static int First(const Reel& reel, int symbol) {
        const auto found = std::ranges::find(reel, symbol, &Shown::symbol);
        return found == reel.end() ? -1 : static_cast<int>(found - reel.begin());
    }
    static int Last(const Reel& reel, int symbol) {
        for (int row = static_cast<int>(reel.size()) - 1; row >= 0; --row)
            if (reel[row].symbol == symbol) return row;
        return -1;
    }
    // Looks at all symbols from that row on, not only at wilds. The row must be on the reel, as
    // there is no greatest of nothing.
    static int64_t Strongest(const Reel& reel, int from) {
        return std::ranges::max(reel | std::views::drop(from), {}, &Shown::multiplier).multiplier;
    }

    // The first of them multiplies for all.
    void Burn(Kind kind, size_t window, size_t column, const std::vector<int>& rows, int64_t multiplier = 1) {
        Reel& reel = deal.windows[window][column];
        // A multiplier of 3 over three rows is written as 3, 1, 1, so that it is there only once.
        for (const int row : rows) reel[row] = {wild, row == rows.front() ? multiplier : 1};
        told.emplace_back(Json::Object{{"kind", kind},
                                       {"window", window},
                                       {"column", column},
                                       {"rows", ListOf(rows)},
                                       {"multiplier", multiplier}});
    }
    std::vector<int> RowsFrom(const Reel& reel, int first) const {
        std::vector<int> rows;
        for (int row = first; row < std::ssize(reel); ++row)
            if (reel[row].symbol != scatter) rows.push_back(row);
        return rows;
    }

    // One below a wild that has leapt there before is a part of that.
    bool Expands(size_t window, size_t column, int row) const {
        // Windows are expanded in order, so those before this one already show their burnt wilds.
        // If one of them has its first wild in row 1, a wild in row 2 here doesn't expand, but one
        // in row 0 does.
        for (size_t before = 0; leaps && before < window; ++before)
            if (const int other = First(deal.windows[before][column], wild); other >= 0 && other <= row) return false;
        return row >= 0;
    }

    void Expand(size_t window) {
        std::vector<std::pair<size_t, int>> burning;  // columns, and from which row on
        for (size_t column = 0; column < deal.windows[window].size(); ++column) {
            const Reel& reel = deal.windows[window][column];
            const int row = First(reel, wild);
            if (!Expands(window, column, row)) continue;
            // Rows and multiplier are taken from the reel before Burn overwrites it.
            Burn(EXPANDED, window, column, RowsFrom(reel, row), Strongest(reel, row));
            burning.emplace_back(column, row);
        }
        if (!leaps) return;
        const Json::List& factors = deal.rules["factors"].Items();
        // One count for each burning column, kept over all later windows.
        std::vector<size_t> counts(burning.size(), 1);
        for (size_t next = window + 1; next < deal.windows.size(); ++next)
            for (size_t i = 0; i < burning.size(); ++i) {
                const auto [column, row] = burning[i];
                const Reel& reel = deal.windows[next][column];
                // A multiplier that is already there moves the count on by one more, before Burn
                // replaces it.
                if (Strongest(reel, row) > 1) ++counts[i];
                // With factors of 1, 2, 3 and 5 the leaps multiply by 2, 3 and 5, and stay at 5
                // from then on. If the first leap meets a multiplier, it begins with 3.
                const int64_t factor = factors.empty() ? 1 : Whole(factors[std::min(counts[i]++, factors.size() - 1)]);
                Burn(LEAPT, next, column, RowsFrom(reel, row), factor);
            }
    }

    void Infect(size_t window) {
        Window& reels = deal.windows[window];
        // Columns whose wilds may still set fire to others. A reel that caught fire joins at the
        // end, so the fire can go on across the window. It stops because a burnt reel has no high
        // symbols left.
        std::deque<int> burning;
        for (int column = 0; column < std::ssize(reels); ++column)
            if (First(reels[column], wild) >= 0) burning.push_back(column);
        for (; !burning.empty(); burning.pop_front()) {
            const int column = burning.front();
            // In this mode a reel also burns its own high symbols, if the lowest of them is right
            // above the first wild or further down. With the wild in row 2, one in row 1 is
            // enough, and all in the reel burn.
            if (const int last = Last(reels[column], high);
                leaps && last >= 0 && last >= First(reels[column], wild) - 1)
                BurnHighs(window, column);
            // Looked up again, as the burnt symbols may have moved the first wild up.
            const int row = First(reels[column], wild);
            for (const int beside : {column - 1, column + 1}) {
                if (beside < 0 || beside >= std::ssize(reels)) continue;
                const int first = First(reels[beside], high);
                // The first wild must be level with the highs beside it, anywhere from the first
                // to the last of them.
                if (first < 0 || row < first || row > Last(reels[beside], high)) continue;
                BurnHighs(window, beside);
                burning.push_back(beside);
            }
        }
    }
    void BurnHighs(size_t window, int column) {
        const Reel& reel = deal.windows[window][column];
        std::vector<int> rows;
        // From the lowest row up, so that the rows are told in that order.
        for (int row = static_cast<int>(reel.size()) - 1; row >= 0; --row)
            if (reel[row].symbol == high) rows.push_back(row);
        Burn(INFECTED, window, column, rows);
    }

    Deal& deal;
    const int wild, high, scatter;
    const bool leaps;
    Json::List told;
};

void SpreadFire(Deal& deal) { Fire(deal).Spread(); }

const Twist WILDFIRE{"wildfire", SpreadFire};

}

}

}
