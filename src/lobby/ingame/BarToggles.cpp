#include "core/events/ChannelBehaviour.h"
#include "lobby/ingame/BarView.h"
#include "state/Screens.h"

// What shows and hides parts of the bars.
namespace Korvane {

namespace {

// Slides in and out with the rest of the room's controls.
class ContentUIActive : public ChannelBehaviour {
    OBJECT(ContentUIActive)

    Ref<Animator> animator;
    bool forceMode = false;  // it stays as it is

    ContentUIActive()
        : ChannelBehaviour(CONTENT_UI.name, {{"ShowUI", [this](const EventData&) { Show(true); }},
                                             {"HideUI", [this](const EventData&) { Show(false); }}}) {}

    void OnFirstFrame() override { BlackboardQueryUtils::IsIngame.Set(true); }

private:
    void Show(bool shows) {
        if (!forceMode) animator->SetBool("Active", shows);
    }
};
DESCRIBE(ContentUIActive, ChannelBehaviour, FIELDS(animator, forceMode))

// Makes its scene object active by a flag of the state.
class StaticToggleUI : public Component {
    OBJECT(StaticToggleUI)

    bool startToUpdate = false;
    std::string key;
    bool reverse = false;

    void OnFirstFrame() override {
        if (startToUpdate) Toggle();
    }
    void Toggle() { sceneObject->SetActive(BlackboardUtils::FindValue<bool>(key) != reverse); }
};
DESCRIBE(StaticToggleUI, Component, FIELDS(startToUpdate, key, reverse), OPERATIONS(Toggle))

// Offers to gamble as long as a win is shown.
class GambleButtonController : public ChannelBehaviour {
    OBJECT(GambleButtonController)

    Ref<SceneObject> gambleButtonArea;

    GambleButtonController() {
        const auto hide = [this](const EventData&) { gambleButtonArea->SetActive(false); };
        Listen(WIN.name,
               {{"TotalWin", [this](const EventData&) { gambleButtonArea->SetActive(true); }}, {"SkipWin", hide}});
        Listen(CONTENT_UI.name, {{"HideGambleButtonUI", hide}});
    }
};
DESCRIBE(GambleButtonController, ChannelBehaviour, FIELDS(gambleButtonArea))

}

}
