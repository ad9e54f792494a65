/*
 * Holds three features around reels whose columns differ in height: a display of the ways to win,
 * a shuffle of the heights during a spin, and collectors that pay the cash on the reels. The first
 * two share the window's visibleCounts, which tells how many rows each column ends with: the
 * display multiplies them as reels stop, and the shuffle settles on them. The collectors act after
 * the wins and work on the symbols that then lie in the window.
 */
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::FOZ {  // storm

namespace {

constexpr int COLLECTOR = 11;

// In how many ways the reels pay. It grows with each reel that stops.
class FOZSideLine : public MachineFeature {
    OBJECT(FOZSideLine)

    std::vector<Ref<Label>> texts;

    FOZSideLine() {
        // Multiplies by the rows of the reel that stops: from 1, reels of 3, 4 and 5 rows show 3,
        // 12 and 60.
        ListenToSlot("OnSlotDetailEvent", {{"PrepareStoppedReel", [this](const EventData& event) {
                                                wayCount *=
                                                    flow().baseReels->data().visibleCounts.at(event.value.To<int>());
                                                Show(wayCount);
                                            }}});
    }

    Routine OnEnter() override { return ShowAll(); }
    Routine BeforeSpin() override {
        // The product has to start at 1 for each spin, or it would go on from the last one. The
        // "?" stands until a reel stops.
        wayCount = 1;
        SetText("?");
        co_return;
    }
    Routine AfterStop() override { return ShowAll(); }
    void OnTurnEnd() override { Show(flow().baseReels->CountWays()); }

private:
    Routine ShowAll() {
        Show(flow().baseReels->CountWays());
        co_return;
    }
    void Show(int ways) const { SetText(FormatUtility::CommaNumberFormat(ways)); }
    void SetText(const std::string& text) const {
        for (const auto& each : texts) each->SetText(text);
    }

    int wayCount = 1;
};
DESCRIBE(FOZSideLine, MachineFeature, FIELDS(texts))

// Reels that spin change their height now and then. Those that will be highest are so early, and the others take theirs
// when their turn to stop has come.
class FOZRowShuffler : public MachineFeature {
    OBJECT(FOZRowShuffler)

    float interval = 0.28f, probability = 0.6f;
    int fewest = 2;

    Routine BeforeStop() override {
        // Reset before the shuffle starts, since its loop ends as soon as all columns count as
        // settled.
        settled = 0;
        shuffling = Shuffle();
        co_return;
    }
    void OnTurnEnd() override { SettleAll(); }

    // Called by the window.
    void Settle(int column) {
        if (column < settled) return;
        settled = column + 1;
        SetRows(column, window().data().visibleCounts.at(column));
    }
    // Settles what is left, in order, and ends the shuffle without waiting for its next interval.
    // When all are settled already, just the stop remains.
    void SettleAll() {
        while (settled < window().data().column) Settle(settled);
        shuffling.Stop();
    }

private:
    ReelWindow& window() const { return *flow().baseReels; }

    Routine Shuffle() {
        const int most = window().data().row;
        while (settled < window().data().column) {
            for (int column = settled; column < window().data().column; ++column) {
                const bool isHighest = window().data().visibleCounts.at(column) == most;
                // The upper limit is left out: with a fewest of 2 and a most of 6, a column gets 2
                // to 5 rows.
                if (!isHighest && Random::Value() < probability) SetRows(column, Random::Range(fewest, most));
            }
            co_await Seconds(interval);
        }
    }
    void SetRows(int column, int rows) const {
        BaseReel& reel = window().machine().GetReel(column);
        if (reel.RowCount() == rows) return;
        // Keeps the sum of index and row count, as the reel grows and shrinks at its top: from 4
        // rows to 6, index 10 becomes 8, and both add up to 14. It has to happen before the reel
        // is made anew with the other count.
        reel.index = reel.strip()->CalcIndex(reel.index + reel.RowCount() - rows);
        window().machine().CreateReel(column, Grid{column, reel.endRow - rows, column + 1, reel.endRow});
        // The height of a row depends on the count in its column, so the layout has to follow each
        // change.
        window().machine().layoutGroup->SetLayout();
    }

    int settled = 0;  // columns, from the first on
    SoleRoutine shuffling;
};
DESCRIBE(FOZRowShuffler, MachineFeature, FIELDS(interval, probability, fewest), OPERATIONS(Settle, SettleAll))

// Each collector gathers all cash on the reels in a counter, which then pays it.
class FOZCollectBonus : public MachineFeature {
    OBJECT(FOZCollectBonus)

    Ref<Meter> counter;
    std::vector<std::string> shouts;  // one by chance as a collector strikes
    float showTime = 0.6f, strikeTime = 0.7f, gap = 0.15f;

    // Lets the collectors strike one after another, and each takes the whole cash: with 100 and
    // 200 on the reels, two collectors pay 300 each. Without a collector or without cash nothing
    // is shown.
    Routine AfterWins() override {
        std::vector<Cell> collectors;
        flow().reels().machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (symbol.symbolIndex() == COLLECTOR) collectors.push_back({symbol.column, symbol.row});
        });
        const auto cash = SpinValue<BlackboardList>("symbolData");
        if (collectors.empty() || cash.empty()) co_return;
        flow().winShow->Clear();
        const Patience patience;
        GSManager::Play("Collector Wakes");
        for (const Cell cell : collectors) flow().reels().SymbolAt(cell).Play("Win");
        co_await patience.Pause(this, showTime);
        for (const Ref<Blackboard>& each : cash) CashAt(*each).Play("Win");
        co_await patience.Pause(this, showTime);
        for (const Cell cell : collectors) co_await Collect(cell, cash, patience);
        // This waits for the last collector, since each of them lets the prizes fly from the same
        // cash symbols.
        for (const Ref<Blackboard>& each : cash) {  // worth nothing any more, at no bet
            const BaseSymbol& symbol = CashAt(*each);
            const ReelWindow& window = flow().reels();
            window.Replace({symbol.column, symbol.row}, window.MakeCoin(symbol.symbolIndex(), 0)).Play("Counted");
        }
    }
    // Hides the counter also when a turn ends while it still shows.
    void OnTurnEnd() override { counter->sceneObject->SetActive(false); }

private:
    BaseSymbol& CashAt(const Blackboard& told) const {
        return flow().reels().SymbolAt({told.GetValue<int>("column"), told.GetValue<int>("row")});
    }

    Routine Collect(Cell collector, BlackboardList cash, Patience patience) {
        const ReelWindow& window = flow().reels();
        window.SymbolAt(collector).Play("Act");
        GSManager::Play("Collect");
        if (!shouts.empty()) GSManager::Play(shouts[Random::Range(0, static_cast<int>(shouts.size()))]);
        counter->Show("0");
        counter->sceneObject->SetActive(true);
        co_await patience.Pause(this, strikeTime);
        std::vector<Routine> flights;
        int64_t sum = 0;
        for (const Ref<Blackboard>& each : cash) {
            const auto credit = each->GetValue<int64_t>("credit");
            // Each flight takes along the sum up to its own cash: 100, 200 and 300 bring the
            // counter to 100, 300 and 600, whatever is added while they fly.
            flights.push_back(Fly(&CashAt(*each), credit, sum += credit, patience));
            co_await patience.Pause(this, gap);
        }
        co_await AwaitAll(this, flights);
        counter->Win();
        co_await patience.Pause(this, strikeTime);
        counter->sceneObject->SetActive(false);
        co_await flow().flights->Fly(counter->sceneObject, window.SymbolAt(collector).sceneObject,
                                     FormatUtility::SimpleNumberFormat(sum), nullptr, patience);
        window.Replace(collector, window.MakeCoin(COLLECTOR, sum)).Play("Changed");
        // The symbol is looked up again, because the line above has put another one in the
        // collector's cell.
        co_await flow().Collect(window.SymbolAt(collector).sceneObject, sum);
    }
    Routine Fly(Ref<BaseSymbol> from, int64_t credit, int64_t sum, Patience patience) {
        co_await flow().flights->Fly(from->sceneObject, counter->sceneObject, FormatUtility::SimpleNumberFormat(credit),
                                     nullptr, patience);
        // Updated after the flight, so that the counter rises as the cash arrives.
        counter->Update(FormatUtility::SimpleNumberFormat(sum));
    }
};
DESCRIBE(FOZCollectBonus, MachineFeature, FIELDS(counter, shouts, showTime, strikeTime, gap))

}

}
