#pragma once

#include "core/pools/PooledObject.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

// The symbol of the machines. What draws and animates it listens to its events.
class Symbol : public BaseSymbol {
    OBJECT(Symbol)

    Ref<SceneObject> decorations;  // its anchor

    SceneEvent<Ref<Symbol>> onClear, onChange, onApply, onSkip;
    SceneEvent<Ref<Symbol>, Ref<BaseSymbol>> onRestore;  // and the symbol that it is a copy of
    SceneEvent<Ref<Symbol>, std::string> onPlay;         // and the name of the animation

    SceneObject& anchor() const override { return decorations ? *decorations : *sceneObject; }
    // Goes back to its pool.
    void Clear() override;

protected:
    void OnClear() override { onClear(this); }
    void OnChange() override { onChange(this); }
    void OnApply() override { onApply(this); }
    void OnRestore(BaseSymbol& src) override { onRestore(this, &src); }
    void OnPlay(const std::string& animationName) override { onPlay(this, animationName); }
    void OnSkip() override { onSkip(this); }

private:
    Ref<PooledObject> pooledObject;
};

}
