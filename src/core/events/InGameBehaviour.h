/*
 * Turns messages of the system, content and spin button channels into scene events without
 * parameters. The flags choose the channels at the moment of enabling, so a change takes effect at
 * the next enabling.
 */
#pragma once

#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// Calls what content has bound to the course of a game.
class InGameBehaviour : public Component {
    OBJECT(InGameBehaviour)

    bool enableSystemEvent = true;
    bool enableContentEvent = true;
    bool enableSpinButtonEvent = true;

    SceneEvent<> onSystemReset;
    SceneEvent<> onEnterGame, onExitGame, onLeaveGame, onInitGame, onReadyGame;
    SceneEvent<> onEnterTurn, onExitTurn, onFailSpin;
    SceneEvent<> onSpinButton;

    void OnEnable() override;
    void OnDisable() override;
    // Raises the event for whatever comes on the channel, without a look at the event's name.
    void SpinButton(const EventData&) { onSpinButton(); }

private:
    // Both tables stand after the events, as members are constructed in order of declaration and
    // the handlers name them.
    MessageDelegates systemDelegates{{{"SystemReset", Raise(onSystemReset)}}};
    // Event names differ from field names: BeginGame raises onEnterGame, EndTurn raises
    // onExitTurn.
    MessageDelegates contentDelegates{{
        {"BeginGame", Raise(onEnterGame)},
        {"EndGame", Raise(onExitGame)},
        {"LeaveGame", Raise(onLeaveGame)},
        {"InitGame", Raise(onInitGame)},
        {"ReadyGame", Raise(onReadyGame)},
        {"BeginTurn", Raise(onEnterTurn)},
        {"EndTurn", Raise(onExitTurn)},
        {"FailSpin", Raise(onFailSpin)},
    }};
};

}
