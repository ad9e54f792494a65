/*
 * Offers sound operations that content can call: fade the music out after a quiet time, play or
 * stop one sound, and move to a snapshot. ActiveAutoMute starts a countdown that InActiveAutoMute
 * breaks off.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/GameSound.h"

// What buttons, animations and other components do with the sounds of a machine or a screen.
namespace RedoDoror {

// Fades the music out when nothing has happened for a while.
class BGMSoundController : public Component {
    OBJECT(BGMSoundController)

    Shared<GameSound> lastBGM;
    float waitTime = 2;
    std::string transitionName = "Content_Mute";
    float transitionTime = 3;

    void ActiveAutoMute() { muting = Mute(); }
    void InActiveAutoMute() { muting.Stop(); }

private:
    Routine Mute() {
        // By default the fade begins after 2 seconds and the music stops at 5. If the routine is
        // stopped during the fade, the music plays on under the snapshot already asked for.
        co_await Seconds(waitTime);
        GSManager::TransitionTo(transitionName, transitionTime);
        co_await Seconds(transitionTime);
        // Stopped only after the transition time, or the music would break off in the middle of
        // its fade.
        if (lastBGM) lastBGM->Stop();
    }

    SoleRoutine muting;
};

class GameSoundController : public Component {
    OBJECT(GameSoundController)

    GameSound gameSound;
    bool excludePlaying = false;
    float transitionTime = 0;

    void Play() {
        if (excludePlaying) gameSound.KeepPlaying();
        else gameSound.Play();
    }
    void Stop() { gameSound.Stop(); }
    void TransitionTo(const std::string& snapshotName) { GSManager::TransitionTo(snapshotName, transitionTime); }
};

DESCRIBE(BGMSoundController, Component, FIELDS(lastBGM, waitTime, transitionName, transitionTime),
         OPERATIONS(ActiveAutoMute, InActiveAutoMute))
DESCRIBE(GameSoundController, Component, FIELDS(gameSound, excludePlaying, transitionTime),
         OPERATIONS(Play, Stop, TransitionTo))

}
