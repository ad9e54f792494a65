/*
 * Drives two jackpot displays, each on its own events and with no shared state. The first hears of
 * a new total bet, compares the bet with the minimum bets on the blackboard, sets a text and shows
 * it for a few seconds. The second counts rich hits and plays "Win" on the board reached and
 * "Reset" on the others.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::RHK {

namespace {

// After a change of the bet it tells which total bet unlocks the next jackpot, or once that all are unlocked.
class RHKJackpotLockBoardController : public ChannelBehaviour {
    OBJECT(RHKJackpotLockBoardController)

    Ref<Label> text;
    float tooltipStayTime = 3;

    RHKJackpotLockBoardController()
        : ChannelBehaviour(MachineEvents::SendCreditEvent.name,
                           {{"UpdatedTotalBetCredit", [this](const EventData&) { OnBetChanged(); }}}) {}

private:
    void OnBetChanged() {
        const auto eligibleMinBets =
            BlackboardUtils::FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot");
        // Finds the first minimum above the bet, which needs an ascending list. With 100, 200 and
        // 500, a bet of 200 finds 500 at index 2, as an equal bet already unlocks, and the text
        // asks for 500 + 250 = 750.
        const auto locked =
            std::ranges::upper_bound(eligibleMinBets, BlackboardUtils::FindValue<int64_t>("./betCredit"));
        const bool areAllUnlocked = locked == eligibleMinBets.end();
        // Returns only if all were unlocked before and still are. A bet that locks one again
        // clears the flag, so the message can come back later.
        if (std::exchange(hadUnlockLastJackpot, areAllUnlocked) && areAllUnlocked) return;
        const int index = static_cast<int>(locked - eligibleMinBets.begin());
        // Half a bet is always staked with it.
        text->SetText(areAllUnlocked ? MachineText("ALL_JACKPOTS_OPEN")
                                     : MachineText("BET_TO_OPEN", {*locked + *locked / 2,
                                                                   MachineText(fmt::format("JACKPOT_{}", index))}));
        // Stops a tooltip still on show, whose "Disappear" would otherwise cut the new one short.
        StopRoutines();
        // The first call only sets the text, without a tooltip.
        if (std::exchange(hasInited, true)) ShowTooltip();
    }

    Routine ShowTooltip() {
        const Ref<Animator> animator = Get<Animator>();
        animator->SetTrigger("Appear");
        co_await Seconds(tooltipStayTime);
        animator->SetTrigger("Disappear");
    }

    bool hadUnlockLastJackpot = false, hasInited = false;
};
DESCRIBE(RHKJackpotLockBoardController, ChannelBehaviour, FIELDS(text, tooltipStayTime))

// Lights the jackpot that the rich hits of a spin have reached so far.
class RHKRichHitBoardAnimator : public FeatureModule {
    OBJECT(RHKRichHitBoardAnimator)

    std::vector<Ref<Animator>> richHitBoardList;
    int firstRichHitBoardCollectCount = 5;

    void OnCreate() override {
        // Only the count starts over here; the lights change with the other two events.
        RegisterEvent("InitRichHitCollectCount", [this](const EventData&) { collectedCount = 0; });
        // With the default of 5, hits 1 to 4 give -4 to -1 and light nothing, hit 5 lights board 0
        // and hit 6 board 1.
        RegisterEvent("AddRichHitCollectCount",
                      [this](const EventData&) { Light(++collectedCount - firstRichHitBoardCollectCount); });
        RegisterEvent("InitAllBoardAnimation", [this](const EventData&) { InitAllBoardState(); });
    }

    // No board has the index -1, so all of them play "Reset".
    void InitAllBoardState() const { Light(-1); }

private:
    void Light(int board) const {
        for (int i = 0; i < std::ssize(richHitBoardList); ++i) richHitBoardList[i]->Play(i == board ? "Win" : "Reset");
    }

    int collectedCount = 0;
};
DESCRIBE(RHKRichHitBoardAnimator, FeatureModule, FIELDS(richHitBoardList, firstRichHitBoardCollectCount),
         OPERATIONS(InitAllBoardState))

}

}
