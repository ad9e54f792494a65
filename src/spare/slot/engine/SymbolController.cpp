/*
 * Runs the graph that fits the symbol shown and looks after the decorations. Copies that don't run
 * wait in graphInstances under their original; Switch moves one out to the owner and files the one
 * before, so a copy has one holder at a time. StartBehaviour switches and restarts, StopBehaviour
 * switches to none and releases the decorations. The restorer hands decorations from one
 * controller to another.
 */
#include "spare/slot/engine/SymbolController.h"

#include "core/objects/SceneObjectId.h"
#include "core/pools/PooledObject.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/SymbolAssets.h"

namespace RedoDoror {

void SymbolController::Switch(Graph* originalGraph) {
    // Read before the exchange, because the copy that comes back must be filed under its own
    // original.
    Graph* const before = owner->graph;
    if (originalGraph == before) return;
    std::unique_ptr<Graph> next;
    if (auto* const ready = graphInstances.Find(originalGraph)) next = std::move(*ready);
    std::unique_ptr<Graph> last = owner->ExchangeGraph(originalGraph, std::move(next));
    if (last) graphInstances[before] = std::move(last);
}

void SymbolController::StartBehaviour() {
    Switch(symbol->symbolAssets()->GetGraph(symbol->symbolIndex()));
    // Switch does nothing when the same symbol is shown again, so the stop is what makes its graph
    // begin anew.
    owner->StopBehaviour();
    owner->StartBehaviour();
}

void SymbolController::StopBehaviour() {
    Switch(nullptr);
    ClearCachingObject();
}

void SymbolController::EnterState(const std::string& stateName) {
    Graph* const running = owner->GetRunningGraph();
    if (auto* const machine = running ? running->Cast<StateMachine>() : nullptr) machine->EnterState(stateName);
}

bool SymbolController::TryInstantiateGraph(Graph* originalGraph) {
    // The running copy is with the owner and not in the map, so it needs a check of its own.
    if (!originalGraph || originalGraph == owner->graph) return false;
    auto& instance = graphInstances[originalGraph];
    if (instance) return false;
    instance = originalGraph->Copy();
    return true;
}

void SymbolController::ClearCachingObject() {
    for (auto& entry : cachingObjects) Release(entry);
}

void SymbolController::Release(Ref<SceneObject>& cachingObject) {
    const Ref<SceneObject> object = std::exchange(cachingObject, nullptr);
    if (!object) return;
    // A pooled object lives on, and would carry its id into its next use.
    if (auto* const id = object->Get<SceneObjectId>()) Destroy(*id);
    if (auto* const pooled = object->Get<PooledObject>()) pooled->ReturnToPool();
    else Destroy(*object);
}

void SymbolCachingObjectRestorer::RestoreCachingObject(Ref<Symbol> dst, Ref<BaseSymbol> src) {
    if (ignoreSymbolsInReelBuffer && !dst->reel->ContainsSymbol(dst->column, dst->row)) return;
    auto* const from = src->Get<SymbolController>();
    if (!from) return;
    auto& objects = Ref(dst->Get<SymbolController>())->cachingObjects;
    objects.clear();
    for (auto& entry : from->cachingObjects) {
        if (entry) entry->SetParent(dst->sceneObject, false);
        // Empty places are passed on too, so that each decoration keeps its index. Emptying the
        // source keeps it from releasing what dst now holds.
        objects.push_back(std::exchange(entry, nullptr));
    }
}

DESCRIBE(SymbolController, Component, FIELDS(symbol, owner, cachingObjects),
         OPERATIONS(StartBehaviour, StopBehaviour, EnterState, Play, Skip, ClearCachingObject))
DESCRIBE(SymbolCachingObjectRestorer, Component, FIELDS(ignoreSymbolsInReelBuffer), OPERATIONS(RestoreCachingObject))

}
