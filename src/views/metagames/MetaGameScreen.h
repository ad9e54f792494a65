#pragma once

#include "state/metagames/MetaGames.h"
#include "views/PopupView.h"
#include "views/timers/Countdown.h"

namespace Korvane {

// The screen to which a MetaGameDoor leads. It covers the lobby, the machine or the feature from which the player has
// come until it is closed, and says in its "Event End", if it has one, when its event will be over.
class MetaGameScreen : public PopupView {
    OBJECT(MetaGameScreen)

    // The key of what the back button asks first. Without one it leaves at once, as "Button Close" does.
    std::string leaveQuestion;

    // Whether nothing is under way that is played to its end first.
    virtual bool IsCalm() const { return true; }

protected:
    // A subclass that has these calls them first.
    void SetUp() override;
    void OnClose() override;
    void OnBack() override;

    // The event with which it was opened has just ended, whether the next one runs or not.
    virtual void OnEventOver() {}
    // Whether the player is in another feature, into which he went from here, and what follows when he is back.
    bool IsAway() const;
    virtual void OnReturn() {}

    // Its event is over, by the clock or by the server's word. It says so once, as soon as the player looks at nothing
    // else, and closes. Nobody else here tells it.
    void End(std::string text);
    bool IsEnding() const { return ending.IsRunning(); }
    // Between that message and its closing: what the player has earned there and not taken yet.
    virtual Routine TakeWhatIsLeft() { co_return; }

private:
    Routine AskToLeave();
    Routine TellEnd(std::string text);

    MetaGameType type = MetaGameType::NONE;
    SoleRoutine leaving, ending;
    Countdown untilOver;
};

}
