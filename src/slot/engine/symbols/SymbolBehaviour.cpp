/*
 * Turns the names of states into calls. Five names have an event each, to which StartBehaviour
 * binds the matching hook and from which StopBehaviour takes it off again; ExecuteStateMethod
 * finds the event by name and raises it, for the hook and any other listeners. The handler is held
 * only between start and stop, and the accessors at the end go through it, so they may be used
 * only in that time.
 */
#include "slot/engine/symbols/SymbolBehaviour.h"

#include <unordered_set>

#include "engine/base/Log.h"
#include "slot/engine/symbols/SymbolEventHandler.h"

namespace RedoDoror {

namespace {

bool IsStateOfAny(std::string_view name) {
    // Filled on the first call and not rebuilt later. It holds views, so the names of the
    // operations must outlive it.
    static const auto states = [] {
        std::unordered_set<std::string_view> names;
        for (const Class* const each : Class::All())
            if (each->IsA(SymbolBehaviour::StaticClass()))
                for (const Operation& operation : each->operations) names.insert(operation.name);
        return names;
    }();
    return states.contains(name);
}

}

// Pointers to members, so that one table serves all behaviours; the hooks are virtual, so a call
// through them reaches the derived class.
struct SymbolBehaviour::State {
    std::string_view name;
    SceneEvent<> SymbolBehaviour::* event;
    void (SymbolBehaviour::*hook)();
};
const SymbolBehaviour::State SymbolBehaviour::STATES[] = {
    {"Entry", &SymbolBehaviour::onEntry, &SymbolBehaviour::OnEntry},
    {"Skip", &SymbolBehaviour::onSkip, &SymbolBehaviour::OnSkip},
    {"Stop Effect", &SymbolBehaviour::onStopEffect, &SymbolBehaviour::OnStopEffect},
    {"PrepareStop", &SymbolBehaviour::onPrepareStop, &SymbolBehaviour::OnPrepareStop},
    {"Win", &SymbolBehaviour::onWin, &SymbolBehaviour::OnWin},
};

void SymbolBehaviour::StartBehaviour(SymbolEventHandler& handler) {
    eventHandler = &handler;
    // Bound to the same object and hook as in StopBehaviour, which removes by an equal binding and
    // not by a stored handle.
    for (const State& state : STATES) (this->*state.event).listeners.Add(Bind(this, state.hook));
}

void SymbolBehaviour::StopBehaviour() {
    eventHandler = nullptr;
    for (const State& state : STATES) (this->*state.event).listeners.Remove(Bind(this, state.hook));
}

// Tries the table, then the operations on this object, then PlayOtherState, then the names that
// other behaviours have. Each step runs only if those before it didn't take the name, so a name
// that only another symbol's behaviour has passes in silence.
void SymbolBehaviour::ExecuteStateMethod(const std::string& eventName) {
    for (const State& state : STATES)
        if (state.name == eventName) return (this->*state.event)();
    // A state of its own concerns only some symbols of a machine.
    if (Offer(*sceneObject, eventName) == 0 && !PlayOtherState(eventName) && !IsStateOfAny(eventName))
        Fault("unknown symbol state", "{}: no symbol knows \"{}\"", Path(), eventName);
}

Symbol& SymbolBehaviour::symbol() const { return *eventHandler->symbol; }
Animator& SymbolBehaviour::animator() const { return *eventHandler->animator; }
bool SymbolBehaviour::IsCached(int prefabId) const { return eventHandler->IsCached(prefabId); }
SceneObject* SymbolBehaviour::GetCachedObject(int prefabId) const { return eventHandler->GetCachedObject(prefabId); }
void SymbolBehaviour::ClearCachedObjects() const { eventHandler->ClearCachedObjects(); }
void SymbolBehaviour::DisableAllCachedObjects() const { eventHandler->DisableAllCachedObjects(); }

DESCRIBE(SymbolBehaviour, Component, FIELDS(onEntry, onSkip, onStopEffect, onPrepareStop, onWin))

}
