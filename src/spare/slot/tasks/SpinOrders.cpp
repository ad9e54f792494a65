#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/tasks/SlotTask.h"

// Tasks for features that spin only some of the reels, or go through the cells in an order of their own.
namespace Korvane::Tasks::Actions::Contents {

namespace {

// The places, in the order of the spin, of the reels that are not yet full of what they hold.
class CreateReelSpinOrders : public SlotTask {
    OBJECT(CreateReelSpinOrders)

    Parameter<int> column, row;
    Parameter<bool> direction = true;  // from left to right
    List<SymbolAttribute> symbolMask;  // by place; the last one for all after it
    Parameter<List<int>> saveAs;

    std::string info() const override { return "CreateReelSpinOrders"; }

protected:
    void Update() override {
        List<int> orders = List<int>::Empty();
        for (int place = 0, columns = column; place < columns; ++place) {
            const int reel = direction ? place : columns - 1 - place;
            if (!IsFullOf(reel, symbolMask.at(std::min<size_t>(place, symbolMask.size() - 1)))) orders.push_back(place);
        }
        saveAs = orders;
    }

private:
    bool IsFullOf(int reel, SymbolAttribute attribute) const {
        for (int at = 0; at < row; ++at)
            if (!SymbolMask::HasAttribute(*slot->deck->GetSymbol(reel, at), attribute)) return false;
        return true;
    }
};
DESCRIBE(CreateReelSpinOrders, SlotTask, FIELDS(column, row, direction, symbolMask, saveAs))

class ClearReelSpinOrders : public InstantTask {
    OBJECT(ClearReelSpinOrders)

    Parameter<int> column;
    Parameter<int> row;                // kept in content, not needed
    Parameter<bool> direction = true;  // the same
    Parameter<List<int>> saveAs;

    std::string info() const override { return "ClearReelSpinOrders"; }

protected:
    void Perform() override {
        List<int> orders = List<int>::Empty();
        for (int place = 0; place < column; ++place) orders.push_back(place);
        saveAs = orders;
    }
};
DESCRIBE(ClearReelSpinOrders, InstantTask, FIELDS(column, row, direction, saveAs))

// Orders cells as if they were numbered along the other axis.
class SortIndexListByAxis : public InstantTask {
    OBJECT(SortIndexListByAxis)

    enum class StartAxis { Column, Row };
    enum class SortOrder { Accending, Descending };

    Parameter<List<int>> indices;
    Parameter<int> column, row;
    Parameter<StartAxis> fromAxis = StartAxis::Column, toAxis = StartAxis::Row;
    Parameter<SortOrder> order = SortOrder::Accending;
    Parameter<List<int>> saveAs;

    std::string info() const override {
        return fmt::format("{0} = Sort({1}, {2}, {3}, {4})", saveAs.Text(), indices.Text(), fromAxis.Text(),
                           toAxis.Text(), order.Text());
    }

protected:
    void Perform() override {
        std::vector<std::pair<int, int>> sorted;
        for (const int index : indices.Get()) sorted.emplace_back(KeyOf(index), index);
        std::stable_sort(sorted.begin(), sorted.end(), [down = order == SortOrder::Descending](auto& a, auto& b) {
            return down ? b.first < a.first : a.first < b.first;
        });
        List<int> result = List<int>::Empty();
        for (const auto& [key, index] : sorted) result.push_back(index);
        saveAs = result;
    }

private:
    int KeyOf(int index) const {
        if (fromAxis.Get() == toAxis) return index;
        const bool isRowByRow = fromAxis == StartAxis::Column;
        const Cell cell = Cell::UnPack(column, row, index, isRowByRow ? MajorOrder::RowMajor : MajorOrder::ColumnMajor);
        return Cell::Pack(column, row, cell, isRowByRow ? MajorOrder::ColumnMajor : MajorOrder::RowMajor);
    }
};
ENUM_NAMES(SortIndexListByAxis::StartAxis, Column, Row)
ENUM_NAMES(SortIndexListByAxis::SortOrder, Accending, Descending)
DESCRIBE(SortIndexListByAxis, InstantTask, FIELDS(indices, column, row, fromAxis, toAxis, order, saveAs))

}

}
