/*
 * Plays free spins on a group of slot machines, of which two are open at first and others are
 * unlocked by collecting. PlayBonus takes the rounds from the bonus data, and for each it brings
 * the sticky reels up to date, then spins. While it is under way, BeforeStop writes wilds into the
 * decks on the sticky reels, and AfterStop flies collectibles to the panel, which counts them down
 * and opens the stages. These steps share the list of sticky reels, so it has to be right before
 * each spin.
 */
#include <ranges>

#include "core/host/Analytics.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/bonus/DeckEdits.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::PTA {  // pirate

using namespace BlackboardUtils;

namespace {

// Two machines are open at first, so the stages with index 0 and 1 open the machines with index 2
// and 3; stage 2 gives 2 + 2 = 4 and opens none.
constexpr int WILD = 0, DEFAULT_SLOT_COUNT = 2, TOTAL_SLOT_COUNT = 4;

// Counts down to each stage. The first ones open the locked slot machines; the server tells what the others bring.
class PTAFreeSpinFeatureController : public Component {
    OBJECT(PTAFreeSpinFeatureController)

    std::vector<Ref<Meter>> counters;
    std::vector<Ref<Animator>> slotAnimatorList;    // the locks, from that of the third slot machine
    std::vector<Ref<Animator>> stickyAnimatorList;  // by slot machine
    std::vector<std::string> voxReelUnlockSounds;   // by the number of sticky reels

    void OnEnable() override {
        // A copy, since Count lowers it; the numbers begin anew each time the panel is enabled.
        currentCollectibleCount = *FindValue<List<int>>("./game/fsCollectCount");
        currentStage = 0;
        SetCounters();
    }

    // None once all stages are reached.
    Ref<SceneObject> GetFlyTarget() const {
        return currentStage < counters.size() ? counters[currentStage]->sceneObject : nullptr;
    }

    // Returns whether that has reached a stage.
    bool Count() {
        const size_t before = currentStage;
        GSManager::Play("Pop");
        // One collectible lowers all counters that are not yet at 0: {3, 5} becomes {2, 4}, and
        // after the third {0, 2}. OpenStage goes by currentStage and not by i, so the counts must
        // not fall from one counter to the next.
        for (size_t i = 0; i < counters.size(); ++i) {
            int& missing = currentCollectibleCount.at(i);
            if (missing == 0) continue;
            if (--missing == 0) OpenStage();
            else counters[i]->animator->SetTrigger("Update");
        }
        SetCounters();
        return currentStage > before;
    }
    void ShowSticky(int reelCount) const {
        GSManager::Play(voxReelUnlockSounds.at(reelCount));
        // The open machines only: after one stage that is 2 + 1 = 3. The view stops at the end of
        // a shorter list.
        for (const auto& sticky : stickyAnimatorList | std::views::take(DEFAULT_SLOT_COUNT + currentStage))
            sticky->SetInt("Reel", reelCount);
    }

private:
    void SetCounters() const {
        for (size_t i = 0; i < counters.size(); ++i) {
            const int missing = currentCollectibleCount.at(i);
            const bool opensSlot = DEFAULT_SLOT_COUNT + static_cast<int>(i) < TOTAL_SLOT_COUNT;
            counters[i]->Show(MachineText(missing > 0 ? "COLLECTIBLE_COUNT"
                                          : opensSlot ? "STAGE_OPEN"
                                                      : "WILD",
                                          {missing}));
        }
    }

    void OpenStage() {
        const int slot = DEFAULT_SLOT_COUNT + static_cast<int>(currentStage);
        if (slot < TOTAL_SLOT_COUNT) slotAnimatorList.at(currentStage)->SetTrigger("Unlock");
        // The stage is raised last, so that the lock and the counter are found by the same number.
        counters.at(currentStage++)->Win();
        GSManager::Play("Free_Spins");
    }

    std::vector<int> currentCollectibleCount;  // that each counter still misses
    size_t currentStage = 0;
};
DESCRIBE(PTAFreeSpinFeatureController, Component,
         FIELDS(counters, slotAnimatorList, stickyAnimatorList, voxReelUnlockSounds))

// Free spins on up to four slot machines at once.
class PTAFreeSpins : public MachineFeature {
    OBJECT(PTAFreeSpins)

    Ref<WindowGroup> slots;
    Ref<PTAFreeSpinFeatureController> panel;
    Ref<FlightPool> flights;
    SceneEvent<bool> onChanged;  // whether they are under way

    Routine PlayBonus() override {
        const auto rounds = BonusValue<BlackboardList>("roundList");
        int left = static_cast<int>(rounds.size());
        Analytics::freespin_trigger(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"),
                                    bonusId, left, 0, left);
        co_await flow().Announce(SymbolAttribute::Scatter1, left, MachineText("FREE_SPINS", {left}),
                                 MachineText("FREE_SPINS_DETAIL"));
        stickyReels.clear();
        slots->Show();
        for (const auto& window : slots->windows) window->machine().Shuffle();
        // Before the first spin, as BeforeStop and AfterStop do nothing until then.
        SetPlaying(true);
        for (const Ref<Blackboard>& round : rounds) {
            // Lowered first, so it tells the spins after this one: of 8 rounds the first shows 7.
            flow().title->SetText(MachineText("FREE_SPINS_LEFT", {--left}));
            co_await Stick(round->GetValue<List<int>>("stickyReels"));
            co_await flow().PlaySpin(round->GetValue<Ref<Blackboard>>("spin"), 1,
                                     [this](Cell cell) { return std::ranges::count(stickyReels, cell.column) > 0; });
        }
        flow().winShow->Clear();
        co_await flow().popups->ShowTotal();
        OnTurnEnd();
    }

    Routine BeforeStop() override {
        if (!isPlaying) co_return;
        for (const auto& window : flow().spunReels())
            EachStickyCell(*window,
                           [&](Cell cell) { DeckEdits::SetDeckSymbol(window->machine().slotIndex, cell, WILD); });
    }

    Routine AfterStop() override {
        if (!isPlaying) co_return;
        const Patience patience;
        bool isStageReached = false;
        for (const auto& window : flow().spunReels())
            for (const auto& collectible : window->FindShown(SymbolAttribute::Scatter3)) {
                // Asked anew for each one, since the last may have opened a stage. Without a
                // target no further collectible is played: the break leaves this machine, and the
                // next ones find no target either.
                const Ref<SceneObject> target = panel->GetFlyTarget();
                if (!target) break;
                collectible->Play("Win");
                GSManager::Play("Whoosh");
                co_await flights->Fly(collectible->sceneObject, target, {}, nullptr, patience);
                isStageReached |= panel->Count();
            }
        if (isStageReached) co_await patience.Pause(this, 1.2f, 0.6f);  // before the reels spin again
    }

    void OnTurnEnd() override {
        slots->Hide();
        SetPlaying(false);
    }

private:
    void SetPlaying(bool value) {
        isPlaying = value;
        onChanged(value);
    }

    template <class F>
    void EachStickyCell(const ReelWindow& window, F&& visit) const {
        for (const int column : stickyReels)
            for (int row = 0; row < window.data().row; ++row) visit(Cell{column, row});
    }

    Routine Stick(List<int> reels) {
        // Compares the numbers only, so it relies on sticky reels being added and not exchanged
        // for others. An equal number leaves the wilds as they are.
        if (reels.size() == stickyReels.size()) co_return;
        flow().winShow->Clear();  // those wins were without the wild reel
        stickyReels = *reels;
        // All machines of the group, the locked ones too, so that one opened later has its wilds
        // already.
        for (const auto& window : slots->windows)
            EachStickyCell(*window,
                           [&](Cell cell) { window->Replace(cell, window->MakeSymbol(WILD)).Play("SetOverlay"); });
        panel->ShowSticky(static_cast<int>(reels.size()));
        co_await PauseUnlessPressed(this, 1);
    }

    // Columns, the same ones on all machines.
    std::vector<int> stickyReels;
    bool isPlaying = false;
};
DESCRIBE(PTAFreeSpins, MachineFeature, FIELDS(slots, panel, flights, onChanged))

}

}
