#pragma once

#include "graph/tasks/ActionListPlayer.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

// Holds two objects that tasks put on a symbol. A new one takes the place of the one before, which goes back to its
// pool or is destroyed.
class BaseSymbolDelegator : public Component {
    OBJECT(BaseSymbolDelegator)

    SceneObject* GetDelegator() const { return delegator; }
    SceneObject* GetDecorator() const { return decorator; }
    void SetDelegator(SceneObject* object) { Replace(delegator, object); }
    void SetDecorator(SceneObject* object) { Replace(decorator, object); }
    virtual void Clear();

protected:
    BaseSymbolDelegator() = default;

private:
    static void Replace(Ref<SceneObject>& held, SceneObject* object);

    Ref<SceneObject> delegator, decorator;
};

// Finds the actions of an animation for some symbols only. Its scene object has the name of the animation.
class SymbolDelegatorCondition : public Component {
    OBJECT(SymbolDelegatorCondition)

    virtual ActionListPlayer* FindPlayer(const Symbol&, const std::string& /*animationName*/) const { return nullptr; }
};

class SymbolDelegatorIndexCondition : public SymbolDelegatorCondition {
    OBJECT(SymbolDelegatorIndexCondition)

    std::vector<int> indices;
    Ref<ActionListPlayer> player;

    ActionListPlayer* FindPlayer(const Symbol& symbol, const std::string& animationName) const override;
};

// Animates a symbol by lists of actions, one at a time. Their scene objects have the names of the animations: "Win" is
// for all symbols, "Win3" for one.
class SymbolDelegator : public BaseSymbolDelegator {
    OBJECT(SymbolDelegator)

    Ref<SceneObject> baseAnimator;  // is shown again once the symbol is cleared
    std::vector<Ref<ActionListPlayer>> actionList;
    std::vector<Ref<SymbolDelegatorCondition>> conditionList;
    std::string skipAnimationName = "Skip";

    void OnCreate() override;
    void Clear() override;
    void Play(Ref<Symbol> symbol, const std::string& animationName);
    void Skip(Ref<Symbol> symbol) { Play(symbol, skipAnimationName); }
    void StopPlayer();

private:
    ActionListPlayer* FindPlayer(const Symbol& symbol, const std::string& animationName) const;
    bool IsKnown(const std::string& animationName) const;
    void OnFinished(bool) { activePlayer = nullptr; }

    OrderedMap<std::string, Ref<ActionListPlayer>> actionDict;
    OrderedMap<std::string, Ref<SymbolDelegatorCondition>> conditionDict;
    Ref<ActionListPlayer> activePlayer;
};

}
