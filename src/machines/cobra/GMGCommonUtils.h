#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot::GMG::GMGCommonUtils {

constexpr int COLLECT_BONUS_ID = 25304;
constexpr int BASE_WAGER = 25;  // all multipliers count in such parts of the bet

struct AdditionalSymbolInfo {
    Cell position;
    int betMultiplier;
};

struct CollectSymbolInfo {
    Cell position;
    int type;  // 0 to 3 for a jackpot
    int betMultiplier;
    int symbolMultiplierIndex;  // the coin that it shows
    std::vector<AdditionalSymbolInfo> additionalSymbolPay;
};

struct SpacialFrameInfo {
    std::vector<Cell> positionList;
    int spinCountForEnd = 0;  // 0 where there are no frames
};

// Of the open spin, in the server's order.
std::vector<CollectSymbolInfo> GetCollectSymbols();

// Of the bet that is set, of the free spins, and those with which a bonus begins.
SpacialFrameInfo GetCurrentSpacialFrameData();
SpacialFrameInfo GetFreeGameSpacialFrameData();
SpacialFrameInfo GetInsGameSpacialFrameData();

// Frames the cells that have none yet. Throws std::out_of_range for one outside of the window.
void AddFrames(const ReelWindow& window, const SpacialFrameInfo& frames);
void PlayOverlaySymbolAnimation(const ReelWindow& window, const std::string& state);
void ClearSlotOverlay(const ReelWindow& window);

// An edit of the current strips that can be undone.
void ReplaceReelStripWithCustomData(int reelIndex, int beginIndex, const std::string& key, Value value, bool clears);

}
