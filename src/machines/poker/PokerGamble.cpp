/*
 * Plays rounds of colour guessing for the earned credit of the turn. The buttons and the back
 * button just write one shared choice, which AwaitChoice polls each frame, so Play can run the
 * rounds as one loop. Requests go through ask, and their answers are then read from the
 * blackboard. Once BeginGamble has run, the flow goes on to Take however the rounds went, which
 * books the win and closes the gamble.
 */
#include "machines/poker/PokerGamble.h"

#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "machines/poker/CardFace.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/records/BigWin.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::VPK {  // poker

void PokerGamble::SetUp() {
    OnClick("Button Black", [this] { choice = Choice::Black; });
    OnClick("Button Red", [this] { choice = Choice::Red; });
    OnClick("Button Take", [this] { choice = Choice::Take; });
    HoldBackButton([this] { choice = Choice::Take; });
}

Routine PokerGamble::Play(AskHost ask) {
    const int64_t stake = Read<int64_t>("./turn/earnCredit");
    ShowStake(stake, true);
    Choice chosen = co_await AwaitChoice();
    if (chosen == Choice::Take) co_return;  // nothing was staked

    // From here on there is a gamble to close, so a failed start skips the rounds but still
    // reaches Take.
    GameTree::BeginGamble(stake);
    const auto ticket = Read<std::string>("./gamble/ticketId");
    if (co_await ask([&](auto success, auto failure) { MetaSystem::GambleStart(ticket, success, failure); }))
        while (chosen != Choice::Take && co_await Guess(ask, chosen)) chosen = co_await AwaitChoice();
    co_await Take(ask);
}

Task<bool> PokerGamble::Guess(AskHost ask, Choice colour) {
    const Value selected = static_cast<int>(colour);
    if (!co_await ask([&](auto success, auto failure) { MetaSystem::GambleDeal(selected, success, failure); }))
        co_return false;
    if (!Find("Card").Get<CardFace>()->ShowCard(Read<int>("./gamble/response/card"))) co_return false;
    co_await Seconds(0.2f);  // until it has turned
    const int64_t stake = Read<int64_t>("./gamble/response/credit");
    const bool mayGoOn = Read<bool>("./gamble/response/mayGoOn");
    ShowStake(stake, false);
    GSManager::Play(stake > 0 ? "Win_Medium" : "UI_Refused");
    co_await Seconds(1.2f);
    // The result has stood for 1.2 seconds; now the same credit is offered as the next stake.
    if (mayGoOn) ShowStake(stake, true);
    co_return mayGoOn;
}

// However the gamble has ended, the server says what is left of it.
Routine PokerGamble::Take(AskHost ask) {
    if (co_await ask(MetaSystem::GambleTake)) {
        const int64_t bet = Read<int64_t>("./turn/totalBetCredit"), win = Read<int64_t>("./gamble/response/earnCredit");
        ContentBlackboardUtils::AddEarnCredit(GameTree::OpenNode("gamble"), win);
        const int type = GetBigWinType(win, bet, Read<Dictionary<std::string, int>>("./game/winTypeMultiplierInfo"));
        // A negative type means that the win is too small to be reported as a big one.
        if (type >= 0) Analytics::big_win_gamble(Read<int>("./game/gameId"), bet, win, type, false);
    }
    GameTree::EndGamble();
    MetaSystem::ApplyUserSyncInfo(true);
    MachineEvents::UpdateTurnCredit(true);
    MachineEvents::SendContentEvent("EndGamble");
}

Task<PokerGamble::Choice> PokerGamble::AwaitChoice() {
    const auto offer = [this](bool isOffered) {
        for (const char* const button : {"Button Black", "Button Red", "Button Take"}) Find(button).SetBool(isOffered);
    };
    Find("Card").Get<CardFace>()->Close();
    offer(true);
    // The choice is cleared first, so a back button held while the last card was shown doesn't
    // decide this round.
    for (choice = Choice::None; choice == Choice::None;) co_await NextFrame();
    offer(false);
    co_return choice;
}

void PokerGamble::ShowStake(int64_t credit, bool mayGoOn) const {
    const char* const outcome = credit > 0 ? "GAMBLE_WON" : "GAMBLE_LOST";
    // The text gets the credit and its double: 500 gives 500 and 1000.
    SetText("Text Stake", MachineText(mayGoOn ? "GAMBLE_STAKE" : outcome, {credit, 2 * credit}));
}

DESCRIBE(PokerGamble, Korvane::View)

}
