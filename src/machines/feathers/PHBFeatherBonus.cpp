/*
 * Runs a bonus in which the player opens feathers while the server's list of steps decides what
 * each one brings. PlayPicks takes the steps in order, waits for a pick for each, and starts a
 * reveal that goes on by itself, so several can overlap. A reveal shows the prize, pays it or adds
 * it to a jackpot's progress, adds further picks, and then lets the column close up. Picking,
 * reveals and display share countPicks, jpProgressive and the spot indices of the feathers.
 */
#include "blackboard/BlackboardTree.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/random/RandomUtils.h"
#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/BonusController.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::PHB {  // feathers

using namespace BlackboardUtils;
using namespace MachineEvents;
using RedoDororSceneObject::ShowCopy;

namespace {

constexpr float SYMBOL_HEIGHT = 145, COLUMN_WIDTH = 160;

// One feather to pick. Spots are counted from the top, and the middle one is where its parent is.
class PHBFeatherSymbol : public Component {
    OBJECT(PHBFeatherSymbol)

    Ref<Animator> featherAnimator;
    Ref<Label> featherAmount, addedPicks;
    int reelIndex = 0, spotIndex = 0;

    Callbacks<PHBFeatherSymbol&> onSelect;

    void Select() { onSelect(*this); }
    // A falling feather counts as opened too, so it cannot be picked before it has come to rest.
    bool IsFeatherOpened() const { return isOpened || dropping.IsRunning(); }

    void ActivatedFeather(std::string prize, Color color, int addedPick) {
        isOpened = true;
        featherAmount->SetText(std::move(prize));
        featherAmount->color = color;
        // An empty text is written when nothing is added, because the feather is used again and
        // may still show an earlier number.
        addedPicks->SetText(addedPick > 0 ? MachineText("ADDED_PICKS", {addedPick}) : "");
        featherAnimator->SetTrigger("Win");
    }
    void HideFeather() const { featherAnimator->SetTrigger("Out"); }
    // Closed again, at that height.
    void SetNewPositionY(float y) {
        isOpened = false;
        sceneObject->transform.position.y = y;
        featherAnimator->Play("Idle");
    }
    // Spots 0, 1 and 2 lie at 145, 0 and -145.
    float GetSpotY() const { return SYMBOL_HEIGHT * static_cast<float>(1 - spotIndex); }
    void StartDropping() { dropping = Drop(); }

private:
    static constexpr float SMOOTHING = 1000;  // its speed when it drops

    Routine Drop() {
        // The goal is worked out again on each frame, so a feather whose spot moves down while it
        // falls simply falls further. The max stops it exactly on its spot however long a frame
        // takes. If it is not above its spot, the routine ends at once.
        for (float& y = sceneObject->transform.position.y; y > GetSpotY();) {
            co_await NextFrame();
            y = std::max(GetSpotY(), y - SMOOTHING * World::Current().clock.delta);
        }
    }

    bool isOpened = false;
    SoleRoutine dropping;
};
DESCRIBE(PHBFeatherSymbol, Component, FIELDS(featherAnimator, featherAmount, addedPicks), OPERATIONS(Select))

// The player picks feathers, and each shows the next of the server's steps: a prize, or one of three for a jackpot.
class PHBBonusGameController : public BonusController {
    OBJECT(PHBBonusGameController)

    Ref<SceneObject> panel, feather;  // the template; its copies stand beside it
    Ref<Meter> pickAmount;
    std::vector<Ref<Animator>> jpAnimatorList;
    Ref<JackpotBonus> jackpots;
    Ref<Picture> featherPicture;  // flies to their boards

    void OnCreate() override {
        for (int i = 0; i < COLUMNS * SPOTS; ++i) {
            const Ref<PHBFeatherSymbol> made = ShowCopy(*feather).Get<PHBFeatherSymbol>();
            // Copies are made column by column, three to each. Number 7 gets column 2 and spot 1,
            // and columns 0 to 4 stand at x from -320 to 320, with column 2 at 0.
            made->reelIndex = i / SPOTS;
            made->spotIndex = i % SPOTS;
            made->sceneObject->transform.position.x = COLUMN_WIDTH * static_cast<float>(made->reelIndex - COLUMNS / 2);
            made->onSelect.Add(Bind(this, &PHBBonusGameController::SelectFeather));
            feathers.push_back(made);
        }
    }

    Routine PlayBonus() override {
        for (const char* const event : {"SkipWinWithoutScatter", "ScatterWin", "BonusGameAwarded"}) SendWinEvent(event);
        GSManager::Play("Scatter Win");
        co_await PauseUnlessPressed(this, 2);
        SkipWin();
        co_await flow().popups->Announce(std::to_string(COUNT_DEFAULT_PICKS), MachineText("PICKS"),
                                         MachineText("PICKS_DETAIL"));
        ChangeScene("BonusGameIn", true);
        SendContentUIEvent("PlayBonusBGM");
        co_await PlayPicks();

        co_await PauseUnlessPressed(this, 1);
        UpdateTurnCredit(true);
        const int64_t earned = FindValue<int64_t>("./bonus/earnCredit");
        co_await flow().popups->ShowTotal();
        SendContentUIEvent("StopBonusBGM");
        ChangeScene("BonusGameOut", false);
        SendWinEvent("BonusGamePay", earned);
    }

protected:
    // Goes through all four levels, so jpAnimatorList needs an entry for each or at() throws.
    void Reset() override {
        isClickReady = false;
        panel->SetActive(false);
        for (size_t level = 0; level < jpProgressive.size(); ++level) ShowProgress(level, 0);
    }

private:
    static constexpr int COLUMNS = 5, SPOTS = 3, COUNT_DEFAULT_PICKS = 8, COUNT_JP_FOR_TRIGGER = 3;

    struct Step {
        int type;  // the level of a jackpot, or below 0
        int64_t pay;
        int addedPick;
    };

    void ChangeScene(const char* event, bool showsFeathers) const {
        SendContentUIEvent(event);
        GSManager::Play("Transition to Bonus Game");
        // Each game starts with closed feathers resting on their spots. The spot indices may be in
        // another order than at creation, but each column still has one feather for each spot.
        panel->SetActive(showsFeathers);
        if (showsFeathers)
            for (const auto& each : feathers) each->SetNewPositionY(each->GetSpotY());
    }

    // The next pick is offered while the last ones still show, unless a jackpot or more picks have to come first.
    Routine PlayPicks() {
        ShowPicks(COUNT_DEFAULT_PICKS);
        // Counts ahead of jpProgressive, which rises only when a feather has flown to its board.
        // The third, sixth and so on of a level wins, and this must be known as soon as the step
        // is taken.
        std::array<int, 4> tempJPProgressive{};
        std::vector<Routine> reveals;
        for (const Ref<Blackboard>& entry : FindValue<BlackboardList>("./bonus/response/stepList")) {
            const Step step{entry->GetValue<int>("type"),
                            entry->GetValue<int>("prize") * FindValue<int64_t>("./betCredit"),
                            entry->GetValue<int>("addedPick")};
            // With no picks left, a running reveal may still bring more, so the loop below waits
            // while any runs. If there are none even then, the answer does not fit and the error
            // ends it.
            const bool winsJackpot = step.type >= 0 && ++tempJPProgressive.at(step.type) % COUNT_JP_FOR_TRIGGER == 0;
            while (countPicks == 0 && std::ranges::any_of(reveals, &Routine::IsRunning)) co_await NextFrame();
            if (countPicks == 0) throw std::runtime_error("the answer has more steps than picks");
            co_await AwaitPick();
            ShowPicks(countPicks - 1);
            // The reveal gets its own reference and step, so the next pick can replace
            // selectedFeather while this one still plays.
            reveals.push_back(ActivatedFeather(selectedFeather, step));
            if (winsJackpot) co_await reveals.back();
        }
        co_await AwaitAll(this, reveals);
    }

    Routine AwaitPick() {
        SendWinEvent("SelectFeather");
        isClickReady = true;
        // When the wait ends without a pick, the feathers are tried in random order. SelectFeather
        // takes the first closed one and ignores the rest, since isClickReady is then false. If
        // none can be picked yet, the next frame tries again. The shuffle works on a copy and
        // leaves the order of feathers alone.
        while (!co_await AwaitPlayer(this, [this] { return !isClickReady; })) {
            for (const auto& any : RandomUtils::Shuffle(List(feathers))) SelectFeather(*any);
            co_await NextFrame();
        }
    }

    void SelectFeather(PHBFeatherSymbol& touched) {
        // One pick is accepted for each call of AwaitPick; further touches and touches on opened
        // feathers do nothing.
        if (!isClickReady || touched.IsFeatherOpened()) return;
        GSManager::Play("Feather Select");
        isClickReady = false;
        selectedFeather = &touched;
    }

    Routine ActivatedFeather(Ref<PHBFeatherSymbol> picked, Step step) {
        const bool isJackpot = step.type >= 0;
        picked->ActivatedFeather(isJackpot ? MachineText(fmt::format("JACKPOT_{}", step.type))
                                           : MachineText("TOOLTIP_ELIGIBLE_TEXT", {step.pay}),
                                 isJackpot ? jackpots->popup->ColorOf(step.type) : Color{1, 1, 1, 1}, step.addedPick);
        co_await Seconds(0.9f);
        if (isJackpot) {
            co_await CollectForJackpot(picked, step.type);
        } else {
            GSManager::Play("Reward Appears");
            co_await flow().Collect(picked->sceneObject, step.pay);
        }
        if (step.addedPick > 0) {
            co_await flow().flights->Fly(picked->sceneObject, pickAmount->sceneObject,
                                         fmt::format("+{}", step.addedPick));
            // countPicks is read after the flight, so picks used in the meantime are taken into
            // account. With 3 left at the start, one used during the flight and 2 added, 4 remain.
            ShowPicks(countPicks + step.addedPick);
        }
        picked->HideFeather();
        co_await Seconds(0.5f);
        DropFeather(*picked);
        GSManager::Play("Feather Cascading");
    }

    Routine CollectForJackpot(Ref<PHBFeatherSymbol> picked, int level) {
        GSManager::Play(level >= 2 ? "Grand JP Appears" : "JP Appears");
        co_await flow().flights->Fly(picked->sceneObject, jpAnimatorList.at(level)->sceneObject, {}, featherPicture, {},
                                     "");  // its board sounds
        // No wait lies between raising the count and comparing it, so when reveals overlap just
        // the one that makes it 3 goes on to pay. The board is cleared after the payment.
        ShowProgress(level, jpProgressive[level] + 1);
        const bool hasWon = jpProgressive[level] == COUNT_JP_FOR_TRIGGER;
        GSManager::Play(hasWon ? "JP Win Scatter" : "JP Board Blinks");
        if (!hasWon) co_return;
        co_await PauseUnlessPressed(this, 1);  // its board shines
        co_await jackpots->Pay(jackpots->TakeNext());
        ShowProgress(level, 0);
    }

    // Those above it fall by a spot, and it comes in again over them.
    void DropFeather(PHBFeatherSymbol& taken) const {
        // Taking spot 2 from a resting column moves the others to spots 1 and 2, and the taken one
        // starts at 145 + 145 = 290 and falls to 145. If one of them is still higher up, top
        // follows it, so the new arrival does not overlap it.
        float top = SYMBOL_HEIGHT;
        for (const auto& other : feathers) {
            if (other->reelIndex != taken.reelIndex || other->spotIndex >= taken.spotIndex) continue;
            top = std::max(top, other->sceneObject->transform.position.y);
            ++other->spotIndex;
            other->StartDropping();
        }
        taken.spotIndex = 0;
        // The new height must be set before the drop starts, because a feather that is not above
        // its spot does not fall.
        taken.SetNewPositionY(top + SYMBOL_HEIGHT);
        taken.StartDropping();
    }

    // The assignment inside the argument keeps the counter and the text in step, so changes to the
    // picks should go through here. ShowProgress does the same for the jackpots.
    void ShowPicks(int count) { pickAmount->Update(MachineText("TOOLTIP_ELIGIBLE_TEXT", {countPicks = count})); }
    void ShowProgress(size_t level, int count) {
        jpAnimatorList.at(level)->SetInt("Fire", jpProgressive[level] = count);
    }

    std::vector<Ref<PHBFeatherSymbol>> feathers;
    Ref<PHBFeatherSymbol> selectedFeather;
    std::array<int, 4> jpProgressive{};
    int countPicks = 0;
    bool isClickReady = false;
};
DESCRIBE(PHBBonusGameController, BonusController,
         FIELDS(panel, feather, pickAmount, jpAnimatorList, jackpots, featherPicture))

}

}
