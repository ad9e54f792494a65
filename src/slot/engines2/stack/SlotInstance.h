#pragma once

#include "slot/engines2/reels/ReelInstance.h"
#include "slot/engines2/wins/ExpectationSubsets.h"
#include "slot/engines2/wins/WinningSubsets.h"

namespace RedoDoror::Zerad {

struct SlotLayer {
    RECORD(SlotLayer)

    List<Ref<ReelInstance>> reels;  // in the order in which they spin and stop
};

// The reels of a machine, in layers. For a cell that no reel covers it does nothing, and answers with none or zero; a
// layer that it doesn't have throws std::out_of_range.
class SlotInstance : public Spinnable, public LayeredGridArea {
    OBJECT(SlotInstance)

    List<SlotLayer> layers;
    SceneEvent<Ref<SlotInstance>> onSpinning, onStopping, onStopped;

    void OnCreate() override;
    void OnDestroy() override;

    void Initialize() { EachReel(&ReelInstance::Initialize); }
    void Shuffle() { EachReel(&ReelInstance::Shuffle); }
    void Clear() { EachReel(&ReelInstance::Clear); }
    void ClearLayer(int layer);

    // In its layer; -1 for a stranger.
    int GetReelIndex(ReelInstance& reel) const { return layers.at(reel.z).reels.IndexOf(&reel); }
    ReelInstance& GetReelByIndex(int index, int layer) const { return *layers.at(layer).reels.at(index); }
    ReelInstance* GetReel(Cell3 cell) const;
    Vector3 GetReelPositionByIndex(int index, int layer) const {
        return GetReelByIndex(index, layer).GetReelPosition();
    }
    Vector3 GetReelPosition(Cell3 cell) const;

    SymbolInstance* GetSymbol(Cell3 cell) const;
    Vector3 GetSymbolPosition(Cell3 cell) const;
    void SetSymbol(Cell3 cell, SymbolInstance* symbol);
    void AddSymbol(Cell3 cell, SymbolInstance& symbol);
    // A symbol that is there already carries it. One that scrolls with its reel stays.
    void MoveSymbolLayer(Cell3 cell, int targetLayer);

    // These tell the symbols.
    void TotalWin(Ref<SpinOutputWinningSubset> subset) const { SendSymbolEvent("Win", subset->spots); }
    void SingleWin(Ref<SpinWin> win) const { SendSymbolEvent("Win", win->spots); }
    void SpotsWin(const SpotsByReel& spots) const;
    void SkipWin(Ref<SpinOutputWinningSubset> subset) const { SendSymbolEvent("Idle", subset->spots); }
    void SendSymbolEvent(const std::string& name, std::span<const Cell3> cells) const;
    void SendLayerEvent(const std::string& name, int layer) const;

protected:
    void OnSpinState(SpinState state) override;

private:
    void EachReel(void (ReelInstance::*operation)()) const;
};

}
