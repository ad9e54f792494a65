/*
 * Runs a bonus of respins on several boards, of which one is open at first. PlayBonus reads the
 * answer, sets up the boards and then plays the spins strictly one after another. Each spin lands
 * its symbols, lets the collectors take coins and lower the numbers on the locks, and then opens
 * the boards that are due. Credits run through Count into the meter of their board, while spins
 * won go back into the number that is left. OnTurnEnd undoes the scene, and works both as the
 * normal end and for a turn that is broken off.
 */
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot::SGS {  // sands

namespace {

// The order of the numbers matters: Spin takes 13 and above for collectors, and Take treats 17 and
// above as the kind that lights the whole board.
constexpr int PRIZE = 11, SPINS = 12, COLLECT = 13, ALL_COLLECT = 17;

// What stands at one of the boards.
struct SGSBoardInfo {
    RECORD(SGSBoardInfo)

    Ref<Animator> lock;  // with a text that tells how many collectors open it; none at the first
    Ref<Meter> collected;
    Ref<SceneObject> light;  // while all of it is collected

    // credit is the full sum, and shown is the number that the meter has reached on its way there.
    // missing is how many collectors the lock still needs.
    int64_t credit = 0, shown = 0;
    int missing = 0;
    // Kept so that a count still under way can be stopped by the next one or by OnTurnEnd.
    Routine counting{};  // a record is copied
};
DESCRIBE_RECORD(SGSBoardInfo, FIELDS(lock, collected, light))

// Spins of up to four boards. Collectors on the highest row pay the coins below them, and open the next boards.
class SGSCollectBoards : public MachineFeature {
    OBJECT(SGSCollectBoards)

    Ref<WindowGroup> boards;
    Ref<Animator> layout;  // "One" board that is large, or "Four"
    // By the same index as the windows of boards. The running routines hold references and
    // pointers into it, so it must not grow or shrink while the bonus plays.
    std::vector<SGSBoardInfo> infos;
    Ref<FlightPool> flights;  // of what the locks need
    int blank = 0;
    SceneEvent<bool> onChanged;  // whether they are shown

    Routine PlayBonus() override {
        left = BonusValue<int>("spinCount");
        const int last = BonusValue<int>("maximumAvailableSlotMachineIndex");
        const auto missing = BonusValue<List<int>>("remainedCollectCountPerSlot");
        waiting = BonusValue<BlackboardList>("waitingList");
        for (int i = 0; i < std::ssize(infos); ++i) {
            infos[i].credit = infos[i].shown = 0;
            // Boards past the last one that can open get 0, so no collector flies to them and
            // their lock says that it stays closed. With last = 2 this is infos[3].
            infos[i].missing = i <= last ? missing.at(i) : 0;
        }
        co_await flow().Announce(SymbolAttribute::Scatter1, left, MachineText("DIG"), MachineText("DIG_DETAIL"));
        open = 1;
        // From here on OnTurnEnd has something to undo. Before this it returns at once.
        isPlaying = true;
        onChanged(true);
        boards->Show();
        boards->Fill(blank);
        layout->SetTrigger("One");
        LayFirst();
        for (SGSBoardInfo& info : infos) {
            info.collected->Show("0");
            // A board without a lock is open from the start and shows its meter now. The others
            // get theirs in Open.
            info.collected->sceneObject->GetParent()->SetActive(!info.lock);
            if (!info.lock) continue;
            info.lock->sceneObject->SetActive(true);
            ShowMissing(info, "STAYS_CLOSED");
        }
        co_await PauseUnlessPressed(this, 1.2f);  // to see what lies there
        for (const Ref<Blackboard>& spin : BonusValue<BlackboardList>("boardSpins")) co_await Spin(spin);
        co_await CheerSums();
        co_await flow().popups->ShowTotal();
        OnTurnEnd();
    }
    void OnTurnEnd() override {
        // The exchange lets only the first call through, so it does no harm that PlayBonus calls
        // this itself.
        if (!std::exchange(isPlaying, false)) return;
        for (SGSBoardInfo& info : infos) {
            info.counting.Stop();
            info.light->SetActive(false);
        }
        onChanged(false);
        boards->Hide();
    }

private:
    // A few coins to begin with, and on the closed boards what they bring as they open.
    void LayFirst() const {
        const ReelWindow& first = *boards->windows.at(0);
        // Every second column gets a coin: with 5 columns these are 0, 2 and 4. The row is at
        // least 1, because row 0 belongs to the collectors.
        for (int column = 0; column < first.data().column; column += 2)
            first.Replace({column, Random::Range(1, first.data().row)}, first.MakeSymbol(PRIZE));
        first.Replace({1, 0}, first.MakeSymbol(COLLECT));
        for (const Ref<Blackboard>& each : waiting) {
            const ReelWindow& board = *boards->windows.at(each->GetValue<int>("board"));
            board.Replace(CellOf(*each), board.MakeCoin(SPINS, each->GetValue<int>("spins")));
        }
    }
    static Cell CellOf(const Blackboard& told) { return {told.GetValue<int>("column"), told.GetValue<int>("row")}; }

    static void ShowMissing(const SGSBoardInfo& info, std::string_view otherwise) {
        // Nothing missing means two things, so the caller names the text: at the start the board
        // never opens, and after the countdown it is about to.
        Ref(info.lock->sceneObject->GetBelow<Label>(true))
            ->SetText(info.missing > 0 ? MachineText("COLLECTORS_LEFT", {info.missing}) : MachineText(otherwise));
    }
    void ShowLeft() const { flow().title->SetText(MachineText("SPINS_LEFT", {left})); }

    Routine Spin(Ref<Blackboard> spin) {
        --left;
        ShowLeft();
        std::vector<WindowGroup::Landing> landings;
        for (const Ref<Blackboard>& told : spin->GetValue<BlackboardList>("landings")) {
            const int symbol = told->GetValue<int>("symbol");
            // The last number of a landing has two meanings: spins for a SPINS coin, credit for
            // the others.
            landings.push_back({told->GetValue<int>("board"), CellOf(*told), symbol,
                                symbol == SPINS ? told->GetValue<int>("spins") : told->GetValue<int64_t>("credit")});
        }
        co_await boards->Respin(open, landings, blank);
        for (const WindowGroup::Landing& landed : landings)
            if (landed.symbol >= COLLECT) LightBelow(landed);
        const Patience patience;  // with all that one spin collects
        co_await patience.Pause(this, 0.3f);
        // One collector has to finish before the next starts. Collect reads missing to choose the
        // locks, and LowerMissing changes it only on arrival, so two at once could both fly to a
        // lock that needs one, and bring it to -1.
        for (const Ref<Blackboard>& collect : spin->GetValue<BlackboardList>("collects"))
            co_await Collect(collect, patience);
        // The index is passed before it is raised. If open is 1 and the answer says 3, boards 1
        // and 2 open in turn.
        for (const int count = spin->GetValue<int>("open"); open < count;) co_await Open(open++);
        co_await PauseUnlessPressed(this, 0.3f);
    }

    // What a collector is going to take.
    void LightBelow(const WindowGroup::Landing& collector) const {
        const ReelWindow& board = *boards->windows.at(collector.window);
        // Starts at row 1, below the collector's own row.
        for (int row = 1; row < board.data().row; ++row) board.SymbolAt({collector.cell.column, row}).Play("Awaited");
    }

    // Each collector also helps to open the next boards, and one with nothing below it does only that.
    Routine Collect(Ref<Blackboard> collect, Patience patience) {
        const int board = collect->GetValue<int>("board");
        const Ref<BaseSymbol> collector = &boards->windows.at(board)->SymbolAt({collect->GetValue<int>("column"), 0});
        std::vector<Routine> ways;
        // One collector flies to each lock that still needs some, so it can lower several numbers
        // by one at the same time.
        for (SGSBoardInfo& info : infos)
            if (info.missing > 0) ways.push_back(LowerMissing(collector->sceneObject, &info, patience));
        const auto targets = collect->GetValue<BlackboardList>("targets");
        if (!targets.empty()) ways.push_back(Take(board, collector, targets, patience));
        else if (!ways.empty()) GSManager::Play("Pick Fly");
        co_await AwaitAll(this, ways);
    }
    Routine Take(int board, Ref<BaseSymbol> collector, BlackboardList targets, Patience patience) {
        const bool isAll = collector->symbolIndex() >= ALL_COLLECT;
        collector->Play("Win");
        GSManager::Play(isAll ? "All Collector" : "Collector");
        infos.at(board).light->SetActive(isAll);
        co_await patience.Pause(this, isAll ? 1 : 0.5f);
        std::vector<Routine> ways;
        for (const Ref<Blackboard>& target : targets) {
            const Ref<BaseSymbol> coin = &boards->windows.at(board)->SymbolAt(CellOf(*target));
            coin->Play("Win");
            if (const auto credit = target->GetValue<int64_t>("credit"); credit > 0) {
                // Not awaited here: the meter runs while the next coins are taken, and each new
                // credit restarts it from where it stands.
                Count(infos.at(board), credit);
                ways.push_back(flow().Collect(coin->sceneObject, credit));
            }
            if (const int spins = target->GetValue<int>("spins"); spins > 0) ways.push_back(AddSpins(coin, spins));
            co_await patience.Pause(this, 0.2f, 0.03f);
        }
        co_await AwaitAll(this, ways);
        infos.at(board).light->SetActive(false);
    }
    // Goes on from where the last count was.
    void Count(SGSBoardInfo& info, int64_t credit) {
        info.credit += credit;
        // The old count has to stop first, or two would write shown at once. If 300 of 500 are
        // shown and 200 more come, credit is 700 and the new count runs from 300. Half way it
        // shows 300 + 400 * 0.5 = 500, and at the end 700.
        info.counting.Stop();
        info.collected->Update(FormatUtility::CommaNumberFormat(info.shown));
        info.counting = Glide(this, 0.7f, [&info, from = info.shown](float part) {
            info.shown = from + std::llround(static_cast<double>(info.credit - from) * part);
            info.collected->Show(FormatUtility::CommaNumberFormat(info.shown));
        });
    }
    // Each board shines with what it has brought.
    Routine CheerSums() {
        for (const SGSBoardInfo& info : infos) {
            // Boards that brought nothing stay dark.
            if (info.credit == 0) continue;
            info.light->SetActive(true);
            info.collected->Win();
        }
        GSManager::Play("All Collector");
        co_await PauseUnlessPressed(this, 1.2f);
    }
    Routine LowerMissing(Ref<SceneObject> from, SGSBoardInfo* info, Patience patience) {
        co_await flights->Fly(from, info->lock->sceneObject, "", nullptr, patience);
        // Lowered only after the flight, so that the text changes as the symbol arrives. The last
        // one brings it to 0, and the text turns to OPENS.
        --info->missing;
        ShowMissing(*info, "OPENS");
        info->lock->SetTrigger("Collect");
        GSManager::Play("Scatter Collect");
    }
    Routine AddSpins(Ref<BaseSymbol> coin, int spins) {
        co_await flights->Fly(coin->sceneObject, flow().title->sceneObject, MachineText("MORE_SPINS", {spins}),
                              Ref(coin->Get<SymbolLook>())->picture->sprite);
        // Like the locks, the number of spins goes up only when the flight has reached the title.
        left += spins;
        ShowLeft();
    }

    // With the spins that wait on it.
    Routine Open(int index) {
        const Ref<ReelWindow> board = boards->windows.at(index);
        // Board 1 is the first to open, so the single large board makes room for four only then.
        if (index == 1) {
            layout->SetTrigger("Four");
            GSManager::Play("Boards Part");
            co_await Seconds(0.6f);  // all boards have to rest when one shakes
        }
        infos[index].collected->sceneObject->GetParent()->SetActive(true);
        GSManager::Play("Reel Unlock");
        // Needs a lock. Board 0 never comes here, since open starts at 1.
        infos[index].lock->SetTrigger("Unlock");
        board->Shake();
        co_await PauseUnlessPressed(this, 0.9f);
        std::vector<Routine> ways;
        for (const Ref<Blackboard>& each : waiting) {
            // Entries stay in the list after their spins are paid, so a board must be opened only
            // once. The rising index in Spin sees to that.
            if (each->GetValue<int>("board") != index) continue;
            const Ref<BaseSymbol> coin = &board->SymbolAt(CellOf(*each));
            coin->Play("Win");
            ways.push_back(AddSpins(coin, each->GetValue<int>("spins")));
        }
        co_await AwaitAll(this, ways);
        co_await PauseUnlessPressed(this, 0.3f);
    }

    // open is both the number of open boards and the index of the next one to open.
    int left = 0, open = 1;
    bool isPlaying = false;
    BlackboardList waiting;  // spins on the closed boards
};
DESCRIBE(SGSCollectBoards, MachineFeature, FIELDS(boards, layout, infos, flights, blank, onChanged))

}

}
