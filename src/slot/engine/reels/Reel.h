#pragma once

#include "core/pools/PooledObject.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/reels/BaseReel.h"

namespace RedoDoror {

// The reel of the classic machines: its symbols stand one below the other in the middle of its rectangle. It comes from
// the machine's pool and goes back there.
class Reel : public BaseReel {
    OBJECT(Reel)

    // The distance from row to row, the row, and how many there are.
    using InsertReelEvent = SceneEvent<float, int, int>;

    SceneEvent<> onSkip, onChangedReel, onCreatedReel, onDestroyedReel;
    SceneEvent<Vector4> onChangedRect, onExpandedTop, onContractedTop;  // with the clip range
    InsertReelEvent onInserted, onReplaced, onRemoved;
    SceneEvent<std::string> onPlay;

    void Clear() override;
    void Skip() override;

    void CalcLayoutOffset() override;
    using BaseReel::CalcSymbolPosition;
    Vector3 CalcSymbolPosition(int fromColumn, int fromRow, int column, int row) const override;
    void UpdateSymbolTransform(BaseSymbol& symbol) override;
    void UpdateFrontSymbolTransform(BaseSymbol& symbol) override;
    void UpdateBackSymbolTransform(BaseSymbol& symbol) override;
    void UpdateSymbolZPosition(BaseSymbol& symbol) override;
    int GetFrontSymbolDiffCount() const override;
    int GetBackSymbolDiffCount() const override;
    bool IsOutOfBound() const override;
    Vector4 GetClipRange() const override;
    void OnChangedRect() override { onChangedRect(GetClipRange()); }

protected:
    // Symbols further right and further down are nearer.
    float GetZPosition(int column, int row) const;

    void OnChangedReel() override;
    void OnCreatedReel() override { onCreatedReel(); }
    void OnDestroyedReel() override { onDestroyedReel(); }
    void OnExpandedTop() override { onExpandedTop(GetClipRange()); }
    void OnContractedTop() override { onContractedTop(GetClipRange()); }
    void OnInserted(int row, int count) override { onInserted(RowHeight(), row, count); }
    void OnReplaced(int row, int count) override { onReplaced(RowHeight(), row, count); }
    void OnRemoved(int row, int count) override { onRemoved(RowHeight(), row, count); }
    void OnPlay(const std::string& animationName) override { onPlay(animationName); }

private:
    float RowHeight() const { return cellSize().y + spacing().y; }
    // By how many rows a symbol has left the height where it belongs, cut to a whole number.
    int CountRows(size_t place, float home) const;

    Ref<PooledObject> pooledObject;
};

}
