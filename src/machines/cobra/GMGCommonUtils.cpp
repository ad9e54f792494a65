/*
 * Turns the server's answers into plain lists of collect steps and frames, and offers the edits
 * that other code makes with them on the overlay and the reel strips. Frames come from the answer
 * to the bet, the spin or the bonus, and all pass through one conversion before they are drawn.
 */
#include "machines/cobra/GMGCommonUtils.h"

#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/machine/Answers.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/bonus/DeckEdits.h"

namespace ZaruDovido::Slot::GMG::GMGCommonUtils {

using namespace BlackboardUtils;

namespace {

// The latter is for answers that list positions without a count. It must not be 0, or AddFrames
// would draw none of them.
constexpr int FRAME_SYMBOL = 10, BONUS_FRAME_SPINS = 3;

Cell PositionOf(const Blackboard& entry) { return DeckEdits::ToCell(entry.GetValue<List<int>>("position")); }

// The count is kept even when the list is empty, so a count above 0 doesn't prove that there are
// frames.
SpacialFrameInfo ToFrames(const BlackboardList& positions, int spinCount) {
    SpacialFrameInfo frames{.spinCountForEnd = spinCount};
    for (const auto& position : positions) frames.positionList.push_back(DeckEdits::ToCell(InnerList(position)));
    return frames;
}

}

std::vector<CollectSymbolInfo> GetCollectSymbols() {
    std::vector<CollectSymbolInfo> steps;
    const Blackboard* const result = BonusUtils::GetBonusResponse(COLLECT_BONUS_ID);
    if (!result) return steps;
    for (const Blackboard* const entry : result->GetValue<BlackboardList>("collectSymbolInfoList")) {
        steps.push_back({PositionOf(*entry),
                         entry->GetValue<int>("type"),
                         entry->GetValue<int>("betMultiplier"),
                         entry->GetValue<int>("symbolMultiplierIndex"),
                         {}});
        // These belong to the step just added, hence back().
        for (const Blackboard* const more : entry->GetValue<BlackboardList>("additionalSymbolPay"))
            steps.back().additionalSymbolPay.push_back({PositionOf(*more), more->GetValue<int>("betMultiplier")});
    }
    return steps;
}

SpacialFrameInfo GetCurrentSpacialFrameData() {
    return ToFrames(BetValue<BlackboardList>("frames/positionList"), BetValue<int>("frames/spinCountForEnd"));
}

SpacialFrameInfo GetFreeGameSpacialFrameData() {
    return ToFrames(SpinValue<BlackboardList>("freespinSpacialFrameData/positionList"), BONUS_FRAME_SPINS);
}

SpacialFrameInfo GetInsGameSpacialFrameData() {
    return ToFrames(BonusValue<BlackboardList>("positionList"), BONUS_FRAME_SPINS);
}

void AddFrames(const ReelWindow& window, const SpacialFrameInfo& frames) {
    // Draws nothing then, even if positions are listed, and leaves the frames that are there.
    if (frames.spinCountForEnd == 0) return;
    for (const Cell cell : frames.positionList) {
        // Called for its exception alone. Cells earlier in the list are framed by then.
        window.ReelAt(cell);
        // Makes repeated calls and duplicate cells harmless.
        if (window.machine().HasOverlaySymbol(cell.GetHashCode())) continue;
        window.machine()
            .overlay->AddSymbol(cell.column, cell.row, *window.MakeSymbol(FRAME_SYMBOL))
            .Play("Set Overlay");
    }
}

void PlayOverlaySymbolAnimation(const ReelWindow& window, const std::string& state) {
    for (const auto& frame : window.machine().overlay->symbols) frame->Play(state);
}

void ClearSlotOverlay(const ReelWindow& window) { window.machine().overlay->Clear(); }

void ReplaceReelStripWithCustomData(int reelIndex, int beginIndex, const std::string& key, Value value, bool clears) {
    BaseReelStrip& strip = *GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reelIndex);
    const int place = strip.CalcIndex(beginIndex);
    // Edits a clone, because the strip's symbol is shared and others may hold it. Without clears,
    // the other custom data stays.
    const Shared<SymbolInfo> symbol = strip.GetSymbol(place)->Clone();
    if (clears) symbol->customData = {};
    symbol->customData[key] = std::move(value);
    strip.ReplaceRange(place, {symbol});
}

}
