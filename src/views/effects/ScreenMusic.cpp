#include "views/effects/ScreenMusic.h"

#include "app/sound/MetaStreamingSoundController.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"

namespace Korvane {

static void PauseOthers(bool isPaused) {
    if (const auto& lobby = MetaStreamingSoundController::Instance()) lobby->PauseBGM(isPaused);
    if (!BlackboardQueryUtils::IsIngame()) return;
    IGSHandler& machine = GSManager::Find("Music");
    isPaused ? machine.Pause() : machine.UnPause();
}

void ScreenMusic::OnFirstFrame() {
    hasBegun = true;
    PauseOthers(true);
    GSManager::Play(bgmName);
}

void ScreenMusic::OnDestroy() {
    GSManager::Stop(bgmName);
    if (hasBegun) PauseOthers(false);
}

void ScreenMusic::Change(const std::string& other) {
    if (bgmName == other) return;
    if (hasBegun) GSManager::Stop(bgmName);
    bgmName = other;
    if (hasBegun) GSManager::Play(bgmName);
}

DESCRIBE(ScreenMusic, Component, FIELDS(bgmName))

}
