/*
 * Plays a bonus of picks from its announcement to its total, as one chain of awaited routines.
 * Each stage lets the player pick a fish, reveals all of them, sends the shark after the picked
 * one and dives; a fish without weight or the end of the stages leads on to the chests. The weight
 * gathered on the way is the state that these steps share, and the last chest multiplies it. Picks
 * only raise a flag, which the controller polls.
 */
#include "core/random/RandomUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::CBT {  // reef

using namespace MachineEvents;

namespace {

// What the player picks: it hides its amount until then.
class CBTPick : public Component {
    OBJECT(CBTPick)

    Ref<Animator> animator;
    Ref<Image> picture;
    Ref<Label> amount;
    bool isPicked = false;

    void Select() { isPicked = true; }

    // Without a picture the old one stays, as for the chests. The flag must be cleared before each
    // round, or the last choice would count again at once. SetActive brings back a fish that was
    // eaten.
    void Reset(Ref<Picture> shown = nullptr) {
        if (shown) picture->SetPicture(shown);
        isPicked = false;
        sceneObject->SetActive(true);
        animator->Play("Closed");
    }
    void Open(std::string text) {
        amount->SetText(std::move(text));
        // The flag chooses the animation, so AwaitPick has to settle it before Reveal opens them
        // all.
        animator->SetTrigger(isPicked ? "Open" : "Reveal");
    }
    void Flee() {
        // The eaten fish is inactive by now and is passed over.
        if (sceneObject->IsActive()) animator->SetTrigger("Flee");
    }
};
DESCRIBE(CBTPick, Component, FIELDS(animator, picture, amount), OPERATIONS(Select))

// A shark grows by the weight of each fish that the player picks for it. At last it multiplies what a chest holds. The
// server has decided all of that: a pick only chooses where it shows. With each stage they dive into a deeper sea.
class CBTSharkBonusController : public MachineFeature {
    OBJECT(CBTSharkBonusController)

    Ref<SceneObject> panel;
    Ref<Animator> shark;
    Ref<Label> amount, hint;  // the shark's weight; what the player is to do
    std::vector<Ref<CBTPick>> fishList, chestList;
    std::vector<Ref<Picture>> stageList;  // the fish of each stage,
    std::vector<Ref<Picture>> seas;       // and its sea; at last the ground on which the chests lie
    Ref<Rectangle> depth;                 // what rises as they dive: the sea that shows, and the one below it
    Ref<Image> sea, deeperSea;
    Ref<SceneObject> shells;  // over the reels; they would lie on the panel

    Routine PlayBonus() override {
        const int64_t betCredit = BlackboardUtils::FindValue<int64_t>("./totalBetCredit");
        co_await flow().Announce(SymbolAttribute::Scatter2, "🦈", MachineText("SHARK_BONUS"),
                                 MachineText("SHARK_DETAIL"));
        GSManager::Play("Bonus Game Transition");
        SendContentUIEvent("PlayBonusBGM");
        // Taken before the first hunt moves the shark; each hunt starts and ends there.
        const Vector3 home = shark->sceneObject->transform.position;
        SetOpen(true);
        sea->SetPicture(seas.at(0));
        // Set anew for each bonus, since the controller keeps the weight of the last one.
        weight = BonusValue<int>("startSharkWeight");
        ShowWeight("WEIGHT");
        Show(fishList, false);
        Show(chestList, false);
        co_await PauseUnlessPressed(this, 0.4f);
        GSManager::Play("Shark Appears");
        shark->SetTrigger("Grow");
        co_await PauseUnlessPressed(this, 0.8f);
        co_await PlayStages(home);
        co_await PlayChests(betCredit);
        BonusUtils::AddRestOfBonusCredit();
        co_await PauseUnlessPressed(this, 1.5f);
        co_await flow().popups->ShowTotal();
        SendContentUIEvent("StopBonusBGM");
        OnTurnEnd();
    }

    void OnTurnEnd() override { SetOpen(false); }

private:
    // Stands in roundSteps for a stage that is lost: it ends the stages and is never added to the
    // weight.
    static constexpr int LOSE_FISH_WEIGHT = -1;

    void SetOpen(bool isOpen) const {
        panel->SetActive(isOpen);
        shells->SetActive(!isOpen);
    }
    void ShowWeight(const char* key) const { amount->SetText(MachineText(key, {weight})); }
    static std::string TextOf(int fishWeight) {
        // Zero and less both read as a miss.
        return fishWeight > 0 ? MachineText("ADDED_WEIGHT", {fishWeight}) : MachineText("MISS");
    }

    Routine PlayStages(Vector3 home) {
        const auto roundSteps = BonusValue<List<int>>("roundSteps");
        const auto hidden = BonusValue<BlackboardList>("hidenStepsWeights");
        // Needs a fish picture and a list of hidden weights for each stage that is played, as at()
        // throws beyond the end.
        for (size_t stage = 0; stage < roundSteps.size(); ++stage) {
            for (const auto& fish : fishList) fish->Reset(stageList.at(stage));
            GSManager::Play("Fish Comming");
            co_await PauseUnlessPressed(this, 0.4f);
            const Ref<CBTPick> picked = co_await AwaitPick(fishList, "SELECT_FISH", "Choose Fish Popup");
            GSManager::Play("Fish Click");
            const int fishWeight = roundSteps[stage];
            const bool isLost = fishWeight == LOSE_FISH_WEIGHT;
            const auto others = hidden.at(stage)->GetValue<List<int>>("value");
            Reveal(fishList, picked, TextOf(isLost ? BonusValue<int>("losseFishIndex") : fishWeight),
                   [&](size_t i) { return TextOf(others.at(i)); });
            co_await PauseUnlessPressed(this, 0.9f);
            co_await Hunt(picked, home, fishWeight);
            // With three stages and four seas, the first two lead to seas 1 and 2, and the third
            // to the last one. A loss in the first stage skips straight to the last.
            const bool isLast = isLost || stage + 1 == roundSteps.size();
            co_await Dive(isLast ? seas.back() : seas.at(stage + 1));
            if (isLast) break;
        }
        Show(fishList, false);
    }

    // One that brings no weight gets away. The others flee in any case.
    Routine Hunt(Ref<CBTPick> fish, Vector3 home, int fishWeight) {
        const Ref<SceneObject> swimmer = shark->sceneObject;
        const bool getsAway = fishWeight == LOSE_FISH_WEIGHT;
        const Vector3 place = fish->sceneObject->transform.position,
                      prey = getsAway ? home + (place - home) * 0.55f : place;
        const auto swim = [&](Vector3 from, Vector3 to) {
            // The inner function copies from and to, because the glide goes on after swim has
            // returned and its parameters are gone.
            return Glide(this, 0.5f, [=](float part) { swimmer->transform.position = from + (to - from) * part; });
        };
        co_await swim(home, prey);
        if (getsAway) {
            GSManager::Play("Fish Disappear");
        } else {
            GSManager::Play("Shark Bite");
            fish->sceneObject->SetActive(false);
            co_await PauseUnlessPressed(this, 0.3f);
            // Added only after the bite, so the number on show changes once the fish is gone.
            weight += fishWeight;
            ShowWeight("WEIGHT");
            GSManager::Play("Add Number");
            shark->SetTrigger("Grow");
        }
        // This includes the picked fish if it got away.
        for (const auto& each : fishList) each->Flee();
        co_await PauseUnlessPressed(this, 0.5f);
        co_await swim(prey, home);
    }

    Routine Dive(Ref<Picture> into) {
        Show(fishList, false);
        deeperSea->SetPicture(into);
        // One height of the sea, so that at the end of the glide the deeper one fills the place of
        // the first.
        const float height = depth->GetRect().height;
        co_await Glide(this, 0.7f, [=, this](float part) { depth->SetAnchoredPosition({0, height * part}); });
        // The upper sea takes the new picture and the pair jumps back, with no wait in between:
        // the view stays the same, and the next dive can start from zero.
        sea->SetPicture(into);
        depth->SetAnchoredPosition({});
    }

    Routine PlayChests(int64_t betCredit) {
        Show(chestList, true);
        // Shown and closed again before the pause, so a chest can be picked while they still
        // arrive.
        for (const auto& chest : chestList) chest->Reset();
        GSManager::Play("Treasure Chest Comming");
        co_await PauseUnlessPressed(this, 0.4f);
        const Ref<CBTPick> picked = co_await AwaitPick(chestList, "SELECT_CHEST", "Choose Chest Popup");
        GSManager::Play("Treasure Chest Select");
        const auto textOf = [=](int64_t bets) { return FormatUtility::SimpleNumberFormat(betCredit * bets); };
        // Widened to 64 bits, so that the products with the bet and the weight are too. For a bet
        // of 1000, a multiplier of 20 and a weight of 30, the chest first shows 20000 and at last
        // 600000.
        const int64_t prizeMultiplier = BonusValue<int>("prizeMultiplier");
        const auto others = BonusValue<List<int>>("hidenPrizeWeights");
        Reveal(chestList, picked, textOf(prizeMultiplier), [&](size_t i) { return textOf(others.at(i)); });
        co_await PauseUnlessPressed(this, 1.5f);
        GSManager::Play("Shark Multiplier");
        ShowWeight("TIMES_WEIGHT");
        shark->SetTrigger("Grow");
        co_await PauseUnlessPressed(this, 1);
        GSManager::Play("Treasure Chest Reward");
        // Opens the same chest a second time, now with the weight counted in; it is still flagged,
        // so "Open" is triggered again.
        picked->Open(textOf(prizeMultiplier * weight));
    }

    static void Show(const std::vector<Ref<CBTPick>>& picks, bool isShown) {
        for (const auto& each : picks) each->sceneObject->SetActive(isShown);
    }

    // Perhaps one that he has picked as it came; any where he lets the machine choose.
    Task<Ref<CBTPick>> AwaitPick(std::vector<Ref<CBTPick>> picks, const char* hintKey, const char* sound) {
        // Finds the first flagged pick in the order of the list. The list is a copy of the
        // references, which lasts through the wait.
        const auto find = [&] { return std::ranges::find_if(picks, [](const auto& each) { return each->isPicked; }); };
        // A pick made during the pause before needs neither sound nor hint.
        if (find() == picks.end()) {
            GSManager::Play(sound);
            hint->SetText(MachineText(hintKey));
        }
        // If the wait ends without a choice, a random pick is flagged, as the lines below need
        // one. The list must not be empty.
        if (!co_await AwaitPlayer(this, [&] { return find() != picks.end(); }))
            RandomUtils::Shuffle(List(picks)).at(0)->Select();
        hint->SetText("");
        const Ref<CBTPick> picked = *find();
        // Two may have been tapped: the first in the list counts, and the others lose their flag,
        // or Reveal would open them as if picked.
        for (const auto& each : picks) each->isPicked = each == picked;
        co_return picked;
    }

    // The others show what they would have held, in their order.
    static void Reveal(const std::vector<Ref<CBTPick>>& picks, Ref<CBTPick> picked, std::string text,
                       const std::function<std::string(size_t)>& textOfOther) {
        // Counts only those not picked. With three picks and the second chosen, the first shows
        // text 0 and the third text 1, so the hidden list is one shorter than the picks.
        size_t others = 0;
        for (const auto& each : picks) each->Open(each == picked ? text : textOfOther(others++));
    }

    int weight = 0;
};
DESCRIBE(CBTSharkBonusController, MachineFeature,
         FIELDS(panel, shark, amount, hint, fishList, chestList, stageList, seas, depth, sea, deeperSea, shells))

}

}
