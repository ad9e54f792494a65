#include "state/metagames/Scratchers.h"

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
    if (name >= ScratcherName::VIZAD_SEVENS && name <= ScratcherName::TASTY_DISHES) return true;
    Log::Warning("The scratch card {} is unknown.", Value(name).Text());
    return false;
}

void KeepUnfinishedScratcher(ScratcherName name, int64_t credit) {
    const std::string card = BlackboardQueryUtils::GetScratcherName(name);
    Preferences::Current().SetText(GetUnfinishedKey(),
                                   credit > 0 ? StringTableUtils::GetGlobalText("SCRATCHER_UNFINISHED", {card, credit})
                                              : StringTableUtils::GetGlobalText("SCRATCHER_UNFINISHED_LOST", {card}));
    Preferences::Current().Save();
    IS_PLAYING.Set(true);
}

void ForgetUnfinishedScratcher() {
    Preferences::Current().Remove(GetUnfinishedKey());
    IS_PLAYING.Set(false);
}

std::string TakeUnfinishedScratcher() {
    if (IS_PLAYING()) return "";
    const std::string told = Preferences::Current().GetText(GetUnfinishedKey());
    if (!told.empty()) ForgetUnfinishedScratcher();
    return told;
}

}
