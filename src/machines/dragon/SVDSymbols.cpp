/*
 * Shows the tall wild and the eggs on the reels. The wild hangs its picture on its lowest cell and
 * shifts it when the window cuts it. Both eggs share one course: DropSymbolWin shows the win
 * through Present, then Launch starts the flight, at once or, while canFlySymbol is false, on
 * RetryFly. A gold egg needs its pay, multiplier and jackpot on its own blackboard before that.
 * After the flight FlyTo sends an event, by which the bonus counts what has arrived.
 */
#include "core/random/WeightRandomGenerator.h"
#include "core/text/FormatUtility.h"
#include "machines/dragon/SVDBoard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::SVD {  // dragon

using namespace BlackboardUtils;

namespace {

constexpr int LANDING = 0, WINNING = 1, JACKPOT_LANDING = 2, JACKPOT_WINNING = 3;  // the cached objects
constexpr const char* DRAGON_SOUND = "Wild Stack Dragon Animation";

class SVDSymbolEventHandler : public DefaultSymbolEventHandler {
    OBJECT(SVDSymbolEventHandler)

    Blackboard* GetSymbolBlackboard() const { return Blackboard::Of(*sceneObject); }
    void ChangeSate(const std::string& stateName) { EnterState(stateName); }
};
DESCRIBE(SVDSymbolEventHandler, DefaultSymbolEventHandler, OPERATIONS(ChangeSate))

// Three cells, of which the lowest shows it. Where the window cuts it, it shows and wins in the part that is in view.
// It roars once, and only where two of them are.
class SVDWildTallSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(SVDWildTallSymbolBehaviour)

    Ref<SceneObject> plate;

    void LinkOriginWin() { ShowBorder(true); }
    void ShowInView() { MoveTo(symbol().row); }

    void StopBehaviour() override {
        // Undoes the shift that ShowInView or a cut position made.
        MoveTo(WHOLE_ROW);
        TableSymbolBehaviour::StopBehaviour();
    }

protected:
    void OnEntry() override {
        // Each entry allows one roar; PlayWinSound uses it up.
        needPlaySound = true;
        MoveTo(WHOLE_ROW);
        plate->SetActive(symbol().isPivot());
        Do({.hidesEffects = true, .picture = symbol().isPivot()});
    }
    void OnSkip() override {
        Do({.hidesEffects = true, .picture = symbol().isPivot(), .border = false});
        GSManager::Stop(DRAGON_SOUND);
    }
    // Whichever cell stops, the lowest one is told, because it has the picture. It may itself be
    // outside the window.
    void OnStopEffect() override { Ref(symbol().slotMachine->GetPivotSymbol(&symbol()))->Play("ShowInView"); }
    void OnWin() override {
        // The lowest cell shows the win for all three.
        if (!symbol().isPivot()) return;
        if (symbol().row == WHOLE_ROW) WinRegularSymbol();
        else WinSlicedSymbol(symbol().row);
    }

private:
    static constexpr int WHOLE_ROW = 2, SLICED = 0;  // of its lowest cell; the cached object

    void MoveTo(int row) const {
        constexpr float HALF_A_CELL = 70;
        // Centres the picture on the part in view. With the lowest cell in row 1, two cells are in
        // view and y is -70; in row 0 it is one cell and y is -140. Row 2 leaves it at 0.
        look().picture->sceneObject->transform.position.y = HALF_A_CELL * static_cast<float>(row - WHOLE_ROW);
    }

    void WinRegularSymbol() {
        Enter("Win");
        PlayWinSound();
    }
    void WinSlicedSymbol(int row) {
        constexpr const char* SLICES[] = {"Down", "Mid Down", "", "Mid Top", "Top"};
        // The index is the row of the lowest cell. Beyond 0 to 4 none of the three cells is in
        // view. The name for row 2 is empty because OnWin sends that row to WinRegularSymbol.
        if (row < 0 || row >= std::ssize(SLICES)) return;
        ShowPicture(false);
        Ref(ShowEffect(SLICED).Get<Animator>())->Play(SLICES[row]);
        // Rows 1 and 3 leave two cells in view and roar. Rows 0 and 4 leave one, with a distance
        // of 2, and stay silent.
        if (std::abs(row - WHOLE_ROW) == 1) PlayWinSound();
        needPlaySound = false;
    }
    void PlayWinSound() {
        if (std::exchange(needPlaySound, false)) GSManager::Play(DRAGON_SOUND);
    }

    bool needPlaySound = false;
};
DESCRIBE(SVDWildTallSymbolBehaviour, TableSymbolBehaviour, FIELDS(plate), OPERATIONS(LinkOriginWin, ShowInView))

// An egg leaves its reel when it has landed, and comes back to it to be collected: then it flies, as soon as it may.
template <class Base>
class Egg : public Base {
public:
    Egg() {
        // The base is a template parameter, so its members are found only through this->.
        this->states = {{.name = "Entry", .hidesEffects = true, .picture = true},
                        {.name = "Skip", .hidesEffects = true},
                        {.name = "Stop Effect", .picture = false, .effect = LANDING, .sound = "Scatter_Land"}};
    }

    void DeactivateCachingObject() { this->DisableAllCachedObjects(); }
    void ClearSymbolGraphics() { this->ShowPicture(false); }
    void Drop() { this->Do({.hidesEffects = true, .picture = false}); }
    void DropResult() { Drop(); }
    void DropSymbolWin() {
        Drop();
        // Has to come before the flight: for gold it works out the credit that Launch sends along.
        Present();
        shouldFly = true;
        if (CanFly()) OnFly();
    }
    void RetryFly() {
        // An egg that has flown has shouldFly cleared, so a second call does nothing.
        if (shouldFly) OnFly();
    }
    void OnFly() {
        // Set when the flight begins, not when it ends. FinishFlights reads it to skip the eggs
        // that are already on their way.
        SetOrCreateValue(GetSymbolBB(), "_finishedFly", true);
        Leave();
    }
    // Waits by itself until flying is allowed, and doesn't ask shouldFly.
    Routine Fly() {
        while (!CanFly()) co_await NextFrame();
        Leave();
    }

protected:
    virtual void Present() { this->ShowEffect(WINNING); }
    virtual void Launch() = 0;

    static bool CanFly() { return *Noted<bool>("canFlySymbol"); }
    void Leave() {
        shouldFly = false;
        Launch();
    }

    void OnEntry() override {
        Base::OnEntry();
        shouldFly = false;
        SetOrCreateValue(GetSymbolBB(), "_finishedFly", false);
    }
    Blackboard* GetSymbolBB() const { return Blackboard::Of(*this->symbol().sceneObject); }
    // Takes its strings by value, as it runs on after Launch has returned.
    Routine FlyTo(std::string target, std::string text, std::string arrival, int64_t worth) {
        co_await this->sceneObject->template GetAbove<MachineFlow>()->flights->Fly(
            this->sceneObject, GetAnimatorBB()->GetValue<Ref<SceneObject>>(target), std::move(text),
            this->look().picture->sprite);
        // Sent only after the flight, so the bonus books gold and lowers its counts when the egg
        // is seen to arrive.
        MachineEvents::SendContentUIEvent(std::move(arrival), worth);
    }

private:
    bool shouldFly = false;
};

// It is worth some bets, or a jackpot, whose colour it then has.
class SVDGoldEggSymbolBehaviour : public Egg<CoinSymbolBehaviour> {
    OBJECT(SVDGoldEggSymbolBehaviour)

    // Draws the coins of those that pass by, from a set for each size of the board.
    Ref<MultipleWeightRandomGenerator> goldEggProbabilityTable;

    void OnDrop() { Drop(); }
    void ResetSymbol() {
        ClearSymbolGraphics();
        SetOrCreateValue(GetSymbolBB(), "applyCoinValue", 0.0);
        if (CanFly()) Leave();
    }
    void OnResetSymbol() { ResetSymbol(); }
    void OnCheckEligibleJPIndex() {
        // An ordinary egg has jpIndex -1 and is never above the highest. If no jackpot can be won,
        // the highest is -1 too, and ShowJackpot then gives picture 0 and the plain worth of coin
        // 11.
        if (GetSymbolBB()->GetValue<int>("jpIndex") > HighestJackpot()) ShowJackpot(HighestJackpot());
    }

protected:
    int DrawCoinIndex() const override {
        const bool isRespinBonus = FindVariable<bool>(GetAnimatorBB(), "isRespinBonus").Or(false);
        // In the bonus the set follows the open rows: five rows are type 2 and draw from set 2.
        // Outside it set 0 is used, whatever the note still says.
        goldEggProbabilityTable->currentWeightsIndex = isRespinBonus ? *Noted<int>("respinExpandType") : 0;
        return goldEggProbabilityTable->TakeOne();
    }

    void OnEntry() override {
        Egg::OnEntry();
        // Coin 13 is jackpot 1. Coins below 12 give -1, for no jackpot.
        const int jackpotIndex = std::max(-1, coinIndex - FIRST_JACKPOT_COIN);
        SetOrCreateValue(GetSymbolBB(), "jpIndex", jackpotIndex);
        if (jackpotIndex >= 0) ShowJackpot(jackpotIndex);
    }

    void OnStopEffect() override {
        const int jackpotIndex = coinIndex - FIRST_JACKPOT_COIN;
        if (jackpotIndex < 0) return Egg::OnStopEffect();
        Do({.picture = false, .sound = "Jackpot Egg Land"});
        ShowOnPlate(JACKPOT_LANDING, jackpotIndex);
    }

    // Its pay, and then what the full rows make of that.
    void Present() override {
        // Price in the respins has written these values just before.
        const Blackboard& own = *GetSymbolBB();
        const double pay = own.GetValue<double>("applyCoinValue"), multiplier = own.GetValue<double>("coinMultiplier");
        isJackpot = own.GetValue<bool>("isJackpot");
        // A pay of 500 with multiplier 2 makes 1000. This goes to Book with the arrival, so it has
        // to follow the same product as Price.
        credit = multiplier > 1 || isJackpot ? pay * multiplier : pay;
        const int jackpotIndex = own.GetValue<int>("jpIndex");
        // Has to come before the win effect copies the picture. The flight later takes the same
        // one.
        SetSprite(isJackpot ? SpriteOfCoin(FIRST_JACKPOT_COIN + jackpotIndex) : 0);
        SceneObject& win = isJackpot ? ShowOnPlate(JACKPOT_WINNING, jackpotIndex) : ShowEffect(WINNING);
        Ref(win.Get<SpriteRenderer>())->sprite = look().picture->sprite;
        const auto write = [&](std::string_view name, std::string_view key, double value) {
            Ref(Ref(win.FindChild(name))->Get<SceneText>())->SetText(MachineText(key, {value}));
        };
        write("Amount Base", "VALUE_CREDIT_TEXT", pay);
        write("Text - Multiplier", "MULTIPLIER_CARD_TEXT", multiplier);
        write("Amount Multiplied", "VALUE_CREDIT_TEXT", credit);
        Ref(win.Get<Animator>())->SetBool("isMultiplierForJP", multiplier > 1);
        multiplying = multiplier > 1 ? Multiply() : Routine();
    }

    void Launch() override {
        const auto flown = Noted<int>("goldSymbolWinCollectCount");
        // Counts the gold eggs that have left. Collect sets it back to 0.
        flown.Set(*flown + 1);
        FlyOnceShown();
    }

private:
    // Until it shows the product.
    Routine Multiply() { co_await Seconds(1.1f); }
    Routine FlyOnceShown() {
        // The egg stays until its multiplied amount has been shown. Without a multiplier it leaves
        // at once.
        if (multiplying.IsRunning()) co_await multiplying;
        // For a jackpot the listener ignores this worth and only lowers its count; PayJackpot adds
        // the credit.
        const int64_t worth = std::llrint(credit);
        co_await FlyTo("tooltipCoinRectTransform", FormatUtility::SimpleNumberFormat(worth),
                       isJackpot ? JACKPOT_ARRIVED : GOLD_ARRIVED, worth);
    }

    SceneObject& ShowOnPlate(int effectId, int jackpotIndex) const {
        SceneObject& effect = ShowEffect(effectId);
        // Picture 0 is the plain egg, 1 to 4 are the jackpots and 5 to 8 their plates, so jackpot
        // 2 lies on 7.
        Ref(effect.Find("Plate")->Get<SpriteRenderer>())->sprite =
            symbol().symbolAssets()->GetSprite(Gold, PlateOfJackpot(jackpotIndex));
        return effect;
    }
    void ShowJackpot(int jackpotIndex) const {
        SetSprite(SpriteOfCoin(FIRST_JACKPOT_COIN + jackpotIndex));
        look().text->SetText(TextOfCoin(*this, FIRST_JACKPOT_COIN + jackpotIndex));
    }

    double credit = 0;
    bool isJackpot = false;
    SoleRoutine multiplying;
};
// The respins call such operations by these names as strings, as in Play("DropSymbolWin"), so a
// new name has to be changed in both places.
DESCRIBE(SVDGoldEggSymbolBehaviour, CoinSymbolBehaviour, FIELDS(goldEggProbabilityTable),
         OPERATIONS(Drop, OnDrop, DropResult, DropSymbolWin, RetryFly, OnFly, Fly, ResetSymbol, OnResetSymbol,
                    OnCheckEligibleJPIndex, ClearSymbolGraphics))

class SVDSilverEggSymbolBahaviour : public Egg<TableSymbolBehaviour> {
    OBJECT(SVDSilverEggSymbolBahaviour)

    void SetBlankState() { ShowPicture(false); }

protected:
    // A board that can't grow any more has no use for those that pass by.
    void OnEntry() override {
        Egg::OnEntry();
        // Catches the eggs that enter once all seven rows are open. BlankPassingSilver does the
        // same for those that were on the reels before.
        if (OpenRows() == RowCount) SetBlankState();
    }
    // The worth is 0 because a silver egg only lowers the count on the meter.
    void Launch() override { FlyTo("tooltipRectTransform", {}, SILVER_ARRIVED, 0); }
};
DESCRIBE(SVDSilverEggSymbolBahaviour, TableSymbolBehaviour,
         OPERATIONS(Drop, DropResult, DropSymbolWin, RetryFly, OnFly, Fly, SetBlankState, DeactivateCachingObject))

}

}
