/*
 * Runs the coin and bucks symbols of the reels and of the bonuses in which they land and pay. A
 * behaviour gets its value from the FHLSymbolCoinController beside it and shows a trail while it
 * falls and a landed look afterwards. FHLRespins calls the behaviours by operation name: it locks
 * or frames what has landed, then pays each coin, turning the wheel of a mystery symbol or rolling
 * a framed one up to its multiplied credit. Both sides share blackboard values: _isRespinIntro
 * holds trails back, isDeactivateCache decides whether a skip hides landed bucks, and frames holds
 * the frame of each cell.
 */
#include "core/random/WeightRandomGenerator.h"
#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/PrizeWheel.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::FHL {  // fireball

using namespace BlackboardUtils;

namespace {

constexpr int RESPIN_ROWS = 8;
constexpr int LANDED = 0, TRAIL = 1;  // the cached objects
const Color DARK{0.35f, 0.35f, 0.35f, 1};

// The place of a cell in the lists of a bonus.
int KeyOf(const BaseSymbol& symbol) { return symbol.row + symbol.column * RESPIN_ROWS; }
void Shake(const BaseSymbol& symbol) { Ref(symbol.slotMachine->Get<ReelWindow>())->Shake(); }

// Of the cell that a symbol stands on, on the board of the super bonus.
SceneObject& FrameOf(const BaseSymbol& symbol) {
    return *Blackboard::Of(*symbol.slotMachine->sceneObject)
                ->GetValue<List<Ref<SceneObject>>>("frames")
                .at(KeyOf(symbol));
}

// Gives the symbol of the behaviour beside it its value.
class FHLSymbolCoinController : public Component {
    OBJECT(FHLSymbolCoinController)

    std::vector<double> coinValues;  // in bets
    Ref<WeightRandomGeneratorBase> randomGenerator;
    std::vector<Color> coinTextList;  // the text's colour for each group
    Ref<SceneText> coinText;
    int coinIndex = 0;

    // Indexes up to 5 are group 0, 6 and above group 1. The result picks a text colour and, for
    // the final bucks, a sprite.
    static int CalCoinGroupIndex(int index) { return index > 5; }

    void Apply(const BaseSymbol& symbol) {
        // An index told for the symbol wins over chance. The text is also looked up here, which is
        // why Show and FHLCreditRolling need Apply to have run.
        const Value* const told = symbol.symbolInfo->customData.Find("index");
        coinIndex = told ? told->To<int>() : randomGenerator->TakeOne();
        coinText = Ref(symbol.Get<SymbolLook>())->text;
        Show();
    }
    void Show() const {
        // The cast turns a negative index into a huge one, so it too counts as unknown and leaves
        // the text empty.
        const bool isKnown = static_cast<size_t>(coinIndex) < coinValues.size();
        if (!isKnown) Log::Info("index : {}", coinIndex);
        coinText->SetText(isKnown ? CoinSymbolBehaviour::TextOf(coinValues[coinIndex]) : "");
        coinText->color = coinTextList.empty() ? Color() : coinTextList.at(CalCoinGroupIndex(coinIndex));
    }
};
DESCRIBE(FHLSymbolCoinController, Component, FIELDS(coinValues, randomGenerator, coinTextList))

class FHLCreditRolling : public Component {
    OBJECT(FHLCreditRolling)

    float time = 1;
    int64_t beforeCredit = 0, finalCredit = 0;

    // Adds each frame's share of the difference: with a time of 1, a difference of 100 and a frame
    // of 0.25 seconds give 25. A share below 1 is raised to 1, or a small difference might never
    // arrive, and min keeps the last step from overshooting. Without an increase the loop doesn't
    // run and the text stays.
    Routine OnCreditRolling() {
        const auto difference = static_cast<float>(finalCredit - beforeCredit);
        for (int64_t currentCredit = beforeCredit; currentCredit < finalCredit;) {
            co_await NextFrame();
            const auto step = static_cast<int64_t>(World::Current().clock.delta * difference / time);
            currentCredit = std::min(finalCredit, currentCredit + std::max<int64_t>(1, step));
            Ref(Get<FHLSymbolCoinController>())->coinText->SetText(FormatUtility::SimpleNumberFormat(currentCredit));
        }
    }
};
DESCRIBE(FHLCreditRolling, Component, FIELDS(time), OPERATIONS(OnCreditRolling))

// Draws a trail while it falls, goes dark when its reel stops on another symbol, and shakes the machine when it lands
// itself. Its landed look then takes its place.
class FHLLandingBehaviour : public TableSymbolBehaviour {
    OBJECT(FHLLandingBehaviour)

protected:
    void OnEntry() override {
        ShowPicture(true);
        // One that enters as its reel stops, and doesn't land, would burn on beside its cell.
        const bool isFalling = FindCustomData("credit") || symbol().reel->movement->IsSpinning();
        // A missing _isRespinIntro counts as true, so where nothing has set it, no trail shows.
        if (isFalling && !FindVariable<bool>("./customData/_isRespinIntro").Or(true)) ShowEffect(TRAIL);
    }
    void OnPrepareStop() override {
        Fire(TRAIL, "Disappear");
        // The trail ends either way, but only a symbol that its reel doesn't stop on goes dark and
        // loses its text.
        if (symbol().reel->ContainsSymbol(symbol().column, symbol().row)) return;
        look().picture->color = DARK;
        look().text->SetText({});
    }
    void OnSkip() override { Do({.hidesEffects = true, .picture = true}); }
    void OnWin() override {
        if (animator().IsActive()) ShowLanded();  // a skip has taken it away
        Fire(LANDED, "Win");
    }

    void ShowLanded() { Do({.picture = false, .effect = LANDED}); }
    void Land(const std::string& sound) {
        ShowLanded();
        Shake(symbol());
        GSManager::Play(sound);
    }
    // Nothing for an effect that doesn't show.
    void Fire(int effect, NameHash trigger) const {
        if (IsCached(effect)) Ref(GetCachedObject(effect)->Get<Animator>())->SetTrigger(trigger);
    }
    FHLSymbolCoinController& symbolCoinController() const { return *Ref(Get<FHLSymbolCoinController>()); }
};
DESCRIBE(FHLLandingBehaviour, TableSymbolBehaviour)

class FHLCoinBehaviour : public FHLLandingBehaviour {
    OBJECT(FHLCoinBehaviour)

    void ShowWorth() override { symbolCoinController().Show(); }

protected:
    void OnEntry() override {
        FHLLandingBehaviour::OnEntry();
        symbolCoinController().Apply(symbol());
    }
    void OnStopEffect() override { Land("Bucks Symbol Land"); }
};
DESCRIBE(FHLCoinBehaviour, FHLLandingBehaviour)

class FHLBucksBehaviour : public FHLCoinBehaviour {
    OBJECT(FHLBucksBehaviour)

    void ActivateFireBallSymbol() {
        symbolCoinController().Apply(symbol());
        ShowLanded();
    }
    void LockSymbol() { Fire(LANDED, "Fix"); }
    void Trigger() { Fire(LANDED, "Trigger"); }

protected:
    void OnSkip() override {
        // FHLRespins sets this to false while it plays, so a skip then leaves the landed look of
        // the bucks on the board.
        if (*Noted<bool>("isDeactivateCache")) FHLCoinBehaviour::OnSkip();
    }
};
DESCRIBE(FHLBucksBehaviour, FHLCoinBehaviour, OPERATIONS(ActivateFireBallSymbol, LockSymbol, Trigger))

class FHLSuperBonusBucksBehaviour : public FHLCoinBehaviour {
    OBJECT(FHLSuperBonusBucksBehaviour)

    void AddFrameMultiplier() {
        SceneObject& frame = FrameOf(symbol());
        frame.SetActive(true);
        Ref(frame.Get<Animator>())->SetTrigger("FireBall");
    }
};
DESCRIBE(FHLSuperBonusBucksBehaviour, FHLCoinBehaviour, OPERATIONS(AddFrameMultiplier))

class FHLSuperBonusFinalBucksBehaviour : public FHLLandingBehaviour {
    OBJECT(FHLSuperBonusFinalBucksBehaviour)

    void MultiplyCredit() {
        // Rolls from beforeCredit to finalCredit, which OnStopEffect has to have set. The rolling
        // isn't awaited here; OnPay leaves time for it.
        Ref(FrameOf(symbol()).Get<Animator>())->SetTrigger("Apply");
        Ref(Get<FHLCreditRolling>())->OnCreditRolling();
    }

protected:
    // Doesn't call the base, so no trail is lit: this symbol takes the place of one that has
    // already landed.
    void OnEntry() override {
        symbolCoinController().Apply(symbol());
        Do({.picture = true, .sprite = FHLSymbolCoinController::CalCoinGroupIndex(symbolCoinController().coinIndex)});
    }
    // Empty so that the base can't darken the symbol or clear its credit.
    void OnPrepareStop() override {}
    void OnWin() override {}
    void OnStopEffect() override {
        const int key = KeyOf(symbol());
        if (!FindValue<List<bool>>("./bonus/response/isActiveSpotList").at(key)) return;
        Shake(symbol());
        FHLCreditRolling& rolling = *Ref(Get<FHLCreditRolling>());
        rolling.beforeCredit = FindValue<List<int64_t>>("./bonus/response/finalBeforeCreditList").at(key);
        // A credit of 500 on a spot with multiplier 3 rolls from 500 to 1500.
        rolling.finalCredit = rolling.beforeCredit * FindValue<List<int>>("./bonus/response/multiplierList").at(key);
    }
};
DESCRIBE(FHLSuperBonusFinalBucksBehaviour, FHLLandingBehaviour, OPERATIONS(MultiplyCredit))

// Its value is the prize of a wheel.
class FHLMysteryBucksBehaviour : public FHLLandingBehaviour {
    OBJECT(FHLMysteryBucksBehaviour)

    Ref<PrizeWheel> wheel;
    std::vector<double> prizes;  // in bets

    Routine PlayWheel() {
        // Looks for the result of this cell; if there is none, prizeIndex keeps its last value, 0
        // at first. The index goes into texts unchecked, so prizes needs an entry for each value
        // that the response may hold.
        for (const Blackboard* const result : FindValue<BlackboardList>("./bonus/response/mysteryBucksResultList"))
            if (result->GetValue<int>("row") + result->GetValue<int>("col") * RESPIN_ROWS == KeyOf(symbol()))
                prizeIndex = result->GetValue<int>("value");
        std::vector<std::string> texts;
        for (const double prize : prizes) texts.push_back(CoinSymbolBehaviour::TextOf(prize));
        wheel->sceneObject->SetActive(true);
        wheel->SetPrizes(texts);
        GSManager::Play("Wheel Symbol On");
        co_await wheel->SpinTo(prizeIndex);
        GSManager::Play("Scatter_Land");
        look().text->SetText(texts[prizeIndex]);
        ShowLanded();
        co_await PauseUnlessPressed(this, 1);
    }
    void LockSymbol() { Fire(LANDED, "Fix"); }
    void Trigger() { Fire(LANDED, "Trigger"); }
    // The wheel leaves the foreground.
    void ChangeSortingGroup() { wheel->sceneObject->SetActive(false); }

protected:
    void OnStopEffect() override { Land("Wheel Symbol Land"); }
    void OnSkip() override { Do({.play = "Idle"}); }

private:
    int prizeIndex = 0;
};
DESCRIBE(FHLMysteryBucksBehaviour, FHLLandingBehaviour, FIELDS(wheel, prizes),
         OPERATIONS(LockSymbol, Trigger, PlayWheel, ChangeSortingGroup))

// Mystery bucks turn their wheel before they pay. In the super bonus, frames multiply what has landed in them.
class FHLRespins : public Respins {
    OBJECT(FHLRespins)

    Ref<SceneObject> frame;  // the template of the super bonus's frames
    int finalSymbol = 0;

    // The bucks that the machine opens with glow as if they had landed.
    Routine OnEnter() override {
        co_await Respins::OnEnter();
        // With a frame template this is the super bonus, and its bucks have no
        // ActivateFireBallSymbol to play.
        if (frame) co_return;
        for (const auto& bucks : flow().reels().FindShown(SymbolAttribute::Scatter2))
            bucks->Play("ActivateFireBallSymbol");
    }
    Routine BeforeSpin() override {
        Noted<bool>("_isRespinIntro").Set(false);
        co_return;
    }

protected:
    Routine OnLanded(std::vector<Coin> coins) override {
        // Still true only if neither a spin nor another landing has come since SetPlaying, so
        // these coins were there at the start: they get Trigger, later ones LockSymbol.
        const bool isFirst = *Noted<bool>("_isRespinIntro");
        Noted<bool>("_isRespinIntro").Set(false);
        bool hasFrames = false;
        for (const Coin& coin : coins) {
            BaseSymbol& symbol = board->SymbolAt(coin.cell);
            if (!IsMultiplied(symbol)) {
                symbol.Play(isFirst ? "Trigger" : "LockSymbol");
                continue;
            }
            SceneObject& made = Clone(*frame, frame->GetParent());
            made.SetWorldPosition(symbol.sceneObject->WorldPosition());
            const int multiplier = FindValue<List<int>>("./bonus/response/multiplierList").at(KeyOf(symbol));
            Ref(made.GetBelow<Label>(true))->SetText(MachineText("TIMES", {multiplier}));
            // Has to come before AddFrameMultiplier, which looks the frame up by the same key.
            frames.at(KeyOf(symbol)) = &made;
            symbol.Play("AddFrameMultiplier");
            hasFrames = true;
        }
        if (!hasFrames) co_return;
        GSManager::Play("Frame Land");
        co_await PauseUnlessPressed(this, 0.5f);
    }

    Routine OnPay(Coin coin) override {
        const Ref<BaseSymbol> symbol = &board->SymbolAt(coin.cell);
        // Asked before the frame, so a mystery symbol turns its wheel even on an active spot and
        // isn't replaced.
        if (const Ref mystery = symbol->sceneObject->GetBelow<FHLMysteryBucksBehaviour>()) {
            co_await mystery->PlayWheel();
            mystery->ChangeSortingGroup();
        } else if (IsMultiplied(*symbol)) {
            board->Replace(coin.cell, board->MakeSymbol(finalSymbol, coin.coin));
            // Stop Effect sets the credits that MultiplyCredit rolls, so the order of the two
            // matters. The pause of 1.1 seconds covers the default rolling time of 1 second; a
            // longer time there needs a longer pause here.
            symbol->Play("Stop Effect");
            symbol->Play("MultiplyCredit");
            GSManager::Play("Frame Multiply");
            co_await PauseUnlessPressed(this, 1.1f);
        }
        symbol->Play("Win");
    }

    void SetPlaying(bool isPlaying) override {
        Respins::SetPlaying(isPlaying);
        Noted<bool>("isDeactivateCache").Set(!isPlaying);
        Noted<bool>("_isRespinIntro").Set(true);  // no trails until reels spin
        if (!frame) return;
        // Starting and ending both remove the old frames and begin an empty list. With 5 columns
        // it has 40 entries, for keys 0 to 39.
        for (const auto& made : frames) Destroy(made.Get());
        frames = List(std::vector<Ref<SceneObject>>(board->data().column * RESPIN_ROWS));
        SetOrCreateValue(Blackboard::Of(*board->sceneObject), "frames", frames);
    }

private:
    bool IsMultiplied(const BaseSymbol& symbol) const {
        // Without a frame template the response isn't asked at all, so ordinary respins need no
        // isActiveSpotList.
        return frame && FindValue<List<bool>>("./bonus/response/isActiveSpotList").at(KeyOf(symbol));
    }

    List<Ref<SceneObject>> frames;
};
DESCRIBE(FHLRespins, Respins, FIELDS(frame, finalSymbol))

}

}
