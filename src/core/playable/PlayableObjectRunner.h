#pragma once

#include "core/playable/IPlayableObject.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Plays an asset.
class PlayableObjectRunner : public Component {
    OBJECT(PlayableObjectRunner)

    Ref<IPlayableObject> playableObject;  // taken from the bundle when there is none
    std::string bundleName;
    std::string assetName;
    bool combineApplicationType = false;
    float updateInterval = 0;  // seconds; 0 = every frame
    bool autoStart = false;
    bool autoStop = false;

    void OnEnable() override;
    void OnDisable() override;

    // Anew when it plays already.
    void StartPlayableObject();
    void StopPlayableObject();
    bool IsRunning() const { return updating.IsRunning(); }

private:
    Routine UpdateAgainAndAgain();

    SoleRoutine updating;
};

}
