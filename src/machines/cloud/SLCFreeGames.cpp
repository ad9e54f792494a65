/*
 * Runs the bonuses of the cloud machine: the wheel, the choice of free games, and the free games
 * with their wild multiplier. A wheel won in the base game is played at once, while one won during
 * free games is put into a list that SLCFreeGames::Conclude has played after the last spin. The
 * features pass the running win on in the note "totalEarnCredit", which the wheel's jackpots also
 * add to. At the end of a turn the list, the wheel and the meters are cleared, even if a bonus was
 * broken off.
 */
#include "machines/cloud/SLCWheelBonus.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::SLC {  // cloud

using namespace BlackboardUtils;

namespace {

// Counts the spins of the wheel that wait for the end of the free games.
class SLCWheelRetriggerUIAdmin : public Component {
    OBJECT(SLCWheelRetriggerUIAdmin)

    Ref<Meter> counter;
    Ref<SceneObject> meters;    // with the counter among them
    std::vector<float> places;  // how far to the right they stand: beside the wheel, and beside the reels of each tier
    Ref<FlightPool> retriggerFlying;

    void Begin() { counter->Show(std::to_string(leftCount = 0)); }
    // Place 0 is beside the wheel, and tier n has place n + 1.
    void AppearAt(int place) const {
        meters->transform.position.x = places.at(place);
        counter->sceneObject->SetActive(true);
    }
    void Disappear() const { counter->sceneObject->SetActive(false); }

    Routine OnRetriggerFlying(Ref<BaseSymbol> from) {
        GSManager::Play("Retrigger Fly");
        // The count goes up after the flight has ended, so the number changes as the symbol
        // arrives.
        co_await retriggerFlying->Fly(from->sceneObject, counter->sceneObject, {},
                                      SymbolTable::Current().GetSprite(from->symbolIndex(), 0));
        counter->Update(std::to_string(++leftCount));
    }

    Routine OnUseWheelCount() {
        co_await PauseUnlessPressed(this, 1);
        // Lowered before its turns are played, so the meter shows what is left after the current
        // one.
        counter->Update(std::to_string(--leftCount));
        ContentEvent::SendEvent("SLC_DECREASE_WHEEL_COUNT");
    }

private:
    int leftCount = 0;
};
DESCRIBE(SLCWheelRetriggerUIAdmin, Component, FIELDS(counter, meters, places, retriggerFlying))

// Shows by what wilds multiply their lines, and keeps that in "./customData/wildMultiplier".
class SLCWildMultiplierBonusAdmin : public Component {
    OBJECT(SLCWildMultiplierBonusAdmin)

    Ref<Meter> orb;
    Ref<Animator> dragon;

    void Begin() const {
        SetMultiplier(BonusValue<int>("multiplierAmount"));
        dragon->SetTrigger("Action");
        orb->Win();
        GSManager::Play("Multiplier");
    }
    void SetMultiplier(int multiplier) const {
        // Anything below 1 counts as 1, so a missing win of 0 doesn't wipe out a line; at 1 the
        // orb is hidden.
        Noted<int>("wildMultiplier").Set(multiplier = std::max(1, multiplier));
        orb->Show(MachineText("TIMES", {multiplier}));
        orb->sceneObject->SetActive(multiplier > 1);
    }
};
DESCRIBE(SLCWildMultiplierBonusAdmin, Component, FIELDS(orb, dragon))

// The wheel comes at once in the base game. Those that free games win wait for their end.
class SLCWheelFeature : public MachineFeature {
    OBJECT(SLCWheelFeature)

    Ref<SLCWheelBonusAdmin> admin;
    Ref<SLCWheelRetriggerUIAdmin> retriggers;

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        if (*Noted<bool>("isFreeSpin")) {
            // The answer is kept whole, because PlayWaiting opens it as a bonus again later.
            waiting.push_back(FindValue<Ref<Blackboard>>("./bonus/response"));
            co_await admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::WHEEL_RETRIGGER);
            co_await retriggers->OnRetriggerFlying(flow().reels().FindShown(SymbolAttribute::Scatter1).at(0));
            co_return;
        }
        admin->SetTotalWin(0);
        // The total starts from what the turn has earned, and JackpotWinCoroutine adds each
        // jackpot to it.
        Noted<int64_t>("totalEarnCredit").Set(FindValue<int64_t>("./turn/earnCredit"));
        co_await admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::WHEEL_TRIGGER);
        co_await admin->ChangeTo(SLCWheelBonusAdmin::Scene::Wheel);
        co_await PlayTurns();
        co_await admin->ChangeTo(SLCWheelBonusAdmin::Scene::BonusReels);
    }

    Routine PlayWaiting() {
        // Without waiting wheels the curtain doesn't move, and Conclude goes straight on to the
        // result.
        if (waiting.empty()) co_return;
        // The board goes on from the sum won so far, not from zero.
        admin->SetTotalWin(*Noted<int64_t>("totalEarnCredit"));
        co_await admin->ChangeTo(SLCWheelBonusAdmin::Scene::Wheel);
        retriggers->AppearAt(0);
        // The member is emptied before the loop starts, which runs over the list taken out of it.
        for (const Ref<Blackboard>& result : std::exchange(waiting, {})) {
            co_await retriggers->OnUseWheelCount();
            // PlayTurns reads the open bonus, so each stored answer has to be opened before its
            // turns and closed after them.
            BonusUtils::BeginBonus1(result);
            co_await PlayTurns();
            BonusUtils::EndBonus();
        }
    }

    void OnTurnEnd() override {
        // Drops wheels that were never played, so that they can't turn up in a later turn.
        waiting.clear();
        admin->Close();
    }

private:
    Routine PlayTurns() {
        // A bonus may hold several turns; they are played one after the other, in the order of the
        // list.
        for (int turn = 0; turn < std::ssize(BonusValue<BlackboardList>("wheelResultList")); ++turn)
            co_await admin->PlayTurn(turn);
    }

    std::vector<Ref<Blackboard>> waiting;
};
DESCRIBE(SLCWheelFeature, MachineFeature, FIELDS(admin, retriggers))

class SLCChoiceFeature : public MachineFeature {
    OBJECT(SLCChoiceFeature)

    Ref<SLCPopupAdmin> popupAdmin;

    Routine PlayBonus() override { return popupAdmin->PopupCoroutine(SLCPopupAdmin::CHOOSE_YOUR_BONUS); }
};
DESCRIBE(SLCChoiceFeature, MachineFeature, FIELDS(popupAdmin))

// Each tier has reels of its own.
class SLCFreeGames : public FreeSpins {
    OBJECT(SLCFreeGames)

    std::vector<Ref<ReelWindow>> tiers;
    Ref<SLCWheelFeature> wheel;
    Ref<SLCWildMultiplierBonusAdmin> wilds;

    void OnTurnEnd() override {
        FreeSpins::OnTurnEnd();
        HideMeters();
    }

protected:
    Routine Introduce(int, int64_t) override {
        const int tier = BonusValue<int>("freeGameIndex");
        // Chosen before the curtain is called, so the tier's reels are already set when ChangeTo
        // returns.
        reels = tiers.at(tier);
        Noted<int>("freeGameIndex").Set(tier);
        co_await wheel->admin->ChangeTo(SLCWheelBonusAdmin::Scene::BonusReels);
        wheel->retriggers->Begin();
        // The counter was set to zero just before, so no old number is seen when it appears.
        wheel->retriggers->AppearAt(tier + 1);
        wilds->Begin();
        // Copies the multiplier to the blackboard of this tier's reels. It must follow
        // wilds->Begin(), which writes the note that is read here.
        SetOrCreateValue(Blackboard::Of(*reels->sceneObject), "wildFactor", *Noted<int>("wildMultiplier"));
    }

    Routine Conclude() override {
        // Added before the waiting wheels, whose board starts from this total and whose answers
        // are opened as bonuses. With 1000 noted, 5000 from the free games and a waiting jackpot
        // of 2000, the total goes from 6000 to 8000, and the popup shows 8000.
        Noted<int64_t>("totalEarnCredit")
            .Set(*Noted<int64_t>("totalEarnCredit") + FindValue<int64_t>("./bonus/earnCredit"));
        co_await wheel->PlayWaiting();
        co_await wheel->admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::FREE_GAME_RESULT);
        flow().winShow->NoteCounted(*Noted<int64_t>("totalEarnCredit"));
        co_await wheel->admin->ChangeTo(SLCWheelBonusAdmin::Scene::BaseReels);
        HideMeters();
    }

private:
    void HideMeters() const {
        wheel->retriggers->Disappear();
        // A multiplier of 1 resets the note and hides the orb in one step.
        wilds->SetMultiplier(1);
    }
};
DESCRIBE(SLCFreeGames, FreeSpins, FIELDS(tiers, wheel, wilds))

}

}
