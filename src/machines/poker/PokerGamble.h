#pragma once

#include "slot/machine/GameFlow.h"
#include "views/View.h"

namespace ZaruDovido::Slot::VPK {  // poker

// Double or nothing on the colour of a card, with the win of the turn that has just ended. It covers the game and its
// bars.
class PokerGamble : public Korvane::View {
    OBJECT(PokerGamble)

    using AskHost = std::function<Task<bool>(GameFlow::Request)>;

    // Until the player takes his win or loses it. The flow asks the host for it.
    Routine Play(AskHost ask);

protected:
    void SetUp() override;

private:
    enum class Choice { None = -1, Black, Red, Take };

    Task<Choice> AwaitChoice();
    // Whether he may guess again.
    Task<bool> Guess(AskHost ask, Choice colour);
    Routine Take(AskHost ask);
    void ShowStake(int64_t credit, bool mayGoOn) const;

    Choice choice = Choice::None;
};

}
