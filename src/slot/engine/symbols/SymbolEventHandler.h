#pragma once

#include "engine/draw/sprite/SpriteRenderer.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/engine/symbols/SymbolBehaviour.h"

namespace RedoDoror {

// Gives a symbol the behaviour of what it shows. Content binds its operations to the events of the symbol.
//
// Behaviours are made once for each symbol object and used again; decorations go with each symbol that leaves the reel.
class SymbolEventHandler : public Component {
    OBJECT(SymbolEventHandler)

    static constexpr const char* ENTRY_ANIMATION_NAME = "Entry";
    static constexpr const char* SKIP_ANIMATION_NAME = "Skip";

    Ref<Symbol> symbol;
    Ref<Animator> animator;
    Ref<SceneObject> behavioursParent, cachedObjectsParent;
    bool preparesBehaviours = false;  // makes all of them at once, and none while its reel spins

    void OnCreate() override;

    virtual void Apply(Ref<Symbol> symbol);
    virtual void Clear(Ref<Symbol> symbol);
    virtual void Change(Ref<Symbol>) {}
    virtual void Restore(Ref<Symbol>, Ref<BaseSymbol>) {}
    void Play(Ref<Symbol>, const std::string& animationName) { EnterState(animationName); }
    void Skip(Ref<Symbol>);
    void EnterState(const std::string& stateName);

    // Starts that of the symbol's index where none runs; none where the index has no behaviour.
    Ref<SymbolBehaviour> CurrentBehaviour();

    // Decorations, by their number among the templates of the symbol's asset.
    bool IsCached(int prefabId) const { return cachedObjects.Contains(prefabId); }
    SceneObject* GetCachedObject(int prefabId);
    void ClearCachedObjects();
    void DisableAllCachedObjects();

private:
    SymbolBehaviour& InstantiateBehaviour(SymbolBehaviour& original);

    Ref<SymbolBehaviour> currentBehaviour;
    OrderedMap<SymbolBehaviour*, Ref<SymbolBehaviour>> behaviours;  // by their templates
    OrderedMap<int, Ref<SceneObject>> cachedObjects;
};

// Also shows the sprites of symbols that need no behaviour.
class DefaultSymbolEventHandler : public SymbolEventHandler {
    OBJECT(DefaultSymbolEventHandler)

    struct SymbolRenderer {
        RECORD(SymbolRenderer)

        Ref<SpriteRenderer> spriteRenderer;
        int spriteIndex = 0;   // among those of the symbol's asset
        int sortingLayer = 2;  // its place in the drawing order
        int sortingOrder = 0;

        // Gives the renderer the sprite of that symbol, and its place in the drawing order.
        void Update(const Symbol& shown) const;
    };
    struct SymbolRendererList {
        RECORD(SymbolRendererList)
        std::vector<SymbolRenderer> value;
    };
    std::vector<SymbolRendererList> symbolPresets;  // by symbol
    std::vector<SymbolRenderer> commonPreset;       // of the symbols after those

    void Apply(Ref<Symbol> symbol) override;
    void Clear(Ref<Symbol> symbol) override;
    void Change(Ref<Symbol> symbol) override;

    std::span<const SymbolRenderer> GetRenderers(int symbolIndex) const;
};

}
