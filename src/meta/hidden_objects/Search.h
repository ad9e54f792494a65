#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "core/Namespaces.h"

namespace Korvane {

// A search for hidden objects, without anything to be seen: its clock, the three names that are listed at a time, and
// what finds and wrong taps bring. All its times are milliseconds of play, whatever the length of the frames.
class Search {
public:
    static constexpr int SLOTS = 3, NONE = -1;

    struct Target {
        int index = 0;  // in the picture
        std::string name;
        int64_t score = 0;
    };
    struct Terms {
        std::vector<Target> targets;
        std::vector<int64_t> multipliers;  // of the first find in a row, the second and so on; later ones as the last
        int64_t comboDuration = 0;
        int64_t hintCooltime = 0;
        int64_t timeLimit = 0;  // 0: none
        int penaltyTriggerCount = 0;
        int64_t penaltyTriggerDuration = 0;
    };
    struct Event {
        enum Kind { FIND, WRONG, HINT, BOOSTER } kind;
        int64_t time = 0;
        int value = 0;  // the object, or the booster
        int64_t score = 0;
    };
    struct Found {
        int slot = 0;   // empty until it is filled again
        int order = 0;  // among the finds, from 0
        int combo = 0;
        int64_t multiplier = 0;
        Target target;
    };

    Search();
    explicit Search(Terms terms);

    void Pass(double seconds);
    // All that goes on while a booster works.
    void RestHint(double seconds);
    int64_t GetTime() const { return static_cast<int64_t>(clock); }
    int64_t GetTimeLeft() const { return std::max<int64_t>(terms.timeLimit - GetTime(), 0); }
    // A little later than the player is told, so that his last tap counts.
    bool IsTimeUp() const { return terms.timeLimit > 0 && GetTime() > terms.timeLimit + 500; }
    bool IsDone() const { return found == static_cast<int>(terms.targets.size()); }
    const Terms& GetTerms() const { return terms; }

    // Null for an empty one.
    const Target* GetListed(int slot) const;
    // Lists the next name there. False when none is left.
    bool Fill(int slot);
    // The one whose name has waited longest; NONE while all are empty.
    int GetLongestListed() const;

    // None for an object that isn't listed.
    std::optional<Found> Find(int index);
    // Whether it was one too many in a short time.
    bool Miss();
    int GetCombo() const { return comboLeft > 0 ? combo : 0; }
    float GetComboLeft() const;
    int64_t GetMultiplier(int ofCombo) const;

    // It points at one object until that is found, and then rests.
    bool IsHintReady() const { return hinted == NONE && hintLeft <= 0; }
    float GetHintLoad() const;
    // The object, or NONE when there is none to point at.
    int UseHint();
    int GetHinted() const { return hinted; }

    void NoteBooster(int type) { log.push_back({Event::BOOSTER, GetTime(), type}); }
    const std::vector<Event>& GetLog() const { return log; }

private:
    struct Slot {
        int target = NONE;  // among those of the terms
        int since = 0;      // a number that grows with each name
    };

    Terms terms;
    std::array<Slot, SLOTS> slots;
    int next = 0, found = 0, combo = 0, hinted = NONE;
    double clock = 0, comboLeft = 0, hintLeft = 0;
    std::vector<double> misses;  // when they were
    std::vector<Event> log;
};

}
