#include "analytics/GameEvents.h"
#include "meta/gem_jackpot/GoldTower.h"
#include "meta/mini_slot/MiniSlot.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"
#include "views/timers/Countdown.h"
#include "wire/messages/Game.h"

namespace Korvane {

namespace {

MetaGameSign DescribeTower() {
    const bool isFree = GoldTower::IsFreeSpinReady();
    return {.end = isFree ? EndOf(BlackboardQueryUtils::GetGemJackpotEventInfo(true)) : GoldTower::GetNextFreeSpin(),
            .badge = isFree,
            .gauge = 0,
            .lockedLevel = MetaGameUtils::GetLockedLevel()};
}

void EnterTower(const ClientModels::GemJackpotEnterResponse& answer) {
    GemJackpotUtils::Enter(answer);
    MiniSlot::PublishReelSets(GemJackpotUtils::GetReelSets());
}

const MetaGameDoor GEM_JACKPOT{
    MetaGameType::GEM_JACKPOT, {"mggemjackpotcontents", "Gem Jackpot Scene"}, DescribeTower, [] {
        GemJackpotUtils::slotEnterContextID = BiEventUtils::GenerateContextID();
        return Ask(KorvaneClientAPI::RequestGemJackpotEnter, {.eventId = GoldTower::GetEventId()},
                   {.refusals = {GoldTower::IS_CLOSED}, .showsLoading = false, .apply = EnterTower});
    }};

}

// It counts down to the next free spin, and then offers it. The grand jackpot grows on it.
class GemJackpotButton : public MetaGameButton {
    OBJECT(GemJackpotButton)

    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        GoldTower::ShowGrandJackpot(Find("Gauge/Text"));
        if (MetaGameUtils::GetLockedLevel() > 0) SetActive("Offer", false);
        else
            GoldTower::ShowOffers(Find("Offer"), "GEM_JACKPOT_REWARD_MULTIPLY_TEXT_1",
                                  "GEM_JACKPOT_SPIN_GEM_SALE_TEXT");
        untilFreeSpin.Stop();
        if (!GoldTower::IsFreeSpinReady())
            untilFreeSpin.Start(*this, GoldTower::GetNextFreeSpin() + 1, {},
                                Act<>(&GemJackpotButton::UpdateMetaItemInfo));
    }

private:
    Countdown untilFreeSpin;
};
DESCRIBE(GemJackpotButton, MetaGameButton)

}
