#pragma once

#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays for as long as it lives, so that a routine that is cut short leaves no sound behind.
class LoopedSound {
public:
    explicit LoopedSound(std::string handlerId) : id(std::move(handlerId)) { GSManager::Play(id); }
    LoopedSound(const LoopedSound&) = delete;
    LoopedSound& operator=(const LoopedSound&) = delete;
    ~LoopedSound() { GSManager::Stop(id); }

private:
    const std::string id;
};

}
