/*
 * Plays the cart bonus from an answer that holds, for each cart, what every vault gives it. In
 * each step FillVaults matches carts to vaults by vaultIndex and books the prizes, MoveTrain rolls
 * the carts below those vaults and raises their vaultIndex, and Unload then shows what was booked.
 * The order matters, since the match holds only before the move. Carts come from a pool, and the
 * head is hung on the end again while more are to come. After the last step the credit is added,
 * the total shown and the carts returned.
 */
#include "core/pools/PooledObject.h"
#include "core/random/RandomUtils.h"
#include "machines/mine/GNGCarts.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/BonusController.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::GNG {  // mine

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

// What a vault shows while no cart is about to reach it. Prizes are in bets.
struct Teaser {
    VaultInfo prize;
    int weight;
};
// One row for each vault, in the order of vaultList, so a fourth vault would need a fourth row.
// Weights count only within their row: those of the first add up to 1668, of which a prize of one
// bet has 1000.
const std::vector<Teaser> TEASERS[] = {
    {{{Mini, 0}, 10},
     {{Minor, 0}, 5},
     {{Major, 0}, 3},
     {{Prize, 1}, 1000},
     {{Prize, 2}, 500},
     {{Prize, 3}, 100},
     {{Prize, 5}, 50}},
    {{{Major, 0}, 2},
     {{Grand, 0}, 1},
     {{Prize, 1}, 5000},
     {{Prize, 2}, 1000},
     {{Prize, 4}, 75},
     {{Prize, 5}, 20},
     {{Prize, 6}, 15},
     {{Prize, 8}, 10},
     {{Prize, 10}, 5}},
    {{{Multiplier, 1}, 200}, {{Multiplier, 2}, 110}, {{Multiplier, 3}, 10}, {{Multiplier, 5}, 3}}};

// Turns bets into credits: a Prize of 5 at a bet of 200 becomes 1000. A multiplier is a bare
// factor and must stay as it is, since carts multiply their credit by it.
VaultInfo AtTheBet(VaultInfo prize) {
    if (prize.prizeType != Multiplier) prize.prizeValue *= FindValue<int64_t>("./betCredit");
    return prize;
}

// A train of carts rolls past three vaults. The first two drop a prize or a jackpot into each cart, the third
// multiplies it.
class GNGBonusGameController : public BonusController {
    OBJECT(GNGBonusGameController)

    Ref<SceneObject> panel, parentCart;
    std::vector<Ref<SceneObject>> targetCartPositionList;  // before the first vault, below each, and two after them
    std::vector<Ref<GNGVaultController>> vaultList;
    Ref<ObjectPool> cartPool;
    Ref<JackpotBonus> jackpots;

    Routine PlayBonus() override {
        LoadBonusData();
        co_await ActivatingBonus();
        InitialBonus();
        co_await RollTrain();
        SendContentUIEvent("ProgressionReset");
        SendContentUIEvent("StopBonusBGM");
        const int64_t earned = FindValue<int64_t>("./bonus/earnCredit");
        co_await flow().popups->ShowTotal();
        SendContentUIEvent("BonusGameOutro");
        GSManager::Play("Bonus Game Transition");
        Reset();
        SendWinEvent("BonusGamePay", earned);
    }

protected:
    void Reset() override {
        // From the end, as each cart hangs on the one ahead of it.
        for (; !cartList.empty(); cartList.pop_back()) cartList.back()->ReturnToPool();
        panel->SetActive(false);
    }

private:
    // The head is taken off at index 5, and with seven carts the new one then starts at 5 - 7 =
    // -2, just before a move. With fewer than six it would start at 0 or beyond, and that move
    // would carry it past the first vault before FillVaults sees it.
    static constexpr int MAX_CART_COUNT_ON_SCENE = 7;
    static constexpr float MOVE_SECONDS = 1.1f, HASTE = 4;  // times as fast, once the player has pressed

    using BonusStep = std::vector<VaultInfo>;  // of one cart, by vault
    // What the carts take in one step of the train.
    struct Haul {
        // Filled in pairs with the vaults; jackpots has entries only for those carts that get one.
        std::vector<Ref<GNGCartController>> carts;
        std::vector<Ref<GNGVaultController>> vaults;
        std::vector<Ref<Blackboard>> jackpots;
    };

    int countCart() const { return static_cast<int>(stepList.size()); }
    int countVault() const { return static_cast<int>(vaultList.size()); }

    void LoadBonusData() {
        stepList.clear();
        gained = 0;
        for (const Blackboard* const entry : BonusValue<BlackboardList>("stepList")) {
            BonusStep& step = stepList.emplace_back();
            for (const Blackboard* const vault : entry->GetValue<BlackboardList>("vaultTypeList"))
                step.push_back(AtTheBet({vault->GetValue<int>("prizeType"), vault->GetValue<int64_t>("prizeValue")}));
        }
        // Checked before anything is shown, as cartIndex is looked up in stepList later, and
        // MoveTrain needs a cart at the front.
        if (stepList.empty() || BonusValue<int>("countCart") != countCart())
            throw std::runtime_error("the steps of the answer aren't those of its carts");
    }

    Routine ActivatingBonus() {
        SendContentUIEvent("ProgressionWin");
        SendWinEvent("BonusGameAwarded");
        GSManager::Play("Scatter_Land");
        co_await PauseUnlessPressed(this, 2);
        co_await flow().popups->Announce(std::to_string(countCart()), MachineText("CARTS"),
                                         MachineText("CARTS_DETAIL"));
        SendContentUIEvent("BonusGameIntro");
        GSManager::Play("Bonus Game Transition");
        panel->SetActive(true);
    }

    void InitialBonus() {
        // Couple raises indexCart, so the loop has no step of its own. Of 10 carts 7 are placed
        // here, and 3 come through RemoveMainCart.
        for (indexCart = 0; indexCart < std::min(countCart(), MAX_CART_COUNT_ON_SCENE);)
            Couple(*Ref(cartPool->GetObject(true)->Get<GNGCartController>()));
        for (int vault = 0; vault < countVault(); ++vault) SetRandomValueAtVault(vault, true);
    }

    // Puts the cart one stop behind the last, so the first seven get 0, -1 and so on to -6. Below
    // 0 it is still on its way to the first vault.
    void Couple(GNGCartController& cart) {
        const Ref<GNGCartController> last = cartList.empty() ? nullptr : cartList.back();
        cart.InitialCart(last ? *last->parentChildCart : *parentCart, last ? last->vaultIndex - 1 : 0, indexCart++);
        if (last) last->childCart = &cart;
        cartList.emplace_back(&cart);
    }

    // It comes again at the end of the train while carts are still to come.
    void RemoveMainCart() {
        const Ref<GNGCartController> head = cartList.front();
        cartList.erase(cartList.begin());
        // The next cart must leave the head before Couple hangs the head on the end, or the train
        // would hang on itself in a ring.
        if (!cartList.empty()) cartList.front()->sceneObject->SetParent(parentCart);
        if (indexCart < countCart()) Couple(*head);
        else head->ReturnToPool();
    }

    void SetRandomValueAtVault(int vault, bool initial) const {
        std::vector<int> weights;
        for (const Teaser& teaser : TEASERS[vault]) weights.push_back(teaser.weight);
        const int drawn = RandomUtils::WeightRandom(*RandomUtils::GetAccumulatedWeightList(weights));
        vaultList[vault]->UpdateValue(AtTheBet(TEASERS[vault][drawn].prize), initial, Empty);
    }

    Routine RollTrain() {
        GSManager::Play("Vox Bonus Game Entrance");
        SendContentUIEvent("PlayBonusBGM");
        co_await Seconds(1);
        const Patience patience;
        // Cart i meets vault v in step i + v. With three vaults, 10 carts take 12 steps, the last
        // of them for the last cart at the third vault.
        for (int step = 0; step + 1 < countCart() + countVault(); ++step) {
            const Haul haul = FillVaults();
            // Speaks in steps 3, 6 and 9 of every ten: step 13 plays "Vox Cart 3" again, while 10
            // and 12 are silent.
            if (step % 10 != 0 && step % 10 % 3 == 0) GSManager::Play(fmt::format("Vox Cart {}", step % 10));
            co_await MoveTrain(patience);
            co_await Unload(haul, patience);
        }
        // The last cart is now below the third vault, at index 3. This move and the next take it
        // to 4 and 5, the end of the position list.
        co_await MoveTrain(patience);
        MoveTrain({});  // out of sight, while the total comes
        BonusUtils::AddBonusEarnCredit(BonusValue<int64_t>("earnCredit") + gained);
        UpdateTurnCredit(true);  // it is the total that counts
        GSManager::Play("Coin_Count_End");
        co_await PauseUnlessPressed(this, 1);
    }

    // Each vault shows what it gives the cart that comes next, or a teaser.
    Haul FillVaults() {
        Haul haul;
        // From the last vault back, so that the cart ahead calls TakeNext first. Over the steps
        // the jackpots are thus taken cart by cart, and for each cart vault by vault.
        for (int vault = countVault() - 1; vault >= 0; --vault) {
            const auto found = std::ranges::find(cartList, vault, [](const auto& cart) { return cart->vaultIndex; });
            if (found == cartList.end()) SetRandomValueAtVault(vault, false);
            else Give(**found, haul);
        }
        return haul;
    }

    void Give(GNGCartController& cart, Haul& haul) {
        const BonusStep& step = stepList.at(cart.cartIndex);
        const Ref<GNGVaultController> vault = vaultList[cart.vaultIndex];
        VaultInfo prize = step.at(cart.vaultIndex);
        // A factor of 1 leaves the credit as it is, so the vault shows it, but the cart stays out
        // of the haul and no doors open for it.
        if (prize.IsBlank()) return vault->UpdateValue(prize, false, Empty);
        if (prize.IsJackpot()) {
            // The server's credit has the cart's multiplier in it, which is still to come, and is told with the total.
            const int64_t multiplier = step.at(countVault() - 1).prizeValue;
            const Ref<Blackboard> result = haul.jackpots.emplace_back(jackpots->TakeNext());
            const auto credit = result->GetValue<int64_t>("earnCredit");
            // With a credit of 3000 and a multiplier of 3, the cart gets 1000 now, and 2000 goes
            // to laterCredit and gained. A remainder falls to the later part: 1000 by 3 gives 333
            // and 667. With a multiplier of 0, which can't divide, all of it is later.
            prize.prizeValue = multiplier == 0 ? 0 : credit / multiplier;
            SetOrCreateValue(result, "earnCredit", prize.prizeValue);
            SetOrCreateValue(result, "laterCredit", credit - prize.prizeValue);
            gained += credit - prize.prizeValue;
        }
        vault->UpdateValue(prize, false, cart.UpdateValue(prize));
        haul.carts.emplace_back(&cart);
        haul.vaults.push_back(vault);
    }

    // Patience comes by value because one call passes a temporary and isn't awaited; the routine
    // needs its own copy.
    Routine MoveTrain(Patience patience) {
        if (cartList.front()->vaultIndex + 1 >= std::ssize(targetCartPositionList)) RemoveMainCart();
        const int stop = cartList.front()->vaultIndex;
        // The animator and the wait share one pace, so they stay in step: in haste a move takes
        // 1.1 / 4 = 0.275 seconds.
        const float pace = patience.IsOver() ? HASTE : 1;
        cartList.front()->animator->speed = pace;
        cartList.front()->Move(targetCartPositionList.at(stop), targetCartPositionList.at(stop + 1));
        GSManager::Play("Cart Move");
        co_await Seconds(MOVE_SECONDS / pace);
    }

    Routine Unload(Haul haul, Patience patience) {
        if (haul.carts.empty()) co_return;
        for (const auto& vault : haul.vaults) vault->DroppedGold();
        co_await patience.Pause(this, 0.6f, 0.4f);
        for (const auto& cart : haul.carts) cart->UpdateCart();
        GSManager::Play("Gold Fall");
        co_await patience.Pause(this, 0.3f, 0.2f);
        // One after another; their show stands in for the closing pause.
        for (const auto& result : haul.jackpots) co_await jackpots->Pay(result);
        if (haul.jackpots.empty()) co_await patience.Pause(this, 0.7f);
    }

    std::vector<BonusStep> stepList;
    std::vector<Ref<GNGCartController>> cartList;  // from the head
    int indexCart = 0;                             // of the next one to come
    int64_t gained = 0;                            // by jackpots that multipliers have raised
};
DESCRIBE(GNGBonusGameController, BonusController,
         FIELDS(panel, parentCart, targetCartPositionList, vaultList, cartPool, jackpots))

}

}
