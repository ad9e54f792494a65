#pragma once

#include "slot/machine/GameFlow.h"
#include "views/View.h"

namespace ZaruDovido::Slot::VPK {

// Double or nothing on the colour of a card, with the win of the turn that has just ended. It covers the game and its
// bars.
class PokerGamble : public Korvane::View {
    OBJECT(PokerGamble)

    // Until the player takes his win or loses it. The flow asks the host for it.
    Routine Play(std::function<Task<bool>(GameFlow::Request)> ask);

protected:
    void SetUp() override;

private:
    enum class Choice { None = -1, Black, Red, Take };

    Task<Choice> AwaitChoice();
    void ShowStake(int64_t credit, bool mayGoOn) const;

    Choice choice = Choice::None;
};

}
