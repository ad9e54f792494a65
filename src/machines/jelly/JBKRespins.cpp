/*
 * Plays a bonus of respins on a board of its own, from a list of results that the server has
 * already drawn. For each respin the server's stops are turned into places on the board's strips,
 * the values are put on the symbols, and the board spins around the candies it keeps. Candies that
 * land are remembered, and pots that land pay all candies so far through the lollipop's sum. After
 * the last respin the candies are added up once more and collected. Landing symbols and this code
 * talk through noted values and a reset event, so these must be prepared before the board spins.
 */
#include "engine/base/Random.h"
#include "machines/jelly/JBKLollipop.h"
#include "machines/jelly/JBKSymbols.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::JBK {  // jelly

namespace {

// What lands in a respin: a candy with its prize, or a lollipop with its jackpot.
struct Landed {
    Cell cell;
    int value;
};

// By column, then by row.
std::vector<Landed> ReadLanded(const Blackboard& respin) {
    std::vector<Landed> landed;
    for (const Ref<Blackboard>& each : respin.GetValue<BlackboardList>("landedList")) {
        const Blackboard& position = *each->GetValue<Ref<Blackboard>>("position");
        landed.push_back(
            {{position.GetValue<int>("column"), position.GetValue<int>("row")}, each->GetValue<int>("value")});
    }
    std::ranges::sort(landed, {}, [](const Landed& each) { return each.cell.GetHashCode(); });
    return landed;
}

// Beside a reel of the board: what is out of sight needn't be drawn.
class JBKRespinReelBuffer : public Component {
    OBJECT(JBKRespinReelBuffer)

    void TurnOffBufferSymbols() {
        // Place 1 is the symbol in sight and is left alone. The reel needs at least three symbols
        // for this.
        for (const size_t place : {0, 2}) Ref(Get<BaseReel>())->symbols.at(place)->Play("ActiveFalseAnimator");
    }
};
DESCRIBE(JBKRespinReelBuffer, Component, OPERATIONS(TurnOffBufferSymbols))

// Candies stay and reset the respins. Each lollipop pays all of them and leaves; in the end they pay themselves.
class JBKRespins : public MachineFeature {
    OBJECT(JBKRespins)

    Ref<ReelWindow> board;
    Ref<JBKTextUp> lollipop;
    Ref<JackpotBonus> jackpot;
    int respinReelSetIndex = 0;  // of the strips from which the server draws
    SceneEvent<bool> onChanged;  // whether they are under way

    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter1, COUNT, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        flow().ShowReels(board);
        onChanged(true);
        lollipop->InitText();
        board->Fill(BLANK);
        // The references point at symbols of the board, which has just been filled with blanks, so
        // those of an earlier bonus must go.
        candies.clear();
        left = COUNT;
        for (const Ref<Blackboard>& respin : BonusValue<BlackboardList>("respinList")) {
            const std::vector<Landed> landed = ReadLanded(*respin);
            co_await Spin(FindPlaces(*respin), landed);
            // Spin has already added the new candies, so a pot also pays those that landed
            // together with it. Several pots pay one after another.
            for (const auto& [cell, value] : landed)
                if (BaseSymbol& symbol = board->SymbolAt(cell); symbol.symbolIndex() == POT)
                    co_await PayPot(&symbol, value);
        }
        co_await AddUpCandies();
        // AddUpCandies has started the sum from 0, so nothing that a pot paid is still in it.
        co_await flow().Collect(lollipop->sceneObject, lollipop->GetPrize());
        co_await flow().TellTotal();
    }

    void OnTurnEnd() override { onChanged(false); }

private:
    static constexpr int COUNT = 3;

    // Keeps the count as well as showing it, by the assignment inside the argument.
    void ShowLeft(int count) { flow().title->SetText(MachineText("RESPINS_LEFT", {left = count})); }

    // The board's own strips are richer than the server's. These are places on them for the symbols of its stops, which
    // are on the set's first strip, but for the reels to which it has given another one.
    List<int> FindPlaces(const Blackboard& respin) const {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips(respinReelSetIndex);
        const auto stops = respin.GetValue<List<int>>("reelOutputList"),
                   others = respin.GetValue<List<int>>("randomIndicesList");
        const auto takesFirst = respin.GetValue<List<bool>>("spinReelList");
        auto places = List<int>::Empty();
        size_t othersTaken = 0;
        for (const auto& reel : board->machine().reels) {
            // The list of others has entries just for reels that don't take the first strip, so it
            // needs an index of its own. If the second and third of three reels don't, they get
            // others[0] and others[1].
            const int number = takesFirst.at(reel->reelIndex) ? 0 : others.at(othersTaken++);
            const BaseReelStrip& real = *strips.reelStrips.at(number);
            // Goes from the server's stop to the symbol there, and from that to some place with
            // the same symbol on the board's strip.
            places.push_back(GetRandomIndex(*reel->strip(), real.strip.at(stops.at(reel->reelIndex))->symbol));
        }
        return places;
    }

    static int GetRandomIndex(const BaseReelStrip& strip, int symbolIndex) {
        std::vector<int> places;
        for (int place = 0; place < strip.stripCount(); ++place)
            if (strip.GetSymbol(place)->symbol == symbolIndex) places.push_back(place);
        // A strip that lacks the symbol leaves the list empty, and this ends in an exception
        // instead of a wrong symbol.
        return places.at(Random::Range(0, static_cast<int>(places.size())));
    }

    Routine Spin(List<int> places, std::vector<Landed> landed) {
        const SymbolList symbols = MakeSymbols(places, landed);
        // Takes one off as the spin begins, but never goes below 0: 3 becomes 2, and 0 stays 0.
        ShowLeft(std::max(0, left - 1));
        // Must be cleared before each spin. The first candy to land sets it and sends the reset,
        // and while it is set the others send none.
        Noted<bool>("spinInitialized").Set(false);
        Noted<bool>("respinSkipped").Set(false);
        // Has to listen before the board spins, as the event comes from a candy that lands while
        // the board is stopping.
        EventWatch reset(MachineEvents::SendContentUIDetailEvent.name, "SpinRemain_Reset");
        // Holds the cells whose symbol is one of the remembered candies, so the candies don't spin
        // away.
        board->Spin([this](Cell cell) { return std::ranges::count(candies, Ref(&board->SymbolAt(cell))) > 0; });
        board->SetSymbols(symbols, places);
        // Runs beside the stop instead of delaying it, so the symbols can ask while they land
        // whether the player is in a hurry.
        NoteHurry();
        co_await board->Stop();
        // Waits for the stop, since before it SymbolAt wouldn't give the symbols that have landed.
        // Pots aren't kept, so their cells spin again.
        for (const Landed& each : landed)
            if (BaseSymbol& symbol = board->SymbolAt(each.cell); symbol.symbolIndex() == CANDY)
                candies.emplace_back(&symbol);
        std::ranges::sort(candies, {}, [](const auto& candy) { return candy->GetHashCode(); });
        if (reset.heard) ShowLeft(COUNT);
        co_await PauseUnlessPressed(this, 0.5f);
    }

    // Those at these places of the board's strips, with the server's values.
    SymbolList MakeSymbols(const List<int>& places, const std::vector<Landed>& landed) const {
        SymbolList symbols = SymbolList::Empty();
        for (const auto& reel : board->machine().reels)
            symbols.push_back(board->MakeSymbol(reel->strip()->GetSymbol(places[reel->reelIndex])->symbol));
        for (const auto& [cell, value] : landed) {
            // The list is indexed by reelIndex, so the loop above must meet the reels in that
            // order.
            SymbolInfo& symbol = *symbols[board->ReelAt(cell).reelIndex];
            // The key must be the one that the symbol's behaviour looks up. Under another one it
            // would find nothing and draw a value by chance.
            symbol.customData = {{symbol.symbol == POT ? "pot" : "prize", value}};
        }
        return symbols;
    }

    Routine NoteHurry() {
        constexpr float SPIN_SECONDS = 1.2f;
        // A press within 1.2 seconds counts as hurrying. Until then the note stays false, as Spin
        // has set it.
        const bool isHurried = co_await PauseUnlessPressed(this, SPIN_SECONDS);
        Noted<bool>("respinSkipped").Set(isHurried);
    }

    Routine AddUpCandies() {
        lollipop->InitText();
        std::vector<Routine> payments;
        const Patience patience;
        for (const Ref<BaseSymbol>& candy : candies) {
            candy->Play("Flying");
            payments.push_back(lollipop->Collect(candy->sceneObject, CreditOfPrize(GetPrize(*candy)), patience));
            // Flights start 0.2 seconds apart and overlap. A press shortens all that remains, as
            // they share one patience.
            co_await patience.Pause(this, 0.2f);
        }
        co_await AwaitAll(this, payments);
        co_await patience.Pause(this, 0.5f);
    }

    Routine PayPot(Ref<BaseSymbol> pot, int jackpotIndex) {
        // An index of -1 stands for a pot without a jackpot, and CreditOfJackpot would throw for
        // it.
        const int64_t ownCredit = jackpotIndex < 0 ? 0 : CreditOfJackpot(jackpotIndex);
        if (jackpotIndex >= 0) {
            pot->Play("JackpotWin");
            co_await jackpot->Present(jackpotIndex, ownCredit);
            pot->Play("JackpotDisappear");
        }
        co_await AddUpCandies();
        co_await lollipop->flights->Fly(lollipop->sceneObject, pot->sceneObject,
                                        MachineText("SIMPLE_NUM", {lollipop->GetPrize()}));
        // The pot pays its jackpot and the candies as one sum: 500 of its own and candies of 120
        // and 80 give 700.
        const int64_t credit = ownCredit + lollipop->GetPrize();
        // Must be set before "AddPay", as the pot takes the number it shows from here.
        Noted<int64_t>("respinAccumulated").Set(credit);
        // The sum has moved on to the pot, so the lollipop is back at 0 before the pot is
        // collected.
        lollipop->InitText();
        pot->Play("AddPay");
        co_await PauseUnlessPressed(this, 0.5f);
        pot->Play("Win");
        co_await flow().Collect(pot->sceneObject, credit);
        pot->Play("Disappear");
    }

    int left = 0;
    std::vector<Ref<BaseSymbol>> candies;  // by column, then by row
};
DESCRIBE(JBKRespins, MachineFeature, FIELDS(board, lollipop, jackpot, respinReelSetIndex, onChanged))

}

}
