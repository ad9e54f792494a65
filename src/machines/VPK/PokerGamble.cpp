/*
 * Runs the gamble as one coroutine: show the stake, wait for a choice, ask the host to deal, show
 * the card, and repeat until the player takes, the host allows no more or a request fails. Buttons
 * only write the shared choice, which AwaitChoice polls. Stake and permission to go on are read
 * anew from the blackboard after a deal.
 */
#include "machines/VPK/PokerGamble.h"

#include "core/host/MetaSystem.h"
#include "machines/VPK/CardFace.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::VPK {

void PokerGamble::SetUp() {
    OnClick("Button Black", [this] { choice = Choice::Black; });
    OnClick("Button Red", [this] { choice = Choice::Red; });
    OnClick("Button Take", [this] { choice = Choice::Take; });
    HoldBackButton([this] { choice = Choice::Take; });
}

Routine PokerGamble::Play(std::function<Task<bool>(GameFlow::Request)> ask) {
    const Ref card = Find("Card").Get<CardFace>();
    int64_t stake = Read<int64_t>("./turn/earnCredit");
    ShowStake(stake, true);
    card->Close();
    Choice chosen = co_await AwaitChoice();
    if (chosen == Choice::Take) co_return;  // nothing was staked

    co_await RunTask(this, "Contents.BeginGamble", {{"gambleCredit", stake}});
    const auto ticket = Read<std::string>("./gamble/ticketId");
    bool isOpen = co_await ask([&](auto success, auto failure) { MetaSystem::GambleStart(ticket, success, failure); });
    while (isOpen && chosen != Choice::Take) {
        // The host gets the enum's number, 0 for Black and 1 for Red, so the order of Choice
        // matters beyond this class.
        const Value colour = static_cast<int>(chosen);
        if (!co_await ask([&](auto success, auto failure) { MetaSystem::GambleDeal(colour, success, failure); })) break;
        card->ShowCard(Read<int>("./gamble/response/card"));
        stake = Read<int64_t>("./gamble/response/credit");
        isOpen = Read<bool>("./gamble/response/mayGoOn");
        ShowStake(stake, isOpen);
        GSManager::Play(stake > 0 ? "Win_Medium" : "UI_Refused");
        co_await Seconds(1.2f);
        if (!isOpen) break;
        card->Close();
        chosen = co_await AwaitChoice();
    }
    // Reached however the loop ends, after a loss too. If the request fails no credit is added,
    // but the gamble is still closed and the user's data synchronised.
    if (co_await ask(MetaSystem::GambleTake))
        co_await RunTask(this, "Contents.AddGambleEarnCredit", {{"earnCredit", "./gamble/response/earnCredit"}});
    co_await RunTask(this, "Contents.EndGamble");
    MetaSystem::ApplyUserSyncInfo(true);
    MachineEvents::UpdateTurnCredit(true);
}

Task<PokerGamble::Choice> PokerGamble::AwaitChoice() {
    const auto offer = [this](bool isOffered) {
        for (const char* const button : {"Button Black", "Button Red", "Button Take"}) Find(button).SetBool(isOffered);
    };
    offer(true);
    // Reset with each offer, so a back press during the card's reveal doesn't count as the next
    // answer.
    for (choice = Choice::None; choice == Choice::None;) co_await NextFrame();
    offer(false);
    co_return choice;
}

void PokerGamble::ShowStake(int64_t credit, bool mayGoOn) const {
    const char* const outcome = credit > 0 ? "GAMBLE_WON" : "GAMBLE_LOST";
    // A stake of 500 passes 500 and 1000, what is held and what a right guess would make of it.
    SetText("Text Stake", MachineText(mayGoOn ? "GAMBLE_STAKE" : outcome, {credit, 2 * credit}));
}

DESCRIBE(PokerGamble, Korvane::View)

}
