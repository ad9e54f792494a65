/*
 * Small graph tasks, each of which does its work in a single Perform. They apply stored
 * preferences to the screen and the sound manager, note a change of client version, set the scene
 * state and select a control. The tasks share no state with each other except the stored
 * preferences.
 */
#include "core/settings/ApplicationSettings.h"
#include "engine/app/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/pointer/InputRouter.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"

namespace Korvane::Tasks::Actions {

// How many frames a second the player wants.
class UpdateFPSSetting : public InstantTask {
    OBJECT(UpdateFPSSetting)

    static constexpr int FRAME_RATE_30 = 30, FRAME_RATE_60 = 60;

    std::string info() const override { return "Update FPS Setting"; }

protected:
    void Perform() override {
        Preferences& preferences = Preferences::Current();
        // The stored number is a choice and not a rate: 0, which is also written when nothing is
        // stored, gives 60 frames, and 1 or more gives 30.
        if (!preferences.Has("fps")) preferences.SetInt("fps", 0);
        Screen::Current().targetFrameRate = preferences.GetInt("fps") >= 1 ? FRAME_RATE_30 : FRAME_RATE_60;
    }
};
DESCRIBE(UpdateFPSSetting, InstantTask)

class UpdateSoundSetting : public InstantTask {
    OBJECT(UpdateSoundSetting)

    std::string info() const override { return "Update Sound Setting"; }

protected:
    void Perform() override {
        const Preferences& preferences = Preferences::Current();
        // Whatever the key's name suggests, the number is handed on as the volume itself, and a
        // player without a stored choice gets 1.
        GSManager::Instance()->SetMusicVolume(preferences.GetInt("MUTE_MUSIC", 1));
        GSManager::Instance()->SetSfxVolume(preferences.GetInt("MUTE_SFX", 1));
    }
};
DESCRIBE(UpdateSoundSetting, InstantTask)

// Brings what an older client has stored up to date, once.
class ClientMigration : public InstantTask {
    OBJECT(ClientMigration)

    static constexpr const char* LAST_CLIENT_VERSION_KEY = "LAST_CLIENT_VERSION";

    std::string info() const override { return "Client Migration Progress"; }

protected:
    void Perform() override {
        Preferences& preferences = Preferences::Current();
        const int current = ApplicationSettings::GetClientVersionNumber();
        // A missing version reads as the current one, so a new installation doesn't count as an
        // update. With 100 stored and 120 running, the badge is set.
        if (preferences.GetInt(LAST_CLIENT_VERSION_KEY, current) < current)
            preferences.SetInt("ShowFriendInviteLinkBadge", 1);
        // Stored on every run, so that the next run of the same version finds nothing to migrate.
        preferences.SetInt(LAST_CLIENT_VERSION_KEY, current);
        preferences.Save();
    }
};
DESCRIBE(ClientMigration, InstantTask)

class SetSceneState : public InstantTask {
    OBJECT(SetSceneState)

    Parameter<SceneState> sceneState;

    std::string info() const override { return "Set Scene State : " + sceneState.Text(); }

protected:
    void Perform() override { MetaSceneUtils::SetSceneState(sceneState); }
};
DESCRIBE(SetSceneState, InstantTask, FIELDS(sceneState))

// Keys go to the control from now on.
class SelectableSelect : public InstantOn<Control> {
    OBJECT(SelectableSelect)

protected:
    void Perform() override { InputRouter::Select(agent->sceneObject); }
};
DESCRIBE(SelectableSelect, InstantTask)

}
