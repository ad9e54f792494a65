#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/SceneEvent.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engines2/output/OverridenSymbolEntity.h"

namespace Engine {
class Animator;
class GraphOwner;
}

namespace RedoDoror::Zerad {

// Shows one symbol. What it looks like, and what it does on "Win" and other events, is what content binds to it.
class SymbolInstance : public Component {
    OBJECT(SymbolInstance)

    Ref<Animator> animator;
    Ref<GraphOwner> fsmOwner;
    bool optimizeEvents = true;  // lets only these events through
    List<std::string> events{"Idle", "Win"};
    SceneEvent<Ref<SymbolInstance>> onInitialize;
    SceneEvent<int> onChangedSortingOrder;
    SceneEvent<std::string> onEvent;
    SceneEvent<> onReturnToPool;

    // Its reel sets these.
    OverridenSymbolEntity symbol;
    int x = 0, y = 0;  // of its upper left cell

    Rectangle& rectTransform() const { return *sceneObject->GetOrAdd<Rectangle>(); }

    // Once it has its symbol, before it is shown.
    void Initialize() { onInitialize(this); }
    void SendEvent(const std::string& name) const;
    void Idle() const { SendEvent("Idle"); }
    void Win() const { SendEvent("Win"); }
    void Expectation() const { SendEvent("Expectation"); }

    // It is drawn at the sum of both.
    void SetSortingOrder(int order);
    void SetSortingOffset(int offset);

    // Carries another one, which stays where it is, until it goes back to the pool.
    void AddSymbol(SymbolInstance& other);
    void ReturnToPool();

    void PlayAnimation(const std::string& state) const;
    // From the start of the state, and at its end.
    void PlayAnimation0(const std::string& state) const;
    void PlayAnimation1(const std::string& state) const;
    void ResetAndSetTriggerAnimation(const std::string& trigger) const;
    void EnterState(const std::string& state) const;

private:
    friend class SymbolInstancePool;

    void ChangeSortingOrder() const { onChangedSortingOrder(sortingOrder + sortingOffset); }

    Ref<SceneObject> origin;  // its template; none for one that content has placed
    std::vector<Ref<SymbolInstance>> subSymbols;
    int sortingOrder = 0, sortingOffset = 0;
};

// Keeps the instances that no reel shows. Without one in the scene they are made and destroyed each time.
class SymbolInstancePool : public WeakComponentSingleton<SymbolInstancePool> {
    OBJECT(SymbolInstancePool)

    // The one that came back last, or a new one. It is inactive.
    static SymbolInstance& GetSymbolInstance(SceneObject& symbolTemplate);
    static void ReturnToPool(SymbolInstance& instance);
    // Keeps no more than so many of a template, whatever a busy moment has needed.
    static void Refit(size_t most);
    static void Clear();

private:
    static SymbolInstance& CreateSymbolInstance(SceneObject& symbolTemplate);

    std::map<const SceneObject*, std::vector<Ref<SymbolInstance>>> caching;  // by their template
};

}
