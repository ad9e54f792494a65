/*
 * Keeps the open scenes in order of their start, so that closing the latest returns the mixer to
 * the one before it.
 */
#include "slot/engine/sound/SoundScene.h"

#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

static std::vector<const SoundScene*> openScenes;

SoundScene::SoundScene(std::string snapshotName) : snapshot(std::move(snapshotName)) {
    openScenes.push_back(this);
    GSManager::TransitionTo(snapshot, 0.3f);
}

SoundScene::~SoundScene() {
    // Asked before the erase, which changes the back.
    const bool isLatest = openScenes.back() == this;
    std::erase(openScenes, this);
    if (isLatest) GSManager::TransitionTo(openScenes.empty() ? "Content_Main" : openScenes.back()->snapshot, 0.5f);
}

}
