/*
 * Keeps a stack of the screens that bring music of their own, so that the last to open is the one
 * heard. The first pauses the lobby and the machine, and a later one pauses the screen below it.
 * When the top one is destroyed, the sound goes back to the screen that is then last, or to the
 * lobby and machine if none is left.
 */
#include "views/effects/ScreenMusic.h"

#include "app/sound/MetaStreamingSoundController.h"
#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/GameFlow.h"
#include "state/Screens.h"

namespace Korvane {

namespace {

struct OpenMusic {
    explicit OpenMusic(World&) {}
    std::vector<ScreenMusic*> screens;  // each over those before it
};

std::vector<ScreenMusic*>& AllOpen() { return World::Current().Part<OpenMusic>().screens; }

// The lobby's, and the machine's.
void PauseOthers(bool isPaused) {
    if (const auto& lobby = MetaStreamingSoundController::Instance()) lobby->PauseBGM(isPaused);
    if (!BlackboardQueryUtils::IsIngame()) return;
    const auto game = BlackboardUtils::FindVariable<Ref<SceneObject>>("./ContentFSM").Or(nullptr);
    const auto* const flow = game ? game->Get<ZaruDovido::Slot::GameFlow>() : nullptr;
    for (const std::string& sound : {flow ? flow->music : "Music", std::string("Casino Ambience")}) {
        IGSHandler& ofMachine = GSManager::Find(sound);
        isPaused ? ofMachine.Pause() : ofMachine.UnPause();
    }
}

}

void ScreenMusic::OnFirstFrame() {
    auto& open = AllOpen();
    open.empty() ? PauseOthers(true) : open.back()->playing.Pause();
    open.push_back(this);
    PlayOn();
}

// By then its sounds may be gone from the manager.
void ScreenMusic::OnDestroy() {
    playing.Stop();
    auto& open = AllOpen();
    // Has to be asked before the erase, after which this screen is no longer in the list. One that
    // goes from below the top wakes nobody.
    const bool wasHeard = IsOnTop();
    std::erase(open, this);
    if (wasHeard) open.empty() ? PauseOthers(false) : open.back()->PlayOn();
}

void ScreenMusic::Change(const std::string& other) {
    bgmName = other;
    if (IsOnTop()) PlayOn();
}

bool ScreenMusic::IsOnTop() const {
    const auto& open = AllOpen();
    return !open.empty() && open.back() == this;
}

void ScreenMusic::PlayOn() {
    // An equal id means that the sound was merely paused and can go on. After a Change made below
    // another screen the ids differ, and the new music starts here.
    if (playing.id == bgmName) return playing.UnPause();
    playing.Stop();
    playing = GameSound(bgmName);
    playing.Play();
}

DESCRIBE(ScreenMusic, Component, FIELDS(bgmName))

}
