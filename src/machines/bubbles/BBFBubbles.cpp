/*
 * Plays a bonus in which bubbles rise over a board, coins land, the bubbles pop, and the coins
 * below them and the small machines they leave behind pay. PlayBonus runs the steps in a row; the
 * three actions at the end run the same steps for a graph, and there too the order must be Emerge,
 * Pop, SpinMachines. ReadAnswer turns the server's answer into coins and bubbles, which the later
 * steps share, while made holds the copies on screen until OnTurnEnd destroys them.
 */
#include "blackboard/tasks/TaskFunction.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "machines/bubbles/BBFSpotMachine.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::BBF {  // bubbles

namespace {

// Bubbles rise over a board and stay on their cells. The coins that land below them pay as they pop, and a large one
// that is full of coins turns into a small machine with a prize of its own.
class BBFBubbles : public MachineFeature {
    OBJECT(BBFBubbles)

    Ref<WindowGroup> boards;  // only one
    int coin = 0, blank = 0;  // symbols
    Ref<SceneObject> bubble;  // these two are templates of the size of a cell; their copies stand beside them
    Ref<BBFSpotMachine> machine;
    Ref<JackpotBonus> jackpots;
    float wavePeriod = 0.4f, riseSeconds = 1.3f;
    int leastWaves = 1, mostWaves = 3;  // until a bubble is there that stays
    SceneEvent<bool> onChanged;         // whether the board is shown

    Routine PlayBonus() override {
        co_await Emerge();
        co_await Pop();
        co_await SpinMachines();
        co_await flow().popups->ShowTotal();
        OnTurnEnd();
    }

    // Until all that the bubbles will pay lies below them.
    Routine Emerge() {
        // Comes first because it may throw: isPlaying isn't set yet then, and nothing of this
        // bonus has to be cleaned up.
        ReadAnswer();
        co_await flow().Announce(SymbolAttribute::Scatter1, static_cast<int>(bubbles.size()), MachineText("BUBBLES"),
                                 MachineText("BUBBLES_DETAIL"));
        isPlaying = true;
        onChanged(true);
        flow().title->SetText(MachineText("RISING"));
        boards->Show();
        boards->Fill(blank);
        co_await RiseAll();
        co_await LandCoins();
    }
    Routine Pop() {
        const Patience patience;  // with all that they pay
        co_await PopAll(patience);
        co_await PayCoins(patience);
    }
    // The smallest first, then from the left, then from the top.
    Routine SpinMachines() {
        std::vector<Bubble> machines;
        std::ranges::copy_if(bubbles, std::back_inserter(machines), [](const Bubble& each) { return each.prize > 0; });
        std::ranges::sort(machines, {},
                          [](const Bubble& each) { return std::tuple(each.size, each.cell.column, each.cell.row); });
        for (const Bubble& each : machines) {
            flow().title->SetText(MachineText("SPINNING"));
            // Jackpot indices from 0 up are turned into negative numbers for TextOf, where 0 gives
            // -1 and 2 gives -3, which keeps them apart from prizes of 0 or more.
            const std::string text = each.jackpot < 0 ? FormatUtility::SimpleNumberFormat(each.prize)
                                                      : CoinSymbolBehaviour::TextOf(-1 - each.jackpot);
            each.shown->SetIndex(static_cast<int>(each.shown->GetParent()->GetChildren().size()) - 1);
            co_await Ref(each.shown->Get<BBFSpotMachine>())->SpinTo(text, each.passing);
            co_await PauseUnlessPressed(this, 0.6f);
            if (each.jackpot >= 0) co_await jackpots->Present(each.jackpot, each.prize);
            co_await flow().Collect(each.shown, each.prize);
        }
    }
    void OnTurnEnd() override {
        // PlayBonus calls this itself, and a second call finds the flag cleared and does nothing.
        // The steps that a graph plays don't clean up, so the flag is still set after them.
        if (!std::exchange(isPlaying, false)) return;
        for (const auto& each : made)
            if (each) Destroy(each.Get());
        made.clear();
        onChanged(false);
        boards->Hide();
    }

    using Objects = List<Ref<SceneObject>>;
    // Those that have stayed, in the order of the answer.
    void Tell(const Out<Objects>& objects, const Out<List<Cell>>& cells, const Out<List<int>>& sizes) const {
        // Entry i of all three lists tells of the same bubble. This needs RiseAll before it, which
        // sets shown, and has to come before PopAll, which reorders the bubbles.
        Objects shown;
        List<Cell> places;
        List<int> widths;
        for (const Bubble& each : bubbles) {
            shown.push_back(each.shown);
            places.push_back(each.cell);
            widths.push_back(each.size);
        }
        objects = shown;
        cells = places;
        sizes = widths;
    }
    Objects GetMachines() const {
        Objects machines;
        for (const Bubble& each : bubbles)
            if (each.prize > 0) machines.push_back(each.shown);
        return machines;
    }

private:
    struct Coin {
        WindowGroup::Landing landing;
        bool isHit;
    };
    struct Bubble {
        Cell cell;  // the lowest on the left
        int size, jackpot = -1;
        int64_t prize = 0;                      // of its machine, if it becomes one,
        std::vector<std::string> passing = {};  // where these pass by
        // The bubble that stays at first, then the machine that PopAll puts in its place, if it
        // has a prize.
        Ref<SceneObject> shown = nullptr;

        // The square reaches right and up from its cell, and rows count from the top: size 3 at
        // column 1, row 4 covers columns 1 to 3 and rows 2 to 4.
        bool Covers(Cell other) const {
            return other.column >= cell.column && other.column < cell.column + size && other.row <= cell.row &&
                   other.row > cell.row - size;
        }
    };

    const ReelWindow& board() const { return *boards->windows.at(0); }

    // Throws for what doesn't fit the board, before anything is shown.
    void ReadAnswer() {
        coins.clear();
        bubbles.clear();
        for (const Ref<Blackboard>& told : BonusValue<BlackboardList>("bubbleList")) {
            const auto position = told->GetValue<Ref<Blackboard>>("position");
            // Prize and jackpot keep their defaults, 0 and -1, unless a machine is told below;
            // such a bubble merely pops.
            Bubble& read = bubbles.emplace_back(Cell{position->GetValue<int>("column"), position->GetValue<int>("row")},
                                                told->GetValue<int>("size"));
            // Only the throw of ReelAt matters here. If the lowest left and the highest right cell
            // are on the board, the whole square is: size 3 at column 1, row 4 asks for {1, 4} and
            // {3, 2}.
            board().ReelAt(read.cell);
            board().ReelAt({read.cell.column + read.size - 1, read.cell.row - read.size + 1});
            const auto won = BlackboardUtils::FindVariable<Ref<Blackboard>>(told, "machine").Or(nullptr);
            if (!won) continue;
            read.prize = won->GetValue<int64_t>("credit");
            read.jackpot = won->GetValue<int>("jackpotIndex");
            for (const double prize : won->GetValue<List<double>>("prizes"))
                read.passing.push_back(CoinSymbolBehaviour::TextOf(prize));
        }
        for (const Ref<Blackboard>& told : BonusValue<BlackboardList>("coinList")) {
            const Cell cell{told->GetValue<int>("column"), told->GetValue<int>("row")};
            board().ReelAt(cell);
            // This needs the bubbles, so they are read before the coins.
            const bool isHit = std::ranges::any_of(bubbles, [&](const Bubble& each) { return each.Covers(cell); });
            coins.push_back(
                {{0, cell, coin, told->GetValue<int64_t>("credit"), told->GetValue<int>("jackpotIndex")}, isHit});
        }
        std::ranges::sort(coins, {}, [](const Coin& each) { return each.landing.cell.GetHashCode(); });
    }

    BaseSymbol& SymbolOf(const Coin& shown) const { return board().SymbolAt(shown.landing.cell); }

    // The middle of a square, from that of the board.
    Vector2 PlaceOf(Cell cell, int size) const {
        // The row part is turned round because rows count downwards and y upwards. On 5 by 5 cells
        // with a pitch of 100, size 3 at column 1, row 4 gives half 1, so x is 100 * (1 + 1 - 2) =
        // 0 and y is 100 * (2 - 4 + 1) = -100.
        const auto& machine = board().machine();
        const Vector2 pitch = machine.cellSize() + Vector2{machine.spacing().x, machine.spacing().y};
        const float half = (static_cast<float>(size) - 1) / 2;
        return {pitch.x * (static_cast<float>(cell.column) + half - static_cast<float>(board().data().column - 1) / 2),
                pitch.y * (static_cast<float>(board().data().row - 1) / 2 - static_cast<float>(cell.row) + half)};
    }
    Ref<SceneObject> Make(SceneObject& original, Cell cell, int size) {
        SceneObject& copy = Clone(original, original.GetParent());
        // OnTurnEnd destroys what is listed here, so each copy has to be entered.
        made.emplace_back(&copy);
        copy.transform.scale = Vector3{1, 1, 1} * static_cast<float>(size);
        copy.Get<Rectangle>()->SetAnchoredPosition(PlaceOf(cell, size));
        copy.SetActive(true);
        return &copy;
    }

    // Those that stay come among others, which rise through the whole board.
    Routine RiseAll() {
        fixed = 0;
        // Holding this between 1 and the number of columns leaves a place for every size drawn:
        // size 3 on 5 columns can begin at 0 to 2.
        const int columns = board().data().column, largest = std::clamp(BonusValue<int>("largest"), 1, columns);
        std::vector<Routine> ways;
        const Patience patience;
        for (Bubble& each : bubbles) {
            // The upper end of Range is left out, hence the + 1: with 1 and 3 a bubble gets 1 to 3
            // waves. One of these, at random, brings the bubble that stays; the others pass by.
            const int waves = Random::Range(leastWaves, mostWaves + 1), own = Random::Range(0, waves);
            for (int wave = 0; wave < waves; ++wave) {
                const int size = wave == own ? each.size : Random::Range(1, largest + 1);
                const int column = wave == own ? each.cell.column : Random::Range(0, columns - size + 1);
                // A passing bubble ends with its lowest row at -2, so whatever its size it is
                // wholly above row 0.
                const int row = wave == own ? each.cell.row : -2;
                // The start is wholly below the board: with 5 rows, size 3 begins at row 8 and
                // covers 6 to 8, while the last row is 4.
                const Ref<SceneObject> rising = Make(*bubble, {column, board().data().row + size}, size);
                if (wave == own) each.shown = rising;
                ways.push_back(Rise(rising, PlaceOf({column, row}, size), wave == own));
                co_await patience.Pause(this, wavePeriod, 0.1f);
            }
        }
        co_await AwaitAll(this, ways);
    }
    // The reference comes by value, since the routine may outlive the turn of the loop that
    // started it.
    Routine Rise(Ref<SceneObject> rising, Vector2 to, bool stays) {
        const Ref<Rectangle> place = rising->Get<Rectangle>();
        const Vector2 from = place->GetAnchoredPosition();
        GSManager::Play("Bubble Rise");
        co_await Glide(this, riseSeconds, [&](float part) { place->SetAnchoredPosition(from + (to - from) * part); });
        if (!stays) {
            rising->SetActive(false);
            co_return;
        }
        // Counts arrivals, not the order of the answer: the bubble that is last to arrive gets the
        // other sound.
        GSManager::Play(++fixed == std::ssize(bubbles) ? "Last Bubble Fix" : "Bubble Fix");
    }

    Routine LandCoins() {
        std::vector<WindowGroup::Landing> landings;
        for (const Coin& each : coins) landings.push_back(each.landing);
        co_await boards->Respin(1, landings, blank);
        co_await PauseUnlessPressed(this, 0.5f);
        for (const Coin& each : coins)
            if (!each.isHit) SymbolOf(each).Play("Off");
    }

    // Those with coins below them first.
    Routine PopAll(Patience patience) {
        flow().title->SetText(MachineText("POPPING"));
        // Stable, so both groups keep the order of the answer. It reorders the member itself,
        // which GetMachines later follows.
        std::ranges::stable_partition(bubbles, [this](const Bubble& each) {
            return std::ranges::any_of(coins, [&](const Coin& below) { return each.Covers(below.landing.cell); });
        });
        std::vector<Routine> bursts;
        for (Bubble& each : bubbles) {
            // Burst holds a reference of its own, so shown can be given to the machine even while
            // the bubble is still bursting.
            bursts.push_back(Burst(each.shown));
            for (const Coin& below : coins)
                if (each.Covers(below.landing.cell)) SymbolOf(below).Play("Win");
            if (each.prize > 0) {
                GSManager::Play("Machine Appear");
                each.shown = Make(*machine->sceneObject, each.cell, each.size);
                Ref(each.shown->Get<BBFSpotMachine>())->prize->SetText("?");
            }
            co_await patience.Pause(this, 0.35f, 0.05f);
        }
        co_await AwaitAll(this, bursts);
    }
    Routine Burst(Ref<SceneObject> popped) {
        GSManager::Play("Pop");
        const Ref<CanvasGroup> group = popped->Get<CanvasGroup>();
        const Vector3 scale = popped->transform.scale;
        // Grows from the bubble's own scale, so one of size 2 goes from 2 to 2.6 while it fades
        // out.
        co_await Glide(this, 0.25f, [&](float part) {
            popped->transform.scale = scale * (1 + part * 0.3f);
            group->alpha = 1 - part;
        });
        popped->SetActive(false);
    }

    Routine PayCoins(Patience patience) {
        std::vector<Routine> payments;
        for (const Coin& each : std::vector(coins)) {
            if (!each.isHit) continue;
            // A jackpot is presented to its end before its coin is collected; plain coins follow
            // each other without waiting for the payment before.
            if (each.landing.jackpot >= 0) co_await jackpots->Present(each.landing.jackpot, each.landing.credit);
            payments.push_back(flow().Collect(SymbolOf(each).sceneObject, each.landing.credit));
            co_await patience.Pause(this, 0.15f, 0.03f);
        }
        co_await AwaitAll(this, payments);
    }

    bool isPlaying = false;
    int fixed = 0;  // bubbles that have found their place
    std::vector<Coin> coins;
    std::vector<Bubble> bubbles;
    std::vector<Ref<SceneObject>> made;
};
DESCRIBE(BBFBubbles, MachineFeature,
         FIELDS(boards, coin, blank, bubble, machine, jackpots, wavePeriod, riseSeconds, mostWaves, onChanged))

// The steps of the bonus, for a graph beside it that plays them one by one. The boards and templates are the
// component's.
constexpr std::string_view TASK_NAMESPACE = "BBF";

// The three numbers overwrite those of the component and stay there after the step.
ACTION(SB_EmergeBubble, "Emerge Bubble as server's bubble info", Out<BBFBubbles::Objects> bubbleObjectList,
       Out<List<Cell>> cellList, Out<List<int>> sizeList, int minFakeBubbleEmergeRepeatCount = 1,
       int maxFakeBubbleEmergeRepeatCount = 5, float fakeBubbleEmergePeriod = 0.75)
    ->Routine {
    const Ref bonus(&self.Need<BBFBubbles>());
    bonus->leastWaves = minFakeBubbleEmergeRepeatCount;
    bonus->mostWaves = maxFakeBubbleEmergeRepeatCount;
    bonus->wavePeriod = fakeBubbleEmergePeriod;
    co_await bonus->Emerge();
    bonus->Tell(bubbleObjectList, cellList, sizeList);
};
ACTION(SB_PopBubble, "pop bubbles", Out<BBFBubbles::Objects> spotSlotMachineList)->Routine {
    const Ref bonus(&self.Need<BBFBubbles>());
    co_await bonus->Pop();
    spotSlotMachineList = bonus->GetMachines();
};
// SpinMachines looks for a BBFSpotMachine on shown, which is there only after the pop step.
ACTION(SB_SpinSpotSlotMachine, "spin all slot machine made by large bubble pop") {
    return self.Need<BBFBubbles>().SpinMachines();
};

}

}
