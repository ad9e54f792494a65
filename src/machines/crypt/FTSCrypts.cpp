/*
 * Keeps a wild count and a coin sum for each side and shows them on the two crypts. Before a
 * respin a crypt shows stars for the stage its count has reached; Open turns it into a purse that
 * starts at 0 and grows with AddCoins. A change of the bet reads the counts anew, as they are kept
 * for each bet.
 */
#include "machines/crypt/FTSCrypts.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::FTS {  // crypt

FTSCryptBehaviour::FTSCryptBehaviour()
    : ChannelBehaviour(MachineEvents::SendCreditEvent.name,
                       {{"UpdatedTotalBetCredit", [this](const EventData&) { ShowKeptCounts(); }}}) {}

void FTSCryptBehaviour::ShowKeptCounts() {
    // The order matters: the place in the array is the side.
    wildCollectedCount = {BetValue<int>("ghosts"), BetValue<int>("skeletons")};
    for (int side = 0; side < SIDE_COUNT; ++side) ShowStage(side, FindCurrentStage(wildCollectedCount[side]));
}

void FTSCryptBehaviour::AddWild(int side) {
    ShowStage(side, FindCurrentStage(++wildCollectedCount.at(side)));
    crypts[side]->animator->SetTrigger("Update");
    GSManager::Play("Pop");
}

void FTSCryptBehaviour::Open(int side) {
    GSManager::Play(side == 0 ? "Vox Ghost Trigger" : "Vox Skeleton Trigger");
    cryptCoins.at(side) = 0;
    // Opening shows the full stage whatever the count is, for the size of the character; the stars
    // it writes are at once replaced by the cash text below.
    ShowStage(side, static_cast<int>(progressionSteps.size()));
    crypts[side]->Show(MachineText("CASH_VALUE", {0}));
    crypts[side]->Win();
    characterAnimators[side]->SetTrigger("Win");
}

void FTSCryptBehaviour::AddCoins(int side, int64_t coins) {
    GSManager::Play("End Credit");
    // Adds and shows in one step: 250 after 500 shows 750. The sum stays until the next Open, so
    // it can still be read for the payment.
    crypts.at(side)->Update(MachineText("CASH_VALUE", {cryptCoins.at(side) += coins}));
}

void FTSCryptBehaviour::Reward(int side) const {
    GSManager::Play(side == 0 ? "Ghost Respin End" : "Skeleton Respin End");
    crypts.at(side)->Win();
}

int FTSCryptBehaviour::FindCurrentStage(int wildCount) const {
    // The number of steps reached, for steps in ascending order. With 5, 10 and 20, a count of 4
    // gives 0, 10 gives 2, and 20 or more gives 3.
    return static_cast<int>(std::ranges::upper_bound(progressionSteps, wildCount) - progressionSteps.begin());
}

// A star for each stage, and who lives there grows with them.
void FTSCryptBehaviour::ShowStage(int side, int stage) const {
    std::string stars;
    for (int i = 0; i < std::ssize(progressionSteps); ++i) stars += MachineText(i < stage ? "STAGE_ON" : "STAGE_OFF");
    crypts.at(side)->Show(stars);
    // From half size at stage 0 to full size at the last: stage 1 of 3 gives about 0.67. There
    // must be at least one step, as their number is the divisor.
    const float scale = std::lerp(0.5f, 1.0f, static_cast<float>(stage) / std::ssize(progressionSteps));
    characterAnimators.at(side)->sceneObject->GetParent()->transform.scale = {scale, scale, 1};
}

DESCRIBE(FTSCryptBehaviour, ChannelBehaviour, FIELDS(crypts, characterAnimators, progressionSteps))

}
