/*
 * Edits the tables in the shared ContentCustomData that hold the name, sorting order and sprite of
 * each symbol. The tasks for one symbol share SymbolTableTask, which fetches the instance, lets
 * Change write one entry and then ends the action. ChangeSymbolSprites stands apart, as it swaps
 * the whole sprite list. Symbols are not told of a change here.
 */
#include <fmt/format.h>

#include "graph/tasks/ActionTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolSprite.h"

// Tasks that change how the game names and draws one of its symbols, wherever it is drawn from now on.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class SymbolTableTask : public ActionTask {
    OBJECT(SymbolTableTask)

    Parameter<int> symbolIndex;

protected:
    SymbolTableTask() = default;

    // Gets the shared data and writes the entry at symbolIndex. The entry must exist already,
    // since the tasks here assign through at() and do not make a table longer.
    virtual void Change(ContentCustomData& data) = 0;
    void OnExecute() override {
        Change(*ContentCustomData::Instance());
        EndAction();
    }
};
DESCRIBE(SymbolTableTask, ActionTask, FIELDS(symbolIndex))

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
class ChangeSymbolSprites : public ActionTask {
    OBJECT(ChangeSymbolSprites)

    Parameter<List<Ref<Picture>>> sprites;

    std::string info() const override { return fmt::format("ChangeSymbolSprites({0})", sprites.Text()); }

protected:
    void OnExecute() override {
        // The table gets a copy because ChangeSymbolSprite later writes into this list in place,
        // which must not reach the list of the parameter. The new list has to be in order of
        // symbol index, with a place for each symbol in use, as nothing of the old one remains.
        ContentCustomData::Instance()->symbolSprite->sprites = sprites.Get().Copy();
        EndAction();
    }
};
DESCRIBE(ChangeSymbolSprites, ActionTask, FIELDS(sprites))

}

}
