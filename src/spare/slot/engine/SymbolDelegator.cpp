/*
 * Picks and runs the action list that animates a symbol. OnCreate files players and conditions
 * under the names of their scene objests, and Play searches them from the most special to the most
 * common. One player is active at a time: Play stops the one before and binds OnFinished to the
 * next. The base part swaps held objects, and the one replaced returns to its pool or is
 * destroyed.
 */
#include "spare/slot/engine/SymbolDelegator.h"

#include "engine/base/Log.h"

namespace RedoDoror {

void BaseSymbolDelegator::Replace(Ref<SceneObject>& held, SceneObject* object) {
    if (const Ref<SceneObject> before = std::exchange(held, object)) {
        if (auto* const pooled = before->Get<PooledObject>()) pooled->ReturnToPool();
        else Destroy(*before);
    }
}

void BaseSymbolDelegator::Clear() {
    SetDelegator(nullptr);
    SetDecorator(nullptr);
}

ActionListPlayer* SymbolDelegatorIndexCondition::FindPlayer(const Symbol& symbol, const std::string&) const {
    const bool isIn = std::find(indices.begin(), indices.end(), symbol.symbolIndex()) != indices.end();
    return isIn ? player : nullptr;
}

void SymbolDelegator::OnCreate() {
    // Of two players with the same name, the later in the list counts.
    for (const auto& player : actionList) actionDict[player->sceneObject->name] = player;
    for (const auto& condition : conditionList) conditionDict[condition->sceneObject->name] = condition;
}

void SymbolDelegator::Clear() {
    baseAnimator->SetActive(true);
    BaseSymbolDelegator::Clear();
}

ActionListPlayer* SymbolDelegator::FindPlayer(const Symbol& symbol, const std::string& animationName) const {
    // A condition may decline with null, and the search goes on to the players by name.
    if (const auto* const condition = conditionDict.Find(animationName))
        if (ActionListPlayer* const found = (*condition)->FindPlayer(symbol, animationName)) return found;
    // "Win" on symbol 3 tries "Win3" first and then plain "Win".
    if (const auto* const own = actionDict.Find(animationName + std::to_string(symbol.symbolIndex()))) return *own;
    const auto* const common = actionDict.Find(animationName);
    return common ? common->Get() : nullptr;
}

// One that the engine plays on every symbol, or one that some of this machine's symbols have.
bool SymbolDelegator::IsKnown(const std::string& animationName) const {
    for (const std::string_view common : {"Entry", "Skip", "Stop Effect", "PrepareStop", "Win"})
        if (animationName == common) return true;
    // A prefix is enough: a player "Bonus7" makes "Bonus" known, though symbol 3 has nothing to
    // play for it.
    for (const auto& [name, player] : actionDict)
        if (name.starts_with(animationName)) return true;
    return conditionDict.Find(animationName);
}

void SymbolDelegator::Play(Ref<Symbol> symbol, const std::string& animationName) {
    ActionListPlayer* const player = FindPlayer(*symbol, animationName);
    if (!player) {
        // A known name without a player for this symbol is no fault; the call returns and the
        // active player runs on.
        if (!IsKnown(animationName)) Fault("unknown symbol state", "{} has no \"{}\"", Path(), animationName);
        return;
    }
    StopPlayer();
    // Set before Play, so that a list that finishes at once finds its player already in place.
    activePlayer = player;
    player->Play(Bind(this, &SymbolDelegator::OnFinished));
}

void SymbolDelegator::StopPlayer() {
    if (activePlayer) activePlayer->Stop();
    activePlayer = nullptr;
}

DESCRIBE(BaseSymbolDelegator, Component, OPERATIONS(Clear))
DESCRIBE(SymbolDelegatorCondition, Component)
DESCRIBE(SymbolDelegatorIndexCondition, SymbolDelegatorCondition, FIELDS(indices, player))
DESCRIBE(SymbolDelegator, BaseSymbolDelegator, FIELDS(baseAnimator, actionList, conditionList, skipAnimationName),
         OPERATIONS(Play, Skip, StopPlayer))

}
