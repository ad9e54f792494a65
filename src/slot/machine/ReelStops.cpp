/*
 * Brings spinning reels to rest column by column, unless a press of the player cuts the order
 * short. A first pass waits for the turn of each column and stops what spins there; on a board it
 * leaves out the cells that are expected, and a second pass takes these one at a time with
 * suspense. The reel last told to stop is carried along, as the next turn waits on its movement.
 * Once a turn reports a press, both passes end and what still moves is forced to stop.
 */
#include "slot/machine/ReelStops.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/ReelExpectation.h"
#include "slot/machine/SpinKind.h"

namespace ZaruDovido::Slot {

namespace {

constexpr float SUSPENSE_SECONDS = 1.3f;
constexpr float LANDING_SECONDS = 0.25f;  // of what the reel before has brought

// Cells that stop together have one sound. Whole reels have a view for theirs.
void SoundCellOf(const ReelWindow& window, int column) {
    // Columns from the fifth on share one sound: column 6 gives min(6, 4) + 1 = 5, so Reel_Stop_5.
    if (window.isBoard) GSManager::Play(fmt::format("Reel_Stop_{}", std::min(column, 4) + 1));
}

// It begins once its reason has landed.
Routine HoldInSuspense(Ref<ReelWindow> window, Ref<BaseReel> reel, Patience patience) {
    const auto tell = [&](const char* event) {
        MachineEvents::SendSlotDetailEvent(event, reel->reelIndex, window->machine().slotIndex);
    };
    tell("BeginExpectation");
    const SoundScene scene("Content_Expectation");
    const LoopedSound suspense(window->GetSuspenseOf(*reel));
    reel->Play("Suspense");
    // The suspense is split among the expected reels of a column, so that it takes as long
    // whatever their number. With three of them each holds for 1.3 / 3, about 0.43 seconds.
    const auto sharing = std::ranges::count_if(window->machine().reels, [&](const auto& other) {  // cells of a column
        return other->beginColumn == reel->beginColumn && IsExpected(*window, *other);
    });
    const float part = 1.0f / static_cast<float>(sharing);
    co_await patience.Pause(window, LANDING_SECONDS * part);
    const auto awaited = FindAwaitedBefore(*window, reel->beginColumn);
    for (const auto& symbol : awaited) symbol->Play("Expectation");
    co_await patience.Pause(window, (SUSPENSE_SECONDS - LANDING_SECONDS) * part);
    for (const auto& symbol : awaited) symbol->Skip();
    reel->Play("Relief");
    tell("EndExpectation");
}

// Whether the player has cut it short.
Task<bool> AwaitTurnOf(Ref<ReelWindow> window, Ref<BaseReel> reel, Ref<BaseReel> before, bool isExpected) {
    const Patience patience;
    if (!isExpected) {
        const auto timing = ContentCustomData::GetSpinSequence();
        const int kind = KindOfSpin();
        float delay = timing->GetReelStopDelay(kind, reel->beginColumn);
        if (!before) delay += timing->GetSpinDelay(kind);
        const bool isHurried = co_await patience.Pause(window, delay);
        // States are compared by their order, so a reel before that is already further than asked
        // doesn't hold this one up.
        const SpinState awaited = timing->GetReelStopCondition(kind, reel->beginColumn);
        while (before && before->movement->GetSpinState() < awaited && !patience.IsOver()) co_await NextFrame();
        co_return isHurried || patience.IsOver();
    }
    while (before && !before->movement->IsStopped() && !patience.IsOver()) co_await NextFrame();
    if (!patience.IsOver()) co_await HoldInSuspense(window, reel, patience);
    co_return patience.IsOver();
}

}

Routine StopInTurn(Ref<ReelWindow> window) {
    const auto& reels = window->machine().reels;
    const int columns = window->data().column;
    if (std::ranges::none_of(reels, [](const auto& reel) { return reel->movement->IsSpinning(); })) co_return;
    const auto waits = [&](const BaseReel& reel) { return window->isBoard && IsExpected(*window, reel); };
    bool isHurried = false;
    Ref<BaseReel> before;
    for (int column = 0; column < columns && !isHurried; ++column) {
        // Cells are numbered row by row, so on a board this is the top cell of the column.
        BaseReel& first = window->machine().GetReel(column);
        window->onNextColumn(column);
        isHurried = co_await AwaitTurnOf(window, &first, before, !window->isBoard && IsExpected(*window, first));
        bool stops = false;
        for (const auto& reel : reels)
            if (reel->beginColumn == column && reel->movement->IsSpinning() && !waits(*reel)) {
                reel->movement->Stop();
                // The last one stopped in a column is what the next turn waits for. A column where
                // nothing spins leaves the earlier reel in place.
                before = reel;
                stops = true;
            }
        if (stops) window->onStopping(column);
        if (stops && !isHurried) SoundCellOf(*window, column);
    }
    for (int column = 0; column < columns; ++column)
        for (const auto& reel : reels)
            if (reel->beginColumn == column && !isHurried && waits(*reel) && reel->movement->IsSpinning()) {
                // A press during this wait still stops this cell, and ends the turns of those
                // after it.
                isHurried = co_await AwaitTurnOf(window, reel, before, true);
                reel->movement->Stop();
                before = reel;
                if (!isHurried) SoundCellOf(*window, column);
            }
    if (!isHurried) co_return;
    window->onHurried();
    MachineEvents::SendContentUIDetailEvent("SkipSpin");
    SoundCellOf(*window, columns - 1);
    // Reels that were told to stop but haven't come to rest are forced as well, not only those
    // that spin.
    for (const auto& reel : reels)
        if (!reel->movement->IsStopped()) reel->movement->ForceStop();
}

}
