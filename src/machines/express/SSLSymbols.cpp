/*
 * Draws symbols whose win and landing effects are taken from pools, and turns landed trains into
 * coins during the respins. The behaviours ask GetPooledObject for an effect, which the event
 * handler of the symbol keeps in a slot until it is replaced or the symbol is cleared or changed.
 * SSLRespins drives the trains by name through Play: first the transition, then ApplyCoin, and at
 * the payout WinCoin and ResetCoinAnimatorState. It also keeps the flag on the global blackboard
 * by which symbols enter dimmed.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/pools/PooledObject.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::SSL {  // express

using namespace BlackboardUtils;

namespace {

// Two slots let a train hold its coin while the transition effect still plays in the other one.
constexpr int EFFECT_SLOT = 0, COIN_SLOT = 1;

// The position in this list is the number handed to the symbol assets as the pool, so the order
// must match the order of the pools there.
enum PoolIndex {
    CommonWin,
    HOneWin,
    HTwoWin,
    WildWin,
    TrainWin,
    TrainLanding,
    ScatterWin,
    ScatterLanding,
    HiddenWin,
    HiddenLanding,
    TrainCoin,
    TrainTransform
};

Blackboard* AnchorBB() { return &*Ref(Blackboard::FindGlobal("Anchor_BB")); }

// Holds the effects that its symbol has taken from pools, one in each slot, until the symbol leaves.
class SSLSymbolEventHandler : public DefaultSymbolEventHandler {
    OBJECT(SSLSymbolEventHandler)

    struct Slot {
        Ref<SceneObject> object;
        int poolTag = -1;  // the pool that it came from

        // The slot is reset, tag included, before the object is given away, so it never points at
        // something already back in its pool. An object without a PooledObject has no pool to
        // return to and is destroyed.
        void Empty() {
            SceneObject* const held = std::exchange(*this, {}).object;
            if (PooledObject* const pooled = held ? held->Get<PooledObject>() : nullptr) pooled->ReturnToPool();
            else Destroy(held);
        }
    };
    std::array<Slot, 2> pooledCachingObjects;

    // The hidden object stays in its slot with its tag, so asking for the same pool later shows it
    // again without another trip to the pool.
    void Hide(int cachingId) const {
        if (SceneObject* const object = pooledCachingObjects.at(cachingId).object) object->SetActive(false);
    }
    void ClearPooledCachingObject() { std::ranges::for_each(pooledCachingObjects, &Slot::Empty); }

    // Without this and the same step in Change, an effect would stay on the anchor after its
    // symbol is gone and would not return to its pool.
    void Clear(Ref<Symbol> shown) override {
        DefaultSymbolEventHandler::Clear(shown);
        ClearPooledCachingObject();
    }
    void Change(Ref<Symbol> shown) override {
        DefaultSymbolEventHandler::Change(shown);
        ClearPooledCachingObject();
    }
};
DESCRIBE(SSLSymbolEventHandler, DefaultSymbolEventHandler)

namespace SSLSymbolGetPooledObject {

// The effect in a slot of a symbol, which begins anew. One of another pool that the slot has held goes back.
SceneObject& GetPooledObject(const SceneObject& targetSymbol, int cachingId, int poolId) {
    SSLSymbolEventHandler& handler = *Ref(targetSymbol.Get<SSLSymbolEventHandler>());
    SSLSymbolEventHandler::Slot& slot = handler.pooledCachingObjects.at(cachingId);
    // A slot that holds TrainLanding (5) and is asked for TrainWin (4) gives the old object back
    // and takes a new one. Asked for TrainLanding again, it keeps what it has. The tag of an empty
    // slot is -1, which no pool has.
    if (slot.poolTag != poolId) slot.Empty();
    if (!slot.object) {
        slot = {handler.symbol->symbolAssets()->GetPooledObject(poolId), poolId};
        slot.object->SetParent(&handler.symbol->anchor(), false);
    }
    // Switching it off first matters for a reused object that is still active: turning on what is
    // already on would not restart it.
    slot.object->SetActive(false);
    slot.object->SetActive(true);
    return *slot.object;
}

}

// Its effects come from pools and take the place of its picture. It is dimmed during the respins.
class SSLSymbolBehaviour : public TableSymbolBehaviour {
    // A symbol without a landing pool shows no pooled effect when it stops.
    OBJECT(SSLSymbolBehaviour)

    explicit SSLSymbolBehaviour(PoolIndex win = CommonWin, std::optional<PoolIndex> landing = {})
        : win(win), landing(landing) {}

    // Reads what SSLRespins::SetPlaying writes. Until that has been written the answer is false,
    // so symbols enter undimmed.
    static bool IsRespinFeature() { return FindVariable<bool>(AnchorBB(), "respinFeatureActive").Or(false); }
    void SetSymbolImageDimm(bool isDimOn) { Do({.dimmed = isDimOn}); }
    // ShowPooled has hidden the picture in favour of an effect, so the effect must go and the
    // picture come back before the animation can be seen. OnSkip does the same on its way to idle.
    void Expectation() {
        handler().Hide(EFFECT_SLOT);
        Do({.picture = true, .play = "Expect"});
    }

protected:
    void OnEntry() override {
        ShowPicture(true);
        SetSymbolImageDimm(IsRespinFeature());
    }
    void OnSkip() override {
        handler().Hide(EFFECT_SLOT);
        Do({.picture = true, .play = "Idle"});
    }
    void OnStopEffect() override {
        if (landing) ShowPooled(EFFECT_SLOT, *landing);
    }
    void OnWin() override { ShowPooled(EFFECT_SLOT, win); }

    SSLSymbolEventHandler& handler() const { return *Ref(eventHandler->Cast<SSLSymbolEventHandler>()); }
    SceneObject& ShowPooled(int slot, PoolIndex pool) const {
        ShowPicture(false);
        return SSLSymbolGetPooledObject::GetPooledObject(*symbol().sceneObject, slot, pool);
    }

private:
    const PoolIndex win;
    const std::optional<PoolIndex> landing;
};
DESCRIBE(SSLSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(Expectation))

#define POOLED_SYMBOL(name_, ...)                    \
    class name_ : public SSLSymbolBehaviour {        \
        OBJECT(name_)                                \
        name_() : SSLSymbolBehaviour(__VA_ARGS__) {} \
    };                                               \
    DESCRIBE(name_, SSLSymbolBehaviour)
POOLED_SYMBOL(SSLHighOneSymbolBehaviour, HOneWin)
POOLED_SYMBOL(SSLHighTwoSymbolBehaviour, HTwoWin)
POOLED_SYMBOL(SSLHiddenSymbolBehaviour, HiddenWin)
POOLED_SYMBOL(SSLWildSymbolBehaviour, WildWin)
POOLED_SYMBOL(SSLScatterSymbolBehaviour, ScatterWin, ScatterLanding)
#undef POOLED_SYMBOL

// It wins in front of its effect.
class SSLDefaultSymbolBehaviour : public SSLSymbolBehaviour {
    // Calls GetPooledObject directly and not ShowPooled, because ShowPooled would hide the picture
    // that is to play its own win.
    OBJECT(SSLDefaultSymbolBehaviour)

protected:
    void OnWin() override {
        SSLSymbolGetPooledObject::GetPooledObject(*symbol().sceneObject, EFFECT_SLOT, CommonWin);
        PlayAnimation("Win");
    }
};
DESCRIBE(SSLDefaultSymbolBehaviour, SSLSymbolBehaviour)

enum SpecialSymbolType { None, Coins, JP };

// It turns into the coin that its custom data "iconState" describes.
class SSLTrainSymbolBehaviour : public SSLSymbolBehaviour {
    OBJECT(SSLTrainSymbolBehaviour)

    SSLTrainSymbolBehaviour() : SSLSymbolBehaviour(TrainWin, TrainLanding) {}

    // Uses the slot of the landing effect, which thereby goes back to its pool.
    void TrainToCoinTransition() {
        GSManager::Play("Train To Coin Transition");
        ShowPooled(EFFECT_SLOT, TrainTransform);
    }
    void ApplyCoin() {
        // Without the data no coin is made and coinAnimator is not set here, though WinCoin and
        // ResetCoinAnimatorState rely on it. ApplyCoin therefore has to succeed before either of
        // them.
        const Value* const told = FindCustomData("iconState");
        if (!told) return Fault("missing icon state", "{}", Path());
        const auto state = told->To<Ref<Blackboard>>();
        const SceneObject& coin = ShowPooled(COIN_SLOT, TrainCoin);
        coinAnimator = coin.Get<Animator>();
        coinAnimator->SetInt("state", Appear);
        // The jackpots use their own index and a plain coin uses 4. A jpIndex of 2 gives setup 2
        // and the name JACKPOT_2; the type Coins gives setup 4 and no name, whatever jpIndex
        // holds.
        const int setup = state->GetValue<int>("iconType") == Coins ? COINS_SETUP : state->GetValue<int>("jpIndex");
        const auto textOf = [&](std::string_view name) { return Ref(Ref(coin.FindChild(name))->Get<SceneText>()); };
        textOf("Text")->SetText(MachineText("ICON_GOLD_AMOUNT", {state->GetValue<double>("value")}));
        textOf("Name")->SetText(setup == COINS_SETUP ? "" : MachineText(fmt::format("JACKPOT_{}", setup)));
        Ref(Ref(coin.FindChild("Name"))->Get<Animator>())->SetInt("setup", setup);
    }
    void WinCoin() {
        handler().Hide(EFFECT_SLOT);
        coinAnimator->SetInt("state", Win);
    }
    void ResetCoinAnimatorState() { coinAnimator->SetInt("state", Empty); }

protected:
    // Unlike the other symbols, a train enters undimmed even while the respins run.
    void OnEntry() override {
        ShowPicture(true);
        SetSymbolImageDimm(false);
    }
    void OnStopEffect() override {
        GSManager::Play("Train Symbol Land");
        SSLSymbolBehaviour::OnStopEffect();
    }
    void OnWin() override {
        GSManager::Play("Train Symbol Win");
        SSLSymbolBehaviour::OnWin();
    }

private:
    enum CoinStateAnimation { Empty = -1, Appear = 1, Win = 3 };
    static constexpr int COINS_SETUP = 4;  // those before it are the jackpots

    Ref<Animator> coinAnimator;
};
DESCRIBE(SSLTrainSymbolBehaviour, SSLSymbolBehaviour,
         OPERATIONS(TrainToCoinTransition, ApplyCoin, WinCoin, ResetCoinAnimatorState))

// Each train that lands turns into a coin.
class SSLRespins : public Respins {
    OBJECT(SSLRespins)

protected:
    Routine OnLanded(std::vector<Coin> coins) override {
        if (coins.empty()) co_return;
        // All trains begin the transition together, and the coins are put on in a second pass
        // after the pause, so that they appear together as well.
        for (const Coin& coin : coins) board->SymbolAt(coin.cell).Play("TrainToCoinTransition");
        co_await PauseUnlessPressed(this, 0.4f);
        for (const Coin& coin : coins) {
            BaseSymbol& train = board->SymbolAt(coin.cell);
            // The same name is used for each coin, so the next one writes over these values. A
            // train reads them in ApplyCoin, hence Play has to stay inside the loop.
            Blackboard* const state = GetOrCreateBlackboard(ContentBlackboard::Bonus(), "iconState");
            // A negative jackpot marks a plain coin. With jackpot -1 and credit 500 the type is
            // Coins and the text shows 500; with jackpot 2 the type is JP.
            SetOrCreateValue(state, "iconType", static_cast<int>(coin.jackpot < 0 ? Coins : JP));
            SetOrCreateValue(state, "value", static_cast<double>(coin.credit));
            SetOrCreateValue(state, "jpIndex", coin.jackpot);
            train.symbolInfo->customData = {{"iconState", Ref(state)}};
            train.Play("ApplyCoin");
        }
        co_await PauseUnlessPressed(this, 0.4f);
    }
    Routine OnPay(Coin coin) override {
        // One coin at a time is in its winning state: the one paid before is reset first. If there
        // is none, this is the first payment and the sound is played once for the whole series.
        if (lastPaid) lastPaid->Play("ResetCoinAnimatorState");
        else GSManager::Play("Train Symbol Win");  // the first of them
        lastPaid = &board->SymbolAt(coin.cell);
        lastPaid->Play("WinCoin");
        if (coin.jackpot >= 0) co_await jackpots->Present(coin.jackpot, coin.credit);
    }
    // Symbols look at the flag when they enter. Forgetting lastPaid makes the next payout count as
    // a first one again, and keeps it from resetting a symbol of earlier respins.
    void SetPlaying(bool isPlaying) override {
        Respins::SetPlaying(isPlaying);
        SetOrCreateValue(AnchorBB(), "respinFeatureActive", isPlaying);
        lastPaid = nullptr;
    }

private:
    Ref<BaseSymbol> lastPaid;
};
DESCRIBE(SSLRespins, Respins)

}

}
