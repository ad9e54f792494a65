/*
 * Runs the behaviour of the symbol that an object shows. Apply enters the entry state, for which
 * CurrentBehaviour finds or makes a copy of the template, switches it on and starts it; later
 * states go to that copy until Clear stops it and switches it off. DefaultSymbolEventHandler puts
 * sprite renderers, picked by the symbol's index, around the same steps.
 */
#include "slot/engine/symbols/SymbolEventHandler.h"

#include "slot/engine/symbols/SymbolAssets.h"

namespace RedoDoror {

namespace {

// Keeps only the scale of the template's transform; the rest falls back to its defaults, wherever
// the template was placed.
SceneObject& CloneAtOrigin(const SceneObject& original, SceneObject* parent) {
    return Clone(original, parent, [](SceneObject& copy) { copy.transform = {.scale = copy.transform.scale}; });
}

}

void SymbolEventHandler::OnCreate() {
    // With preparesBehaviours off this stays null and the loop doesn't run. Copies made here are
    // neither active nor started; CurrentBehaviour finds them later.
    const Ref<SymbolAssets> assets = preparesBehaviours ? symbol->symbolAssets() : nullptr;
    for (int index = 0; assets && index < assets->Count(); ++index)
        if (const auto original = assets->GetSymbolBehaviour(index)) InstantiateBehaviour(*original);
}

void SymbolEventHandler::Apply(Ref<Symbol>) { EnterState(ENTRY_ANIMATION_NAME); }

void SymbolEventHandler::Clear(Ref<Symbol>) {
    if (!currentBehaviour) return;
    ClearCachedObjects();
    currentBehaviour->StopBehaviour();
    currentBehaviour->sceneObject->SetActive(false);
    // Only the reference to the running one is dropped; the copy stays in behaviours for the next
    // symbol with that template.
    currentBehaviour = nullptr;
}

void SymbolEventHandler::Skip(Ref<Symbol>) {
    // EnterState would start a behaviour where none runs, just to skip it.
    if (currentBehaviour) EnterState(SKIP_ANIMATION_NAME);
}

void SymbolEventHandler::EnterState(const std::string& stateName) {
    if (const auto behaviour = CurrentBehaviour()) behaviour->ExecuteStateMethod(stateName);
}

Ref<SymbolBehaviour> SymbolEventHandler::CurrentBehaviour() {
    // The running one is returned even if the symbol's index has changed since, so Clear has to
    // come before the next symbol's Apply.
    if (currentBehaviour) return currentBehaviour;
    const auto original = symbol->symbolAssets()->GetSymbolBehaviour(symbol->symbolIndex());
    if (!original) return nullptr;
    // Set before StartBehaviour, so that a call from there back into this handler finds it running
    // and doesn't start it again.
    currentBehaviour = &InstantiateBehaviour(*original);
    currentBehaviour->sceneObject->SetActive(true);
    currentBehaviour->StartBehaviour(*this);
    return currentBehaviour;
}

SymbolBehaviour& SymbolEventHandler::InstantiateBehaviour(SymbolBehaviour& original) {
    // A reference into the map, so the assignment below fills the entry. Symbols that share a
    // template share the copy.
    Ref<SymbolBehaviour>& behaviour = behaviours[&original];
    if (!behaviour) {
        behaviour = CloneAtOrigin(*original.sceneObject, behavioursParent).Get<SymbolBehaviour>();
        behaviour->sceneObject->SetActive(false);
    }
    return *behaviour;
}

SceneObject* SymbolEventHandler::GetCachedObject(int prefabId) {
    // The key is the prefab's number alone, without the symbol: unless the cache is cleared
    // between symbols, number 2 of the old one would be returned for the new one.
    Ref<SceneObject>& cached = cachedObjects[prefabId];
    if (!cached) {
        const Ref<SceneObject> original = symbol->symbolAssets()->GetPrefab(symbol->symbolIndex(), prefabId);
        cached = &CloneAtOrigin(*original, cachedObjectsParent);
    }
    return cached;
}

void SymbolEventHandler::ClearCachedObjects() {
    // The map is emptied before the first Destroy, so a change to it meanwhile can't disturb the
    // loop.
    for (const auto& [id, object] : std::exchange(cachedObjects, {})) Destroy(object);
}

void SymbolEventHandler::DisableAllCachedObjects() {
    for (const auto& [id, object] : cachedObjects)
        if (object) object->SetActive(false);
}

std::span<const DefaultSymbolEventHandler::SymbolRenderer> DefaultSymbolEventHandler::GetRenderers(
    int symbolIndex) const {
    // With three presets, 0 to 2 give their own renderers, 3 and above the common ones, and a
    // negative index none.
    if (symbolIndex < 0) return {};
    return symbolIndex < std::ssize(symbolPresets) ? symbolPresets[symbolIndex].value : commonPreset;
}

void DefaultSymbolEventHandler::SymbolRenderer::Update(const Symbol& shown) const {
    spriteRenderer->sprite = shown.symbolAssets()->GetSprite(shown.symbolIndex(), spriteIndex);
    spriteRenderer->sortingLayer = SortingLayer::At(sortingLayer);
    spriteRenderer->sortingOrder = sortingOrder;
}

void DefaultSymbolEventHandler::Apply(Ref<Symbol> shown) {
    // The sprites are in place before the entry state begins, so its hook can still change them.
    for (const SymbolRenderer& each : GetRenderers(shown->symbolIndex())) {
        each.Update(*shown);
        each.spriteRenderer->sceneObject->SetActive(true);
    }
    SymbolEventHandler::Apply(shown);
}

void DefaultSymbolEventHandler::Clear(Ref<Symbol> shown) {
    SymbolEventHandler::Clear(shown);
    // Hides the renderers of the index the symbol has now, so it must still be the one it was
    // applied with.
    for (const SymbolRenderer& each : GetRenderers(shown->symbolIndex()))
        each.spriteRenderer->sceneObject->SetActive(false);
}

void DefaultSymbolEventHandler::Change(Ref<Symbol> shown) {
    // Goes through all presets, so it doesn't matter which index was shown before.
    for (const SymbolRendererList& preset : symbolPresets)
        for (const SymbolRenderer& each : preset.value) each.spriteRenderer->sceneObject->SetActive(false);
    for (const SymbolRenderer& each : commonPreset) each.spriteRenderer->sceneObject->SetActive(false);
    SymbolEventHandler::Clear(shown);
}

DESCRIBE(SymbolEventHandler, Component,
         FIELDS(symbol, animator, behavioursParent, cachedObjectsParent, preparesBehaviours),
         OPERATIONS(Apply, Clear, Change, Restore, Play, Skip, EnterState))
DESCRIBE(DefaultSymbolEventHandler, SymbolEventHandler, FIELDS(symbolPresets, commonPreset))
DESCRIBE_RECORD(DefaultSymbolEventHandler::SymbolRenderer,
                FIELDS(spriteRenderer, spriteIndex, sortingLayer, sortingOrder))
DESCRIBE_RECORD(DefaultSymbolEventHandler::SymbolRendererList, FIELDS(value))

}
