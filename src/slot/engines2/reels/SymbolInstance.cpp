/*
 * Runs the life of a symbol's instance. The pool hands out an idle copy of a template or clones
 * one, a reel gives it a symbol and shows it, and ReturnToPool sends it back with all it carries.
 * Its template, kept in origin, is the key under which it is stored, so it is reused only for that
 * template. Looks and reactions hang on the events that it raises.
 */
#include "slot/engines2/reels/SymbolInstance.h"

#include "core/graph/FieldAs.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/animator/Animator.h"
#include "graph/GraphOwner.h"
#include "graph/machines/StateMachine.h"

namespace RedoDoror::Zerad {

void SymbolInstance::SendEvent(const std::string& name) const {
    // With the default list, "Expectation" is dropped unless optimizeEvents is off.
    if (!optimizeEvents || events.Contains(name)) onEvent(name);
}

void SymbolInstance::SetSortingOrder(int order) {
    // Tells listeners only of a change. The order outlasts a stay in the pool, so an instance that
    // gets the same one again raises no event.
    if (std::exchange(sortingOrder, order) != order) ChangeSortingOrder();
}

void SymbolInstance::SetSortingOffset(int offset) {
    if (std::exchange(sortingOffset, offset) != offset) ChangeSortingOrder();
}

void SymbolInstance::AddSymbol(SymbolInstance& other) {
    other.sceneObject->SetParent(sceneObject);
    subSymbols.push_back(&other);
}

void SymbolInstance::ReturnToPool() {
    // Carried symbols go first, each to the store of its own template. As children they would
    // otherwise go into the pool along with this one. The list is emptied beforehand, so the next
    // use starts with none.
    for (const auto& carried : std::exchange(subSymbols, {}))
        if (carried) carried->ReturnToPool();
    // Raised while the instance is still active and in its place on the reel.
    onReturnToPool();
    SymbolInstancePool::ReturnToPool(*this);
}

void SymbolInstance::PlayAnimation(const std::string& state) const { animator->Play(state); }
void SymbolInstance::PlayAnimation0(const std::string& state) const { animator->PlayFrom(state, 0); }
void SymbolInstance::PlayAnimation1(const std::string& state) const { animator->PlayFrom(state, 1); }

void SymbolInstance::ResetAndSetTriggerAnimation(const std::string& trigger) const {
    animator->ResetTrigger(trigger);
    animator->SetTrigger(trigger);
}

void SymbolInstance::EnterState(const std::string& state) const {
    Ref(Ref(fsmOwner->GetRunningGraph())->Cast<StateMachine>())->EnterState(state);
}

DESCRIBE(SymbolInstance, Component,
         FIELD_AS(sortingOffset, _sortingOffset, animator, fsmOwner, optimizeEvents, events, symbol, onInitialize,
                  onChangedSortingOrder, onEvent, onReturnToPool),
         OPERATIONS(Idle, Win, Expectation, SendEvent, SetSortingOffset, ReturnToPool, PlayAnimation, PlayAnimation0,
                    PlayAnimation1, ResetAndSetTriggerAnimation, EnterState))

SymbolInstance& SymbolInstancePool::GetSymbolInstance(SceneObject& symbolTemplate) {
    if (const auto& pool = Instance())
        for (auto& idle = pool->caching[&symbolTemplate]; !idle.empty();) {
            // Taken out before pop_back destroys the element. An instance that has been destroyed
            // while idle leaves an empty reference, which is dropped, and the search goes on.
            const Ref<SymbolInstance> last = std::move(idle.back());
            idle.pop_back();
            if (last) return *last;
        }
    return CreateSymbolInstance(symbolTemplate);
}

SymbolInstance& SymbolInstancePool::CreateSymbolInstance(SceneObject& symbolTemplate) {
    // Made inactive, as those from the pool are, so that the caller can set it up before it shows.
    const SceneObject& made = Clone(symbolTemplate, nullptr, [](SceneObject& copy) { copy.SetActive(false); });
    SymbolInstance& instance = *Ref(made.Get<SymbolInstance>());
    instance.origin = &symbolTemplate;
    return instance;
}

void SymbolInstancePool::ReturnToPool(SymbolInstance& instance) {
    instance.sceneObject->SetActive(false);
    const auto& pool = Instance();
    // With no pool to keep it, or no template to file it under, it can't be found again.
    if (!pool || !instance.origin) return Destroy(instance.sceneObject);
    instance.sceneObject->SetParent(pool->sceneObject, false);
    pool->caching[instance.origin].push_back(&instance);
}

void SymbolInstancePool::Refit(size_t most) {
    if (!Instance()) return;
    // Counts idle ones only: with 5 idle and most at 3, two are destroyed. Those on reels can
    // bring the number above it again when they return.
    for (auto& [origin, idle] : Instance()->caching)
        for (; idle.size() > most; idle.pop_back())
            if (const auto& spare = idle.back()) Destroy(spare->sceneObject);
}

void SymbolInstancePool::Clear() {
    if (!Instance()) return;
    // The map is emptied before anything is destroyed, so an instance that comes back meanwhile
    // goes into the new map and not into the one being walked.
    for (const auto& [origin, idle] : std::exchange(Instance()->caching, {}))
        for (const auto& instance : idle)
            if (instance) Destroy(instance->sceneObject);
}

DESCRIBE(SymbolInstancePool, Component)

// Bound to onInitialize, it lets one template serve many symbols.
class SymbolInstanceSpriteBinder : public Component {
    OBJECT(SymbolInstanceSpriteBinder)

    Ref<SpriteRenderer> spriteRenderer;
    List<Ref<Picture>> sprites;  // by the id of the symbol

    void BindSprite(Ref<SymbolInstance> instance) const {
        // The id has to be within the list, as at() throws for any other.
        spriteRenderer->sprite = sprites.at(instance->symbol.GetValue());
    }
};
DESCRIBE(SymbolInstanceSpriteBinder, Component, FIELDS(spriteRenderer, sprites), OPERATIONS(BindSprite))

}
