/*
 * Plays one configured sound when the message named Intro arrives on the channel OnContentUIEvent.
 * The handler goes to the base class at construction, but reads the sound's id only when it runs.
 */
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays a sound with the intro of the game.
class IntroSoundView : public ChannelBehaviour {
    OBJECT(IntroSoundView)

    static constexpr std::string_view ON_CONTENT_UI_EVENT = "OnContentUIEvent";
    static constexpr const char* ON_INTRO_EVENT = "Intro";

    std::string introSound;

    IntroSoundView()
        : ChannelBehaviour(ON_CONTENT_UI_EVENT,
                           {{ON_INTRO_EVENT, [this](const EventData&) { GSManager::Play(introSound); }}}) {}
};

DESCRIBE(IntroSoundView, Component, FIELDS(introSound))

}
