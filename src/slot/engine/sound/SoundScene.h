#pragma once

#include <string>

#include "core/Namespaces.h"

namespace RedoDoror {

// For as long as it lives, music and sounds are as loud as a snapshot of the mixer has them, such as "Content_Popup".
// The latest one counts, and after the last all are as loud as usual again.
class SoundScene {
public:
    explicit SoundScene(std::string snapshotName);
    SoundScene(const SoundScene&) = delete;
    SoundScene& operator=(const SoundScene&) = delete;
    ~SoundScene();

private:
    const std::string snapshot;
};

}
