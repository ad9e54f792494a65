/*
 * Turns the small window on or off and reports when the game enters or leaves it. Each asker has
 * its own key in a shared set, and UpdatePipState works out the whole condition anew from that set
 * and the two switches.
 */
#include "app/device/PIPManager.h"

#include "analytics/BiEventUtils.h"
#include "core/host/Analytics.h"
#include "device/NativeHelper.h"
#include "state/Switches.h"

namespace Korvane {

void PIPManager::SetPipState(const std::string& key, bool enable) {
    // As this is a set, asking twice with one key is undone by a single withdrawal, while other
    // keys keep their requests.
    if (enable) requests.insert(key);
    else requests.erase(key);
    UpdatePipState();
}

void PIPManager::UpdatePipState() {
    NativeHelper::SetPIP(!requests.empty() && BlackboardQueryUtils::IsPipModeEnabled() &&
                         BlackboardQueryUtils::IsPipModeSettingsEnabled());
}

void PIPManager::OnChangePipMode(const std::string& isSmall) {
    const auto gameId = BlackboardUtils::FindVariable<int>("/enterGameInfo/gameId");
    const auto bet = BlackboardUtils::FindVariable<int64_t>("./totalBetCredit");
    // Without a game and a bet there is nothing to report.
    if (!gameId || !bet) return;
    Analytics::CustomEvent("client_pip_mode", {{"game_id", *gameId},
                                               {"bet", *bet},
                                               {"action", isSmall == "True" ? "pip" : "fullscreen"},
                                               {"slot_enter_context_id", BiEventUtils::GetSlotEnterContextID()}});
}

DESCRIBE(PIPManager, Component, OPERATIONS(SetPipState, UpdatePipState, OnChangePipMode))

}
