/*
 * Plays a named animation on symbols, given either directly or as cells of a machine. The cell
 * tasks share one loop in CellAnimationTask: GetCells says which cells are meant, Find turns each
 * into a symbol, and Play starts the animation on it. Concrete tasks supply the cells, and
 * OnPivots swaps Find so that the same lists reach large symbols instead. An empty list plays
 * nothing.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

// Tasks that play an animation on symbols of a machine.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class PlaySymbolAnimation : public InstantTask {
    OBJECT(PlaySymbolAnimation)

    Parameter<Ref<BaseSymbol>> symbol;
    Parameter<std::string> animationName;

    std::string info() const override { return fmt::format("[Legacy]Play symbol {0} animation", animationName.Text()); }

protected:
    void Perform() override { symbol.Get()->Play(animationName); }
};
DESCRIBE(PlaySymbolAnimation, InstantTask, FIELDS(symbol, animationName))

class CellAnimationTask : public InstantOn<BaseSlotMachine> {
    OBJECT(CellAnimationTask)

    Parameter<std::string> animationName;

    std::string info() const override { return fmt::format("Play symbol {0} animation", animationName.Text()); }

protected:
    CellAnimationTask() = default;

    virtual List<Cell> GetCells() const = 0;
    // The step to override when a cell should lead to another symbol than the one standing on it.
    // Perform uses the result at once, so it has to be a symbol for each cell that GetCells
    // returns.
    virtual Ref<BaseSymbol> Find(Cell cell) const { return agent->GetSymbol(cell.column, cell.row); }
    void Perform() override {
        for (const Cell cell : GetCells()) Find(cell)->Play(animationName);
    }
};
DESCRIBE(CellAnimationTask, InstantTask, FIELDS(animationName))

class PlaySymbolAnimations : public CellAnimationTask {
    OBJECT(PlaySymbolAnimations)

    Parameter<SymbolWin> symbolWin;

    std::string info() const override { return "[Legacy]" + CellAnimationTask::info(); }

protected:
    List<Cell> GetCells() const override { return symbolWin.Get().cells; }
};
DESCRIBE(PlaySymbolAnimations, CellAnimationTask, FIELDS(symbolWin))

class PlaySymbolAnimationByCell : public CellAnimationTask {
    OBJECT(PlaySymbolAnimationByCell)

    Parameter<Cell> cell;

protected:
    // Wraps the one cell in a list, so that the shared loop needs no special case.
    List<Cell> GetCells() const override { return {cell}; }
};
DESCRIBE(PlaySymbolAnimationByCell, CellAnimationTask, FIELDS(cell))

class PlaySymbolAnimationsByCells : public CellAnimationTask {
    OBJECT(PlaySymbolAnimationsByCells)

    Parameter<List<Cell>> cells;

protected:
    List<Cell> GetCells() const override { return cells; }
};
DESCRIBE(PlaySymbolAnimationsByCells, CellAnimationTask, FIELDS(cells))

// On the large symbols that cover the cells: once for each cell.
template <class Task>
class OnPivots : public Task {
public:
    std::string info() const override {
        return fmt::format("Play PivotSymbol {0} animation", this->animationName.Text());
    }

protected:
    // A symbol that covers two of the listed cells is found twice and so gets Play twice. The
    // members need this-> because the base class depends on the template parameter.
    Ref<BaseSymbol> Find(Cell cell) const override { return this->agent->GetPivotSymbol(cell.column, cell.row); }
};

class PlayPivotSymbolAnimationByCell : public OnPivots<PlaySymbolAnimationByCell> {
    OBJECT(PlayPivotSymbolAnimationByCell)
};
DESCRIBE(PlayPivotSymbolAnimationByCell, PlaySymbolAnimationByCell)

class PlayPivotSymbolAnimationsByCells : public OnPivots<PlaySymbolAnimationsByCells> {
    OBJECT(PlayPivotSymbolAnimationsByCells)
};
DESCRIBE(PlayPivotSymbolAnimationsByCells, PlaySymbolAnimationsByCells)

}

}
