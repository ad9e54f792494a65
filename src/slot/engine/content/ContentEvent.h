/*
 * Wraps one message channel, so that senders and listeners share its name and the names of its
 * events. The Begin and End methods go through Send(), which puts the node in a Ref, to
 * SendEvent(), which dispatches. GameTree sends a begin event once the node is filled, and an end
 * event while the root still refers to the node.
 */
#pragma once

#include "core/events/MessageDispatcher.h"
#include "engine/object/Ref.h"
#include "graph/Blackboard.h"

namespace RedoDoror {

// The life of a game, announced on the content channel: each event carries the node that opens or closes.
class ContentEvent {
public:
    static constexpr std::string_view ON_CONTENT_EVENT = "OnContentEvent";
    static constexpr std::string_view ON_BEGIN_GAME_EVENT = "BeginGame", ON_END_GAME_EVENT = "EndGame";
    // These two have no method of their own here; SendEvent() can carry them.
    static constexpr std::string_view ON_INIT_GAME = "InitGame", ON_READY_GAME = "ReadyGame";
    static constexpr std::string_view ON_BEGIN_TURN_EVENT = "BeginTurn", ON_END_TURN_EVENT = "EndTurn";
    static constexpr std::string_view ON_BEGIN_SPIN_EVENT = "BeginSpin", ON_END_SPIN_EVENT = "EndSpin";
    static constexpr std::string_view ON_BEGIN_BONUS_EVENT = "BeginBonus", ON_END_BONUS_EVENT = "EndBonus";

    static void BeginGame(Blackboard* game) { Send(ON_BEGIN_GAME_EVENT, game); }
    static void EndGame(Blackboard* game) { Send(ON_END_GAME_EVENT, game); }
    static void BeginTurn(Blackboard* turn) { Send(ON_BEGIN_TURN_EVENT, turn); }
    static void EndTurn(Blackboard* turn) { Send(ON_END_TURN_EVENT, turn); }
    static void BeginSpin(Blackboard* spin) { Send(ON_BEGIN_SPIN_EVENT, spin); }
    static void EndSpin(Blackboard* spin) { Send(ON_END_SPIN_EVENT, spin); }
    static void BeginBonus(Blackboard* bonus) { Send(ON_BEGIN_BONUS_EVENT, bonus); }
    static void EndBonus(Blackboard* bonus) { Send(ON_END_BONUS_EVENT, bonus); }

    static void SendEvent(std::string_view eventName, const Value& eventData = {}) {
        MessageDispatcher::Dispatch(ON_CONTENT_EVENT, {std::string(eventName), 0, eventData});
    }

    static void Register(MessageDispatcher::EventDelegate del) {
        MessageDispatcher::Register(ON_CONTENT_EVENT, std::move(del));
    }
    // Needs a delegate that equals the registered one; a fresh Bind() of the same object and
    // method is how ContentTurnCreditController removes its own.
    static void UnRegister(const MessageDispatcher::EventDelegate& del) {
        MessageDispatcher::UnRegister(ON_CONTENT_EVENT, del);
    }

private:
    static void Send(std::string_view eventName, Blackboard* node) { SendEvent(eventName, Ref(node)); }
};

}
