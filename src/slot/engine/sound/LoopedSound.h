#pragma once

#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays for as long as it lives, so that a routine that is cut short leaves no sound behind.
class LoopedSound {
public:
    explicit LoopedSound(std::string_view handlerId) : sound(dynamic_cast<GSHandler*>(&GSManager::Find(handlerId))) {
        if (sound) sound->Play();
    }
    LoopedSound(const LoopedSound&) = delete;
    LoopedSound& operator=(const LoopedSound&) = delete;
    ~LoopedSound() {
        if (sound) sound->Stop();
    }

private:
    const Ref<GSHandler> sound;  // which may leave before it, with its machine
};

}
