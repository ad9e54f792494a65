/*
 * Turns a spin into a nine-field scratch card. PHBCardGame drives it: before the spin the covers
 * close, after the reels stop PHBScratchingController deals the deck's symbols onto the fields in
 * shuffled order and waits until they are open, and after the wins a large win gets its badges.
 * The fields glow on win events, which come from the controller while the player scratches and
 * from PHBWinEventForwarder when wins are shown. StopWinEffect separates the two, since it clears
 * what the fields remember of a win. PHBCalcCardWin finds wins by counting symbols, so shuffling
 * can't change the result.
 */
#include "blackboard/BlackboardTree.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/pools/PooledObject.h"
#include "core/random/RandomUtils.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/records/HearsWins.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "slot/tasks/wins/PayTable.h"
#include "slot/tasks/wins/WinCalculator.h"

namespace ZaruDovido::Slot::PHB {  // feathers

using namespace BlackboardUtils;
using namespace MachineEvents;
using RedoDororSceneObject::ShowCopy;

namespace {

constexpr int FIELD_COUNT = 9, WILD_INDEX = 0, SCATTER_INDEX = 7, WIN_SYMBOL_COUNT = 3;

Ref<Picture> PictureOf(int symbol) { return SymbolTable::Current().GetSprite(symbol, 0); }

// For three of a kind, at the bet that is set.
std::string PayTextOf(int symbol) {
    const auto pays = FindValue<List<int64_t>>(fmt::format("./game/paytables/0/value/{}/value", symbol));
    const int64_t baseWager = FindValue<int64_t>("./game/baseWager");
    // The division drops any remainder: a bet of 200 at a base wager of 20 gives 10, so a pay of
    // 50 is shown as 500. A base wager of 0 gives a pay of 0 instead of a division by zero.
    const int64_t betPerWay = baseWager == 0 ? 0 : FindValue<int64_t>("./betCredit") / baseWager;
    return MachineText("TOOLTIP_ELIGIBLE_TEXT", {pays.at(WIN_SYMBOL_COUNT - 1) * betPerWay});
}

// Three of a kind win once, wherever they are. Wilds count for every kind.
class PHBCalcCardWin : public Korvane::Tasks::Actions::Contents::WinCalculator {
    OBJECT(PHBCalcCardWin)

    Parameter<BlackboardList> payTable;

protected:
    // Goes through the kinds one by one and gathers their places together with those of the wilds.
    // A wild can therefore belong to several wins at once, and three wilds alone win for all six
    // kinds. Scatters are left out here.
    void FindWins() override {
        pays.Read(payTable);
        for (int symbol = WILD_INDEX + 1; symbol < SCATTER_INDEX; ++symbol) {
            std::vector<Place> places;
            for (int field = 0; field < column * row; ++field)
                if (const Place place = PlaceAt({field / row, field % row});
                    place.symbol->symbol == symbol || place.symbol->symbol == WILD_INDEX)
                    places.push_back(place);
            // Five places still pay as three of a kind and add one win, not several.
            if (places.size() >= WIN_SYMBOL_COUNT) Add(symbol, places, pays.Get(symbol, WIN_SYMBOL_COUNT), 1);
        }
    }

private:
    Korvane::Tasks::Actions::Contents::PayTable pays;
};
DESCRIBE(PHBCalcCardWin, Korvane::Tasks::Actions::Contents::WinCalculator, FIELDS(payTable))

// A field of the card. Once it is open, it glows when its symbol wins or nearly does.
class PHBScratcherSymbol : public ChannelBehaviour {
    OBJECT(PHBScratcherSymbol)

    Ref<Image> symbolSprite;
    Ref<Animator> symbolAnimator, glow;

    // The events carry what their look needs: a list of symbols, one symbol, or nothing for the
    // scatter. A single symbol also lights the open wilds, as they count for it; with a list the
    // sender has to put the wild in.
    PHBScratcherSymbol() {
        const auto among = [this](const char* look) {
            return [=, this](const EventData& event) { Glow(look, event.value.To<List<int>>()); };
        };
        const auto one = [this](const char* look) {
            return [=, this](const EventData& event) { Glow(look, {event.value.To<int>(), WILD_INDEX}); };
        };
        const auto scatter = [this](const char* look) {
            return [=, this](const EventData&) { Glow(look, {SCATTER_INDEX}); };
        };
        Listen(SendWinEvent.name, {{"TotalSymbolExpectation", among("Expect")},
                                   {"TotalSymbolWin", among("Win")},
                                   {"SingleSymbolExpectation", one("Expect")},
                                   {"SymbolWin", one("Win")},
                                   {"ScatterExpectation", scatter("Expect")},
                                   {"ScatterWinExpectation", scatter("Win")},
                                   {"ScatterWin", scatter("Win")},
                                   {"StopWinEffect", [this](const EventData&) { PutOut(); }}});
    }

    Callbacks<PHBScratcherSymbol&> onPick;

    void Pick() { onPick(*this); }
    int GetSymbolIndex() const { return symbolIndex; }

    // Deals a new symbol and marks the field as covered. It leaves hasWon alone, so StopWinEffect
    // has to come before the next card, or a field that has won won't glow.
    void SetSprite(const Ref<Picture>& sprite, int newSymbolIndex) {
        symbolSprite->SetPicture(sprite);
        SetOrCreateValue(Blackboard::Of(*sceneObject), "_symbolIndex", symbolIndex = newSymbolIndex);
        SetOpened(false);
    }
    // Whether it refuses.
    bool Scratching(bool isClickReady) {
        if (isOpened || !isClickReady) return true;
        SetOpened(true);
        symbolAnimator->SetTrigger("Open");
        return false;
    }
    void HideScratch() const { symbolAnimator->SetTrigger("Close"); }

private:
    void SetOpened(bool value) { SetOrCreateValue(Blackboard::Of(*sceneObject), "_isOpened", isOpened = value); }
    // What has won doesn't nearly win any more, whatever else may come.
    void Glow(std::string_view look, const List<int>& symbols) {
        // A covered field stays dark, as a glow would betray its symbol. After a "Win" look
        // nothing gets through until PutOut, so a late "Expect" can't replace it.
        if (!isOpened || hasWon || !symbols.Contains(symbolIndex)) return;
        hasWon = look == "Win";
        glow->SetTrigger(look);
    }
    void PutOut() {
        hasWon = false;
        glow->Play("Off");
    }

    int symbolIndex = 0;
    bool isOpened = false, hasWon = false;
};
DESCRIBE(PHBScratcherSymbol, ChannelBehaviour, FIELDS(symbolSprite, symbolAnimator, glow), OPERATIONS(Pick))

// Shows the symbols of a spin under covers, in any order, until the player has scratched them all.
class PHBScratchingController : public Component {
    OBJECT(PHBScratchingController)

    Ref<SceneObject> scratcher;  // the template; its copies stand beside it
    Ref<SceneObject> blackout, mainWinHolder, secondWinHolder;
    Ref<ObjectPool> badges;
    Ref<Control> scratchAllButton;

    // A card that shows no win.
    void Setup() {
        while (scratcherList.size() < FIELD_COUNT) {
            scratcherList.emplace_back(ShowCopy(*scratcher).Get<PHBScratcherSymbol>());
            scratcherList.back()->onPick.Add(Bind(this, &PHBScratchingController::SelectScratcher));
        }
        List<int> twoOfEach;
        // Gives 1, 1, 2, 2 and so on up to 6, 6. Nine of these twelve are used, so no kind comes
        // more than twice, and with neither wilds nor scatters among them no three can match.
        for (int i = 0; i < MAX_SYMBOL_ON_SETUP * (SCATTER_INDEX - 1); ++i)
            twoOfEach.push_back(1 + i / MAX_SYMBOL_ON_SETUP);
        SetupSymbolSprites(RandomUtils::Shuffle(twoOfEach));
        SetScratchingAllReady(false);
    }

    // The same for one that nobody can scratch any more.
    void GiveUp() {
        // Setup marks all fields as covered, which lets Scratching open them again. Going straight
        // to the fields avoids the sound and the counting of SelectScratcher.
        Setup();
        for (const auto& field : scratcherList) field->Scratching(true);
    }

    // isReadyOpen is false while the covers close. BeforeSpin doesn't await this routine, so Play
    // waits for the flag before it deals new symbols.
    Routine HideScratch() {
        isReadyOpen = false;
        for (const auto& field : scratcherList) field->HideScratch();
        co_await Seconds(0.6f);
        isReadyOpen = true;
    }

    void ScratchingAll() {
        if (!isScratchingAllReady || !isReadyOpen) return;
        GSManager::Play("Scratch Reel");
        SetScratchingAllReady(false);
        for (const auto& field : scratcherList) field->Scratching(true);
    }

    Routine ShowMegaWinSymbols(List<SymbolWin> wins) {
        std::vector<Ref<PooledObject>> shown;
        secondWinHolder->SetActive(wins.size() > MAIN_BADGES);
        for (const SymbolWin& win : wins) {
            SceneObject& badge = *shown.emplace_back(badges->GetObject(true))->sceneObject;
            // The size already includes this badge: the first two go to the main holder, a third
            // and later ones to the second.
            badge.SetParent(shown.size() <= MAIN_BADGES ? mainWinHolder : secondWinHolder, false);
            Ref(badge.Find("Icon")->Get<Image>())->SetPicture(PictureOf(win.symbolIndex));
            Ref(badge.GetBelow<Label>())->SetText(PayTextOf(win.symbolIndex));
        }
        flow().winShow->Hush();
        SendContentUIEvent("BlackoutIn");
        blackout->SetActive(true);
        co_await PauseUnlessPressed(this, 1.8f);
        SendContentUIEvent("BlackoutOut");
        blackout->SetActive(false);
        for (const auto& badge : shown) badge->ReturnToPool();
        flow().winShow->CallAgain();
    }

    Routine Play() {
        List<int> symbols;
        for (const SymbolList& reel : flow().reels().data().deck->deck)
            for (const auto& symbol : reel) symbols.push_back(symbol->symbol);
        while (!isReadyOpen) co_await NextFrame();
        symbolCountInfoList = {};
        scratchedCount = 0;
        SetupSymbolSprites(RandomUtils::Shuffle(symbols));
        SetScratchingAllReady(true);
        if (std::exchange(isFirstEnter, false)) HintPopup();

        SendWinEvent("TapToScratch");
        if (!co_await AwaitPlayer(this, [this] { return scratchedCount == FIELD_COUNT || !isScratchingAllReady; }))
            ScratchingAll();
        // Has to be read before the flag is cleared: after nine single scratches it is still true,
        // after ScratchingAll it is false.
        const bool isAllAtOnce = !isScratchingAllReady;
        SetScratchingAllReady(false);
        // Together with the pause below this makes 0.8 seconds, longer than the 0.75 that
        // UpdateExpectation waits. If it were shorter, a late event could light fields after
        // StopWinEffect.
        co_await Seconds(0.7f);
        if (isAllAtOnce && std::ranges::count(symbols, SCATTER_INDEX) == WIN_SYMBOL_COUNT)
            GSManager::Play("Bonus Symbol Appear");
        co_await Seconds(0.1f);  // for what is told of the last field that the player has scratched himself
        SendWinEvent("StopWinEffect");
    }

private:
    static constexpr int MAX_SYMBOL_ON_SETUP = 2, MAIN_BADGES = 2;

    MachineFlow& flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }
    void SetScratchingAllReady(bool isReady) { scratchAllButton->SetInteractable(isScratchingAllReady = isReady); }

    // Needs at least nine symbols and ignores the rest.
    void SetupSymbolSprites(const List<int>& symbols) const {
        for (int i = 0; i < FIELD_COUNT; ++i) scratcherList.at(i)->SetSprite(PictureOf(symbols.at(i)), symbols.at(i));
    }

    void SelectScratcher(PHBScratcherSymbol& field) {
        if (field.Scratching(isScratchingAllReady)) return;
        GSManager::Play("Scratch Reel");
        UpdateExpectation(field.GetSymbolIndex());
    }

    // Tells of wins and near wins, until the card is all open.
    Routine UpdateExpectation(int symbol) {
        // Counted before the wait, so that Play sees at once when the last field is open; the
        // symbol itself is counted 0.75 seconds later.
        ++scratchedCount;
        co_await Seconds(0.75f);
        // Wilds count for the ordinary kinds: one wild and one 4 make 2, a near win, and another 4
        // makes 3, a win. Scatters go by their own count, 2 for a near win and 3 for a win.
        const int count = ++symbolCountInfoList.at(symbol), wilds = symbolCountInfoList[WILD_INDEX];
        if (symbol == SCATTER_INDEX && count >= WIN_SYMBOL_COUNT) GSManager::Play("Bonus Symbol Appear");
        // The ninth scratch raises scratchedCount at once, so this also silences an event of the
        // eighth that is still waiting. The scatter's sound comes earlier and is played even for
        // the last field.
        if (scratchedCount == FIELD_COUNT) co_return;
        if (symbol == WILD_INDEX) TellOfWild();
        else if (symbol == SCATTER_INDEX && count >= 2)
            SendWinEvent(count == 2 ? "ScatterExpectation" : "ScatterWinExpectation");
        else if (symbol != SCATTER_INDEX && count + wilds >= 2)
            SendWinEvent(count + wilds == 2 ? "SingleSymbolExpectation" : "SymbolWin", symbol);
    }

    // A wild raises the count of every ordinary kind. With one wild, two 3s and one 5, the 3
    // reaches three and wins, the 5 reaches two and is expected, and a kind not yet seen stays at
    // one.
    void TellOfWild() const {
        auto wins = List<int>::Empty(), expected = List<int>::Empty();
        for (int symbol = WILD_INDEX + 1; symbol < SCATTER_INDEX; ++symbol)
            if (const int count = symbolCountInfoList[WILD_INDEX] + symbolCountInfoList[symbol]; count >= 2)
                (count == 2 ? expected : wins).push_back(symbol);
        // The wild goes into one list only, the winning one if it has entries, so it glows for its
        // best result.
        if (List<int>& best = wins.empty() ? expected : wins; !best.empty()) best.push_back(WILD_INDEX);
        SendWinEvent("TotalSymbolWin", wins);
        SendWinEvent("TotalSymbolExpectation", expected);
    }

    Routine HintPopup() {
        const int turn = FindValue<int>("./game/turnCount");
        co_await Seconds(15);
        // The turn is compared because a later card could also be ready and unscratched when the
        // 15 seconds are over.
        if (isScratchingAllReady && scratchedCount == 0 && turn == FindValue<int>("./game/turnCount"))
            co_await flow().popups->Tell("👆", MachineText("HINT"), MachineText("HINT_DETAIL"));
    }

    std::vector<Ref<PHBScratcherSymbol>> scratcherList;
    std::array<int, SCATTER_INDEX + 1> symbolCountInfoList{};
    int scratchedCount = 0;
    bool isReadyOpen = true, isScratchingAllReady = false, isFirstEnter = true;
};
DESCRIBE(PHBScratchingController, Component,
         FIELDS(scratcher, blackout, mainWinHolder, secondWinHolder, badges, scratchAllButton),
         OPERATIONS(ScratchingAll))

// Tells the card which symbols win, and lights them in the pay table beside it.
class PHBWinEventForwarder : public HearsWins<Component> {
    OBJECT(PHBWinEventForwarder)

    Ref<SceneObject> row;  // the template; its copies stand beside it

    // From the first symbol after the wild.
    void ShowPays() {
        for (int symbol = 1; symbol <= SCATTER_INDEX; ++symbol) {
            // A later call, as on a change of bet, finds the rows there and only renews pictures
            // and pay texts. Symbol 1 is in rows[0].
            if (std::ssize(rows) < symbol) rows.emplace_back(&ShowCopy(*row));
            const SceneObject& shown = *rows[symbol - 1];
            Ref(shown.Find("Icon")->Get<Image>())->SetPicture(PictureOf(symbol));
            Ref(shown.Find("Pay")->Get<Label>())
                ->SetText(symbol == SCATTER_INDEX ? MachineText("BONUS") : PayTextOf(symbol));
        }
    }
    void ResetPays() const {
        for (const auto& each : rows) each->Get<Animator>()->Play("Idle");
    }

protected:
    void OnWinEvent(const EventData& event) override {
        HearsWins::OnWinEvent(event);
        if (event.name == "ScatterWin") Light({SCATTER_INDEX});
    }
    void OnSkipWin() override { SendWinEvent("StopWinEffect"); }
    void OnWin(const SymbolWin& win) override { SendWinEvent("SymbolWin", win.symbolIndex); }
    void OnTotalWin(const List<SymbolWin>& wins) override {
        // The wild is added so that open wilds glow with the winning kinds; Light has no row for
        // it and passes over it.
        List<int> symbols{WILD_INDEX};
        for (const SymbolWin& win : wins) symbols.push_back(win.symbolIndex);
        SendWinEvent("TotalSymbolWin", symbols);
        Light(symbols);
    }

private:
    void Light(const List<int>& symbols) const {
        for (int i = 0; i < std::ssize(rows); ++i)
            rows[i]->Get<Animator>()->SetTrigger(symbols.Contains(i + 1) ? "Win" : "Dim");
    }

    std::vector<Ref<SceneObject>> rows;
};
DESCRIBE(PHBWinEventForwarder, Component, FIELDS(row))

// The reels spin unseen: the card shows what they stop on.
class PHBCardGame : public BetFeature {
    OBJECT(PHBCardGame)

    Ref<PHBScratchingController> card;
    Ref<PHBWinEventForwarder> pays;
    int megaWinBets = 2;  // from which a win gets its badges

    Routine OnEnter() override {
        card->Setup();
        co_return;
    }
    Routine BeforeSpin() override {
        card->HideScratch();
        pays->ResetPays();
        isCovered = true;
        co_return;
    }
    Routine AfterStop() override {
        co_await card->Play();
        isCovered = false;
    }
    void OnTurnEnd() override {
        if (std::exchange(isCovered, false)) card->GiveUp();
    }
    Routine AfterWins() override {
        if (FindValue<int64_t>("./spin/earnCredit") >= megaWinBets * FindValue<int64_t>("./betCredit"))
            co_await card->ShowMegaWinSymbols(FindValue<List<SymbolWin>>("./spin/winList"));
    }

protected:
    void OnBetChanged() override { pays->ShowPays(); }

private:
    // True from BeforeSpin until Play has ended. If it is still true when the turn ends, the card
    // wasn't played out, and GiveUp replaces it with an open one that shows no win.
    bool isCovered = false;
};
DESCRIBE(PHBCardGame, BetFeature, FIELDS(card, pays, megaWinBets))

}

}
