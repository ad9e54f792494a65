#pragma once

#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameEventButtonController.h"

namespace Korvane {

// The button of a feature that has a MetaGameDoor: it shows that door's sign, and opens it. Its template derives from
// "Meta Button", or "Lobby Meta Button" for the lobby's column. What a turn has earned flies into it as the emoji that
// it shows; only a feature that shows more needs a subclass.
class MetaGameButton : public MetaGameEventButtonController {
    OBJECT(MetaGameButton)

    MetaGameType game = MetaGameType::NONE;
    Ref<Picture> earned;  // flies into it in place of its own emoji
    std::string flightSound, arrivalSound;

    void OnEnable() override;
    void UpdateMetaItemInfo() override;

protected:
    void SetUp() override;
    void PlayMetaGameItemEarningEffect() override;
    void OnArriveEarningMetaGameItem() override;
    virtual void Open();

private:
    const MetaGameDoor* door = nullptr;
};

}
