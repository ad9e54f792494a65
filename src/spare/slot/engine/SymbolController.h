#pragma once

#include "graph/GraphOwner.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

// Animates a symbol by the state machine of what it shows. Content binds its operations to the events of the symbol.
//
// Each symbol object copies a graph once, and uses the copy whenever it shows that symbol again.
class SymbolController : public Component {
    OBJECT(SymbolController)

    static constexpr const char* SKIP_ANIMATION_NAME = "Skip";

    Ref<Symbol> symbol;
    Ref<GraphOwner> owner;
    // Decorations that the graphs make, each in its own place. A place may be empty.
    std::vector<Ref<SceneObject>> cachingObjects;

    void StartBehaviour();
    void StopBehaviour();
    void EnterState(const std::string& stateName);
    void Play(Ref<Symbol>, const std::string& animationName) { EnterState(animationName); }
    void Skip(Ref<Symbol>) { EnterState(SKIP_ANIMATION_NAME); }

    // Makes the copy of a graph ahead of its use. False when there is one.
    bool TryInstantiateGraph(Graph* originalGraph);

    void ClearCachingObject();
    // Empties one of their places: the object goes back to its pool or is destroyed.
    static void Release(Ref<SceneObject>& cachingObject);

private:
    // Lets the owner run another graph, or none.
    void Switch(Graph* originalGraph);

    OrderedMap<Graph*, std::unique_ptr<Graph>> graphInstances;  // those that don't run, by what they are copies of
};

// Moves the decorations along when a symbol is copied to another reel.
class SymbolCachingObjectRestorer : public Component {
    OBJECT(SymbolCachingObjectRestorer)

    bool ignoreSymbolsInReelBuffer = true;

    void RestoreCachingObject(Ref<Symbol> dst, Ref<BaseSymbol> src);
};

}
