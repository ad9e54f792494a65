/*
 * What reels have in common, and the kind that stands still. A change of spin state goes out to
 * the listeners of the whole slot and then to those of the reel. Symbols are found as children of
 * content, whichever cells they are in, while Sort works out the grid place that a symbol keeps
 * for itself. StaticReel2D fills its cells only through SetSymbol, which AddSymbol falls back on
 * for an empty cell.
 */
#include "slot/engines2/reels/ReelInstance.h"

#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

void ReelInstance::AddSymbol(int x, int y, SymbolInstance& symbol) {
    if (SymbolInstance* const carrier = GetSymbol(x, y)) carrier->AddSymbol(symbol);
    else SetSymbol(x, y, &symbol);
}

void ReelInstance::SendSymbolEvent(const std::string& name) const {
    for (const SymbolInstance* const symbol : content->sceneObject->GetAllBelow<SymbolInstance>())
        symbol->SendEvent(name);
}

void ReelInstance::OnSpinState(SpinState state) {
    const auto tell = [this](const auto& everyone, const auto& own) {
        everyone(this);
        own(this);
    };
    switch (state) {
    case SpinState::Spinning: return tell(mediator->onSpinningReel, onSpinning);
    case SpinState::Stopping: return tell(mediator->onStoppingReel, onStopping);
    case SpinState::PrepareStopped: return tell(mediator->onPrepareStoppedReel, onPrepareStopped);
    case SpinState::Stopped: return tell(mediator->onStoppedReel, onStopped);
    }
}

void ReelInstance::ReturnAllSymbols() const {
    const SceneObject& parent = *content->sceneObject;
    // Backwards, because a returned symbol leaves this parent. Forwards, with children 0, 1 and 2,
    // removing 0 would move 1 into its place, and the next step would skip it.
    for (size_t i = parent.GetChildren().size(); i-- > 0;)
        if (auto* const symbol = parent.GetChildren()[i]->Get<SymbolInstance>()) symbol->ReturnToPool();
}

void ReelInstance::Sort(SymbolInstance& instance, const OverridenSymbolEntity& entry, int x, int y) const {
    // A cell at x 4 with column offset 1 belongs to a symbol that starts at x 3.
    instance.x = x - entry.columnOffset;
    instance.y = y - entry.rowOffset;
    // Goes by the given cell and not by the upper left one, so when a large symbol is sorted once
    // for each cell, the last call decides.
    if (sortingOrderStrategy) instance.SetSortingOrder(sortingOrderStrategy->GetSortingOrder(x, y, z));
}

DESCRIBE(ReelInstance, Spinnable,
         FIELDS(xMin, xMax, yMin, yMax, z, locked, content, positionStrategy, sortingOrderStrategy, onSpinning,
                onStopping, onPrepareStopped, onStopped),
         OPERATIONS(Initialize, Shuffle, Clear, Expectation, SendSymbolEvent))

// Never moves: it holds the symbols that are put into its cells, such as those of a layer over the others.
class StaticReel2D : public ReelInstance {
    OBJECT(StaticReel2D)

    void Initialize() override { Clear(); }
    void Clear() override {
        ReturnAllSymbols();
        dynamicSymbols.clear();
    }
    void SendEvent(const std::string&) override {}
    void Skip() override {}

    SymbolInstance* GetSymbol(int x, int y) const override {
        return HasSymbol(x, y) && !dynamicSymbols.empty() ? dynamicSymbols.at(PlaceOf(x, y)).Get() : nullptr;
    }
    // Asks the symbol itself, so an empty cell gives the zero vector.
    Vector3 GetSymbolPosition(int x, int y) const override {
        const SymbolInstance* const symbol = GetSymbol(x, y);
        return symbol ? symbol->sceneObject->WorldPosition() : Vector3();
    }
    void SetSymbol(int x, int y, SymbolInstance* instance) override {
        // The list is empty after Clear and gets its full size with the first symbol. Later calls
        // leave the other cells as they are.
        dynamicSymbols.resize(volume());
        dynamicSymbols.at(PlaceOf(x, y)) = instance;
        if (!instance) return;
        instance->sceneObject->SetParent(content->sceneObject, false);
        // Needs the instance to have its symbol already, and its new parent, which the anchored
        // position is relative to.
        instance->rectTransform().SetAnchoredPosition(
            positionStrategy->GetSymbolPosition(columnCount(), rowCount(), x - xMin, y - yMin, instance->symbol));
        Sort(*instance, instance->symbol, x, y);
    }

private:
    // In a reel of 3 columns, the second cell of the second row is 3 + 1 = 4. The caller has to
    // keep x within the reel: column 3 of the first row would also give 3, the start of the
    // second.
    int PlaceOf(int x, int y) const { return (y - yMin) * columnCount() + x - xMin; }

    std::vector<Ref<SymbolInstance>> dynamicSymbols;  // row by row
};
DESCRIBE(StaticReel2D, ReelInstance)

}
