/*
 * Takes objects from a pool and lays them over a slot at places that the mediator gives. Each Add
 * method ends in AddAt, which remembers the object in caching, and Clear returns what is
 * remembered. WinningSpots does the same for the cells of a win. Adding doesn't clear first, so
 * decorations pile up until Clear is called.
 */
#include "core/pools/PooledObject.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

// Puts objects of a pool on a slot, its reels or its cells, where they stay until it is cleared. Places are those of
// the first layer.
class SlotDecorator : public Component {
    OBJECT(SlotDecorator)

    Ref<SlotMediator> slot;
    Ref<SceneObject> content;  // their parent
    Ref<ObjectPool> pool;

    void AddToSlot() { AddAt(slot->GetSlotPosition()); }
    void AddToReelByIndex(int index) { AddAt(slot->GetReelPositionByIndex(index, 0)); }
    void AddToReel(Cell3 cell) { AddAt(slot->GetReelPosition({cell.x, cell.y})); }
    void AddToSymbol(Cell3 cell) { AddAt(slot->GetSymbolPosition({cell.x, cell.y})); }
    void AddToSymbols(const SpotsByReel& spots) {
        for (const List<Cell3>& cells : spots) AddToCells(*cells);
    }

    void Clear() {
        // The list is emptied before the first object goes back, so one that is added meanwhile
        // stays for the next Clear.
        for (const auto& decoration : std::exchange(caching, {}))
            if (decoration) decoration->ReturnToPool();
    }

protected:
    void AddToCells(std::span<const Cell3> cells) {
        for (const Cell3& cell : cells) AddToSymbol(cell);
    }

private:
    void AddAt(Vector3 place) {
        SceneObject& decoration = *caching.emplace_back(pool->GetObject(true))->sceneObject;
        decoration.SetParent(content, false);
        // Set after the parent, so where content stands doesn't shift the decoration.
        decoration.SetWorldPosition(place);
    }

    std::vector<Ref<PooledObject>> caching;
};
DESCRIBE(SlotDecorator, Component, FIELDS(slot, content, pool),
         OPERATIONS(AddToSlot, AddToReelByIndex, AddToReel, AddToSymbol, AddToSymbols, Clear))

class WinningSpots : public SlotDecorator {
    OBJECT(WinningSpots)

    void TotalWin(Ref<SpinOutputWinningSubset> subset) { AddToCells(subset->spots); }
    void SingleWin(Ref<SpinWin> win) { AddToCells(win->spots); }
};
DESCRIBE(WinningSpots, SlotDecorator, OPERATIONS(TotalWin, SingleWin))

}
