/*
 * Holds the symbols of a spin in layers of reels, fills them from the strips and finds the topmost
 * one in a cell. Loading empties the cells, and after that a reel's index decides what its first
 * column holds until single cells are set. Reset also sizes the storage, so it must follow a
 * change of a reel's area.
 */
#include "slot/engines2/output/SpinOutput.h"

namespace RedoDoror::Zerad {

size_t SpinOutput::ReelOutput::PlaceOf(int x, int y) const {
    if (!HasSymbol(x, y)) throw std::out_of_range(fmt::format("the reel has no cell {}, {}", x, y));
    // With xMin 1, yMin 0 and 3 rows, cell 2, 1 is at (2 - 1) * 3 + 1 = 4.
    return (x - xMin) * rowCount() + y - yMin;
}

void SpinOutput::ReelOutput::Initialize() {
    if (!strip) return;
    const int first = strip->GetCircleIndex(index->value);
    for (int row = 0; row < rowCount(); ++row) output.at(row) = strip->GetSymbol(first + row);
}

void SpinOutput::ReelOutput::SetIndex(int newIndex) {
    index->SetValue(newIndex);
    Initialize();
}

void SpinOutput::ReelOutput::Shuffle() {
    if (strip) SetIndex(strip->GetRandomIndex());
}

void SpinOutput::SlotOutputLayer::Reset() {
    for (ReelOutput& reel : reels) reel.Reset();
}

void SpinOutput::SlotOutputLayer::SetIndices(std::span<const int> indices) {
    if (indices.size() < reels.size()) throw std::out_of_range("there are fewer stops than reels");
    for (size_t i = 0; i < reels.size(); ++i) reels[i].SetIndex(indices[i]);
}

void SpinOutput::Load(std::string_view data, Content& content) {
    // The areas must be read first, as Reset sizes the cells by them.
    Asset::Load(data, content);
    Reset();
}

const OverridenSymbolEntity* SpinOutput::GetBackSymbol(int x, int y, int& z) const {
    // An inactive layer is skipped before its cell is looked up. Where nothing is found, z ends at
    // zMin - 1.
    for (z = zMax - 1; z >= zMin; --z)
        if (layers.at(z).active)
            if (const OverridenSymbolEntity& symbol = GetSymbol(x, y, z); !symbol.isNull) return &symbol;
    return nullptr;
}

void SpinOutput::Reset() {
    for (SlotOutputLayer& layer : layers) layer.Reset();
}

void SpinOutput::Shuffle() {
    for (SlotOutputLayer& layer : layers)
        for (ReelOutput& reel : layer.reels) reel.Shuffle();
}

DESCRIBE_RECORD(SpinOutput::ReelOutput, FIELDS(strip, index, active, xMin, xMax, yMin, yMax, z))
DESCRIBE_RECORD(SpinOutput::SlotOutputLayer, FIELDS(reels, active))
DESCRIBE_RECORD(SpinOutput::VisibleArea, FIELDS(xMin, xMax, yMin, yMax))
DESCRIBE(SpinOutput, Asset, FIELDS(layers, visibleAreas, xMin, xMax, yMin, yMax, zMin, zMax))
DESCRIBE(SpinOutputSubset, Asset, FIELDS(source))

}
