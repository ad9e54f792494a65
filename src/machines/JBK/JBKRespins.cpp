/*
 * Plays the respins of a bonus whose results the server has already given. For each respin, Spin
 * puts the server's lists into shared notes, and the feature steps read those notes and write
 * their answers back: one turns real stops into places on the board's strips, another sorts what
 * has landed. Candies gather in "sortList", which decides both the cells that stay and what
 * AddUpCandies pays. The notes must therefore be filled before a step runs, and read only after it
 * has ended.
 */
#include "engine/base/Random.h"
#include "machines/JBK/JBKLollipop.h"
#include "machines/JBK/JBKSymbols.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"

namespace ZaruDovido::Slot::JBK {

namespace {

using SceneObjects = List<Ref<SceneObject>>;

Cell PositionOf(const Ref<Blackboard>& item) {
    const Blackboard& position = *item->GetValue<Ref<Blackboard>>("position");
    return {position.GetValue<int>("column"), position.GetValue<int>("row")};
}

// The board's own strips are richer than the server's. This finds a place on them for the symbol of each real stop.
// That is on the set's first strip, but for the reels to which the server has given another one.
class JBKRespinFakeReelController : public FeatureStep {
    OBJECT(JBKRespinFakeReelController)

    int respinReelSetIndex = 0;  // of the real strips

    JBKRespinFakeReelController() : FeatureStep("JBKRespinFakeReelController_Fake") {}

protected:
    // Reels marked true in "spinReelList" read strip 0. The others take the next entry of
    // "respinRandomIndicesList", which thus has one entry for each of them and not one for each
    // reel. With true, false, true, false and the entries 4 and 7, the second reel reads strip 4
    // and the fourth strip 7.
    Routine OnPlayCoroutine() override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips(respinReelSetIndex);
        const List<int> stops = *Noted<List<int>>("respinReelOutputList");
        const List<bool> takesFirst = *Noted<List<bool>>("spinReelList");
        const List<int> others = *Noted<List<int>>("respinRandomIndicesList");
        auto places = List<int>::Empty();
        size_t othersTaken = 0;
        for (const auto& reel : flow().reels().machine().reels) {
            const int number = takesFirst.at(reel->reelIndex) ? 0 : others.at(othersTaken++);
            const BaseReelStrip& real = *strips.reelStrips.at(number);
            places.push_back(GetRandomIndex(*reel->strip(), real.strip.at(stops.at(reel->reelIndex))->symbol));
        }
        Noted<List<int>>("respinFakeReelOutputList").Set(places);
        co_return;
    }

private:
    // Picks at random among the places that show this symbol. The symbol must occur on the board's
    // strip, as at() throws when no place was found.
    static int GetRandomIndex(const BaseReelStrip& fake, int symbolIndex) {
        std::vector<int> places;
        for (int place = 0; place < fake.stripCount(); ++place)
            if (fake.GetSymbol(place)->symbol == symbolIndex) places.push_back(place);
        return places.at(Random::Range(0, static_cast<int>(places.size())));
    }
};
DESCRIBE(JBKRespinFakeReelController, FeatureStep, FIELDS(respinReelSetIndex))

// These two sort by column, then by row.
class JBKRespinBlackboardSortController : public FeatureStep {
    OBJECT(JBKRespinBlackboardSortController)

    JBKRespinBlackboardSortController() : FeatureStep("JBKRespinBlackboardSortController_Sort") {}

protected:
    Routine OnPlayCoroutine() override {
        BlackboardList items = *Noted<BlackboardList>("sortBBList");
        std::ranges::sort(items, {}, [](const auto& item) { return PositionOf(item).GetHashCode(); });
        co_return;
    }
};
DESCRIBE(JBKRespinBlackboardSortController, FeatureStep)

class JBKRespinGameObjectSortController : public FeatureStep {
    OBJECT(JBKRespinGameObjectSortController)

    JBKRespinGameObjectSortController() : FeatureStep("JBKRespinGameObjectSortController_Sort") {}

protected:
    Routine OnPlayCoroutine() override {
        SceneObjects items = *Noted<SceneObjects>("sortList");
        std::ranges::sort(items, {},
                          [](const Ref<SceneObject>& item) { return item->Get<BaseSymbol>()->GetHashCode(); });
        co_return;
    }
};
DESCRIBE(JBKRespinGameObjectSortController, FeatureStep)

// Beside a reel of the board: what is out of sight needn't be drawn.
class JBKRespinReelBuffer : public Component {
    OBJECT(JBKRespinReelBuffer)

    void TurnOffBufferSymbols() {
        // Place 1, between these two, is the one that stays drawn.
        for (const size_t place : {0, 2}) Ref(Get<BaseReel>())->symbols.at(place)->Play("ActiveFalseAnimator");
    }
};
DESCRIBE(JBKRespinReelBuffer, Component, OPERATIONS(TurnOffBufferSymbols))

// Candies stay and reset the respins. Each lollipop pays all of them and leaves; in the end they pay themselves.
class JBKRespins : public MachineFeature {
    OBJECT(JBKRespins)

    Ref<ReelWindow> board;
    Ref<JBKTextUp> lollipop;
    Ref<FlightPool> flights;
    Ref<JackpotBonus> jackpot;
    SceneEvent<bool> onChanged;  // whether they are under way

    // Goes through the respins in the server's order, paying the pots of each before the next one
    // starts. The candies are paid for the last time after the loop, when no more can land.
    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter1, COUNT, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        flow().ShowReels(board);
        onChanged(true);
        lollipop->InitText();
        // Starts from a blank board and an empty candy list. Spin holds the cells whose symbols
        // are in that list, so one left from an earlier bonus would be counted and paid again.
        for (const auto& reel : board->machine().reels)
            board->Replace({reel->beginColumn, reel->beginRow}, board->MakeSymbol(BLANK));
        Noted<SceneObjects>("sortList").Set(SceneObjects::Empty());
        left = COUNT;
        for (const Ref<Blackboard>& respin : BonusValue<BlackboardList>("respinList")) {
            co_await Spin(respin);
            co_await Step("JBKRespinGameObjectSortController_SortBegin");
            // The list was sorted in Spin, so several pots of one respin are paid by column, then
            // by row. Each payment is awaited before the next begins, as they share the lollipop's
            // total.
            for (const Ref<Blackboard>& landed : *Noted<BlackboardList>("sortBBList"))
                if (BaseSymbol& symbol = board->SymbolAt(PositionOf(landed)); symbol.symbolIndex() == POT)
                    co_await PayPot(&symbol, landed->GetValue<int>("value"));
        }
        co_await AddUpCandies();
        co_await flow().Collect(lollipop->sceneObject, lollipop->GetPrize());
        co_await flow().popups->ShowTotal(BlackboardUtils::FindValue<int64_t>("./bonus/earnCredit"));
    }

    void OnTurnEnd() override { onChanged(false); }

private:
    static constexpr int COUNT = 3;

    Routine Step(std::string_view beginEvent) { return FeatureStep::RunBeside(*this, beginEvent); }
    static SceneObjects Candies() { return *Noted<SceneObjects>("sortList"); }
    // Sets the counter as well as the title, so the next Spin counts on from what was last shown.
    void ShowLeft(int count) { flow().title->SetText(MachineText("RESPINS_LEFT", {left = count})); }

    // Plays one respin: notes its data, has the steps work on it, spins, and then adds the landed
    // candies to those that stay.
    Routine Spin(Ref<Blackboard> respin) {
        Noted<List<int>>("respinReelOutputList").Set(respin->GetValue<List<int>>("reelOutputList"));
        Noted<List<bool>>("spinReelList").Set(respin->GetValue<List<bool>>("spinReelList"));
        Noted<List<int>>("respinRandomIndicesList").Set(respin->GetValue<List<int>>("randomIndicesList"));
        Noted<BlackboardList>("sortBBList").Set(respin->GetValue<BlackboardList>("landedList"));
        co_await Step("JBKRespinFakeReelController_FakeBegin");
        co_await Step("JBKRespinBlackboardSortController_SortBegin");
        const List<int> places = *Noted<List<int>>("respinFakeReelOutputList");
        const SymbolList symbols = ReadSymbols(places);

        // Counts down before the reels move. With 3 left it shows 2, and a reset during the spin
        // brings back 3. It doesn't go below 0.
        ShowLeft(std::max(0, left - 1));
        Noted<bool>("spinInitialized").Set(false);
        Noted<bool>("respinSkipped").Set(false);
        // Must exist before the reels spin, so that a reset sent while they stop is heard. It is
        // looked at once they have stopped.
        EventWatch reset(MachineEvents::SendContentUIDetailEvent.name, "SpinRemain_Reset");
        // True holds a cell. The list still has only the candies of earlier respins here, since
        // the new ones are added after the stop.
        board->Spin([this](Cell cell) { return Candies().IndexOf(board->SymbolAt(cell).sceneObject) >= 0; });
        board->SetSymbols(symbols, places);
        // Not awaited, so it listens for a press while the reels are spinning and stopping.
        NoteHurry();
        co_await board->Stop();
        for (const auto& landed : *Noted<BlackboardList>("sortBBList"))
            if (const BaseSymbol& symbol = board->SymbolAt(PositionOf(landed)); symbol.symbolIndex() == CANDY)
                Candies().push_back(symbol.sceneObject);
        if (reset.heard) ShowLeft(COUNT);
        co_await PauseUnlessPressed(this, 0.5f);
    }

    // Those at these places of the board's strips, with the server's values.
    SymbolList ReadSymbols(const List<int>& places) const {
        SymbolList symbols = SymbolList::Empty();
        for (const auto& reel : board->machine().reels)
            symbols.push_back(board->MakeSymbol(reel->strip()->GetSymbol(places[reel->reelIndex])->symbol));
        for (const auto& landed : *Noted<BlackboardList>("sortBBList")) {
            // Here the symbols stand in the order of the reels, so the cell of a landed item has
            // to be turned into the index of its reel.
            SymbolInfo& symbol = *symbols[board->ReelAt(PositionOf(landed)).reelIndex];
            // One value has two meanings: for a pot it is the index of a jackpot, for the rest a
            // prize.
            symbol.customData = {{symbol.symbol == POT ? "pot" : "prize", landed->GetValue<int>("value")}};
        }
        return symbols;
    }

    // Notes true if a press cut the 1.2 seconds short, else false once they are over. Until then
    // the note keeps the false that Spin has set.
    Routine NoteHurry() {
        constexpr float SPIN_SECONDS = 1.2f;
        const bool isHurried = co_await PauseUnlessPressed(this, SPIN_SECONDS);
        Noted<bool>("respinSkipped").Set(isHurried);
    }

    // Sums the candies afresh: the total goes to 0 first, and each flight adds its credit to it.
    // GetPrize() of the lollipop is complete only when this has been awaited.
    Routine AddUpCandies() {
        lollipop->InitText();
        std::vector<Routine> payments;
        bool isHurried = false;
        for (const Ref<SceneObject>& candy : Candies()) {
            BaseSymbol& symbol = *candy->Get<BaseSymbol>();
            symbol.Play("Flying");
            payments.push_back(
                flights->Take<JBKFlying>().Init(FlyingType::PRIZE, candy, CreditOfPrize(GetPrize(symbol))));
            // Flights start 0.2 seconds apart. After one press the pause is no longer evaluated,
            // so the rest start at once.
            isHurried = isHurried || co_await PauseUnlessPressed(this, 0.2f);
        }
        // Waits for the flights themselves, since the pauses above only space out their starts.
        co_await AwaitAll(this, payments);
        co_await PauseUnlessPressed(this, 0.5f);
    }

    // A negative index means a pot without a jackpot, which pays the candies alone. With a jackpot
    // of 500 and candies worth 300, the pot collects 800.
    Routine PayPot(Ref<BaseSymbol> pot, int jackpotIndex) {
        const int64_t ownCredit = jackpotIndex < 0 ? 0 : CreditOfJackpot(jackpotIndex);
        if (jackpotIndex >= 0) {
            pot->Play("JackpotWin");
            co_await jackpot->Present(jackpotIndex, ownCredit);
            pot->Play("JackpotDisappear");
        }
        co_await AddUpCandies();
        co_await flights->Take<JBKFlying>().Init(FlyingType::POT, pot->sceneObject, lollipop->GetPrize());
        // Has to be read before InitText below, which sets the lollipop's prize to 0.
        const int64_t credit = ownCredit + lollipop->GetPrize();
        Noted<int64_t>("respinAccumulated").Set(credit);
        lollipop->InitText();
        pot->Play("AddPay");
        co_await PauseUnlessPressed(this, 0.5f);
        pot->Play("Win");
        co_await flow().Collect(pot->sceneObject, credit);
        pot->Play("Disappear");
    }

    // Respins left as last shown in the title. It doesn't steer the loop, which follows the
    // server's list.
    int left = 0;
};
DESCRIBE(JBKRespins, MachineFeature, FIELDS(board, lollipop, flights, jackpot, onChanged))

}

}
