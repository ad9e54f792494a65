/*
 * Plays a bonus on a group of boards, of which one is open at first, spin by spin as the server's
 * answer tells it. In each spin the symbols land, the collectors play one after another, and then
 * further boards may open, which take part from the next spin on. The entries of infos stand in
 * the order of the boards and keep what each has collected and still lacks. How many spins are
 * played comes from the answer, while left serves only the announcement and the title.
 */
#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"

namespace ZaruDovido::Slot::SGS {  // sands

namespace {

// What stands at one of the boards.
struct SGSBoardInfo {
    RECORD(SGSBoardInfo)

    Ref<Animator> lock;  // with a text that tells how many collectors open it; none at the first
    Ref<Label> collected;

    int64_t credit = 0;
    // Collectors still needed; 0 also stands for a board that can't open in this bonus.
    int missing = 0;
};
DESCRIBE_RECORD(SGSBoardInfo, FIELDS(lock, collected))

// Spins of up to four boards. Collectors on the highest row pay the coins below them, and open the next boards.
class SGSCollectBoards : public MachineFeature {
    OBJECT(SGSCollectBoards)

    Ref<WindowGroup> boards;
    std::vector<SGSBoardInfo> infos;
    Ref<FlightPool> flights;  // of what the locks need
    int blank = 0;
    SceneEvent<bool> onChanged;  // whether they are shown

    Routine PlayBonus() override {
        left = BonusValue<int>("spinCount");
        const int last = BonusValue<int>("maximumAvailableSlotMachineIndex");
        const auto missing = BonusValue<List<int>>("remainedCollectCountPerSlot");
        for (int i = 0; i < std::ssize(infos); ++i) {
            infos[i].credit = 0;
            // With last = 2 the fourth board gets 0, which ShowMissing words as "STAYS_CLOSED".
            // The list is read only up to last, so it may end there.
            infos[i].missing = i <= last ? missing.at(i) : 0;
        }
        co_await flow().Announce(SymbolAttribute::Scatter1, left, MachineText("DIG"), MachineText("DIG_DETAIL"));
        open = 1;
        isPlaying = true;
        onChanged(true);
        boards->Show();
        boards->Fill(blank);
        for (SGSBoardInfo& info : infos) {
            info.collected->SetText("0");
            if (!info.lock) continue;
            info.lock->sceneObject->SetActive(true);
            ShowMissing(info);
        }
        // The loop follows the list and not left, so spins won on the way must already be in it.
        for (const Ref<Blackboard>& spin : BonusValue<BlackboardList>("boardSpins")) co_await Spin(spin);
        co_await flow().popups->ShowTotal();
        OnTurnEnd();
    }
    void OnTurnEnd() override {
        // PlayBonus calls this at its end, and a further call finds isPlaying false and does
        // nothing.
        if (!std::exchange(isPlaying, false)) return;
        onChanged(false);
        boards->Hide();
    }

private:
    static void ShowMissing(const SGSBoardInfo& info) {
        Ref(info.lock->sceneObject->GetBelow<Label>(true))
            ->SetText(info.missing > 0 ? MachineText("COLLECTORS_LEFT", {info.missing}) : MachineText("STAYS_CLOSED"));
    }
    void ShowLeft() const { flow().title->SetText(MachineText("SPINS_LEFT", {left})); }

    Routine Spin(Ref<Blackboard> spin) {
        // Counted down before the landing, so the title tells how many spins come after this one.
        --left;
        ShowLeft();
        std::vector<WindowGroup::Landing> landings;
        for (const Ref<Blackboard>& told : spin->GetValue<BlackboardList>("landings"))
            landings.push_back({told->GetValue<int>("board"),
                                {told->GetValue<int>("column"), told->GetValue<int>("row")},
                                told->GetValue<int>("symbol"),
                                told->GetValue<int64_t>("credit")});
        co_await boards->Respin(open, landings, blank);
        co_await PauseUnlessPressed(this, 0.3f);
        for (const Ref<Blackboard>& collect : spin->GetValue<BlackboardList>("collects")) co_await Collect(collect);
        // Comes after the collects, which have lowered the numbers on the locks by then.
        co_await Open(spin->GetValue<int>("open"));
        co_await PauseUnlessPressed(this, 0.3f);
    }

    Routine Collect(Ref<Blackboard> collect) {
        const int board = collect->GetValue<int>("board");
        const Ref<ReelWindow> window = boards->windows.at(board);
        // Row 0 is the highest, where the collectors stand, so the answer names only a column.
        const Ref<BaseSymbol> collector = &window->SymbolAt({collect->GetValue<int>("column"), 0});
        collector->Play("Win");
        GSManager::Play("Collector");
        std::vector<Routine> ways;
        // A flight goes to the lock of each board that still lacks collectors. The first board has
        // no lock, so its missing must be 0.
        for (SGSBoardInfo& info : infos)
            if (info.missing > 0) ways.push_back(LowerMissing(collector->sceneObject, &info));
        co_await PauseUnlessPressed(this, 0.5f);
        for (const Ref<Blackboard>& target : collect->GetValue<BlackboardList>("targets")) {
            const Ref<BaseSymbol> coin =
                &window->SymbolAt({target->GetValue<int>("column"), target->GetValue<int>("row")});
            coin->Play("Win");
            if (const auto credit = target->GetValue<int64_t>("credit"); credit > 0) {
                SGSBoardInfo& info = infos.at(board);
                // The label shows the running sum of this board: 500 and then 1200 make 1700.
                info.collected->SetText(FormatUtility::CommaNumberFormat(info.credit += credit));
                ways.push_back(flow().Collect(coin->sceneObject, credit));
            }
            if (const int spins = target->GetValue<int>("spins"); spins > 0)
                ways.push_back(AddSpins(coin->sceneObject, spins));
            co_await PauseUnlessPressed(this, 0.2f);
        }
        // The next collect chooses its locks by missing, which changes only when a flight has
        // landed, so all have to end here.
        co_await AwaitAll(this, ways);
    }
    Routine LowerMissing(Ref<SceneObject> from, SGSBoardInfo* info) {
        // The pointer leads into infos, which must keep its size while the flight is under way.
        co_await flights->Fly(from, info->lock->sceneObject, "");
        // At 0 the text is left alone, because ShowMissing would then say that the board stays
        // closed.
        if (--info->missing > 0) ShowMissing(*info);
    }
    Routine AddSpins(Ref<SceneObject> from, int spins) {
        co_await flights->Fly(from, flow().title->sceneObject, MachineText("MORE_SPINS", {spins}));
        // The spins count only once the flight has reached the title.
        left += spins;
        ShowLeft();
    }

    Routine Open(int count) {
        // The count is a total and not a number of new boards, and one that isn't higher changes
        // nothing.
        if (count <= open) co_return;
        // Checked before a lock is touched, so a count that is too high opens nothing.
        if (count > std::ssize(infos)) throw std::out_of_range("the answer opens more boards than there are");
        GSManager::Play("Chime");
        // From 1 to 3 this unlocks infos[1] and infos[2]. It never reaches index 0, which has no
        // lock, because open starts at 1.
        for (; open < count; ++open) infos[open].lock->SetTrigger("Unlock");
        for (const auto& board : flow().spunReels()) board->Shake();
        co_await PauseUnlessPressed(this, 0.9f);
    }

    int left = 0, open = 1;
    bool isPlaying = false;
};
DESCRIBE(SGSCollectBoards, MachineFeature, FIELDS(boards, infos, flights, blank, onChanged))

}

}
