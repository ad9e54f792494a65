#pragma once

#include "engine/object/Component.h"
#include "slot/engine/sound/GameSound.h"

namespace Korvane {

// The music of a screen that covers the lobby, a machine or another such screen, for as long as its scene object is
// there. Theirs pauses meanwhile.
class ScreenMusic : public Component {
    OBJECT(ScreenMusic)

    std::string bgmName;  // its id

    void OnFirstFrame() override;
    void OnDestroy() override;

    void Change(const std::string& other);

private:
    bool IsOnTop() const;
    void PlayOn();

    GameSound playing;
};

}
