#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "ui/effects/WeightControllers.h"

namespace ZaruDovido::Slot::GNG {  // mine

enum BonusPrizeType { Mini, Minor, Major, Grand, Prize, Multiplier };
enum CartStage { Empty, Gold, GoldGems, GoldGemsDiamond };

// What a vault gives a cart: a credit, or the factor of a multiplier.
struct VaultInfo {
    int prizeType;
    int64_t prizeValue;

    bool IsJackpot() const { return prizeType >= Mini && prizeType <= Grand; }
    bool IsBlank() const { return prizeType == Multiplier && prizeValue == 1; }
};

// Rolls a label from one credit to another.
class GNGEarnCreditTransition : public Component {
    OBJECT(GNGEarnCreditTransition)

    // Forced, it shows the target at once. The format is a key of the machine's texts.
    void Reset(Ref<Label> creditText, std::string formatString, int64_t newPrev, int64_t newTarget, float refreshTime,
               bool isForce);
};

// One cart of the train. The next one hangs behind it, and moves with it.
class GNGCartController : public Component {
    OBJECT(GNGCartController)

    Ref<Animator> animator, body, load;  // for its way, its rattling, and what is in it
    Ref<Image> side;
    std::vector<Ref<Picture>> looks;  // of its side, any of which it has
    Ref<Label> textAmount;
    Ref<SceneObject> parentChildCart;
    Ref<GNGCartController> childCart;
    int vaultIndex = 0;  // its stop on the track: it comes to that vault next
    int cartIndex = 0;

    void InitialCart(SceneObject& parent, int itsVaultIndex, int itsCartIndex);
    // Takes what its next vault gives, unseen until UpdateCart. Returns how full it then is.
    CartStage UpdateValue(VaultInfo prize);
    void UpdateCart() const;
    void SetCreditValue();
    // With all behind it.
    void Move(Ref<SceneObject> from, Ref<SceneObject> to);
    void EndMove();
    void ReturnToPool();

private:
    void VisualMove();
    DirectionalWeightPositionController& directionalPosition() const;
    Routine PlayCreditUp();

    int64_t earnCredit = 0, currentEarnCredit = 0;
    CartStage stageGold = Empty;
};

// Shows what it gives, and drops that into the cart below it.
class GNGVaultController : public Component {
    OBJECT(GNGVaultController)

    Ref<Animator> sign, doors, gold;
    Ref<Label> textAmount;

    // Unless it is the first, the sign turns over to it.
    void UpdateValue(VaultInfo newPrize, bool initial, CartStage stage);
    void SetValue() const;
    Routine DroppedGold();
    void CloseVault() const { doors->SetBool("Doors Opened", false); }

private:
    VaultInfo prize{Prize, 0};
    CartStage goldStage = Empty;
};

}
