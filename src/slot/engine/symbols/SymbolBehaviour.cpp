#include "slot/engine/symbols/SymbolBehaviour.h"

#include "slot/engine/symbols/SymbolEventHandler.h"

namespace RedoDoror {

struct SymbolBehaviour::State {
    std::string_view name;
    SceneEvent<> SymbolBehaviour::*event;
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
    for (const State& state : STATES) (this->*state.event).listeners.Add(Bind(this, state.hook));
}

void SymbolBehaviour::StopBehaviour() {
    eventHandler = nullptr;
    for (const State& state : STATES) (this->*state.event).listeners.Remove(Bind(this, state.hook));
}

void SymbolBehaviour::ExecuteStateMethod(const std::string& eventName) {
    for (const State& state : STATES)
        if (state.name == eventName) return (this->*state.event)();
    Send(*sceneObject, eventName);
}

Symbol& SymbolBehaviour::symbol() const { return *eventHandler->symbol; }
Animator& SymbolBehaviour::animator() const { return *eventHandler->animator; }
bool SymbolBehaviour::IsCached(int prefabId) const { return eventHandler->IsCached(prefabId); }
SceneObject* SymbolBehaviour::GetCachedObject(int prefabId) const { return eventHandler->GetCachedObject(prefabId); }
void SymbolBehaviour::ClearCachedObjects() const { eventHandler->ClearCachedObjects(); }
void SymbolBehaviour::DisableAllCachedObjects() const { eventHandler->DisableAllCachedObjects(); }

DESCRIBE(SymbolBehaviour, Component, FIELDS(onEntry, onSkip, onStopEffect, onPrepareStop, onWin))

}
