/*
 * Plays two bonuses: bags that pay their prizes at once, and free spins in which treasures lie on
 * the reels. For each free spin, OnResult reads the treasures and puts them onto the strips, and
 * AfterWins plays them one after the other. Sacks and lamps are collected through the flow; a lamp
 * also raises the prize on the coin panel and may add a spin, while an oyster sends a pearl to the
 * jackpot panel. That panel counts the pearls by row and must be reset before the first one comes.
 */
#include "blackboard/ContentBlackboard.h"
#include "core/events/ChannelBehaviour.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Lamps.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::BCS {  // pearls

using namespace BlackboardUtils;

namespace {

// Bags that tip over pay at once.
class BCSBaseProgressionBehaviour : public MachineFeature {
    OBJECT(BCSBaseProgressionBehaviour)

    std::vector<Ref<Meter>> bags;

    Routine PlayBonus() override {
        // The place in the list is the number of the bag: with {0, 500, 0} only bag 1 trembles and
        // pays. All that pay tremble together first, then they pay one by one.
        const auto prizes = BonusValue<List<int64_t>>("prizes");
        GSManager::Play("INS Bag Expectation");
        for (size_t bag = 0; bag < prizes.size(); ++bag)
            if (prizes[bag] > 0) bags.at(bag)->Tremble();
        co_await PauseUnlessPressed(this, 0.8f);
        for (size_t bag = 0; bag < prizes.size(); ++bag) {
            if (prizes[bag] == 0) continue;
            bags.at(bag)->Win();
            GSManager::Play("Bag Win Expectation");
            co_await PauseUnlessPressed(this, 0.7f);
            co_await flow().Collect(bags[bag]->sceneObject, prizes[bag]);
            bags[bag]->Update("0");
        }
        co_await PauseUnlessPressed(this, 0.4f);
    }
};
DESCRIBE(BCSBaseProgressionBehaviour, MachineFeature, FIELDS(bags))

// The pearls that each jackpot has got in these free spins: each comes to lie in the next place of its row.
class BCSJackpotPanel : public ChannelBehaviour {
    OBJECT(BCSJackpotPanel)

    std::vector<Ref<Meter>> rows;  // from the smallest jackpot

    BCSJackpotPanel()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"ResetJackpot", [this](const EventData& event) { Empty(event.value.To<int>()); }}}) {}

    // Add and the event read the counts by row, so this has to run before them: until then the
    // list is empty and at() throws.
    void Reset() {
        const auto spots = FindValue<List<int>>("./game/jackpotSpots");
        counts.assign(rows.size(), 0);
        for (size_t i = 0; i < rows.size(); ++i) {
            // A row is filled up with copies of its first place: 3 places and 5 spots make two
            // copies. A row with more places than spots keeps them.
            Lamps& places = PlacesOf(i);
            while (places.count() < spots.at(i)) Clone(places.PlaceOf(0), places.sceneObject);
            places.Show(0);
        }
    }
    // Pearls count from 1, places from 0: in a row of 5, pearl 2 goes to place 1 and pearl 7 still
    // to the last, place 4.
    SceneObject& PlaceOf(int jackpotIndex, int pearl) const {
        const Lamps& places = PlacesOf(jackpotIndex);
        return places.PlaceOf(std::clamp(pearl, 1, places.count()) - 1);
    }
    // The second number is what the row holds now, not what is added. It is stored before the
    // lights are awaited, so that a ResetJackpot that comes meanwhile is judged by the new count.
    Routine Add(int jackpotIndex, int pearls) {
        counts.at(jackpotIndex) = pearls;
        co_await PlacesOf(jackpotIndex).Light(pearls);
        if (IsFull(jackpotIndex)) rows[jackpotIndex]->Win();
    }

private:
    Lamps& PlacesOf(size_t jackpotIndex) const { return *Ref(rows.at(jackpotIndex)->sceneObject->GetBelow<Lamps>()); }
    bool IsFull(int jackpotIndex) const { return counts.at(jackpotIndex) >= PlacesOf(jackpotIndex).count(); }

    // The jackpot has paid. Its row may have got more pearls since it was full.
    void Empty(int jackpotIndex) {
        if (!IsFull(jackpotIndex)) return;
        counts[jackpotIndex] = 0;
        PlacesOf(jackpotIndex).Show(0);
    }

    std::vector<int> counts;
};
DESCRIBE(BCSJackpotPanel, ChannelBehaviour, FIELDS(rows))

// Free spins with what the open bags have put onto their reels: sacks that pay a prize, lamps that pay, raise that
// prize and grant a spin, and oysters with pearls for the jackpots.
class BCSBoostSymbolController : public FreeSpins {
    OBJECT(BCSBoostSymbolController)

    Ref<Meter> coinPanel;
    Ref<BCSJackpotPanel> jackpotPanel;
    Ref<Picture> pearlPicture;
    SceneEvent<> onSpinGranted;

    Routine OnResult() override {
        treasures.clear();
        for (const Ref<Blackboard>& each : SpinValue<BlackboardList>("treasures"))
            treasures.push_back({{each->GetValue<int>("column"), each->GetValue<int>("row")},
                                 each->GetValue<int>("symbol"),
                                 each->GetValue<int>("jackpotIndex"),
                                 each->GetValue<int>("pearls"),
                                 each->GetValue<int64_t>("credit")});
        const ReelWindow& reels = flow().reels();
        for (const Treasure& each : treasures) {
            (void)jackpotPanel->rows.at(each.jackpotIndex);  // throws for one that the machine lacks
            const int jackpot = each.symbol == OYSTER ? each.jackpotIndex : -1;
            reels.PutOnStrip(each.cell, reels.MakeCoin(each.symbol, each.credit, jackpot));
        }
        co_return;
    }

    Routine AfterWins() override {
        if (treasures.empty()) co_return;
        flow().winShow->Clear();
        // The first lamps in the list take the added spins: with 1 added spin and two lamps, the
        // first grants it (1 > 0) and the second does not (0 > 0). Other symbols use up none.
        int granted = SpinValue<int>("addedSpinCount");
        // The list is emptied before the first wait, so that no treasure can be played twice.
        for (const Treasure& each : std::exchange(treasures, {})) {
            BaseSymbol& symbol = flow().reels().SymbolAt(each.cell);
            symbol.Play(each.symbol == OYSTER ? "Open" : "Win");
            co_await PauseUnlessPressed(this, 0.4f);
            if (each.symbol == OYSTER) co_await BringPearl(symbol.sceneObject, each);
            else if (each.symbol == LAMP) co_await PlayLamp(each, granted-- > 0);
            else co_await flow().Collect(symbol.sceneObject, each.credit);
        }
    }

    Routine PlayBonus() override {
        const auto open = BonusValue<List<bool>>("openPots");
        // The coin panel starts from this and PlayLamp adds to it. Both panels are set up before
        // the spins begin, and a bag that is not open leaves its panel hidden.
        prize = BonusValue<int64_t>("greenScatterPrize");
        coinPanel->Show(FormatUtility::SimpleNumberFormat(prize));
        coinPanel->sceneObject->SetActive(open.at(PRIZES));
        jackpotPanel->Reset();
        jackpotPanel->sceneObject->SetActive(open.at(PEARLS));
        co_await FreeSpins::PlayBonus();
        HidePanels();
    }

    void OnTurnEnd() override {
        FreeSpins::OnTurnEnd();
        HidePanels();
        treasures.clear();
    }

protected:
    Routine Introduce(int count, int64_t) override {
        // The names of the open bags are joined: with bags 0 and 2 open, the text is that of
        // OPEN_0, a plus sign and that of OPEN_2.
        const auto open = BonusValue<List<bool>>("openPots");
        std::string opened;
        for (size_t bag = 0; bag < open.size(); ++bag)
            if (open[bag]) opened += (opened.empty() ? "" : " + ") + MachineText(fmt::format("OPEN_{}", bag));
        return flow().Announce(trigger, count, MachineText("FREE_SPINS", {count}), opened);
    }
    // The lamps have told.
    Routine AnnounceMore(int, int64_t) override { co_return; }

private:
    // Places in "openPots", so their order must stay as it is sent.
    enum Bag { PRIZES, DOUBLE, PEARLS };
    // Counted on from 13: SACK is 14, OYSTER 15 and TICKET 16. A new name in between would shift
    // those after it.
    enum Symbol { LAMP = 13, SACK, OYSTER, TICKET };

    struct Treasure {
        Cell cell;
        int symbol, jackpotIndex, pearls;
        int64_t credit;
    };

    void HidePanels() const {
        coinPanel->sceneObject->SetActive(false);
        jackpotPanel->sceneObject->SetActive(false);
    }

    Routine PlayLamp(Treasure lamp, bool grantsSpin) {
        const ReelWindow& reels = flow().reels();
        const Ref<SceneObject> from = reels.SymbolAt(lamp.cell).sceneObject;
        // Kept before the ticket replaces the symbol, so that the lamp can be put back at the end.
        const Shared<SymbolInfo> itself = reels.SymbolAt(lamp.cell).symbolInfo;
        const std::string text = FormatUtility::SimpleNumberFormat(lamp.credit);
        GSManager::Play("Green Scatter Fly");
        co_await AwaitAll(this,
                          {flow().Collect(from, lamp.credit),
                           flow().flights->Fly(from, coinPanel->sceneObject, text, {}, {}, "Green Scatter Collect")});
        prize += lamp.credit;
        coinPanel->Update(FormatUtility::SimpleNumberFormat(prize));
        co_await PauseUnlessPressed(this, 0.4f);
        if (!grantsSpin) co_return;

        const Ref<Blackboard> bonus = ContentBlackboard::Bonus();
        // The new total is stored before the title is written. With 8 spins in all and a spin
        // count of 3, it becomes 9 and the title tells of 6 left.
        const int totalSpinCount = bonus->GetValue<int>("totalSpinCount") + 1;
        SetOrCreateValue(bonus, "totalSpinCount", totalSpinCount);
        reels.Replace(lamp.cell, reels.MakeSymbol(TICKET)).Play("Win");
        GSManager::Play("Free_Spins");
        onSpinGranted();
        flow().title->SetText(
            MachineText("FREE_SPINS_LEFT", {std::max(0, totalSpinCount - bonus->GetValue<int>("spinCount"))}));
        co_await PauseUnlessPressed(this, 0.8f);
        reels.Replace(lamp.cell, itself);
    }

    Routine BringPearl(Ref<SceneObject> oyster, Treasure pearl) {
        GSManager::Play("Scatter Fly");
        co_await flow().flights->Fly(oyster, &jackpotPanel->PlaceOf(pearl.jackpotIndex, pearl.pearls), "", pearlPicture,
                                     {}, "");  // the lamp that it lights sounds
        co_await jackpotPanel->Add(pearl.jackpotIndex, pearl.pearls);
        co_await PauseUnlessPressed(this, 0.4f);
    }

    std::vector<Treasure> treasures;  // of the open spin
    int64_t prize = 0;
};
DESCRIBE(BCSBoostSymbolController, FreeSpins, FIELDS(coinPanel, jackpotPanel, pearlPicture, onSpinGranted))

}

}
