#pragma once

#include "core/Namespaces.h"
#include "engine/ui/pointer/InputComponent.h"

namespace Korvane {

// The play button of a meta-game: a tap plays once, holding it begins automatic play, and the next tap ends that. It
// tells its owner once when automatic play begins; playing on is the owner's business.
class CommonMetaGamePlayButton : public InputComponent {
    OBJECT(CommonMetaGamePlayButton)

    static constexpr float AUTO_PLAY_DELAY = 0.65f;

    Ref<SceneObject> autoSign;  // shows during automatic play, so that the player sees how to end it

    virtual void Init(Ref<SceneObject> newOwner, std::string newPlayEventName);
    virtual void Play() { Begin(false); }
    // Whether a tap does anything now. During automatic play it always does.
    void SetReady(bool value);
    bool IsAutoPlay() const { return isAutoPlay; }
    void SetAutoPlay(bool value);
    // Whether automatic play may go on: not under a popup, where the player couldn't stop it.
    bool PlaysOn() const;

    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override;

protected:
    virtual bool IsInteractable() const;  // as the control beside it

    Ref<SceneObject> owner;

private:
    void ShowReady() const;
    void BeginAutoPlay();
    void Begin(bool isAuto);

    std::string playEventName;
    bool isReady = true, isAutoPlay = false;
    bool endsAutoPlay = false;  // the press under way has begun while that was on
    SoleRoutine holding;
};

}
