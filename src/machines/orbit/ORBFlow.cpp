#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "machines/orbit/ORBWins.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/movement/SpinSequenceObject.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/reels/SymbolInstance.h"
#include "slot/engines2/stack/SlotMediator.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/SpinKind.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::ORB {  // orbit

using namespace BlackboardUtils;

// The turns of a machine on the second stack. How its reels spin and stop is in the commands of its content.
//
// In free spins a rocket fills the reel on which it lands, and holds it to their end.
class ORBFlow : public GameFlow {
    OBJECT(ORBFlow)

    Ref<Zerad::SlotMediator> slot;
    Ref<ORBWins> wins;
    Ref<PopupAdmin> popups;
    // With the blackboard beside it, which has the "baseWager", the "strips" that the reels are to have, and the
    // "stops" of the spin.
    Owned<ActionTask> setStrips, build, setResult, countWins;
    Ref<VariableFloat> timeScale;          // of the slot and its reels
    std::vector<Ref<VariableBool>> locks;  // by reel
    SceneEvent<bool> onFreeSpins;          // whether they are under way
    SceneEvent<int> onHeld;                // the reel that a rocket holds from now on

protected:
    Routine Build() override {
        Keep("baseWager", FindValue<int64_t>("./game/baseWager"));
        wins->LoadPays();
        ChooseStrips(0);
        co_await RunTask(this, build);
    }

    Task<bool> PlayRound() override {
        StartReels();
        const bool isAnswered = co_await Stake([](auto success, auto failure) {
            MetaSystem::SlotSpin(FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(),
                                 success, failure);
        });
        if (!isAnswered) co_return false;
        co_await ShowResult(FindValue<List<int>>("./spin/response/result/reelOutputList"));
        if (Blackboard* const freeSpins = BonusUtils::GetBonusResponse(FREE_SPINS)) co_await PlayFreeSpins(freeSpins);
        co_return true;
    }

    // The reels go back to what they showed before.
    Routine Recover() override {
        GameTree::EndAllInSpin();
        return StopReels("Halt");
    }

    void OnTurnEnd() override {
        Zerad::SymbolInstancePool::Refit(SPARE_SYMBOLS);
        if (*Noted<bool>("isFreeSpin")) SetFreeSpins(false);
    }

private:
    static constexpr int FREE_SPINS = 1;
    static constexpr size_t SPARE_SYMBOLS = 3;  // of each kind

    void StartReels() {
        BeginSpin();
        timeScale->value = GetSpeed();
        slot->SendEvent("Spin");
        MachineEvents::SendSlotEvent("SpinSlotMachine", {}, 0);  // by which the spin button changes its face
    }

    // As much as those of other machines stop sooner than in a usual spin, up to what these reels bear.
    static float GetSpeed() {
        constexpr float MOST = 1.8f;
        auto& timing = *Ref(ContentCustomData::GetSpinSequence()->Cast<SpinSequenceObject>());
        const float usual = timing.normalSequences.at(BY_HAND).reelStopDelays.at(1),
                    now = timing.GetReelStopDelay(KindOfSpin(), 1);
        return now > 0 ? std::clamp(usual / now, 1.0f, MOST) : MOST;
    }

    Routine ShowResult(List<int> stops) {
        Keep("stops", stops);
        co_await RunTask(this, setResult);
        co_await RunTask(this, countWins);
        ReportSpin(FindValue<int64_t>("./spin/earnCredit"));
        co_await StopReels("Stop");
        for (const int reel : SpinValue<List<int>>("heldReels")) co_await Hold(reel);
        co_await winShow->Show(wins->GetWins(), 0);
    }

    // A press hurries them.
    Routine StopReels(std::string command) {
        EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
        co_await NextFrame();  // by then the slot has begun what it was told
        MachineEvents::SendSlotEvent("StopSlotMachine", {}, 0);
        if (slot->GetSpinState() == SpinState::Spinning) slot->SendEvent(command);
        while (slot->GetSpinState() != SpinState::Stopped) {
            if (press.heard) slot->Skip();
            co_await NextFrame();
        }
        MachineEvents::SendSlotEvent("StoppedSlotMachine", {}, 0);
    }

    // What the planets pay that have won the free spins.
    Routine ShowTrigger() {
        winShow->Clear();
        for (const SymbolWin& win : wins->GetWins())
            if (!win.IsOnLine()) {
                MachineEvents::SendWinEvent("SingleWin", win, 0);
                GSManager::Play("Scatter_Land");
                title->SetText(MachineText("WAYS_PAY", {win.earnCredit}));
            }
        co_await PauseUnlessPressed(this, 1.2f);
        MachineEvents::SkipWin();
    }

    Routine PlayFreeSpins(Ref<Blackboard> result) {
        const int count = result->GetValue<int>("spinCount");
        Analytics::freespin_trigger(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"),
                                    FREE_SPINS, count, 0, count);
        co_await ShowTrigger();
        co_await popups->Announce(std::to_string(count), MachineText("FREE_SPINS", {count}),
                                  MachineText("FREE_SPINS_DETAIL"));
        BonusUtils::BeginBonus1(result);
        SetFreeSpins(true);
        for (int left = count; const Ref<Blackboard>& spin : result->GetValue<BlackboardList>("spins")) {
            title->SetText(MachineText("FREE_SPINS_LEFT", {--left}));
            StartReels();
            SetOrCreateValue(ContentBlackboard::Spin(), "response", spin);
            co_await PauseUnlessPressed(this, 0.3f);
            co_await ShowResult(SpinValue<List<int>>("stops"));
            co_await PauseUnlessPressed(this, 0.4f);
            GameTree::EndSpin();
        }
        winShow->Clear();
        co_await popups->ShowTotal();
        BonusUtils::Report(FREE_SPINS, FindValue<int64_t>("./bonus/earnCredit"));
        BonusUtils::EndBonus();
        SetFreeSpins(false);
        co_await ShowStanding(FindValue<List<int>>("./spin/response/result/reelOutputList"));
    }

    // Without a spin: the planets are back that have won the free spins.
    Routine ShowStanding(List<int> stops) {
        Keep("stops", stops);
        co_await RunTask(this, setResult);
        slot->Initialize();
    }

    Routine Hold(int reel) {
        if (std::exchange(locks.at(reel)->value, true)) co_return;
        GSManager::Play("Rocket Holds");
        onHeld(reel);
        co_await PauseUnlessPressed(this, 0.6f);
    }

    void SetFreeSpins(bool areUnderWay) {
        for (const auto& lock : locks) lock->value = false;
        ChooseStrips(areUnderWay);
        Noted<bool>("isFreeSpin").Set(areUnderWay);
        GSManager::Stop(std::exchange(music, areUnderWay ? "Free_Spins_Music" : "Music"));
        GSManager::Play(music);
        onFreeSpins(areUnderWay);
    }

    void ChooseStrips(int set) {
        Keep("strips", List<int>{set});
        RunTask(this, setStrips);
    }

    void Keep(std::string_view name, const Value& value) const { Blackboard::Of(*sceneObject)->SetValue(name, value); }
};
DESCRIBE(ORBFlow, GameFlow,
         FIELDS(slot, wins, popups, setStrips, build, setResult, countWins, timeScale, locks, onFreeSpins, onHeld))

}
