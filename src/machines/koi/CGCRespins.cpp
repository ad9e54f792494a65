/*
 * Holds two features of one machine: wilds that grow over their reels after a stop, and a bonus of
 * respins on four boards. The bonus walks through the server's list: coins are read and checked,
 * laid or spun in, added to those held, and then boards are opened as far as the entry says. The
 * held list drives everything after that, as it tells which cells stay, what the title counts and
 * what is paid at the end. The number of open boards decides which coins reset the respins, which
 * make a sound and which pay.
 */
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::CGC {  // koi

namespace {

constexpr int WILD = 0, CASH = 11, GOLDEN_CASH = 12, BLANK = 13;

// Wilds that grow over their whole reel once it has stopped, into a single tall one that the symbol in the middle
// shows.
class CGCWildExtension : public MachineFeature {
    OBJECT(CGCWildExtension)

    Routine AfterStop() override {
        const auto expanded = SpinValue<List<int>>("expandedReels");
        if (expanded.empty()) co_return;
        const ReelWindow& reels = flow().reels();
        GSManager::Play("Wild Expand");
        for (const int column : expanded) reels.ReelAt({column, 0});  // throws before anything changes
        for (const int column : expanded) {
            // Rounds down, so of three rows the middle is 1.
            const int middle = reels.data().row / 2;
            for (int row = 0; row < reels.data().row; ++row) {
                // All rows become wild first, and those outside the middle are then covered by a
                // blank. Of three rows, 0 and 2 end up blank, and row 1 keeps the wild that plays
                // "Grow".
                reels.Put({column, row}, reels.MakeSymbol(WILD));
                if (row != middle) reels.Replace({column, row}, reels.MakeSymbol(BLANK));  // behind the tall one
            }
            reels.SymbolAt({column, middle}).Play("Grow");
        }
        co_await PauseUnlessPressed(this, 0.8f);
    }
};
DESCRIBE(CGCWildExtension, MachineFeature)

// Coins land on four boards, of which the first is open, and the others open by the number of all coins. At the end
// those on open boards pay, and each full one wins the grand jackpot.
class CGCSymbolJackpotController : public MachineFeature {
    OBJECT(CGCSymbolJackpotController)

    Ref<WindowGroup> boards;
    std::vector<Ref<Animator>> locks;  // of the boards after the first
    Ref<JackpotBonus> jackpots;
    Ref<Picture> goldenFish;  // which swim to the win with what golden coins pay

    Routine PlayBonus() override {
        // Read before anything else, as the passing coins, the landed ones and the way they are
        // paid depend on it.
        cashSymbol = BonusValue<int>("cashSymbol");
        co_await flow().Announce(SymbolAttribute::Scatter2, RESPINS, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        // Remembered so that the same reels can be shown again after the bonus.
        const Ref<ReelWindow> before = &flow().reels();
        for (const auto& lock : locks) lock->sceneObject->SetActive(true);
        SetPassingCoins();
        boards->Show();
        boards->Fill(BLANK);
        held.clear();
        // Follows the clearing of the last bonus and sets the number of respins anew.
        Open(1);
        const auto respins = BonusValue<BlackboardList>("respinList");
        for (size_t i = 0; i < respins.size(); ++i) {
            // The whole entry is checked before one of its coins is shown.
            const std::vector<WindowGroup::Landing> landed = ReadCoins(*respins[i]);
            // The first entry is what lies there from the start, so it is laid without a spin and
            // takes no respin away.
            if (i == 0) co_await Lay(landed);
            else co_await Respin(landed);
            // Added after the spin, because Respin holds the cells of all held coins and would
            // otherwise hold those where the new ones are to land.
            held.insert(held.end(), landed.begin(), landed.end());
            // With one board open, a coin on board 0 brings the respins back to 3, while one on
            // board 2 is just kept.
            if (std::ranges::any_of(landed, [this](const auto& coin) { return coin.window < openCount; }))
                left = RESPINS;
            ShowLeft();
            co_await PauseUnlessPressed(this, 0.4f);
            while (openCount < respins[i]->GetValue<int>("openCount")) co_await OpenNext();
        }
        co_await Pay();
        co_await flow().TellTotal();
        boards->Hide();
        flow().ShowReels(before);
    }

    // Also covers a turn that ends before PlayBonus has hidden them.
    void OnTurnEnd() override { boards->Hide(); }

private:
    static constexpr int RESPINS = 3;

    // Those that pass by as the boards spin are of the kind that lands there.
    void SetPassingCoins() const {
        // Coins of the other kind are swapped for the one of this bonus. The next bonus may swap
        // them back in the same way, so nothing needs to be restored.
        const int other = cashSymbol == CASH ? GOLDEN_CASH : CASH;
        for (const auto& board : boards->windows)
            for (const auto& reel : board->machine().reels) {
                BaseReelStrip& strip = *reel->strip();
                while (strip.UnDo()) continue;
                for (int place = 0; place < strip.stripCount(); ++place)
                    if (strip.GetSymbol(place)->symbol == other)
                        strip.ReplaceRange(place, {board->MakeSymbol(cashSymbol)});
                strip.ClearHistory();  // or the next spin would undo it
            }
    }

    std::vector<WindowGroup::Landing> ReadCoins(const Blackboard& respin) const {
        std::vector<WindowGroup::Landing> coins;
        for (const Ref<Blackboard>& each : respin.GetValue<BlackboardList>("coins")) {
            // The order is board, column, row, jackpot, credit: 1, 2, 0, -1, 500 is a coin worth
            // 500 without a jackpot, on the second board in column 2, row 0. The credit isn't
            // cast, so it keeps its 64 bits.
            const auto numbers = InnerList<int64_t>(each);
            const auto at = [&](int place) { return static_cast<int>(numbers.at(place)); };
            coins.push_back({at(0), {at(1), at(2)}, cashSymbol, numbers.at(4), at(3)});
            boards->windows.at(at(0))->ReelAt({at(1), at(2)});  // throws for one that lies nowhere
            // Only the upper end is checked, as a negative number means that the coin has no
            // jackpot.
            if (at(3) >= std::ssize(jackpots->popup->ranks)) throw std::out_of_range("no such jackpot");
        }
        return coins;
    }

    BaseSymbol& SymbolOf(const WindowGroup::Landing& coin) const {
        return boards->windows.at(coin.window)->SymbolAt(coin.cell);
    }

    void ShowLeft() const {
        flow().title->SetText(MachineText("RESPINS_AND_COINS", {left, static_cast<int>(held.size())}));
    }

    Routine Lay(std::vector<WindowGroup::Landing> coins) {
        for (const auto& coin : coins) {
            BaseSymbol& symbol = boards->windows.at(coin.window)->Replace(coin.cell, boards->MakeSymbol(coin));
            // Coins behind a lock are laid without the effect, just as they land quietly in a
            // respin.
            if (coin.window < openCount) symbol.Play("Stop Effect");
            co_await PauseUnlessPressed(this, 0.1f);
        }
    }

    Routine Respin(std::vector<WindowGroup::Landing> landed) {
        --left;
        ShowLeft();
        // All boards spin, the locked ones too, and the test at the end holds the cells that
        // already have a coin.
        co_await boards->Respin(static_cast<int>(boards->windows.size()), landed, BLANK, [this](int board, Cell cell) {
            return std::ranges::any_of(held,
                                       [&](const auto& coin) { return coin.window == board && coin.cell == cell; });
        });
    }

    // What lands behind a lock does so quietly.
    void Open(int count) {
        openCount = count;
        left = RESPINS;
        // With a count of 2, boards 0 and 1 are heard and the rest are quiet.
        for (int i = 0; i < std::ssize(boards->windows); ++i) boards->windows[i]->isQuiet = i >= count;
    }

    Routine OpenNext() {
        // The first board has no lock, so locks[0] belongs to board 1. If an entry raises the
        // count from 1 to 3, this runs twice and uses locks[0] and locks[1]. Each opening also
        // restores the respins.
        locks.at(openCount - 1)->SetTrigger("Unlock");
        Open(openCount + 1);
        ShowLeft();
        GSManager::Play("Free_Spins");
        co_await PauseUnlessPressed(this, 1.2f);
    }

    Routine Pay() {
        for (int board = 0; board < openCount; ++board) {
            std::vector<WindowGroup::Landing> coins;
            std::ranges::copy_if(held, std::back_inserter(coins),
                                 [=](const auto& each) { return each.window == board; });
            std::vector<Routine> payments;
            bool isHurried = false;
            for (const auto& coin : coins) {
                BaseSymbol& symbol = SymbolOf(coin);
                symbol.Play("Win");
                // Awaited, so the next coin doesn't start during the presentation.
                if (coin.jackpot >= 0) co_await jackpots->Present(coin.jackpot, coin.credit);
                payments.push_back(PayCoin(&symbol, coin.credit));
                // After one press the remaining coins of this board start without a pause. The
                // next board begins unhurried.
                isHurried = isHurried || co_await PauseUnlessPressed(this, 0.15f);
            }
            // All coins must have arrived before the full board is celebrated.
            co_await AwaitAll(this, payments);
            // Compares coins with reels, as a reel holds one cell here. A board of 15 reels goes
            // on to the next with 14 coins and wins with 15.
            if (coins.size() < boards->windows[board]->machine().reels.size()) continue;
            for (const auto& coin : coins) SymbolOf(coin).Play("Win");
            // Takes one for each full board, so two full boards take two in turn.
            co_await jackpots->Pay(jackpots->TakeNext());
        }
    }

    // It goes dark once its worth has left it.
    Routine PayCoin(Ref<BaseSymbol> symbol, int64_t credit) {
        // The flight starts here and is awaited at the end, so the coin can go dark while its
        // credit is still on the way.
        const Routine payment =
            flow().Collect(symbol->sceneObject, credit, cashSymbol == GOLDEN_CASH ? goldenFish : nullptr);
        co_await PauseUnlessPressed(this, 0.25f);
        symbol->Play("Counted");
        co_await payment;
    }

    int cashSymbol = 0, openCount = 1, left = 0;
    // Coins of all boards in the order they came. The title counts them all, while Pay passes over
    // those whose board has stayed locked.
    std::vector<WindowGroup::Landing> held;
};
DESCRIBE(CGCSymbolJackpotController, MachineFeature, FIELDS(boards, locks, jackpots, goldenFish))

}

}
