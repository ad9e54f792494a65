#include "views/effects/ScreenMusic.h"

#include "app/sound/MetaStreamingSoundController.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/GameFlow.h"
#include "state/Screens.h"

namespace Korvane {

static void PauseOthers(bool isPaused) {
    if (const auto& lobby = MetaStreamingSoundController::Instance()) lobby->PauseBGM(isPaused);
    if (!BlackboardQueryUtils::IsIngame()) return;
    const auto game = BlackboardUtils::FindVariable<Ref<SceneObject>>("./ContentFSM").Or(nullptr);
    const auto* const flow = game ? game->Get<ZaruDovido::Slot::GameFlow>() : nullptr;
    for (const std::string& sound : {flow ? flow->music : "Music", std::string("Casino Ambience")}) {
        IGSHandler& ofMachine = GSManager::Find(sound);
        isPaused ? ofMachine.Pause() : ofMachine.UnPause();
    }
}

void ScreenMusic::OnFirstFrame() {
    hasBegun = true;
    PauseOthers(true);
    Change(bgmName);
}

// By then its sounds may be gone from the manager.
void ScreenMusic::OnDestroy() {
    playing.Stop();
    if (hasBegun) PauseOthers(false);
}

void ScreenMusic::Change(const std::string& other) {
    bgmName = other;
    if (!hasBegun || playing.id == other) return;
    playing.Stop();
    playing = GameSound(other);
    playing.Play();
}

DESCRIBE(ScreenMusic, Component, FIELDS(bgmName))

}
