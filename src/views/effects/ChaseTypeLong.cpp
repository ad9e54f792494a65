/*
 * Counts a number in a text up at an even speed. A request is stored whole in chase, and
 * ExecuteChase starts from it both when it is set and when the component is enabled, so one made
 * while it is disabled begins later. Count derives the value from the clock and hands it to Reach,
 * which shows it and records it as the progress from which the next ExecuteChase resumes.
 */
#include "views/effects/ChaseTypeLong.h"

#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"
#include "slot/engine/content/ContentJackpotCredit.h"
#include "state/games/Jackpots.h"
#include "state/rules/NumberUtils.h"
#include "ui/context/ContextUtils.h"

namespace Korvane {

void ChaseTypeLong::SetNonstopChase(ContextElement* textElement, int64_t prev, int64_t current, int deltaMS,
                                    std::string key, StringTableType tableType, bool isNonStop,
                                    int64_t showMultiplierNumerator, VariableOf<int64_t> updatedProgress) {
    chase = {textElement,    prev, current, deltaMS, std::move(key), tableType, isNonStop, showMultiplierNumerator,
             updatedProgress};
    ExecuteChase();
}

void ChaseTypeLong::ShowJackpot(const Element& text, Blackboard* jackpotInfo, int64_t showMultiplierNumerator,
                                bool isNonStop, int64_t factor) {
    const Ref chase = text.Get<ChaseTypeLong>();
    if (!chase) return;
    BlackboardQueryUtils::InitJackpotInfo(jackpotInfo);
    const auto read = [&](const char* key) {
        return NumberUtils::GetMultiplierNumeratorValue(BlackboardQueryUtils::ReadValue<int64_t>(jackpotInfo, key),
                                                        factor);
    };
    chase->SetNonstopChase(text, read("prev"), read("current"),
                           BlackboardQueryUtils::ReadValue<int>(jackpotInfo, "deltaMs"), "", StringTableType::Global,
                           isNonStop, showMultiplierNumerator,
                           BlackboardUtils::FindVariable<int64_t>(jackpotInfo, "progress"));
}

void ChaseTypeLong::ExecuteChase() {
    if (!chase.textElement) return;
    progress = chase.updatedProgress.Or(progress);
    // With a chase from 100 to 200, a progress of 150 replaces prev and the count resumes there. A
    // progress of 250 lies beyond the end, so it is reset and the count begins at 100.
    if (progress > chase.current) SetProgress(0);
    else if (progress != 0) chase.prev = progress;

    counting.Stop();
    // A chase with no way or no time left shows its end at once, even while disabled.
    if (chase.prev >= chase.current || chase.deltaMS <= 0) SetText(chase.current);
    else if (IsActive()) counting = Count();
}

Routine ChaseTypeLong::Count() {
    const double perSecond = static_cast<double>(chase.current - chase.prev) * 1000 / chase.deltaMS;
    const Clock& clock = World::Current().clock;
    // Set back by one frame, so that the first pass already counts that frame's time.
    const double begin = clock.time - clock.delta;
    int64_t shown = -1;
    for (int tick = 0;; co_await NextTickOf(static_cast<float>(chase.deltaMS) / 1000)) {
        // Skipped ticks cost no accuracy, since the value comes from the clock and isn't added up.
        if (tick++ % everyTick != 0) continue;
        const double time = clock.time - begin;
        const double value = static_cast<double>(chase.prev) + time * perSecond;
        // 9e18 is just below the largest int64_t: a nonstop chase runs on past current, and the
        // casts below still can't overflow.
        if (value >= (chase.isNonStop ? 9e18 : static_cast<double>(chase.current))) co_return Reach(chase.current);
        if (static_cast<int64_t>(value) != shown) Reach(shown = static_cast<int64_t>(value));
    }
}

void ChaseTypeLong::Reach(int64_t value) {
    SetText(value);
    SetProgress(value);
}

void ChaseTypeLong::SetProgress(int64_t value) {
    progress = value;
    if (chase.updatedProgress) chase.updatedProgress.Set(value);
}

void ChaseTypeLong::SetText(int64_t value) const {
    // A numerator up to the denominator, 0 included, leaves the amount as it is. The progress
    // stays unmultiplied either way.
    if (chase.showMultiplierNumerator > NumberUtils::GetGlobalDenominator())
        value = NumberUtils::GetMultiplierNumeratorValue(value, chase.showMultiplierNumerator);
    ContextUtils::SetText(chase.textElement, chase.key.empty()
                                                 ? FormatUtility::CommaNumberFormat(value)
                                                 : StringTableUtils::GetString(chase.tableType, chase.key, {value}));
}

DESCRIBE(ChaseTypeLong, Component, FIELDS(everyTick))

}
