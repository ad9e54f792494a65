/*
 * Keeps a scratch card that was paid but not seen to its end, as one text in the preferences.
 * KeepUnfinishedScratcher writes it and raises a blackboard flag, and ForgetUnfinishedScratcher
 * undoes both. TakeUnfinishedScratcher turns what was left into a message, and stays silent while
 * the flag is up.
 */
#include "state/metagames/Scratchers.h"

#include <fmt/format.h>

#include <sstream>

#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/PlayerRecord.h"
#include "state/metagames/CollectingGame.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ClientModels::ScratcherName;

namespace {

constexpr const char* UNFINISHED = "NOT_FINISHED_SCRATCHER";  // with the player's id
std::string GetUnfinishedKey() { return UNFINISHED + BlackboardQueryUtils::GetMyUserId(); }

// One that is being played isn't told of.
constexpr BlackboardQueryUtils::StateValue<bool> IS_PLAYING{"/isPlayingScratcher"};

}

bool IsKnownScratcher(ScratcherName name) {
    // Takes the enum's values from the first card to the last as one unbroken range.
    if (name >= ScratcherName::VIZAD_SEVENS && name <= ScratcherName::TASTY_DISHES) return true;
    Log::Warning("The scratch card {} is unknown.", Value(name).Text());
    return false;
}

void KeepUnfinishedScratcher(ScratcherName name, int64_t credit) {
    if (name == ScratcherName::UNKNOWN) return;
    // Card 3 with 5000 credits becomes "3 5000", which TakeUnfinishedScratcher reads back in that
    // order.
    Preferences::Current().SetText(GetUnfinishedKey(), fmt::format("{} {}", static_cast<int>(name), credit));
    Preferences::Current().Save();
    IS_PLAYING.Set(true);
}

void ForgetUnfinishedScratcher() {
    Preferences::Current().Remove(GetUnfinishedKey());
    IS_PLAYING.Set(false);
}

std::string TakeUnfinishedScratcher() {
    const std::string kept = Preferences::Current().GetText(GetUnfinishedKey());
    if (kept.empty() || IS_PLAYING()) return "";
    // Forgotten before the text is made, so a second call returns nothing.
    ForgetUnfinishedScratcher();
    int name = 0;
    int64_t credit = 0;
    std::istringstream(kept) >> name >> credit;
    const std::string card = BlackboardQueryUtils::GetScratcherName(static_cast<ScratcherName>(name));
    return credit > 0 ? StringTableUtils::GetGlobalText("SCRATCHER_UNFINISHED", {card, credit})
                      : StringTableUtils::GetGlobalText("SCRATCHER_UNFINISHED_LOST", {card});
}

}
