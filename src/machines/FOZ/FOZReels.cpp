/*
 * Three features of one machine: a counter of ways beside the reels, a bonus in which collectors
 * gather cash, and the cues for reels during respins. The first two hook into different moments of
 * the same spin: the counter starts over before it, grows while reels stop and settles after the
 * stop, while the collecting waits until the wins have been shown. The respins work on a board of
 * their own, on which each reel is looked up by its first cell.
 */
#include "core/text/FormatUtility.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"

namespace ZaruDovido::Slot::FOZ {

namespace {

constexpr int COLLECTOR = 11;

// In how many ways the reels pay, one digit below the other. It grows with each reel that stops.
class FOZSideLine : public MachineFeature {
    OBJECT(FOZSideLine)

    std::vector<Ref<Label>> texts;

    void OnEnable() override {
        MessageDispatcher::Register(MachineEvents::SendSlotDetailEvent.name, Bind(this, &FOZSideLine::OnDetail));
    }
    void OnDisable() override {
        MessageDispatcher::UnRegister(MachineEvents::SendSlotDetailEvent.name, Bind(this, &FOZSideLine::OnDetail));
    }

    Routine OnEnter() override { return ShowAll(); }
    Routine BeforeSpin() override {
        // The count is a product, so it starts at 1; the question marks stay until the first reel
        // reports.
        wayCount = 1;
        SetText("?\n?\n?");
        co_return;
    }
    Routine AfterStop() override { return ShowAll(); }

private:
    void OnDetail(const EventData& event) {
        if (event.name != "PrepareStoppedReel" || event.id != 0) return;
        // The value of the event is the index of the reel. With 3, 4 and 3 visible symbols the
        // count goes 3, 12, 36, and AfterStop then replaces it with the reels' own count.
        wayCount *= flow().baseReels->data().visibleCounts.at(event.value.To<int>());
        Show(wayCount);
    }
    Routine ShowAll() {
        Show(flow().baseReels->CountWays());
        co_return;
    }
    void Show(int ways) const {
        std::string text;
        // The break goes before each digit but the first, so 243 becomes three lines without an
        // empty one at the end.
        for (const char digit : std::to_string(ways)) text += (text.empty() ? "" : "\n") + std::string(1, digit);
        SetText(text);
    }
    void SetText(const std::string& text) const {
        for (const auto& each : texts) each->SetText(text);
    }

    int wayCount = 1;
};
DESCRIBE(FOZSideLine, MachineFeature, FIELDS(texts))

// Each collector gathers all cash on the reels, and pays it.
class FOZCollectBonus : public MachineFeature {
    OBJECT(FOZCollectBonus)

    Routine AfterWins() override {
        std::vector<Cell> collectors;
        // The cells are noted before anything is collected, because Fly replaces the symbols that
        // stand on them.
        flow().reels().machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (symbol.symbolIndex() == COLLECTOR) collectors.push_back({symbol.column, symbol.row});
        });
        const auto cash = SpinValue<BlackboardList>("symbolData");
        if (collectors.empty() || cash.empty()) co_return;
        flow().winShow->Clear();
        // Collectors take turns and each gets the full cash: with 50 and 100 on the reels, two
        // collectors pay 150 each.
        for (const Cell cell : collectors) co_await Collect(cell, cash);
    }

private:
    Routine Collect(Cell collector, BlackboardList cash) {
        const ReelWindow& window = flow().reels();
        window.SymbolAt(collector).Play("Act");
        co_await PauseUnlessPressed(this, 0.4f);
        std::vector<Routine> flights;
        int64_t sum = 0;
        for (const Ref<Blackboard>& each : cash) {
            BaseSymbol& symbol = window.SymbolAt({each->GetValue<int>("column"), each->GetValue<int>("row")});
            const auto credit = each->GetValue<int64_t>("credit");
            symbol.Play("Win");
            // Each flight gets the total up to and including its own credit, so for 50 and 100 the
            // collector is to show 50 and then 150.
            flights.push_back(Fly(&symbol, collector, credit, sum += credit));
            co_await PauseUnlessPressed(this, 0.15f);
        }
        co_await AwaitAll(this, flights);
        co_await PauseUnlessPressed(this, 0.4f);
        // The symbol is looked up again, as the flights have put a new one in the cell; the sum is
        // handed over only after all of them have ended.
        co_await flow().Collect(window.SymbolAt(collector).sceneObject, sum);
    }
    Routine Fly(Ref<BaseSymbol> from, Cell collector, int64_t credit, int64_t sum) {
        const ReelWindow& window = flow().reels();
        co_await flow().flights->Fly(from->sceneObject, window.SymbolAt(collector).sceneObject,
                                     FormatUtility::SimpleNumberFormat(credit));
        window.Replace(collector, window.MakeCoin(COLLECTOR, sum)).Play("Changed");
    }
};
DESCRIBE(FOZCollectBonus, MachineFeature)

// Plays on the cells of the reels. The last free one of each column is lit.
class FOZRespins : public Respins {
    OBJECT(FOZRespins)

protected:
    void OnHeld() override {
        for (int column = 0; column < board->data().column; ++column) {
            std::vector<Ref<BaseReel>> taken, free;
            for (const auto& reel : board->machine().reels) {
                const Cell cell{reel->beginColumn, reel->beginRow};
                // Cells that are not open are left out altogether, so they never count as free.
                if (cell.column != column || !IsOpen(cell)) continue;
                (std::ranges::count(held, cell, &Coin::cell) > 0 ? taken : free).push_back(reel);
            }
            for (const auto& reel : taken) reel->Play("Relief");
            // In a column of three open cells, two held coins leave one reel in suspense; with one
            // coin held, both free reels stay relieved.
            for (const auto& reel : free) reel->Play(free.size() == 1 ? "Suspense" : "Relief");
        }
    }
};
DESCRIBE(FOZRespins, Respins)

}

}
