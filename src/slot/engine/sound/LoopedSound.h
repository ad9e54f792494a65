#pragma once

#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays for as long as it lives, so that a routine that is cut short leaves no sound behind. Of several that play the
// same, the last one ends it.
class LoopedSound {
public:
    explicit LoopedSound(std::string_view handlerId) : sound(dynamic_cast<GSHandler*>(&GSManager::Find(handlerId))) {
        if (sound) sound->Play();
        playing.push_back(this);
    }
    LoopedSound(const LoopedSound&) = delete;
    LoopedSound& operator=(const LoopedSound&) = delete;
    ~LoopedSound() {
        std::erase(playing, this);
        const auto isSame = [this](const LoopedSound* other) { return other->sound == sound; };
        if (sound && std::ranges::none_of(playing, isSame)) sound->Stop();
    }

private:
    static inline std::vector<const LoopedSound*> playing;

    const Ref<GSHandler> sound;  // which may leave before it, with its machine
};

}
