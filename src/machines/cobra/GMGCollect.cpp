/*
 * Shows and pays the collect bonus. When the result arrives, the strips are edited so that the
 * symbols to be collected land with the right coins. The bonus then takes the same list step by
 * step: a symbol plays its win, its pay and that of others fly to the win spot, the credit is
 * booked, and the symbols above drop by one. Steps must run one after the other in the server's
 * order, since each drop changes the rows that later ones name. At the end the resulting symbols
 * are written to the deck.
 */
#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "machines/cobra/GMGCommonUtils.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/engine/symbols/SymbolJackpotCoin.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/DeckEdits.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Flights.h"
#include "ui/effects/WeightControllers.h"

namespace ZaruDovido::Slot::GMG {  // cobra

using namespace BlackboardUtils;
using namespace GMGCommonUtils;
using namespace MachineEvents;

namespace {

// Its values count in parts of the bet, and each type of cash symbol has three pictures of jackpots.
class GMGSymbolJackpotCoinDouble : public SymbolJackpotCoinBase {
    OBJECT(GMGSymbolJackpotCoinDouble)

    std::vector<double> coinValues;

protected:
    // The product is rounded to a whole credit at the end: a bet of 1000 with a value of 1.5 gives
    // 1500 / 25 = 60. An index past the list gives 0, and so does a negative one, which is huge as
    // size_t.
    int64_t GetCoinValue(int64_t betCredit) const override {
        const size_t index = coinIndex();
        return index < coinValues.size() ? std::llrint(betCredit * coinValues[index] / BASE_WAGER) : 0;
    }
    // Type 1 with a base index of 2 gives 2 + 3 = 5. The cap keeps the index within the list.
    int GetJackpotSpriteIndex() const override {
        const int index = SymbolJackpotCoinBase::GetJackpotSpriteIndex() + 3 * *Noted<int>("cashSymbolType");
        return std::min(index, static_cast<int>(jackpotSprites.size()) - 1);
    }
};
DESCRIBE(GMGSymbolJackpotCoinDouble, SymbolJackpotCoinBase, FIELDS(coinValues))

// Lets the symbols that will be collected land with the server's coins. The reels undo that with their next spin.
class GMGUpdateSymbolJackpotIndexController : public MachineFeature {
    OBJECT(GMGUpdateSymbolJackpotIndexController)

    Routine OnResult() override {
        // The list is empty when the spin has no collect bonus, and then no strip is edited.
        symbolList = GetCollectSymbols();
        for (int reel = 0; reel < flow().reels().data().column; ++reel) UpdateSymbolJackpotIndex(reel);
        co_return;
    }

private:
    // A later one of a reel is named by the row that it has once those before it are gone.
    void UpdateSymbolJackpotIndex(int reelIndex) const {
        // The stop is the strip's place for row 0. Three symbols that all name row 2 are edited at
        // stop + 2, stop + 1 and stop, and two that name row 0 at stop and stop - 1, which is
        // above the window.
        std::optional<int> row;
        for (const CollectSymbolInfo& symbol : symbolList) {
            if (symbol.position.column != reelIndex) continue;
            row = row ? *row - 1 : symbol.position.row;
            const int stop = SpinValue<List<int>>("result/reelOutputList").at(reelIndex);
            ReplaceReelStripWithCustomData(reelIndex, stop + *row, "index", symbol.symbolMultiplierIndex, true);
        }
    }

    std::vector<CollectSymbolInfo> symbolList;
};
DESCRIBE(GMGUpdateSymbolJackpotIndexController, MachineFeature)

// On what shows a symbol. That slides to the place of another one, and its clip has the symbol itself follow at the
// end.
class GMGSymbolRestotePosition : public Component {
    OBJECT(GMGSymbolRestotePosition)

    Ref<SceneObject> baseSymbolTransform;

    // The target's position is saved before anything moves, because the symbol there may be
    // sliding away as well.
    void Fly(Ref<SceneObject> to) {
        way().from = baseSymbolTransform;
        way().to = to;
        SaveTargetPosition();
        Ref(Get<Animator>())->SetTrigger("Fly");
    }
    void SaveTargetPosition() { targetPosition = way().to->WorldPosition(); }
    // Moves the symbol itself to the saved place, then takes back the offset of what shows it,
    // which would otherwise add the same way a second time.
    void Restore() {
        way().from = way().to = nullptr;
        baseSymbolTransform->SetWorldPosition(targetPosition);
        sceneObject->transform.position = {};
    }
    // True from Fly until Restore. DropInto waits for this, so the clip has to call Restore, or
    // the bonus doesn't go on.
    bool IsFlying() const { return way().to; }

private:
    DirectionalWeightPositionController& way() const { return *Ref(Get<DirectionalWeightPositionController>()); }

    Vector3 targetPosition;
};
DESCRIBE(GMGSymbolRestotePosition, Component, FIELDS(baseSymbolTransform), OPERATIONS(SaveTargetPosition, Restore))

// Each collected symbol sends its pay and that of others to the bar, and those above it drop into its cell.
class GMGCollectCoinController : public MachineFeature {
    OBJECT(GMGCollectCoinController)

    Ref<FlightPool> headFlyPool, tailFlyPool;
    Ref<JackpotBonus> jackpots;

    Routine PlayBonus() override {
        const std::vector<CollectSymbolInfo> stepList = GetCollectSymbols();
        // Leaves before the music is muted, so that each mute has its unmute.
        if (stepList.empty()) co_return;
        SendContentEvent("OnBGMSoundMute");
        {
            // The block ends the scene and the loop before the closing sound plays.
            const SoundScene scene("Content_Expectation");
            const LoopedSound loop("Collect Loop");
            const Patience patience;
            for (const CollectSymbolInfo& step : stepList) co_await Collect(step, patience);
        }
        GSManager::Play("Collect loop End");
        WriteNewDeck();
        SendContentEvent("OnBGMSoundUnMute");
    }

private:
    static constexpr int COIN_SYMBOL = 13, JACKPOT_COUNT = 4;

    // A head's own pay is booked in CollectHead, any other symbol's with the tails. With 5 of its
    // own and tails of 2 and 3, a head books 5 and then 5, another symbol 10 at once.
    Routine Collect(CollectSymbolInfo step, Patience patience) {
        const Ref<BaseSymbol> symbol = &flow().reels().SymbolAt(step.position);
        const bool isHead = symbol->symbolIndex() == COIN_SYMBOL;
        symbol->Play("Win");
        co_await patience.Pause(this, 1, 0.2f);
        symbol->Play("Fake Disable");
        if (isHead) co_await CollectHead(step, patience);

        std::vector<AdditionalSymbolInfo> tails = step.additionalSymbolPay;
        if (!isHead) tails.insert(tails.begin(), {step.position, step.betMultiplier});
        if (!tails.empty()) GSManager::Play("Coin Fly");
        std::vector<Routine> flights;
        int multiplier = 0;
        for (const AdditionalSymbolInfo& tail : tails) {
            flights.push_back(Fly(*tailFlyPool, tail.position, TextOf(tail.betMultiplier), patience));
            multiplier += tail.betMultiplier;
            co_await patience.Pause(this, 0.2f);
        }
        // All flights have looked up their start cells by now, so the rows may shift while the
        // coins are still on their way. The credit waits for the last of them.
        co_await DropInto(step.position);
        co_await AwaitAll(this, flights);
        Claim(multiplier);
        co_await patience.Pause(this, 0.5f);
    }

    Routine CollectHead(CollectSymbolInfo step, Patience patience) {
        const bool isJackpot = step.type >= 0 && step.type < JACKPOT_COUNT;
        GSManager::Play("Snakehead fly");
        co_await Fly(*headFlyPool, step.position,
                     isJackpot ? MachineText(fmt::format("JACKPOT_{}", step.type)) : TextOf(step.betMultiplier),
                     patience);
        Claim(step.betMultiplier);
        // The jackpot comes on top of the multiplier, and is the next in line, not one looked up
        // by type.
        if (isJackpot) co_await jackpots->Pay(jackpots->TakeNext());
    }

    static void Claim(int multiplier) {
        ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Bonus(), PayOf(multiplier));
        UpdateTurnCredit(true);
    }
    // Multiplies first, as the division drops the remainder: a bet of 30 with 5 gives 150 / 25 =
    // 6, where dividing first would give 5.
    static int64_t PayOf(int multiplier) { return FindValue<int64_t>("./betCredit") * multiplier / BASE_WAGER; }
    static std::string TextOf(int multiplier) { return MachineText("TOOLTIP_ELIGIBLE_TEXT", {PayOf(multiplier)}); }
    Routine Fly(FlightPool& pool, Cell from, std::string text, Patience patience) const {
        return pool.Fly(flow().reels().SymbolAt(from).sceneObject, flow().winSpot, std::move(text), nullptr, patience);
    }

    Routine DropInto(Cell cell) {
        const Ref<BaseReel> reel = &flow().reels().ReelAt(cell);
        reel->PushFrontSymbol();
        // The place of the collected symbol, counted from the top with the buffer and the symbol
        // just pushed: row 2 with a buffer of 1 gives 4. Places 0 to 3 then each slide to the next
        // one.
        const int collected = cell.row + reel->topBuffer + 1;
        const auto slider = [&](int place) {
            return Ref(reel->symbols.at(place)->sceneObject->GetBelow<GMGSymbolRestotePosition>());
        };
        for (int place = 0; place < collected; ++place) slider(place)->Fly(reel->symbols.at(place + 1)->sceneObject);
        while (slider(0)->IsFlying()) co_await NextFrame();
        // The list may change now that the slides are over, since the sliders are found by their
        // place in it.
        reel->RemoveSymbols(cell.row, 1);
        reel->UpdateSymbolsTransform();
        GSManager::Play("Reel_Stop_1");
    }

    // The outer list holds rows and the inner ones columns, so the second number of the first row
    // goes to column 1, row 0.
    void WriteNewDeck() const {
        const auto rows = BonusValue<BlackboardList>("newFinalOutputList");
        for (int row = 0; row < std::ssize(rows); ++row)
            for (int column = 0; const int symbol : InnerList(rows[row]))
                DeckEdits::SetDeckSymbol(flow().reels().machine().slotIndex, {column++, row}, symbol);
    }
};
DESCRIBE(GMGCollectCoinController, MachineFeature, FIELDS(headFlyPool, tailFlyPool, jackpots))

}

}
