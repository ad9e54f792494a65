#pragma once

#include "core/text/StringTable.h"
#include "views/Element.h"

// The popup with the prizes of several plays in a row, and their sum.
namespace Korvane {

struct PlayResult {
    static PlayResult OfScratcher(const std::string& name, int64_t prize, int winType,
                                  StringTableType table = StringTableType::Global);

    std::string name, win, prize;
};

void AddPlayResult(const Element& popup, const PlayResult& play);
// It wishes better luck where all have won nothing.
void ShowTotalPrize(const Element& popup, int64_t sum, StringTableType table = StringTableType::Global);

}
