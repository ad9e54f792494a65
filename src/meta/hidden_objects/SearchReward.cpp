/*
 * Joins the amounts above zero into one line, coins first, with a gap only when both are there;
 * without either the text is empty.
 */
#include "meta/hidden_objects/SearchReward.h"

#include "core/text/StringTableUtils.h"

namespace Korvane {

std::string DescribeSearchReward(int64_t coins, int64_t gems) {
    std::string text;
    if (coins > 0) text = StringTableUtils::GetGlobalText("HIDDEN_OBJECTS_CHAPTER_REWARD_POPUP_COIN", {coins});
    if (coins > 0 && gems > 0) text += "   ";
    if (gems > 0) text += StringTableUtils::GetGlobalText("HIDDEN_OBJECTS_CHAPTER_REWARD_POPUP_GEM", {gems});
    return text;
}

}
