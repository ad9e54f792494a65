#pragma once

#include "lobby/ingame/BarView.h"

namespace Korvane {

// The player's picture in the top bar. Below it the tags of what speeds up his levels take turns. Its blackboard can
// pause them by "hideTags", and lock it by "disableClick". In its corners are the next mystery gift, which tells for
// which level it comes, and in the lobby of a phone a camera for who has no photo yet.
class NavigationProfileController : public BarView {
    OBJECT(NavigationProfileController)

    // The one that is on the screen.
    static constexpr BlackboardQueryUtils::StateValue<Ref<SceneObject>> Shown{"/shortcut/profile"};

    Ref<SceneObject> likeAnchor;  // where likes for the player land

    NavigationProfileController();
    ~NavigationProfileController() override;

    void Init() { InitProperty(); }
    void SetActiveProfileChangePhotoArea(bool active);

    void OnEnable() override;
    void OnDisable() override;

protected:
    void SetUp() override;

private:
    void Resume();
    Routine Rotate();
    void UpdateEventTags();
    Routine CheckLevelUpDashEnded();
    void OfferPhoto();
    Routine TellOfNextGift();

    std::vector<std::unique_ptr<class ProfileEventGroup>> profileEventGroupList;
    size_t nextIndex = 0;
    SoleRoutine rotation, telling;
};

}
