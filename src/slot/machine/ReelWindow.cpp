/*
 * Makes the reels of a slot machine from its data and carries them through a spin. Build prepares
 * strips, reels and lines once; then each spin goes through Spin, SetResult and Stop in that
 * order. SetResult writes the answer into the strips first and takes the deck from them, so that
 * what is seen and what wins agree; the next Spin undoes these changes. The set of strips in use
 * is an index shared by all windows, so methods that need the current set point it to their own
 * first.
 */
#include "slot/machine/ReelWindow.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "engine/base/Random.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/reels/strips/FillDeck.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/engine/symbols/lines/PayLines.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/ReelExpectation.h"
#include "slot/machine/ReelStops.h"
#include "slot/machine/SpinKind.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

namespace {

constexpr float START_SECONDS = 0.05f;  // from one reel to the next, where their actions wait for it

// Colours of neighbours lie far apart on the circle of hues.
Color ColorOfLine(int index) {
    const auto part = [hue = std::fmod(index * 0.382f, 1.0f) * 6](float offset) {
        return 0.25f + 0.75f * Clamp01(std::abs(std::fmod(hue + offset, 6.0f) - 3) - 1);
    };
    return {part(0), part(4), part(2), 1};
}

// Goes down the strip and gives each place the height of its symbol and the number of its rows
// that lie below. A symbol of height 3 gets the offsets 2, 1, 0; then the next one begins. The
// count starts anew at place 0, so a strip has to begin with the top of a symbol.
void LinkTallSymbols(const BaseReelStrip& strip) {
    for (int place = 0, below = 0; place < strip.stripCount(); ++place) {
        SymbolInfo& symbol = *strip.GetSymbol(place);
        const int height = SymbolTable::Current().Of(symbol.symbol).height;
        below = (below > 0 ? below : height) - 1;
        *symbol.link = {.rowCount = height, .rowOffset = below};
    }
}

}

BaseReel& ReelWindow::ReelAt(Cell cell) const {
    BaseReel* const reel = machine().FindReel(cell.column, cell.row);
    if (!reel) throw std::out_of_range(fmt::format("{} has no cell {}, {}", Path(), cell.column, cell.row));
    return *reel;
}

BaseSymbol& ReelWindow::SymbolAt(Cell cell) const { return *ReelAt(cell).GetSymbol(cell.column, cell.row); }

std::vector<Ref<BaseSymbol>> ReelWindow::FindShown(SymbolAttribute attribute) const {
    std::vector<Ref<BaseSymbol>> found;
    machine().VisitVisible([&](BaseSymbol& symbol) {
        const bool isInView = symbol.row < symbol.reel->endRow;  // a tall one reaches further
        if (isInView && SymbolMask::HasAttribute(*symbol.symbolInfo, attribute)) found.emplace_back(&symbol);
    });
    return found;
}

BaseSymbol& ReelWindow::Replace(Cell cell, Shared<SymbolInfo> symbol) const {
    BaseSymbol& shown = SymbolAt(cell);
    shown.Change(std::move(symbol));
    shown.Apply();
    return shown;
}

// Only the first cell of each reel is changed, which is the whole reel on a board. Each gets a
// symbol of its own, so that a later change to one doesn't reach the others.
void ReelWindow::Fill(int symbol) const {
    for (const auto& reel : machine().reels) Replace({reel->beginColumn, reel->beginRow}, MakeSymbol(symbol));
}

BaseSymbol& ReelWindow::Put(Cell cell, Shared<SymbolInfo> symbol) const {
    // The deck gets a copy, made before the symbol is moved on, so that what is later written to
    // the shown one leaves the deck as it is.
    data().deck->deck.at(cell.column).at(cell.row) = symbol->Clone();
    return Replace(cell, std::move(symbol));
}

BaseSymbol& ReelWindow::Multiply(Cell cell, int multiplier) const {
    // A copy, as the info that is shown now may be held elsewhere too. The multiplier is kept
    // twice, as a field and as custom data.
    const Shared<SymbolInfo> symbol = SymbolAt(cell).symbolInfo->Clone();
    symbol->multiplier = multiplier;
    symbol->customData["multiplier"] = multiplier;
    return Put(cell, symbol);
}

void ReelWindow::PutOnStrip(Cell cell, Shared<SymbolInfo> symbol) const {
    BaseReelStrip& strip = *ReelAt(cell).strip();
    const auto stops = FindValue<List<int>>("./spin/response/result/reelOutputList");
    // The stop is the place of row 0, so the row is added to it. The sum may run past the end of
    // the strip, hence CalcIndex. This has to happen before SetResult, which fills the deck from
    // the strips.
    strip.ReplaceRange(strip.CalcIndex(stops.at(cell.column) + cell.row), {std::move(symbol)});
}

void ReelWindow::SetDeck(const List<SymbolList>& columns) const {
    Deck deck{.deck = columns, .hitMap = List<List<bool>>::Empty()};
    // The hit map gets the shape of the deck, with nothing hit yet.
    for (const SymbolList& column : columns) deck.hitMap.push_back(List(std::vector<bool>(column.size())));
    data().deck = Shared(std::move(deck));
}

void ReelWindow::ShowDeck() const {
    machine().VisitVisible([&](const BaseSymbol& symbol) {
        Replace({symbol.column, symbol.row}, data().deck->GetOriginalSymbol(symbol.column, symbol.row)->Clone());
    });
}

Shared<SymbolInfo> ReelWindow::MakeSymbol(int symbol, std::optional<int> coinIndex) const {
    const Shared<SymbolInfo> made = SlotUtils::CreateSymbolInfo(symbol, data().symbolMask);
    if (coinIndex) made->customData = {{"index", *coinIndex}};
    return made;
}

Shared<SymbolInfo> ReelWindow::MakeCoin(int symbol, int64_t credit, int jackpot) const {
    const Shared<SymbolInfo> made = MakeSymbol(symbol);
    // This replaces the custom data as a whole. The key of the jackpot is left out for a negative
    // index, so that its absence means none.
    made->customData = {{"credit", credit}};
    if (jackpot >= 0) made->customData["jackpot"] = jackpot;
    return made;
}

// On a board of 5 columns reel 7 is column 2, row 1. Whole reels all end at the bottom: in a grid
// of 5 rows a reel with 3 visible ones covers rows 2 to 4. The last two numbers are ends that
// aren't included.
Grid ReelWindow::BoundsOf(int reelIndex) const {
    const int column = reelIndex % data().column, row = reelIndex / data().column;
    if (isBoard) return {column, row, column + 1, row + 1};
    return {column, data().row - data().visibleCounts.at(column), column + 1, data().row};
}

void ReelWindow::Build() {
    SlotData& slot = data();
    rowsBuilt = slot.row;
    slot.slotMachine = sceneObject;
    SetOrCreateValue(ContentBlackboard::Get(), variableName, sceneObject);
    SetOrCreateValue(Blackboard::Of(*ContentCustomData::Instance()->sceneObject), variableName, sceneObject);

    if (copiesStrips) {  // or what the server says of a symbol would show in all of them
        GlobalReelStrips& sets = *GlobalReelStrips::Instance();
        sets.stripsList.push_back(
            Clone(*sets.GetReelStrips(stripSet)->sceneObject, sets.sceneObject).Get<ReelStrips>());
        // From here on the window uses its copy, which is the last of the list.
        stripSet = sets.stripsCount() - 1;
    }

    // The cells of a board get copies of the strips that the set has.
    GlobalReelStrips::Instance()->index = stripSet;
    ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
    // A board of 5 by 3 needs 15 reels. If the set has 5 strips, reel 7 gets a copy of strip 7 % 5
    // = 2, so that the cells of a column spin the same symbols and yet can be changed one by one.
    const int reelCount = slot.column * (isBoard ? slot.row : 1), given = strips.reelCount();
    for (int i = 0; i < reelCount; ++i) {
        if (i >= given)
            strips.reelStrips.push_back(
                Clone(*strips.GetReelStrip(i % given)->sceneObject, strips.sceneObject).Get<BaseReelStrip>());
        // The links have to be there before ShowTallSymbolsWhole below, which reads them to tell
        // whether a symbol is cut.
        LinkTallSymbols(*strips.GetReelStrip(i));
        machine().CreateReel(BoundsOf(i)).ownStrip = strips.GetReelStrip(i);
    }
    machine().Shuffle();
    ShowTallSymbolsWhole();
    FitToCells();
    // BuildLines reads the pay lines that this puts on the blackboard, so it comes after.
    ChoosePays();
    BuildLines();
    machine().symbolPool->Refit();  // while it is active, so that the spare symbols are whole too
    SetShown(false);
}

// No spin has moved those on that the edge of the window cuts.
void ReelWindow::ShowTallSymbolsWhole() const {
    List<int> places = List<int>::Empty();
    for (const auto& reel : machine().reels) {
        const BaseReelStrip& strip = *reel->strip();
        // The index of a reel counts from its top buffer, which is skipped here to reach the first
        // visible row.
        const auto linkAt = [&](int place) { return *strip.GetSymbol(strip.CalcIndex(place + reel->topBuffer))->link; };
        const auto isCut = [&](int place) {
            const SymbolLink top = linkAt(place), bottom = linkAt(place + reel->endRow - reel->beginRow - 1);
            // The top row is whole when all other rows of its symbol lie below it, and the bottom
            // row when none does. A symbol of height 3 with offset 1 in the top row has lost its
            // first row.
            return top.rowOffset < top.rowCount - 1 || bottom.rowOffset > 0;
        };
        int place = reel->index;
        // Moves on place by place until neither edge cuts. After one full round without such a
        // place it gives up, back where it began.
        for (int tried = 0; tried < strip.stripCount() && isCut(place); ++tried) ++place;
        places.push_back(place);
    }
    machine().Shuffle(places);
}

void ReelWindow::Resize(int rows) {
    data().row = rows;
    // BoundsOf reads these counts, so they are set before the reels are made again.
    data().visibleCounts = List(std::vector<int>(data().column, rows));
    for (int i = 0; i < data().column; ++i) machine().CreateReel(i, BoundsOf(i));
    FitToCells();
}

void ReelWindow::SetHeights(const List<int>& heights) {
    SlotData& slot = data();
    // The new heights go in first and are taken back if they don't fit: there must be one for each
    // column, from 1 to the rows of the grid. A refusal therefore leaves the window as it was.
    const List<int> before = std::exchange(slot.visibleCounts, heights.Copy());
    if (std::ssize(heights) != slot.column ||
        !std::ranges::all_of(heights, [&](int rows) { return rows > 0 && rows <= slot.row; })) {
        slot.visibleCounts = before;
        throw std::out_of_range("no such heights of reels");
    }
    for (int column = 0; column < slot.column; ++column) {
        const int grown = heights[column] - before.at(column);
        if (grown == 0) continue;
        BaseReel& reel = machine().GetReel(column);
        // Reels grow at the top, so the index goes back by the rows gained. One at index 10 that
        // grows from 3 to 5 rows starts at 8, and its old rows stay where they were. One that
        // shrinks moves on in the same way.
        reel.index = reel.strip()->CalcIndex(reel.index - grown);
        machine().CreateReel(column, BoundsOf(column));
    }
    machine().layoutGroup->SetLayout();
}

// Heights of 3, 4, 5, 4, 3 give 720 ways.
int ReelWindow::CountWays() const {
    int ways = 1;
    for (const int rows : data().visibleCounts) ways *= rows;
    return ways;
}

void ReelWindow::FitToCells() const {
    const Vector2 cell = machine().cellSize();
    const Vector4 gap = machine().spacing();
    machine().rectTransform->SetSize({ReelLayoutGroup::CalcScalarWithSpacing(cell.x, gap.x, data().column),
                                      ReelLayoutGroup::CalcScalarWithSpacing(cell.y, gap.y, data().row)});
    machine().layoutGroup->ForceSetLayout();
}

void ReelWindow::ChoosePays() const {
    Blackboard* const board = Blackboard::Of(*sceneObject);
    SetOrCreateValue(board, "payTable", FindValue<BlackboardList>("./game/paytables/0/value"));
    SetOrCreateValue(board, "payLines", FindValue<BlackboardList>(fmt::format("./game/payLines/{}/value", lineSet)));
    SetOrCreateValue(board, "baseWager", FindValue<int64_t>("./game/baseWager"));
}

void ReelWindow::BuildLines() {
    if (!line) return;
    const Vector2 pitch = machine().cellSize() + Vector2{machine().spacing().x, machine().spacing().y};
    PayLines& lines = *Ref(Get<PayLines>());
    for (const Ref<Blackboard>& payLine : Blackboard::Of(*sceneObject)->GetValue<BlackboardList>("payLines")) {
        LineRenderer& drawn = *Clone(*line->sceneObject, sceneObject).Get<LineRenderer>();
        // The number of points so far is the column of the next one, so the template has to come
        // without points. Both directions are centred on the machine: with 5 columns x runs from
        // -2 to 2 pitches, and with 3 rows row 0 is one pitch above the middle.
        for (const int row : InnerList(payLine))
            drawn.points.emplace_back(pitch.x * (std::ssize(drawn.points) - (data().column - 1) / 2.0f),
                                      pitch.y * ((data().row - 1) / 2.0f - row), 0);
        const Vector3 toEdge{pitch.x / 2, 0, 0};
        // The line is drawn out by half a cell on both sides, to the edges of the outer columns.
        drawn.points.insert(drawn.points.begin(), drawn.points.at(0) - toEdge);
        drawn.points.push_back(drawn.points.back() + toEdge);
        drawn.SetColor(ColorOfLine(static_cast<int>(lines.lines.size())));
        lines.lines.emplace_back(&drawn);
    }
}

void ReelWindow::SetShown(bool isShown) {
    sceneObject->SetActive(isShown);
    // Hiding doesn't clear the mark; that is left to Tidy. As Build only hides, a window that was
    // never shown has nothing to tidy.
    isUsed |= isShown;
    if (isShown) GlobalReelStrips::Instance()->index = stripSet;
}

void ReelWindow::Tidy() {
    // The order matters: while the window is active the mark isn't touched, so the tidying still
    // happens once it is hidden.
    if (IsActive() || !std::exchange(isUsed, false)) return;
    if (data().row != rowsBuilt) Resize(rowsBuilt);
    machine().Visit([](BaseSymbol& symbol) {
        symbol.Change(symbol.symbolInfo);
        symbol.Apply();
    });
}

void ReelWindow::Spin(const std::function<bool(Cell)>& isHeld) {
    GSManager::Play("Spin_Start");
    MachineEvents::SendSlotEvent("SpinSlotMachine", {}, machine().slotIndex);
    machine().movement->movementType = KindOfSpin();
    for (const auto& reel : machine().reels) {
        // What the last spin wrote on the strip is taken back step by step, for held reels too,
        // before the new result is written.
        BaseReelStrip& strip = *reel->strip();
        while (strip.UnDo()) continue;
        strip.ClearHistory();
        SetOrCreateValue(Blackboard::Of(*reel->sceneObject), "startDelay", START_SECONDS * reel->beginColumn);
        if (!isHeld || !isHeld({reel->beginColumn, reel->beginRow})) reel->movement->Spin();
    }
}

void ReelWindow::SetResult(Ref<Blackboard> response) {
    const auto stops = FindValue<List<int>>(response, "result/reelOutputList");
    // Checked before anything changes. More stops than columns are accepted.
    if (std::ssize(stops) < data().column) throw std::out_of_range("the answer has too few stops");
    // Heights come before the symbol data, whose cells are looked up among the reels as they
    // stand, and that data comes before the deck, which is filled from the strips.
    if (const auto heights = FindVariable<List<int>>(response, "rowCountPerReel")) SetHeights(*heights);
    for (Blackboard* const entry : response->GetValue<BlackboardList>("symbolData")) WriteSymbolData(*entry, stops);
    if (isBoard) {
        SetCells(stops);
    } else {
        GlobalReelStrips::Instance()->index = stripSet;
        FillDeck(data(), *GlobalReelStrips::Instance()->GetReelStrips(), stops);
        machine().SetStripIndices(stops, data().row);
        Expect();
    }
    SetOrCreateValue(ContentBlackboard::Spin(), "deck", data().deck);
    if (!isQuiet) ExpectSymbols(*this);
}

// Each shows its row of the column that the answer means.
void ReelWindow::SetCells(const List<int>& stops) {
    SymbolList symbols = SymbolList::Empty();
    List<int> places = List<int>::Empty();
    for (const auto& reel : machine().reels) {
        const BaseReelStrip& strip = *reel->strip();
        // Both lists are filled in the order of the reels, as SetSymbols reads them by reel index.
        places.push_back(strip.CalcIndex(stops.at(reel->beginColumn) + reel->beginRow));
        symbols.push_back(strip.GetSymbol(places.back())->Clone());
    }
    SetSymbols(symbols, places);
}

// What the server says of one symbol becomes its custom data.
void ReelWindow::WriteSymbolData(Blackboard& entry, const List<int>& stops) const {
    const Cell cell{entry.GetValue<int>("column"), entry.GetValue<int>("row")};
    BaseReelStrip& strip = *ReelAt(cell).strip();
    const int place = strip.CalcIndex(stops.at(cell.column) + cell.row);
    const Shared<SymbolInfo> symbol = strip.GetSymbol(place)->Clone();
    // A multiplier of 0 counts as 1, and only one above 1 is written to the custom data.
    symbol->multiplier = std::max(1, entry.GetValue<int>("multiplier"));
    symbol->customData = {{"index", entry.GetValue<int>("index")}, {"credit", entry.GetValue<int64_t>("credit")}};
    if (symbol->multiplier > 1) symbol->customData["multiplier"] = symbol->multiplier;
    strip.ReplaceRange(place, {symbol});
}

void ReelWindow::SetSymbols(const SymbolList& symbols, List<int> places) {
    GlobalReelStrips::Instance()->index = stripSet;
    for (const auto& reel : machine().reels) {
        BaseReelStrip& strip = *reel->strip();
        // Missing places are drawn at random. The list grows only when its size equals the index
        // of the reel, so named places have to be those of the first reels, without gaps.
        if (reel->reelIndex == std::ssize(places)) places.push_back(strip.GetRandomIndex());
        strip.ReplaceRange(places[reel->reelIndex], {symbols.at(reel->reelIndex)});
        // Taking the row off again gives the stop of the column, and the rows of the grid are
        // added to it. With stop 10, cell row 1 and 3 rows, the place is 11 and the next index 3 +
        // 11 - 1 = 13.
        reel->nextIndex = data().row + places[reel->reelIndex] - reel->beginRow;
    }
    FillSpotDeck(data(), *GlobalReelStrips::Instance()->GetReelStrips(), places, static_cast<int>(places.size()),
                 data().column);
    Expect();
}

void ReelWindow::Expect() {
    // This drops what features have asked for, so Await has to be called after the result is set,
    // not before.
    suspenses.clear();
    ExpectLandings(*this);
}

void ReelWindow::Await(int reelIndex, std::string suspense) {
    // Throws for a reel that has no expectation, before its suspense is stored.
    data().expectation.expectations.at(reelIndex) = true;
    suspenses[reelIndex] = std::move(suspense);
}

std::string ReelWindow::GetSuspenseOf(const BaseReel& reel) const {
    const auto own = suspenses.find(reel.reelIndex);
    return own == suspenses.end() ? GetSuspense(*this, reel.beginColumn) : own->second;
}

Routine ReelWindow::Stop() {
    if (machine().movement->spinState == SpinState::Stopped) co_return;
    MachineEvents::SendSlotEvent("StopSlotMachine", {}, machine().slotIndex);
    co_await StopInTurn(this);
    co_await Settle();
}

Routine ReelWindow::Shake(float seconds) {
    constexpr float REACH = 9, SPEED = 62;
    // A second shake would take the shifted place for the one to return to.
    if (isShaking) co_return;
    struct Shaken {
        ReelWindow& window;
        const Ref<Rectangle> rectangle = window.machine().rectTransform;
        const Vector2 place = rectangle->GetAnchoredPosition();

        // Runs however the routine ends, even when it is destroyed halfway, so the machine isn't
        // left aside or marked as shaking.
        ~Shaken() {
            window.isShaking = false;
            if (rectangle) rectangle->SetAnchoredPosition(place);
        }
    } const shaken{*this};
    isShaking = true;
    co_await Glide(this, seconds, [&](float part) {
        // The swing fades from 9 to 0. Its phase follows the seconds that have passed, so a longer
        // shake isn't a slower one.
        shaken.rectangle->SetAnchoredPosition(shaken.place +
                                              Vector2{REACH * (1 - part) * std::sin(part * seconds * SPEED), 0});
    });
}

Routine ReelWindow::Halt() {
    if (machine().movement->spinState == SpinState::Stopped) co_return;
    data().expectation = {};
    MachineEvents::SendSlotEvent("StopSlotMachine", {}, machine().slotIndex);
    for (const auto& reel : machine().reels)
        if (reel->movement->IsSpinning()) {
            // Only reels that still spin get a random place; those that are already stopping keep
            // theirs.
            reel->nextIndex = reel->strip()->GetRandomIndex();
            reel->movement->ForceStop();
        }
    co_await Settle();
}

Routine ReelWindow::Settle() {
    while (!std::ranges::all_of(machine().reels, [](const auto& reel) { return reel->movement->IsStopped(); }))
        co_await NextFrame();
    // The machine is told once all reels are at rest, which is why both Stop and Halt end here.
    machine().movement->OnStoppedSlotMachine();
}

Task<List<SymbolWin>> ReelWindow::CountWins(int64_t multiplier) {
    if (!countWins) co_return List<SymbolWin>::Empty();
    const Ref board = Blackboard::Of(*sceneObject);
    // The task reads the multiplier from the blackboard and leaves the wins there, so one is
    // written before it runs and the other read after.
    SetOrCreateValue(board, "multiplier", multiplier);
    co_await RunTask(this, countWins);
    co_return board->GetValue<List<SymbolWin>>("wins");
}

DESCRIBE(ReelWindow, SlotMachinePart,
         FIELDS(variableName, stripSet, lineSet, partners, copiesStrips, isBoard, awaitsLast, line, countWins,
                onNextColumn, onStopping, onHurried),
         OPERATIONS(Shake))

}
