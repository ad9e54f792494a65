/*
 * Plays what happens to the reels between their stop and the count of wins, and the free spins,
 * symbols and win sound that go with it. The event handler saves the old heights, hides the growth
 * behind a substitute symbol on the strip, and after the stop runs expansions, rushes, the
 * elephants' upgrade and the wilds in that order. The noted "h1Level" is shared: the handler sets
 * it from the answer, elephant symbols read it when they enter, and the free spins save it and put
 * it back. It must therefore be set before elephants are drawn.
 */
#include "engine/base/Random.h"
#include "machines/elephant/EPATopReel.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FloorLayout.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/ReelStanding.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::EPA {  // elephant

namespace {

// DIAMOND is 13 and GOLD_EXPAND 16. Expand takes any index from EXPAND up for an expand symbol, so
// a new symbol with a higher index would be mistaken for one.
enum EPASymbol { H1 = 1, STAR = 12, DIAMOND, EXPAND = 15, GOLD_EXPAND };
constexpr int JACKPOT_REEL = 4, JACKPOT_BONUS_ID = 23208;
constexpr int GREAT_RUSH = 5;  // elephants, from which on the greater herd is the likely one

// One note for the handler, the free spins and the elephant symbols; 1 means that nothing is
// multiplied.
VariableOf<int> ElephantLevel() { return Noted<int>("h1Level"); }

// What changes the reels before their wins count: they grow, elephants rush over them, and wilds multiply.
class EPACustomEventHandler : public MachineFeature {
    OBJECT(EPACustomEventHandler)

    Ref<EPATopReelController> topReelController;
    Ref<SceneObject> rushAnimator;              // the elephants, which run by while it is active,
    std::vector<Ref<SceneObject>> powerRushes;  // those of a power rush, in two ways,
    Ref<SceneObject> giant;                     // and one that walks by before all grow

    // The slot's events name a reel, while the tiles count from the first reel that can grow. A
    // reel without a tile gives a negative number, which Calm does not find and so ignores.
    // Expectation matters for the jackpot reel alone.
    EPACustomEventHandler() {
        const auto await = [this](bool begins) {
            return [this, begins](const EventData& event) {
                if (event.value.To<int>() == JACKPOT_REEL) AwaitJackpot(begins);
            };
        };
        ListenToSlot("OnSlotDetailEvent",
                     {{"PrepareStoppedReel",
                       [this](const EventData& event) { Calm(event.value.To<int>() - FIRST_EXPANDABLE_REEL); }},
                      {"BeginExpectation", await(true)},
                      {"EndExpectation", await(false)}});
    }

    // What a full reel may win now makes itself noticed until that stops.
    Routine BeforeSpin() override {
        const auto& heights = window().data().visibleCounts;
        // A tile trembles if its reel has all its rows open, and not during free spins. The list
        // remembers which ones do, so that Calm acts once for each.
        for (int tile = 0; tile < std::ssize(topReelController->itemControllers); ++tile) {
            if (*Noted<bool>("isFreeSpin") || heights.at(tile + FIRST_EXPANDABLE_REEL) < window().data().row) continue;
            topReelController->itemControllers[tile]->Tremble();
            trembling.push_back(tile);
        }
        co_return;
    }
    Routine OnResult() override {
        // A copy, taken before the heights of this spin count. PutExpandSymbol and Expand compare
        // with it.
        oldHeights = window().data().visibleCounts.Copy();
        // An answer of 0 counts as level 1.
        ElephantLevel().Set(std::max(1, SpinValue<int>("h1Level")));
        co_return;
    }
    // The reels have their new heights already, but hide that. On the strips an expand symbol pushes those above it up.
    Routine BeforeStop() override {
        const auto reels = SpinValue<List<int>>("expand/reels"), types = SpinValue<List<int>>("expand/expandTypes");
        Expectation& expectation = window().data().expectation;
        // One star alone makes the last reel a matter of suspense, and any star marks the diamonds
        // there as worth waiting for. This comes before the expand symbols are put in, because
        // PutExpandSymbol moves the marked spots of its reel.
        const size_t stars = FindInView(STAR, 0).size();
        if (stars == 1) window().Await(JACKPOT_REEL, "Jackpot Suspense");
        if (stars > 0)
            for (const Cell diamond : FindInView(DIAMOND, JACKPOT_REEL))
                expectation.expectationSpots.at(JACKPOT_REEL).push_back(diamond);
        for (size_t i = 0; i < reels.size(); ++i) PutExpandSymbol(reels[i], types.at(i) == 0 ? EXPAND : GOLD_EXPAND);
        co_return;
    }
    // The order matters: reels open together, rushes follow one by one onto the opened rows, and
    // the upgrade takes its level from the last rush. ApplyLevel comes at the end, when the
    // elephants that the rushes brought are in place.
    Routine AfterStop() override {
        std::vector<Routine> expansions;
        for (const int reel : SpinValue<List<int>>("expand/reels")) expansions.push_back(Expand(reel));
        co_await AwaitAll(this, expansions);
        const auto rushes = SpinValue<BlackboardList>("rushes");
        for (const Ref<Blackboard>& rush : rushes) co_await Rush(rush);
        if (!rushes.empty()) co_await Upgrade(rushes.back()->GetValue<int>("newH1Level"));
        for (const Ref<Blackboard>& wild : SpinValue<BlackboardList>("symbolData")) {
            // A wild that multiplies by 1 has nothing to show.
            if (wild->GetValue<int>("multiplier") < 2) continue;
            window().SymbolAt({wild->GetValue<int>("column"), wild->GetValue<int>("row")}).Play("OnWildAction");
            co_await PauseUnlessPressed(this, 0.5f);
        }
        ApplyLevel();
    }
    // Brings everything to rest at whatever point the turn has ended. The loop comes to an end
    // because Calm erases the tile that it is given. Releasing a reel that is not held is part of
    // the normal course, as all reels are gone through.
    void OnTurnEnd() override {
        while (!trembling.empty()) Calm(trembling.back());
        quake.Stop();
        for (const auto& herd : powerRushes) herd->SetActive(false);
        rushAnimator->SetActive(false);
        giant->SetActive(false);
        ElephantLevel().Set(1);
        for (int reel = 0; reel < window().data().column; ++reel) layout().Release(reel);
    }

private:
    ReelWindow& window() const { return flow().reels(); }
    FloorLayout& layout() const { return *Ref(window().machine().layoutGroup->Cast<FloorLayout>()); }

    // A star on the first reel wins with a diamond on the last.
    std::vector<Cell> FindInView(int symbol, int column) const {
        // Open rows are the lowest ones: with 6 rows and 4 of them visible, it looks at rows 2 to
        // 5. It reads the answer's deck, not the symbols on the strip, which an expand symbol may
        // have moved.
        std::vector<Cell> found;
        const int rows = window().data().row;
        for (int row = rows - window().data().visibleCounts.at(column); row < rows; ++row)
            if (window().data().deck->GetOriginalSymbol(column, row)->symbol == symbol) found.push_back({column, row});
        return found;
    }
    void AwaitJackpot(bool begins) {
        // The stars are looked up again at both ends, so the same ones that begin to play are
        // skipped to their end.
        for (const Cell star : FindInView(STAR, 0)) {
            BaseSymbol& symbol = window().SymbolAt(star);
            if (begins) symbol.Play("Expectation");
            else symbol.Skip();
        }
    }

    void Calm(int tile) {
        // The tile number is used after it was found in the list, so at() gets none that is out of
        // range.
        if (std::erase(trembling, tile) > 0)
            topReelController->itemControllers.at(tile)->animator->SetTrigger("Update");
    }

    void PutExpandSymbol(int reelIndex, int symbol) const {
        // The symbol has to land where the player can see it, hence within the old height: with 6
        // rows and an old height of 4, on one of the rows 2 to 5.
        const int rows = window().data().row, height = oldHeights.at(reelIndex);
        // This is the row just above the reel at its new height. It takes the symbol that is
        // pushed out at the top, ready to drop back in when the expand symbol leaves.
        const int above = window().machine().GetReel(reelIndex).beginRow - 1;
        const int row = rows - height + Random::Range(0, height);
        BaseReelStrip& strip = *window().machine().GetReel(reelIndex).strip();
        const int stop = SpinValue<List<int>>("result/reelOutputList").at(reelIndex);
        SymbolList symbols = SymbolList::Empty();
        // Each row from above to the one before the expand symbol gets what stood one row lower.
        // With above at 0 and row at 3, rows 0, 1 and 2 take the symbols of 1, 2 and 3, and row 3
        // gets the expand symbol. Rows below it stay as they were.
        for (int i = above; i < row; ++i) symbols.push_back(strip.GetSymbol(strip.CalcIndex(stop + i + 1))->Clone());
        symbols.push_back(window().MakeSymbol(symbol));
        strip.ReplaceRange(strip.CalcIndex(stop + above), symbols);
        // The reel looks as high as before until Expand releases it.
        layout().Hold(reelIndex, height);

        List<Cell> landing = List<Cell>::Empty();
        landing.push_back({reelIndex, row});
        List<Cell>& spots = window().data().expectation.expectationSpots.at(reelIndex);
        // Marked spots move with their symbols. With 6 rows, an old height of 4 and the expand
        // symbol on row 3, a spot on row 5 stays, one on row 3 goes to 2, and one on row 2 goes to
        // 1, which is still hidden, so it is dropped.
        for (const Cell spot : spots)
            if (const int shown = spot.row > row ? spot.row : spot.row - 1; shown >= rows - height)
                landing.push_back({reelIndex, shown});
        spots = landing;
    }

    // It flies to the tile above its reel. The symbols drop into its place, and the reel opens as far as it has grown.
    Routine Expand(int reelIndex) {
        // Several of these run at once, one for each growing reel, so all that a run needs is kept
        // in its own locals. PutExpandSymbol must have been there before, or no expand symbol is
        // found and this throws.
        const Ref<BaseReel> reel = &window().machine().GetReel(reelIndex);
        const auto isExpand = [](const auto& symbol) { return symbol->symbolIndex() >= EXPAND; };
        const auto found = std::ranges::find_if(reel->symbols, isExpand);
        if (found == reel->symbols.end()) throw std::out_of_range("a reel that grows has no expand symbol");
        const Ref<BaseSymbol> symbol = *found;
        const std::vector<Ref<BaseSymbol>> above(reel->symbols.begin(), found);

        symbol->Play("Win");
        GSManager::Play("Expand Fly");
        co_await PauseUnlessPressed(this, 0.5f);
        symbol->Play("Hide");
        const Ref<Meter> tile = topReelController->itemControllers.at(reelIndex - FIRST_EXPANDABLE_REEL);
        co_await flow().flights->Fly(symbol->sceneObject, tile->sceneObject, "",
                                     SymbolTable::Current().GetSprite(symbol->symbolIndex(), 0));
        // The glide tells how much of the whole has passed, while the positions are moved by
        // steps. Parts of 0.2, 0.5 and 1 give steps of 0.2, 0.3 and 0.5, together one row.
        float gone = 0;
        co_await Glide(this, 0.25f, [&](float part) {
            const float way = reel->layoutOffset.w * (part - std::exchange(gone, part));
            for (const auto& each : above) each->sceneObject->transform.position.y -= way;
        });
        reel->UpdateSymbolsTransform();
        // The strip still holds the shifted symbols, so the rows are filled from the answer's
        // deck. This happens before the release, so that the rows which open show the right
        // symbols at once.
        for (int row = reel->beginRow; row < reel->endRow; ++row)
            window().Replace({reelIndex, row}, window().data().deck->GetOriginalSymbol(reelIndex, row)->Clone());

        layout().Release(reelIndex);
        // A reel that was as high before has swallowed its symbol without growing, so there is no
        // sound and no pause.
        if (reel->RowCount() == oldHeights.at(reelIndex)) co_return;
        GSManager::Play("Reel Expand");
        topReelController->UpdateSideLineTexts();
        co_await PauseUnlessPressed(this, 0.7f);
    }

    Routine Rush(Ref<Blackboard> rush) {
        // A negative index means that no tile has set off this rush.
        if (const int tile = rush->GetValue<int>("topReelIdx"); tile >= 0)
            co_await topReelController->ShowFeatureTriggered({tile});
        const bool isPower = rush->GetValue<int>("rushType") == 1;
        const auto positions = rush->GetValue<BlackboardList>("addedH1Positions");
        const Ref<SceneObject> herd = isPower ? ChooseHerd(std::ssize(positions)) : rushAnimator;
        if (*Noted<bool>("isFreeSpin"))
            co_await flow().popups->Announce(std::to_string(positions.size()),
                                             MachineText(isPower ? "TILE_3" : "TILE_2"), MachineText("RUSH_DETAIL"));
        // The symbols stay dim until the herd has passed; the new elephants are put in over them
        // meanwhile.
        window().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("Dim"); });
        GSManager::Play(isPower ? "Super Rush Trigger" : "Rush Trigger");
        herd->SetActive(true);
        quake = Quake();
        co_await PauseUnlessPressed(this, 0.8f);

        // The elephants appear from right to left. A column without any takes its 0.15 seconds
        // too, so five columns last 0.75 seconds.
        for (int column = window().data().column - 1; column >= 0; --column) {
            for (Blackboard* const position : positions) {
                if (position->GetValue<int>("reel") != column) continue;
                // The answer counts rows from the first open one, so the reel's beginRow is added.
                // It counts after Expand has opened the reel.
                const int top = window().machine().GetReel(column).beginRow;
                window()
                    .Put({column, top + position->GetValue<int>("row")}, window().MakeSymbol(H1))
                    .Play("ChangeToH1");
            }
            co_await PauseUnlessPressed(this, 0.15f);
        }
        co_await PauseUnlessPressed(this, 0.6f);
        quake.Stop();
        herd->SetActive(false);
        topReelController->Undim();
        window().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("Undim"); });
    }

    // Once a spin, after its last rush.
    Routine Upgrade(int level) {
        // A rush that leaves the level alone needs no show.
        if (level == *ElephantLevel()) co_return;
        // The level is set before the symbols change, because EPAH1SymbolBehaviour reads it on
        // entry.
        ElephantLevel().Set(level);
        giant->SetActive(true);
        GSManager::Play("Elephant Walk");
        co_await PauseUnlessPressed(this, 2);
        giant->SetActive(false);
        co_await flow().popups->Announce(MachineText("TIMES", {level}), MachineText("UPGRADE"),
                                         MachineText("UPGRADE_DETAIL"));
        window().machine().VisitVisible([](BaseSymbol& symbol) {
            if (symbol.symbolIndex() != H1) return;
            symbol.Change(symbol.symbolInfo);  // it shows its level
            symbol.Apply();
            symbol.Play("UpgradeH1");
        });
    }

    Ref<SceneObject> ChooseHerd(int64_t elephants) const {
        // Five elephants or more get the greater herd in 70 of 100 cases, fewer in 30 of 100.
        // powerRushes needs two entries, the greater one second.
        const bool isGreat = Random::Value() < (elephants >= GREAT_RUSH ? 0.7f : 0.3f);
        return powerRushes.at(isGreat ? 1 : 0);
    }
    // The ground trembles for as long as they run.
    Routine Quake() {
        // The sound is a local of a routine that does not return by itself, so it lasts until
        // quake is stopped.
        const LoopedSound rumble("Elephant Rush Idle");
        for (;;) {
            co_await window().Shake(0.3f);
            co_await NextFrame();
        }
    }

    // The first elephant multiplies all that elephants pay.
    void ApplyLevel() const {
        // Goes down the first reel and gives the level to one elephant alone, then returns. At
        // level 1, or with no elephant there, nothing changes.
        const int level = *ElephantLevel();
        const BaseReel& reel = window().machine().GetReel(0);
        for (int row = reel.beginRow; level > 1 && row < reel.endRow; ++row) {
            if (window().SymbolAt({0, row}).symbolIndex() != H1) continue;
            const Shared<SymbolInfo> elephant = window().MakeSymbol(H1);
            elephant->multiplier = level;
            window().Put({0, row}, elephant);
            return;
        }
    }

    List<int> oldHeights;        // those that the reels had before the answer
    std::vector<int> trembling;  // tiles
    SoleRoutine quake;
};
DESCRIBE(EPACustomEventHandler, MachineFeature, FIELDS(topReelController, rushAnimator, powerRushes, giant))

// Won by scatters, by the tile above a full reel, or bought.
class EPAFreeSpins : public FreeSpins {
    OBJECT(EPAFreeSpins)

    Ref<EPATopReelController> topReelController;
    std::string caption = "FREE_SPINS";
    EPAFeature tile = EPAFeature::FreeGame;

    // The spins inside change the reels and set the level anew, at the latest to 1 when a turn
    // ends, so both are saved first. The level goes back before the reels do, because elephants
    // read it when they enter.
    Routine PlayBonus() override {
        const ReelStanding won(flow().baseReels);
        const int level = *ElephantLevel();
        co_await FreeSpins::PlayBonus();
        ElephantLevel().Set(level);
        won.Restore();
        topReelController->UpdateSideLineTexts();
    }
    void OnTurnEnd() override {
        FreeSpins::OnTurnEnd();
        // The tiles may be shown again in the next turn.
        isShown = false;
    }

protected:
    Routine Introduce(int count, int64_t multiplier) override {
        std::vector<int> won;
        for (const int place : SpinValue<List<int>>("featuresTriggeredIdxes"))
            if (topReelController->GetTopReelFeature(place) == tile) won.push_back(place);
        // Of several, the first shows them all.
        if (!won.empty() && !std::exchange(isShown, true)) co_await topReelController->ShowFeatureTriggered(won);
        // From here three cases lead on: without a tile of its kind, plain free spins use the
        // usual introduction; a tile that has won, or another kind of feature, gets its own
        // caption.
        topReelController->Undim();
        if (won.empty() && tile == EPAFeature::FreeGame) co_await FreeSpins::Introduce(count, multiplier);
        else
            co_await flow().popups->Announce(std::to_string(count), MachineText(caption, {count}), MachineText(detail));
        // The heights of the first spin are set before it begins, and the sound is left out if the
        // reels stand that way already.
        const auto heights = BonusValue<List<int>>("spins/0/rowCountPerReel");
        if (!std::ranges::equal(heights, flow().reels().data().visibleCounts)) GSManager::Play("Reel Expand");
        flow().reels().SetHeights(heights);
        topReelController->UpdateSideLineTexts();
        co_await PauseUnlessPressed(this, 0.8f);
    }

private:
    bool isShown = false;  // what has won it
};
DESCRIBE(EPAFreeSpins, FreeSpins, FIELDS(topReelController, caption, tile))

// It shows by how much the server lets elephants multiply.
class EPAH1SymbolBehaviour : public TableSymbolBehaviour {
    // The handler calls both operations by name through Play, so the names in its strings, here
    // and in the description have to agree.
    OBJECT(EPAH1SymbolBehaviour)

    void ChangeToH1() { Enter("Change"); }
    void UpgradeH1() { Enter("Upgrade"); }

protected:
    void OnEntry() override {
        const int level = *ElephantLevel();
        if (level > 1) look().text->SetText(MachineText("TIMES", {level}));
        // There are three sprites for the levels: 1 gives 0, 2 gives 1, and 3 or more give 2.
        SetSprite(std::clamp(level, 1, 3) - 1);
        TableSymbolBehaviour::OnEntry();
    }
};
DESCRIBE(EPAH1SymbolBehaviour, TableSymbolBehaviour, OPERATIONS(ChangeToH1, UpgradeH1))

// It keeps to itself that it multiplies until the reels have stopped.
class EPAWildSymbolBehaviour : public TableSymbolBehaviour {
    // The handler plays OnWildAction for wilds that multiply by at least 2, and the factor comes
    // from the symbol's own info.
    OBJECT(EPAWildSymbolBehaviour)

    void OnWildAction() {
        look().text->SetText(MachineText("WILD_TIMES", {symbol().symbolInfo->multiplier}));
        Enter("Multiply");
    }
};
DESCRIBE(EPAWildSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(OnWildAction))

// It names the jackpot that it brings, or any while it passes by.
class EPAJackpotSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(EPAJackpotSymbolBehaviour)

    int jackpotCount = 5;

protected:
    void OnEntry() override {
        // A jackpot that has been won comes first, then the one that this symbol already carries.
        // Without either, or with a number out of range, it draws one from 0 to 4 with the default
        // count.
        const Blackboard* const won = BonusUtils::GetBonusResponse(JACKPOT_BONUS_ID);
        int jackpot = won ? won->GetValue<int>("jackpotIndex") : CustomNumber("jackpot", -1);
        if (jackpot < 0 || jackpot >= jackpotCount) jackpot = Random::Range(0, jackpotCount);
        // Kept on the symbol, so that a later entry shows the same jackpot instead of drawing
        // another.
        symbol().symbolInfo->customData["jackpot"] = jackpot;  // also when the reels come back after free spins
        look().text->SetText(MachineText(fmt::format("JACKPOT_{}", jackpot)));
        TableSymbolBehaviour::OnEntry();
    }
};
DESCRIBE(EPAJackpotSymbolBehaviour, TableSymbolBehaviour, FIELDS(jackpotCount))

// One more sound where elephants alone win much.
class EPAWinSoundView : public ChannelBehaviour {
    OBJECT(EPAWinSoundView)

    int lowWinThreshold = 5;  // in bets; with 0 each win is enough
    std::string elephantWinSound2;

    EPAWinSoundView()
        : ChannelBehaviour(
              MachineEvents::SendWinEvent.name,
              {{"TotalWin", [this](const EventData& event) { OnWin(event.value.To<List<SymbolWin>>()); }}}) {}

private:
    void OnWin(const List<SymbolWin>& wins) const {
        int64_t credit = 0;
        for (const SymbolWin& win : wins)
            if (win.symbolIndex == H1) credit += win.earnCredit;
        const auto bet = BlackboardUtils::FindValue<int64_t>("./turn/totalBetCredit");
        // The threshold is tested first, so nothing is divided by 0. With a bet of 100 and a
        // threshold of 5, elephants that pay 499 give 99 and stay silent, while 500 gives 100 and
        // sounds.
        if (lowWinThreshold <= 0 || credit / lowWinThreshold >= bet) GSManager::Play(elephantWinSound2);
    }
};
DESCRIBE(EPAWinSoundView, ChannelBehaviour, FIELDS(lowWinThreshold, elephantWinSound2))

}

}
