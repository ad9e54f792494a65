#pragma once

#include "state/metagames/MetaGames.h"
#include "views/PopupView.h"

namespace Korvane {

// The screen to which a MetaGameDoor leads. It covers the lobby or the machine until it is closed.
class MetaGameScreen : public PopupView {
    OBJECT(MetaGameScreen)

protected:
    // A subclass that has these calls them first.
    void SetUp() override;
    void OnClose() override;

private:
    MetaGameType type = MetaGameType::NONE;
};

}
