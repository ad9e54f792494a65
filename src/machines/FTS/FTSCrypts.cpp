/*
 * Runs two crypts, one for each side, that fill up with collected wilds and later gather coins
 * during respins. The parts talk through events: a flying symbol sends its content event through
 * DispatchFlyEvent, and the crypt behaviour listens for it and updates counts, stars and coins.
 * The counts belong to the bet and are read again when it changes. The type of the respin, set by
 * an earlier event, decides which sides are rewarded and reset.
 */
#include "machines/FTS/FTSCrypts.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::FTS {

using MachineEvents::SendContentUIEvent, MachineEvents::SendCreditEvent;

namespace {

constexpr const char* BET_CHANGED = "UpdatedTotalBetCredit";

}

FTSCryptBehaviour::FTSCryptBehaviour() {
    Listen(SendContentUIEvent.name,
           {{"OnAddWild", [this](const EventData& event) { AddWildToProgression(event.value.To<int>()); }},
            {"OnAwardWild", [this](const EventData& event) { OnAwardWild(event.value.To<int>()); }},
            {"OnAwardRespin", [this](const EventData& event) { respinType = event.value.To<int>(); }},
            {"OnRespinRetrigger", [this](const EventData&) { respinType = BOTH_FEATURE_INDEX; }},
            {"OnAddCoinsToCrypt", [this](const EventData& event) { OnAddCoins(event.value.To<int64_t>()); }},
            {"OnRewardCrypt", [this](const EventData&) { OnRewardCrypt(); }},
            {"OnResetCrypt", [this](const EventData&) { OnResetCrypt(); }}});
    Listen(SendCreditEvent.name, {{BET_CHANGED, [this](const EventData&) { ShowKeptCounts(); }}});
}

// Side 0 holds the ghosts and side 1 the skeletons, an order that the sounds below rely on too.
void FTSCryptBehaviour::ShowKeptCounts() {
    wildCollectedCount = {BetValue<int>("ghosts"), BetValue<int>("skeletons")};
    for (int side = 0; side < SIDE_COUNT; ++side) ShowStage(side, FindCurrentStage(wildCollectedCount[side]));
}

void FTSCryptBehaviour::AddWildToProgression(int side) {
    ShowStage(side, FindCurrentStage(++wildCollectedCount.at(side)));
    crypts[side]->animator->SetTrigger("Update");
    GSManager::Play("Pop");
}

void FTSCryptBehaviour::OnAwardWild(int side) {
    GSManager::Play(side == 0 ? "Vox Ghost Trigger" : "Vox Skeleton Trigger");
    cryptCoins.at(side) = 0;
    // This call is needed for the full size of the character; the stars it writes are replaced at
    // once by a cash value of 0.
    ShowStage(side, static_cast<int>(progressionSteps.size()));
    crypts[side]->Show(MachineText("CASH_VALUE", {0}));
    crypts[side]->Win();
    characterAnimators[side]->SetTrigger("Win");
}

void FTSCryptBehaviour::OnAddCoins(int64_t coins) {
    GSManager::Play("End Credit");
    // The current side must have been noted before coins arrive, as the answer is used without a
    // check.
    const int side = *Noted<int>("currentSide");
    // The total grows inside the argument, so coins of 100 and then 50 show 150.
    crypts.at(side)->Update(MachineText("CASH_VALUE", {cryptCoins.at(side) += coins}));
}

void FTSCryptBehaviour::OnRewardCrypt() const {
    for (int side = 0; side < SIDE_COUNT; ++side) {
        if (!IsSideOpened(respinType, side)) continue;
        GSManager::Play(side == 0 ? "Ghost Respin End" : "Skeleton Respin End");
        crypts[side]->Win();
    }
}

void FTSCryptBehaviour::OnResetCrypt() {
    // The assignment clears the count and passes the same 0 on as the stage. Sides that the respin
    // did not open keep their wilds.
    for (int side = 0; side < SIDE_COUNT; ++side)
        if (IsSideOpened(respinType, side)) ShowStage(side, wildCollectedCount[side] = 0);
}

int FTSCryptBehaviour::FindCurrentStage(int wildCount) const {
    // Counts the steps that have been reached, which must be in ascending order: with steps 3, 6
    // and 10, a count of 5 gives stage 1 and 6 gives stage 2.
    return static_cast<int>(std::ranges::upper_bound(progressionSteps, wildCount) - progressionSteps.begin());
}

// A star for each stage, and who lives there grows with them.
void FTSCryptBehaviour::ShowStage(int side, int stage) const {
    std::string stars;
    for (int i = 0; i < std::ssize(progressionSteps); ++i) stars += MachineText(i < stage ? "STAGE_ON" : "STAGE_OFF");
    crypts.at(side)->Show(stars);
    // Size runs from half at stage 0 to full at the last, so stage 1 of 3 gives about 0.67. There
    // must be at least one step to divide by.
    const float scale = std::lerp(0.5f, 1.0f, static_cast<float>(stage) / std::ssize(progressionSteps));
    characterAnimators.at(side)->sceneObject->GetParent()->transform.scale = {scale, scale, 1};
}

Routine FTSFlySymbol::Initialize(int newIndex, Ref<SceneObject> from, Ref<SceneObject> to, bool triggers) {
    // The index serves twice, as the symbol whose picture flies and as the side sent to the
    // crypts. It is stored before the launch because DispatchFlyEvent reads it.
    index = newIndex;
    isTriggered = triggers;
    Dress({}, SymbolTable::Current().GetSprite(index, 0));
    return Launch(from, to);
}

void FTSFlySymbol::OnEnable() {
    MessageDispatcher::Register(SendCreditEvent.name, Bind(this, &FTSFlySymbol::OnCreditEvent));
}
void FTSFlySymbol::OnDisable() {
    MessageDispatcher::UnRegister(SendCreditEvent.name, Bind(this, &FTSFlySymbol::OnCreditEvent));
}

void FTSFlySymbol::OnCreditEvent(const EventData& event) {
    // A wild still under way belongs to the old bet, while the crypts load the counts of the new
    // one on this same event.
    if (event.name == BET_CHANGED) ReturnToPool();
}

void FTSFlySymbol::DispatchFlyEvent() { SendContentUIEvent(isTriggered ? "OnAwardWild" : "OnAddWild", index); }

Routine FTSBoostFlySymbol::Initialize(int newIndex, Ref<SceneObject> from, Ref<SceneObject> to) {
    GSManager::Play("Add Symbol Fly");
    Dress("+", SymbolTable::Current().GetSprite(newIndex, 0));
    return Launch(from, to);
}

void FTSBoostFlySymbol::DispatchFlyEvent() { SendContentUIEvent("OnFinishFly"); }

Routine FTSWinFlySymbol::Initialize(Ref<SceneObject> from, Ref<SceneObject> to, int64_t coins) {
    GSManager::Play("Credit Fly");
    // The amount is stored while the text is made, so that the event sent later carries the same
    // coins as the label.
    Dress(MachineText("CASH_VALUE", {coinAmount = coins}));
    return Launch(from, to);
}

void FTSWinFlySymbol::DispatchFlyEvent() { SendContentUIEvent("OnAddCoinsToCrypt", coinAmount); }

DESCRIBE(FTSCryptBehaviour, ChannelBehaviour, FIELDS(crypts, characterAnimators, progressionSteps))
DESCRIBE(FTSFlySymbol, FlyingObject)
DESCRIBE(FTSBoostFlySymbol, FlyingObject)
DESCRIBE(FTSWinFlySymbol, FlyingObject)

}
