/*
 * Changes the assets that describe a spin: strips, output layers, symbol entities and remaps. Most
 * tasks make one call or assignment on their target, and the results stay in those assets for
 * later tasks to find. AddSymbolsToOutput also turns packed numbers into cells, by the size of the
 * output it writes to.
 */
#include "slot/engines2/output/SpinOutput.h"
#include "slot/engines2/tasks/StackTask.h"

// Tasks that write the strips, the spin output and the symbols of a machine.
namespace RedoDoror::Zerad {

ACTION(SetStrips, "", List<Ref<SymbolStrips>> strips, Ref<SetStripsStrategy> setStripsStrategy, List<int> remap) {
    setStripsStrategy->Set(strips, remap);
};

ACTION(SetSpinOutput, "{0}[{1}].SetOutput({2})", Ref<SpinOutput> target, int layer, List<int> indices) {
    target->SetIndices(*indices, layer);
};

ACTION(ShuffleSpinOutput, "{0}.Shffle()", Ref<SpinOutput> target) { target->Shuffle(); };

// Sets just the flag; the symbols of the layer aren't touched.
ACTION(ActiveOutputLayer, "{0}[{1}].Active({2})", Ref<SpinOutput> target, int layer, bool active) {
    target->GetLayer(layer).active = active;
};

ACTION(ResetOutputLayer, "{0}[{1}].Reset()", Ref<SpinOutput> target, int layer) { target->GetLayer(layer).Reset(); };

ACTION(AddSymbolsToOutput, "{0}[{1}].AddSymbols({2}, {3})", Ref<SpinOutput> target, int layer, List<int> packedSpots,
       OverridenSymbolEntity symbol, MajorOrder packedMajorOrder) {
    for (const int packed : packedSpots) {
        // The order has to be the one the numbers were packed with, and the packing must have used
        // the same size, or the symbol lands in other cells.
        const Cell cell = Cell::UnPack(target->columnCount(), target->rowCount(), packed, packedMajorOrder);
        target->SetSymbol(cell.column, cell.row, layer, symbol);
    }
};

ACTION(CopySymbolEntity, "", Ref<SymbolEntity> source, List<Ref<SymbolEntity>> targets) {
    for (const auto& target : targets) target->Copy(*source);
};

// They share it from then on.
ACTION(CopySymbolRemap, "{0} = {1}", Ref<SymbolRemap> to, Ref<SymbolRemap> from) { to->remap = from->remap; };

using IdsById = Dictionary<int, int>;
ACTION(SetSymbolRemap, "{0} = {1}", Ref<SymbolRemap> target, At<IdsById> path) { target->remap = *path; };

ACTION(RemapSymbol, "{0}.Remap()", Ref<SymbolRemap> target) { target->Remap(); };

}
