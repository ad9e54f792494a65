/*
 * Carries out what the bonus tells its carts and vaults. A cart books a prize in UpdateValue while
 * it is still before the vault, and shows it only later, through UpdateCart and SetCreditValue.
 * Only the head is given a way to go; the others hang behind it, and VisualMove passes down the
 * childCart links to count their stops. A vault keeps its new prize at once, but except at the
 * start its sign is only triggered, and SetValue writes the text as an operation.
 */
#include "machines/mine/GNGCarts.h"

#include "core/pools/PooledObject.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::GNG {  // mine

namespace {

CartStage StageOfFactor(int64_t factor) {
    return factor == 1 ? Gold : factor == 2 || factor == 3 ? GoldGems : GoldGemsDiamond;
}

}

void GNGEarnCreditTransition::Reset(Ref<Label> creditText, std::string formatString, int64_t newPrev, int64_t newTarget,
                                    float refreshTime, bool isForce) {
    // Captures by value, as the glide goes on after Reset has returned. From 1000 to 3000, a part
    // of 0.5 shows 2000.
    const auto show = [=](float part) {
        creditText->SetText(
            MachineText(formatString, {newPrev + static_cast<int64_t>(double(newTarget - newPrev) * part)}));
    };
    // An earlier glide would go on writing its own numbers into the label.
    StopRoutines();
    if (isForce || refreshTime <= 0) show(1);
    else Glide(this, refreshTime, show);
}

void GNGCartController::InitialCart(SceneObject& parent, int itsVaultIndex, int itsCartIndex) {
    sceneObject->SetParent(&parent, false);
    sceneObject->transform = {};
    side->SetPicture(looks.at(Random::Range(0, static_cast<int>(looks.size()))));
    directionalPosition().from = directionalPosition().to = nullptr;
    vaultIndex = itsVaultIndex;
    cartIndex = itsCartIndex;
    // A cart taken from the head still links to the one that was behind it. Kept, that link would
    // close a ring, and VisualMove would never end.
    childCart = nullptr;
    earnCredit = currentEarnCredit = 0;
    load->SetInt("Stage Gold", stageGold = Empty);
    Ref(Get<GNGEarnCreditTransition>())->Reset(textAmount, "COIN_FORMAT", 0, 0, 0, true);
}

CartStage GNGCartController::UpdateValue(VaultInfo prize) {
    const CartStage own = prize.prizeType == Prize ? Gold : prize.prizeType == Grand ? GoldGemsDiamond : GoldGems;
    // The first vault fills a cart up to GoldGems at most, even with a Grand; the second never
    // lowers the stage; the third sets it by the factor alone.
    if (vaultIndex == 0) stageGold = std::min(own, GoldGems);
    else if (vaultIndex == 1) stageGold = std::max(stageGold, own);
    else if (vaultIndex == 2) stageGold = StageOfFactor(prize.prizeValue);
    // Kept as the start of the label's count. A prize of 200, a jackpot of 1000 and a factor of 3
    // make 200, 1200, 3600.
    currentEarnCredit = earnCredit;
    earnCredit = prize.prizeType == Multiplier ? earnCredit * prize.prizeValue : earnCredit + prize.prizeValue;
    return stageGold;
}

void GNGCartController::UpdateCart() const {
    load->SetInt("Stage Gold", stageGold);
    animator->SetTrigger("Update");
}

void GNGCartController::SetCreditValue() {
    Ref(Get<GNGEarnCreditTransition>())->Reset(textAmount, "COIN_FORMAT", currentEarnCredit, earnCredit, 0.7f, false);
    PlayCreditUp();
}

Routine GNGCartController::PlayCreditUp() {
    const LoopedSound counting("Credit Up");
    co_await Seconds(0.6f);
}

void GNGCartController::Move(Ref<SceneObject> from, Ref<SceneObject> to) {
    directionalPosition().from = from;
    directionalPosition().to = to;
    animator->SetTrigger("Move");
    VisualMove();
}

void GNGCartController::VisualMove() {
    body->SetTrigger("VisualMove");
    // Counted when the move begins, not in EndMove, so the index already names the next stop while
    // the cart rolls.
    ++vaultIndex;
    if (childCart) childCart->VisualMove();
}

void GNGCartController::EndMove() {
    DirectionalWeightPositionController& way = directionalPosition();
    // Puts the cart exactly on its goal. With the way cleared after that, a second call changes
    // nothing.
    if (way.to) sceneObject->SetWorldPosition(way.to->WorldPosition());
    way.from = way.to = nullptr;
}

void GNGCartController::ReturnToPool() { Ref(Get<PooledObject>())->ReturnToPool(); }

DirectionalWeightPositionController& GNGCartController::directionalPosition() const {
    return *Ref(Get<DirectionalWeightPositionController>());
}

void GNGVaultController::UpdateValue(VaultInfo newPrize, bool initial, CartStage stage) {
    prize = newPrize;
    goldStage = prize.prizeType == Prize        ? Gold
                : prize.prizeType == Multiplier ? StageOfFactor(prize.prizeValue)
                                                : stage;
    CloseVault();
    if (initial) SetValue();
    else sign->SetTrigger("Update");
}

void GNGVaultController::SetValue() const {
    if (prize.IsJackpot()) textAmount->SetText(MachineText(fmt::format("JACKPOT_{}", prize.prizeType)));
    else
        textAmount->SetText(MachineText(prize.prizeType == Prize ? "COIN_FORMAT" : "GMM_BUY_A_BONUS_TIER_MULTIPLIER",
                                        {prize.prizeValue}));
    // A jackpot teaser comes with the stage Empty, but the vault shows at least Gold.
    gold->SetInt("Stage Gold", std::max(goldStage, Gold));
}

Routine GNGVaultController::DroppedGold() {
    if (prize.IsBlank()) co_return;
    doors->SetBool("Doors Opened", true);
    co_await Seconds(0.25f);
    sign->SetTrigger("Prize");
}

DESCRIBE(GNGEarnCreditTransition, Component)
DESCRIBE(GNGCartController, Component, FIELDS(animator, body, load, side, looks, textAmount, parentChildCart),
         OPERATIONS(SetCreditValue, EndMove))
DESCRIBE(GNGVaultController, Component, FIELDS(sign, doors, gold, textAmount), OPERATIONS(SetValue, CloseVault))

}
