/*
 * Plays a bonus that widens the reels and then pays them back to front. PlayBonus reads and checks
 * the whole result first, copies the base reels into a wider window, and spins in each further
 * reel alone. The payout then walks from the last column to the first: prizes fly to the cash
 * board, and wheels add cash, raise the multiplier or pay a jackpot. The fields cash and
 * multiplier only feed the boards, while the sum collected at the end is the server's. The loot
 * count runs along in the title while reels are added.
 */
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"
#include "slot/machine/show/WindowZoom.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::BBD {  // heist

using namespace BlackboardUtils;

namespace {

// A tall one is shown by its lowest cell.
class BBDWildSymbolBehavior : public TableSymbolBehaviour {
    OBJECT(BBDWildSymbolBehavior)

    Ref<SceneObject> plate;

protected:
    void OnEntry() override {
        plate->SetActive(symbol().isPivot() && !symbol().symbolInfo->link->unitSymbol());
        ShowPicture(symbol().isPivot());
    }
    void OnWin() override {
        // Otherwise a tall wild would show its win once for each of its cells.
        if (symbol().isPivot()) TableSymbolBehaviour::OnWin();
    }
};
DESCRIBE(BBDWildSymbolBehavior, TableSymbolBehaviour, FIELDS(plate))

// Its wheel turns over the reels. Afterwards it shows what that has brought.
class BBDWheelSymbolBehavior : public TableSymbolBehaviour {
    OBJECT(BBDWheelSymbolBehavior)

protected:
    void OnEntry() override {
        // PlayWheel sets "won" on the symbol that it puts in place of the played wheel. A wheel
        // without it has not been turned yet.
        const Value* const won = FindCustomData("won");
        if (won) look().text->SetText(won->To<std::string>());
        Enter(won ? "Won" : "Entry");
    }
};
DESCRIBE(BBDWheelSymbolBehavior, TableSymbolBehaviour)

// Adds reels to those of the base game, one by one. Then all pay, from the last to the first: prizes are added up, and
// wheels bring more of them, or multiply them, or win a jackpot.
class BBDInfinityReelController : public MachineFeature {
    OBJECT(BBDInfinityReelController)

    Ref<ReelWindow> window;  // with room for the most reels
    Ref<WindowZoom> zoom;
    // Visible only during the payout, when they stand in for the title.
    Ref<Meter> cashCollectBoard, multiplierBoard;
    Ref<SceneObject> wheelStage;
    Ref<PrizeWheel> wheel;
    Ref<JackpotBonus> jackpots;
    Ref<MachinePopup> banner;

    Routine PlayBonus() override {
        // Comes before anything is shown, because it throws on a result that does not fit. The
        // loops below index reels by column and rely on its checks.
        const std::vector<std::vector<Landing>> reels = ReadReels();
        // Kept so that the same reels can be shown again at the end.
        const Ref<ReelWindow> before = &flow().reels();
        const int baseCount = before->data().column;
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        GSManager::Play(fmt::format("Hero Cut {}", Random::Range(1, 4)));
        co_await flow().popups->Tell(std::to_string(baseCount), MachineText("REELS"), MachineText("REELS_DETAIL"),
                                     banner);
        const Shared<Deck> deck = before->data().deck;
        flow().ShowReels(window);
        // The wide window takes over the base result cell by cell, so its first columns show what
        // was on the reels before.
        for (int column = 0; column < baseCount; ++column) {
            for (int row = 0; row < window->data().row; ++row)
                window->Replace({column, row}, deck->GetOriginalSymbol(column, row)->Clone());
            Quieten(column, reels[column]);
        }
        zoom->ShowColumns(baseCount);
        loot = 0;
        for (int column = 0; column < baseCount; ++column) CountLoot(reels[column]);
        for (int column = baseCount; column < std::ssize(reels); ++column) co_await AddReel(column, reels[column]);
        GSManager::Play("Infinite Reel End");
        co_await PauseUnlessPressed(this, 1);

        // These fields outlive a bonus, so they start afresh here.
        cash = 0;
        multiplier = 1;
        flow().title->SetText("");  // they take its place
        ShowBoards(true);
        for (int column = static_cast<int>(reels.size()) - 1; column >= 0; --column) {
            co_await PayReel(column, reels[column]);
            // An added reel leaves the view once it is paid: after column 6, the seventh, 6
            // columns remain. The base columns stay in view to the end.
            if (column >= baseCount) co_await zoom->GrowToColumns(column);
        }
        co_await AddUp();
        co_await flow().TellTotal();
        ShowBoards(false);
        flow().ShowReels(before);
    }

    // Puts away what PlayBonus leaves on screen if it does not get to its end.
    void OnTurnEnd() override {
        ShowBoards(false);
        wheelStage->SetActive(false);
    }

private:
    // These values are compared with numbers in the data, so their order must stay. WHEEL is 12,
    // and the segments below are 0, 1 and 2.
    enum Symbol { PRIZE = 11, WHEEL };
    enum Segment { CASH, MULTIPLIER, JACKPOT };
    struct Landing {
        int symbol;
        int64_t worth;  // of a prize its credit, of a wheel the segment that it stops at

        bool IsLoot() const { return symbol == PRIZE || symbol == WHEEL; }
    };

    // Throws std::out_of_range for more than there is room for, or other rows.
    std::vector<std::vector<Landing>> ReadReels() const {
        // The result is a list of reels, each a list of cells, and each cell is a pair of symbol
        // and worth.
        std::vector<std::vector<Landing>> reels;
        for (const Ref<Blackboard>& reel : BonusValue<BlackboardList>("reels")) {
            std::vector<Landing>& cells = reels.emplace_back();
            for (const Ref<Blackboard>& cell : InnerList<Ref<Blackboard>>(reel)) {
                const auto numbers = InnerList<int64_t>(cell);
                cells.push_back({static_cast<int>(numbers.at(0)), numbers.at(1)});
                // The value is dropped, as the call is only there to throw when the wheel has no
                // such segment. The reel is already in the list, so its column is the size less
                // one.
                if (cells.back().symbol == WHEEL) SegmentsOf(std::ssize(reels) - 1).at(cells.back().worth);
            }
            if (std::ssize(cells) != window->data().row) throw std::out_of_range("a reel has other rows");
        }
        // Fewer reels than the base game has are refused too, since PlayBonus reads an entry for
        // each base column.
        if (std::ssize(reels) < flow().reels().data().column || std::ssize(reels) > window->data().column)
            throw std::out_of_range("no room for so many reels");
        return reels;
    }
    // Reels that have joined have richer wheels.
    BlackboardList SegmentsOf(int64_t column) const {
        // With 5 base reels, column 4 still has the plain wheel and column 5 the joined one.
        const bool hasJoined = column >= flow().baseReels->data().column;
        return FindValue<BlackboardList>(hasJoined ? "./game/joinedWheel" : "./game/wheel");
    }

    void CountLoot(const std::vector<Landing>& cells) {
        loot += static_cast<int>(std::ranges::count_if(cells, &Landing::IsLoot));
        flow().title->SetText(MachineText("LOOT_COUNT", {loot}));
    }

    // Spins in one further reel: makes its symbols, widens the view, turns that column alone,
    // writes the symbols onto its strip and stops it there. The cells are taken by value because
    // the routine suspends, and a reference would have to stay valid all that time.
    Routine AddReel(int column, std::vector<Landing> cells) {
        SymbolList symbols = SymbolList::Empty();
        for (const Landing& cell : cells) {
            symbols.push_back(cell.symbol == PRIZE ? window->MakeSymbol(PRIZE, -1) : window->MakeSymbol(cell.symbol));
            if (cell.symbol == PRIZE) symbols.back()->customData["credit"] = cell.worth;
        }
        co_await zoom->GrowToColumns(column + 1);
        // True for the columns to leave out, so only the new one turns.
        window->Spin([=](Cell cell) { return cell.column != column; });
        Expectation& expectation = window->data().expectation;
        // Cleared for all columns first, so that only the loot of the new reel is marked.
        expectation = Expectation::NoneOf(window->data().column);
        for (int row = 0; row < std::ssize(cells); ++row)
            if (cells[row].IsLoot()) expectation.expectationSpots.at(column).push_back({column, row});
        const Ref<BaseReel> reel = &window->machine().GetReel(column);
        // The result goes to a random place of the strip, before the stop is asked for. With 4
        // rows and place 10 it takes 10 to 13, and nextIndex is 14, just past it.
        const int place = reel->strip()->GetRandomIndex();
        reel->strip()->ReplaceRange(place, symbols);
        reel->nextIndex = window->data().row + place;
        co_await PauseUnlessPressed(this, 0.8f);
        MachineEvents::SendSlotEvent("StopSlotMachine", {}, window->machine().slotIndex);
        reel->movement->Stop();
        while (reel->movement->IsSpinning() || reel->movement->IsStopping()) co_await NextFrame();
        // The shake comes as soon as the reel neither spins nor is stopping. The second wait then
        // lasts until it counts as stopped, and only after that are its symbols touched.
        window->Shake(0.3f);
        while (!reel->movement->IsStopped()) co_await NextFrame();
        // The reel was stopped through its own movement, so the machine has to be told separately.
        window->machine().movement->OnStoppedSlotMachine();
        Quieten(column, cells);
        CountLoot(cells);
        co_await PauseUnlessPressed(this, 0.4f);
    }

    // What brings nothing, so that the loot stands out.
    void Quieten(int column, const std::vector<Landing>& cells) const {
        for (int row = 0; row < std::ssize(cells); ++row)
            if (!cells[row].IsLoot()) window->SymbolAt({column, row}).Play("Quiet");
    }

    // Goes down the column and lets the flights of prizes overlap, but plays wheels one at a time.
    // The symbols are skipped only after the last flight has landed.
    Routine PayReel(int column, std::vector<Landing> cells) {
        std::vector<Routine> flights;
        for (int row = 0; row < std::ssize(cells); ++row) {
            if (!cells[row].IsLoot()) continue;
            BaseSymbol& symbol = window->SymbolAt({column, row});
            symbol.Play("Win");
            if (cells[row].symbol == WHEEL) {
                // The exchange empties the list, so flights awaited here are not awaited again at
                // the end.
                co_await AwaitAll(this, std::exchange(flights, {}));  // its stage covers them
                co_await PlayWheel({column, row}, static_cast<int>(cells[row].worth));
            } else {
                flights.push_back(BringCash(symbol.sceneObject, cells[row].worth));
            }
            co_await PauseUnlessPressed(this, 0.15f);
        }
        co_await AwaitAll(this, flights);
        window->machine().GetReel(column).VisitVisible([](BaseSymbol& symbol) { symbol.Skip(); });
    }

    Routine BringCash(Ref<SceneObject> from, int64_t credit) {
        co_await flow().flights->Fly(from, cashCollectBoard->sceneObject, FormatUtility::SimpleNumberFormat(credit), {},
                                     {}, "Collect Cash");
        // Added only after the flight, so that the board rises as the cash arrives. Overlapping
        // flights each add to the same sum.
        cash += credit;
        cashCollectBoard->Update(FormatUtility::CommaNumberFormat(cash));
    }

    Routine PlayWheel(Cell cell, int target) {
        const int64_t bet = FindValue<int64_t>("./betCredit");
        const BlackboardList segments = SegmentsOf(cell.column);
        std::vector<std::string> texts;
        for (const Ref<Blackboard>& segment : segments) {
            // Cash segments are in bets: a value of 5 at a bet of 200 reads as 1000. A multiplier
            // shows its value as it is, and other kinds use it to pick a jackpot's text.
            const int kind = segment->GetValue<int>("kind"), value = segment->GetValue<int>("value");
            texts.push_back(kind == CASH         ? FormatUtility::SimpleNumberFormat(bet * value)
                            : kind == MULTIPLIER ? MachineText("TIMES", {value})
                                                 : MachineText(fmt::format("JACKPOT_{}", value)));
        }
        wheelStage->SetActive(true);
        GSManager::Play("Wheel Open");
        wheel->SetPrizes(texts);
        co_await PauseUnlessPressed(this, 0.5f);
        co_await wheel->SpinTo(target);
        GSManager::Play("Win_Medium");
        co_await PauseUnlessPressed(this, 0.9f);
        wheelStage->SetActive(false);
        const Shared<SymbolInfo> played = window->MakeSymbol(WHEEL);
        // The target indexes both texts and segments. ReadReels has checked it against the same
        // column's wheel.
        played->customData["won"] = texts[target];
        // The flight starts from the new symbol, as the old one has just been replaced.
        const Ref<SceneObject> symbol = window->Replace(cell, played).sceneObject;
        const int kind = segments[target]->GetValue<int>("kind"), value = segments[target]->GetValue<int>("value");
        if (kind == CASH) {
            co_await BringCash(symbol, bet * value);
        } else if (kind == MULTIPLIER) {
            co_await flow().flights->Fly(symbol, multiplierBoard->sceneObject, texts[target], {}, {},
                                         "Collect Multiplier");
            // Multipliers multiply each other: 2 and then 3 make 6.
            multiplier *= value;
            multiplierBoard->Update(MachineText("TIMES", {multiplier}));
        } else {
            // Paid at once by the jackpot bonus, without going through the cash board's sum.
            co_await jackpots->Pay(jackpots->TakeNext());
        }
    }

    Routine AddUp() {
        // The server's sum is what is shown and collected. The local cash and multiplier are not
        // used to work it out.
        const auto credit = BonusValue<int64_t>("earnCredit");
        // A multiplier of 1 changes nothing, so its flight is left out.
        if (multiplier > 1) {
            multiplierBoard->Win();
            co_await flow().flights->Fly(multiplierBoard->sceneObject, cashCollectBoard->sceneObject,
                                         MachineText("TIMES", {multiplier}), {}, {}, "Win_Medium");
        }
        cashCollectBoard->Show(FormatUtility::CommaNumberFormat(credit));
        cashCollectBoard->Win();
        co_await PauseUnlessPressed(this, 0.8f);
        // A sum of 0 is still shown on the board, but nothing is collected.
        if (credit > 0) co_await flow().Collect(cashCollectBoard->sceneObject, credit);
    }

    // Sets the texts back both when showing and when hiding. It leaves the fields cash and
    // multiplier alone, which PlayBonus resets itself.
    void ShowBoards(bool isShown) const {
        cashCollectBoard->sceneObject->SetActive(isShown);
        multiplierBoard->sceneObject->SetActive(isShown);
        cashCollectBoard->Show("0");
        multiplierBoard->Show(MachineText("TIMES", {1}));
    }

    int64_t cash = 0, multiplier = 1;
    int loot = 0;  // prizes and wheels on the reels so far
};
DESCRIBE(BBDInfinityReelController, MachineFeature,
         FIELDS(window, zoom, cashCollectBoard, multiplierBoard, wheelStage, wheel, jackpots, banner))

}

}
