/*
 * Shows the progress of the free spins: diamonds count down to the next slot, and the last open
 * slot hands the wilds their multiplier. The feature drives the order and sends events, while the
 * controller listens to them and keeps both counts. The feature reads these counts right after
 * sending, so an event has to be handled before the call that sends it returns.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::GGW {  // gala

using namespace BlackboardUtils;

namespace {

// The thresholds need one entry more than this, as a distance is taken between two neighbours.
constexpr int TOTAL_SLOT_COUNT = 3;

// Shows the slots that collectibles open, and how many are missing for the next one. It opens none by itself.
class GGWFreeSpinProgressionController : public ChannelBehaviour {
    OBJECT(GGWFreeSpinProgressionController)

    Ref<Label> counterText;
    Ref<Animator> diamondAnimator;
    std::vector<Ref<Animator>> slotAnimatorList;
    std::string collectSound = "Pop";
    std::vector<std::string> remainingCollectSounds;  // instead, for the last ones before a slot opens
    std::vector<std::string> openSlotSounds;
    int currentSlotCount = 0, currentCollectibleCount = 0;

    GGWFreeSpinProgressionController()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"OpenSlot", [this](const EventData&) { OpenSlot(); }},
                            {"CollectibleFly", [this](const EventData&) { CountCollectible(); }}}) {}

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        // Each enabling starts again with closed slots, and the counter is aimed only after this
        // reset because it depends on the slot count.
        currentSlotCount = 0;
        AimAtNextSlot();
    }

private:
    void AimAtNextSlot() {
        const auto thresholds = FindValue<List<int>>("./game/fsProgressionCount");
        // The thresholds are running totals: 0, 3, 8, 15 would ask for 3 diamonds, then 5, then 7.
        SetCounter(thresholds.at(currentSlotCount + 1) - thresholds.at(currentSlotCount));
    }
    void SetCounter(int count) {
        counterText->SetText(MachineText("COLLECTIBLE_COUNT", {currentCollectibleCount = count}));
    }

    void OpenSlot() {
        slotAnimatorList.at(currentSlotCount)->SetTrigger("Unlock");
        GSManager::Play(openSlotSounds.at(currentSlotCount));
        // After the last slot there is no further threshold to aim at, so the counter stays where
        // it is.
        if (++currentSlotCount == TOTAL_SLOT_COUNT) return diamondAnimator->SetTrigger("Disappear");
        diamondAnimator->SetTrigger("Move");
        AimAtNextSlot();
    }

    void CountCollectible() {
        Ref(counterText->Get<Animator>())->SetTrigger("Update");
        SetCounter(currentCollectibleCount - 1);
        const int missing = currentCollectibleCount;
        if (missing <= 0) return;  // the slot is heard that opens
        // The sounds are ordered by what is missing: the first for one, the second for two. If the
        // second is still in use when one is missing, the common sound plays instead of the first.
        // The list needs no entries or at least two, since at(1) throws on a single one.
        const bool isNamed = missing <= std::ssize(remainingCollectSounds) &&
                             !(missing == 1 && GSManager::Find(remainingCollectSounds.at(1)).GetUseCount() > 0);
        GSManager::Play(isNamed ? remainingCollectSounds[missing - 1] : collectSound);
    }
};
DESCRIBE(GGWFreeSpinProgressionController, ChannelBehaviour,
         FIELDS(counterText, diamondAnimator, slotAnimatorList, collectSound, remainingCollectSounds, openSlotSounds))

// Diamonds fly to the slots, and the multiplier of the last open one flies to each wild.
class GGWFreeSpins : public FreeSpins {
    OBJECT(GGWFreeSpins)

    Ref<GGWFreeSpinProgressionController> progression;
    Ref<FlightPool> flyingWilds;
    SymbolAttribute collectible = SymbolAttribute::Scatter3;

    Routine AfterStop() override {
        if (!*Noted<bool>("isFreeSpin")) co_return;
        // One after the other, because each diamond may open a slot and set the counter anew for
        // the next. Those left over once the last slot is open stay where they are.
        for (const auto& diamond : flow().reels().FindShown(collectible))
            if (progression->currentSlotCount < TOTAL_SLOT_COUNT) co_await Collect(diamond);
        // Asked after the diamonds, so a slot opened in this very spin already serves its wilds.
        if (progression->currentSlotCount == 0) co_return;
        std::vector<Routine> flights;
        for (const auto& wild : flow().reels().FindShown(SymbolAttribute::Wild)) flights.push_back(Multiply(wild));
        co_await AwaitAll(this, flights);
    }

private:
    Routine Collect(Ref<BaseSymbol> diamond) {
        // The event follows the landing, so the number drops when the diamond reaches it and not
        // when it leaves.
        co_await flow().flights->Fly(diamond->sceneObject, progression->counterText->sceneObject, {},
                                     SymbolTable::Current().GetSprite(diamond->symbolIndex(), 0), {}, "");
        MachineEvents::SendContentUIEvent("CollectibleFly");
        if (progression->currentCollectibleCount > 0) co_return;
        MachineEvents::SendContentUIEvent("OpenSlot");
        co_await PauseUnlessPressed(this, 0.8f);
    }

    Routine Multiply(Ref<BaseSymbol> wild) {
        // The count is at least 1 here, as AfterStop returns at 0; with two slots open this is
        // index 1.
        const Ref<SceneObject> slot = progression->slotAnimatorList.at(progression->currentSlotCount - 1)->sceneObject;
        co_await flyingWilds->Fly(slot, wild->sceneObject,
                                  MachineText("WILD_MULTIPLIER", {wild->symbolInfo->multiplier}));
        wild->Play("ShowMultiplier");
    }
};
DESCRIBE(GGWFreeSpins, FreeSpins, FIELDS(progression, flyingWilds, collectible))

}

}
