/*
 * Keeps the rules of a search as plain state, moved on by the passing of time and by taps. Targets
 * are listed in their given order by one counter, and a find leaves its slot empty until a caller
 * fills it. One clock in milliseconds stamps the log, while the combo and the hint count down
 * beside it.
 */
#include "meta/hidden_objects/Search.h"

#include <algorithm>

namespace Korvane {

Search::Search() : Search(Terms()) {}

Search::Search(Terms newTerms) : terms(std::move(newTerms)) {
    // GetMultiplier clamps to the size of this list and then subtracts one, so the list must not
    // be empty.
    if (terms.multipliers.empty()) terms.multipliers = {1};
    for (int slot = 0; slot < SLOTS; ++slot) Fill(slot);
}

void Search::Pass(double seconds) {
    const double passed = seconds * 1000;
    clock += passed;
    comboLeft = std::max(comboLeft - passed, 0.0);
    RestHint(seconds);
}

void Search::RestHint(double seconds) {
    if (hinted == NONE) hintLeft = std::max(hintLeft - seconds * 1000, 0.0);
}

const Search::Target* Search::GetListed(int slot) const {
    return slots[slot].target == NONE ? nullptr : &terms.targets[slots[slot].target];
}

bool Search::Fill(int slot) {
    if (next == static_cast<int>(terms.targets.size())) return false;
    slots[slot] = {next, next};
    ++next;
    return true;
}

int Search::GetLongestListed() const {
    int longest = NONE;
    for (int slot = 0; slot < SLOTS; ++slot)
        if (slots[slot].target != NONE && (longest == NONE || slots[slot].since < slots[longest].since)) longest = slot;
    return longest;
}

std::optional<Search::Found> Search::Find(int index) {
    const auto listed = std::ranges::find_if(
        slots, [&](const Slot& slot) { return slot.target != NONE && terms.targets[slot.target].index == index; });
    if (listed == slots.end()) return {};
    const Target& target = terms.targets[std::exchange(listed->target, NONE)];
    // GetCombo gives 0 once the time between finds has run out, so a late find starts again at 1.
    // It has to be asked before comboLeft is filled up below.
    combo = GetCombo() + 1;
    comboLeft = static_cast<double>(terms.comboDuration);
    if (hinted == index) hinted = NONE;
    misses.clear();
    log.push_back({Event::FIND, GetTime(), index, target.score});
    return Found{static_cast<int>(listed - slots.begin()), found++, combo, GetMultiplier(combo), target};
}

bool Search::Miss() {
    log.push_back({Event::WRONG, GetTime()});
    // With a duration of 2000, taps at 0, 1500 and 2500 count as two, since the first is 2500 old
    // by then.
    std::erase_if(misses,
                  [&](double when) { return clock - when >= static_cast<double>(terms.penaltyTriggerDuration); });
    misses.push_back(clock);
    if (terms.penaltyTriggerCount < 1 || std::ssize(misses) < terms.penaltyTriggerCount) return false;
    misses.clear();
    return true;
}

float Search::GetComboLeft() const {
    return terms.comboDuration > 0 ? static_cast<float>(comboLeft / static_cast<double>(terms.comboDuration)) : 0;
}

int64_t Search::GetMultiplier(int ofCombo) const {
    return terms.multipliers[std::clamp<size_t>(ofCombo, 1, terms.multipliers.size()) - 1];
}

float Search::GetHintLoad() const {
    if (hinted != NONE) return 0;
    return terms.hintCooltime > 0 ? 1 - static_cast<float>(hintLeft / static_cast<double>(terms.hintCooltime)) : 1;
}

int Search::UseHint() {
    const int slot = GetLongestListed();
    if (!IsHintReady() || slot == NONE) return NONE;
    hinted = GetListed(slot)->index;
    // The full rest is set now, but RestHint doesn't count it down until the hinted object is
    // found.
    hintLeft = static_cast<double>(terms.hintCooltime);
    log.push_back({Event::HINT, GetTime()});
    return hinted;
}

}
