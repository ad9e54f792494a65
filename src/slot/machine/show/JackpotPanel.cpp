#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/JackpotBoard.h"

namespace ZaruDovido::Slot {

namespace {

// Drops in after a change of the bet, and tells which total bet opens the next jackpot. Once all are open it says so,
// and then rests.
class JackpotPanel : public Component {
    OBJECT(JackpotPanel)

    Ref<JackpotBoard> board;
    Ref<Label> creditText;
    Ref<Animator> animator;
    bool greets = false;  // shows for the first bet too

    void OnCreate() override { board->onEligibilityChanged.listeners.Add(Bind(this, &JackpotPanel::SetAndShowPanel)); }

private:
    void SetAndShowPanel(int open, int64_t totalBet) {
        const int count = static_cast<int>(board->jackpotUpdaters.size());
        const std::optional<int> before = std::exchange(currentEligibleJackpot, open);
        if (before ? before == count && open == count : !greets) return;
        creditText->SetText(open == count
                                ? MachineText("ALL_JACKPOTS_OPEN")
                                : MachineText("BET_TO_OPEN", {totalBet, MachineText(fmt::format("JACKPOT_{}", open))}));
        panel = ShowPanel();
    }

    Routine ShowPanel() {
        animator->SetTrigger("Appear");
        co_await Seconds(3);
        animator->SetTrigger("Disappear");
    }

    std::optional<int> currentEligibleJackpot;  // how many are open; none before the first bet
    SoleRoutine panel;
};
DESCRIBE(JackpotPanel, Component, FIELDS(board, creditText, animator, greets))

}

}
