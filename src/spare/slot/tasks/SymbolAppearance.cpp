/*
 * Writes into the symbol tables of the shared ContentCustomData, so a change holds for whoever
 * reads them afterwards and not for one symbol on the reels. SymbolTableTask fetches that instance
 * and hands it to Change, where each subclass sets the entry at symbolIndex in one table.
 * ChangeSymbolSprites stands apart, as it replaces a whole table and needs no index.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolSprite.h"

// Tasks that change how the game names and draws one of its symbols, wherever it is drawn from now on.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class SymbolTableTask : public InstantTask {
    OBJECT(SymbolTableTask)

    Parameter<int> symbolIndex;

protected:
    SymbolTableTask() = default;

    // Overrides set an entry that is already there. They don't lengthen a table, so symbolIndex
    // has to lie within it.
    virtual void Change(ContentCustomData& data) = 0;
    void Perform() override { Change(*ContentCustomData::Instance()); }
};
DESCRIBE(SymbolTableTask, InstantTask, FIELDS(symbolIndex))

class ChangeSymbolName : public SymbolTableTask {
    OBJECT(ChangeSymbolName)

    Parameter<std::string> symbolName;

    std::string info() const override {
        return fmt::format("ChangeSymbolName({0}, {1})", symbolIndex.Text(), symbolName.Text());
    }

protected:
    void Change(ContentCustomData& data) override { data.symbolName.at(symbolIndex) = symbolName; }
};
DESCRIBE(ChangeSymbolName, SymbolTableTask, FIELDS(symbolName))

class ChangeSymbolSortingOrder : public SymbolTableTask {
    OBJECT(ChangeSymbolSortingOrder)

    Parameter<int> sortingOrder;

    std::string info() const override {
        return fmt::format("ChangeSortingOrder({0}, {1})", symbolIndex.Text(), sortingOrder.Text());
    }

protected:
    void Change(ContentCustomData& data) override { data.symbolSortingOrder.orders.at(symbolIndex) = sortingOrder; }
};
DESCRIBE(ChangeSymbolSortingOrder, SymbolTableTask, FIELDS(sortingOrder))

class ChangeSymbolSprite : public SymbolTableTask {
    OBJECT(ChangeSymbolSprite)

    Parameter<Ref<Picture>> sprite;

    std::string info() const override {
        return fmt::format("ChangeSymbolSprite({0}, {1})", symbolIndex.Text(), sprite.Text());
    }

protected:
    void Change(ContentCustomData& data) override { data.symbolSprite->sprites.at(symbolIndex) = sprite; }
};
DESCRIBE(ChangeSymbolSprite, SymbolTableTask, FIELDS(sprite))

// All at once.
class ChangeSymbolSprites : public InstantTask {
    OBJECT(ChangeSymbolSprites)

    Parameter<List<Ref<Picture>>> sprites;

    std::string info() const override { return fmt::format("ChangeSymbolSprites({0})", sprites.Text()); }

protected:
    // The copy keeps the table apart from the list in the parameter, since ChangeSymbolSprite
    // later writes single entries into the table. The new list also sets its length, so it needs a
    // picture for each index still in use.
    void Perform() override { ContentCustomData::Instance()->symbolSprite->sprites = sprites.Get().Copy(); }
};
DESCRIBE(ChangeSymbolSprites, InstantTask, FIELDS(sprites))

}

}
