/*
 * Lets graphs watch and steer a keno game through its mediator. The checks listen to the spots or
 * ask for the state, and the actions pass calls on to the game, its ticket or its ball generator
 * and copy answers into variables. A win is found by the paytable as a KenoWin, which can be
 * stored, changed and taken apart before it is handed to the game. The state of the ticket and of
 * the ball generator can also be kept as a snapshot and loaded again.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "blackboard/tasks/TaskFunction.h"
#include "core/graph/OperationUtils.h"
#include "graph/tasks/ConditionTask.h"
#include "slot/engines2/keno/KenoInstance.h"

// Without a game, a task that needs more than the mediator's answers does nothing, or fails where it has a result.
namespace RedoDoror::Keno::Tasks {

inline constexpr std::string_view TASK_NAMESPACE = "RedoDoror.Keno.Tasks";

// The values are indices into LISTS in CheckSpotEvent, so both must keep the same order: Release
// is 4 and leads to onRelease.
enum class SpotEventType { Pick, Unpick, PickFail, Catch, Release };
ENUM_NAMES(SpotEventType, Pick, Unpick, PickFail, Catch, Release)

namespace {

using Mediator = Ref<KenoMediator>;

// True once for each event of that kind.
class CheckSpotEvent : public ConditionTask {
    OBJECT(CheckSpotEvent)

    Parameter<Mediator> mediator;
    Parameter<SpotEventType> spotEventType;

    std::string info() const override { return fmt::format("★ Spot Event [{}]", spotEventType.Text()); }

protected:
    // The list is found from the parameters on enabling and again on disabling. The mediator and
    // the kind of event must not change in between, or the removal would go to another list.
    void OnEnable() override { GetSubscribers().Add(Bind(this, &CheckSpotEvent::OnSpotEvent)); }
    void OnDisable() override { GetSubscribers().Remove(Bind(this, &CheckSpotEvent::OnSpotEvent)); }
    // The binding names this method, but the call is virtual, so a subclass overrides it without
    // subscribing again.
    virtual void OnSpotEvent(SpotInstance&) { Answer(true); }

private:
    Callbacks<SpotInstance&>& GetSubscribers() const {
        using M = KenoMediator;
        constexpr std::array LISTS{&M::onPick, &M::onUnpick, &M::onPickFail, &M::onCatch, &M::onRelease};
        return *mediator.Get().*LISTS.at(static_cast<size_t>(spotEventType.Get()));
    }
};
DESCRIBE(CheckSpotEvent, ConditionTask, FIELDS(mediator, spotEventType))

class CheckSpotEventValue : public CheckSpotEvent {
    OBJECT(CheckSpotEventValue)

    Parameter<Ref<SpotInstance>> saveEventValue;

    std::string info() const override {
        return fmt::format("{}\n{} = EventValue", CheckSpotEvent::info(), saveEventValue.Text());
    }

protected:
    void OnSpotEvent(SpotInstance& spot) override {
        // Is stored before the answer, so that whatever the answer sets off finds the spot of this
        // event.
        saveEventValue = Ref(&spot);
        Answer(true);
    }
};
DESCRIBE(CheckSpotEventValue, CheckSpotEvent, FIELDS(saveEventValue))

CONDITION(Keno_CheckDrawnAll, "{0}.Instance.IsDrawnAll", Mediator mediator) {
    // Without a game the answer is false, not an error.
    return mediator->kenoInstance && mediator->kenoInstance->ballGenerator->IsDrawnAll();
};
CONDITION(Keno_CheckPlayable, "{0}.pickCount >= {0}.minPickCount", Mediator mediator) {
    // Needs no game, since both numbers come from the mediator.
    return mediator->pickCount() >= mediator->minPickCount();
};
CONDITION(Keno_CheckState, "{0}.kenoState {1} {2}", Mediator mediator, CompareMethod compareMethod,
          KenoState spinState) {
    return OperationUtils::Compare(mediator->kenoState(), spinState, compareMethod);
};

ACTION(Keno_Initialize, "{0}.Initialize()", Mediator mediator) {
    if (const auto& game = mediator->kenoInstance) game->Initialize();
};
ACTION(Keno_ChangeKenoState, "{0}.kenoState = {1}", Mediator mediator, KenoState kenoState) {
    if (const auto& game = mediator->kenoInstance) game->SetState(kenoState);
};

// The ticket.

ACTION(Keno_Pick, "Keno Pick({1})", Mediator mediator, int index) { Ref(mediator->GetSpot(index))->Pick(); };
ACTION(Keno_Erase, "{0}.Erase", Mediator mediator) {
    if (const auto& game = mediator->kenoInstance) game->Erase();
};
ACTION(Keno_Release, "{0}.Release()", Mediator mediator) {
    if (const auto& game = mediator->kenoInstance) game->Release();
};
ACTION(Keno_GetHitCount, "{1} = {0}.hitCount", Mediator mediator, Out<int> saveAs) { saveAs = mediator->hitCount(); };
ACTION(Keno_GetPickCount, "{1} = Keno.PickCount", Mediator mediator, Out<int> saveAs) {
    // Counts the marked spots itself, while Keno_CheckPlayable goes by the mediator's pickCount.
    saveAs = static_cast<int>(std::ranges::count_if(mediator->GetSpots(), &SpotInstance::IsMarked));
};
ACTION(Keno_GetPickResult, "{1} = Pick Numbers", Mediator mediator, Out<List<int>> saveAs) {
    // The empty list replaces an earlier result, which would otherwise remain in the variable when
    // there is no game.
    saveAs = mediator->kenoInstance ? mediator->kenoInstance->GetPickResult() : List<int>::Empty();
};
ACTION(Keno_GetSpot, "{2} = Keno Spot({1})", Mediator mediator, int index, Out<Ref<SpotInstance>> saveAs) {
    saveAs = mediator->GetSpot(index);
};
ACTION(Keno_GetSpotNumber, "{1} = Keno Spot Number", Ref<SpotInstance> spot, Out<int> saveAs) {
    // The number in the spot's info, not the index that Keno_GetSpot takes.
    saveAs = spot->spotInfo.number;
};
ACTION(Keno_BroadcastEvent, "BroadcastEvent({1})", Mediator mediator, std::string eventName) {
    mediator->kenoInstance->ticket->BroadCastSpotEvent(eventName);
};
ACTION(Keno_SendSpotEventByIndex, "spots[{2}].SendEvent({1})", Mediator mediator, std::string eventName, int index) {
    mediator->kenoInstance->ticket->SendSpotEvent(index, eventName);
};

// The draw.

ACTION(Keno_Play, "{0}.Play", Mediator mediator, List<int> drawResult) {
    if (const auto& game = mediator->kenoInstance) game->Play(drawResult);
};
void StopDraw(const KenoMediator& mediator) {
    if (const auto& game = mediator.kenoInstance) game->ballGenerator->Stop();
}
ACTION(Keno_Stop, "{0}.Stop()", Mediator mediator) { StopDraw(*mediator); };
ACTION(Keno_UpdatePayoutTable, "{0}.Stop()", Mediator mediator) { StopDraw(*mediator); };
ACTION(Keno_ClearBall, "{0}.ballGenerator.Clear", Mediator mediator) {
    mediator->kenoInstance->ballGenerator->Clear();
};

// The win.

// Credits it to the open spin. Without a win it writes nothing.
ACTION(Keno_CalcWin, "", Mediator mediator, int64_t betCredit, Ref<KenoPaytable> kenoPaytable,
       Out<List<KenoWin>> saveAs, Out<int64_t> earnCredit, int64_t multiplier = 1) {
    // Uses the mediator for the state of the game, and the bet and multiplier as given. A
    // multiplier that is left out is 1.
    const KenoWin win = kenoPaytable->FindWin(*mediator, betCredit, multiplier);
    // After this return saveAs and earnCredit still hold what an earlier run put there, so a graph
    // must not take them for the result of this one.
    if (win.earnCredit < 1) return;
    // The assignment inside the call puts the same list into the task's own variable and into
    // "winList" of the spin.
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Spin(), "winList", saveAs = List<KenoWin>{win});
    ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Spin(), earnCredit = win.earnCredit);
};
ACTION(Keno_FindKenoWin, "", Mediator mediator, int64_t betCredit, Ref<KenoPaytable> kenoPaytable, Out<KenoWin> saveAs,
       Out<int64_t> earnCredit, int64_t multiplier = 1) {
    // The same search as in Keno_CalcWin, but the spin is left alone, and a win of 0 is written as
    // well, which clears the result of an earlier run.
    const KenoWin win = kenoPaytable->FindWin(*mediator, betCredit, multiplier);
    saveAs = win;
    earnCredit = win.earnCredit;
};
ACTION(Keno_SetSpotWin, "", KenoWin kenoWin, Out<int64_t> earnCredit, Out<int64_t> multiplier,
       Out<List<Ref<SpotInstance>>> spots, Out<int> hitCount) {
    earnCredit = kenoWin.earnCredit;
    multiplier = kenoWin.multiplier;
    spots = List(kenoWin.spots);
    // The hits are the spots listed in the win, so 5 spots give 5, whatever the ticket shows by
    // now.
    hitCount = static_cast<int>(kenoWin.spots.size());
};
ACTION(Keno_SetKenoWinEarnCredit, "", Out<KenoWin> kenoWin, int64_t earnCredit) {
    // The variable is read, changed as a copy and written back whole, so the spots and the
    // multiplier of the win stay as they were.
    KenoWin win = kenoWin.Get();
    win.earnCredit = earnCredit;
    kenoWin = win;
};
ACTION(Keno_Win, "{0}.Win", Mediator mediator, KenoWin kenoWin) {
    if (const auto& game = mediator->kenoInstance) game->Win(kenoWin);
};
ACTION(Keno_SkipWin, "{0}.SkipWin()", Mediator mediator) {
    if (const auto& game = mediator->kenoInstance) game->ticket->SkipWin();
};

// Snapshots stand below the blackboard that holds them, until another takes their place.

void KeepSnapshot(Blackboard* board, std::string_view path, const auto& saved) {
    // The variable is created when the path has none yet, so a first save needs no preparation.
    const auto variable = BlackboardUtils::GetOrCreateVariable<Ref<SceneObject>>(board, path);
    std::string_view name;
    // The path may lead to another blackboard than the given one, and the snapshot has to stand
    // below the one that really holds the variable. The name is filled in by the call and not
    // used.
    SceneObject* const holder = Ref(BlackboardUtils::FindBlackboard(board, path, name))->sceneObject;
    // Without this, saving again under the same path would leave the former object in the scene
    // with nothing referring to it.
    if (const Ref<SceneObject> former = *variable) Destroy(*former);
    SceneObject* const snapshot = saved.Save().sceneObject;
    snapshot->SetParent(holder);
    variable.Set(snapshot);
}
template <class T>
void LoadSnapshot(T& live, const Ref<SceneObject>& snapshot) {
    // The type comes from the live object, so a snapshot of a ticket fits only a ticket. The
    // snapshot is not destroyed here and can be loaded again.
    live.Load(*Ref(snapshot->Get<T>()));
}

// Takes the path as text rather than a variable, because KeepSnapshot may have to create the
// variable.
ACTION(Keno_SaveTicketInstance, "Save {0}.ticket as {1}", Mediator kenoMediator, std::string saveAs) {
    KeepSnapshot(self.board, saveAs, *kenoMediator->kenoInstance->ticket);
};
ACTION(Keno_SaveBallGeneratorInstance, "Save {0}.ballGenerator as {1}", Mediator kenoMediator, std::string saveAs) {
    KeepSnapshot(self.board, saveAs, *kenoMediator->kenoInstance->ballGenerator);
};
ACTION(Keno_LoadTicketInstance, "Load {0}.ticket as {1}", Mediator kenoMediator, At<Ref<SceneObject>> loadAs) {
    LoadSnapshot(*kenoMediator->kenoInstance->ticket, *loadAs);
};
ACTION(Keno_LoadBallGeneratorInstance, "Load {0}.ballGenerator as {1}", Mediator kenoMediator,
       At<Ref<SceneObject>> loadAs) {
    // The live generator stays the same object and takes over the saved state, so references to it
    // remain valid.
    LoadSnapshot(*kenoMediator->kenoInstance->ballGenerator, *loadAs);
};

}

}
