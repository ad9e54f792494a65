#pragma once

#include "graph/tasks/Lists.h"

namespace Engine {

// Plays a list of actions that stands in the scene, once for each call.
class ActionListPlayer : public Component {
    OBJECT(ActionListPlayer)

    Owned<ActionList> list = MakeOwned<ActionList>();
    bool playOnEnable = false;
    bool skippable = true;

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void Play() { Play({}); }
    // Anew when it plays already; the earlier call then hears of a failure.
    void Play(Callback<void(bool success)> finished);
    // One step by hand, for who keeps its own time. Starts the list when it isn't playing.
    Status Step();
    // Does at once what is left of it, without waiting for anything. Running where it isn't skippable.
    Status Skip();
    void Stop();
    bool IsPlaying() const { return playing; }

private:
    void Finish(bool success);

    bool playing = false;
    Callback<void(bool)> onFinished;
};

}
