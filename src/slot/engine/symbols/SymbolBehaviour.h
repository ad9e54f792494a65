#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

class Symbol;
class SymbolEventHandler;

// What one symbol of a machine looks like and how it reacts. Each symbol object that shows it has its own copy, which
// its event handler starts and stops.
class SymbolBehaviour : public Component {
    OBJECT(SymbolBehaviour)

    SceneEvent<> onEntry, onSkip, onStopEffect, onPrepareStop, onWin;

    virtual void StartBehaviour(SymbolEventHandler& handler);
    virtual void StopBehaviour();
    // Calls the hook of a state: Entry, Skip, Stop Effect, PrepareStop or Win. Any other name is that of an operation,
    // which the behaviour may have or not.
    void ExecuteStateMethod(const std::string& eventName);

protected:
    SymbolBehaviour() = default;

    virtual void OnEntry() = 0;
    virtual void OnSkip() = 0;
    virtual void OnStopEffect() = 0;
    virtual void OnPrepareStop() = 0;
    virtual void OnWin() = 0;
    // A state for which it has no operation. Returns whether any symbol of the machine knows it.
    virtual bool PlayOtherState(const std::string&) { return false; }

    Symbol& symbol() const;
    Animator& animator() const;
    bool IsCached(int prefabId) const;
    SceneObject* GetCachedObject(int prefabId) const;
    void ClearCachedObjects() const;
    void DisableAllCachedObjects() const;
    // From its start.
    void PlayAnimation(NameHash name) const { animator().PlayFrom(name, 0); }

    Ref<SymbolEventHandler> eventHandler;  // none while it is stopped

private:
    struct State;
    static const State STATES[];
};

}
