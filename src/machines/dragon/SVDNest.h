#pragma once

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "machines/dragon/SVDBoard.h"

namespace ZaruDovido::Slot::SVD {  // dragon

// An egg that has left its reel.
class SVDDropEgg : public Component {
    OBJECT(SVDDropEgg)

    Ref<Image> image, plate;
    Ref<Label> text;

    void Show(int itsSymbol, int itsCoin);
    // In place of one that the bet can't win. Returns whether it was such a one.
    bool ShowWinnableJackpot();
    int GetCoin() const { return coin; }
    Routine FallTo(Vector3 place);

private:
    int symbol = 0, coin = 0;
};

// The eggs that lie on the board, where each has fallen to the bottom of its column. It stands on their pool.
class SVDNest : public Component {
    OBJECT(SVDNest)

    bool Has(Cell cell) const { return eggs.at(PlaceOf(cell)) != nullptr; }
    SVDDropEgg& At(Cell cell) const { return *eggs.at(PlaceOf(cell)); }
    void Take(BaseSymbol& egg, Cell cell, int coin);
    void Remove(Cell cell);
    void Clear();
    // Returns whether any egg has a new cell now, to which it still has to fall.
    bool Sink();
    Routine Fall(Ref<ReelWindow> board);

private:
    static int PlaceOf(Cell cell) { return cell.column * RowCount + cell.row; }

    std::array<Ref<SVDDropEgg>, ColumnCount * RowCount> eggs;  // column by column, from the top
};

}
