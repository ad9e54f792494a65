/*
 * Keeps the state of the medusa respins and carries it from the spinning board to the tall reels.
 * finalOutputList holds the symbol of each cell by row and column, isSpinList tells by IndexOf
 * which cells still spin, and activeRowCount limits how many rows count. InitRespin has to fill
 * them before the other methods read them. Landed symbols are recorded by CheckSpinSpot, and
 * RespinPowerUp then plays the power-ups among them. RestoreRespin finally rebuilds the picture on
 * the tall reels, gives them their lines and merges the winning medusas.
 */
#include "machines/medusa/MDURespinController.h"

#include "engine/base/Random.h"
#include "machines/medusa/MDUPowerUps.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::MDU {  // medusa

using namespace BlackboardUtils;

List<int> MDURespinController::GetOutputs() {
    // The spin count starts at 1 and the table at 0, so the first respin reads entry 0. A count
    // beyond the table throws.
    return InnerList(BonusValue<BlackboardList>("respinReelOutputTable").at(FindValue<int>("./bonus/spinCount") - 1));
}

Blackboard& MDURespinController::GetPowerUps() {
    return *BonusValue<BlackboardList>("powerUpTable").at(FindValue<int>("./bonus/spinCount") - 1);
}

// Changes the shown symbol and both records together. Without the second a held cell could still
// be picked for expectation, and without the third FindCells would miss the medusa.
void MDURespinController::AddMedusa(Cell cell) {
    board->Replace(cell, board->MakeSymbol(MEDUSA)).Play("AppearMedusa");
    isSpinList.at(IndexOf(cell)) = false;
    finalOutputList.at(cell.row).at(cell.column) = MEDUSA;
}

// Goes column by column, the order of IndexOf. The result is a list of its own, so callers may
// change the records while they walk through it.
std::vector<Cell> MDURespinController::FindCells(int symbol) const {
    std::vector<Cell> cells;
    for (int column = 0; column < COLUMNS; ++column)
        for (int row = 0; row < activeRowCount; ++row)
            if (finalOutputList[row][column] == symbol) cells.push_back({column, row});
    return cells;
}

// The first column, and the rows that may be added, are medusas from the start.
void MDURespinController::InitRespin() {
    activeRowCount = BASE_ROWS;
    // All ten rows exist from the start, so an expansion only has to raise activeRowCount.
    finalOutputList.assign(MOST_ROWS, {});
    isSpinList.clear();
    for (int column = 0; column < COLUMNS; ++column)
        for (int row = 0; row < MOST_ROWS; ++row) {
            // The loops have to run by column first, since the flat list is read with IndexOf. In
            // column 1, row 5 lands at index 15 and spins, while row 6 at index 16 doesn't.
            isSpinList.push_back(column > 0 && row < activeRowCount);
            finalOutputList[row][column] = isSpinList.back() ? BLANK : MEDUSA;
        }
}

void MDURespinController::ReadyRespin() {
    flow().ShowReels(board);
    board->machine().VisitVisible([&](const BaseSymbol& symbol) {
        const Cell cell{symbol.column, symbol.row};
        board->Replace(cell, board->MakeSymbol(cell.column == 0 && cell.row < activeRowCount ? MEDUSA : BLANK));
    });
    Ref(board->Get<WindowZoom>())->Show(0, activeRowCount);
    mergeSymbol().Play("MergeInitMedusa");
}

// In the last respin up to three cells keep the player waiting: those in which something lands, or else any.
void MDURespinController::CheckExpectationSpot() {
    constexpr int MOST_EXPECTED = 3;
    // Earlier respins raise no expectation.
    if (FindValue<int>("./bonus/spinCount") != FindValue<int>("./bonus/totalSpinCount")) return;
    const List<int> outputs = GetOutputs();
    std::vector<int> special, ordinary;
    for (int index = 0; index < std::ssize(isSpinList); ++index)
        if (isSpinList[index]) (outputs.at(index) == BLANK ? ordinary : special).push_back(index);

    // The random number is the lower bound. No special cells and a draw of 2 give 2, two special
    // cells and a draw of 1 give 2, and five special cells give 3.
    const size_t count = std::clamp<size_t>(special.size(), Random::Range(1, MOST_EXPECTED + 1), MOST_EXPECTED);
    // A cell may be drawn twice. It then sets the same flag again, and fewer cells are marked.
    while (special.size() < count && !ordinary.empty())
        special.push_back(ordinary[Random::Range(0, static_cast<int>(ordinary.size()))]);
    // The smaller number matters when no ordinary cell is left: growing the list would add zeros,
    // which would mark cell 0.
    special.resize(std::min(count, special.size()));
    // Undoes IndexOf: 23 is column 2, row 3.
    for (const int index : special)
        board->data().expectation.expectations[board->ReelAt({index / MOST_ROWS, index % MOST_ROWS}).reelIndex] = true;
}

void MDURespinController::CheckSpinSpot() {
    // Only cells still recorded as blank are looked at, so held ones keep their entry. A power-up
    // is held as well, and its record lets RespinPowerUp find it.
    for (const Cell cell : FindCells(BLANK)) {
        const int symbol = board->SymbolAt(cell).symbolIndex();
        if (symbol != MEDUSA && symbol != POWER_UP) continue;
        finalOutputList[cell.row][cell.column] = symbol;
        isSpinList[IndexOf(cell)] = false;
    }
}

Routine MDURespinController::RespinPowerUp() {
    const auto kinds = GetPowerUps().GetValue<List<int>>("powerUpTypeList");
    Ref(Get<MDURespinRandomPositionController>())->randomPositionSymbolIndex = 0;
    size_t played = 0;
    // The cells are collected once, before any power-up changes the board. The first in column
    // order takes kind 0 of the list, the next kind 1, and a missing kind throws.
    for (const Cell cell : FindCells(POWER_UP)) {
        const int kind = kinds.at(played++);
        // Has to precede the cast, because PlayPowerUp would treat any unknown value as a wheel.
        if (kind < 0 || kind > static_cast<int>(PowerUp::Wheel)) throw std::out_of_range("no such power-up");
        const Ref<BaseSymbol> symbol = &board->SymbolAt(cell);
        Noted<int>("nowPowerUpTypeIndex").Set(kind);
        MachineEvents::SkipWin(board->machine().slotIndex);
        symbol->Play("ChangePowerUp");
        co_await PauseUnlessPressed(this, 2.5f);
        symbol->Play("ActivePowerUp");
        flow().title->SetText(MachineText(fmt::format("POWER_UP_{}", kind)));
        co_await PauseUnlessPressed(this, 1);
        co_await PlayPowerUp(PowerUp(kind), symbol);
        // Only the record changes here, after the power-up has played; the board keeps its symbol
        // until ChangeToH1Symbol. A wheel gets a number of its own, by which RestoreRespin finds
        // it again.
        finalOutputList[cell.row][cell.column] = PowerUp(kind) == PowerUp::Wheel ? WHEEL_MEDUSA : MEDUSA;
    }
}

Routine MDURespinController::PlayPowerUp(PowerUp kind, Ref<BaseSymbol> symbol) {
    switch (kind) {
    case PowerUp::LevelUp: return Ref(Get<MDURespinLevelUpController>())->RespinLevelUp();
    case PowerUp::Expanding: return Ref(Get<MDURespinExpandingController>())->RespinExpanding();
    case PowerUp::RandomPosition: return Ref(Get<MDURespinRandomPositionController>())->RespinRandomPosition(symbol);
    default: return Ref(Get<MDURespinWheelController>())->RespinWheel(symbol);
    }
}

// The power-ups that have been played.
void MDURespinController::ChangeToH1Symbol() {
    // A played power-up is recorded as a medusa but still shown as a power-up. Wheels are passed
    // over, as their record differs.
    for (const Cell cell : FindCells(MEDUSA))
        if (board->SymbolAt(cell).symbolIndex() == POWER_UP) AddMedusa(cell);
}

void MDURespinController::RestoreRespin() {
    flow().ShowReels(tallReels);
    tallReels->Resize(activeRowCount);
    Ref(tallReels->Get<WindowZoom>())->Show(0, activeRowCount);
    auto columns = List<SymbolList>::Empty();
    for (int column = 0; column < COLUMNS; ++column) {
        columns.push_back(SymbolList::Empty());
        // Whatever isn't blank becomes a medusa, wheels included, since WHEEL_MEDUSA exists in the
        // records only.
        for (int row = 0; row < activeRowCount; ++row)
            columns.back().push_back(tallReels->MakeSymbol(finalOutputList[row][column] == BLANK ? BLANK : MEDUSA));
    }
    tallReels->SetDeck(columns);
    tallReels->ShowDeck();
    // With several wheels only the last in column order shows its result.
    if (const auto wheels = FindCells(WHEEL_MEDUSA); !wheels.empty())
        tallReels->SymbolAt(wheels.back()).Play("ShowWheelResult");

    const auto allLines = FindValue<BlackboardList>(fmt::format("./game/payLines/{}/value", tallReels->lineSet));
    // Six rows take the first 60 lines of the set and seven take 70. A set with fewer makes at()
    // throw.
    auto lines = BlackboardList::Empty();
    while (std::ssize(lines) < LINES_PER_ROW * activeRowCount) lines.push_back(allLines.at(lines.size()));
    // Has to come before MergeMedusa, which reads the lines back from the tall reels.
    SetOrCreateValue(Blackboard::Of(*tallReels->sceneObject), "payLines", lines);
    MergeMedusa();
}

void MDURespinController::MergeMedusa() {
    std::vector<LineRows> lines;
    for (const auto& line : Blackboard::Of(*tallReels->sceneObject)->GetValue<BlackboardList>("payLines")) {
        const List<int> rows = InnerList(line);
        lines.push_back({rows.at(0), rows.at(1), rows.at(2), rows.at(3), rows.at(4)});
    }
    // Rows not yet opened are recorded as medusas too, so they are cut off here, or they would
    // lengthen runs that reach the bottom.
    const BoardRows rows(finalOutputList.begin(), finalOutputList.begin() + activeRowCount);
    for (const auto& [last, length] : FindMergedRuns(rows, lines)) {
        BaseSymbol& symbol = tallReels->SymbolAt(last);
        // The lowest symbol of a run stands for all of it. Its length is stored first, so that it
        // is there when "MergeMedusa" plays.
        symbol.symbolInfo->customData = {{"symbolMergeCount", length}};
        symbol.Play("MergeMedusa");
    }
}

DESCRIBE(MDURespinController, Component, FIELDS(board, tallReels))

}
