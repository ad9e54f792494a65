/*
 * Plays the wheel bonus and the free games, and ties the two together. A wheel won in the base
 * game is played at once. One won while "isFreeSpin" is set has its response stored in
 * SLCWheelFeature, and a symbol flies to the counter to raise it. When the free games conclude,
 * they add their earnings to the total, have the stored wheels played one after the other, and
 * only then show the result. The free games reach the counter and the orb through content events
 * alone, which both modules register for in OnCreate.
 */
#include "machines/SLC/SLCWheelBonus.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::SLC {

using namespace BlackboardUtils;
using MachineEvents::SendContentEvent;

namespace {

// Counts the spins of the wheel that wait for the end of the free games.
class SLCWheelRetriggerUIAdmin : public FeatureModule {
    OBJECT(SLCWheelRetriggerUIAdmin)

    Ref<Meter> counter;
    Ref<SceneObject> meters;    // with the counter among them
    std::vector<float> places;  // how far to the right they stand: beside the wheel, and beside the reels of each tier
    Ref<FlightPool> retriggerFlying;

    void OnCreate() override {
        RegisterEvent("SLC_INITIALIZE_RETRIGGER_UI",
                      [this](const EventData&) { counter->Show(std::to_string(leftCount = 0)); });
        RegisterEvent("SLC_APPEAR_RETRIGGER_UI", [this](const EventData& event) {
            // The event's value is an index into places: 0 is beside the wheel, and tier n stands
            // at n + 1. An index past the end throws.
            meters->transform.position.x = places.at(event.value.To<int>());
            counter->sceneObject->SetActive(true);
        });
        RegisterEvent("SLC_DISPOSE_RETRIGGER_UI", [this](const EventData&) { counter->sceneObject->SetActive(false); });
    }

    Routine OnRetriggerFlying(Ref<BaseSymbol> from) {
        GSManager::Play("Retrigger Fly");
        co_await retriggerFlying->Fly(from->sceneObject, counter->sceneObject, {},
                                      SymbolTable::Current().GetSprite(from->symbolIndex(), 0));
        // Raised only after the flight has been awaited, so the number changes when the symbol
        // arrives.
        counter->Update(std::to_string(++leftCount));
    }

    Routine OnUseWheelCount() {
        co_await PauseUnlessPressed(this, 1);
        // Taken off before the wheel turns, so the counter shows how many spins are still to come
        // after this one.
        counter->Update(std::to_string(--leftCount));
        SendContentEvent("SLC_DECREASE_WHEEL_COUNT");
    }

private:
    int leftCount = 0;
};
DESCRIBE(SLCWheelRetriggerUIAdmin, FeatureModule, FIELDS(counter, meters, places, retriggerFlying))

// Shows by what wilds multiply their lines, and keeps that in "./customData/wildMultiplier".
class SLCWildMultiplierBonusAdmin : public FeatureModule {
    OBJECT(SLCWildMultiplierBonusAdmin)

    Ref<Meter> orb;
    Ref<Animator> dragon;

    void OnCreate() override {
        RegisterEvent("SLC_ENABLE_ORB", [this](const EventData&) {
            SetMultiplier(BonusValue<int>("multiplierAmount"));
            dragon->SetTrigger("Action");
            orb->Win();
            GSManager::Play("Multiplier");
        });
        RegisterEvent("SLC_DISABLE_ORB", [this](const EventData&) { SetMultiplier(1); });
    }

private:
    void SetMultiplier(int multiplier) const {
        // The parameter itself is overwritten with the clamped value, and the two lines below use
        // that. An amount of 0 is kept as 1 and hides the orb, as "SLC_DISABLE_ORB" does; 3 is
        // kept as 3 and shows it.
        Noted<int>("wildMultiplier").Set(multiplier = std::max(1, multiplier));
        orb->Show(MachineText("TIMES", {multiplier}));
        orb->sceneObject->SetActive(multiplier > 1);
    }
};
DESCRIBE(SLCWildMultiplierBonusAdmin, FeatureModule, FIELDS(orb, dragon))

// The wheel comes at once in the base game. Those that free games win wait for their end.
class SLCWheelFeature : public MachineFeature {
    OBJECT(SLCWheelFeature)

    Ref<SLCWheelBonusAdmin> admin;
    Ref<SLCWheelRetriggerUIAdmin> retriggers;

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        if (*Noted<bool>("isFreeSpin")) {
            // Kept whole, because PlayWaiting later opens it again as a bonus of its own.
            waiting.push_back(FindValue<Ref<Blackboard>>("./bonus/response"));
            co_await admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::WHEEL_RETRIGGER);
            co_await retriggers->OnRetriggerFlying(flow().reels().FindShown(SymbolAttribute::Scatter1).at(0));
            // Leaves before "totalEarnCredit" is set to 0 below, since the free games are still
            // adding to that total.
            co_return;
        }
        SendContentEvent("SLC_ON_INITIALIZE_WHEEL_BONUS");
        Noted<int64_t>("totalEarnCredit").Set(0);
        co_await admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::WHEEL_TRIGGER);
        co_await SLCWheelBonusAdmin::AwaitChange(this, "OPEN_WHEEL");
        co_await PlayTurns();
        co_await SLCWheelBonusAdmin::AwaitChange(this, "CLOSE_WHEEL");
    }

    Routine PlayWaiting() {
        if (waiting.empty()) co_return;
        // The wheel starts from what has been earned so far, so Conclude has to add the free games
        // to the total before it calls this.
        SendContentEvent("SLC_SYNC_EARN_CREDIT", *Noted<int64_t>("totalEarnCredit"));
        co_await SLCWheelBonusAdmin::AwaitChange(this, "OPEN_WHEEL");
        // The exchange empties the member before the first wheel plays. Each result is thus played
        // once, and a clear in OnTurnEnd can't touch the list that this loop walks.
        for (const Ref<Blackboard>& result : std::exchange(waiting, {})) {
            co_await retriggers->OnUseWheelCount();
            // PlayTurns reads its list from the open bonus, so each stored response is opened
            // around its own turns and closed after them.
            BonusUtils::BeginBonus1(result);
            co_await PlayTurns();
            BonusUtils::EndBonus();
        }
    }

    void OnTurnEnd() override {
        waiting.clear();
        // Stopped before the reset, so that no routine still under way changes what Reset has just
        // put back.
        admin->StopRoutines();
        admin->Reset();
    }

private:
    Routine PlayTurns() {
        // A list of two results runs the admin with "turnIndex" 0 and then 1; an empty list plays
        // nothing. The index is set first because the admin plays the current turn.
        for (int turn = 0; turn < std::ssize(BonusValue<BlackboardList>("wheelResultList")); ++turn) {
            Noted<int>("turnIndex").Set(turn);
            co_await admin->Run();
        }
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

    void OnTurnEnd() override {
        FreeSpins::OnTurnEnd();
        // Conclude hides them as well. Doing it twice does no harm, since the handlers only switch
        // the counter off and set the multiplier to 1.
        HideMeters();
    }

protected:
    Routine Introduce(int, int64_t) override {
        const int tier = BonusValue<int>("freeGameIndex");
        // Chosen before the scene changes, and needed below, where the factor is written to the
        // blackboard of these reels.
        reels = tiers.at(tier);
        Noted<int>("freeGameIndex").Set(tier);
        co_await SLCWheelBonusAdmin::AwaitChange(this, "TRANSLATE_TO_FREEGAME");
        SendContentEvent("SLC_INITIALIZE_RETRIGGER_UI");
        SendContentEvent("SLC_APPEAR_RETRIGGER_UI", tier + 1);
        SendContentEvent("SLC_ENABLE_ORB");
        // Reads what the handler of "SLC_ENABLE_ORB" has just stored, already raised to at least
        // 1. The event must therefore be sent first, and its handler must be done when the send
        // returns.
        SetOrCreateValue(Blackboard::Of(*reels->sceneObject), "wildFactor", *Noted<int>("wildMultiplier"));
    }

    Routine Conclude() override {
        // With 500 in the total and 1200 from the free games, the waiting wheels start from 1700.
        Noted<int64_t>("totalEarnCredit")
            .Set(*Noted<int64_t>("totalEarnCredit") + FindValue<int64_t>("./bonus/earnCredit"));
        co_await wheel->PlayWaiting();
        co_await wheel->admin->popupAdmin->PopupCoroutine(SLCPopupAdmin::FREE_GAME_RESULT);
        co_await SLCWheelBonusAdmin::AwaitChange(this, "TRANSLATE_TO_BASEGAME");
        HideMeters();
    }

private:
    static void HideMeters() {
        SendContentEvent("SLC_DISPOSE_RETRIGGER_UI");
        SendContentEvent("SLC_DISABLE_ORB");
    }
};
DESCRIBE(SLCFreeGames, FreeSpins, FIELDS(tiers, wheel))

}

}
