/*
 * Stirs the scatters after a spin, and shows on them how many free spins each one gives before the
 * popup names the total. Introduce takes the scatters from the bonus and AnnounceMore from what
 * AfterStop has kept, and both hand them to Give. That first turns the scatters over to their own
 * spins, then lets the medusa add more to some. The counts reach the symbols through their custom
 * data, and the states played by name draw them.
 */
#include "machines/medusa/MDUBoard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

// What the server says of a scatter.
struct ScatterEntry {
    Cell cell;
    int spin;
};

std::vector<ScatterEntry> ReadScatters(const BlackboardList& list) {
    std::vector<ScatterEntry> entries;
    for (const auto& entry : list)
        entries.push_back({{entry->GetValue<int>("col"), entry->GetValue<int>("row")}, entry->GetValue<int>("spin")});
    return entries;
}

// Accepts a cell in any row of a tall scatter. The pivot it leads to can lie outside of the view.
Ref<BaseSymbol> PivotAt(const MachineFlow& flow, Cell cell) {
    return flow.reels().machine().GetPivotSymbol(&flow.reels().SymbolAt(cell));
}

// The pivots of those in view, each once.
std::vector<Ref<BaseSymbol>> FindScatters(const MachineFlow& flow) {
    // A pivot is compared with the last one found and no other, so this relies on FindShown giving
    // the cells of one scatter in a row.
    std::vector<Ref<BaseSymbol>> pivots;
    for (const auto& cell : flow.reels().FindShown(SymbolAttribute::Scatter1))
        if (const auto pivot = PivotAt(flow, {cell->column, cell->row}); pivots.empty() || pivots.back() != pivot)
            pivots.push_back(pivot);
    return pivots;
}

void ShowSpins(BaseSymbol& scatter, int count, const std::string& state) {
    if (scatter.symbolIndex() != SCATTER) throw std::out_of_range("the answer gives spins to what is no scatter");
    // Must be set before the state is played, which reads "spin" from it. This replaces the custom
    // data as a whole.
    scatter.symbolInfo->customData = {{"spin", count}};
    scatter.Play(state);
}

class MDUFreeSpins : public FreeSpins {
    OBJECT(MDUFreeSpins)

    Ref<Animator> medusa;  // beside the reels

    // The more scatters have come before one, the more it stirs.
    Routine AfterStop() override {
        // Has an entry for each column, and at() throws where one is missing. Level 0 leaves the
        // scatter still.
        const auto levels = SpinValue<List<int>>("scatterLevelList");
        for (const auto& scatter : FindScatters(flow()))
            if (const int level = levels.at(scatter->column); level >= 1 && level <= 3)
                scatter->Play(fmt::format("Level{}Animation", level));
        before = ReadScatters(SpinValue<BlackboardList>(BEFORE));
        receivers = ReadScatters(SpinValue<BlackboardList>(RECEIVERS));
        co_return;
    }

protected:
    Routine Introduce(int count, int64_t multiplier) override {
        return Give(ReadScatters(BonusValue<BlackboardList>(BEFORE)),
                    ReadScatters(BonusValue<BlackboardList>(RECEIVERS)), count, MachineText("FREE_SPINS", {count}),
                    multiplier);
    }
    Routine AnnounceMore(int count, int64_t multiplier) override {
        return Give(before, receivers, count, MachineText("MORE_FREE_SPINS", {count}), multiplier);
    }

private:
    static constexpr const char *BEFORE = "scatterBeforeMedusaPower", *RECEIVERS = "scatterWhoGetsMedusaPower";

    // She is awake as long as this lasts.
    struct Awakening {
        // The triggers are tied to the scope, so "Outro" follows however the scope is left. A copy
        // would send it a second time, so copying is ruled out.
        explicit Awakening(Ref<Animator> its) : medusa(its) { medusa->SetTrigger("Intro"); }
        Awakening(const Awakening&) = delete;
        ~Awakening() {
            if (medusa) medusa->SetTrigger("Outro");
        }

        const Ref<Animator> medusa;
    };

    // The lists and the caption are taken by value, because the routine goes on after the caller's
    // temporaries are gone.
    Routine Give(std::vector<ScatterEntry> before, std::vector<ScatterEntry> receivers, int count, std::string caption,
                 int64_t multiplier) {
        const Patience patience;
        flow().winShow->Clear();
        co_await ShowFreespinCount(before, patience);
        co_await SendMedusaPower(before, receivers, patience);
        co_await patience.Pause(this, 0.8f, 0.4f);
        co_await flow().popups->Announce(std::to_string(count), std::move(caption), MachineText(detail, {multiplier}));
    }

    // Lights the scatters up, then turns each over to its free spins.
    Routine ShowFreespinCount(std::vector<ScatterEntry> before, Patience patience) {
        // Has to come before the counts: this state sizes the plate to the rows in view, and
        // "ShowBeforeSpinCount" just writes on it.
        for (const auto& scatter : FindScatters(flow())) scatter->Play("AppearScatterBackground");
        GSManager::Play("FG Trigger Box");
        co_await patience.Pause(this, 1.5f);
        GSManager::Play("FG Trigger Vox 3");
        for (const ScatterEntry entry : before) {
            ShowSpins(*PivotAt(flow(), entry.cell), entry.spin, "ShowBeforeSpinCount");
            GSManager::Play("FG Flip");
            co_await patience.Pause(this, 0.5f, 0.1f);
        }
    }

    // The medusa sends more spins to some of them.
    Routine SendMedusaPower(std::vector<ScatterEntry> before, std::vector<ScatterEntry> receivers, Patience patience) {
        // Leaves before the medusa is woken, so she stays still when nobody gets more.
        if (receivers.empty()) co_return;
        MachineEvents::SendWinEvent("MedusaPower");
        const Awakening awakening(medusa);
        co_await patience.Pause(this, 0.6f);
        for (const ScatterEntry receiver : receivers) {
            const Ref<BaseSymbol> scatter = PivotAt(flow(), receiver.cell);
            medusa->SetTrigger("active");
            co_await patience.Pause(this, 0.4f, 0.1f);
            GSManager::Play("Whoosh");
            co_await flow().flights->Fly(medusa->sceneObject, &scatter->anchor(), fmt::format("+{}", receiver.spin),
                                         scatter->symbolAssets()->GetSprite(MEDUSA, 0), patience, "");
            // The label in flight names what is added, the scatter then shows the sum: 5 spins of
            // its own and 3 more fly as "+3" and end as 8. The two lists are matched by cell, so
            // both must name a scatter by the same row. One without spins of its own starts from
            // 0.
            const auto own = std::ranges::find(before, receiver.cell, &ScatterEntry::cell);
            ShowSpins(*scatter, receiver.spin + (own == before.end() ? 0 : own->spin), "UpgradeSpinCount");
            GSManager::Play("FG Flip Result");
            co_await patience.Pause(this, 0.3f, 0.1f);
        }
    }

    std::vector<ScatterEntry> before, receivers;  // of the last spin, which is over when more are announced
};
DESCRIBE(MDUFreeSpins, FreeSpins, FIELDS(medusa))

}

}
