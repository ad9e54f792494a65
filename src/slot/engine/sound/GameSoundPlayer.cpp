/*
 * Starts a named sound when its object is enabled, if playOnEnable is set, and offers operations
 * that start or stop sounds by id through GSManager. Disabling it stops nothing.
 */
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays and stops sounds for the events of buttons and animations.
class GameSoundPlayer : public Component {
    OBJECT(GameSoundPlayer)

    bool playOnEnable = false;
    std::string soundName;

    void OnEnable() override {
        if (playOnEnable) PlayGameSound(soundName);
    }
    void PlayGameSound(const std::string& handlerId) { GSManager::Play(handlerId); }
    void StopGameSound(const std::string& handlerId) { GSManager::Stop(handlerId); }
};

DESCRIBE(GameSoundPlayer, Component, FIELDS(playOnEnable, soundName), OPERATIONS(PlayGameSound, StopGameSound))

}
