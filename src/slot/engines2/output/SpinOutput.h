#pragma once

#include "slot/engines2/output/GridArea.h"
#include "slot/engines2/output/SymbolStrip.h"

namespace RedoDoror::Zerad {

// The symbols that a spin has brought, however they are shown. A cell that it doesn't have throws std::out_of_range.
class SpinOutput : public Asset, public LayeredGridArea {
    OBJECT(SpinOutput)

    struct ReelOutput : GridArea {
        RECORD(ReelOutput)

        bool active = true;
        int z = 0;
        Ref<SymbolStrip> strip;
        Ref<VariableInt> index;  // of the strip, in its first row; the reel that shows it shares it

        const OverridenSymbolEntity& GetSymbol(int x, int y) const { return output.at(PlaceOf(x, y)); }
        void SetSymbol(int x, int y, const OverridenSymbolEntity& symbol) { output.at(PlaceOf(x, y)) = symbol; }
        // Empties all cells.
        void Reset() { output.assign(volume(), OverridenSymbolEntity::Zero()); }
        // These fill its first column from the strip, if it has one.
        void Initialize();
        void SetIndex(int newIndex);
        void Shuffle();

    private:
        size_t PlaceOf(int x, int y) const;

        std::vector<OverridenSymbolEntity> output;  // column by column
    };

    struct SlotOutputLayer {
        RECORD(SlotOutputLayer)

        std::vector<ReelOutput> reels;  // one for each column, or one for all
        bool active = false;

        const OverridenSymbolEntity& GetSymbol(int x, int y) const { return reels.at(ReelOf(x)).GetSymbol(x, y); }
        void SetSymbol(int x, int y, const OverridenSymbolEntity& symbol) {
            reels.at(ReelOf(x)).SetSymbol(x, y, symbol);
        }
        void Reset();
        // With too few of them it throws, and changes nothing.
        void SetIndices(std::span<const int> indices);

    private:
        int ReelOf(int x) const { return reels.size() < 2 ? 0 : x; }
    };

    struct VisibleArea : GridArea {
        RECORD(VisibleArea)
    };

    std::vector<SlotOutputLayer> layers;
    std::vector<VisibleArea> visibleAreas;  // what counts for wins: a column each, in the order of the reels

    void Load(std::string_view data, Content& content) override;

    SlotOutputLayer& GetLayer(int layer) { return layers.at(layer); }
    const OverridenSymbolEntity& GetSymbol(int x, int y, int z) const { return layers.at(z).GetSymbol(x, y); }
    void SetSymbol(int x, int y, int z, const OverridenSymbolEntity& symbol) { GetLayer(z).SetSymbol(x, y, symbol); }
    // That of the highest active layer which has one there, and that layer. Null where none has.
    const OverridenSymbolEntity* GetBackSymbol(int x, int y, int& z) const;

    void Reset();
    void Shuffle();
    void SetIndices(std::span<const int> indices, int layer) { GetLayer(layer).SetIndices(indices); }
};

// Something that is found in a spin output: its wins, its suspense.
class SpinOutputSubset : public Asset {
    OBJECT(SpinOutputSubset)

    Ref<SpinOutput> source;

    const OverridenSymbolEntity& GetSymbol(int x, int y, int z) const { return source->GetSymbol(x, y, z); }

protected:
    SpinOutputSubset() = default;
};

}
